/*
 * Turns a soldier's blow or death into a sound effect: the figure is reduced to its kind, the kind
 * and the action choose a name, and ZTAudio plays it. Where no audio instance is found, both
 * functions return before any dice are rolled. Variants are drawn from dice that belong to this
 * file alone.
 */
#include "battle/siege/BattleSounds.h"

#include "audio/ZTAudio.h"
#include "battle/siege/BattleManager.h"
#include "battle/siege/Xorshift.h"

#include <fmt/format.h>

namespace
{
/// Its own, so that the same siege goes on in the same way whether it is heard or not.
Xorshift soundDice;
} // namespace

void BattleSounds::Strike(AnimatoinEnum soldier, AnimatoinStatueEnum action)
{
    using enum Ecs::ObjectKindEnum;
    constexpr const char* HalberdList[] = {"5/Halberd_attack", "5/halberd_attack2", "5/halberd_attack3",
                                           "5/halberd_attack4"};
    constexpr const char* SwordList[] = {"5/sword_attack", "5/sword_attack2", "5/sword_attack3", "5/sword_attack4"};
    ZTAudio* audio = ZTAudio::FindInstance();
    if (!audio) return;
    const Ecs::ObjectKindEnum kind = BattleManager::GetSoldierKind(soldier);
    const bool isFirst = action == AnimatoinStatueEnum::SKILL1, isSecond = action == AnimatoinStatueEnum::SKILL2;
    if (kind == Mauler && isFirst) audio->PlayEffectAudio(HalberdList[soundDice.Below(4)]);
    if (kind == Archer && isFirst) audio->PlayEffectAudio("5/Bowfire");
    if ((kind == Archer || kind == Cavalry) && isSecond) audio->PlayEffectAudio(SwordList[soundDice.Below(4)]);
    // Wall soldiers are heard whatever the action is, while cavalry need SKILL1 here and SKILL2
    // for the sword.
    if ((kind == Cavalry && isFirst) || kind == WallSoldier) audio->PlayFewEffectAudio("5/Bowfire");
}

void BattleSounds::Death(AnimatoinEnum soldier)
{
    using enum Ecs::ObjectKindEnum;
    ZTAudio* audio = ZTAudio::FindInstance();
    if (!audio) return;
    const Ecs::ObjectKindEnum kind = BattleManager::GetSoldierKind(soldier);
    // The roll runs from 0 to 9 and the names from 1 to 10, so a roll of 9 plays "5/man_die10".
    if (kind == Mauler || kind == Archer || kind == WallSoldier)
        audio->PlayFewEffectAudio(fmt::format("5/man_die{}", soundDice.Below(10) + 1));
    if (kind == Cavalry) audio->PlayFewEffectAudio("5/cavalry_die");
    if (kind == Catapult) audio->PlayFewEffectAudio("5/catapult_die");
}
