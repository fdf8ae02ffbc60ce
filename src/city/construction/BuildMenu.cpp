/*
 * Fills the tabs of the build menu and decides whether an item may be begun. CanBegin asks in turn
 * for rank, level, number and price, and the first that fails gives the message. MaxBuildCount and
 * OwnedCount both go by the land that is open, a union's farm, a barracks city or the main city,
 * and have to agree on it; a maximum of -1 means no limit. IsMeetBuild takes the verdict of Price
 * and adds advice on how to get what is lacking.
 */
#include "city/construction/BuildMenu.h"

#include "city/buildings/Site.h"
#include "city/economy/ReadyGold.h"
#include "city/farm/UnionBuildings.h"
#include "city/farm/UnionLand.h"
#include "common/Texts.h"
#include "config/tables/BuildingTables.h"
#include "config/tables/WorldTables.h"
#include "records/online/CityManage.h"
#include "records/saves/CityLife.h"
#include "records/saves/Settings.h"
#include "save/OwnedBuildings.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"
#include "ui/hover/HintText.h"

#include <map>

using BuildMenu::BuildingData;

namespace
{
/// One for each neighbour that trades and has none yet.
std::vector<BuildingData> TradingPosts()
{
    // Places in the list of trading post rows, so the order of that list matters.
    constexpr size_t onLand = 0, onWater = 5;
    const auto& rows = buildingAsset::Instance().GetList(BuildingType::TradingPost);
    std::vector<BuildingData> posts;
    for (const auto& [id, city] : RoleManager::Instance().mCitys->Citys)
    {
        const city_mapProperty* row = city_mapAsset::Instance().Find(city->cityId);
        // Passes over cities without a row, those that don't trade and those that have their post
        // already.
        if (!row || city->isTrade != 1 || city->isBuild > 0) continue;
        if (const size_t kind = row->traffic != 0 ? onWater : onLand; kind < rows.size())
            posts.push_back({rows[kind], row});
    }
    return posts;
}

/// How many more may pay taxes.
constexpr int32_t hut = 6001;

std::string HintOfHouses()
{
    if (Site::IsUnionFarm()) return "";
    const buildingProperty& row = buildingAsset::Instance().GetProperty(hut);
    // With 12 allowed and 9 owned the room is 3. Where there is no limit, -1 less the owned is
    // below 1 and no hint is given.
    const int32_t room =
        BuildMenu::MaxBuildCount(row, CityManage::Instance().mUserData.lv) - BuildMenu::OwnedCount(row);
    // Houses that can't be paid for are no advice. This asks Price and not BuildMenu::IsMeetBuild,
    // which itself calls for this hint.
    return room < 1 || !Price::IsMeetBuild(row).ok
               ? ""
               : " " + ZCommonFunction::TranslationString("还能建{0}座民居，多收些税。", {room});
}
} // namespace

std::vector<BuildingData> BuildMenu::ItemsOf(int32_t tab)
{
    if (tab == tradingPostTab) return TradingPosts();
    const bool isUnion = Site::IsUnionFarm();
    std::vector<BuildingData> items;
    // On a union's farm the union tab lists another item type than its own number.
    for (const buildingProperty* row :
         buildingAsset::Instance().GetTypeList(tab == unionTab && isUnion ? UnionLand::unionItemType : tab))
        if (isUnion ? row->union_ > 0 : CityManage::oldBarracksId == 0 || row->barracks > 0) items.push_back({row});
    return items;
}

std::string BuildMenu::NameOfTab(int32_t tab)
{
    // Apart from the union's, a tab's name is a text key: tab 3 has key 73.
    return ZCommonFunction::TranslationString(tab == unionTab ? "公会建筑" : std::to_string(70 + tab));
}

std::string BuildMenu::NameOf(const BuildingData& item)
{
    const buildingProperty& pro = *item.pro;
    // A trading post is called after the city it trades with, as several posts may share one row.
    if (item.citypro) return ZCommonFunction::TranslationString(item.citypro->name);
    if (pro.Is(BuildingKind::House)) return ZCommonFunction::TranslationString("15");
    if (pro.Is(BuildingKind::Mansion)) return ZCommonFunction::TranslationString("16");
    return ZCommonFunction::TranslationString(pro.name);
}

