/*
 * Draws wonders and the Great Wall at the stage their records have reached, and hangs a countdown
 * over a stage that is still being built. The records come from RoleManager's dictionary; events
 * lead to InitData, which redraws the stage, and to ShowBuildTime, which renews the countdown. A
 * wonder reveals part of its picture by stage, while the wall's pieces share the stage of one
 * record and post a guard when it is finished. Countdown and guard are on loan from the pool and
 * go back in Remove.
 */
#include "assets/PoolManager.h"
#include "city/grid/BuildGridManager.h"
#include "city/models/BuildingModel.h"
#include "city/models/MountObject.h"
#include "city/paths/ZPathPoint.h"
#include "city/people/PeopleManager.h"
#include "city/scene/Models.h"
#include "city/scene/TileObjMgr.h"
#include "common/Sprites.h"
#include "config/tables/BuildingTables.h"
#include "config/tables/UnitTables.h"
#include "config/tables/WorldTables.h"
#include "engine/Random.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "save/RoleManager.h"

/// Rises in stages, under a countdown.
class Monument : public BuildingModel
{
public:
    void Remove() override
    {
        CityObject::Remove();
        GiveBack(mountTimeObj);
    }

protected:
    static GameProgress Place() { return ZLoadSceneManager::Instance().mCurGameProgress; }

    /// None on another's land.
    std::shared_ptr<DataWonders::Wonders> Wonder() const
    {
        // Asks contains before indexing, because [] on a map adds an empty entry for a missing id,
        // and SceneGreatWall::InitData reads through the entries it loops over.
        auto& wonders = RoleManager::Instance().mWonders->mWondersDict;
        return BuildGridManager::ShownLand() && wonders.contains(id) ? wonders[id] : nullptr;
    }
    const char* Lack() const override
    {
        // Speaks up between stages: the present one is finished and another is left, as at index 2
        // of 4. During building, or at 4 of 4, it gives none.
        const auto wonder = Wonder();
        return wonder && wonder->isFinish && wonder->index < wonder->maxIndex ? "19" : nullptr;
    }
    void ShowBuildTime()
    {
        ShowLack();
        const auto wonder = Wonder();
        if (!wonder) return;
        // The old countdown goes back before another is taken, so repeated events can't leave two
        // over one wonder. A finished stage stops after this step and hangs none.
        GiveBack(mountTimeObj);
        if (wonder->isFinish) return;
        mountTimeObj = PoolManager::Instance().GetPool("Scene/Model/Entity/BuildingTime",
                                                       &TileObjMgr::Instance().MountObjsParent());
        if (!mountTimeObj) return;
        auto& countdown = mountTimeObj->GetOrAdd<BuildingTime>();
        countdown.SetPosition(Object().WorldPosition());
        countdown.SetTime(wonder);
    }

private:
    Handle<SceneObject> mountTimeObj;
};

/// Rises on its ground: each stage shows more of its picture; the rest is only a shade.
class SceneWonder final : public Monument
{
public:
    void Init() override
    {
        CityObject::Init();
        // Must be kept before the first Follow below, which runs InitData at once and may put the
        // picture of the building site in its place.
        whole = spriteRenderer()->sprite;
        OnOwnEvent("WonderUpLevelPanelEvent",
                   [this](const Args&)
                   {
                       InitData();
                       ShowBuildTime();
                   });
        Follow("BuildingStatusEvent", [this] { InitData(); });
        Follow("WonderUpLevelEndEvent", [this] { ShowBuildTime(); });
    }

private:
    void InitData()
    {
        const auto wonder = Wonder();
        // Without a record, as on another's land, the wonder keeps its whole picture.
        if (!wonder || !whole) return;
        SpriteRenderer& picture = *spriteRenderer();
        // Starts again from the whole picture and drops the previous stage, so a wonder that has
        // reached maxIndex is left with just this.
        picture.sprite = whole;
        if (built) built->Destroy();
        if (wonder->index >= wonder->maxIndex) return;

        const buildingProperty& row = buildingAsset::Instance().GetProperty(buildId);
        picture.sprite = Sprite::find(fmt::format("Site/{}/{}", row.type, row.model));
        built = &SceneObject::Create(std::to_string(wonder->index), &picture.Object());
        // Copies, because tint, part and pivot are changed below and the whole picture must stay
        // as it was for the next stage.
        const auto shade = std::make_shared<Sprite>(*whole), stage = std::make_shared<Sprite>(*whole);
        shade->tint = {1, 1, 1, 0.25f};
        built->Add<SpriteRenderer>().sprite = shade;
        // The middle of the picture is that of its ground.
        const float share = 0.5f + 0.4f * float(wonder->index) / float(wonder->maxIndex);
        // At index 2 of 4 the share is 0.5 + 0.4 * 2 / 4 = 0.7, so a picture 200 high shows 140.
        // Moving y by the other 60 keeps the far edge where it was, and a pivot of 0.35 becomes
        // 0.5, still 70 from its edge.
        stage->part.height = whole->part.height * share;
        stage->part.y += whole->part.height - stage->part.height;
        stage->pivot.y = whole->pivot.y / share;
        SceneObject::Create("Stage", built.Get()).Add<SpriteRenderer>().sprite = stage;
    }

