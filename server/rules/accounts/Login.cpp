#include "protocol/C2F_account_login_id.h"
#include "protocol/C2F_BindingAccount.h"
#include "protocol/C2F_NewAccounList.h"
#include "protocol/C2F_NewCreateAccoun.h"
#include "protocol/C2F_PlayerUpLine.h"
#include "protocol/C2F_RestoreBindingAccount.h"
#include "protocol/C2F_SettingPassword.h"
#include "protocol/C2F_UseCreateAccoun.h"
#include "protocol/C2G_LoginGate.h"
#include "protocol/C2R_Heartbeat.h"
#include "protocol/C2R_Login.h"
#include "protocol/F2C_account_login_id.h"
#include "protocol/F2C_BindingAccount.h"
#include "protocol/F2C_NewAccounList.h"
#include "protocol/F2C_NewCreateAccoun.h"
#include "protocol/F2C_PlayerUpLine.h"
#include "protocol/F2C_RestoreBindingAccount.h"
#include "protocol/F2C_SettingPassword.h"
#include "protocol/F2C_UseCreateAccoun.h"
#include "protocol/R2C_Heartbeat.h"
#include "protocol/R2C_Login.h"
#include "server/LocalServer.h"
#include "server/Rules.h"
#include "server/rules/accounts/Password.h"
#include "server/rules/shops/Points.h"

// Devices, their accounts, and the way to the gate.

namespace Server
{
namespace
{
struct Account
{
    std::string device;   // the identity that logs in
    bool isUsed = true;   // the one of the device's accounts that a login opens
    std::string password; // sealed; empty: can't be used from other devices
    std::string boundTo;  // the device that can bring it back

    MEMBERS(device, isUsed, password, boundTo)
};

std::vector<Player*> AccountsOf(Realm& realm, const std::string& device)
{
    std::vector<Player*> accounts = realm.Players();
    std::erase_if(accounts,
                  [&](const Player* other) { return other->IsComputer() || other->Get<Account>().device != device; });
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
    player.Get<Account>().device = device;
    Use(player);
    return player;
}

Player& PlayerOf(Realm& realm, const std::string& device)
{
    for (Player* account : AccountsOf(realm, device))
        if (account->Get<Account>().isUsed) return *account;
    return AddTo(realm, device);
}

void Login(Visit& visit, const C2R_Login& request, R2C_Login& reply)
{
    if (request.device.empty()) throw Refusal("", ErrorCode::ERR_AccountOrPasswordError);
    reply.address = visit.server.Address().ToString();
    reply.key = visit.server.NewKey(PlayerOf(visit.server.realm, request.device));
    reply.currTime = NowMilliseconds();
}

void LoginGate(Visit& visit, const C2G_LoginGate& request, G2C_LoginGate& reply)
{
    Player* player = visit.server.TakeKey(request.key);
    if (!player) throw Refusal("", ErrorCode::ERR_ConnectGateKeyError);
    Raise(*player, Asking{});
    visit.server.Admit(visit, *player);
    player->realm.ReplyFirst();
    Raise(*player, LoggedIn{});
    reply = *player->profile;
}

/// Its error says which server holds the line: 1 the realm, 2 the gate, 4 none any more.
void Heartbeat(Visit& visit, const C2R_Heartbeat&, R2C_Heartbeat& reply)
{
    reply.error = visit.isKickedOff ? 4 : visit.player ? 2 : 1;
}

void ListAccounts(Player& player, const C2F_NewAccounList&, F2C_NewAccounList& reply)
{
    for (const Player* account : AccountsOf(player.realm, player.Get<Account>().device))
        reply.accounItemList.push_back({.uid = account->id,
                                        .userName = account->profile->userName,
                                        .lv = account->profile->lv,
                                        .camp = account->profile->nationId,
                                        .era = account->profile->eraId});
}

void AddAccount(Player& player, const C2F_NewCreateAccoun&, F2C_NewCreateAccoun&)
{
    Charge(player, kCoupon, 30);
    AddTo(player.realm, player.Get<Account>().device);
}

void UseAccount(Player& player, const C2F_UseCreateAccoun& request, F2C_UseCreateAccoun&)
{
    Player* account = player.realm.Find(request.uid);
    if (!account || account->Get<Account>().device != player.Get<Account>().device)
        throw Refusal("", ErrorCode::ERR_AccountOrPasswordError);
    Use(*account);
}

void SetPassword(Player& player, const C2F_SettingPassword& request, F2C_SettingPassword&)
{
    player.Get<Account>().password = Password::Seal(request.password);
}

/// From another device: it goes on as the account's own one.
void LoginById(Visit& visit, const C2F_account_login_id& request, F2C_account_login_id& reply)
{
    Player* player = visit.server.realm.Find(request.uid);
    const Account account = player ? player->Get<Account>() : Account{};
    if (account.password.empty() || !Password::Fits(request.password, account.password))
        throw Refusal("账号或密码错误", ErrorCode::ERR_AccountOrPasswordError);
    reply.uid = player->id;
    reply.device = account.device;
}

/// The one that a device can bring back; it has only one.
Player* BoundTo(Realm& realm, const std::string& device)
{
    Require(!device.empty());
    for (Player* account : realm.Players())
        if (!account->IsComputer() && std::as_const(*account).Get<Account>().boundTo == device) return account;
    return nullptr;
}

void Bind(Player& player, const C2F_BindingAccount& request, F2C_BindingAccount&)
{
    if (Player* earlier = BoundTo(player.realm, request.device)) earlier->Get<Account>().boundTo.clear();
    ChargePoints(player, 30);
    player.Get<Account>().boundTo = request.device;
}

void RestoreBound(Player& player, const C2F_RestoreBindingAccount& request, F2C_RestoreBindingAccount&)
{
    Player& bound = Need(BoundTo(player.realm, request.device), "本机没有绑定账号");
    ChargePoints(player, 10);
    bound.Get<Account>().device = request.device;
    Use(bound);
}

void BeginGame(Player& player, const C2F_PlayerUpLine&, F2C_PlayerUpLine&) { Raise(player, GameBegun{}); }

const Rules kRules = {Bind,       RestoreBound, Login,       LoginGate, Heartbeat, ListAccounts,
                      AddAccount, UseAccount,   SetPassword, LoginById, BeginGame};
} // namespace
} // namespace Server
