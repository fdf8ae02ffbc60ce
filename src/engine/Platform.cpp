/*
 * Makes the one Platform, with the folder `content` beside the executable as packagedFolder.
 */
#include "engine/Platform.h"

Platform& Platform::Get()
{
    static Platform platform{.packagedFolder =
                                 std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content"};
    return platform;
}
