/*
 * Answers the requests about accounts and profiles. Login gives a device a key, and LoginGate
 * trades the key for the player, whom the visit then holds for later requests on that connection.
 * Functions that take a Player need that login; those that take a Visit look at its player
 * themselves where they need one. Failures are told through the reply's error, and paid services
 * go through Charge before they grant anything.
 */
#include "engine/time/Time.h"
#include "protocol/C2F_account_login_id.h"
#include "protocol/C2F_CreateRole.h"
#include "protocol/C2F_NewAccounList.h"
#include "protocol/C2F_NewCreateAccoun.h"
#include "protocol/C2F_OpenCloudsArchive.h"
#include "protocol/C2F_SettingPassword.h"
#include "protocol/C2F_UseCreateAccoun.h"
#include "protocol/C2G_ChangeUserData.h"
#include "protocol/C2G_LoginGate.h"
#include "protocol/C2R_Heartbeat.h"
#include "protocol/C2R_Login.h"
#include "protocol/F2C_account_login_id.h"
#include "protocol/F2C_CreateRole.h"
#include "protocol/F2C_NewAccounList.h"
#include "protocol/F2C_NewCreateAccoun.h"
#include "protocol/F2C_OpenCloudsArchive.h"
#include "protocol/F2C_SettingPassword.h"
#include "protocol/F2C_UseCreateAccoun.h"
#include "protocol/G2C_ChangeUserData.h"
#include "protocol/G2C_LoginGate.h"
#include "protocol/R2C_Heartbeat.h"
#include "protocol/R2C_Login.h"
#include "server/LocalServer.h"
#include "server/Password.h"

