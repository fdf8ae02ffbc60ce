/*
 * Fills the pages about one hero: his facts and points, the bag items and beasts he can use, his
 * troops and their gear, his souls, and his cards. Show stores the hero or his id and redraws, and
 * the button and cell handlers read that stored value, so Show has to run before a press. A
 * handler sends a request, asks a question first or opens another panel; the shown records are
 * left as they are, and new values appear with the next Show. Menus for gear, supplies and beasts
 * are left to Outfitting.
 */
#pragma once

#include "common/CodeNames.h"
#include "common/Colours.h"
#include "common/DialogManager.h"
#include "common/Questions.h"
#include "common/Requests.h"
#include "common/ServerTime.h"
#include "common/Texts.h"
#include "config/tables/HeroTables.h"
#include "heroes/HeroRules.h"
#include "items/Bag.h"
#include "protocol/C2F_DisboardJiangCard.h"
#include "protocol/C2F_DiscardWarAdam.h"
#include "protocol/C2F_DismissalHero.h"
#include "protocol/C2F_EquipJiangCard.h"
#include "protocol/C2F_HeroWashAttCount.h"
#include "protocol/C2F_LockHeroJiangCard.h"
#include "protocol/C2F_PolishingWarAdamAtt.h"
#include "protocol/C2F_ResetHeroAttCount.h"
#include "protocol/C2F_UseWarAdam.h"
#include "protocol/C2S_SLGAddHeroHpMp.h"
#include "records/online/CityManage.h"
#include "records/online/States.h"
#include "save/Holdings.h"
#include "ui/blocks/ItemCell.h"
#include "ui/blocks/ItemGrid.h"
#include "ui/blocks/PanelPage.h"
#include "ui/blocks/TabRow.h"
#include "ui/blocks/TroopSlots.h"
#include "ui/hover/HoveringHintManager.h"
#include "windows/bag/BagCells.h"
#include "windows/cards/CardFace.h"
#include "windows/heroes/Asking.h"
#include "windows/heroes/FactList.h"
#include "windows/heroes/HeroKit.h"
#include "windows/heroes/Outfitting.h"
#include "windows/heroes/PointsPage.h"
#include <fmt/format.h>

// The pages of HeroAttInfoPanel.

class HeroFactsPage final : public PanelPage
{
public:
    void Show(const std::shared_ptr<HeroInfo>& shown)
    {
        using HeroRules::ItemFor, std::to_string;
        // The private handlers read this member when pressed, while the row actions below carry
        // their own copy of the id.
        hero = shown;
        const int64_t id = hero->id;
        // Makes the button action for one kind of restoration: the life row passes 1 and the
        // energy row 2. Both lambdas copy what they use, so the action may run long after this
        // call.
        const auto restore = [id](int32_t type)
        { return [=] { ZCommonFunction::Send(C2S_SLGAddHeroHpMp{.type = type, .heroId = id}); }; };
        // A row is a label, a value, a button text and its action. Experience stands against the
        // table's figure for the hero's present level, so 250 of 400 reads 250/400.
        F_TypeAtt->Show(
            {{"名字", ZCommonFunction::HeroQualityColor(hero->name, hero->quality), "改名",
              [=, this] { AskForName(this, ItemFor::HeroName, 1, id); }},
             {"1959", ZCommonFunction::GetHeroStateText(hero->state), "解雇", [this] { Dismiss(); }},
             {"83", to_string(hero->lv), "洗点",
              [=, this] { AskForItem(this, ItemFor::PointWash, C2F_HeroWashAttCount{.heroId = id}); }},
             {"经验", fmt::format("{}/{}", hero->exp, HeroLvDataAsset::Instance().GetProperty(hero->lv).exp), "增加",
              [=, this] { AskForExperience(this, 1, id); }},
             {"生命", fmt::format("{}/{}", hero->curHp, hero->totalHp), "恢复", restore(1)},
             {"精力", fmt::format("{}/{}", hero->curMp, hero->totalMp), "恢复", restore(2)},
             {"评分", to_string(hero->score), "洗髓",
              [=, this] { AskForItem(this, ItemFor::MarrowWash, C2F_ResetHeroAttCount{.heroId = id}); }}});
        F_BaseAttInfoObj->Show({{"攻击", to_string(hero->attack)},
                                {"带兵数", to_string(hero->troopsNumble)},
                                {"防御", to_string(hero->defense)},
                                {"内政", to_string(hero->internalAffairs)}});
        F_WirteAttInfoObj->Show(*hero, 0,
                                {{{"力量", "提高英雄的攻击速度和攻击力"},
                                  {"统率", "提高英雄的带兵数"},
                                  {"体质", "提高英雄的防御力和体力值"},
                                  {"智力", "提高英雄的精力值和内政能力"}}});
    }

private:
    PageOf<FactList> F_TypeAtt{this, "F_TypeAtt"}, F_BaseAttInfoObj{this, "F_BaseAttInfoObj"};
    PageOf<PointsPage> F_WirteAttInfoObj{this, "F_WirteAttInfoObj"};
    Control<ZCommonBt> F_Look{this, "F_Look", &HeroFactsPage::ChangeLook};
    Control<ZCommonBt> F_Nirvana{this, "F_Nirvana", &HeroFactsPage::UseNirvanaStone};

