#pragma once

#include <string>

namespace Server
{
/// Refuses a name that could pass for another one, or isn't shown as it is written: with blanks beside it, with
/// characters that nobody sees, or with markup; or one of the server's own, whose letters name heroes and cities, too.
void RequireName(const std::string& name);
/// The same for all names that can be taken for each other: they look alike, or differ in what who sends a present by
/// name may type otherwise, such as capitals and blanks.
struct Look
{
    std::string shape, letters;

    bool operator==(const Look& other) const { return shape == other.shape || letters == other.letters; }
    bool Contains(const Look& word) const
    {
        return shape.find(word.shape) != std::string::npos || letters.find(word.letters) != std::string::npos;
    }
};
Look LookOf(const std::string& name);

/// A name that the world gives, or a line that it writes.
struct LocalText
{
    const char *chinese, *english;
    std::string Here() const; ///< in the language of this machine
};
} // namespace Server
