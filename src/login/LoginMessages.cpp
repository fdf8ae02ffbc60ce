/*
 * Takes the server's answers about logging in and the profile, and writes them into CityManage's
 * mUserData. OnRealm sends the connection on to the gate; OnGate then checks that the lord fits
 * the open city, fills in the profile and starts what builds on it. Later messages overwrite
 * single parts of that profile. The table at the end ties each message type to its handler and to
 * the event it raises.
 */
#include "common/DialogManager.h"
#include "common/ServerTime.h"
#include "common/Texts.h"
#include "config/DataManager.h"
#include "engine/Guarded.h"
#include "framework/PlayerManager.h"
#include "login/OwnLooks.h"
#include "login/ToldLists.h"
#include "net/dispatch/MessageManage.h"
#include "net/dispatch/MessageRow.h"
#include "protocol/F2C_CreateRole.h"
#include "protocol/F2C_OpenCloudsArchive.h"
#include "protocol/G2C_ChangeRoleData.h"
#include "protocol/G2C_ChangeUserData.h"
#include "protocol/G2C_LoginGate.h"
#include "protocol/R2C_Heartbeat.h"
#include "protocol/R2C_Login.h"
#include "records/FriendGifts.h"
#include "records/online/CityManage.h"
#include "records/online/OpenDeal.h"
#include "save/archives/CityMark.h"
#include "save/archives/CloudStore.h"
#include "save/HotManage.h"
#include "save/Unanswered.h"

// Logging in, and the player's profile.

