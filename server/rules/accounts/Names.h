#pragma once

#include <string>

namespace Server
{
/// Refuses a name that could pass for another one, or isn't shown as it is written: with blanks beside it, with
/// characters that nobody sees, or with markup.
void RequireName(const std::string& name);
/// The same text for all names that can be taken for each other, as they look alike.
std::string LookOf(const std::string& name);

/// A name that the world gives, or a line that it writes.
struct LocalText
{
    const char *chinese, *english;
    std::string Here() const; ///< in the language of this machine
};
} // namespace Server
