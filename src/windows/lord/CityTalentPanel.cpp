/*
 * Shows the lord's rank and merit with the talents of one group, and lets him learn or forget them
 * and buy points. Its data comes from Temp, the last reply about points, and from the talent list
 * in CityManage; news of either leads to LoadData. Choose keeps the picked talent in proId, which
 * Learn and Forget act on. Both check the rules here before they ask for a confirmation. After a
 * success the panel changes no points itself but requests them again.
 */
#include "common/DialogManager.h"
#include "common/Questions.h"
#include "common/Requests.h"
#include "common/Texts.h"
#include "config/tables/HeroTables.h"
#include "engine/controls/ZCImage.h"
#include "engine/controls/ZCText.h"
#include "framework/window/HotfixComponent.h"
#include "framework/window/SceneManager.h"
#include "protocol/C2F_AddTalentPoint.h"
#include "protocol/C2F_GetTalentInfo.h"
#include "protocol/C2F_StudyForgetTalent.h"
#include "records/online/CityManage.h"
#include "ui/blocks/ItemCell.h"
#include "ui/blocks/TabRow.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/hover/HoveringHintManager.h"
#include "ui/lists/List.h"
#include "windows/Asking.h"
#include "windows/territory/Fact.h"

using ZCommonFunction::TranslationString;

/// The lord's rank, and the talents that his merit lets him learn: four groups of two tiers.
class CityTalentPanel final : public HotfixComponent
{
    // Places 0 to 3 belong to the first tier and 4 to 7 to the second.
    static constexpr int32_t inATier = 4;

    Children<Fact> F_InfoObj{this, "F_InfoObj", &CityTalentPanel::ShowFact};
    Control<ZCImage> F_Slider{this, "F_Slider"};
    Control<TabRow> F_BtnType{this, "F_BtnType", &CityTalentPanel::LoadData};
    Control<ZCText> F_SkillNameText{this, "F_SkillNameText"};
    Control<ZCText> F_SkillNamesText{this, "F_SkillNamesText"};
    List<ItemCell> F_SkillItem{this, "F_SkillItem", &CityTalentPanel::ShowTalent,
                               &CityTalentPanel::Choose}; // both tiers
    Control<ZCText> F_ChosenText{this, "F_ChosenText"};
    Control<ZCommonBt> F_AddButton{this, "F_AddButton", &CityTalentPanel::BuyPoint};
    Control<ZCommonBt> F_GetButton{this, "F_GetButton", &CityTalentPanel::OpenRewards};
    Control<ZCommonBt> F_XieXiButton{this, "F_XieXiButton", &CityTalentPanel::Learn};
    Control<ZCommonBt> F_YiWangButton{this, "F_YiWangButton", &CityTalentPanel::Forget};

    bool AddResEvent() override
    {
        On(&CityTalentPanel::OnPoints);
        On("W2C_InformTalentList", &CityTalentPanel::LoadData);
        On("F2C_AddTalentPoint", &CityTalentPanel::OnPointBought);
        On(&CityTalentPanel::OnTalentChanged);
        return true;
    }
    bool AddAction() override
    {
        for (int32_t group = 0; group < 4; ++group)
        {
            // The four tabs stand for ranks 3, 6, 9 and 12. If the table lacks one, the hint names
            // a merit of 0.
            const auto* rank = Ranks().Find(group * 3 + 3);
            const std::string hint = TranslationString("此节点所需要功勋：{0}", {rank ? rank->exp : 0});
            // The handler outlives this loop, so it takes its own copy of the hint.
            F_BtnType->Tab(group).Get<ZCommonBt>()->onHovering.Set(
                this, [=](bool isOver) { HoveringHintManager::Instance().OnHoveringHintText(isOver, hint); });
        }
        // The reply comes later, so the window is first drawn with what is known, and OnPoints
        // draws it again.
        Send();
        LoadData();
        return true;
    }

