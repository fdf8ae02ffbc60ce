/*
 * Shows the bosses of one category, works out from the server's progress which are open and at
 * which difficulties, and starts a fight with an idle hero. TakeData stores the reply and
 * LoadBosses turns it into a Boss for each table row of the current tab. Choose, Lower and Raise
 * change that local state and redraw the list. Attack then looks up the row for the boss and
 * difficulty and sends its id, after asking for passes at the hardest level.
 */
#include "common/Requests.h"
#include "config/tables/UnitTables.h"
#include "engine/controls/ZCText.h"
#include "framework/window/SceneManager.h"
#include "protocol/C2F_BeginWarBeastChallenge.h"
#include "protocol/C2F_ResetWarBeastChallenge.h"
#include "protocol/C2F_WarBeastChallengeData.h"
#include "ui/blocks/ItemCell.h"
#include "ui/blocks/PanelPage.h"
#include "ui/blocks/TabRow.h"
#include "ui/controls/GreyItem.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/hover/HintText.h"
#include "ui/hover/HoveringHintManager.h"
#include "ui/lists/List.h"
#include "windows/arena/IdleHeroes.h"
#include "windows/shops/Offers.h"

/// The war beasts' challenge: bosses of three categories, which open one after the other, each at four difficulties.
class WarBeastChallengePanel final : public HotfixComponent
{
    // The highest difficulty, which is also the last index of typestr, and the number of passes
    // asked for at it.
    static constexpr int32_t hardest = 4, passes = 20; // which it costs
    // Indexed by difficulty. Entry 0 repeats entry 1 because a boss without progress has
    // difficulty 0, which FightOf treats as 1.
    static constexpr const char* typestr[] = {"普通", "普通", "冒险", "勇士", "英雄难度"};
    struct Boss
    {
        const WarBeastBossProperty* row; // its first
        // The difficulty selected now and the highest one open. Both are 0 for a locked boss, and
        // for the first boss before any win.
        int32_t difficulty = 0, most = 0;
        bool isLocked = false;
    };
    struct BossRow final : Row
    {
        Control<ItemCell> S_Image{this, "S_Image", &WarBeastChallengePanel::Choose};
        Control<ZCText> S_Text{this, "S_Text"};
        Control<ZCommonBt> S_Button1{this, "S_Button1", &WarBeastChallengePanel::Lower};
        Control<ZCommonBt> S_Button2{this, "S_Button2", &WarBeastChallengePanel::Raise};
    };
    PageOf<IdleHeroes> F_Heroes{this, "F_Heroes"};
    Control<TabRow> F_InfoBtn{this, "F_InfoBtn", &WarBeastChallengePanel::LoadBosses};
    List<BossRow> F_ExtImageMon{this, "F_ExtImageMon", &WarBeastChallengePanel::ShowBoss};
    Control<ZCommonBt> F_AttackBtn{this, "F_AttackBtn", &WarBeastChallengePanel::Attack};
    Control<ZCommonBt> F_ResetButton{this, "F_ResetButton", &WarBeastChallengePanel::Reset};
    Control<ZCommonBt> F_DeiExtremityBtn{this, "F_DeiExtremityBtn", &WarBeastChallengePanel::OpenShop};

    bool AddResEvent() override
    {
        On(&WarBeastChallengePanel::TakeData);
        On("F2C_ResetWarBeastChallenge", &WarBeastChallengePanel::HasReset);
        On("UpdatePlayerHeroState", &WarBeastChallengePanel::ListHeroes); // one is back from his fight
        return true;
    }

    bool AddAction() override
    {
        F_Heroes->Begin();
        ListHeroes();
        ZCommonFunction::Send(C2F_WarBeastChallengeData{});
        return true;
    }

    void ListHeroes() { F_Heroes->Load(); }
    void HasReset() { Offers::Tip("重置成功"); }