    // Refuses for the first reason that applies, in this order: quality 4 or higher, not idle in
    // the city, soldiers still with him, consumables still on him. A quality 4 hero with soldiers
    // therefore hears about his quality alone. With no reason left, refusal is null and the player
    // is asked to confirm.
    void Dismiss()
    {
        const char* refusal = hero->quality >= 4                                ? "1799"
                              : HeroState{hero->state} != HeroState::InCityIdle ? "1800"
                              : hero->IsHaveSoldier()                           ? "1801"
                              : !hero->ConsumableList.empty()                   ? "1802"
                                                                                : nullptr;
        if (!refusal) return Confirm(this, "1803", C2F_DismissalHero{.heroId = hero->id}, {hero->name});
        DialogManager::ShowTips(refusal);
    }
    void ChangeLook()
    {
        // The second argument comes from the tavern table, which is looked up by proId and not by
        // the hero's own id.
        OpenOver("UIPanel/QPH/HeroChangeAppearancePanel",
                 {hero->id, TavernAsset::Instance().GetProperty(hero->proId).sex});
    }
    // Sends the same request as the last row of F_TypeAtt, but on the strength of a stone in the
    // bag. The stone is counted on each press, so the minute without questions doesn't skip that
    // check.
    void UseNirvanaStone()
    {
        constexpr int32_t stone = 16067, kind = HeroRules::ItemFor::MarrowWash;
        // Built before the question is asked, so a late answer still concerns the hero who was
        // shown at the press.
        const C2F_ResetHeroAttCount request{.heroId = hero->id};
        if (Holdings::InBag(stone) < 1)
        {
            // The callback is empty, so no wash request leaves from this branch.
            TempBagNeedData::Ask(
                this, {.bagDatas = {kind}, .shopDatas = {kind}, .needNum = 0, .mAction = [](int32_t, int32_t) {}});
            DialogManager::ShowTips("1804");
        }
        else if (ZCommonFunction::GetNetworkTime() < xisuiTime)
            ZCommonFunction::Send(request);
        else
            HintData::Ask(this,
                          {.describe = ZCommonFunction::TranslationString(
                               "消耗1枚涅槃石洗髓，确定吗？。使用后1分钟内洗髓不再弹出提示框。"),
                           .mConfirm = [=]
                           { xisuiTime = ZCommonFunction::GetNetworkTime() + 60, ZCommonFunction::Send(request); }});
    }

    std::shared_ptr<HeroInfo> hero;
    // Static, so one confirmation counts for every hero and for a reopened panel too. It is set on
    // confirming, not on pressing: confirmed at 1000 it becomes 1060, a press at 1059 sends at
    // once and one at 1060 asks again.
    inline static int64_t xisuiTime = 0; // until then he isn't asked again
};

class HeroBagPage final : public PanelPage
{
public:
    void Show(const std::shared_ptr<HeroInfo>& shown)
    {
        hero = shown;
        LoadBag();
    }

private:
    // Tabs 0 to 2 index the lists in LoadBag directly, so these two numbers must stay behind them.
    static constexpr int32_t supplies = 3, beasts = 4;

