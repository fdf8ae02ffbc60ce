#pragma once

#include <filesystem>

/// The driver's game in a window, in real time: one plays with the mouse, and its commands skip the waits. They are
/// read from the standard input meanwhile. The folder keeps the player, his server and the date for the next time.
void PlayLive(const std::filesystem::path& folder);
