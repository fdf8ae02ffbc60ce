/*
 * Runs three windows: one to look after a beast, one to drill beasts and one to raise the grade of
 * their pieces. The first two share a list base that settles mHero and heroId and then calls the
 * window's own ShowBeast; the third stands alone and follows a piece of the bag by its id. Presses
 * send requests, some only after an item has been picked or a question confirmed. Handlers for the
 * replies show a tip and refresh, reading CityManage and the bag afresh, so no method here writes
 * to a beast or a piece itself.
 */
#include "common/Colours.h"
#include "common/DialogManager.h"
#include "common/Questions.h"
#include "common/Requests.h"
#include "common/ServerTime.h"
#include "common/Sprites.h"
#include "config/tables/HeroTables.h"
#include "config/tables/ItemTables.h"
#include "config/tables/UnitTables.h"
#include "heroes/HeroRules.h"
#include "items/Bag.h"
#include "protocol/C2F_DillWarBeast.h"
#include "protocol/C2F_HeroStudySkill.h"
#include "protocol/C2F_HeroWashAttCount.h"
#include "protocol/C2F_ResetHeroAttCount.h"
#include "protocol/C2F_WarBeastEquipUpLv.h"
#include "protocol/C2F_WarBeastFangSeng.h"
#include "protocol/C2F_WarBeastFeed.h"
#include "protocol/C2F_WarBeastPlay.h"
#include "protocol/C2F_WarBeastSkillCell.h"
#include "protocol/C2F_WarBeastUpStar.h"
#include "protocol/C2S_SLGAddHeroHpMp.h"
#include "records/online/CityManage.h"
#include "ui/blocks/CostLine.h"
#include "ui/blocks/HeroRow.h"
#include "ui/blocks/ItemCell.h"
#include "ui/blocks/ItemGrid.h"
#include "ui/blocks/PanelPage.h"
#include "ui/blocks/TabRow.h"
#include "windows/bag/BagCells.h"
#include "windows/bag/ItemActions.h"
#include "windows/heroes/Asking.h"
#include "windows/heroes/FactList.h"
#include "windows/heroes/Outfitting.h"
#include "windows/heroes/PointsPage.h"
#include <fmt/format.h>

namespace
{
/// Those of the tabs: weapons, armour, ornaments, skill books.
Bag::Items BeastGoods(int32_t tab)
{
    // The filter holds its own copy of tab, so it does not depend on this call's argument.
    return Bag::Where(
        [tab](const DB_ITEMDBProperty& row)
        {
            constexpr int32_t firstKinds[] = {1031, 1032, 1035, 1037};
            // Each range stops before the next first kind: tab 0 takes 1031 alone, tab 1 takes
            // 1032 to 1034, tab 2 takes 1035 and 1036. Tab 3 has to be sorted out before the range
            // is read, because firstKinds[4] does not exist.
            return tab == 3 ? row.N2_WEIGHT == ItemClass::BeastSkill
                            : row.N1_STDMODE >= firstKinds[tab] && row.N1_STDMODE < firstKinds[tab + 1];
        });
}
} // namespace

/// A window with the list of the player's beasts. Argument: the id of the one to show first.
class BeastListPanel : public HotfixComponent
{
protected:
    // Refresh calls this last, when mHero is set and heroId is its id, so an override may use both
    // without a check.
    virtual void ShowBeast() = 0;
    /// When it has gone, the first takes its place.
    void Refresh()
    {
        const auto& beasts = CityManage::Instance().mWarBeastList;
        // With no beast left there is nothing to show, and mHero keeps its old value; ShowBeast is
        // not called.
        if (beasts.empty()) return CloseMySelf();
        mHero = beasts.Find(heroId) ? beasts.Find(heroId) : beasts[0];
        // After a fallback the id must follow the beast, or requests would name the one that has
        // gone and no row would be marked.
        heroId = mHero->id;
        F_Hero->Refurbish(static_cast<int32_t>(beasts.size()));
        ShowBeast();
    }

    // The choice is kept as an id, which outlasts a change of the list's order; mHero is looked up
    // from it at each refresh.
    int64_t heroId = 0;
    std::shared_ptr<WarBeast> mHero;

private:
    List<HeroRow> F_Hero{this, "F_Hero", &BeastListPanel::ShowRow, &BeastListPanel::Choose};