    SpritePtr whole;
    Handle<SceneObject> built;
};

/// All its pieces show the stage of the one wonder that the wall is.
class SceneGreatWall final : public Monument
{
public:
    void Init() override
    {
        // Not bound to an id, since a change of the wall concerns all its pieces. It doesn't run
        // at once either, hence the direct call of InitData below.
        mMsgMesh.RegEvent("UpdateGreatWallEvent", [this](const Args&) { InitData(); });
        OnOwnEvent("WonderUpLevelPanelEvent", [this](const Args&) { ShowBuildTime(); });
        InitData();
        Follow("WonderUpLevelEndEvent", [this] { ShowBuildTime(); });
    }
    void Remove() override
    {
        Monument::Remove();
        GiveBack(guard);
    }

private:
    static constexpr int32_t wonderRow = 31029, lastStage = 10, picturesOfStage = 30;

    void ShowStage(int32_t type, int32_t model, int32_t stage)
    {
        // Pictures of one piece lie 30 apart: model 5 at stage 2 is picture 65.
        ZCommonFunction::SwitchSprite(*spriteRenderer(),
                                      fmt::format("UI2/Scene/{}/{}", type, model + stage * picturesOfStage));
    }
    void ShowFinished(bool isFinished)
    {
        ShowPart("China_Mon_GreatWall", isFinished);
        ShowPart("Primary", !isFinished);
    }
    void InitData()
    {
        if (Place() != GP_City) return ShowAsLandscape();
        int32_t stage = 0;
        // Without a record of the wall the stage stays 0.
        for (const auto& [key, wonder] : RoleManager::Instance().mWonders->mWondersDict)
            if (wonder->buildId == wonderRow) stage = wonder->index;
        const buildingProperty* row = buildingAsset::Instance().Find(buildId);
        if (!row) return;
        // These pieces have a picture for each stage, and their child parts wait for the last one.
        // The others merely switch between two named parts.
        if (row->brothers_type == 1)
        {
            ShowStage(row->type, row->model, stage);
            for (SceneObject* part : spriteRenderer()->Object().Children()) part->SetActive(stage == lastStage);
            return;
        }
        ShowFinished(stage == lastStage);
        if (stage == lastStage) PostGuard(row->child_type);
    }
    void ShowAsLandscape()
    {
        // Outside the city buildId is a row of the landscape table, and the wall is shown finished
        // whatever the player has built.
        const landscapeProperty* row = landscapeAsset::Instance().Find(buildId);
        if (!row || row->brothers_type != 1) return ShowFinished(true);
        // A model that isn't a number gives 0 here and leaves the picture alone.
        if (const int32_t model = std::atoi(row->model.c_str())) ShowStage(row->type, model, lastStage);
    }
    /// Where a walk along the wall begins.
    void PostGuard(int32_t piece)
    {
        constexpr Vector2 PosList[] = {{-0.0431f, 0.0114f}, {0.057f, 0.0857f}, {0.0371f, 0.0137f}, {-0.0631f, 0.0879f}};
        static const std::map<int32_t, int32_t> PathInt = {{19, 11}, {18, 17}};
        Vector2 at = Object().WorldPosition().Flat();
        if (piece == 29 || piece == 30)
        {
            // Piece 29 uses places 0 and 1, piece 30 uses 2 and 3. The first call draws one of the
            // pair; later ones flip the last bit, so 2 becomes 3 and then 2 again.
            mRand = mRand < 0 ? 2 * (piece - 29) + Random::Range(0, 2) : mRand ^ 1;
            at = Object().ToWorld() * PosList[mRand];
        }
        const PeopleManager* people = PeopleManager::FindInstance();
        const ZPathPoint* walk = people && people->gatewallzpp ? people->gatewallzpp->Get<ZPathPoint>() : nullptr;
        const horeProperty* unit = horeAsset::Instance().Find(12051);
        if (!walk || !unit) return;
        const int32_t start = walk->GetIdByPos(at);
        // The two entries are start and end of a walk. Checking the start first matters, as at()
        // throws for an unknown one; with no way to the end, no guard is posted.
        if (!PathInt.contains(start) || walk->FindWayPoints(start, PathInt.at(start)).empty()) return;
        // A guard already on loan is moved rather than taken again.
        if (!guard)
            guard = PoolManager::Instance().GetPool(
                fmt::format("Scene/Model/HeroSoldier/{}/{}", unit->object_type, unit->model));
        if (guard) guard->SetWorldPosition({at, Object().WorldPosition().z - 1});
    }

    int32_t mRand = -1; // where he stood last
    Handle<SceneObject> guard;
};

const Outfit kMonumentOutfit(
    [](SceneObject& object, const buildingProperty& row)
    {
        if (row.type == BuildingType::Wonder) object.Add<SceneWonder>();
        if (row.type == BuildingType::GreatWall) object.Add<SceneGreatWall>();
    });
const Outfit kFarWallOutfit(
    [](SceneObject& object, const landscapeProperty& row)
    {
        if (row.type == BuildingType::GreatWall) object.Add<SceneGreatWall>();
    });
