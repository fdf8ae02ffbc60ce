#pragma once

#include "engine/controls/ZCImage.h"
#include "framework/window/Row.h"
#include "ui/controls/ZCommonBt.h"

#include <vector>

struct W2C_WarUseMedicament;

/// Until when something can't be used again, in seconds of whatever clock its bar goes by.
struct Cooldown
{
    double endtime = 0, length = 0;
};

/// What a hero carries into a fight: a medicine, or the means to flee.
struct ItemConsumable
{
    int64_t Id = 0;
    int32_t itemId = 0, num = 0;
    Cooldown cd{};

    /// One of them was used. Those of its kind cool down with it, until `endtime`.
    static void TakeReply(std::vector<ItemConsumable>& all, const W2C_WarUseMedicament& reply, double endtime);
};

/// A place on the bars of battle and duel, for a skill or a medicine. A bar derives its own, with its handler and the
/// name of the image that darkens what can't be used yet:
///
///     struct Slot final : FightSlot
///     {
///         Slot() : FightSlot("S_Cd", &SkillBar::Use) {}
///     };
class FightSlot : public Row
{
public:
    Control<ZCommonBt> S_Button;
    Control<ZCImage> overlay;

    /// Whose owner can fill it; a text's key says how.
    void ShowNothing(const char* how);
    /// By the book that taught it. It can be used, until ShowCooldown says otherwise.
    void ShowSkill(int32_t itemId);
    void ShowConsumable(const ItemConsumable& item);
    /// `now` is by the clock of the cooldown. Gives the seconds that are left.
    double ShowCooldown(const Cooldown& cd, double now) const;

    static constexpr const char *ofSkills = "英雄技能：在背包的道具里点一本技能书，再选学习。",
                                *ofMedicines = "战斗用的药品：在背包的道具里点一瓶，再选装备。";

protected:
    template <class Bar>
    FightSlot(const char* overlay, void (Bar::*use)(int32_t)) : S_Button(this, "S_Button", use), overlay(this, overlay)
    {
    }

private:
    void ShowThing(int32_t itemId);
};
