#pragma once

#include "server/frame/Packets.h"
#include "server/frame/Player.h"
#include "server/frame/Refusal.h"

#include <functional>
#include <set>
#include <typeindex>

namespace Server
{
/// All players and the world that they share, whose records it keeps itself. It knows no sockets.
class Realm final : public Keeper
{
public:
    using Deliver = std::function<void(const Player& to, const Packets& packets)>;

    /// The folder holds `world/` and `players/ID/`, which may be edited while the server is down.
    Realm(std::string folder, Deliver deliver);

    // ---- For rules

    /// Everybody, by rising id: the computer's lords first. A person who has no name yet is still creating his role.
    /// Who has a file that can't be opened is left out, so that he alone is refused.
    std::vector<Player*> Players() const;
    std::vector<const Player*> OutOfReach() const;
    /// None when there is no such player: his files may have been taken away.
    Found<Player> Find(int64_t id) const;
    /// Nor while a file of his can't be opened: for what is done or listed for many, which goes on without him.
    Found<Player> FindInReach(int64_t id) const;
    /// In any capitals and widths. Worlds of earlier versions may have two who only differ in them.
    Found<Player> FindByName(std::string_view name) const;
    /// Raises Created for him. Without an id he is a person, and gets one that nobody has had.
    Player& AddPlayer(int64_t id = 0);
    /// With all his records, once this work is done.
    void RemovePlayer(const Player& player) { removed.push_back(player.id); }
    /// For an item, a hero, a march: never 0, never a player's, never twice.
    int64_t NewId();

    void TellAll(MessageRef message);
    /// Those whose profile has this `unionName`.
    void TellUnion(std::string_view unionName, MessageRef message);
    /// Whose castle or view lies near one of the cells.
    void TellNear(const std::vector<MapCell>& cells, MessageRef message);
    /// What is told from here on follows the reply; in a rule for Changed, only what that rule tells.
    void ReplyFirst() { lettersGoAfter = true; }

    /// As Get, for what changes many times a second: it is never saved, and a refusal doesn't put it back.
    template <class T>
    T& Scratch()
    {
        std::shared_ptr<void>& value = scratch[typeid(T)];
        if (!value) value = std::make_shared<T>();
        return *static_cast<T*>(value.get());
    }
    /// Asks for one Beat, in a tenth of a second at the latest.
    void KeepBeating() { wantsBeat = true; }

    // ---- For answers that last

    using Reads = std::set<const void*>; ///< records, by their addresses
    /// Notes what the work reads, also when it throws.
    void NoteReads(Reads& reads, const std::function<void()>& work);
    /// Whether the work that goes on has changed one of them.
    bool HasChanged(const Reads& reads) const;

    // ---- For the server, the driver and tests

    /// Does what is due, then the work: wholly, or when it throws not at all. Then what it told is sent, with `reply`
    /// in its place among that.
    void Do(const std::function<void()>& work, const std::function<void()>& reply = {});
    /// The files of the records that were changed by a reference that somebody kept, and so weren't saved: for tests.
    std::string Unsaved() const;
    /// Reads the tables and the players, and founds a world that is new. The first work does so by itself.
    void Open();
    /// Once per frame: does what is due.
    void Update();
    /// Takes to the disk what has been done, before anybody outside hears of it. False while that can't be.
    bool Flush() { return journal.Flush(); }

private:
    friend Keeper;
    friend Player;
    friend void RaiseApart(Keeper&, const std::type_info&, std::string_view, std::shared_ptr<const void>);
    struct Letter
    {
        const Player* to;
        Packets packets;
    };
    struct Piece // of what is raised apart
    {
        int64_t time = 0, player = 0; // 0: the realm
        const Rule* rule = nullptr;
        std::string_view name; // the event's
        std::shared_ptr<const void> event;
    };

    void Transact(const std::function<void()>& work, const std::function<void()>& reply = {});
    void TellChanges();
    void Do(const Piece& piece);
    void KeepTime();
    void KeepAppointments();
    void Note(Keeper& keeper, Record& record);
    void Post(Player& to, MessageRef message);
    Player& Seat(int64_t id);

    const std::filesystem::path root; // empty: nothing is saved
    Journal journal{root};
    const Deliver deliver;
    std::map<int64_t, std::unique_ptr<Player>> players;
    bool isOpen = false;
    std::map<std::type_index, std::shared_ptr<void>> scratch;
    bool wantsBeat = false;
    int64_t lastBeat = 0; // milliseconds
    int64_t begun = 0;    // the game's time when Time::RealSeconds was 0

    // Of the work that goes on
    bool isWorking = false, lettersGoAfter = false;
    bool hasMissed = false; // a player's file can't be opened, which wasn't known before
    Reads* reads = nullptr; // of the question that is being answered
    std::vector<std::pair<Keeper*, Record*>> used;
    std::vector<int64_t> added, removed;
    std::vector<Letter> before, after;
    std::vector<Piece> apart;
};

/// The player whom a request names, by his id or name; refuses when there is none.
inline Player& Subject(Player& asking, int64_t uid) { return Need(asking.realm.Find(uid), "没有这个玩家"); }
inline Player& Named(Player& asking, const std::string& name)
{
    return Need(asking.realm.FindByName(name), "没有这个玩家");
}

/// Refuses what he has done less than so many seconds ago. For what others can't help hearing of.
void RequirePause(const Player& player, const std::string& deed, int64_t seconds);
} // namespace Server
