/*
 * Shows three weekly contests side by side: unions, arena and challenge. Ask sends one request for
 * each, and each reply has its own record and its own list, so they may arrive in any order. The
 * text of rules is shared: LoadBtn writes it for the chosen tab, and runs again after each reply
 * because the reply brings last week's winner.
 */
#include "common/CodeNames.h"
#include "common/Requests.h"
#include "engine/controls/ZCText.h"
#include "protocol/ArenaRankingData.h"
#include "protocol/C2F_UnionRankingAwardList.h"
#include "protocol/C2R_ArenaRankingList.h"
#include "protocol/C2R_ChallengeRankingList.h"
#include "protocol/UnionRankingData.h"
#include "ui/blocks/TabRow.h"
#include "ui/lists/List.h"
#include "windows/rankings/RankRows.h"
#include "windows/shops/Offers.h"

/// The week's three contests: their rules, their prizes, and who leads.
class RankingAwardPanel final : public HotfixComponent
{
    Control<TabRow> F_InfoBtn{this, "F_InfoBtn", &RankingAwardPanel::LoadBtn};
    Control<ZCText> F_DestText{this, "F_DestText"};
    List<RankedUnion> F_UnionListObj{this, "F_UnionListObj", &RankingAwardPanel::ShowUnion};
    List<RankedPerson> F_item{this, "F_item", &RankingAwardPanel::ShowArena};
    List<RankedPerson> F_items{this, "F_items", &RankingAwardPanel::ShowChallenge};

    bool AddResEvent() override
    {
        On("F2C_SignEveryDayData", &RankingAwardPanel::Ask); // also comes at midnight
        return true;
    }

    bool AddAction() override
    {
        Ask();
        F_InfoBtn->Select(0);
        // Shows the rules at once, before the replies are in; until then the winners' names are
        // empty and their line is left out.
        LoadBtn();
        return true;
    }

    // Runs on opening and again whenever the day's data comes, so that the lists don't grow stale
    // in an open panel.
    void Ask()
    {
        ZCommonFunction::Send(C2F_UnionRankingAwardList{}, this, &RankingAwardPanel::TakeUnions);
        ZCommonFunction::Send(C2R_ArenaRankingList{}, this, &RankingAwardPanel::TakeArena);
        ZCommonFunction::Send(C2R_ChallengeRankingList{}, this, &RankingAwardPanel::TakeChallenge);
    }

    void TakeUnions(const F2C_UnionRankingAwardList& reply)
    {
        uniontemp = reply;
        F_UnionListObj->Refurbish(static_cast<int32_t>(uniontemp.unions.size()));
        // If this contest's tab is the chosen one, its text still lacks the winner that has just
        // arrived.
        LoadBtn();
    }

    void TakeArena(const R2C_ArenaRankingList& reply)
    {
        arenaTemp = reply;
        F_item->Refurbish(static_cast<int32_t>(arenaTemp.rankingDatas.size()));
        LoadBtn();
    }

    void TakeChallenge(const R2C_ChallengeRankingList& reply)
    {
        challengeTemp = reply;
        F_items->Refurbish(static_cast<int32_t>(challengeTemp.rankingDatas.size()));
        LoadBtn();
    }

    void LoadBtn()
    {
        // Both arrays must follow the order of the tabs: index 1 takes the arena's rules and the
        // arena's winner. A new tab needs an entry in each, or `at` throws.
        constexpr std::array rules = {"奇迹争夺战规则", "竞技场生死战规则", "单挑决胜负规则"};
        // Pointers to the members, so that no name is copied for the two contests that aren't
        // shown.
        const std::array winners = {&uniontemp.lastWinner, &arenaTemp.lastWinner, &challengeTemp.lastWinner};
        std::string text = ZCommonFunction::TranslationChamgeString(rules.at(F_InfoBtn->Index()));
        // Without a winner the rules stand alone, with no blank lines after them.
        if (const std::string& winner = *winners.at(F_InfoBtn->Index()); !winner.empty())
            text += "\n\n" + Offers::Say("上周第一名：{0}。", {winner});
        F_DestText->SetText(text);
    }

    void ShowUnion(int32_t index, RankedUnion& row)
    {
        const ZModel::UnionRankingData& data = uniontemp.unions[index];
        // ShowUnion of the row fills the place, name, nation and flag; the three texts below are
        // particular to this contest.
        row.ShowUnion(data);
        row.S_Text7->SetText(Offers::Say("会长:{0}", {data.unionMasterName}));
        row.S_Text5->SetText(Offers::Say("本周占领奇迹数:{0}", {data.miracleCount}));
        row.S_Text6->SetText(Offers::Say("本周总功勋:{0}", {data.weekFeats}));
    }

    // Arena and challenge send the same kind of entry and differ in the wording alone, so `wins`
    // is the text with {0} where the count goes.
    static void ShowWinner(RankedPerson& row, const ZModel::ArenaRankingData& lord, const char* wins)
    {
        row.ShowLord(lord);
        row.S_GoldText->SetText(Offers::Say(wins, {lord.count}));
        row.S_CityText->SetText(ZCommonFunction::GetNationName(lord.nation));
        row.S_EviText->SetText(ZCommonFunction::GetEraName(lord.eraId));
    }

    void ShowArena(int32_t index, RankedPerson& row)
    {
        ShowWinner(row, arenaTemp.rankingDatas[index], "竞技场胜利次数:{0}");
    }
    void ShowChallenge(int32_t index, RankedPerson& row)
    {
        ShowWinner(row, challengeTemp.rankingDatas[index], "单挑胜利次数:{0}");
    }

    // These start out empty and are replaced whole by each reply; the rows read them by index, so
    // they must be set before Refurbish.
    F2C_UnionRankingAwardList uniontemp;
    R2C_ArenaRankingList arenaTemp;
    R2C_ChallengeRankingList challengeTemp;
};
PANEL(RankingAwardPanel)
