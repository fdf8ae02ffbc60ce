#pragma once

/// Tells the entry object what the parts of the game do at start-up, in each frame and at the end.
void SetSteps();
