/*
 * Fills the view of a house with its tax, the goods its people use, and what keeps them from
 * growing or paying. Fill looks the house up by its point, sets the buttons, then lets
 * ShowResidents write the texts about people before it adds the tax and its countdown. Stage folds
 * people and tax state into one number, and Collect redraws the view after the taxes are taken.
 */
#include "city/economy/Yields.h"
#include "city/works/Collecting.h"
#include "city/works/Expedite.h"
#include "common/Texts.h"
#include "config/tables/BuildingTables.h"
#include "framework/window/SceneManager.h"
#include "records/Amounts.h"
#include "records/saves/Buildings.h"
#include "save/OwnedBuildings.h"
#include "save/RoleManager.h"
#include "windows/buildings/Views.h"

using ZCommonFunction::TranslationChamgeString;
using ZCommonFunction::TranslationString;

void HouseView::Fill()
{
    const auto house = RoleManager::Instance().mHaveHouserInfo.mHouses->Get(point->id);
    // Both buttons are set before the early return, so they are hidden when the point has no
    // house. Upgrading opens only once the house has as many people as its level holds.
    F_UpLvBtn.SetActive(house && house->people_count >= row->get_people);
    F_TaxesBtn.SetActive(house && house->isTaxes);
    if (!house) return;
    ShowResidents(*house);

    const Yields::Tax tax = Yields::TaxOf(*house);
    // A house may have no tax band; it then uses nothing, and F_ConsumeNo appears instead.
    const Amounts used = tax.band ? Amounts(tax.band->need_res) : Amounts();
    F_ResItem->Show(used);
    F_ConsumeNo.SetActive(used.empty());
    // Lacking refers to the amounts given to Show just above, so the order matters. Zero means
    // that nothing is short.
    const int32_t lacking = F_ResItem->Lacking();
    F_ShiCaiText->SetText(lacking ? Unpaid(lacking) : "");
    AddFact("58", tax.Text());
    // With nobody living here there is no tax to wait for, so the work block is left out.
    if (house->people_count < 1) return;
    wait = Expedite::OfTaxes(*house);
    ShowWork(PictureOf(GoldItem), std::to_string(tax.amount), house->isTaxes ? "" : TranslationString("57"), "68");
}

int32_t HouseView::Stage() const
{
    const auto* house = dynamic_cast<const DataHaveBuildingInfo::House*>(building.get());
    // Doubling leaves the lowest step for the tax flag: 3 people give 6, or 7 with taxes ready,
    // and 4 people give 8. No building, or one that is not a house, gives 0.
    return house ? 2 * house->people_count + house->isTaxes : 0;
}

void HouseView::ShowResidents(const DataHaveBuildingInfo::House& house)
{
    AddFact("56", std::to_string(house.people_count));
    // A general lack goes first and ends the method, so neither the house's own need nor F_Hint is
    // written then.
    if (const std::string lack = Lack(!OwnedBuildings::IsFreeBuild()); !lack.empty()) return F_NeedDes->SetText(lack);
    const house_needProperty* lacks = house_needAsset::Instance().Find(house.lackHouseEeedId);
    const int32_t left = row->get_people - house.people_count;
    const bool isFull = left < 1;
    // A need of the house outranks the count of people: its text is shown whether or not the house
    // is full.
    F_NeedDes->SetKey(lacks ? lacks->lack_des : isFull ? "61" : "60");
    // The texts pick from two numbers: {0} is the capacity and {1} the free places. A house for 10
    // with 7 people passes 10 and 3.
    F_Hint->SetText(TranslationChamgeString(!isFull ? "59"
                                            : lacks ? "住满了{0}人，不过少了它，大家不交税。"
                                                    : "62",
                                            {row->get_people, left}));
}

void HouseView::Collect()
{
    // The cast is to a reference, so a building of another type would throw instead of giving
    // null.
    Collecting::Taxes(dynamic_cast<DataHaveBuildingInfo::House&>(*building));
    SetValue();
}

// Only the point is passed; the panel finds the house again by the point's id.
void HouseView::Upgrade() { SceneManager::Instance().ShowWindos("UIPanel/QPH/HouseUpLevelPanel", WT_NoClose, {point}); }
