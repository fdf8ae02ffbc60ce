#pragma once

#include "engine/input/Input.h"

#include <algorithm>
#include <optional>

/// Two keys together, for the short cuts of windows.
namespace KeyChords
{
/// Whether no other key of the keyboard is held.
inline bool CheckOtherKey(Key key1, Key key2)
{
    return std::ranges::all_of(Input::HeldKeys(),
                               [=](Key held) { return held == key1 || held == key2 || held == Key::RightMouseButton; });
}

/// The letter that has just been pressed to `key`, as a capital, if it is one of those with a short cut.
inline std::optional<char> CheckSecondKeyChange(Key key)
{
    for (const char letter : std::string_view("AHRWESQX"))
    {
        const Key second{letter - 'A' + 'a'};
        if (Input::IsDown(second)) return CheckOtherKey(key, second) ? std::optional(letter) : std::nullopt;
    }
    return std::nullopt;
}

inline bool CheckPetStatueChange()
{
    return Input::IsHeld(Key::LeftControl) && CheckSecondKeyChange(Key::LeftControl) == 'A';
}
} // namespace KeyChords
