#include "engine/Platform.h"

Platform& Platform::Get()
{
    static Platform platform;
    return platform;
}