namespace
{
// The device name alone decides which player the key stands for, so an empty one is refused.
void Login(Visit& visit, const C2R_Login& request, R2C_Login& reply)
{
    if (request.device.empty())
    {
        reply.error = ErrorCode::ERR_AccountOrPasswordError;
        return;
    }
    reply.address = visit.server.Address().ToString();
    reply.key = visit.server.NewKey(visit.server.players.OfDevice(request.device));
    reply.currTime = Time::UnixMilliseconds();
}

void LoginGate(Visit& visit, const C2G_LoginGate& request, G2C_LoginGate& reply)
{
    // From here on the connection counts as logged in. If the key yields no player, one who was
    // there before is gone from the visit as well.
    visit.player = visit.server.TakeKey(request.key);
    // The profile is kept in the form of this reply, so it is handed over whole.
    if (visit.player)
        reply = visit.player->profile;
    else
        reply.error = ErrorCode::ERR_ConnectGateKeyError;
}

/// Its error says which server holds the line: 1 the realm, 2 the gate.
void Heartbeat(Visit& visit, const C2R_Heartbeat&, R2C_Heartbeat& reply) { reply.error = visit.player ? 2 : 1; }

// The name marks the role as made: Guest, for one, creates a role only if the gate's reply has an
// empty userName.
void CreateRole(Player& player, const C2F_CreateRole& request, F2C_CreateRole& reply)
{
    player.profile.userName = reply.userName = request.userName;
    player.profile.nationId = reply.nationId = request.nationId;
    player.profile.head = request.headindex;
    player.profile.cityName = request.cityName;
}

/// The reply carries the profile's values, whatever was changed.
void ChangeUserData(Player& player, const C2G_ChangeUserData& request, G2C_ChangeUserData& reply)
{
    G2C_LoginGate& profile = player.profile;
    reply.state = request.state;
    // The state chooses the one field to change. A state without a case changes nothing and still
    // gets the icon and name.
    switch (request.state)
    {
    case 0:
        profile.head = request.icon;
        break;
    case 1:
        profile.userName = request.name;
        break;
    case 3:
        profile.isRiver = 1;
        break;
    case 4:
        // Sets one bit and replies with the whole mask. The index is kept within 0 to 31: 3 sets
        // the bit worth 8, and 33 becomes 1 and sets the bit worth 2.
        reply.unIndex = profile.isUnlock |= 1 << (request.unIndex & 31);
        break;
    case 5:
        reply.unIndex = ++profile.warehouseIndex;
        break;
    case 6:
        reply.name = profile.cityName = request.name;
        // Going on would overwrite the city's name in the reply with the player's.
        return;
    }
    reply.icon = profile.head;
    reply.name = profile.userName;
}

/// The services of the account cost points.
template <class Reply>
bool Charge(Player& player, int32_t points, Reply& reply)
{
    // Exactly enough will do: 30 points pay for 30 and leave 0. With fewer, nothing is taken and
    // the reply has the error, so callers must grant the service only on true.
    if (player.profile.ava >= points)
    {
        player.profile.ava -= points;
        return true;
    }
    reply.error = ErrorCode::ERR_MyErrorCode;
    reply.message = "点数不足";
    return false;
}

void ListAccounts(Visit& visit, const C2F_NewAccounList&, F2C_NewAccounList& reply)
{
    // Without a login the list stays empty, and the reply is still a success.
    if (!visit.player) return;
    for (const Player* account : visit.server.players.AccountsOf(visit.player->device))
        reply.accounItemList.push_back({.uid = account->profile.id,
                                        .userName = account->profile.userName,
                                        .lv = account->profile.lv,
                                        .camp = account->profile.nationId,
                                        .era = account->profile.eraId});
}

void AddAccount(Visit& visit, const C2F_NewCreateAccoun&, F2C_NewCreateAccoun& reply)
{
    // The test for a player comes first, as Charge needs one. The account that is logged in pays,
    // and the new one belongs to the same device.
    if (visit.player && Charge(*visit.player, 30, reply)) visit.server.players.Add(visit.player->device);
}

// Switches among the accounts of one device; an id from another device gets the same error as an
// unknown one. The visit's own player isn't changed here.
void UseAccount(Visit& visit, const C2F_UseCreateAccoun& request, F2C_UseCreateAccoun& reply)
{
    Player* account = visit.server.players.Find(request.uid);
    if (account && visit.player && account->device == visit.player->device)
        visit.server.players.Use(*account);
    else
        reply.error = ErrorCode::ERR_AccountOrPasswordError;
}

void SetPassword(Visit& visit, const C2F_SettingPassword& request, F2C_SettingPassword&)
{
    if (!visit.player) return;
    // What Seal makes of the password is kept, and LoginById compares against it with Fits. Saved
    // at once.
    visit.player->password = Password::Seal(request.password);
    visit.server.players.Save();
}

/// From another device: it goes on as the account's own one.
void LoginById(Visit& visit, const C2F_account_login_id& request, F2C_account_login_id& reply)
{
    const Player* account = visit.server.players.Find(request.uid);
    // An empty password means that none was set, and such an account can't be entered by its id.
    // Unknown id, unset password and wrong password all get the same reply.
    if (account && !account->password.empty() && Password::Fits(request.password, account->password))
    {
        // Nobody is logged in yet: the client gets the device name, with which Login gives out a
        // key.
        reply.uid = account->profile.id;
        reply.device = account->device;
        return;
    }
    reply.error = ErrorCode::ERR_AccountOrPasswordError;
    reply.message = "账号或密码错误";
}

void OpenArchives(Player& player, const C2F_OpenCloudsArchive&, F2C_OpenCloudsArchive& reply)
{
    if (Charge(player, 30, reply)) player.profile.isarchive = true;
}

// Each function becomes an Answer through its constructor, which takes the request and reply types
// from the signature. A new function only has to be listed here.
const Answer answers[] = {Login,      LoginGate,  Heartbeat,   CreateRole, ChangeUserData, ListAccounts,
                          AddAccount, UseAccount, SetPassword, LoginById,  OpenArchives};
} // namespace

// The span points into the static array, so it stays valid while the program runs.
std::span<const Answer> AccountAnswers() { return answers; }
