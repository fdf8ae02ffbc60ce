/*
 * Brings the game and its server into states that are slow to reach by play, and lets further
 * players and a second game join. What the server keeps is changed inside realm.Do; goods, people
 * and the level are changed in the device's own records. A short Step then lets the game take in
 * the messages. The second game has a clock of its own: secondIsBehind counts the seconds that it
 * lacks, and InSecondGame makes them up before it passes on a command.
 */
#include "activities/tasks/Chapters.h"
#include "app/Driver.h"
#include "battle/entry/Opponents.h"
#include "city/economy/SoldierRolls.h"
#include "config/tables/ItemTables.h"
#include "engine/files/Settings.h"
#include "framework/PlayerManager.h"
#include "net/transports/OneThreadSynchronizationContext.h"
#include "records/online/CityManage.h"
#include "save/OwnedBuildings.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"
#include "server/frame/Purse.h"
#include "server/rules/battle/Referee.h"
#include "server/rules/heroes/Heroes.h"

#include <thread>

// What would take a player days.

namespace
{
constexpr float deliverySeconds = 0.2f; // for the server's pushes and their events

/// Goods that the device counts: not money, soldiers or standing.
bool IsGoods(const itemProperty& row) { return row.sell > 0 && row.ID32() != Server::kGold; }

ZModel::HeroData& FirstHero(Server::Player& lord) { return lord.Get<Server::Heroes>().heroes.at(0); }
} // namespace

// Looks him up anew at each call, by the id that the device holds.
Server::Player& Driver::Player()
{
    ::Server::Player* player = Server().realm.Find(CityManage::Instance().mUserData.uid);
    if (!player) throw std::logic_error("nobody has logged in");
    return *player;
}

