/*
 * Runs the game's work as transactions over records in memory. Do opens the world, does what is
 * due and hands the work to Transact, which lets the watchers react, then either puts every used
 * record back or passes the changes to the journal and sends the letters. `used` ties this
 * together: Note enters a record there with a copy of its former state, on which the undoing, the
 * watchers and the saving rest. What is raised apart runs afterwards, each piece in a transaction
 * of its own. The clock kept here is the game's, which may run ahead of the machine's.
 */
#include "server/frame/Realm.h"

#include "common/FilterWord.h"
#include "config/CsvPacker.h"
#include "config/CsvProvider.h"
#include "engine/files/Files.h"
#include "engine/Guarded.h"
#include "engine/time/Time.h"
#include "server/frame/Agenda.h"
#include "server/frame/Calendar.h"
#include "server/frame/Lasting.h"
#include "server/frame/Rule.h"

namespace Server
{
namespace
{
constexpr int32_t nearCells = 40;

// The first NewId is 1,000,001, above the ids that SavedPlayers accepts, and the first person gets
// 10,001.
struct Chronicle
{
    bool isFounded = false;
    int64_t lastId = 1'000'000, lastPlayer = Player::firstPersonId - 1;
    int64_t latest = 0, ahead = 0; // the game's time, to the minute, and its lead: milliseconds

