/*
 * Gives a building in the scene its depth, its tie to its neighbours, its tints and the effects
 * that hang on it. A message makes the object look up its eight neighbours, store them in TileData
 * and choose its tile anew; SendMsg reads the same TileData to find whom to tell. Effects from the
 * pool are held in lists or under `clone`, where Remove finds them to give them back. Disasters
 * are shown or taken away according to the building's record.
 */
#include "city/scene/CityObject.h"

#include "assets/PoolManager.h"
#include "city/buildings/Site.h"
#include "city/grid/SceneEditorManager.h"
#include "city/scene/UIFollow.h"
#include "city/tiling/TileWork.h"
#include "common/Sprites.h"
#include "config/tables/BuildingTables.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/Random.h"
#include "framework/Resources.h"
#include "framework/window/ZCMainCanvas.h"
#include "save/OwnedBuildings.h"
#include "save/RoleManager.h"

COMPONENT(CityObject)

namespace
{
void Release(const Handle<SceneObject>& object)
{
    // FindInstance may give no pool, and then nothing is released.
    if (PoolManager* pool = PoolManager::FindInstance()) pool->ReleasePool(object.Get());
}

/// Hidden parts are left out, so that they stay hidden.
std::vector<SpriteRenderer*> ShownSprites(const SceneObject& object)
{
    std::vector<SpriteRenderer*> sprites = object.GetAll<SpriteRenderer>();
    // Without this SelectedThisToTransparency would lift sprites of alpha 0 to 0.5 or 1.
    std::erase_if(sprites,
                  [](SpriteRenderer* sprite) { return !sprite->Object().IsActive() || sprite->colour.a == 0; });
    return sprites;
}
} // namespace

void Scene2DObject::SetZSize()
{
    const Vector2 at = Object().WorldPosition().Flat();
    Object().SetWorldPosition({at, ZCommonFunction::GetPositionLayerSize(at, m_floorHeight + set_height, 0)});
}

SpriteRenderer* Scene2DObject::spriteRenderer() const
{
    // The result is null when neither the object nor its first child has one, so callers have to
    // ask.
    if (auto* own = Object().Get<SpriteRenderer>()) return own;
    return Object().ChildCount() > 0 ? Object().Child(0).Get<SpriteRenderer>() : nullptr;
}

void CityObject::Remove()
{
    Scene2DObject::Remove();
    isStart = false;
    // Undoes the grey of CreateBuilding.
    RecycleEffect(static_cast<int32_t>(BuildTileState::Build));
    if (clone && id > 0)
        for (SceneObject* effect : clone->Children()) Release(effect);
    // The lists are emptied before their effects are released, so a second Remove can't give back
    // the same ones.
    for (Effects* effects : {&EffectFireList, &EffectPlagueList})
        for (const auto& effect : std::exchange(*effects, {})) Release(effect);
    ShowThief(false);
    ReleaseMount();
}

Vector2 CityObject::world() const { return MapCommonMethod::WorldToOwnPos(Object().WorldPosition().Flat()); }

// ---- Neighbours

bool CityObject::IsCanUseGrid(TileNeighbour direction, Vector2 at)
{
    const buildingProperty* row = buildingAsset::Instance().Find(buildId);
    if (!row || direction < TileNeighbour::Top || direction > TileNeighbour::RigthDown) return false;
    GridPointPtr& point = TileData[direction].point;
    // The find is kept even when it is null: SendMsg reads it from TileData, so a neighbour that
    // has gone must be wiped there.
    point =
        SceneEditorManager::Instance().GetUseGridPoint(GetTileUseState(row->type), GetNeighbourPosiont(direction, at));
    return point != nullptr;
}

void CityObject::ReceiveMsg(const TileIndexTable& table)
{
    for (const TileNeighbour direction : EightNeighbours) TileData[direction].isMet = IsCanUseGrid(direction, world());
    IsMeetChangeTile(table);
}

std::vector<Handle<CityObject>> CityObject::SendMsg()
{
    std::vector<Handle<CityObject>> neighbours;
    // TileData is only as fresh as the last IsCanUseGrid, so ReceiveMsg should have run before.
    for (const TileNeighbour direction : EightNeighbours)
        if (CityObject* object = SceneEditorManager::Instance().FindObj(TileData[direction].point))
            neighbours.emplace_back(object);
    return neighbours;
}

void CityObject::BeginSendMsg(const TileIndexTable& table)
{
    for (const Handle<CityObject>& neighbour : SendMsg())
        if (neighbour) neighbour->ReceiveMsg(table); // an earlier one may have had it replaced
}

// ---- Looks

void CityObject::SelectedThisToColor(bool isRed, int32_t type)
{
    constexpr Colour tints[] = {{1, 0, 0, 1}, {0.94509804f, 0.9137255f, 0.60784316f, 1}, {0, 1, 0.043137256f, 1}};
    // The type matters only for tinting: 0 to 2 pick a colour, another leaves the sprites as they
    // are. With isRed false each gets the plain Colour(). Both overwrite the alpha that
    // SelectedThisToTransparency set.
    if (isRed && (type < 0 || type >= std::ssize(tints))) return;
    for (SpriteRenderer* sprite : ShownSprites(Object())) sprite->colour = isRed ? tints[type] : Colour();
}