    void TakeData(const F2C_WarBeastChallengeData& reply)
    {
        // Kept whole, so that changing tabs can rebuild the list without another request. It is
        // stored before the tab is selected, because LoadBosses reads it.
        extremityInfo = reply;
        // A dayType of 1 to 3 ties the day to that category: 2 selects tab 1 and refuses tabs 0
        // and 2. With any other value no tab is given a reason for refusal.
        const bool isFixed = extremityInfo->dayType >= 1 && extremityInfo->dayType <= 3;
        if (isFixed) F_InfoBtn->Select(extremityInfo->dayType - 1);
        for (int32_t tab = 0; tab < 3; ++tab)
            ZCommonFunction::Refuse(F_InfoBtn->Tab(tab),
                                    isFixed && tab != F_InfoBtn->Index() ? "今天只能挑战这一类，重置后才能换。" : "");
        LoadBosses();
    }

    // Compares a boss with the next fight due in its category. The boss that owns this fight is
    // open up to its level, bosses further on are locked, and earlier ones are open at every
    // difficulty. If each boss has four rows numbered on from the last, reached 5 makes row 6
    // next: the first boss gets 4, the second 2, and the third is locked.
    static Boss ProgressAt(const WarBeastBossProperty& row, int32_t reached)
    {
        const auto& table = WarBeastBossAsset::Instance();
        const WarBeastBossProperty* next = table.GetPro(row.type, reached + 1);
        // Past the last row there is no next fight, so the last one won stands in and its boss
        // stays open up to that level.
        if (!next) next = table.GetPro(row.type, reached);
        // Without progress the first boss of the category is the one left open.
        if (reached <= 0 || !next) return {.row = &row, .isLocked = row.stype != 1};
        if (row.stype == next->stype) return {&row, next->lv, next->lv};
        return row.typelv > next->typelv ? Boss{.row = &row, .isLocked = true} : Boss{&row, hardest, hardest};
    }

    void LoadBosses()
    {
        // A tab can be chosen before the reply has come; there is no progress to show until then.
        if (!extremityInfo) return;
        // One progress value for each category, in tab order. The tab index must stay within 0 to
        // 2, or at throws.
        const std::array reached = {extremityInfo->proid1, extremityInfo->proid2, extremityInfo->proid3};
        bosses.clear();
        for (const auto& row : WarBeastBossAsset::Instance().GetList(F_InfoBtn->Index() + 1))
            bosses.push_back(ProgressAt(*row, reached.at(F_InfoBtn->Index())));
        // The new list may belong to another category, so the old selection is dropped, and with
        // it any lowered difficulty.
        Choose(-1);
    }

    /// The fight at the chosen difficulty.
    static const WarBeastBossProperty* FightOf(const Boss& boss)
    {
        // Difficulty 0 counts as 1, so a boss not yet beaten still leads to its first fight. The
        // result can be null, which callers must check.
        return WarBeastBossAsset::Instance().GetPros(boss.row->type, boss.row->stype, std::max(boss.difficulty, 1));
    }

    static std::string WhyLocked(const Boss& boss)
    {
        using Offers::Say;
        // The row just before a boss's first one is the last fight of the boss before it: for a
        // first row at typelv 5, the fight at typelv 4 is named. An open boss, or one with no row
        // before it, gives an empty reason.
        const auto* before =
            boss.isLocked ? WarBeastBossAsset::Instance().GetPro(boss.row->type, boss.row->typelv - 1) : nullptr;
        return before ? Say("先打赢{0}（{1}）。", {Say(before->name), Say(typestr[before->lv])}) : "";
    }

