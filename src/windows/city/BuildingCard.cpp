/*
 * Fills and places the card that describes a building before it is built. LoadHint gathers the
 * price into `price`, writes the texts and hides the fact lines, after which ShowFacts turns on
 * those that apply. The rows of the price are drawn by ShowCost, which reads `price` by index, so
 * that list must be final before the rows are made. A failure on the way is caught in LoadHint and
 * told in a tip.
 */
#include "windows/city/BuildingItemPanel.h"

#include "city/buildings/BuildingRules.h"
#include "city/buildings/Plots.h"
#include "city/buildings/Price.h"
#include "city/buildings/Site.h"
#include "city/construction/Construction.h"
#include "city/farm/UnionLand.h"
#include "city/kinds/HouseRules.h"
#include "common/Colours.h"
#include "common/DialogManager.h"
#include "common/ServerTime.h"
#include "common/Sprites.h"
#include "common/Texts.h"
#include "config/tables/BuildingTables.h"
#include "config/tables/ItemTables.h"
#include "config/tables/UnionTables.h"
#include "engine/Failures.h"
#include "save/OwnedBuildings.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"
#include "ui/Layouts.h"

// The card of the build menu: what a building costs, needs and gives.

using ZCommonFunction::TranslationString;

namespace
{
void ShowIcon(ZCImage& image, int32_t itemId)
{
    ZCommonFunction::SwitchSprite(image, "UI2/Item/3/" + itemAsset::Instance().GetProperty(itemId).icon);
}

// Turns on a line that LoadHint had hidden and fills its two texts. The line must have children of
// these two names.
void ShowFact(SceneObject& line, const char* key, const std::string& value, bool isShort = false)
{
    line.SetActive(true);
    line.Find("S_NeedWorker")->Get<ZCText>()->SetText(TranslationString(key) + ":");
    ZCommonFunction::SetValue(*line.Find("S_NeedNum")->Get<ZCText>(), value, isShort);
}

std::string DescriptionOf(const buildingProperty& pro)
{
    const bool isOfUnion = Site::IsUnionFarm() && pro.item_type == UnionLand::unionItemType;
    const Union_BuildinsProperty* own = isOfUnion ? Union_BuildinsAsset::Instance().Getpro(pro.child_type, 0) : nullptr;
    // On a union farm the union's table comes first. If it has no entry for the building, the
    // usual description is used.
    return own ? TranslationString(own->describe) : Construction::AboutOf(pro);
}

std::string SurroundingsOf(const buildingProperty& pro)
{
    if (pro.beautify_value == 0) return "";
    const std::string reach =
        pro.beautify_cell < 1 ? "" : fmt::format("  {0}: {1}x{1}", TranslationString("1416"), pro.beautify_cell);
    // The sign is always written: a value of 5 with a reach of 3 gives "+5" and "3x3". With a
    // reach below 1 only the value is shown.
    return fmt::format("({}: {:+}{})", TranslationString("1415"), pro.beautify_value, reach);
}

/// What a cycle brings: of some it goes by the ground or the plots around them.
std::string YieldOf(const buildingProperty& pro)
{
    // `at` throws if the row names an item without an amount, and LoadHint catches that.
    const int32_t one = pro.yield_res.at(1);
    if (Plots::IsFarm(pro)) return TranslationString("每块地{0}", {one});
    // With a `statenum` of 4 and 5 per cycle this gives "5-20". Without one it is just "5".
    return pro.statenum > 0 ? fmt::format("{}-{}", one, one * pro.statenum) : std::to_string(one);
}

/// What it needs around it, and who wants it.
std::string WishesOf(const buildingProperty& pro)
{
    const std::string needs = BuildingRules::NeedsAround(pro), whom = HouseRules::WhoWants(pro);
    // The line break is put in only when both texts are there, so there is no blank line.
    return needs + (needs.empty() || whom.empty() ? "" : "\n") + whom;
}
} // namespace

