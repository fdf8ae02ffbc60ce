#include "common/DialogManager.h"
#include "common/ServerTime.h"
#include "config/DataManager.h"
#include "framework/PlayerManager.h"
#include "login/OwnLooks.h"
#include "login/ToldLists.h"
#include "net/dispatch/MessageManage.h"
#include "net/dispatch/MessageRow.h"
#include "protocol/F2C_account_login_id.h"
#include "protocol/F2C_BindingAccount.h"
#include "protocol/F2C_CreateArchive.h"
#include "protocol/F2C_CreateRole.h"
#include "protocol/F2C_NewAccounList.h"
#include "protocol/F2C_NewCreateAccoun.h"
#include "protocol/F2C_OpenCloudsArchive.h"
#include "protocol/F2C_PlayerUpLine.h"
#include "protocol/F2C_RenameName.h"
#include "protocol/F2C_RestoreBindingAccount.h"
#include "protocol/F2C_SettingPassword.h"
#include "protocol/F2C_UseCreateAccoun.h"
#include "protocol/G2C_ChangeRoleData.h"
#include "protocol/G2C_ChangeUserData.h"
#include "protocol/G2C_GetPlayerOnLineNumble.h"
#include "protocol/G2C_GetSaveData.h"
#include "protocol/G2C_LoginGate.h"
#include "protocol/G2C_ResetCsvDataManager.h"
#include "protocol/G2C_SaveData.h"
#include "protocol/G2C_SaveItemData.h"
#include "protocol/G2C_SendShowTips.h"
#include "protocol/G2C_UserEnterCity.h"
#include "protocol/G2C_UserLeaveCity.h"
#include "protocol/M2C_ActivationCode.h"
#include "protocol/R2C_Heartbeat.h"
#include "protocol/R2C_Login.h"
#include "records/FriendGifts.h"
#include "records/online/CityManage.h"
#include "records/online/OpenDeal.h"
#include "save/CloudStore.h"
#include "save/HotManage.h"
#include "save/Unanswered.h"

// Logging in, and the player's profile.

namespace
{
void OnRealm(MessageManage& connection, const R2C_Login& msg)
{
    connection.mServerEnum = ServerType::Gate;
    connection.loginKey = msg.key;
    connection.serverIPAndPort = msg.address;
    PlayerManager::SetNetTime(msg.currTime);
    connection.ConnectNetwork();
}

void OnGate(const G2C_LoginGate& msg)
{
    if (msg.id < 1) throw std::invalid_argument("nobody has logged in"); // his records would lie nowhere
    MessageManage::Instance().wasAtGate = true;
    CityManage& city = CityManage::Instance();
    city.miracleStates.clear(); // they may be another server's
    city.miracleTime = 0;
    OpenDeal::Instance() = {}; // it ended with the line
    UserData& user = city.mUserData;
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
    user.guajistarttime = msg.guajistarttime > 0 ? msg.guajistarttime : ZCommonFunction::GetNetworkTime();
    user.addguajitime = msg.addguajitime;
    user.guajitotaltime = msg.guajitatoltime;
    user.gold = msg.gold;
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
    ToldLists::Begin();
    Unanswered::Instance().OnLogin();
    HotManage::Instance().OfferDues();
}

/// Its error is no refusal: it says which server holds the line. Only one without is an event.
bool OnHeartbeat(MessageManage& connection, const R2C_Heartbeat& msg)
{
    DataManager::Instance().UpdateNetTime();
    connection.Heartbeat(static_cast<ServerGatewayType>(msg.error));
    if (connection.mGatewayEnum == ServerGatewayType::Gate) ToldLists::End();
    return msg.error == 0;
}

/// What the player may change is numbered.
void OnChange(const G2C_ChangeUserData& msg)
{
    UserData& user = CityManage::Instance().mUserData;
    switch (msg.state)
    {
    case 1:
        DialogManager::ShowTips("1294");
        [[fallthrough]];
    case 0:
        user.userName = msg.name;
        user.headicon = std::max(msg.icon, 1);
        break;
    case 2:
        if (const auto hero = CityManage::Instance().GetHeroble(msg.heroId)) hero->name = msg.heroName;
        break;
    case 3:
        user.isRiver = 1;
        DialogManager::ShowTips("1857");
        break;
    case 4:
        user.isUnlock = msg.unIndex;
        DialogManager::ShowTips("1857");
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
    if (msg.error != 0) return OwnLooks::TakeBack(msg.rpcId);
    OnChange(msg);
    return true;
}

void OnMoney(const G2C_ChangeRoleData& msg)
{
    UserData& user = CityManage::Instance().mUserData;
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

// clang-format off
const MessageTable kLoginMessages = {
    Row<R2C_Login>                ("登录", OnRealm),
    Row<G2C_LoginGate>            ("登录Gate", OnGate),
    Row<R2C_Heartbeat>            ("心跳", OnHeartbeat).Raises("HeartbeatEventKey").WhateverError(),
    Row<F2C_PlayerUpLine>         ("玩家上线"),
    Row<G2C_UserEnterCity>        ("自己进入主城"),
    Row<G2C_UserLeaveCity>        ("自己离开主城"),
    Row<G2C_SendShowTips>         ("弹出提示信息"),
    Row<G2C_GetPlayerOnLineNumble>("请求获得玩家在线数"),
    Row<G2C_ResetCsvDataManager>  ("重置表"),
    // The profile
    Row<F2C_CreateRole>           ("创建角色", OnRole),
    Row<G2C_ChangeUserData>       ("更改名字头像", OnChangeAnswered).Raises("ChangeHeadIconUIEvent").WhateverError(),
    Row<G2C_ChangeRoleData>       ("更改数据", OnMoney),
    Row<F2C_RenameName>           ("更改名字"),
    Row<M2C_ActivationCode>       ("获得礼包码奖励"),
    // Accounts
    Row<F2C_SettingPassword>      ("设置密码"),
    Row<F2C_account_login_id>     ("密码登录"),
    Row<F2C_BindingAccount>       ("绑定账号"),
    Row<F2C_RestoreBindingAccount>("还原绑定账号"),
    Row<F2C_NewAccounList>        ("新建账号列表"),
    Row<F2C_NewCreateAccoun>      ("新建账号"),
    Row<F2C_UseCreateAccoun>      ("使用账号"),
    // What is kept on the server
    Row<G2C_SaveItemData>         ("保存物品数据"),
    Row<G2C_SaveData>             ("保存数据"),
    Row<G2C_GetSaveData>          ("读取数据"),
    Row<F2C_CreateArchive>        ("云端存档"),
    Row<F2C_OpenCloudsArchive>    ("开通云端存档", OnArchives),
};
// clang-format on
} // namespace
