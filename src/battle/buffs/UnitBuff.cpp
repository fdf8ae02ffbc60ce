/*
 * Keeps a unit's buffs by id and decides which one its body shows. AddBuff makes or renews them,
 * while removals only queue ids; Update steps all buffs and then releases the queued ones. A
 * release can bring up the look of another buff through AddBuff and so queue more work.
 * currEffectBuffType is the look that is due, lastEffectBuffType the one to take off when it
 * changes.
 */
#include "battle/buffs/UnitBuff.h"

#include "battle/units/Unit.h"
#include "framework/scene/ZLoadSceneManager.h"

namespace
{
// Over 55 hours, so in practice the hold ends when ClearBodyEffect sends the unit back to idle.
constexpr float untilItEnds = 200000; // seconds for which a buff holds its unit

/// The first of these that a unit has is the one that its body shows.
constexpr E_PlayAttTimestamp bodyLooks[] = {ATT_PLAYTIMESTAMP_Frozenice, ATT_PLAYTIMESTAMP_Petrifaction,
                                            ATT_PLAYTIMESTAMP_Paralysis, ATT_PLAYTIMESTAMP_Erythrotoxin,
                                            ATT_PLAYTIMESTAMP_Greenpoison};

bool Greys(int kind) { return kind == ATT_PLAYTIMESTAMP_Paralysis || kind == ATT_PLAYTIMESTAMP_Petrifaction; }
bool Paralyses(int kind) { return Greys(kind) || kind == ATT_PLAYTIMESTAMP_Frozenice; }
bool Poisons(int kind) { return kind == ATT_PLAYTIMESTAMP_Erythrotoxin || kind == ATT_PLAYTIMESTAMP_Greenpoison; }

/// In the temple no server keeps the buffs.
bool AreBuffsTheServers() { return ZLoadSceneManager::Instance().mCurGameProgress != GP_Temple; }
} // namespace

Buff* UnitBuff::FindBuff(int id) const
{
    const auto found = mBuffMap.find(id);
    return found == mBuffMap.end() ? nullptr : found->second.get();
}

Buff* UnitBuff::AddBuff(int id, std::optional<buff_data> data)
{
    if (mOwner.IsDead()) return nullptr;
    // Settles the look before the buff is made or renewed, since TakeHold and the frost script
    // compare with it.
    ChangeBodyEffectBuffType();
    ClearBodyEffect();

    if (Buff* buff = FindBuff(id))
    {
        if (data) buff->SetAttrs(std::move(*data));
        Renew(*buff);
    }
    else if (!data)
        return nullptr;
    else if (data->result >= ATT_PLAYTIMESTAMP_Paralysis && data->result <= ATT_PLAYTIMESTAMP_Enhancepro &&
             data->result != ATT_PLAYTIMESTAMP_ForbidMove)
    {
        TakeHold(data->result, id);
        // The buff is stored under its own id, which Update uses to remove it, and which must be
        // read before the data is moved away.
        id = data->id;
        const auto made = std::make_shared<Buff>(mOwner, std::move(*data));
        mBuffMap.insert_or_assign(id, made);
    }
    mOwner.UpdateCurrAttr(false);
    return FindBuff(id);
}

void UnitBuff::Renew(Buff& buff)
{
    // This only queues the buff; it stays in the map until ReleaseRemoved.
    if (buff.Data.buffOverType == EBuffOverlayType::Cancle) RemeveBuff(buff.Data.id);
    if (buff.Data.buffOverType == EBuffOverlayType::Reset) buff.Reset();
    if (buff.Data.buffOverType != EBuffOverlayType::Overlay) return;
    buff.Overlay();
    TakeHold(buff.Data.result, buff.Id);
}

void UnitBuff::TakeHold(E_PlayAttTimestamp kind, int id)
{
    UseBodyEffectBuffType(id);
    if (Paralyses(kind)) mOwner.Command(MBCommand{.LastTime = untilItEnds});
    if (kind != ATT_PLAYTIMESTAMP_Invisible) return;
    mOwner.ImageTransparency(0.3f);
    mOwner.Command(YSCommand{.LastTime = untilItEnds});
}

// ---- Their end

void UnitBuff::RemeveBuff(int id)
{
    // Nothing is erased here, because Update calls this while it goes through the map. An id may
    // be queued twice; ReleaseRemoved skips the second.
    if (mBuffMap.contains(id)) mDelBuffList.push_back(id);
}

void UnitBuff::RemoveIf(const std::function<bool(const Buff&)>& matches)
{
    for (const auto& [id, buff] : mBuffMap)
        if (matches(*buff)) mDelBuffList.push_back(id);
}

void UnitBuff::RemoveAllBuff()
{
    RemoveIf([](const Buff&) { return true; });
}