    /// Its name, what opens it, who fights beside it, and what it brings and costs.
    std::string HintOf(const Boss& boss) const
    {
        using Offers::Say;
        const WarBeastBossProperty& row = *boss.row;
        HintText::Lines hint{Say(row.name), WhyLocked(boss)};
        // Indexed by stype less one, hence the range check below. Reading extremityInfo unchecked
        // relies on LoadBosses, which adds no boss until it is filled.
        const std::array isBeaten = {extremityInfo->isAttack1, extremityInfo->isAttack2, extremityInfo->isAttack3,
                                     extremityInfo->isAttack4};
        if (row.stype >= 1 && row.stype <= std::ssize(isBeaten) && isBeaten[row.stype - 1])
            hint.Add(Say("今天已经挑战过它了。"));
        const WarBeastBossProperty* fight = FightOf(boss);
        // Without a row for this difficulty there are no enemies or spoils to tell of, so the hint
        // ends here.
        if (!fight) return hint;
        std::vector<std::string> fragments;
        for (const auto& [name, num] : {std::pair{"白色碎片", fight->fragment1},
                                        {"蓝色碎片", fight->fragment2},
                                        {"紫色碎片", fight->fragment3},
                                        {"橙色碎片", fight->fragment4}})
            if (num > 0) fragments.push_back(fmt::format("{} ×{}", Say(name), num));
        hint.Add(HintText::Enemies(fight->monsters));
        hint.Add(HintText::Spoils(fight->awardes, fragments));
        if (fight->lv == hardest) hint.Add(Say("需要{0}枚挑战令。", {passes}));
        return hint;
    }

    void ShowBoss(int32_t index, BossRow& row)
    {
        const Boss& boss = bosses[index];
        // The hint is built now and copied into the tooltip, so hovering doesn't read bosses,
        // which may have been rebuilt since. Each change of difficulty therefore has to redraw the
        // row.
        row.S_Image->ShowPicture("UI2/Image/" + boss.row->icon)
            .SetChosen(index == chosen)
            .Refuse(WhyLocked(boss))
            .SetTooltip([hint = HintOf(boss)](bool isOver)
                        { HoveringHintManager::Instance().OnHoveringHintText(isOver, hint); });
        // The buttons appear on the chosen row and just where a step is possible. At difficulty 2
        // of at most 2, lowering shows and raising doesn't.
        row.S_Button1.SetActive(index == chosen && boss.difficulty > 1);
        row.S_Button2.SetActive(index == chosen && boss.difficulty < boss.most);
        row.S_Text->SetKey(typestr[std::clamp(boss.difficulty, 0, hardest)]);
    }

    void Choose(int32_t index)
    {
        chosen = index;
        F_ExtImageMon->Refurbish(static_cast<int32_t>(bosses.size()));
    }

    void Lower(int32_t index)
    {
        // The same limits as in ShowBoss are checked again, which keeps difficulty from falling
        // below 1. Choosing the same index afterwards redraws the rows with the new difficulty.
        if (index == chosen && bosses[index].difficulty > 1) --bosses[index].difficulty;
        Choose(chosen);
    }

    void Raise(int32_t index)
    {
        // Stops at most, so a difficulty not yet opened can't be reached; for a boss at 0 of 0
        // nothing changes.
        if (index == chosen && bosses[index].difficulty < bosses[index].most) ++bosses[index].difficulty;
        Choose(chosen);
    }

    void Attack()
    {
        constexpr ItemKind pass = ItemKind::BeastChallenge;
        // Checked first, because chosen is -1 after each rebuild and would index outside bosses
        // below.
        if (chosen < 0) return Offers::Tip("请先选择战兽。");
        if (F_Heroes->Chosen() == 0) return Offers::Tip("还未选中英雄");
        const auto* fight = FightOf(bosses[chosen]);
        if (!fight) return;
        const C2F_BeginWarBeastChallenge request{.proId = fight->ID32(), .heroId = F_Heroes->Chosen()};
        // Holds its own copy of the request, so changing the boss or hero while the passes are
        // being asked for doesn't alter it. It takes any arguments because it is called directly
        // with none and also serves as the action of the item question.
        const auto send = [request](auto...) { ZCommonFunction::Send(request); };
        if (fight->lv != hardest) return send();
        TempBagNeedData::Ask(this, {.bagDatas = {pass}, .shopDatas = {pass}, .needNum = passes, .mAction = send});
    }

    void Reset() { AskForItem(this, ItemKind::BeastReset, C2F_ResetWarBeastChallenge{}); }

    void OpenShop() { SceneManager::Instance().ShowWindos("UIPanel/QPH/WarBeastAwardPanel", WT_NoClose); }

    std::optional<F2C_WarBeastChallengeData> extremityInfo;
    std::vector<Boss> bosses;
    int32_t chosen = -1;
};
PANEL(WarBeastChallengePanel)
