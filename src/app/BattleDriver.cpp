/*
 * Turns cells and entity ids into finger movements on a battlefield or tile map, and sets up a
 * small scene of three units to try them on. TapCell and Drag pass through Reach, which moves the
 * camera only if the point is out of view or under a control, and then gives the pixel that Driver
 * presses. Add writes records into Users, whereas TapUnit and TellUnits look at the units that
 * ZTInput holds, so a new record needs some frames before they can find it.
 */
#include "app/BattleDriver.h"

#include "app/Driver.h"
#include "battle/looks/card/Picking.h"
#include "battle/maps/BattleMapManage.h"
#include "battle/scene/UnitSpawner.h"
#include "battle/scene/Users.h"
#include "battle/scene/ZTInput.h"
#include "battle/tiles/TileMapScene.h"
#include "battle/units/Unit.h"
#include "config/tables/UnitTables.h"
#include "engine/controls/Canvas.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "server/rules/village/Stroll.h"

namespace
{
constexpr Vector2Int villageSquare{20, 20}, monstersCell{26, 21};
constexpr int32_t fullHealth = 300;

// View is tested in world units, but FindAt wants a pixel. A control at that pixel would take the
// press in place of the map.
bool IsInReach(Vector2 point)
{
    const Camera& camera = *Handle(Camera::Main());
    return camera.View().Contains(point) && Canvas::FindAt(camera.WorldToScreen(point)).empty();
}

// Without a battle map the camera stays where it is, so callers have to test the point again.
void LookAt(Vector2 point)
{
    if (const BattleMapManage* field = BattleMapManage::FindInstance()) field->SettingCameraPosition(point.x, point.y);
}
} // namespace

void BattleDriver::SetUpTileMap(bool isTemple)
{
    Server::Player& player = driver.Player();
    // The server's stroll gets the same ids, cells and health as the records added below, so that
    // both sides start from one state.
    driver.Server().realm.Do(
        [&]
        {
            player.Get<Server::Stroll>() = {
                character, monster, {villageSquare.x, villageSquare.y}, {monstersCell.x, monstersCell.y}, fullHealth};
        });

    // The character is steered by the pointer only while the scene counts as the city.
    ZLoadSceneManager& scenes = ZLoadSceneManager::Instance();
    scenes.LoadDirectScene(GP_NONE);
    Manager::Clear();
    scenes.LoadDirectScene(GP_Temple);
    // The scene is loaded as the temple in both cases; only this value, set after loading, makes
    // it the village.
    if (!isTemple) scenes.mCurGameProgress = GP_City;
    TileMapScene::Instance().Install(1, {{.centre = villageSquare, .radius = 3, .effectType = 2}});
    ZTInput::Instance().StartRoutine(UnitSpawner::BeforeHandLoadUnit());

    Users::Instance().EntityId = character;
    Add(character, EActorType::PLAYER, 0, villageSquare);
    constexpr int32_t inHand = 5, onArm = 35;
    Users::Instance().mUser()->listEquipInfo = {{.pos = inHand, .itemId = 16213, .shape = 101},
                                                {.pos = onArm, .shape = 2320}};
    Add(villager, EActorType::NPC, 1, villageSquare + Vector2Int{2, -2});
    Add(monster, EActorType::MONSTER, 20007, monstersCell);
    ZTInput::Instance().LoadMainUnit();
    // About 90 frames of 1/30 second.
    driver.Step(3);
}

void BattleDriver::Add(int64_t entityId, EActorType kind, int32_t row, Vector2Int cell)
{
    Users& users = Users::Instance();
    const UserPtr user = users.AddUser(entityId);
    user->ActorType = kind;
    // `row` becomes the npcId of an NPC, and the monsterId of every other kind, the player's
    // character with his 0 included.
    if (kind == EActorType::NPC)
    {
        const auto& npc = DB_NPCDBAsset::Instance().GetProperty(row);
        user->npcId = row;
        user->name = npc.S32_NAME;
        user->strAppr = npc.S64_APPR;
        users.npcPlayers[entityId] = user;
    }
    else
        user->monsterId = row;
    user->dir = 4;
    user->lv = 1;
    user->SetHp(fullHealth, fullHealth);
    user->SetMp(100, 100);
    // Maxhp and Maxmp repeat what SetHp and SetMp were given above; change them together.
    const std::pair<EAttr, int64_t> attributes[] = {
        {EAttr::Maxhp, fullHealth},   {EAttr::Maxmp, 100},        {EAttr::Dc, 60},
        {EAttr::Maxdc, 100},          {EAttr::Walk, 500},         {EAttr::Run, 500},
        {EAttr::AttackInterval, 800}, {EAttr::MagicInterval, 800}};
    for (const auto& [attribute, value] : attributes) user->SetAttValue(attribute, value);
    users.SetUserPos(*user, {static_cast<float>(cell.x), static_cast<float>(cell.y)});
}

Vector2 BattleDriver::Reach(Vector2 point)
{
    if (!IsInReach(point)) LookAt(point);
    // Tested again, since there may be no battle map to move, or a control may cover the new place
    // as well. Throwing keeps the press from landing on that control.
    if (!IsInReach(point)) throw std::invalid_argument("that cell is out of reach");
    return Camera::Main()->WorldToScreen(point);
}

void BattleDriver::TapCell(Vector2Int cell) { driver.Tap(Reach(MapManage::CellToWorld(cell.x, cell.y))); }

void BattleDriver::Drag(Vector2Int from, Vector2Int to)
{
    const Vector2 start = MapManage::CellToWorld(from.x, from.y), end = MapManage::CellToWorld(to.x, to.y);
    // Looking halfway between them gives both ends the best chance of being in view. Only the
    // start is insisted on afterwards, by Reach.
    if (!IsInReach(start) || !IsInReach(end)) LookAt((start + end) / 2);
    const Vector2 pixel = Reach(start);
    // The end becomes a pixel only now, because Reach may have moved the camera.
    driver.Move(pixel, Camera::Main()->WorldToScreen(end));
}

void BattleDriver::TapUnit(int64_t entityId)
{
    const Unit* unit = ZTInput::FindUnit(entityId);
    const auto areas = unit ? unit->Obj->GetAll<RaycetUnit>() : std::vector<RaycetUnit*>{};
    if (areas.empty()) throw std::invalid_argument(fmt::format("there is no unit {} to tap", entityId));
    LookAt(unit->Pos());
    // Two frames, of 1/30 and 1/60 second, pass between the camera's move and the measuring of the
    // area.
    driver.Step(0.05f);
    driver.Tap(Canvas::AreaOnScreen(areas.front()->Object()).Centre());
}

std::string BattleDriver::TellUnits()
{
    std::vector<std::string> units;
    // In fmt a doubled brace stands for a single one. Without units the answer is [].
    for (const auto& [entityId, unit] : ZTInput::Instance().UIDUnitDict)
        units.push_back(fmt::format(R"({{"id":{},"kind":"{}","camp":"{}","cell":[{},{}],"hp":{},"state":"{}"}})",
                                    entityId, EnumName(unit->ActorType), EnumName(unit->Camp), unit->Cell().x,
                                    unit->Cell().y, unit->GetAttr(EAttr::Hp), EnumName(unit->FSM())));
    return fmt::format("[{}]", fmt::join(units, ","));
}
