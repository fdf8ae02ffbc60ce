#pragma once

#include "engine/scene/Component.h"

#include <string>

/// Gives the label on its object a text in the player's language, once; a later change of the language leaves it.
class LanguageText final : public Component
{
public:
    std::string lang; // the text's key

    MEMBERS(lang)

    void OnStart() override;
};