    Control<TabRow> F_BagTypeBtn{this, "F_BagTypeBtn", &HeroBagPage::LoadBag};
    ScrollList<ItemCell> F_BagItem{this, "F_BagItem", &HeroBagPage::ShowCell, &HeroBagPage::Press};

    void LoadBag()
    {
        const int32_t tab = F_BagTypeBtn->Index();
        Bag::Items items = Bag::Where(
            [tab](const DB_ITEMDBProperty& row)
            {
                // Supplies are told by their item class, the gear tabs by the kind in N1_STDMODE.
                if (tab == supplies)
                    return row.N2_WEIGHT == ItemClass::Plain || row.N2_WEIGHT == ItemClass::SkillBook ||
                           row.N2_WEIGHT == ItemClass::Food;
                static const std::vector<int32_t> kinds[] = {{1001, 1011, 1015, 1016},
                                                             {1002, 1003, 1004, 1005, 1006, 1007, 1012},
                                                             {1008, 1009, 1010, 1013, 1014}};
                // The comparison must come first, as kinds has just three lists. On the beasts tab
                // it is false for each bag item, so the list starts out empty there.
                return tab < supplies && std::ranges::count(kinds[tab], row.N1_STDMODE) > 0;
            });
        // Beasts don't come from the bag, so each gets an entry with nothing but its id set.
        // BeastOf recognises it by the missing itemId.
        if (tab == beasts)
            for (const auto& beast : CityManage::Instance().mWarBeastList)
                items.push_back(std::make_shared<BagItem>(BagItem{.id = beast->id}));
        cells.Set(*F_BagItem, std::move(items), 35);
    }
    // An entry without an itemId holds a beast's id, which is looked up afresh here. Null means an
    // ordinary item, or a beast that is no longer found.
    std::shared_ptr<WarBeast> BeastOf(const BagItem& entry) const
    {
        return entry.itemId ? nullptr : CityManage::Instance().GetWarBeastNull(entry.id);
    }
    void ShowCell(int32_t index, ItemCell& cell)
    {
        // Fill comes first, because the code below then changes the look or the tooltip of the
        // same cell.
        cells.Fill(index, cell);
        const BagItem* item = cells.At(index);
        if (!item) return;
        // A beast that already has a hero is greyed. Gear gets a tooltip that compares it with the
        // piece worn at the same place, where N1_STDMODE serves as the place number. The tooltip
        // keeps a copy of the piece and a share of the worn one, as it runs after this call; the
        // worn pointer is null for an empty place.
        if (const auto beast = BeastOf(*item))
        {
            Outfitting::ShowBeast(cell, *beast);
            cell.SetGrey(beast->heroId != 0);
        }
        else if (const auto& row = Bag::RowOf(item->itemId); row.N2_WEIGHT == ItemClass::HeroEquip)
            cell.SetTooltip([piece = *item, worn = hero->GetPosEquip(row.N1_STDMODE)](bool isOver)
                            { HoveringHintManager::Instance().OnHoveringCompared(isOver, piece, worn.get()); });
    }
    void Press(int32_t index)
    {
        const BagItem* item = cells.At(index);
        if (!item) return;
        // Beasts are handled before the tab is looked at, since their entries name no item. The
        // false says that this hero isn't the one who has the beast, so the menu offers to take it
        // along.
        if (const auto beast = BeastOf(*item)) return Outfitting::OfferBeast(this, *beast, hero->id, false);
        F_BagTypeBtn->Index() == supplies ? Outfitting::OfferSupply(this, *item, hero->id)
                                          : Outfitting::OfferPiece(this, *item, hero->id, 0);
    }

    std::shared_ptr<HeroInfo> hero;
    BagCells cells;
};

class HeroTroopsPage final : public PanelPage
{
public:
    void Show(const std::shared_ptr<HeroInfo>& shown)
    {
        F_TroopsContent->Show(*(hero = shown));
        Outfitting::ShowWorn(*F_EquipContent, *hero, HeroKit::troopPlaces);
    }

private:
    Control<TroopSlots> F_TroopsContent{this, "F_TroopsContent"};
    Control<ItemGrid> F_EquipContent{this, "F_EquipContent", &HeroTroopsPage::Press};
    Control<ZCommonBt> F_FengPeiButton{this, "F_FengPeiButton", &HeroTroopsPage::Assign};