bool BuildMenu::IsLocked(const BuildingData& item)
{
    RoleManager& roles = RoleManager::Instance();
    // The waiver lowers the needed level to 1. Trading posts are left out of it and keep the level
    // of their row.
    const bool isWaived =
        !item.citypro && CityManage::Instance().mUserData.Isjzzd && roles.mSettingLibertybuild->state == 0;
    return CityManage::Instance().mUserData.lv < (isWaived ? 1 : item.pro->need_level);
}

// Steps of a player level (id) and the number allowed from it (num), with rising levels:
// MaxBuildCount stops at the first one too high, and Price takes the last as the highest. The
// reference is to the static map or to the row, so nothing is copied.
const std::vector<IdNum>& BuildMenu::LimitsOf(const buildingProperty& pro)
{
    // Those of wood, clay and stone hold whatever the table says.
    static const std::map<int32_t, std::vector<IdNum>> fixed = {{6029, {{10, 7}, {20, 8}, {25, 9}}},
                                                                {6025, {{9, 6}, {15, 7}, {20, 8}, {25, 9}}},
                                                                {6039, {{13, 6}, {18, 7}, {23, 8}, {28, 9}}}};
    const auto found = fixed.find(pro.ID32());
    return found == fixed.end() ? pro.need_level_num : found->second;
}

bool BuildMenu::IsWorkplace(const buildingProperty& pro)
{
    constexpr int32_t farming = 2, industry = 3; // tabs
    return pro.type == BuildingType::Building && (pro.item_type == farming || pro.item_type == industry);
}

int32_t BuildMenu::MaxBuildCount(const buildingProperty& pro, int32_t lv)
{
    // On a union's farm and in barracks cities the player's level plays no part; one number of the
    // row holds.
    if (Site::IsUnionFarm()) return pro.union_num > 0 ? pro.union_num : -1;
    if (CityManage::oldBarracksId != 0) return pro.barracks_num > 0 ? pro.barracks_num : -1;
    const std::vector<IdNum>& limits = LimitsOf(pro);
    if (CityManage::Instance().mUserData.Isjzzd && !limits.empty())
    {
        const int32_t most = limits.back().num;
        // The last step counts here whatever the level, with 10 more for workplaces or 100 more
        // for the first tab. A workplace with a last step of 9 may have 19. A maximum below 1 gets
        // nothing added.
        return most < 1 ? most : most + (IsWorkplace(pro) ? 10 : pro.item_type == 1 ? 100 : 0);
    }
    int32_t most = -1;
    // The last step reached holds. For 6029 at level 22 the steps of 10 and 20 are passed and that
    // of 25 ends the loop, which gives 8.
    for (auto limit = limits.begin(); limit != limits.end() && limit->id <= lv; ++limit) most = limit->num;
    return most;
}

int32_t BuildMenu::OwnedCount(const buildingProperty& pro)
{
    // On a union's farm the objects on the map are counted, not the player's records.
    if (const UnionBuildings* farm = UnionBuildings::FindInstance())
        return static_cast<int32_t>(farm->GetGridPointsList(pro.type, pro.child_type).size());
    if (pro.type == BuildingType::Wonder) // they have a record of their own
        return static_cast<int32_t>(
            std::ranges::count_if(RoleManager::Instance().mWonders->mWondersDict, [&](const auto& one)
                                  { return !one.second->isunion && one.second->buildId == pro.ID32(); }));
    // Buildings on union land and those of his other cities don't use up the number of this one.
    return static_cast<int32_t>(std::ranges::count_if(
        RoleManager::Instance().mHaveHouserInfo.GetBuildingList(pro.type, pro.child_type),
        [](const auto& building) { return !building->isunion && building->barracksId == CityManage::oldBarracksId; }));
}

