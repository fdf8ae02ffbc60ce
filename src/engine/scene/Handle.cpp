/*
 * Throws when an empty or outlived Handle is dereferenced, naming its type.
 */
#include "engine/scene/Handle.h"

#include <stdexcept>
#include <string>

void RefuseEmptyHandle(std::string_view type)
{
    throw std::logic_error("the " + std::string(type) + " is gone or was never there");
}
