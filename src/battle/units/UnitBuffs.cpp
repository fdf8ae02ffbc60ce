/*
 * Keeps a unit's buffs in step with its record, where bit n of tstampState stands for buff kind n.
 * InitBuff and RefreshBuffs walk over the bits and pass them on to mActorBuff, while the bit for
 * ForbidMove also drives the state machine through FollowForbidMove. The sounds of monsters are
 * chosen here as well, from the style of their table row.
 */
#include "battle/buffs/UnitBuff.h"
#include "battle/effects/sounds/MusicMsg.h"
#include "battle/looks/card/UnitCard.h"
#include "battle/scene/User.h"
#include "battle/units/Unit.h"
#include "config/tables/EffectTables.h"
#include "config/tables/UnitTables.h"

namespace
{
constexpr int32_t buffBits = 64;

/// One after the other, four at the most. The list belongs to a table, and stays.
void PlaySoundsFrom(const std::vector<S255_EFFECT_SOUND_DATA>& sounds, size_t index)
{
    AudioEvent event;
    // A list of six plays its entries 0 to 3: at index 3 the next would be 4, which isn't below
    // the limit, and the chain ends.
    if (index + 1 < std::min<size_t>(sounds.size(), 4))
        event.OnEnd = [&sounds, index] { PlaySoundsFrom(sounds, index + 1); };
    MusicMsg::Instance().PlaySound(sounds[index].name, &event, false, 1);
}
} // namespace

bool Unit::HasBuffBit(int32_t attType) const
{
    // The last bit is the sign, and doesn't count.
    return attType >= 0 && attType < buffBits - 1 && (mUser->tstampState >> attType & 1) != 0;
}

void Unit::InitBuff()
{
    for (int32_t kind = 1; kind < buffBits; ++kind) AddBuff(kind, false);
    // Needs the machine that InitFSM makes; before that ChangeState does nothing.
    FollowForbidMove();
}

void Unit::AddBuff(int32_t attType, bool)
{
    if (!HasBuffBit(attType)) return;
    const buff_data data(static_cast<E_PlayAttTimestamp>(attType));
    mActorBuff->AddBuff(data.id, data);
}

void Unit::AddBuff(E_PlayAttTimestamp e_PlayAttTimestamp, const buff_data& data)
{
    // The bit is set as well, because RemoveBuff and RefreshBuffs take off whatever has a clear
    // bit. The 64-bit one is needed for the high kinds, which a plain int couldn't hold.
    mUser->tstampState |= int64_t{1} << e_PlayAttTimestamp;
    mActorBuff->AddBuff(e_PlayAttTimestamp, data);
}

void Unit::RemoveBuff()
{
    for (int32_t kind = 0; kind < buffBits; ++kind)
        if (!HasBuffBit(kind)) mActorBuff->RemeveBuff(kind);
}

void Unit::RefreshBuffs()
{
    for (int32_t kind = 1; kind < buffBits; ++kind)
    {
        if (kind == ATT_PLAYTIMESTAMP_ForbidMove)
            FollowForbidMove();
        else if (HasBuffBit(kind))
            mActorBuff->AddBuff(kind);
        else
            mActorBuff->RemeveBuff(kind);
    }
}

void Unit::FollowForbidMove()
{
    seenBuffBits = mUser->tstampState;
    // ChangeState doesn't ask whether the unit is free, so this interrupts whatever it does,
    // except being dead.
    if (HasBuffBit(ATT_PLAYTIMESTAMP_ForbidMove))
        ChangeState(FSM_FIXBODY, FBCommand{.LastTime = 10'000'000});
    else if (FSM() == FSM_FIXBODY)
        ChangeState(FSM_IDLE);
}

int64_t Unit::GetBuffUidOrEntityId(const Unit& unit)
{
    return unit.ActorType == EActorType::PLAYER ? unit.mUser->uid : unit.GUID;
}

void Unit::PlayMonsterSound(int32_t anim, int32_t monsterId)
{
    const DB_MONSTERDBProperty* monster = DB_MONSTERDBAsset::Instance().Find(monsterId);
    const auto* style = monster ? DB_EFFECT_STYLEAsset::Instance().Find(monster->APPRData.effectId) : nullptr;
    if (!style) return;
    const auto sounds = style->SoundDict.find(anim);
    if (sounds == style->SoundDict.end() || sounds->second.empty()) return;
    // A blow taken sounds only the first entry; other animations play the list in turn.
    if (anim == static_cast<int32_t>(UnitAnimationEnum::attacked))
        MusicMsg::Instance().PlayAttackSound(sounds->second.front().name, false);
    else
        PlaySoundsFrom(sounds->second, 0);
}

void Unit::ChagenMonUnitAndMonBaby(EActorType actorType)
{
    ActorType = actorType;
    mUnitCard->SetInfo();
}
