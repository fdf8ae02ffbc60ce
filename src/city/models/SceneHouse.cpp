/*
 * Shows a house: its look, its tax sign, the people who move in and the hint for beginners. Init
 * picks a look and then binds the events; a new level leads to InitData, which changes the picture
 * and picks the look again. IsCantTaxes hangs the sign if taxes are due and keeps the hint routine
 * going. Remove stops that routine before giving back what is on loan.
 */
#include "city/models/SceneHouse.h"

#include "assets/PoolManager.h"
#include "city/buildings/Site.h"
#include "city/grid/BuildGridManager.h"
#include "city/models/MountObject.h"
#include "city/scene/Models.h"
#include "common/Sprites.h"
#include "framework/PlayerManager.h"
#include "records/online/CityManage.h"
#include "records/tables/Buildings.h"
#include "ui/feedback/FlyObject.h"

void SceneHouse::Init()
{
    CityObject::Init();
    ChooseLook();
    OnOwnEvent("HouseUpLevelEvent", [this](const Args&) { InitData(); });
    OnOwnEvent("HousePeopleFlyEvent", [this](const Args& args) { PeopleFlyIcon(args.Get<int32_t>(1)); });
    OnOwnEvent("PanelBeginTaxes", [this](const Args&) { ReleaseMount(); });
    // Runs IsCantTaxes at once as well, so a house whose taxes are already due gets its sign on
    // being shown.
    Follow("HouseCantTaxes", [this] { IsCantTaxes(); });
    FollowDisasters();
}

void SceneHouse::Remove()
{
    // Stopped before the bubble goes back, or another "HouseHintEvent" could bring a new one to a
    // house that is leaving.
    hint.Stop();
    ReleaseMountHint();
    CityObject::Remove();
}

void SceneHouse::ReleaseMountHint() { GiveBack(mountHintObj); }

/// The rest is told by its bubble.
const char* SceneHouse::Lack() const
{
    const auto house = Site::RecordOf(id);
    // With a road the base's reasons are held back; without one, or without a record, they are
    // shown.
    return house && house->isHaveWay ? nullptr : BuildingModel::Lack();
}

void SceneHouse::InitData()
{
    const GridPointPtr point = BuildGridManager::Instance().GetShown(id);
    const buildingProperty* row = point ? BuildingRow(*point) : nullptr;
    if (!row) return;
    buildId = point->buidlId;
    ZCommonFunction::SwitchSprite(*spriteRenderer(), CityManage::isusenewtile
                                                         ? fmt::format("ChagenTexture/{}_{}", row->type, row->model)
                                                         : fmt::format("UI2/Scene/Atlas2/{}_{}", row->type, row->ico));
    Object().SetName(fmt::format("Scene/Model/{}/{}", row->type, row->model));
    // Forgets the old kind's picture after the switch and before ChooseLook, which would otherwise
    // go on using the looks of the former level.
    common = nullptr;
    ChooseLook();
}

/// Houses of one kind differ by where they stand, and always from the next in the street.
void SceneHouse::ChooseLook()
{
    SpriteRenderer* picture = spriteRenderer();
    // Kept from the first call, because later the picture is already a look and its name would
    // lead to no other.
    if (!common && picture) common = picture->sprite;
    if (!common) return;
    const Vector2Int cell = MapCommonMethod::WroldToCell(world());
    const auto i = static_cast<uint32_t>(cell.x), j = static_cast<uint32_t>(cell.y);
    // Blocks of two by two cells alternate like a chessboard between looks 1 or 2 and 3 or 4; the
    // hash picks within the pair. Cell (4, 6) gives side (2 + 3) % 2 = 1 and chance 1, so look 4.
    // Unsigned numbers make overflow and negative cells wrap in a defined way.
    const uint32_t side = (i / 2 + j / 2) % 2, chance = (i * 73856093u ^ j * 19349663u) >> 7 & 1;
    const std::string look = fmt::format("{}/{}", common->name, 1 + 2 * side + chance);
    // If that look doesn't exist, the present picture stays.
    if (SpritePtr own = Sprite::find(look)) picture->sprite = std::move(own);
}

void SceneHouse::IsCantTaxes()
{
    const auto house = Site::RecordOf<Kinds::House>(id);
    if (!house) return;
    if (MountObject* sign = house->isTaxes ? HangSign() : nullptr) sign->InitTaxes(house);
    // One routine at a time. Past the beginner's level it ends at once, so starting it again does
    // no harm.
    if (!hint.IsRunning()) hint = StartRoutine(LoadHint());
}

Routine SceneHouse::LoadHint()
{
    constexpr int32_t lastBeginner = 20; // level
    while (CityManage::Instance().mUserData.lv <= lastBeginner)
    {
        PlayerManager::Send("HouseHintEvent", {id});
        co_await Seconds(5);
    }
}

void SceneHouse::PeopleFlyIcon(int32_t num)
{
    mMsgMesh.RegTimer(
        [=, this](Timer_Logic&)
        {
            if (SceneObject* object = PoolManager::Instance().GetPool(FlyObject::path))
            {
                object->Get<FlyObject>()->SetPosition(Object().WorldPosition());
                object->Get<FlyObject>()->InitPeople(num);
            }
            return -1.0f;
        },
        0.1f);
}

const Outfit kHouseOutfit(
    [](SceneObject& object, const buildingProperty& row)
    {
        if (row.Is(BuildingKind::House, BuildingKind::Mansion)) object.Add<SceneHouse>();
    });