    // Without an argument the id is 0, and Refresh then takes the first beast unless one has that
    // id.
    bool OnInit(const Args& args) override { return heroId = args.Get<int64_t>(0, 0), true; }
    bool AddAction() override { return Refresh(), true; }
    void ShowRow(int32_t index, HeroRow& row)
    {
        const WarBeast& beast = *CityManage::Instance().mWarBeastList[static_cast<size_t>(index)];
        row.Show(fmt::format("UI2/Item/{}", Battle_BeastAsset::Instance().GetProperty(beast.proId).icon),
                 ZCText::translate(beast.name), beast.quality, beast.lv)
            .SetChosen(beast.id == heroId);
    }
    void Choose(int32_t index)
    {
        // A row can be pressed after the list has shrunk. Such an index is ignored, and the
        // refresh below brings the rows up to date.
        if (const auto& beasts = CityManage::Instance().mWarBeastList; index < std::ssize(beasts))
            heroId = beasts[static_cast<size_t>(index)]->id;
        Refresh();
    }
};

/// Where the player looks after his war beasts.
class WarBeastInfoPanel final : public BeastListPanel
{
    // Maps cells to wear positions for both ShowWorn and PressWorn: cell 0 is 1032, cell 5 is
    // 1031. Reordering it moves the pieces on screen.
    static constexpr std::array places{1032, 1033, 1034, 1035, 1036, 1031};

    Control<ZCImage> F_HeroImagej{this, "F_HeroImagej"};
    PageOf<FactList> F_Header{this, "F_Header"}, F_BaseAttInfoObj{this, "F_BaseAttInfoObj"};
    PageOf<PointsPage> F_WirteAttInfoObj{this, "F_WirteAttInfoObj"};
    Control<ItemGrid> F_HeroEquipItemObj{this, "F_HeroEquipItemObj", &WarBeastInfoPanel::PressWorn};
    Control<ItemGrid> F_SkillItem{this, "F_SkillItem", &WarBeastInfoPanel::PressSkill};
    Control<TabRow> F_BagTypeBtn{this, "F_BagTypeBtn", &WarBeastInfoPanel::LoadBag};
    ScrollList<ItemCell> F_BagItem{this, "F_BagItem", &WarBeastInfoPanel::ShowCell, &WarBeastInfoPanel::PressCell};

    // Takes the message as a template argument, so each one makes a separate method without
    // parameters that On can bind directly. This needs variables with static storage, such as
    // those below; a string literal cannot be passed here.
    template <const char* const& tip>
    void Tell()
    {
        // Refreshing comes first, yet the tip shows in any case: after the last beast is released,
        // Refresh closes the window and the message still appears.
        Refresh(), DialogManager::ShowTips(tip);
    }
    static constexpr const char *forgotten = "遗忘成功", *widened = "加格成功", *starred = "升星成功",
                                *played = "进行玩耍成功", *fed = "喂食成功", *learnt = "学习成功",
                                *released = "放生成功", *repaired = "修复成功";

    bool AddResEvent() override
    {
        for (const char* event :
             {"F2C_InformWarBeastData", "F2C_PlayerWarBeastUpdateData", " W2C_InformHeroCalculateEquipDamage",
              " M2C_InformFiefBagItemData", " G2C_DeleteFeifBag"})
            On(event, &WarBeastInfoPanel::Refresh);
        // To announce another reply, add its text to the constants above and bind one more Tell.
        On("F2C_HeroForgetSkill", &WarBeastInfoPanel::Tell<forgotten>);
        On("F2C_WarBeastSkillCell", &WarBeastInfoPanel::Tell<widened>);
        On("F2C_WarBeastUpStar", &WarBeastInfoPanel::Tell<starred>);
        On("F2C_WarBeastPlay", &WarBeastInfoPanel::Tell<played>);
        On("F2C_WarBeastFeed", &WarBeastInfoPanel::Tell<fed>);
        On(" F2C_HeroStudySkill", &WarBeastInfoPanel::Tell<learnt>);
        On("F2C_WarBeastFangSeng", &WarBeastInfoPanel::Tell<released>);
        On("F2C_RepairFuWeng", &WarBeastInfoPanel::Tell<repaired>);
        return true;
    }

