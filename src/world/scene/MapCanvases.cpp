/*
 * Fills the labels over sites and over players' cities by way of MapLabel. For sites, the name is
 * set first; where the flag or mark can change, a routine then compares the label with the records
 * once a second, so a change needs no event. A city's label changes only when its methods are
 * called.
 */
#include "world/scene/MapCanvases.h"

#include "common/Texts.h"
#include "config/tables/UnitTables.h"
#include "config/tables/WorldTables.h"
#include "engine/Platform.h"
#include "engine/scene/SceneObject.h"
#include "records/online/CityManage.h"
#include "records/online/States.h"
#include "world/scene/MapLabel.h"
#include "world/WorldManage.h"

COMPONENT(BuildHUDCanvas)
COMPONENT(CityHUDCanvas)

void BuildHUDCanvas::SetName(std::string key, Args values)
{
    // Holds the key and its values instead of the finished text, so the language event can
    // translate them anew.
    const auto show = [this, key = std::move(key), values = std::move(values)](const Args&)
    { MapLabel(Object()).SetText(ZCommonFunction::TranslationString(key, values)); };
    show({});
    events.RegEvent("SettingLanguage", show);
}

void BuildHUDCanvas::SetTradingInfo(int32_t proId) { SetName(City_TradeAsset::Instance().GetProperty(proId).name); }

void BuildHUDCanvas::SetMiracleInfo(int32_t proId)
{
    SetTradingInfo(proId);
    StartRoutine(UpdateMiracleFlag(proId));
}

Routine BuildHUDCanvas::UpdateMiracleFlag(int32_t proId)
{
    // The wait stands in the loop's step, so the first look comes at once. As shown starts empty,
    // a miracle that nobody holds causes no SetFlag call at first.
    for (UnionFlag shown;; co_await Seconds(1))
    {
        const ZModel::WorldMiracle& held = WorldManage::Instance().mWorldMiracle;
        // There is one record of a held miracle, so a label whose proId differs from it gets the
        // empty flag.
        const UnionFlag flag = held.proId == proId ? UnionFlag::Of(held) : UnionFlag{};
        if (std::exchange(shown, flag) != flag) MapLabel(Object()).SetFlag(flag);
    }
}

void BuildHUDCanvas::SetTempleInfo(std::shared_ptr<const MapTempleData> temple)
{
    SetName("{0}的庙宇", {temple->userName});
    // The name has to be read before the pointer is moved. The routine then owns a share of the
    // temple, and can go on reading its bishopId.
    StartRoutine(CheckTempleInfo(std::move(temple)));
}

Routine BuildHUDCanvas::CheckTempleInfo(std::shared_ptr<const MapTempleData> temple)
{
    for (;; co_await Seconds(1))
        MapLabel(Object()).SetPicture("F_OwnHeroImage", temple->bishopId != 0 ? "UI2/Common/100_zhujiao" : "");
}

void BuildHUDCanvas::SetNestInfo(const MonsterProperty& nest)
{
    SetName(nest.name);
    // Hands over plain numbers, so the routine doesn't depend on the row afterwards. The row must
    // have two coordinates, or at throws.
    StartRoutine(CheckHeroInfo(nest.pos.at(0), nest.pos.at(1)));
}

Routine BuildHUDCanvas::CheckHeroInfo(int32_t x, int32_t y)
{
    const auto isBusyHere = [x, y](const auto& hero)
    {
        using enum HeroState;
        const HeroState state{hero->state};
        return hero->x == x && hero->y == y &&
               (state == MassNestBoss || state == NestBoss || state == NestBossRoom || state == ResGather);
    };
    for (;; co_await Seconds(1))
    {
        const bool isMarked = std::ranges::any_of(CityManage::Instance().mHeroInfoList, isBusyHere);
        MapLabel(Object()).SetPicture("F_OwnHeroImage", isMarked ? "UI2/Common/53_ziji" : "");
    }
}

void CityHUDCanvas::SetInfo(const MapCity& city)
{
    constexpr const char* lights[] = {"UI2/Common/5_Green", "UI2/Common/4_Green", "UI2/Common/3_Red"};
    const bool isOwn = city.uid == CityManage::Instance().mUserData.uid;
    const MapLabel label(Object());
    label.SetText(city.cityName);
    label.SetBadges(city.nobilityTitleId, city.vIPShape, city.titleShape);
    // A state indexes the three lights, so 2 takes the last one; outside 0 to 2 the place is left
    // as it was.
    if (city.activeState >= 0 && city.activeState <= 2) label.SetPicture("F_Active", lights[city.activeState]);
    label.SetPicture("F_OwnImage", isOwn ? "UI2/Common/3a135d5e-e20f-471f-9b67-824d05a0c5c3" : "");
    label.SetFlag(city.unionName.empty() ? UnionFlag{} : UnionFlag::Of(city));
    if (Platform::Get().isMobile) Object().SetScale({1.4f, 1.4f});
}

void CityHUDCanvas::LoadOwnFlag(const WorldUnions& seat)
{
    const UnionFlag flag{seat.FlagId, seat.YiangsiId, seat.WeiZhangId, seat.QiGangId, seat.YuangSheGangId};
    MapLabel(Object()).SetFlag(seat.UnionName.empty() ? UnionFlag{} : flag);
}
