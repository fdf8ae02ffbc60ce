/*
 * Sets up a character from his user record instead of a monster table. The constructor splits the
 * appearance text, and FinallyInit applies scale, colour and particle body once the looks exist.
 * Update then changes the colour at intervals, if the record asks for that.
 */
#include "battle/units/kinds/NpcUnit.h"

#include "battle/effects/EffectManage.h"
#include "battle/scene/User.h"
#include "battle/units/BodyEffects.h"
#include "config/tables/SkillTables.h"
#include "engine/Random.h"
#include "engine/time/Time.h"

NpcUnit::NpcUnit(int64_t guid, int32_t type, int32_t id, EBattleCamp camp) : Unit(guid, type, id, camp)
{
    ActorType = EActorType::NPC;
    actorName = mUser->name;
    isPass = mUser->isPass;
    const auto look = SplitText(mUser->strAppr, '#'); // type#appearance#…#scale
    // A text with fewer than two parts leaves the looks and the scale at their defaults. With
    // four, "a#105#b#1.5" gives appearance 105 at scale 1.5.
    if (look.size() < 2) return;
    effectType = look[0];
    curHaveClothingId = haveClothingId = haveEffectClothingId = curHaveEffectClothingId = ReadText(look[1], 0);
    if (look.size() > 3) mScale = ReadText(look[3], 1.0f);
}

void NpcUnit::InitFeature()
{
    Unit::InitFeature();
    SetAIFeature(EAIFeatureType::CAN_MOVE, mUser->n8Canmove != 0);
}

void NpcUnit::FinallyInit()
{
    // The second number is a time for one who changes his colour, and a colour for one who doesn't.
    if (mUser->n8ChgColor == -1) intervalTime = static_cast<float>(mUser->u16ChgColorTime);
    if (mUser->n8ChgColor > 0)
        BuffShowColor(DB_COLOR_STYLEAsset::Instance().GetProperty(mUser->u16ChgColorTime).S255_HEX);
    RandomNpcColor();
    if (F_AnimRootNode) F_AnimRootNode->SetScale({mScale, mScale});
    if (effectType == EffectManage::particles) BodyEffects::PlayAsBody(*this);
    Unit::FinallyInit();
}

// FinallyInit must set intervalTime before the first call. As colorTime starts at 0, that call
// already changes the colour if the clock is past the interval. The same colour may be drawn twice
// running.
void NpcUnit::RandomNpcColor()
{
    if (intervalTime <= 0 || Time::RealSeconds() - colorTime <= intervalTime) return;
    colorTime = Time::RealSeconds();
    const auto& colours = DB_COLOR_STYLEAsset::Instance().ProList;
    if (!colours.empty()) BuffShowColor(colours[Random::Next() % colours.size()].S255_HEX);
}

void NpcUnit::Update()
{
    Unit::Update();
    if (!isDispose) RandomNpcColor();
}

void NpcUnit::OnIdle()
{
    Unit::OnIdle();
    StopOwnSound();
}

void NpcUnit::OnIdleAnim()
{
    if (effectType != EffectManage::particles) Unit::OnIdleAnim();
}