    template <class Request>
    void Give(int32_t kind)
    {
        // The chosen item comes back later, when the player may have picked another beast in the
        // list, so the callback keeps the id from the time of asking. The same kind is offered
        // from the bag and from the shop.
        TempBagNeedData::Ask(this, {.bagDatas = {kind},
                                    .shopDatas = {kind},
                                    .isBar = true,
                                    .mActionble = [beast = heroId](int64_t id, int32_t num)
                                    { ZCommonFunction::Send(Request{.id = id, .num = num, .heroId = beast}); }});
    }
    void Release()
    {
        // Quality 4 and below goes on to the question; 5 and above gets just the tip below, and no
        // request is sent.
        if (mHero->quality < 5)
            return Confirm(this, "确定要放生此战兽吗，放生后将无法找回？", C2F_WarBeastFangSeng{.heroId = heroId});
        DialogManager::ShowTips("该品质无法放生");
    }

    void ShowBeast() override
    {
        using HeroRules::ItemFor, std::to_string;
        // Good only during this call. The handlers below therefore capture this and read heroId
        // when pressed, and none of them captures the reference.
        const WarBeast& beast = *mHero;
        // Type is copied into the handler, 1 for health and 2 for energy, while the id is read at
        // the press.
        const auto restore = [this](int32_t type)
        {
            return [=, this] { ZCommonFunction::Send(C2S_SLGAddHeroHpMp{.type = type, .heroId = heroId, .state = 1}); };
        };
        ZCommonFunction::SwitchSprite(*F_HeroImagej,
                                      "UI2/Image/" + Battle_BeastAsset::Instance().GetProperty(beast.proId).image);
        // A row's button does not have to concern its figure: growth carries the marrow wash and
        // the score carries the release. Moving or dropping a row takes its action with it.
        F_Header->Show(
            {{"名字", ZCommonFunction::HeroQualityColor(ZCText::translate(beast.name), beast.quality), "改名",
              [this] { AskForName(this, ItemFor::BeastName, 6, heroId); }},
             {"经验", fmt::format("{}/{}", beast.exp, HeroLvDataAsset::Instance().GetProperty(beast.lv).exp), "增加",
              [this] { AskForExperience(this, 4, heroId); }},
             {"星级", Starred(beast.star), "升星",
              [this] { AskForItem(this, ItemFor::Star, C2F_WarBeastUpStar{.heroId = heroId}); },
              "战兽升星：综合评分达到需求标准被即可升星。满足条件如下：2星806分，3星1052分，4星1654分，5星2253分。"},
             {"饱食度", to_string(beast.satiation), "喂食", [this] { Give<C2F_WarBeastFeed>(ItemFor::Feeding); },
              "喂养战兽会增加饱食度。饱食度随时间自然衰减。"},
             {"忠诚度", to_string(beast.fidelity), "玩耍", [this] { Give<C2F_WarBeastPlay>(ItemFor::Playing); }},
             {"觉醒", to_string(beast.awakening), "训练",
              [this] { OpenOver("UIPanel/QPH/WarBeastDrillPanel", {heroId}); },
              "战兽觉醒值通过战兽训练提升，战兽觉醒值的提升能够提高战兽属性。"},
             {"成长率", to_string(beast.growUp), "洗髓",
              [this] { AskForItem(this, ItemFor::MarrowWash, C2F_ResetHeroAttCount{.heroId = heroId, .state = 1}); }},
             {"评分", to_string(beast.score), "放生", [this] { Release(); }}});
        // Here too rows lend their buttons to other actions: attack opens the grade window and
        // defence washes the points.
        F_BaseAttInfoObj->Show(
            {{"生命", fmt::format("{}/{}", beast.curHp, beast.totalHp), "恢复", restore(1)},
             {"精力", fmt::format("{}/{}", beast.curMp, beast.totalMp), "恢复", restore(2)},
             {"攻击", fmt::format("{:.2f}", beast.attack), "升阶",
              [] { OpenOver("UIPanel/QPH/WarBeastEquipAddLvPanel"); }},
             {"防御", fmt::format("{:.2f}", beast.defense), "洗点",
              [this] { AskForItem(this, ItemFor::PointWash, C2F_HeroWashAttCount{.heroId = heroId, .state = 1}); }},
             {"资质", fmt::format("{} / {} / {} / {}", beast.strengthAptitude, beast.commandAptitude,
                                  beast.corporeityAptitude, beast.intelligenceAptitude)},
             {"技能", fmt::format("{}/{}", beast.skillIds.size(), beast.skillNum), "增加",
              [this] { AskForItem(this, ItemFor::SkillCell, C2F_WarBeastSkillCell{.heroId = heroId}); }}});
        F_WirteAttInfoObj->Show(beast, 1,
                                {{{"狂野", "决定战兽攻击力与狂野型技能效果的主要属性。"},
                                  {"狡诈", "决定战兽防御力与狡诈型技能效果的主要属性。"},
                                  {"体魄", "决定战兽血量与体魄型技能效果的主要属性。"},
                                  {"智慧", "决定战兽精力值与智意型技能效果的主要属性。"}}});
        Outfitting::ShowWorn(*F_HeroEquipItemObj, beast, places);
        // Clamping comes before the cast, as a negative skillNum would turn into a huge size. With
        // 3 skills and a skillNum of 5 there are 5 cells; with 9 skills and a skillNum of 12 the
        // clamp gives 8, and the larger 9 wins, so the loop below stays within the grid.
        F_SkillItem->SetCount(std::max(beast.skillIds.size(), static_cast<size_t>(std::clamp(beast.skillNum, 0, 8))));
        for (size_t i = 0; i < beast.skillIds.size(); ++i) F_SkillItem->Cell(i).Show(beast.skillIds[i]);
        // Part of each redraw, so pieces put on and books used up also leave the bag list.
        LoadBag();
    }
    void PressWorn(int32_t index)
    {
        // Nothing is offered for an empty place.
        if (const auto piece = mHero->GetPosEquip(places.at(static_cast<size_t>(index))))
            Outfitting::OfferWorn(this, *piece, 1);
    }
    void PressSkill(int32_t index)
    {
        Outfitting::OfferSkill(this, mHero->skillIds.at(static_cast<size_t>(index)), heroId, 1);
    }
    void LoadBag() { cells.Set(*F_BagItem, BeastGoods(F_BagTypeBtn->Index()), 35); }
    void ShowCell(int32_t index, ItemCell& cell) { cells.Fill(index, cell); }
    void PressCell(int32_t index)
    {
        // A press on a cell without an item ends here.
        const BagItem* item = cells.At(index);
        if (!item) return;
        // Tab 3 holds the books, which are learnt; pieces from the other tabs are offered for
        // wearing.
        if (F_BagTypeBtn->Index() != 3) return Outfitting::OfferPiece(this, *item, heroId, 1);
        ItemActions::ShowMenu(
            this, *item,
            {{"学习", [beast = heroId](Owner, const BagItem& book)
              { ZCommonFunction::Send(C2F_HeroStudySkill{.id = book.id, .heroId = beast, .state = 1}); }}});
    }

