/*
 * Draws the two sides of a battle, their strength and the clock, and opens the fight when its time
 * comes. InitData fills everything from Battle(); ChangeData then refreshes the numbers, and
 * Countdown moves the clock on and sets Orders().IsStartCombat. InitData and Countdown share
 * hasStarted, so that begun is raised at most once, and not for a fight that was already running
 * on entry.
 */
#include "windows/battle/screen/BattleHeader.h"

#include "config/tables/UnitTables.h"
#include "config/tables/WorldTables.h"
#include "windows/battle/Portraits.h"

namespace BattleScreen
{
void BattleHeader::InitData()
{
    const StartReadyBattle& battle = Battle();
    Orders().IsReadyCombat = false;
    F_HeadImage1.SetActive(true);
    Portraits::ShowHero(*F_HeadImage1, battle.OwnIcon);
    F_OnwNameText->SetText(battle.OwnName);
    ShowCounts(battle.State == WarState::Miracle || battle.State == WarState::MiracleTower);
    // Has to come after the lines above, because some kinds of battle overwrite them: for Miracle
    // and MiracleTower the left head and name become the opponent's, and a battleground puts its
    // flags and resources in place of names and counts.
    ShowOpponent();
    if (battle.Start <= ZCommonFunction::GetNetworkTime()) Orders().IsStartCombat = hasStarted = true;
}

void BattleHeader::ShowOpponent()
{
    using enum WarState;
    const StartReadyBattle& battle = Battle();
    const WarState type = battle.State;
    if (type == Monster || type == NestBoss || type == ApeBoss)
    {
        const MonsterProperty& row = MonsterAsset::Instance().GetProperty(battle.MonId);
        ShowMonsters(row.name, row.mon_ids);
    }
    else if (type == WarBeastChallenge)
    {
        const WarBeastBossProperty& row = WarBeastBossAsset::Instance().GetProperty(battle.MonId);
        ShowMonsters(row.name, row.monsters);
    }
    else if (type == GloryDoorWaring)
    {
        const GloryDoortBossProperty& row = GloryDoortBossAsset::Instance().GetProperty(battle.MonId);
        ShowMonsters(row.name, row.monsters);
    }
    else if (type == Miracle || type == MiracleTower)
    {
        Portraits::ShowHero(*F_HeadImage1, battle.OtnIcon);
        F_OnwNameText->SetText(battle.OtnName);
        F_OthNameText->SetText(TranslationString(City_TradeAsset::Instance().GetProperty(battle.MonId).name));
    }
    else if (type == Battlegroundwaring)
    {
        F_HeadImage2.SetActive(true);
        SwitchSprite(*F_HeadImage1, "UI2/Common/hongqi");
        SwitchSprite(*F_HeadImage2, "UI2/Common/huangqi");
        ShowTeams(0, 0, 0, 0);
    }
    else
    {
        F_HeadImage2.SetActive(type != EncircleCity && battle.OtnIcon != 0);
        Portraits::ShowHero(*F_HeadImage2, battle.OtnIcon);
        // With an icon of 0 the name is a text key to translate; otherwise it is shown as it came.
        F_OthNameText->SetText(battle.OtnIcon != 0 ? battle.OtnName : TranslationString(battle.OtnName));
    }
}

void BattleHeader::ShowMonsters(const std::string& name, const std::vector<Params>& troops)
{
    F_HeadImage2.SetActive(true);
    if (!troops.empty()) Portraits::ShowSoldier(*F_HeadImage2, troops.front().param_0);
    F_OthNameText->SetText(TranslationString(name));
}

void BattleHeader::ChangeData() { ShowCounts(Battle().State == WarState::MiracleTower); }

void BattleHeader::ShowCounts(bool isSwapped)
{
    F_OnwNumText->SetText(std::to_string(isSwapped ? Battle().OtnNum : Battle().OwnNum));
    F_OthNumText->SetText(std::to_string(isSwapped ? Battle().OwnNum : Battle().OtnNum));
    ChangeUnitNum();
}

void BattleHeader::ChangeUnitNum()
{
    // The 0.001 keeps the whole above zero when both sides count 0. With 30 against 10 the share
    // is 30 of 40.001, about three quarters.
    F_Slider->SetFillAmount(Share(Battle().OwnNum, 0.001 + Battle().OwnNum + Battle().OtnNum));
}

void BattleHeader::ShowTeams(int32_t flags1, int32_t flags2, int32_t score1, int32_t score2)
{
    F_OnwNameText->SetText(TranslationString("银龙队占领旗帜:") + std::to_string(flags1));
    F_OthNameText->SetText(TranslationString("黑龙队占领旗帜:") + std::to_string(flags2));
    F_OnwNumText->SetText(TranslationString("银龙队资源量:{0}/1200", {score1}));
    F_OthNumText->SetText(TranslationString("黑龙队资源量:{0}/1200", {score2}));
}

void BattleHeader::Countdown()
{
    const int64_t now = ZCommonFunction::GetNetworkTime(), toStart = Battle().Start - now;
    // Padded to four digits, so 75 seconds read 0075. Once the start has passed, the same text
    // counts down to End and stops at 0000.
    F_TimeText->SetText(fmt::format("{:04}", toStart >= 0 ? toStart : std::max<int64_t>(Battle().End - now, 0)));
    if (toStart >= 1 && toStart <= 3) ShowBanner(std::to_string(toStart));
    if (toStart == 0 || (toStart < 0 && !hasStarted)) // no frame may have fallen into the second of the start
    {
        Orders().IsStartCombat = true;
        if (!std::exchange(hasStarted, true)) begun();
        ShowBanner(TranslationString("2059"));
        // Has to follow ShowBanner, which sets hideBannerAt to 0 and would leave the banner up.
        // During the second of the start this runs in each frame, so the banner goes one second
        // after the last of them.
        hideBannerAt = Time::RealSeconds() + 1;
    }
    if (hideBannerAt > 0 && Time::RealSeconds() >= hideBannerAt) HideBanner();
}

void BattleHeader::ShowBanner(std::string text)
{
    hideBannerAt = 0;
    F_Cen.SetActive(true);
    F_StateText->SetText(std::move(text));
}
} // namespace BattleScreen