    MEMBERS(isFounded, lastId, lastPlayer, latest, ahead)
};

/// Beside a client that has its tables, the server reads the same ones.
void LoadTables()
{
    if (!CsvProvider::Instance().IsEmpty()) return;
    const auto file = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "served/korvale/CsvPacked.file";
    const auto pack = Files::Read(file);
    if (!pack) throw std::runtime_error("there are no tables at " + file.string());
    CsvProvider::Instance().Load(CsvPacker::FromFile(*pack));
}

int64_t PassedMilliseconds() { return static_cast<int64_t>(Time::RealSeconds() * 1000); }

std::string FolderOf(int64_t player) { return fmt::format("players/{}", player); }

// Lives in Scratch, so the pauses are forgotten when the server restarts.
struct LatestDeeds
{
    std::map<std::pair<int64_t, std::string>, int64_t> times; // by player
};

/// The name of his folder is a player's id, so no two have the same.
std::vector<int64_t> SavedPlayers(const std::filesystem::path& root)
{
    std::vector<int64_t> ids;
    if (root.empty() || !std::filesystem::is_directory(root / "players")) return ids;
    for (const auto& entry : std::filesystem::directory_iterator(root / "players"))
    {
        const std::string name = entry.path().filename();
        const int64_t id = std::strtoll(name.c_str(), nullptr, 10);
        // Turning the number back into text catches what strtoll lets pass: "12abc" reads as 12
        // and "007" as 7, but neither equals its name again.
        if (id > 0 && id < Chronicle().lastId && std::to_string(id) == name)
            ids.push_back(id);
        else
            Log::Warning(entry.path().string() + " is left out: its name is no player's id");
    }
    return ids;
}
} // namespace

Player::Player(Realm& realm, int64_t id, std::string folder) : Keeper(realm, std::move(folder)), id(id), profile(*this)
{
    Guarded("server", [this] { profile->id = this->id; }); // or he is out of reach until it can be read
}

void Player::Tell(MessageRef message) { realm.Post(*this, message); }

Realm::Realm(std::string folder, Deliver deliver)
    : Keeper(*this, "world"), root(std::move(folder)), deliver(std::move(deliver))
{
}

void Realm::Open()
{
    if (isOpen) return;
    journal.Open();
    Guarded("server", LoadTables);
    // Seated before the first work, as AddPlayer and the founding below look at who is there.
    for (const int64_t id : SavedPlayers(root)) Seat(id); // all of them, or who is left out would begin anew
    isOpen = true;
    if (const Chronicle& known = std::as_const(*this).Get<Chronicle>(); Time::UnixMilliseconds() < known.latest)
    {
        // Its lead tells for how long it was down. Nobody is away for a year: then the clock was set meanwhile.
        constexpr int64_t year = 365 * kDay * 1000;
        // If the last note was 12:00 with a lead of 3 hours, the machine showed 9:00 then. At 9:10
        // now, 9:10 + 3:00 - 12:00 gives 10 minutes away, and the game goes on at 12:10.
        const int64_t away = Time::UnixMilliseconds() + known.ahead - known.latest;
        begun = known.latest + (away > 0 && away < year ? away : 0) - PassedMilliseconds();
    }
    KeepTime();
    const auto begin = [this]
    {
        RecoverAgenda(*this);
        if (Chronicle& known = Get<Chronicle>(); !std::exchange(known.isFounded, true))
        {
            // Or its file was lost. It gives fewer numbers than one a second, so the time is above them all.
            if (!players.empty()) known.lastId = Now();
            Raise(*this, Founded{});
        }
        // Apart, so that a rule that fails at the opening doesn't undo the founding.
        RaiseApart(*this, Opened{});
    };
    Guarded("server", [&] { Transact(begin); });
}

std::vector<Player*> Realm::Players() const
{
    std::vector<Player*> all;
    for (const auto& [id, player] : players)
        if (player->IsInReach()) all.push_back(player.get());
    return all;
}

std::vector<const Player*> Realm::OutOfReach() const
{
    std::vector<const Player*> all;
    for (const auto& [id, player] : players)
        if (!player->IsInReach()) all.push_back(player.get());
    return all;
}

Found<Player> Realm::Find(int64_t id) const
{
    const auto found = players.find(id);
    return found == players.end() ? nullptr : found->second.get();
}

Found<Player> Realm::FindInReach(int64_t id) const
{
    Player* player = Find(id);
    return player && player->IsInReach() ? player : nullptr;
}

// An exact match wins at once. Otherwise the folded name must fit just one player in reach: with
// two alike, nobody is found rather than the wrong one.
Found<Player> Realm::FindByName(std::string_view name) const
{
    if (name.empty()) return nullptr;
    const std::u16string folded = Folded(name);
    std::vector<Player*> alike;
    for (Player* player : Players())
    {
        const std::string& his = std::as_const(*player).profile->userName;
        if (his == name) return player;
        if (Folded(his) == folded) alike.push_back(player);
    }
    return alike.size() == 1 ? alike.front() : nullptr;
}

Player& Realm::Seat(int64_t id)
{
    auto player = std::make_unique<Player>(*this, id, FolderOf(id));
    return *(players[id] = std::move(player));
}

Player& Realm::AddPlayer(int64_t id)
{
    if (id == 0)
    {
        int64_t& last = Get<Chronicle>().lastPlayer;
        // The highest seated id counts too, in case the record lags behind the folders: with
        // 10,004 noted and 10,007 seated, the new id is 10,008. Where only the computer's lords
        // are seated, lastPlayer keeps it at 10,001 or above.
        id = last = std::max(last, players.empty() ? 0 : players.rbegin()->first) + 1;
    }
    // Seat would replace the player who has this id, and a failure later on would then erase him.
    if (players.contains(id)) throw std::logic_error(fmt::format("there is a player {} already", id));
    // Noted before he is seated, so that Transact also removes him when Created throws.
    added.push_back(id);
    Player& player = Seat(id);
    Raise(player, Created{});
    return player;
}

int64_t Realm::NewId() { return ++Get<Chronicle>().lastId; }

void RequirePause(const Player& player, const std::string& deed, int64_t seconds)
{
    int64_t& latest = player.realm.Scratch<LatestDeeds>().times[{player.id, deed}];
    // A refusal leaves the old time, so asking too early doesn't lengthen the wait. Somebody who
    // never did this has 0 and passes.
    Require(Now() - latest >= seconds, "稍候再点");
    latest = Now();
}

void Realm::Post(Player& to, MessageRef message)
{
    if (!to.IsOnline()) return;
    // During work a letter only waits, and is dropped if the work throws. Its packets are made at
    // once, so they show the message as it is now, and one that can't be packed fails the work.
    if (isWorking)
        (lettersGoAfter ? after : before).push_back({&to, ToPackets(message)});
    else
        deliver(to, ToPackets(message));
}

// Makes one piece for each rule, so that one failing doesn't stop the others. It keeps the
// player's id and not his address, because he may be gone when the piece is done.
void RaiseApart(Keeper& to, const std::type_info& type, std::string_view name, std::shared_ptr<const void> event)
{
    const int64_t player = to.AsPlayer() ? to.AsPlayer()->id : 0;
    EachRule(to, type,
             [&](const Rule& rule) { to.realm.apart.push_back({NowMilliseconds(), player, &rule, name, event}); });
}

void Realm::Do(const Piece& piece)
{
    Keeper* to = piece.player == 0 ? static_cast<Keeper*>(this) : Find(piece.player);
    const auto work = [&]
    {
        // The rule sees the time at which the event was raised, not the time at which its turn
        // comes.
        const Backdated backdated(piece.time);
        piece.rule->handle(*to, piece.event.get());
    };
    // A failed piece is tried again only when a player's file proved unreadable during it, which
    // wasn't known before. Any other failure ends it.
    const auto isDone = [&]
    {
        hasMissed = false;
        return Guarded(fmt::format("server: {} of {}", piece.name, piece.player), [&] { Transact(work); });
    };
    while (to && !isDone() && hasMissed) continue; // now without whom it had missed
}

void Realm::TellAll(MessageRef message)
{
    for (const auto& [id, player] : players) player->Tell(message);
}

void Realm::TellUnion(std::string_view unionName, MessageRef message)
{
    // An empty name reaches nobody, or it would match everybody whose profile has none.
    for (Player* player : Players())
        if (!unionName.empty() && std::as_const(*player).profile->unionName == unionName) player->Tell(message);
}

void Realm::TellNear(const std::vector<MapCell>& cells, MessageRef message)
{
    const auto isNear = [&](MapCell other)
    {
        // The larger of the two distances counts, so the area is a square: from (10, 10), the cell
        // (50, 30) is near and (51, 10) is not. The differences are taken in 64 bits so that far
        // coordinates can't overflow.
        const auto lies = [other](MapCell cell)
        { return std::max(std::abs(int64_t{other.x} - cell.x), std::abs(int64_t{other.y} - cell.y)) <= nearCells; };
        return std::ranges::any_of(cells, lies);
    };
    for (Player* player : Players())
        if (const Profile& his = *std::as_const(*player).profile;
            isNear({his.x, his.y}) || (player->looksAt && isNear(*player->looksAt)))
            player->Tell(message);
}

void Realm::Note(Keeper& keeper, Record& record)
{
    // `before` is also the mark that a record is in `used`: only the first use in a work copies
    // it, so the copy shows the state before the work began.
    if (!isWorking || record.before) return;
    record.before = record.type->copy(record.value.get());
    used.emplace_back(&keeper, &record);
}

void Realm::NoteReads(Reads& into, const std::function<void()>& work)
{
    // The pointer is empty, but its deleter still runs at the end of the scope, also after a
    // throw. It puts back the set of an outer question, so these calls can be nested.
    const std::shared_ptr<void> end(nullptr, [this, before = std::exchange(reads, &into)](void*) { reads = before; });
    work();
}

// Only answers during a work, before Transact has emptied `used`.
bool Realm::HasChanged(const Reads& read) const
{
    return std::ranges::any_of(used,
                               [&](const auto& one) { return read.contains(one.second) && one.second->HasChanged(); });
}

void Realm::Update()
{
    constexpr int64_t beatTime = 100;
    if (isOpen) KeepTime();
    KeepAppointments();
    if (!wantsBeat || std::abs(NowMilliseconds() - lastBeat) < beatTime) return;
    // Cleared before the rules run, so that one of them can ask for the next beat.
    wantsBeat = false;
    lastBeat = NowMilliseconds();
    Guarded("server: Beat", [this] { Transact([this] { RaiseApart(*this, Beat{}); }); });
}

/// The game's time follows the machine's calendar where that is set forward. Where it is set back, the time goes on:
/// else all that was arranged would come hours or days late, also on the players' devices, which follow it.
void Realm::KeepTime()
{
    constexpr int64_t minute = 60'000;
    const int64_t passed = PassedMilliseconds(), calendar = Time::UnixMilliseconds();
    // `begun` only rises here. With the calendar set back by an hour it stays, and `ahead` becomes
    // 3,600,000; with the calendar set forward past the game's time it rises, and `ahead` is 0.
    begun = std::max(begun, calendar - passed);
    ahead = begun + passed - calendar;
    const auto note = [this]
    {
        Get<Chronicle>().latest = NowMilliseconds();
        Get<Chronicle>().ahead = ahead;
    };
    const Chronicle& known = std::as_const(*this).Get<Chronicle>();
    // Noted about once a minute, or when the lead shifts by a minute, so that the world's record
    // isn't saved at each frame.
    if (NowMilliseconds() >= known.latest + minute || std::abs(ahead - known.ahead) >= minute)
        Guarded("server", [&] { Transact(note); });
}

void Realm::KeepAppointments()
{
    constexpr int mostAtOnce = 10'000; // work that makes itself due again at once must not hold up the frame for ever
    for (int i = 0; isOpen && i < mostAtOnce; ++i)
    {
        // Asked anew each time, since keeping one appointment may arrange or cancel others.
        const std::optional<Appointment> due = FirstDue(*this);
        if (!due) return;
        const bool isKept = Guarded("server: " + due->event, [&] { Transact([&] { Keep(*this, *due); }); });
        // The failure has undone everything, so the appointment is still due. Putting it off needs
        // a transaction of its own, or the loop would meet it again at once.
        if (!isKept) Transact([&] { PutOff(*this, *due); });
    }
}

void Realm::Do(const std::function<void()>& work, const std::function<void()>& reply)
{
    // Transact begins by clearing the lists of the work that goes on, so one can't run inside
    // another.
    if (isWorking) throw std::logic_error("the realm is at work already");
    Open();
    Update();
    Transact(work, reply);
}

std::string Realm::Unsaved() const
{
    std::string files;
    const auto look = [&](const Keeper& keeper)
    {
        for (const auto& [type, record] : keeper.records)
            if (type->Write(record.value.get()) != record.saved) files += keeper.FileOf(record) + '\n';
    };
    look(*this);
    for (const auto& [id, player] : players) look(*player);
    return files;
}

/// Asks the watchers of all that was used, and again until each has seen what the others changed. The profiles come
/// last, because those who watch other records count people and money in them.
void Realm::TellChanges()
{
    std::map<std::pair<const Record*, const Rule*>, std::shared_ptr<void>> seen; // as the rule has left it
    const auto tell = [&](Keeper& keeper, const Record& record, const Rule& rule)
    {
        // A rule is called for a record on its first look and then only when the record differs
        // from how that rule left it. If the work takes gold from 100 to 80, rule A is given 100;
        // if rule B then makes it 90, A is called again and given 80.
        const auto isStill = [&](const auto& copy) { return record.type->isSame(record.value.get(), copy.get()); };
        std::shared_ptr<void>& last = seen[{&record, &rule}];
        if (last && isStill(last)) return false;
        // ReplyFirst in one rule must not hold for the next.
        lettersGoAfter = false;
        rule.handle(keeper, (last ? last : record.before).get());
        last = isStill(record.before) ? record.before : record.type->copy(record.value.get());
        return true;
    };
    // Ends with a round in which no rule was called, so the watchers have to settle: two that keep
    // changing each other's result would go on for ever.
    for (bool isNew = true; isNew;)
    {
        isNew = false;
        for (const bool profiles : {false, true})
            for (size_t i = 0; i < used.size(); ++i)
                if (const auto [keeper, record] = used[i]; profiles == (record->type == &recordType<Profile>))
                    for (const Rule& rule : AllRules())
                        if (rule.watched == record->type && rule.IsFor(*keeper)) isNew |= tell(*keeper, *record, rule);
    }
}

void Realm::Transact(const std::function<void()>& work, const std::function<void()>& reply)
{
    isWorking = true;
    lettersGoAfter = false;
    before.clear();
    after.clear();
    added.clear();
    removed.clear();
    try
    {
        work();
        TellChanges();
        // Before `used` is emptied, as HasChanged compares against it.
        TellLasting(*this);
    }
    catch (...)
    {
        // Assigned into the object that is there, so its address stays valid for whoever holds it.
        for (const auto& [keeper, record] : std::exchange(used, {}))
            record->type->assign(record->value.get(), std::exchange(record->before, nullptr).get());
        // Only after the records are put back, since some in `used` may belong to these players.
        for (const int64_t id : added) players.erase(id);
        apart.clear();
        isWorking = false;
        throw;
    }
    // From here on Post delivers directly and Note enters nothing, so `reply` must not change
    // records: that would not be saved.
    isWorking = false;
    Journal::Changes changes;
    for (const auto& [keeper, record] : std::exchange(used, {}))
    {
        if (record->HasChanged()) keeper->Save(*record, changes);
        record->before = nullptr;
    }
    for (const int64_t id : removed)
    {
        // What was changed in a removed player's files is dropped, and his whole folder is entered
        // instead. The slash keeps "players/12/" from matching the files of player 123.
        std::erase_if(changes, [of = FolderOf(id) + '/'](const auto& file) { return file.first.starts_with(of); });
        changes[FolderOf(id)] = std::nullopt;
    }
    journal.Add(std::move(changes));
    for (const Letter& letter : before) deliver(*letter.to, letter.packets);
    if (reply) reply();
    for (const Letter& letter : after) deliver(*letter.to, letter.packets);
    // Not sooner, because the letters point to their players.
    for (const int64_t id : removed) players.erase(id);
    // Last, since each piece comes back into Transact, which clears the lists used above. The
    // pieces are taken out first, or the inner call would do them again.
    for (const Piece& piece : std::exchange(apart, {})) Do(piece);
}
} // namespace Server
