/*
 * Fills the town centre's list from the chosen tab and page. InitData decides which lines there
 * are and stores for each a function that makes its TownItem. Drawing a line or pressing its
 * buttons calls that function again, so both work on the present state and not on that of the last
 * listing. Tick only redraws the lines, so a new building appears after the next InitData.
 */
#include "windows/centre/TownList.h"

#include "city/buildings/Site.h"
#include "city/grid/BuildGridManager.h"
#include "city/grid/GridPoint.h"
#include "city/view/CameraMoveController.h"
#include "city/works/Upgrades.h"
#include "common/Colours.h"
#include "common/DialogManager.h"
#include "common/ServerTime.h"
#include "common/Texts.h"
#include "config/tables/BuildingTables.h"
#include "engine/time/Time.h"
#include "save/OwnedBuildings.h"
#include "save/RoleManager.h"

using ZCommonFunction::TranslationString;

void TownList::InitData()
{
    const int32_t tab = F_HeroTypeBtnObj->Index();
    // Both are emptied first, because ListHouses and ListKind append to `items`, and the crops tab
    // leaves `pages` empty to hide the row of pages.
    items.clear();
    pages.clear();
    if (tab == CropsTab)
        for (const buildingProperty* field : TownItems::Fields())
            items.push_back([field] { return TownItems::OfCrop(*field); });
    else
        pages = tab == HousesTab ? ListHouses() : ListKind(tab);
    F_Kinds.SetActive(!pages.empty());
    F_BuldButton->Refurbish(static_cast<int32_t>(pages.size()));
    F_ItemImage->SetCount(static_cast<int32_t>(items.size()));
    F_ItemImage->ReplaceAll();
    F_NoText.SetActive(items.empty());
}

std::vector<std::string> TownList::ListHouses()
{
    constexpr int32_t onAPage = 100;
    const auto& houses = *RoleManager::Instance().mHaveHouserInfo.mHouses;
    std::vector<std::string> names;
    // The do loop gives at least one page, even without houses. 100 houses make one page, 101 make
    // two.
    do names.push_back(TranslationString("住宅 {0}", {static_cast<int32_t>(names.size()) + 1}));
    while (names.size() * onAPage < houses.size());
    // The chosen page is kept from tab to tab, so it may lie beyond the end here: page 4 of 3
    // falls back to the first.
    if (buildindex >= std::ssize(names)) buildindex = 0;
    // `place` counts union houses too, though they aren't listed, so a page may hold fewer than
    // 100 lines. The house at place 205 belongs to page 2, counted from 0.
    for (int32_t place = 0; const auto& entry : houses)
        if (place++ / onAPage == buildindex && !entry.second->isunion)
            items.push_back([house = houses.Get(entry.first)] { return TownItems::OfHouse(house); });
    return names;
}

std::vector<std::string> TownList::ListKind(int32_t tab)
{
    std::vector<const buildingProperty*> kinds;
    std::vector<std::string> names;
    std::set<std::pair<int32_t, int32_t>> seen;
    for (const buildingProperty& row : buildingAsset::Instance().ProList)
        if (row.speed_type >= 1 && seen.emplace(row.type, row.child_type).second && row.speed_type == tab)
        {
            kinds.push_back(&row);
            names.push_back(TranslationString(row.name));
        }
    if (buildindex >= std::ssize(kinds)) buildindex = 0;
    // Must come before `kinds[buildindex]`, which has nothing to point to when the tab has no
    // kinds.
    if (kinds.empty()) return names;
    for (const auto& building : RoleManager::Instance().mHaveHouserInfo.GetBuildingList(kinds[buildindex]->type,
                                                                                        kinds[buildindex]->child_type))
        if (!building->isunion)
            items.push_back(
                [=]
                { return tab == FacilitiesTab ? TownItems::OfFacility(*building) : TownItems::OfWorkshop(building); });
    return names;
}

void TownList::Tick()
{
    // Called on each frame, but redraws only once more than 0.3 seconds have gathered, since each
    // redraw makes the shown items anew.
    if ((waittime += Time::DeltaSeconds()) <= 0.3f) return;
    waittime = 0;
    F_ItemImage->ReplaceAll();
}

void TownList::ShowKind(int32_t index, ZCommonBt& button)
{
    button.setName(pages[index]);
    button.Object().Find("Chosen")->SetActive(index == buildindex);
}

void TownList::ChooseKind(int32_t index)
{
    buildindex = index;
    InitData();
}

void TownList::ShowLine(int32_t index, Line& line)
{
    const TownItem item = items[index]();
    // Read once, so that the text and the buttons agree: above zero the line shows the time and
    // the speed-up button, at zero the state and the action button.
    const int64_t left = item.wait.SecondsLeft();
    line.S_Image->ShowPicture(item.picture);
    line.S_NameText->SetText(item.name);
    line.S_NumText->SetText(item.amount);
    line.S_GetNumText->SetText(item.total);
    line.S_TimeText->SetText(left > 0 ? TranslationString("收获时间:{0}", {ZCommonFunction::GetTimeString(left, 4)})
                                      : TranslationString(item.state));
    line.S_GoButton.SetActive(item.building != 0);
    line.S_GetButton.SetActive(left == 0);
    line.S_GetButton->setName(TranslationString(item.button));
    line.S_UpButton.SetActive(left > 0);
    line.S_UpButton->setName(std::to_string(item.wait.Crystals()));

    const std::string needs = std::to_string(item.needs.size()) + TranslationString("65");
    line.S_ResButton.SetActive(!item.needs.empty());
    // The number of needed items is coloured when the stock doesn't meet them.
    line.S_ResButton->setName(Upgrades::IsMeetBuild(item.needs) ? needs
                                                                : ZCommonFunction::SetStrColor(needs, "D68111"));
}

void TownList::ShowNeeds(int32_t index)
{
    F_ResItemObj.SetActive(true);
    F_ResItemImage->Show(items[index]().needs);
}

void TownList::Go(int32_t index)
{
    const int64_t building = items[index]().building;
    // The record is checked before the shown point, so a building that is gone and one in another
    // city both end in the tip below.
    const GridPointPtr point = Site::RecordOf(building) ? BuildGridManager::Instance().GetShown(building) : nullptr;
    if (!point || !CameraMoveController::current()) return void(DialogManager::ShowTips("请先回到它所在的城市。"));
    CameraMoveController::current()->MoveToSelectPoint(point->world);
    // Comes last, as it closes the window that holds this list.
    leave();
}

void TownList::Act(int32_t index)
{
    // The item is made at the click, so its action fits the state of that moment and not that of
    // the last redraw.
    items[index]().act();
    F_ItemImage->ReplaceAll();
}
