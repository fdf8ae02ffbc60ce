/*
 * Carries what the building views share: the list of facts, the text on needs and the box with the
 * running time. Show clears everything, lets the derived class's Fill add facts and set the wait,
 * and then draws the result. Tick compares the stage and the waiting state with those kept from
 * the last Show and fills the view anew when either differs. Otherwise it turns the reel and
 * updates the time. The static helpers need no view, so other windows call them too.
 */
#include "windows/buildings/BuildingView.h"

#include "city/buildings/BuildingRules.h"
#include "city/economy/Yields.h"
#include "common/Colours.h"
#include "common/ServerTime.h"
#include "common/Sprites.h"
#include "common/Texts.h"
#include "config/tables/BuildingTables.h"
#include "config/tables/ItemTables.h"
#include "engine/time/Time.h"
#include "save/Holdings.h"
#include "save/OwnedBuildings.h"
#include "save/RoleManager.h"
#include "ui/hover/HintText.h"

void BuildingView::Show(const GridPointPtr& shown)
{
    point = shown;
    row = BuildingRow(*point);
    building = RoleManager::Instance().mHaveHouserInfo.GetBuilding(point->id);
    // Fill only appends to the facts, so without this a second Show would list them twice. The old
    // wait is dropped too, as Fill need not set a new one.
    facts.clear();
    wait = {};
    F_NeedDes->SetText("");
    F_Hint->SetText("");
    F_CropProduction.SetActive(false);
    // Has to stand between the resets above and the code below, which reads the final number of
    // facts and the wait that Fill leaves.
    Fill();
    F_Fact->Refurbish(static_cast<int32_t>(facts.size()));
    // The stage and isWaiting are what Tick compares against, so they are taken only after Fill.
    stage = Stage();
    isWaiting = wait.SecondsLeft() > 0;
    F_ExpediteBtn.SetActive(isWaiting);
    ShowTime();
}

void BuildingView::Tick()
{
    constexpr float degreesASecond = 60;
    // Show has already written the time when SetValue returns, so nothing more is needed in this
    // frame.
    if (isWaiting != (wait.SecondsLeft() > 0) || stage != Stage()) return SetValue();
    // The angle starts again at a full turn: 359.5 degrees plus a step of 1 gives 0.5. At 60
    // degrees a second one turn takes six seconds.
    if (isWaiting) F_Reel->SetRotation(std::fmod(F_Reel->Rotation() + degreesASecond * Time::DeltaSeconds(), 360.f));
    ShowTime();
}

void BuildingView::ShowTime()
{
    // Without a wait, the time text keeps what ShowWork put there.
    if (!isWaiting) return;
    F_PTimeText->SetText(ZCommonFunction::GetTimeString(wait.SecondsLeft(), 4));
    F_CrText->SetText(std::to_string(wait.Crystals()));
}

std::string BuildingView::PictureOf(int32_t itemId)
{
    const itemProperty& item = itemAsset::Instance().GetProperty(itemId);
    return fmt::format("UI2/Item/{}/{}", item.type, item.icon);
}

std::string BuildingView::Unpaid(int32_t itemId)
{
    const std::string goods = ZCText::translate(itemAsset::Instance().GetProperty(itemId).name);
    const std::string source = HintText::SourceOf(itemId);
    return source.empty() ? ZCommonFunction::TranslationString("没有{0}，居民不交税。", {goods})
                          : ZCommonFunction::TranslationString("没有{0}，居民不交税。来源：{1}。", {goods, source});
}

std::string BuildingView::WhyIdle(DataHaveBuildingInfo::Building& building)
{
    using ZCommonFunction::TranslationString;
    RoleManager& roles = RoleManager::Instance();
    const auto rules = BuildingRules::Of(building);
    const buildingProperty& row = rules->Row();
    // The order of the checks decides which reason is told, and unmet needs come before all
    // others.
    if (!rules->IsAllMeet()) return rules->Lacks();
    if (const auto* house = dynamic_cast<const DataHaveBuildingInfo::House*>(&building))
    {
        // A house is done here with or without a reason, since the checks below concern work and
        // goods. An id without a row in the table means that nothing is wanting.
        const house_needProperty* wanted = house_needAsset::Instance().Find(house->lackHouseEeedId);
        return wanted ? TranslationString(wanted->lack_des) : "";
    }
    // Buildings whose first yield is gold are not held up by the bag check below. A farm found in
    // mCrops is subject to it whatever its row yields.
    const bool makesGoods =
        row.type == BuildingType::Building && !row.yield_res.empty() && row.yield_res[0] != GoldItem;
    if ((makesGoods || roles.mHaveHouserInfo.mCrops->Get(building.id)) && roles.GetBagCantUseCount() < 1)
        return TranslationString("12");
    if (Yields::IsBarren(building, row)) return TranslationString(BuildingRules::GroundHint(row));
    // Missing inputs matter only before work begins, so a building already at work reports none.
    return building.isWork != 0 ? "" : BuildingRules::LackOf(rules->Inputs());
}

void BuildingView::AddFact(const char* key, std::string value) { facts.emplace_back(key, std::move(value)); }

void BuildingView::AddBeauty()
{
    if (row->beautify_lv >= 1) AddFact("28", fmt::format("+{}", row->beautify_lv));
    if (row->beautify_value == 0) return;
    // The value is written with its sign, so 5 over 3 cells reads +5 (3x3) and -5 keeps its minus.
    // Below 1 cell the reach is left out.
    const std::string reach = row->beautify_cell < 1 ? "" : fmt::format("  ({0}x{0})", row->beautify_cell);
    AddFact("1415", fmt::format("{:+}{}", row->beautify_value, reach));
}

void BuildingView::ShowFact(int32_t index, FactRow& fact)
{
    fact.S_Name->SetKey(facts[index].first);
    fact.S_Val->SetText(facts[index].second);
}

std::string BuildingView::Lack(bool needsProtection) const
{
    if (!building) return "";
    // The order is the priority, as only the first unmet need is returned. With needsProtection
    // false the first three count as met, but the road is still required.
    const std::pair<bool, const char*> needs[] = {{building->isNeedTower || !needsProtection, "34"},
                                                  {building->isNeedWatchtower || !needsProtection, "35"},
                                                  {building->isNeedPharmacy || !needsProtection, "36"},
                                                  {building->isHaveWay, "37"}};
    for (const auto& [isMet, key] : needs)
        if (!isMet)
            return ZCommonFunction::SetStrColor(ZCommonFunction::TranslationString(key, {ZCText::translate(row->name)}),
                                                "ff8a70");
    return "";
}

void BuildingView::ShowNeed()
{
    // WhyIdle is asked only when Lack is empty and there is a record, so at most one of the two
    // holds a text. Lack is already coloured, while the idle reason gets its colour below.
    const std::string lack = Lack(), idle = lack.empty() && building ? WhyIdle(*building) : "";
    F_NeedDes->SetText(!idle.empty()   ? ZCommonFunction::SetStrColor(idle, "ff8a70")
                       : !lack.empty() ? lack
                                       : ZCText::translate(row->describe));
}

void BuildingView::ShowWork(const std::string& picture, std::string amount, const std::string& state,
                            const char* timeKey)
{
    // Show hides this box before Fill, so a view that does not call ShowWork has none.
    F_CropProduction.SetActive(true);
    ZCommonFunction::SwitchSprite(*F_PIcon, picture);
    F_PNum->SetText(std::move(amount));
    F_PDes->SetText(state);
    F_PTimeText->SetKey(timeKey);
}
