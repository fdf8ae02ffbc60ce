#pragma once

#include "protocol/G2C_LoginGate.h"
#include "server/frame/Keeper.h"

namespace Server
{
/// What the gate tells at the login, and the figures that follow it. Names, money, level, bag size and these figures
/// are pushed when they change (rules/Figures.cpp); of the other fields the reply that changes them tells.
struct Profile : G2C_LoginGate
{
    static constexpr int32_t peopleWithoutHouses = 28;
    static constexpr int32_t firstGold = 4500;

    int32_t soldierPeople = 0, workePeople = 0, drillsoldierPeople = 0;
    int32_t territory = 0, exploit = 0, humanHeart = 0;
    int32_t vip = 0, remainingSum = 0, conch = 0;
    int32_t usenoadcount = 0, maxnoadcount = 0;
    std::string device;   // as his account has it, whose file may be damaged
    int64_t cityMark = 0; // the same

    MEMBERS(soldierPeople, workePeople, drillsoldierPeople, territory, exploit, humanHeart, vip, remainingSum, conch,
            usenoadcount, maxnoadcount, device, cityMark)
};

/// Of the world map.
struct MapCell
{
    int32_t x = 0, y = 0;

    bool operator==(const MapCell&) const = default;
    MEMBERS(x, y)
};

/// A person's account, or a lord whom the computer runs.
class Player final : public Keeper
{
public:
    /// The computer's lords have lower ids.
    static constexpr int64_t firstPersonId = 10'001;

    Player(Realm& realm, int64_t id, std::string folder);

    static bool IsComputerId(int64_t id) { return id < firstPersonId; }
    bool IsComputer() const { return IsComputerId(id); }
    bool IsOnline() const { return lines > 0; }
    Player* AsPlayer() override { return this; }

    /// Pushes a message, before the reply unless Realm::ReplyFirst was called. One who is away gets nothing. Lists of
    /// records that don't fit a packet go in several messages, each with all the other fields; so keep
    /// a list shorter than that when the client replaces its own by it.
    void Tell(MessageRef message);

    const int64_t id;
    RecordMember<Profile> profile;
    /// Where he last asked for the world map. He hears what happens there, and near his city.
    std::optional<MapCell> looksAt;
    int32_t lines = 0; // his connections to the gate
};
} // namespace Server
