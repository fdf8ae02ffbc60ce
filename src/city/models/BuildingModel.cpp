/*
 * What building models share: listening to events about their own building, and showing labels,
 * signs and a thief. Follow ties a display to an event and brings it up to date at once. Signs
 * come from a pool and must go back there exactly once, which GiveBack and ReleaseMount see to.
 * The thief is an entity that the model creates and destroys itself.
 */
#include "city/models/BuildingModel.h"

#include "assets/PoolManager.h"
#include "city/buildings/BuildingRules.h"
#include "city/buildings/Site.h"
#include "city/entities/AddEntityManager.h"
#include "city/grid/BuildGridManager.h"
#include "city/grid/CityGrid.h"
#include "city/grid/GridDataHandler.h"
#include "city/models/MountObject.h"
#include "city/scene/TileObjMgr.h"
#include "common/Texts.h"
#include "config/tables/UnitTables.h"
#include "engine/drawing/TextRenderer.h"
#include "framework/Resources.h"
#include "records/tables/Buildings.h"
#include "save/RoleManager.h"

// Copies the children of the template, not the template itself, into the object. A kind without a
// template adds nothing.
void AddParts(SceneObject& object, const std::string& kind)
{
    if (const SceneObject* parts = Resources::Template("Scene/Model/Parts/" + kind))
        for (const SceneObject* part : parts->Children()) part->Clone(&object);
}

OwnedBuildings& BuildingModel::Owned() { return RoleManager::Instance().mHaveHouserInfo; }

void BuildingModel::OnOwnEvent(const std::string& name, AnyCallEvent call)
{
    mMsgMesh.RegEvent(name,
                      [this, call = std::move(call)](const Args& args)
                      {
                          // The events go to all models, and the first argument says which
                          // building is meant; one without arguments is ignored. The handler holds
                          // this, so it mustn't outlive the model.
                          if (args.Count() > 0 && args.Get<int64_t>(0) == id) call(args);
                      });
}

void BuildingModel::Follow(const std::string& name, std::function<void()> call)
{
    OnOwnEvent(name, [call](const Args&) { call(); });
    // Called once right away, or the display would stay wrong until the first event.
    call();
}

void BuildingModel::FollowDisasters()
{
    Follow("BuildBeginHaveDebuffEvent",
           [this]
           {
               LoadDebuffEffect();
               ShowLack();
           });
    // Registered directly, because a change of language concerns every building and carries no
    // building's id.
    mMsgMesh.RegEvent("SettingLanguage", [this](const Args&) { ShowLack(); });
}

const char* BuildingModel::Lack() const
{
    const auto record = Site::RecordOf(id);
    if (!record || Site::IsUnionFarm()) return nullptr;
    // A missing road comes before missing protection, so only one lack is named at a time. Null
    // means that nothing is lacking.
    return record->isHaveWay ? BuildingRules(*record).MissingProtection() : "没有连接主路";
}

void BuildingModel::ShowLack()
{
    const char* lack = Lack();
    // The label is made when something is first lacking; after that it is only hidden and shown
    // again. A building that has lacked nothing has none.
    if (lack && !Object().Find("Lack")) AddParts(Object(), "Lack");
    SceneObject* label = Object().Find("Lack");
    if (!label) return;
    label->SetActive(lack != nullptr);
    if (lack) label->Get<TextRenderer>()->SetText(ZCommonFunction::TranslationString(lack));
}

void BuildingModel::ShowPart(std::string_view name, bool isShown)
{
    if (SceneObject* part = Object().Find(name)) part->SetActive(isShown);
}

MountObject* BuildingModel::HangSign()
{
    // The old sign goes back first, as mountObj can hold only one.
    ReleaseMount();
    mountObj =
        PoolManager::Instance().GetPool("Scene/Model/Entity/MountObject", &TileObjMgr::Instance().MountObjsParent());
    if (!mountObj) return nullptr;
    MountObject& sign = mountObj->GetOrAdd<MountObject>();
    // A sign from the pool may have served another building, so its id and position are set anew.
    // ReleaseMount relies on this id.
    sign.building = id;
    sign.SetPosition(Object().WorldPosition());
    return &sign;
}

void BuildingModel::GiveBack(Handle<SceneObject>& lent)
{
    // The handle is emptied first, so a second call does nothing. An inactive object counts as
    // already returned, and without a pool there is nowhere to return it.
    const Handle<SceneObject> object = std::exchange(lent, {});
    if (PoolManager* pool = PoolManager::FindInstance(); pool && object && object->IsActiveSelf())
        pool->ReleasePool(object.Get());
}

// Forgets a sign that bears another building's id rather than taking it away from there.
void BuildingModel::ReleaseMount()
{
    // Whoever collects may have given it back, and it may hang over another building by now.
    if (mountObj && mountObj->GetOrAdd<MountObject>().building != id) mountObj = nullptr;
    CityObject::ReleaseMount();
}

void BuildingModel::ShowThief(bool isShown)
{
    constexpr int32_t thiefRow = 12052;
    // Hiding empties the handle too, so the next showing starts afresh.
    if (!isShown) return AddEntityManager::DestroyEntity(std::exchange(entity, {}));
    const GridPointPtr point = BuildGridManager::Instance().GetShown(id);
    const buildingProperty* row = point ? BuildingRow(*point) : nullptr;
    // A thief already there stays, so repeated events don't add more.
    if (!row || AddEntityManager::entityManager.Exists(entity)) return;
    const WayData& roads = BuildGridManager::Instance().mQuadTree->mWayData;
    // Takes the first cell around the building's footprint with a road that isn't off, and lets
    // the thief walk in a loop from there. Without such a road no thief appears.
    for (const Vector2 cell : CityGrid::FindBuildPeripheryPoint(row->size_x, row->size_y, point->world))
        if (const WayData::Way* road = roads.Find(MapCommonMethod::WroldToGameVector(cell)); road && !road->isOff)
        {
            entity = AddEntityManager::LoadScenePeopleEntity(AnimatoinEnum::WORKER12052, cell);
            return AddEntityManager::GetWayPath(entity, cell, horeAsset::Instance().GetProperty(thiefRow).move_count,
                                                AddEntityManager::MoveType::Loop);
        }
}
