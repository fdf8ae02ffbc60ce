/*
 * Puts into words what heroes, bishops and merchants are doing, and lists the icons for the
 * effects on them. The Of functions pick a text by state and pass it to WithTimeLeft, which adds a
 * second line while the end is still to come. Callers rely on that line break to cut the time off.
 * Effects carry a function instead of a finished text, so a hint is worked out when it is asked
 * for. Nothing is kept here between calls; records come from the caller or from CityManage.
 */
#include "windows/world/screen/UnitStatus.h"

#include "common/CodeNames.h"
#include "config/tables/ItemTables.h"
#include "config/tables/WorldTables.h"
#include "windows/world/MapWindows.h"

namespace
{
// Strictly later: a time equal to now counts as past, so no remaining time of zero is shown.
bool IsAhead(int64_t time) { return time > ZCommonFunction::GetNetworkTime(); }

std::string WithTimeLeft(const std::string& text, int64_t end, const char* words = "剩余时间：{0}")
{
    // An end that is past, or was never set and is 0, leaves the text on one line. With now at
    // 1000 and an end of 1060, Duration gets 60.
    if (!IsAhead(end)) return text;
    return text + "\n" + MapWindows::Say(words, {MapWindows::Duration(end - ZCommonFunction::GetNetworkTime())});
}

std::string HintOf(const ZModel::SLGMedicineData& medicine)
{
    constexpr const char* kinds[] = {"拦截保护", "逃脱遁书", "调兵"};
    // A medicine's endTime is in milliseconds, so it is compared with the millisecond clock here
    // and divided by 1000 for WithTimeLeft below. One that has run out has no hint.
    if (medicine.endTime < ZCommonFunction::GetNetworkMillisecond()) return "";
    std::string what = "********";
    if (medicine.type == 0) what = DB_ITEMDBAsset::Instance().GetProperty(medicine.itemId).att_desc;
    // Types count from 1 and the table from 0, so type 2 reads kinds[1], "逃脱遁书". The upper bound
    // follows the table's length; a type outside it keeps the text set above.
    if (medicine.type >= 1 && medicine.type <= std::ssize(kinds)) what = kinds[medicine.type - 1];
    return WithTimeLeft(MapWindows::Say(what), medicine.endTime / 1000);
}
} // namespace

std::string UnitStatus::StateOf(const HeroInfo& hero)
{
    // If the barracks can't be found, the general text for the state is used instead.
    if (HeroState{hero.state} == HeroState::AtBarracks)
        if (const auto city = CityManage::Instance().GetBarracksCity(hero.barracksId))
            return MapWindows::Say("驻扎在{0}", {city->cityName});
    return ZCommonFunction::GetHeroStateText(hero.state);
}

std::string UnitStatus::Of(const HeroInfo& hero) { return WithTimeLeft(StateOf(hero), hero.endTime); }

std::string UnitStatus::Of(const ZModel::BishopData& bishop)
{
    using MapWindows::Say;
    // By his state: on the way, and there.
    static constexpr std::pair<const char*, const char*> texts[] = {
        {"", ""},     {"前往创建庙宇", ""},     {"前往诋毁", "正在诋毁"}, {"前往驻守", ""}, {"前往传播", "正在传播"},
        {"返回", ""}, {"前往驱赶", "正在驱赶"}, {"野外待命", "野外待命"}};
    // State 0 covers two cases: with a target entity he is stationed there, otherwise he is at
    // home and the city's name stands for his state.
    if (bishop.state == 0)
        return CityManage::Instance().TargetEntityId(bishop) != 0 ? Say("神迹驻守") : MapWindows::Me().cityName;
    // The state is the index into texts, so it must be checked first; the eight entries allow 0 to
    // 7.
    if (bishop.state < 0 || bishop.state >= std::ssize(texts)) return "";
    const auto& [going, working] = texts[bishop.state];
    // Two clocks follow each other. In state 2 he is "前往诋毁" until endTime, then "正在诋毁" with the
    // time left until wordEndTime. Where the second text is empty, as in state 1, nothing is said
    // after arrival.
    if (IsAhead(bishop.endTime)) return WithTimeLeft(Say(going), bishop.endTime, "剩下时间：{0}");
    return *working ? WithTimeLeft(Say(working), bishop.wordEndTime, "剩下时间：{0}") : "";
}

std::string UnitStatus::Of(const ZModel::MerchantData& merchant)
{
    using MapWindows::Say;
    // Left empty without a target, which the lines below use as the sign that he has no town.
    const std::string town =
        merchant.targetProId != 0 ? Say(City_TradeAsset::Instance().GetProperty(merchant.targetProId).name) : "";
    // Rest is checked before travel, so a merchant with both times still ahead is shown as
    // resting.
    if (merchant.state == 1 && IsAhead(merchant.restTime))
        return WithTimeLeft(merchant.restProid >= 1 ? Say("城市 {0} 休整中", {town}) : Say("休整中"),
                            merchant.restTime);
    // On the road without a target means he is on his way back.
    if (merchant.state == 1 && IsAhead(merchant.endTime))
        return WithTimeLeft(town.empty() ? Say("返回") : Say("前往城市 {0}", {town}), merchant.endTime);
    return town.empty() ? Say("城内待机") : Say("已在城市 {0}", {town});
}

std::vector<UnitStatus::Effect> UnitStatus::MedicinesOf(int64_t heroOrBeast)
{
    std::vector<Effect> effects;
    // The action holds on to the medicine and words it at hover time, so one that runs out while
    // its icon is up gives an empty hint.
    for (const auto& medicine : CityManage::Instance().GetHeroMedicineList(heroOrBeast))
        effects.push_back({"UI2/Folder3/buff_52554", [medicine] { return HintOf(*medicine); }});
    return effects;
}

std::vector<UnitStatus::Effect> UnitStatus::EffectsOn(const ZModel::BishopData& bishop)
{
    if (CityManage::Instance().TargetEntityId(bishop) == 0) return {};
    return {{"UI2/Folder3/changjiao10002", [] { return MapWindows::Say("驻守神迹"); }}};
}

std::vector<UnitStatus::Effect> UnitStatus::EffectsOn(const ZModel::MerchantData& merchant)
{
    // Either sign of a trade run is enough: state 1, which covers the way back without a target,
    // or a target still set.
    if (merchant.state != 1 && merchant.targetProId == 0) return {};
    return {{"UI2/Folder3/baosang10001", [] { return MapWindows::Say("跑商"); }}};
}
