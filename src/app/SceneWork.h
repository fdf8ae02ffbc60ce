#pragma once

/// Tells the scenes what to do when they are prepared, entered and left.
void SetSceneWork();