void BuildingItemPanel::LoadHint(const BuildMenu::BuildingData& item)
{
    const buildingProperty& pro = *item.pro;
    price = Price::NeedsOf(pro);
    // People are no goods to pay with, so they are shown by ShowFacts on the workers' line
    // instead.
    std::erase_if(price,
                  [](const Price::Need& part) { return part.id < 1 || part.id == Price::people; }); // among facts
    for (Price::Need& part : price)
        if (pro.type == BuildingType::Field && part.id == Price::crystal) // as a field is paid
            part = {Price::gold, part.num, Price::GoldLeft()};
    try
    {
        const std::string name = BuildMenu::NameOf(item);
        F_BuildName->SetText(BuildMenu::IsLocked(item) ? TranslationString("{0}（{1}级起可建）", {name, pro.need_level})
                                                       : name);
        F_Size->SetText(fmt::format("{}x{}", pro.size_x, pro.size_y));
        F_Describe->SetText(DescriptionOf(pro));
        F_EviText->SetText(SurroundingsOf(pro));
        // Makes one row for each part left in `price`, so the erasing and changing above must be
        // done by now.
        F_NeedItem->Refurbish(std::ssize(price));
        // The card is used again for each building. Without this, facts of the last one would stay
        // wherever the new one has none.
        for (const auto* line :
             {&F_GetPeople, &F_Administer, &F_Environment, &F_Production, &F_Materials, &F_YieldNeedTime})
            line->SetActive(false);
        F_Wishes->SetText(Site::IsUnionFarm() ? "" : WishesOf(pro));
        if (!Site::IsUnionFarm()) ShowFacts(pro);
    }
    catch (const std::exception& failure)
    {
        // The price may be empty at this point, and `front` of an empty vector is undefined, so an
        // empty need takes its place.
        const Price::Need first = price.empty() ? Price::Need{} : price.front();
        Failures::Report(failure.what());
        DialogManager::ShowTips(fmt::format("出问题={} {}  {}", TranslationString(pro.name), first.id, first.num));
    }
}

// Shows the facts that the row has. Several facts share a line, and a later one overwrites an
// earlier one: residents and workers use F_GetPeople, taxes and `grid_count` use F_Administer, and
// three others use F_Environment. The order of the tests therefore decides what is seen if a row
// has two of them.
void BuildingItemPanel::ShowFacts(const buildingProperty& pro)
{
    using std::to_string;
    if (pro.get_people > 0)
    {
        ShowFact(*F_GetPeople, "92", to_string(pro.get_people));
        // Looks up the entry for a full house, so the taxes and the time shown are those with
        // `get_people` residents.
        if (const auto* full = house_needAsset::Instance().GetNeedHouse(pro.child_type, pro.get_people))
            ShowFact(*F_Administer, "58",
                     fmt::format("{}  ({})", full->taxes, ZCommonFunction::GetTimeString(int64_t{full->need_time}, 4)));
    }
    if (pro.need_worker > 0)
    {
        // Asked for again, because LoadHint has taken the people out of `price`. They are looked
        // for only at the end of the list. With 3 free of 10 needed the line shows "3/10" and is
        // marked short, with enough it shows "10".
        const std::vector<Price::Need> needs = Price::NeedsOf(pro);
        const bool isShort = !needs.empty() && needs.back().id == Price::people && !needs.back().IsMet();
        ShowFact(*F_GetPeople, "93",
                 isShort ? fmt::format("{}/{}", needs.back().held, pro.need_worker) : to_string(pro.need_worker),
                 isShort);
    }
    if (pro.grid_count > 0) ShowFact(*F_Administer, "26", to_string(pro.grid_count) + TranslationString("27"));
    if (pro.beautify_lv > 0) ShowFact(*F_Environment, "94", "+" + to_string(pro.beautify_lv));
    if (pro.Is(BuildingKind::Warehouse))
        ShowFact(*F_Environment, "51", to_string(OwnedBuildings::roomOfWarehouse) + TranslationString("52"));
    if (pro.wall_hp > 0) ShowFact(*F_Environment, "55", "+" + to_string(pro.wall_hp));
    if (!pro.yield_need_res.empty()) ShowFact(*F_Materials, "材料", Price::Told(pro.yield_need_res));
    // The item is looked up first, as ShowIcon reads its row without a test.
    if (!pro.yield_res.empty() && itemAsset::Instance().Find(pro.yield_res[0]))
    {
        ShowFact(*F_Production, "95", YieldOf(pro));
        ShowIcon(*F_Production->Find("S_Res")->Get<ZCImage>(), pro.yield_res[0]);
    }
    if (pro.yield_time > 0)
        ShowFact(*F_YieldNeedTime, "32", ZCommonFunction::GetTimeString(int64_t{pro.yield_time}, 4));
}

void BuildingItemPanel::ShowCost(int32_t index, Cost& row)
{
    const Price::Need& need = price[index];
    // The union's ore is never marked as short, whatever is held. For other items, 20 held of 50
    // gives "20/50", and enough gives "50".
    const bool isShort = need.id != Price::unionOre && !need.IsMet();
    ShowIcon(*row.S_ItemIcon, need.id);
    const std::string num = ZCommonFunction::ToCommaNumber(need.num);
    ZCommonFunction::SetValue(*row.S_NumText, isShort ? ZCommonFunction::ToCommaNumber(need.held) + "/" + num : num,
                              isShort);
}

// Shows the card at once; the waiting is done before, in OnPress.
void BuildingItemPanel::DelayHint(const Vector3& position)
{
    F_HintBg.SetActive(true);
    ZCommonFunction::ResetDialogPos(*F_HintBg, mUiPlane->Object(), position, {});
}
