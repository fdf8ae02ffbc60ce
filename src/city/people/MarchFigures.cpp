/*
 * Shows the soldiers of marches as figures around their camp, one for every 50 men of a kind or
 * part of that. Aid already camped is placed at once, fresh arrivals walk in one after another,
 * and those who leave walk off. citySoldierEntitys ties these together: a city that has an entry
 * is not drawn again until SoldierBackCityMove takes the entry out.
 */
#include "city/entities/AddEntityManager.h"
#include "city/entities/ECSAnimation.h"
#include "city/paths/PathFinder.h"
#include "city/people/PeopleManager.h"
#include "city/people/Routes.h"
#include "config/tables/UnitTables.h"
#include "save/Marches.h"
#include "save/RoleManager.h"

constexpr int32_t kSoldiersPerFigure = 50;

void PeopleManager::InitAidSoldierPos()
{
    for (const auto& march : RoleManager::Instance().mDataMarch->mMarchs)
    {
        const auto cityId = static_cast<int32_t>(march->tagetCityId);
        const bool isCamped = march->type == MarchRecord::Aid && march->isArrive;
        if (!isCamped || citySoldierEntitys.contains(cityId)) continue;
        // A count of 120 gives figures at 0, 50 and 100, thus three; 50 gives one, and 0 gives
        // none.
        for (const auto& [kind, count] : march->carrySoldier)
            for (int32_t shown = 0; shown < count; shown += kSoldiersPerFigure)
                if (const Entity figure = AddEntityManager::LoadPeopleEntity(
                        AnimatoinEnum{kind}, Routes::Near(march->pos, 1.5f), AnimatoinDirEnum::Up,
                        horeAsset::Instance().GetProType(kind).ID32()))
                {
                    citySoldierEntitys[cityId].push_back(figure);
                    ECSAnimation::PlayAnimForced(figure, AnimatoinStatueEnum::IDLE, ECSAnimation::RandomDir());
                }
    }
}

void PeopleManager::MarchIn(int32_t cityId)
{
    const MarchRecord::March march = RoleManager::Instance().mDataMarch.GetMarch(cityId);
    if (!march || citySoldierEntitys.contains(cityId)) return;
    // Runs on across the kinds, so that the figures are due at 0.8, 1.6, 2.4 seconds and so on, in
    // single file.
    float delay = 0;
    for (const auto& [kind, count] : march->carrySoldier)
        for (int32_t shown = 0; shown < count; shown += kSoldiersPerFigure)
        {
            const Vector2 place = Routes::Near(march->pos, 1.5f);
            After(delay += 0.8f, [=, this, figure = AnimatoinEnum{kind}]
                  { SoldierPointToPointMove(Routes::merchantPoints(1), place, figure, cityId); });
        }
}

void PeopleManager::SoldierPointToPointMove(Vector2 start, Vector2 end, AnimatoinEnum animType, int32_t cityId)
{
    const auto setOut = [=, this](const std::vector<Vector2>& path)
    {
        if (path.empty()) return;
        const int32_t unit = horeAsset::Instance().GetProType(static_cast<int32_t>(animType)).ID32();
        const Entity figure = AddEntityManager::LoadPeopleEntity(animType, start, AnimatoinDirEnum::Up, unit);
        if (figure) citySoldierEntitys[cityId].push_back(figure);
        AddEntityManager::WorkerBeginMove(figure, path, 0, end, MoveType::Stop, {});
    };
    // The answer writes to citySoldierEntitys, so it must not run once this object is gone.
    PathFinder::Instance().FindPath(start, end, NodeType::Grassland, WhileAlive(this, setOut));
}

void PeopleManager::SoldierBackCityMove(Vector2 end, int32_t cityId)
{
    // Taking the whole entry out frees the city for a later march, which MarchIn would otherwise
    // turn away. From here on nothing in this class keeps track of these figures.
    const auto figures = citySoldierEntitys.extract(cityId);
    if (!figures) return;
    for (const Entity figure : figures.mapped())
        if (const auto* position = AddEntityManager::entityManager.Find<Ecs::Position>(figure))
            AddEntityManager::WorkerBeginReturn(figure, 0, position->Flat(), end, NodeType::Grassland, MoveType::Once);
}