    static const Military_Rank_DataAsset& Ranks() { return Military_Rank_DataAsset::Instance(); }
    static int32_t Merit() { return CityManage::Instance().mUserData.feats; }
    static bool Knows(int32_t talent) { return std::ranges::count(CityManage::Instance().TalentList, talent) > 0; }

    void Send() { ZCommonFunction::Send(C2F_GetTalentInfo{}); }
    void OnPoints(const F2C_GetTalentInfo& reply)
    {
        Temp = reply;
        LoadData();
    }
    void OnPointBought()
    {
        DialogManager::ShowTips("增加天赋点成功");
        Send();
    }
    void OnTalentChanged(const F2C_StudyForgetTalent& reply)
    {
        // The same reply answers both requests; a state other than 0 means forgetting, as in the
        // request that Forget makes.
        DialogManager::ShowTips(reply.state != 0 ? "遗忘成功" : "学习成功");
        Send();
    }

    void LoadData()
    {
        // Whole division makes the steps: ranks 0 to 2 give 0, ranks 3 to 5 give 0.15, and from
        // rank 12 on it stays at 0.84. The bar is full only when the merit is also 1,000,000 above
        // what the last rank in the table asks.
        constexpr float progress[] = {0, 0.15f, 0.33f, 0.56f, 0.84f}; // for every three ranks
        const int32_t lv = Ranks().GetLv(Merit());
        F_AddButton.SetActive(lv > 1);
        F_InfoObj->ReplaceAll();
        F_Slider->SetFillAmount(
            lv >= 12 && Merit() >= Ranks().ProList.back().exp + 1'000'000 ? 1 : progress[std::min(lv / 3, 4)]);

        // Emptied first, because a group may have fewer talents than places. A place left null is
        // cleared by ShowTalent and ignored by Choose.
        talents = {};
        std::array<int32_t, 2> count{};
        // The table's order is kept within each tier: the third talent of the second tier goes to
        // 1 * 4 + 2 = 6. Tabs count from 0 and types from 1. The tier is tested before count is
        // read, since another s_type would reach outside that array; a fifth talent in a tier is
        // left out.
        for (const Talent_DataProperty& row : Talent_DataAsset::Instance().ProList)
            if (const int32_t tier = row.s_type - 1;
                row.type == F_BtnType->Index() + 1 && (tier == 0 || tier == 1) && count[tier] < inATier)
                talents[tier * inATier + count[tier]++] = &row;
        // Each heading comes from the first talent of its tier, and an empty tier has none.
        F_SkillNameText->SetText(talents[0] ? TranslationString(talents[0]->name_type) : "");
        F_SkillNamesText->SetText(talents[inATier] ? TranslationString(talents[inATier]->name_type) : "");
        F_SkillItem->Refurbish(2 * inATier);
    }
    void ShowFact(int32_t index, Fact& fact)
    {
        // Below the first rank the number shows 0, while the name is that of rank 1, as rank 0
        // isn't looked up.
        const int32_t lv = Ranks().GetLv(Merit());
        const std::array values{std::to_string(lv), TranslationString(Ranks().GetProperty(std::max(1, lv)).name),
                                std::to_string(Merit()), fmt::format("{}/{}", Temp.currPoint, Temp.maxPoint)};
        fact.S_Val->SetText(values.at(index));
    }
    void ShowTalent(int32_t index, ItemCell& cell)
    {
        const Talent_DataProperty* talent = talents[index];
        if (!talent) return void(cell.Clear());
        cell.ShowPicture("UI2/Image/" + talent->icon)
            .SetGrey(!Knows(talent->ID32()))
            .SetChosen(talent->ID32() == proId)
            .SetTooltip([=](bool isOver) { HoveringHintManager::Instance().OnHoveringTalent(isOver, *talent); });
    }
    void Choose(int32_t index)
    {
        if (!talents[index]) return;
        // Changing the tab doesn't reset this, so Learn and Forget may act on a talent of another
        // group; F_ChosenText still names it.
        proId = talents[index]->ID32();
        F_ChosenText->SetText(TranslationString(talents[index]->name) + "  " +
                              TranslationString(talents[index]->describe, {talents[index]->val}));
        // Drawn again so that the mark leaves the old cell and appears on the new one.
        F_SkillItem->ReplaceAll();
    }

