/*
 * Keeps one side's display in step with its hero: names, numbers, bars and buffs. Begin resets the
 * side, and Bind later gives it the hero. InitHeroData writes the numbers at once but only notes
 * the bars' shares, towards which Update moves them frame by frame. Buffs are kept with an end in
 * local real time and are redrawn on a slower beat.
 */
#include "windows/duel/DuelSide.h"
#include "common/Colours.h"
#include "common/ServerTime.h"
#include "config/tables/ItemTables.h"
#include "engine/time/Time.h"
#include "framework/PlayerManager.h"
#include "protocol/BuffData.h"
#include "ui/hover/HoveringHintManager.h"
#include "windows/battle/Portraits.h"
#include "windows/shops/Offers.h"

void DuelSide::Begin(bool isEnemy, const std::string& lord, const std::string& hero, int32_t quality, int32_t proId)
{
    // Decides where the names go below: the own lord stands in S_NameText, but the enemy lord in
    // S_HeroNameText, with the hero in the other field.
    isOwn = !isEnemy;
    user = nullptr;
    buffs.clear();
    (isOwn ? S_NameText : S_HeroNameText)->SetText(lord);
    (isOwn ? S_HeroNameText : S_NameText)->SetText(ZCommonFunction::HeroQualityColor(hero, quality));
    Portraits::ShowHero(*S_HeadImage, proId);
}

void DuelSide::Bind(UserPtr hero)
{
    user = std::move(hero);
    InitHeroData();
    // Sets the bars directly, so that they don't glide from an old value when a hero appears.
    S_HpImage->SetFillAmount(hpShare);
    S_MpImage->SetFillAmount(mpShare);
}

void DuelSide::InitHeroData()
{
    if (!user) return;
    S_Text->SetText(std::to_string(user->strength));
    S_HpText->SetText(fmt::format("{}/{}", user->hp, user->maxHp));
    S_MpText->SetText(fmt::format("{}/{}", user->mp, user->maxMp));
    // The lower bound of 1 avoids dividing by zero while the maximum is 0.
    hpShare = static_cast<float>(user->hp) / static_cast<float>(std::max(user->maxHp, 1));
    mpShare = static_cast<float>(user->mp) / static_cast<float>(std::max(user->maxMp, 1));
}

void DuelSide::Update()
{
    // Covers a part of the remaining gap: a frame of 0.02 seconds gives 0.2, so a gap of 0.5
    // shrinks by 0.1. The cap at 1 keeps a slow frame from overshooting.
    const float step = std::min(Time::DeltaSeconds() * 10, 1.0f);
    S_HpImage->SetFillAmount(std::lerp(S_HpImage->FillAmount(), hpShare, step));
    S_MpImage->SetFillAmount(std::lerp(S_MpImage->FillAmount(), mpShare, step));
    UpdateBuff();
}

void DuelSide::TakeBuff(const ZModel::BuffData& buff)
{
    const double seconds = static_cast<double>(buff.endTime - ZCommonFunction::GetNetworkMillisecond()) / 1000;
    // A buff with the same proid is replaced, not added again. On the own side part seconds are
    // dropped: 7.8 becomes 7.
    const auto known = std::ranges::find(buffs, buff.proid, &BuffInfo::proid);
    (known == buffs.end() ? buffs.emplace_back() : *known) = {buff.proid, buff.count,
                                                              PlayerManager::Instance().realtimeSinceStartup +
                                                                  (isOwn ? std::trunc(seconds) : seconds)};
    nextBuffTime = 0;
}

void DuelSide::UpdateBuff()
{
    const double now = PlayerManager::Instance().realtimeSinceStartup;
    if (now < nextBuffTime) return;
    nextBuffTime = now + 0.3;
    // Ended buffs go before Refurbish, as the row count and ShowBuff's index depend on the list.
    std::erase_if(buffs, [now](const BuffInfo& buff) { return buff.endtime < now; });
    F_BuffItem->Refurbish(static_cast<int32_t>(buffs.size()));
}

void DuelSide::ShowBuff(int32_t index, BuffRow& row)
{
    const BuffInfo& buff = buffs[index];
    const DB_ITEMDBProperty& item = DB_ITEMDBAsset::Instance().GetProperty(buff.proid);
    const auto left = static_cast<int64_t>(buff.endtime - PlayerManager::Instance().realtimeSinceStartup);
    row.S_Button->setSpriteName("UI2/Item/" + item.N4_LOOKS);
    // The text is held by the handler itself, because the list may have changed by the time the
    // pointer comes.
    row.S_Button->onHovering.Set(this, [text = Offers::Say(item.S16_DESC)](bool isOver)
                                 { HoveringHintManager::Instance().OnHoveringHintTextble(isOver, text); });
    // A count of 0 leaves the number blank.
    row.S_NumText->SetText(buff.count > 0 ? std::to_string(buff.count) : "");
    row.S_TimeText->SetText(ZCommonFunction::GetAboutTimeString(left));
}