    void Assign() { OpenOver("UIPanel/QPH/AssignedSoldierPanel", {hero}); }
    void Press(int32_t index)
    {
        // Cells follow the order of troopPlaces, the same list that Show gave to ShowWorn, so a
        // cell's number finds its place. An empty place gives null and opens no menu.
        if (const auto piece = hero->GetPosEquip(HeroKit::troopPlaces.at(static_cast<size_t>(index))))
            Outfitting::OfferWorn(this, *piece, 0);
    }

    std::shared_ptr<HeroInfo> hero;
};

class HeroSoulPage final : public PanelPage
{
public:
    void Show(int64_t shown)
    {
        using std::to_string;
        heroId = shown;
        const CityManage& city = CityManage::Instance();
        // Settles which soul is chosen before the cells are drawn, as they mark it. The earlier
        // choice is looked up again by id, because ShowSoul compares pointers and an outdated
        // record would match no cell. If it is gone, the hero's own soul is taken, then the first
        // in the list, and with an empty list soul stays null.
        soul = soul ? city.GetWarAdam(soul->id) : nullptr;
        if (!soul) soul = city.GetHeroWar(heroId);
        if (!soul && !city.mWarAdamDataList.empty()) soul = city.mWarAdamDataList[0];
        F_WarItem->SetCount(static_cast<int32_t>(city.mWarAdamDataList.size()));
        F_WarItem->ReplaceAll();
        // The text follows the same test as Wear: one for a soul this hero has on, the other for a
        // free one, another hero's or none.
        F_Wear->setName(ZCommonFunction::TranslationString(soul && soul->heroId == heroId ? "2042" : "2043"));
        const adamwarProperty* row = soul ? RowOf(*soul) : nullptr;
        // Without a soul or a table row there are no figures, so the facts of the previous soul
        // are cleared.
        if (!row) return F_WarTypeAtt->Show({});
        F_WarTypeAtt->Show({{row->name, fmt::format("Lv.{}", soul->lv)},
                            {"能量", fmt::format("{}/100", soul->energy)},
                            {"兵种", ZCText::translate(ZCommonFunction::GetSoldierTypeName(soul->arms))},
                            {"攻击", to_string(row->att)},
                            {"防御", to_string(row->def)},
                            {"生命", to_string(row->hp)},
                            {"攻击速度", to_string(row->attspd) + "%"},
                            {"移动速度", to_string(row->movespd)},
                            {"攻击距离", fmt::format("{}", row->attdist)}});
    }

private:
    ScrollList<ItemCell> F_WarItem{this, "F_WarItem", &HeroSoulPage::ShowSoul, &HeroSoulPage::Choose};
    PageOf<FactList> F_WarTypeAtt{this, "F_WarTypeAtt"};
    Control<ZCommonBt> F_Wear{this, "F_Wear", &HeroSoulPage::Wear}, F_Raise{this, "F_Raise", &HeroSoulPage::Raise},
        F_Convert{this, "F_Convert", &HeroSoulPage::Convert}, F_Polish{this, "F_Polish", &HeroSoulPage::Polish},
        F_Discard{this, "F_Discard", &HeroSoulPage::Discard};

