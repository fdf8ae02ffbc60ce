#pragma once

/// Plays the game in a window until the player closes it. Throws when there is no display.
void PlayInWindow();
