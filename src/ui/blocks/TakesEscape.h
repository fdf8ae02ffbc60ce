#pragma once

#include "engine/scene/Component.h"

#include <string>

/// Marks the button that the Escape key presses; every CloseButton and BackButton has it. On anything else it closes
/// the window that it stands in.
class TakesEscape final : public Component
{
public:
    std::string asks; // before, as a text's key: for a button that doesn't ask but costs a battle
    MEMBERS(asks)

    /// Presses the foremost of them that a finger could press, so what covers a window also keeps it open. With nothing
    /// open the game asks whether to end. On a phone the key ends it.
    static void Step();

private:
    static TakesEscape* Foremost();
    bool IsInReach() const;
    void Ask();
    void Press();
};