void Driver::SkipHours(double hours)
{
    // Asked this way round, the test refuses NaN too, for which every comparison is false.
    if (!(hours >= 0 && hours <= 100'000)) throw std::invalid_argument("0 to 100000 hours can be skipped");
    // The seconds since the start stay, or the client would take its connection for dead.
    const auto jump = static_cast<int64_t>(hours * 3'600'000);
    clock.SetCalendar(jump + Server::ahead); // a world that was opened again is ahead of the calendar
    if (!program) return;
    // The client keeps a network time of its own. It must jump as far as the calendar, 7,200,000
    // milliseconds for 2 hours, or game and server would disagree on what is due.
    PlayerManager::SetNetTime(PlayerManager::NetworkMilliseconds() + jump);
    Step(deliverySeconds);
    if (second) InSecondGame(fmt::format("skip {}", hours));
}

void Driver::Sleep(double hours)
{
    if (!(hours >= 0 && hours <= 100'000)) throw std::invalid_argument("the machine can sleep for 0 to 100000 hours");
    // Unlike in SkipHours the clock itself goes on, by 7200 seconds for 2 hours, in one leap
    // without a frame.
    clock.Advance(hours * 3600);
    Step(deliverySeconds);
}

void Driver::MakeRich(int32_t level)
{
    constexpr int32_t goods = 5000, idlePeople = 2000;
    CheckRunning();
    if (level < 1) throw std::invalid_argument("levels begin at 1");
    UserData& user = CityManage::Instance().mUserData;
    // Null skips the server's part here and the wait for the money below.
    const ::Server::Player* player = server ? &Player() : nullptr; // in a second game the first one enriches him
    if (player)
    {
        server->realm.Do([&] { ::Server::Enrich(Player(), level); });
        user.eraId = player->profile->eraId; // no push tells of these two
        user.warehouseIndex = player->profile->warehouseIndex;
    }
    PlayerManager::Send("G2C_EraEvolutionPanel");

    RoleManager& role = RoleManager::Instance();
    user.lv = role.mDataChapter->chapter = level; // no level is celebrated
    role.mDataChapter.AddSaves();
    Chapters::FollowLevel();
    // SetRoleResData takes a difference, not a total: with 1200 in stock 3800 are added, and with
    // 6000 nothing is taken away.
    for (const itemProperty& row : itemAsset::Instance().ProList)
        if (IsGoods(row)) role.SetRoleResData(row.ID32(), std::max(0, goods - role.mDataBag.GetItemNumble(row.ID32())));
    // They need a home, or the next count of the people would lose them: a mansion in a city that is never shown.
    constexpr int64_t faraway = -1;
    // The house is made once; a further call finds it and only adds people.
    if (!role.mHaveHouserInfo.mHouses->contains(faraway))
    {
        const auto mansion = std::make_shared<DataHaveBuildingInfo::House>();
        mansion->id = mansion->barracksId = faraway;
        mansion->build_id = 6055;
        role.mHaveHouserInfo.Add(mansion);
    }
    const auto home = role.mHaveHouserInfo.mHouses->Get(faraway);
    // Grows by as many as become idle below, so that each of them has a place.
    home->people_count += idlePeople;
    role.mHaveHouserInfo.AddSaves(*home);
    role.MovePeople(idlePeople, RoleManager::Place::Away, RoleManager::Place::Idle);
    Step(deliverySeconds);
    // A busy machine may hold up the message that tells of the money.
    for (int tries = 0; player && user.gold != player->profile->gold && tries < 20; ++tries)
    {
        // Real time must pass for the message to come, which frames on a manual clock don't
        // ensure. After 20 tries, 0.4 seconds of sleep, it goes on without the money.
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
        Step(deliverySeconds);
    }
    // Comes last and with a change of 0, as the level has been set above.
    role.SetRoleData(RoleManager::LevelChange, 0, false);
}

void Driver::Give(int32_t itemId, int32_t count)
{
    CheckRunning();
    if (count < 1) throw std::invalid_argument("at least one is given");
    ::Server::Player& player = Player();
    // Three ways: soldiers are trained, goods are added on the device, and everything else, money
    // and unknown ids included, goes to the server.
    if (itemId >= 20001 && itemId <= 20006)
        SoldierRolls::Train(itemId, count, SoldierRolls::InCity);
    else if (const itemProperty* row = itemAsset::Instance().Find(itemId); row && IsGoods(*row))
        RoleManager::Instance().SetRoleResData(itemId, count);
    else
        server->realm.Do([&] { ::Server::Grant(player, itemId, count); });
    Step(deliverySeconds);
}

void Driver::ArmHero()
{
    ::Server::Realm& realm = server->realm;
    realm.Do(
        [&]
        {
            ZModel::HeroData& hero = FirstHero(Player());
            // Skills and items are replaced, not added to, so a second call leaves the same
            // equipment.
            hero.skillIds = {16541, 16542, 16543, 16544, 16545, 16546, 16547, 16548};
            hero.consItemList.clear();
            for (const int32_t item : {16111, 16112, 16113})
                hero.consItemList.push_back({item, 5, realm.NewId(), hero.id});
        });
    Step(deliverySeconds);
}

void Driver::OpenBattle(int32_t kind, int32_t row)
{
    ::Server::Realm& realm = server->realm;
    using enum WarState;
    const WarState type{kind};
    const bool isBetweenLords =
        type == Arena || type == Intercept || type == Plunder || type == EncircleCity || type == Battlegroundwaring;
    ::Server::Battle battle{.type = type, .monId = row};
    if (type == Battlegroundwaring)
    {
        // Assigns a whole new battle, so the monId set above is gone; the row still counts for
        // ArmyOfRow.
        battle = {.type = type, .map = 2, .isHeroesOnly = true, .seconds = 600, .reviveSeconds = 15};
        for (const Vector2Int cell : battlegroundFlags) battle.flags.push_back({cell.x, cell.y});
    }
    realm.Do(
        [&]
        {
            ::Server::Player& rival = *realm.Players().front();
            battle.armies = {{.lord = Player().id, .hero = FirstHero(Player()).id}, ::Server::ArmyOfRow(type, row)};
            // Throws before the battle is opened, so a wrong row leaves none behind.
            if (battle.armies[1].troops.empty() && !isBetweenLords)
                throw std::invalid_argument(fmt::format("a battle of kind {} has no opponent {}", kind, row));
            if (battle.armies[1].troops.empty())
                battle.armies[1] = {.camp = 2, .lord = rival.id, .hero = FirstHero(rival).id, .isDouble = true};
            ::Server::OpenBattle(realm, battle);
        });
    Step(deliverySeconds);
}

// A Guest is made only for a new name. The map never moves its entries, so the reference stays
// good when others join.
Guest& Driver::Other(const std::string& name) { return others.try_emplace(name, Server(), name).first->second; }

// Keeps the server and the waiting messages going without a frame of the first game; otherwise the
// second would wait in vain for answers.
void Driver::Serve()
{
    server->Update();
    OneThreadSynchronizationContext::Instance().UpdateAfter(1);
}

void Driver::LetSecondCatchUp()
{
    // The count is cleared before the step begins, so the same seconds aren't made up twice.
    if (const float behind = std::exchange(secondIsBehind, 0); behind > 0)
        second->Do(fmt::format("step {}", behind), [this](float) { Serve(); });
}

std::string Driver::InSecondGame(const std::string& command)
{
    const auto serve = [this](float) { Serve(); };
    if (!second)
    {
        second = std::make_unique<SecondGame>(Server().Address().ToString());
        secondIsBehind = 0;
        // How far this calendar is ahead of a fresh clock, with which the second game starts:
        // 7,200,000 milliseconds give "skip 2".
        const double hours = static_cast<double>(clock.UnixMilliseconds() - ManualClock().UnixMilliseconds()) / 3.6e6;
        second->Do(fmt::format("skip {}", hours), serve);
        second->Do("set cloud.folder=" + (folder / Settings::Text("cloud.folder")).string(), serve);
    }
    LetSecondCatchUp();
    // The first game runs frames of the same length meanwhile, or only the server works if that
    // game has ended. Both have then spent the same time, so nothing is left to make up.
    const std::string answer = second->Do(command, [this](float seconds) { program ? Frame(seconds) : Serve(); });
    secondIsBehind = 0;
    return answer;
}