    // Filled by LoadBag and read by index in ShowCell and PressCell, so an index means the same
    // item in both.
    BagCells cells;
};
PANEL(WarBeastInfoPanel)

/// Drills one beast or all of them, once a day.
class WarBeastDrillPanel final : public BeastListPanel
{
    PageOf<FactList> F_Header{this, "F_Header"};
    Control<ZCToggle> F_Toggle2{this, "F_Toggle2"};
    Control<ZCommonBt> F_One{this, "F_One", &WarBeastDrillPanel::DrillOne},
        F_All{this, "F_All", &WarBeastDrillPanel::DrillAll};

    bool AddResEvent() override { return On("F2C_DillWarBeast", &WarBeastDrillPanel::TellDrilled), true; }
    // The refresh fetches the new awakening and drill time, which turns the line in ShowBeast to
    // its trained text.
    void TellDrilled() { DialogManager::ShowTips("训练成功"), Refresh(); }
    void ShowBeast() override
    {
        // Strictly earlier: with an end time of 1000, the beast counts as untrained from 1001 on,
        // but not at 1000. This picks the text and colour alone and holds back neither button.
        const bool isFresh = mHero->isEndDrillTime < ZCommonFunction::GetNetworkTime();
        F_Header->Show(
            {{"83", std::to_string(mHero->lv)},
             {"觉醒", std::to_string(mHero->awakening)},
             {"星级", Starred(mHero->star)},
             {"1959", ZCommonFunction::SetStrColor(ZCText::translate(isFresh ? "今天还未训练" : "今天已经训练"),
                                                   isFresh ? "27FF00" : "FF1C00")}});
    }
    // A single drill names its beast; a drill of all leaves heroId at its default and sets state
    // to 1.
    void DrillOne() { Drill({.heroId = heroId}, "高级训练需要花费500点券，确定吗?"); }
    void DrillAll() { Drill({.state = 1}, "高级训练需要花费点券进行训练，每训练一只战兽需要花费50点券，确定吗?"); }
    void Drill(C2F_DillWarBeast request, const char* question)
    {
        // Written here for both kinds of drill, so the toggle counts as it stands at the press,
        // not as it stood when the window was drawn.
        request.dillType = F_Toggle2->IsOn();
        // A plain drill is sent at once, an advanced one after its question about the price.
        // Confirm returns nothing, so the other branch is cast to void to give both the same type.
        request.dillType ? Confirm(this, question, request) : void(ZCommonFunction::Send(request));
    }
};
PANEL(WarBeastDrillPanel)

