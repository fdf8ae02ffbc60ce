#pragma once

#include "engine/scene/Component.h"

#include <string>

/// Gives the label on its object a text in the player's language, once. A window that stays open when the language
/// changes translates its labels again.
class LanguageText final : public Component
{
public:
    std::string lang; // the text's key

    MEMBERS(lang)

    void OnCreate() override { Translate(); } // one of a template has its text before it is first drawn
    void OnStart() override
    {
        if (shown.empty()) Translate();
    }
    /// Unless the label shows something else by now.
    void Translate();

private:
    std::string shown;
};