    // The figures depend on nation, arms and level together, so two souls alike in these share a
    // row. May be null, which callers check.
    static const adamwarProperty* RowOf(const ZModel::WarAdamData& one)
    {
        return adamwarAsset::Instance().GetItem(one.nation, one.arms, one.lv);
    }
    // An index past the end gives null: ShowSoul then clears the cell, and Choose falls back on
    // the choice that Show makes.
    static std::shared_ptr<ZModel::WarAdamData> At(int32_t index)
    {
        const auto& souls = CityManage::Instance().mWarAdamDataList;
        return index < std::ssize(souls) ? souls[static_cast<size_t>(index)] : nullptr;
    }
    void ShowSoul(int32_t index, ItemCell& cell)
    {
        const auto one = At(index);
        if (!one) return void(cell.Clear());
        // The level, the corner and the mark are set with or without a table row; just the icon
        // depends on it. A filled star means this hero has the soul, a hollow one another hero,
        // and no star that it is free.
        const adamwarProperty* row = RowOf(*one);
        (row ? cell.ShowPicture("UI2/Item/" + row->icon) : cell.Offer())
            .SetCount(fmt::format("Lv.{}", one->lv))
            .SetCorner(one->heroId == heroId ? "★"
                       : one->heroId         ? "☆"
                                             : "")
            .SetChosen(one == soul);
    }
    // The choice has to be stored first, since Show starts from it and then redraws both list and
    // facts.
    void Choose(int32_t index) { soul = At(index), Show(heroId); }
    // A true state asks to put the soul on, a false one to take it off. It is also true for a soul
    // that another hero has on.
    void Wear()
    {
        if (soul)
            ZCommonFunction::Send(C2F_UseWarAdam{.heroId = heroId, .id = soul->id, .state = soul->heroId != heroId});
    }
    // Level 10 is the highest: a soul at 9 still opens the panel, one at 10 just gets the tip.
    void Raise()
    {
        if (soul && soul->lv >= 10)
            DialogManager::ShowTips("已达最高级");
        else if (soul)
            OpenOver("UIPanel/QPH/WarAdamUpLvPanel", {soul->id, 0});
    }
    void Convert() { OpenOver("UIPanel/QPH/WarAdamConversionPanel"); }
    void Polish()
    {
        if (soul) AskForItem(this, HeroRules::ItemFor::Polishing, C2F_PolishingWarAdamAtt{.id = soul->id});
    }
    void Discard()
    {
        // The request takes the id now, so choosing another soul before answering doesn't change
        // which one is discarded.
        if (soul) Confirm(this, "2044", C2F_DiscardWarAdam{.id = soul->id});
    }

    int64_t heroId = 0;
    // Kept between calls of Show, so the choice survives a redraw. Null when nothing could be
    // chosen, which the handlers check before use.
    std::shared_ptr<ZModel::WarAdamData> soul;
};

class HeroCardsPage final : public PanelPage
{
public:
    void Show(const std::shared_ptr<HeroInfo>& shown) { hero = shown, F_JiangItem->Refurbish(4); }

private:
    struct Slot final : CardFace
    {
        // Both handlers receive the number of the slot, which At turns into a card.
        Control<ZCommonBt> S_Button{this, "S_Button", &HeroCardsPage::Set},
            S_View{this, "S_View", &HeroCardsPage::View};
    };
    List<Slot> F_JiangItem{this, "F_JiangItem", &HeroCardsPage::ShowSlot};

    // Cards fill the slots from the front; a slot beyond the list gives null, which stands for no
    // card.
    std::shared_ptr<CardItem> At(int32_t index) const
    {
        return index < std::ssize(hero->CardList) ? hero->CardList[static_cast<size_t>(index)] : nullptr;
    }
    void ShowSlot(int32_t index, Slot& slot)
    {
        slot.Show(At(index).get());
        // lockcardcount works here as the number of open slots. With one card and a count of 2,
        // slot 0 offers to remove, slot 1 to equip, and slots 2 and 3 to unlock.
        slot.S_Button->setName(ZCText::translate(At(index) ? "卸下" : index < hero->lockcardcount ? "装备" : "解锁"));
    }
    void View(int32_t index)
    {
        if (At(index)) OpenOver("UIPanel/QPH/CardHeroInfoPanel", {At(index)});
    }
    // Tests in the same order as ShowSlot, so that a press does what the button says. Change both
    // together.
    void Set(int32_t index)
    {
        const int64_t id = hero->id;
        if (At(index)) return void(ZCommonFunction::Send(C2F_DisboardJiangCard{.heroId = id, .cardId = At(index)->id}));
        // The request names no slot, just the hero. The price stands both in the question and in
        // the last argument, so the two must agree.
        if (index >= hero->lockcardcount)
            return Confirm(this, "确定要花费1000点券解锁一个将卡位吗？", C2F_LockHeroJiangCard{.heroId = id}, {}, 1000);
        // The card is picked later in the other panel, so the callback keeps the hero's id and
        // needs nothing from this page.
        OpenOver("UIPanel/QPH/SwipeCardBagPanel",
                 {UseJangCard{[id](int64_t card)
                              { ZCommonFunction::Send(C2F_EquipJiangCard{.heroId = id, .cardId = card}); }}});
    }

    std::shared_ptr<HeroInfo> hero;
};