bool BuildMenu::IsFull(const buildingProperty& pro)
{
    const int32_t most = MaxBuildCount(pro, CityManage::Instance().mUserData.lv);
    // A maximum of 0 is always full, while -1 is never full and skips the counting.
    return most >= 0 && OwnedCount(pro) >= most;
}

Price::Verdict BuildMenu::CanBegin(const BuildingData& item)
{
    const buildingProperty& pro = *item.pro;
    const auto& own = CityManage::Instance().mUnion;
    // Union buildings are for officers, which the server's record of the union tells.
    if (pro.item_type == UnionLand::unionItemType && (!own || own->officer != 1)) return {false, "权限不足"};
    // Gives no message, so the caller gets a bare refusal.
    if (IsLocked(item)) return {false};
    if (!item.citypro && IsFull(pro))
    {
        // Looks for the step that would allow one more. With seven of 6029, that is eight from
        // level 20, so the message names 20. When no step allows more, or the land has a fixed
        // number, it says that the limit is reached.
        const auto isMore = [own = OwnedCount(pro)](const IdNum& step) { return step.num > own; };
        const auto next = std::ranges::find_if(LimitsOf(pro), isMore);
        return {false, Site::IsUnionFarm() || CityManage::oldBarracksId != 0 || next == LimitsOf(pro).end()
                           ? "建造数量已达上限"
                           : ZCommonFunction::TranslationString("87", {next->id})};
    }
    // Lacking crystals for the surcharge are told as they are, since IsMeetBuild would add its
    // advice to the text.
    if (const Price::Verdict verdict = Price::IsMeetBuild(pro);
        Price::HasSurcharge(pro) && verdict.message == "水晶不足")
        return verdict;
    return IsMeetBuild(pro);
}

Price::Verdict BuildMenu::IsMeetBuild(const buildingProperty& pro)
{
    Price::Verdict verdict = Price::IsMeetBuild(pro);
    // The tip for materials has its own ending and isn't lengthened. The one for gold is, so the
    // test further down looks at its beginning.
    if (verdict.message.ends_with("不足")) verdict.message += "，长按建筑图标可查看需求详情";
    // Names the missing goods in place of the general tip, if there are any to name.
    if (const std::string lack = HintText::Lack(Amounts(pro.need_res));
        verdict.message.starts_with("材料不足") && !lack.empty())
        verdict.message = lack;
    if (!verdict.message.starts_with("金币不足")) return verdict;
    // Three hints are tried in turn: gold that is ready, more houses, and a general one that
    // depends on whether he has a hut. Someone who is just building a house isn't told to build
    // houses.
    std::string hint = ReadyGold::Hint();
    if (hint.empty() && !pro.Is(BuildingKind::House)) hint = HintOfHouses();
    if (hint.empty())
        hint = " " +
               ZCommonFunction::TranslationString(BuildMenu::OwnedCount(buildingAsset::Instance().GetProperty(hut)) > 0
                                                      ? "过几分钟又能收税，在征战里打野怪也有金币。"
                                                      : "过几分钟，左下角的挂机奖励里又有金币。");
    // Translated before the hint is joined on, because the joined text is no longer one that can
    // be looked up.
    verdict.message = ZCommonFunction::TranslationString(verdict.message) + hint;
    return verdict;
}

const buildingProperty* BuildMenu::GetTheSameBuild(const buildingProperty& pro)
{
    // A copy, so that thinning it out leaves the table's list alone.
    std::vector<const buildingProperty*> family = buildingAsset::Instance().GetList(pro.type);
    std::erase_if(family, [&](const buildingProperty* row)
                  { return row->child_type != pro.child_type || row->the_same != pro.the_same; });
    const auto own = std::ranges::find(family, pro.ID32(), &buildingProperty::ID32);
    if (own == family.end()) return nullptr;
    // Goes round the family: of A, B and C, B follows A and A follows C. A row without relatives
    // gets itself back.
    return own + 1 == family.end() ? family.front() : own[1];
}
