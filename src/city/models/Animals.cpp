/*
 * Gives animals a moving figure that exists only while their cell is in view. SetInView loads or
 * removes it, and a routine then picks between strolling and standing pastimes until the figure is
 * gone. Game adds a condition: with its stock used up, no figure is loaded. The two outfits at the
 * end attach these classes to scenery and to buildings and set the kind of animal.
 */
#include "city/entities/AddEntityManager.h"
#include "city/entities/ECSAnimation.h"
#include "city/grid/SceneEditorManager.h"
#include "city/people/Routes.h"
#include "city/scene/Models.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/Random.h"
#include "records/saves/Map.h"
#include "records/tables/Buildings.h"
#include "records/tables/World.h"
#include "save/RoleManager.h"

/// An animal that strolls and grazes around its cell while that is in view.
class SceneAnimal : public CityObject
{
public:
    AnimatoinEnum aEnum{};

    void Init() override
    {
        CityObject::Init();
        watchesView = true;
        spriteRenderer()->SetEnabled(false); // its figure takes the picture's place
    }
    void SetInView(bool isInView) override { isInView ? LoadEntiy() : RemoveEntity(); }
    void Remove() override
    {
        CityObject::Remove();
        // The figure is an entity of its own and has to be destroyed along with the object.
        RemoveEntity();
    }

protected:
    virtual bool IsThere() const { return true; }
    virtual bool Roams() const { return true; }

private:
    using enum AnimatoinStatueEnum;

    void LoadEntiy()
    {
        // A second call while the figure stands would leave the first one without an owner.
        if (animalEntity || !IsThere()) return;
        animalEntity = AddEntityManager::LoadPeopleEntity(aEnum, world());
        ECSAnimation::PlayAnimForced(animalEntity, WORK1, Roams() ? ECSAnimation::RandomDir() : AnimatoinDirEnum::Up);
        if (Roams()) Timer = StartRoutine(RandomAnimation());
    }
    void RemoveEntity()
    {
        // The handle is emptied as the figure goes, so that LoadEntiy can make a new one later.
        AddEntityManager::DestroyEntity(std::exchange(animalEntity, {}));
        Timer.Stop();
    }
    /// How many things its kind does, of strolling and WORK1 to WORK3.
    int32_t Habits() const
    {
        // Indexed by the distance from ANIMAL13001. An entry of 2 allows strolling and WORK1, 4
        // allows all three WORKs; none may exceed 4, as there are three pastimes. A kind outside
        // the table only strolls.
        constexpr int32_t habits[] = {2, 2, 4, 2, 3, 2, 2, 2, 2, 1, 2, 1};
        const int32_t kind = static_cast<int32_t>(aEnum) - static_cast<int32_t>(AnimatoinEnum::ANIMAL13001);
        return kind >= 0 && kind < std::ssize(habits) ? habits[kind] : 1;
    }
    /// Somewhere around its cell where it can stand; its own cell, if there is hardly any room.
    Vector2 Pasture() const
    {
        const SceneEditorManager& grid = SceneEditorManager::Instance();
        const bool swims = grid.TileOneIsWant(TileUseState::Rivers, world());
        // Eight random places are tried at most, so a hemmed-in animal can't hold up the game. One
        // whose cell is river accepts only river, others anything that isn't an obstacle.
        for (int tries = 0; tries < 8; ++tries)
        {
            const Vector2 place = Routes::Near(world(), 1.5f);
            if (swims ? grid.TileOneIsWant(TileUseState::Rivers, place) : !grid.IsObstacle(place)) return place;
        }
        return world();
    }
    Routine RandomAnimation()
    {
        constexpr AnimatoinStatueEnum pastimes[] = {WORK1, WORK2, WORK3};
        // Asked again after each wait, since the figure may have been destroyed meanwhile.
        while (AddEntityManager::entityManager.Exists(animalEntity))
        {
            const int32_t habit = Random::Range(0, Habits());
            auto& stroll = AddEntityManager::entityManager.Add<Ecs::MoveTo>(animalEntity);
            if (habit == 0)
                stroll = {.move = true, .position = Pasture(), .moveSpeed = 0.3f, .statueEnum = WORK1};
            else
                ECSAnimation::PlayAnimForced(animalEntity, pastimes[habit - 1], ECSAnimation::RandomDir());
            // Whole seconds with the upper end left out: 4 or 5 for a stroll, 3 or 4 for a
            // pastime.
            co_await Seconds(static_cast<float>(habit == 0 ? Random::Range(4, 6) : Random::Range(3, 5)));
        }
    }

    Entity animalEntity;
    RunningRoutine Timer;
};

/// One that can be hunted, and is gone for the day then.
class SceneAnimalRes final : public SceneAnimal
{
    bool IsThere() const override
    {
        auto& stocks = RoleManager::Instance().mDataSceneRes->mResItems;
        // Game without a stock record is shown; one with a stock of 0 or less stays away until its
        // stock is refilled.
        return !stocks.contains(id) || stocks[id].numble > 0;
    }
    // This kind stands facing up and gets no routine.
    bool Roams() const override { return aEnum != AnimatoinEnum::ANIMAL13012; }
};

const Outfit kAnimalOutfit(
    [](SceneObject& object, const landscapeProperty& row)
    {
        if (row.type == BuildingType::Animal) object.Add<SceneAnimal>().aEnum = AnimatoinEnum{row.brothers_type};
    });
const Outfit kGameOutfit(
    [](SceneObject& object, const buildingProperty& row)
    {
        if (row.Is(WildKind::Game)) object.Add<SceneAnimalRes>().aEnum = AnimatoinEnum{row.brothers_type};
    });