namespace
{
void OnRealm(MessageManage& connection, const R2C_Login& msg)
{
    // The kind of server, the key and the address are in place before ConnectNetwork opens the
    // next connection.
    connection.mServerEnum = ServerType::Gate;
    connection.loginKey = msg.key;
    connection.serverIPAndPort = msg.address;
    PlayerManager::SetNetTime(msg.currTime);
    connection.ConnectNetwork();
}

/// False when he can't go on.
bool OnGate(const G2C_LoginGate& msg)
{
    if (msg.id < 1) throw std::invalid_argument("nobody has logged in"); // his records would lie nowhere
    // Read before the profile is filled in below, which replaces the uid.
    const int64_t before = CityManage::Instance().mUserData.uid;
    // True when the line was lost and found again in the same run: the gate was reached before and
    // a lord is loaded. His city is then left as it stands instead of being opened again.
    const bool isOpen = MessageManage::Instance().wasAtGate && before != UserData{}.uid;
    if (!isOpen) Guarded("the lord's city", [&] { CityMark::Open(msg.id, msg.mark); });
    // With lord 7 loaded, an answer for lord 9 ends here, before anything of the profile is
    // overwritten. On a first login only the mark can object.
    if ((isOpen && before != msg.id) || CityMark::IsAnothers(msg.id, msg.mark))
    {
        // His account may have been brought back elsewhere. The city that he sees isn't the other lord's.
        MessageManage::Instance().ForgetServer();
        PlayerManager::Send("KickOffEvent",
                            {ZCommonFunction::TranslationString("服务器上这台设备的城主已经换了，请重新启动游戏。")});
        return false;
    }
    MessageManage::Instance().wasAtGate = true;
    CityManage& city = CityManage::Instance();
    city.miracleStates.clear(); // they may be another server's
    city.miracleTime = 0;
    OpenDeal::Instance() = {}; // it ended with the line
    UserData& user = city.mUserData;
    // The exchange stores the new uid and yields the old one, so the same lord coming back keeps
    // his untold gifts.
    if (std::exchange(user.uid, msg.id) != msg.id) Gifts::Untold().clear(); // they were another lord's
    user.userName = msg.userName;
    user.sex = msg.sex;
    user.headicon = std::max(msg.head, 1); // he may have chosen none
    user.mEGM = static_cast<EGM>(msg.eGM);
    user.NoAd = msg.noAd;
    user.ava = msg.ava;
    user.libertybuild = msg.libertybuild;
    user.unionName = msg.unionName;
    user.maxBag = msg.bagNum;
    user.nationId = msg.nationId;
    user.crystal = msg.crystal;
    user.isMonth = msg.isMonth;
    user.lv = msg.lv;
    user.isRiver = msg.isRiver;
    user.isUnlock = msg.isUnlock;
    user.warehouseIndex = msg.warehouseIndex;
    // A start time of 0 or less counts as none, and the time then runs from this login.
    user.guajistarttime = msg.guajistarttime > 0 ? msg.guajistarttime : ZCommonFunction::GetNetworkTime();
    user.addguajitime = msg.addguajitime;
    user.guajitotaltime = msg.guajitatoltime;
    user.gold = msg.gold;
    // Both coordinates have to be set: an answer of (12, 0) leaves the former place untouched.
    if (msg.x != 0 && msg.y != 0)
    {
        user.x = msg.x;
        user.y = msg.y;
    }
    user.IsHaoHaMonth = msg.isHaoHaMonth;
    user.eraId = msg.eraId == 0 ? 1 : msg.eraId;
    user.reputation = msg.reputation;
    user.civilization = msg.civilization;
    user.maxPeople = msg.maxPeople;
    user.maxCardBagNum = msg.maxCardBagNum;
    user.cityName = msg.cityName;
    user.Iszybj = msg.iszybj;
    user.Isjzzd = msg.isjzzd;
    user.Isdtkd = msg.isdtkd;
    user.Isyzzd = msg.isyzzd;
    user.Isaddgold = msg.isaddgold;
    user.Ismyzd = msg.ismyzd;
    user.Isnh = msg.isnh;
    user.Isnr = msg.isnr;
    user.IsCloudsArchive = msg.isarchive;
    user.pay = msg.pay;
    FolderStore::world = msg.gameTime;
    // These calls come last, when the uid and the profile are already the new ones. OnHeartbeat
    // ends what Begin starts here.
    ToldLists::Begin();
    Unanswered::Instance().OnLogin();
    HotManage::Instance().OfferDues();
    return true;
}

/// Its error is no refusal: it says which server holds the line. Only one without is an event.
bool OnHeartbeat(MessageManage& connection, const R2C_Heartbeat& msg)
{
    DataManager::Instance().UpdateNetTime();
    // The error field carries a ServerGatewayType, which is why the row below accepts whatever
    // error arrives.
    connection.Heartbeat(static_cast<ServerGatewayType>(msg.error));
    if (connection.mGatewayEnum == ServerGatewayType::Gate) ToldLists::End();
    return msg.error == 0;
}

/// What the player may change is numbered.
void OnChange(const G2C_ChangeUserData& msg)
{
    UserData& user = CityManage::Instance().mUserData;
    const auto tellUnlocked = [&]
    {
        if (msg.rpcId != 0) DialogManager::ShowTips("1857"); // the shop says so itself
    };
    // The state picks the fields that count; a number outside 0 to 6 changes nothing.
    switch (msg.state)
    {
    case 1:
        DialogManager::ShowTips("1294");
        // State 1 is state 0 with a tip. Both write name and portrait together, so the answer has
        // to carry both even if only one has changed.
        [[fallthrough]];
    case 0:
        user.userName = msg.name;
        user.headicon = std::max(msg.icon, 1);
        break;
    case 2:
        // A hero that the city doesn't have is passed over without a tip.
        if (const auto hero = CityManage::Instance().GetHeroble(msg.heroId)) hero->name = msg.heroName;
        break;
    case 3:
        user.isRiver = 1;
        tellUnlocked();
        break;
    case 4:
        // unIndex has two meanings: what is unlocked in state 4, and the warehouse's index in
        // state 5.
        user.isUnlock = msg.unIndex;
        tellUnlocked();
        break;
    case 5:
        user.warehouseIndex = msg.unIndex;
        DialogManager::ShowTips("1296");
        break;
    case 6:
        user.cityName = msg.name;
        DialogManager::ShowTips("1858");
        break;
    }
}

bool OnChangeAnswered(const G2C_ChangeUserData& msg)
{
    // A refused change is never applied. The result tells whether OwnLooks put an old value back,
    // so a refusal of some other request counts as not handled.
    if (msg.error != 0) return OwnLooks::TakeBack(msg.rpcId);
    OnChange(msg);
    return true;
}

void OnMoney(const G2C_ChangeRoleData& msg)
{
    UserData& user = CityManage::Instance().mUserData;
    // These are new totals, not differences, so an answer that arrives twice does no harm to the
    // sums.
    user.ava = msg.ava;
    user.crystal = msg.crystal;
    user.lv = msg.lv;
    user.gold = msg.gold;
}

void OnRole(const F2C_CreateRole& msg)
{
    UserData& user = CityManage::Instance().mUserData;
    user.nationId = msg.nationId;
    user.userName = msg.userName;
}

void OnArchives(const F2C_OpenCloudsArchive&) { CityManage::Instance().mUserData.IsCloudsArchive = true; }

const MessageTable kLoginMessages = {
    Row<R2C_Login>(OnRealm),
    Row<G2C_LoginGate>(OnGate),
    Row<R2C_Heartbeat>(OnHeartbeat).Raises("HeartbeatEventKey").WhateverError(),
    // The profile
    Row<F2C_CreateRole>(OnRole),
    Row<G2C_ChangeUserData>(OnChangeAnswered).Raises("ChangeHeadIconUIEvent").WhateverError(),
    Row<G2C_ChangeRoleData>(OnMoney),
    // What is kept on the server
    Row<F2C_OpenCloudsArchive>(OnArchives),
};
} // namespace
