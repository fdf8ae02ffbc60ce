#include "engine/Guarded.h"
#include "net/LoginVersion.h"
#include "protocol/C2F_BindingAccount.h"
#include "protocol/C2F_NewAccounList.h"
#include "protocol/C2F_NewCreateAccoun.h"
#include "protocol/C2F_PlayerUpLine.h"
#include "protocol/C2F_RestoreBindingAccount.h"
#include "protocol/C2F_UseCreateAccoun.h"
#include "protocol/C2G_LoginGate.h"
#include "protocol/C2R_Heartbeat.h"
#include "protocol/C2R_Login.h"
#include "server/LocalServer.h"
#include "server/rules/accounts/Accounts.h"
#include "server/rules/accounts/Dealings.h"
#include "server/rules/accounts/Password.h"
#include "server/rules/shops/Points.h"

#include <random>

// Devices, their accounts, and the way to the gate.

namespace Server
{
namespace
{
const std::string digestMark = "sha256:";
/// Files of earlier versions hold the identity itself.
std::string AsDigest(const std::string& kept)
{
    return kept.empty() || kept.find(digestMark) != kept.npos ? kept : DigestOf(kept);
}
void HideIdentities(Player& player)
{
    Account& his = player.Get<Account>();
    for (std::string* kept : {&his.device, &his.boundTo, &his.openedBy, &player.profile->device})
        *kept = AsDigest(*kept);
}

/// Of the last hour, by their addresses.
struct Newcomers
{
    struct Arrival
    {
        int64_t player, time;
    };
    std::map<uint32_t, std::vector<Arrival>> from;
};

std::vector<Player*> AccountsOf(const Realm& realm, const std::string& device)
{
    std::vector<Player*> accounts = realm.Players();
    std::erase_if(accounts, [&](const Player* other)
                  { return other->IsComputer() || AsDigest(other->Get<Account>().device) != device; });
    return accounts;
}

void Use(Player& account)
{
    for (Player* other : AccountsOf(account.realm, account.Get<Account>().device))
        other->Get<Account>().isUsed = other == &account;
}

Player& AddTo(Realm& realm, const std::string& device)
{
    Player& player = realm.AddPlayer();
    player.Get<Account>() = {.device = device, .isUsed = false};
    player.profile->device = device;
    return player;
}

/// A crowd of them would fill the world. Those who have gone again without a lord don't count.
void RequireFewNewcomers(const Realm& realm, std::vector<Newcomers::Arrival>& latest)
{
    constexpr size_t mostInAnHour = 10;
    std::erase_if(latest, [&](const auto& one) { return one.time <= Now() - 3600 || !realm.Find(one.player); });
    Require(latest.size() < mostInAnHour, "从你的网络来的新玩家太多了，请过一小时再来。");
}

/// He can't be opened now, and may have that device: his account or his profile would tell.
bool MayBeAt(const Player& lost, const std::string& device)
{
    std::string known;
    Guarded("accounts", [&] { known = lost.Get<Account>().device; });
    if (known.empty()) Guarded("accounts", [&] { known = lost.profile->device; });
    return known.empty() || AsDigest(known) == device;
}

Player& PlayerOf(Visit& visit, const std::string& device)
{
    Realm& realm = visit.server.realm;
    for (Player* player : realm.Players())
        if (FindIn(std::as_const(*player).Get<Account>().guests, &GuestKey::key, device)) return *player;
    for (Player* account : AccountsOf(realm, device))
        if (account->Get<Account>().isUsed) return *account;
    for (const Player* lost : realm.OutOfReach()) // or he would begin anew
        Require(lost->IsComputer() || !MayBeAt(*lost, device), "暂时有玩家的档案无法读取，可能是你的。请稍后再来。");
    // The one that was used has been brought back to another device.
    if (const auto others = AccountsOf(realm, device); !others.empty()) return *others.front();
    visit.isKickedOff = device.starts_with(keyMark);
    if (visit.isKickedOff) throw Refusal("", ErrorCode::ERR_ConnectGateKeyError);
    auto* arrivals = visit.address ? &realm.Scratch<Newcomers>().from[*visit.address] : nullptr;
    if (arrivals) RequireFewNewcomers(realm, *arrivals);
    Player& player = AddTo(realm, device);
    player.Get<Account>().isUsed = player.Get<Account>().isPassing = true;
    if (arrivals) arrivals->push_back({player.id, Now()});
    return player;
}

/// A file that is damaged begins anew, and must not cost anybody his city.
void FindDevices(Realm& realm, const Opened&)
{
    for (Player* player : realm.Players()) Guarded("accounts", [&] { HideIdentities(*player); });
    for (Player* player : realm.Players())
    {
        const std::string device = std::as_const(*player).profile->device;
        if (device.empty() || !std::as_const(*player).Get<Account>().device.empty()) continue;
        const bool isUsed = std::ranges::none_of(AccountsOf(realm, device),
                                                 [](const Player* other) { return other->Get<Account>().isUsed; });
        player->Get<Account>() = {.device = device, .isUsed = isUsed};
    }
}

void StayAsLord(Player& player, const Rename& rename)
{
    if (rename.kind == Renamed::Lord) player.Get<Account>().isPassing = false;
}

struct NewcomerHasGone
{
    MEMBERS()
};

/// His line may have been cut, and comes back.
void AwaitNewcomer(Player& player, const LoggedOut&)
{
    constexpr double patience = 60; // seconds
    if (player.Get<Account>().isPassing) ScheduleIn(player, patience, NewcomerHasGone{});
}

void LeaveNothing(Player& player, const NewcomerHasGone&)
{
    if (!player.IsOnline() && player.Get<Account>().isPassing) player.realm.RemovePlayer(player);
}

/// Also those who were there when the server ended.
void AwaitNewcomers(Realm& realm, const Opened&)
{
    for (Player* player : realm.Players())
        if (!player->IsComputer() && std::as_const(*player).Get<Account>().isPassing) AwaitNewcomer(*player, {});
}

/// The one that a device can bring back; it has only one.
Player* BoundTo(Realm& realm, const std::string& device)
{
    Require(!device.empty());
    const std::string digest = DigestOf(device);
    for (Player* account : realm.Players())
        if (!account->IsComputer() && std::as_const(*account).Get<Account>().boundTo == digest) return account;
    return nullptr;
}

/// Who has played under a name that others can write logs in by a better one from now on.
std::string Renew(Realm& realm, const C2R_Login& request)
{
    if (request.renewed.empty()) return DigestOf(request.device);
    const std::string renewed = DigestOf(request.renewed);
    for (Player* player : AccountsOf(realm, DigestOf(request.device)))
        player->profile->device = player->Get<Account>().device = renewed;
    if (Player* bound = BoundTo(realm, request.device)) bound->Get<Account>().boundTo = renewed;
    return renewed;
}

void Login(Visit& visit, const C2R_Login& request, R2C_Login& reply)
{
    constexpr size_t mostBytes = 200;
    // In both languages: an older copy doesn't know the text.
    Require(request.version >= loginVersion, "请更新游戏 Please update the game");
    if (request.device.empty() || std::max(request.device.size(), request.renewed.size()) > mostBytes)
        throw Refusal("", ErrorCode::ERR_AccountOrPasswordError);
    reply.address = visit.server.Address().ToString();
    reply.key =
        visit.server.NewKey({Renew(visit.server.realm, request), DigestOf(request.localDevice), request.rpcId < 0});
    reply.currTime = NowMilliseconds();
}

void LoginGate(Visit& visit, const C2G_LoginGate& request, G2C_LoginGate& reply)
{
    const std::optional<LocalServer::Pass> pass = visit.server.TakeKey(request.key);
    if (!pass) throw Refusal("", ErrorCode::ERR_ConnectGateKeyError);
    Player& player = PlayerOf(visit, pass->device);
    HideIdentities(player); // his files may have been out of reach until now
    // A device that wakes up doesn't throw out the one where he plays now.
    visit.isKickedOff = pass->isRepeated && visit.server.IsElsewhere(player, pass->localDevice);
    if (visit.isKickedOff) throw Refusal("", ErrorCode::ERR_ConnectGateKeyError);
    visit.localDevice = pass->localDevice;
    Raise(player, Asking{C2G_LoginGate::Type});
    Account& account = player.Get<Account>();
    account.openedBy = pass->device;
    player.profile->device = account.device;
    visit.server.Admit(visit, player);
    player.realm.ReplyFirst();
    RaiseApart(player, LoggedIn{pass->isRepeated});
    reply = *player.profile;
    reply.mark = MarkOf(player);
}

/// Its error says which server holds the line: 1 the realm, 2 the gate, 4 none any more.
void Heartbeat(Visit& visit, const C2R_Heartbeat&, R2C_Heartbeat& reply)
{
    reply.error = visit.isKickedOff ? 4 : visit.player ? 2 : 1;
}

/// A password opens one lord, and only his own device the others: he may have lent him to somebody.
bool IsAtHome(const Player& player)
{
    const Account& own = player.Get<Account>();
    return own.openedBy == own.device;
}

void ListAccounts(Player& player, const C2F_NewAccounList&, F2C_NewAccounList& reply)
{
    for (const Player* account : AccountsOf(player.realm, player.Get<Account>().device))
        if (account == &player || IsAtHome(player))
            reply.accounItemList.push_back({.uid = account->id,
                                            .userName = account->profile->userName,
                                            .lv = account->profile->lv,
                                            .camp = account->profile->nationId,
                                            .era = account->profile->eraId});
}

void AddAccount(Player& player, const C2F_NewCreateAccoun&, F2C_NewCreateAccoun&)
{
    constexpr size_t mostOfADevice = 3; // as many as its list shows
    Require(IsAtHome(player), "只能在这位城主自己的设备上新建账号。");
    const std::string device = player.Get<Account>().device;
    Require(AccountsOf(player.realm, device).size() < mostOfADevice, "1955");
    Charge(player, kCoupon, 30);
    Use(AddTo(player.realm, device));
}

void UseAccount(Player& player, const C2F_UseCreateAccoun& request, F2C_UseCreateAccoun&)
{
    Player* account = player.realm.Find(request.uid);
    if (!account || account->Get<Account>().device != player.Get<Account>().device || !IsAtHome(player))
        throw Refusal("", ErrorCode::ERR_AccountOrPasswordError);
    Use(*account);
}

void Bind(Player& player, const C2F_BindingAccount& request, F2C_BindingAccount&)
{
    if (Player* earlier = BoundTo(player.realm, request.device)) earlier->Get<Account>().boundTo.clear();
    ChargePointsOrShells(player, 30);
    player.Get<Account>().boundTo = DigestOf(request.device);
}

void RestoreBound(Player& player, const C2F_RestoreBindingAccount& request, F2C_RestoreBindingAccount&)
{
    Player& bound = Need(BoundTo(player.realm, request.device), "本机没有绑定账号");
    ChargePointsOrShells(player, 10);
    bound.Get<Account>().device = DigestOf(request.device);
    Use(bound);
}

void BeginGame(Player& player, const C2F_PlayerUpLine&, F2C_PlayerUpLine&) { RaiseApart(player, GameBegun{}); }

const Rules kRules = {Bind,       RestoreBound, Login,      LoginGate,     Heartbeat,    ListAccounts,   AddAccount,
                      UseAccount, BeginGame,    StayAsLord, AwaitNewcomer, LeaveNothing, AwaitNewcomers, FindDevices};
} // namespace

std::string DigestOf(const std::string& identity)
{
    return (identity.starts_with(keyMark) ? keyMark : "") + digestMark + Password::Digest(identity);
}

/// His profile has it, too, as either file may be damaged. Earlier versions of the game know the city by the account of
/// its dealings.
int64_t MarkOf(Player& player)
{
    std::random_device random;
    const int64_t fresh = std::uniform_int_distribution<int64_t>(1)(random);
    int64_t& mark = player.Get<Account>().mark;
    for (const int64_t known : {player.profile->cityMark, AccountOfDealings(player), fresh})
        if (mark == 0) mark = known;
    return player.profile->cityMark = mark;
}
} // namespace Server
