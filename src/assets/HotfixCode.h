#pragma once

#include "engine/scene/Routine.h"

/// Which windows this start runs: those that came with the program, or newer ones from the download server.
class HotfixCode
{
public:
    /// Newer ones are kept on the device until the server's version changes; a version "0" is fetched at every start
    /// and not kept. They come as the event "DownloadCode" (shared_ptr<const std::string>, the package), after their
    /// signature is checked. When they can't be had, "DownloadFailed" (2, what to tell the player) is raised and the
    /// packaged ones start.
    static Routine LoadManager();
};
