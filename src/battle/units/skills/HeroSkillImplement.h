#pragma once

#include "battle/units/skills/UBTTree.h"

/// The script of everybody but a player's character: it asks the server for the blow or the skill.
class HeroSkillImplement final : public BTCommonTree
{
public:
    using BTCommonTree::BTCommonTree;
    void Start(const USCommand& ev) override;
};
