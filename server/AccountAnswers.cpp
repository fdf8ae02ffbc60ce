#include "engine/Time.h"
#include "protocol/C2F_CreateRole.h"
#include "protocol/C2G_ChangeUserData.h"
#include "protocol/C2G_LoginGate.h"
#include "protocol/C2R_Heartbeat.h"
#include "protocol/C2R_Login.h"
#include "protocol/F2C_CreateRole.h"
#include "protocol/G2C_ChangeUserData.h"
#include "protocol/G2C_LoginGate.h"
#include "protocol/R2C_Heartbeat.h"
#include "protocol/R2C_Login.h"
#include "server/LocalServer.h"

namespace
{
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
    visit.player = visit.server.TakeKey(request.key);
    if (visit.player)
        reply = visit.player->profile;
    else
        reply.error = ErrorCode::ERR_ConnectGateKeyError;
}

/// Its error says which server holds the line: 1 the realm, 2 the gate.
void Heartbeat(Visit& visit, const C2R_Heartbeat&, R2C_Heartbeat& reply) { reply.error = visit.player ? 2 : 1; }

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
        reply.unIndex = profile.isUnlock |= 1 << (request.unIndex & 31);
        break;
    case 5:
        reply.unIndex = ++profile.warehouseIndex;
        break;
    case 6:
        reply.name = profile.cityName = request.name;
        return;
    }
    reply.icon = profile.head;
    reply.name = profile.userName;
}

const Answer answers[] = {Login, LoginGate, Heartbeat, CreateRole, ChangeUserData};
} // namespace

std::span<const Answer> AccountAnswers() { return answers; }