/// Raises the grade of a beast's piece in the bag.
class WarBeastEquipAddLvPanel final : public HotfixComponent
{
    Control<ItemCell> F_LHFWImage1{this, "F_LHFWImage1"}, F_LHFWImage2{this, "F_LHFWImage2"};
    Control<CostLine> F_CImageRes{this, "F_CImageRes"};
    Control<ZCommonBt> F_CuiHoButton{this, "F_CuiHoButton", &WarBeastEquipAddLvPanel::Raise};
    Control<TabRow> F_BagTypeBtn{this, "F_BagTypeBtn", &WarBeastEquipAddLvPanel::Refresh};
    ScrollList<ItemCell> F_BagItem{this, "F_BagItem", &WarBeastEquipAddLvPanel::ShowCell,
                                   &WarBeastEquipAddLvPanel::Choose};

    bool AddAction() override
    {
        // Subscribes before the first drawing; the commas just chain the steps ahead of the
        // returned true.
        return On("F2C_WarBeastEquipUpLv", &WarBeastEquipAddLvPanel::TellRaised), Refresh(), true;
    }
    void TellRaised() { DialogManager::ShowTips("升阶成功"), Refresh(); }
    void Refresh()
    {
        // Looked up again at each refresh, since the piece may have left the bag or changed its
        // grade. It is null as long as none is chosen.
        const auto piece = CityManage::Instance().GetItemble(equitid);
        const auto* next = piece ? DB_ITEMDBAsset::Instance().GetWarBeastNextPro(piece->itemId) : nullptr;
        // The price goes by the grade of the present piece, not of the next. Without a next piece
        // the amount stays empty, so canRise also vouches for next where it is read below.
        const Amount stones = next ? HeroRules::GradeStones(Bag::RowOf(piece->itemId).N2_RESERVED) : Amount{};
        canRise = stones.num > 0;
        // Forgets a piece that has gone, before the cells below are filled with the chosen id.
        if (!piece) equitid = 0;
        piece ? F_LHFWImage1->Show(*piece) : F_LHFWImage1->Clear();
        F_LHFWImage2->Show(canRise ? next->ID32() : 0);
        F_CImageRes->Show(Amounts().And(stones.itemId, stones.num));
        // A change of tab comes through here as well and keeps the chosen piece, even if the new
        // tab does not list it.
        cells.Set(*F_BagItem, BeastGoods(F_BagTypeBtn->Index()), 25);
    }
    void ShowCell(int32_t index, ItemCell& cell) { cells.Fill(index, cell, equitid); }
    void Choose(int32_t index)
    {
        // The comma keeps both steps under the condition, so an empty cell changes nothing and
        // causes no redraw.
        if (const BagItem* item = cells.At(index)) equitid = item->id, Refresh();
    }
    void Raise()
    {
        // Relies on the last Refresh; with no piece, no next grade or no stone price the press
        // does nothing.
        if (canRise) ZCommonFunction::Send(C2F_WarBeastEquipUpLv{.id = equitid});
    }

    int64_t equitid = 0;
    bool canRise = false;
    BagCells cells;
};
PANEL(WarBeastEquipAddLvPanel)