void UnitBuff::RemoveAllDebuff()
{
    RemoveIf([](const Buff& buff) { return buff.Data.buffType == EBuffType::Debuff; });
}

void UnitBuff::RemoveAllDot()
{
    RemoveIf([](const Buff& buff) { return buff.mResult == ATT_PLAYTIMESTAMP_Erythrotoxin; });
}

void UnitBuff::RemoveAllControl() { RemoveIf(IsControlBuff); }

bool UnitBuff::IsControlBuff(const Buff& buff)
{
    constexpr int kinds[] = {6, 7, 8, 10, 11, 13, 17, 18};
    return std::ranges::count(kinds, static_cast<int>(buff.Data.result)) > 0;
}

void UnitBuff::Update()
{
    for (const auto& entry : mBuffMap)
    {
        const std::shared_ptr<Buff> buff = entry.second; // poison may kill the owner, which ends all his buffs
        buff->Update();
        if (buff->IsDead) RemeveBuff(buff->Id);
    }
    if (ReleaseRemoved() && AreBuffsTheServers()) mOwner.RefreshBuffs();
}

bool UnitBuff::ReleaseRemoved()
{
    if (mDelBuffList.empty()) return false;
    // Takes the whole list and leaves an empty one, so ids queued during a release don't disturb
    // the inner loop and are handled in the next round.
    while (!mDelBuffList.empty())
        for (const int id : std::exchange(mDelBuffList, {}))
        {
            if (!mBuffMap.contains(id)) continue;
            const std::shared_ptr<Buff> buff = mBuffMap.at(id);
            // Erased before Release, which may call AddBuff: that must not find and renew the buff
            // that is ending. The shared pointer above keeps it alive meanwhile.
            mBuffMap.erase(id);
            buff->Release();
        }
    mOwner.UpdateCurrAttr(false);
    return true;
}

void UnitBuff::Clear()
{
    RemoveAllBuff();
    // Releases at once instead of waiting for the next Update.
    ReleaseRemoved();
}

void UnitBuff::SetAllParticleEnabled(bool enabled)
{
    for (const auto& [id, buff] : mBuffMap) buff->SetParticleEnabled(enabled);
}

// ---- The body

void UnitBuff::ChangeBodyEffectBuffType()
{
    // The order of bodyLooks decides: a unit with both frost and green poison shows the frost.
    const auto found = std::ranges::find_if(bodyLooks, [this](int kind) { return mOwner.HasBuffBit(kind); });
    currEffectBuffType = found == std::end(bodyLooks) ? ATT_PLAYTIMESTAMP_NONE : *found;
}

void UnitBuff::UseBodyEffectBuffType(int type)
{
    // A buff whose kind isn't the one shown leaves the colours alone, so poison under frost gives
    // no tint.
    if (type != currEffectBuffType) return;
    if (Greys(type)) mOwner.ShowGreyColor(true);
    if (Poisons(type)) mOwner.BuffShowColor(type == ATT_PLAYTIMESTAMP_Erythrotoxin ? "AE1800" : "1FFF00");
}

void UnitBuff::ClearBodyEffect()
{
    // When green poison gives way to frost, the tint is taken off here. If no look follows,
    // nothing is cleared at this point; Release does it for the buff that ends.
    if (lastEffectBuffType && currEffectBuffType && lastEffectBuffType != currEffectBuffType)
        ClearBodyEffect(lastEffectBuffType);
    lastEffectBuffType = currEffectBuffType;
}

void UnitBuff::ClearBodyEffect(E_PlayAttTimestamp eEnum)
{
    if (eEnum == lastEffectBuffType) lastEffectBuffType = ATT_PLAYTIMESTAMP_NONE;
    if (Poisons(eEnum)) mOwner.BuffShowColor("FFFFFF");
    if (Greys(eEnum)) mOwner.ShowGreyColor(false);
    const bool isHeldByIt = (Paralyses(eEnum) && mOwner.FSM() == FSM_PARALY) ||
                            (eEnum == ATT_PLAYTIMESTAMP_Invisible && mOwner.FSM() == FSM_STEALTH);
    // Only a unit still in the state that belongs to this kind goes back to idle; one that has
    // moved on is left alone.
    if (isHeldByIt) mOwner.SendStateMessage(FSM_IDLE);
}

void UnitBuff::UpdateBodyEffectBuffType()
{
    ChangeBodyEffectBuffType();
    ClearBodyEffect();
    // Without data this can only renew a buff that is there. If frost ends on a petrified unit,
    // ClearBodyEffect has already freed it, and a renewal by overlay greys and holds it again.
    if (currEffectBuffType && AreBuffsTheServers()) AddBuff(currEffectBuffType);
}