    static const Talent_DataAsset& Talents() { return Talent_DataAsset::Instance(); }
    /// Empty when he may.
    std::string WhyNotLearn() const
    {
        // Needs a chosen talent, so Learn turns away an id of 0 before it asks.
        const Talent_DataProperty& talent = Talents().GetProperty(proId);
        // Null when no talent comes before this one; then that condition falls away.
        const auto* before = Talents().Beside(talent);
        // The first obstacle is the one he is told: already known, rank, the talent before it, and
        // points last.
        if (Knows(proId)) return "已经学会此天赋";
        if (Ranks().GetLv(Merit()) < talent.official)
            return TranslationString("军衔要到{0}。打仗立功，军衔就升。",
                                     {TranslationString(Ranks().GetProperty(talent.official).name)});
        if (before && !Knows(before->ID32()))
            return TranslationString("要先学会{0}。", {TranslationString(before->name)});
        // Each known talent uses up one point. With a maxPoint of 7 and 5 from the rank, he may
        // learn a seventh talent but not an eighth.
        const int32_t points = std::max(Temp.maxPoint, Ranks().GetCount(Merit())); // with those that he has bought
        return std::ssize(CityManage::Instance().TalentList) < points ? "" : "剩余天赋值不足";
    }
    void Learn()
    {
        if (proId <= 0) return void(DialogManager::ShowTips("请先选择天赋。"));
        if (const std::string reason = WhyNotLearn(); !reason.empty()) return void(DialogManager::ShowTips(reason));
        // The id is copied when the question is asked, so the confirmation learns that talent even
        // if proId has changed since.
        HintData::Ask(this, {.describe = TranslationString("确定学习此天赋吗？"),
                             .mConfirm = [id = proId] { ZCommonFunction::Send(C2F_StudyForgetTalent{.proId = id}); }});
    }
    void Forget()
    {
        if (!Knows(proId)) return void(DialogManager::ShowTips("还未学会此天赋"));
        // Talents are forgotten from the end of their row: one can't go while the next, which
        // requires it, is still known.
        if (const auto* next = Talents().Beside(Talents().GetProperty(proId), 1); next && Knows(next->ID32()))
            return void(DialogManager::ShowTips("要先遗忘{0}。", {TranslationString(next->name)}));
        // State 1 marks the request as forgetting; Learn sends the same message without it.
        AskForItem(this, ItemKind::Forgetting, C2F_StudyForgetTalent{.proId = proId, .state = 1});
    }
    void BuyPoint()
    {
        // A talent takes one point, so more points than rows in the table would have no use.
        if (Temp.maxPoint >= std::ssize(Talent_DataAsset::Instance().ProList))
            return void(DialogManager::ShowTips("天赋点已够学会所有天赋"));
        // The number 2000 stands both in the question's text and in ava, so a change has to be
        // made in both.
        HintData::Ask(this, {.describe = TranslationString("确定要花费 2000点券 增加一个天赋点吗?"),
                             .mConfirm = [] { ZCommonFunction::Send(C2F_AddTalentPoint{}); },
                             .ava = 2000});
    }
    void OpenRewards() { SceneManager::Instance().ShowWindos("UIPanel/QPH/ExploitAwardPanel", WT_NoClose); }

    F2C_GetTalentInfo Temp;
    // Points into the table's own rows, and is filled anew whenever LoadData runs.
    std::array<const Talent_DataProperty*, 2 * inATier> talents{}; // of the group that shows
    int32_t proId = 0;                                             // the chosen one
};
PANEL(CityTalentPanel)
