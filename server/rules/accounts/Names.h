#pragma once

#include <string>

namespace Server
{
/// Refuses one that can't be told in a text.
void RequireName(const std::string& name);

/// A name that the world gives, or a line that it writes.
struct LocalText
{
    const char *chinese, *english;
    std::string Here() const; ///< in the language of this machine
};
} // namespace Server