void CityObject::SelectedThisToTransparency(bool isTran)
{
    for (SpriteRenderer* sprite : ShownSprites(Object())) sprite->colour.a = isTran ? 0.5f : 1;
}

void CityObject::CreateBuilding()
{
    if (SpriteRenderer* sprite = spriteRenderer()) sprite->material = Material::Grey;
}

void CityObject::RecycleEffect(int32_t state)
{
    SpriteRenderer* sprite = spriteRenderer();
    if (sprite && state == static_cast<int32_t>(BuildTileState::Build)) sprite->material = Material::Default;
}

void CityObject::ShowAxe()
{
    // Under CloneParent the axe is among the children that Remove gives back when id is above 0.
    SceneObject* axe = PoolManager::Instance().GetPool("Animation/Effect/Axe", &CloneParent());
    if (!axe) return;
    axe->SetPosition({});
    ZCommonFunction::SetSpriteLayerSize(*axe, -1, -20);
}

void CityObject::ShowEventEffect(const DataTileInfo& works)
{
    constexpr int32_t felling = 1, building = 2;
    const DataTileInfo::TileInfo* work = GetInfo(works, id);
    // Other states show nothing, not even a bar.
    if (!work || (work->state != felling && work->state != building)) return;
    work->state == felling ? ShowAxe() : CreateBuilding();
    CreateBar(work->startTime, work->endTime);
}

SceneObject& CityObject::CreateBar(int64_t start, int64_t end) const
{
    UISlider& bar = Hang<UISlider>("ProgressBar");
    bar.UpdateTime(start, end);
    return bar.Object();
}

void CityObject::CreateHarvestIcon(std::shared_ptr<const DataResourceYieldInfo::YieldInfo> yield) const
{
    Hang<UIHarvestIcon>("HarvestIcon").ButtonEvent(std::move(yield));
}

template <class Follower>
Follower& CityObject::Hang(const std::string& effect) const
{
    // The follower lives in a canvas layer, not under this object, so Init has to tell it whom to
    // follow. The template must bear a Follower, since the result is dereferenced unasked.
    SceneObject* layer = ZCMainCanvas::Instance().GetLayer(LT_Down_0);
    Follower& follower = *Resources::Template("Animation/Effect/" + effect)->Clone(layer).Get<Follower>();
    follower.Init(Object());
    return follower;
}

SceneObject& CityObject::CloneParent()
{
    if (!clone) clone = &SceneObject::Create("clone", &Object());
    return *clone;
}

// ---- Disasters

void CityObject::LoadDebuffEffect()
{
    const auto building = Site::RecordOf(id);
    if (!building) return;
    // In free building all three disasters count as absent, so effects already shown are taken
    // away.
    const bool isExposed = !OwnedBuildings::IsFreeBuild();
    const auto settle = [this](bool isShown) { isShown ? ReleaseMount() : NoDebuff(); };

    // Fire needs isHaveFire set and isNeedTower unset; with both set no fire is shown. Thief and
    // plague follow the same pattern.
    const bool isFire = isExposed && building->isHaveFire && !building->isNeedTower;
    ShowOnCells(EffectFireList, isFire, "Scene/Model/Effect/Fire", 5);
    settle(isFire);

    const bool isThief = isExposed && building->isHaveThief && !building->isNeedWatchtower;
    ShowThief(isThief);
    settle(isThief);

    const bool isPlague = isExposed && building->isHavePlague && !building->isNeedPharmacy;
    ShowOnCells(EffectPlagueList, isPlague, "Scene/Model/Effect/Plague", 3);
    settle(isPlague);
}

void CityObject::ShowOnCells(Effects& effects, bool isShown, const char* path, int32_t variants)
{
    if (!isShown)
        for (const auto& effect : std::exchange(effects, {})) Release(effect);
    // Effects that are there already stay, so repeated calls don't pile up.
    if (!isShown || !effects.empty()) return;
    // A cell for which the pool gives no effect is left out; if all are, the list stays empty and
    // the next call tries again.
    for (const Vector2 cell : CityGrid::Footprint(buildId, world()))
        if (SceneObject* effect =
                PoolManager::Instance().GetPool(path + std::to_string(Random::Range(1, variants + 1))))
        {
            effect->SetWorldPosition({cell, Object().WorldPosition().z - 0.2f});
            effects.emplace_back(effect);
        }
}

void CityObject::ReleaseMount()
{
    // The handle is cleared in either case. A mount that is switched off is only let go, not given
    // to the pool.
    if (const Handle<SceneObject> mount = std::exchange(mountObj, {}); mount && mount->IsActiveSelf()) Release(mount);
}
