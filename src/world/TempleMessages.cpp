#include "common/DialogManager.h"
#include "framework/PlayerManager.h"
#include "net/dispatch/MessageRow.h"
#include "protocol/F2C_BishopDrive.h"
#include "protocol/F2C_BishopPropagate.h"
#include "protocol/F2C_BishopSlander.h"
#include "protocol/F2C_BuildTemple.h"
#include "protocol/F2C_ConsecrateTemple.h"
#include "protocol/F2C_DeclareWarMiracle.h"
#include "protocol/F2C_DeclareWarMiracleText.h"
#include "protocol/F2C_DestroyTemple.h"
#include "protocol/F2C_DismissalBishop.h"
#include "protocol/F2C_MassAttackMiracleHeros.h"
#include "protocol/F2C_MassDefenseMiracleHeros.h"
#include "protocol/F2C_MiracleInfo.h"
#include "protocol/F2C_MiracleStates.h"
#include "protocol/F2C_NationMiracleWarList.h"
#include "protocol/F2C_RecruitBishop.h"
#include "protocol/F2C_SettimgBishop.h"
#include "protocol/F2C_TempleDBInfo.h"
#include "protocol/F2C_UnionHaveMiracle.h"
#include "protocol/S2C_SLGMiracleBrackNation.h"
#include "protocol/W2C_InformBishopData.h"
#include "protocol/W2C_InformBishopDataList.h"
#include "protocol/W2C_InformTempleData.h"
#include "protocol/W2C_InformTempleDatas.h"
#include "records/online/CityManage.h"
#include "world/MarchType.h"
#include "world/Temples.h"
#include "world/WorldObjects.h"

// Temples, bishops and miracles.

namespace
{
void OnTemples(CityManage& city, const W2C_InformTempleDatas& msg)
{
    city.mTempleInfoList.Retell(msg.datas, Temples::SetTemple);
}

void OnTemple(const W2C_InformTempleData& msg)
{
    if (msg.data) Temples::SetTemple(*msg.data);
}

void OnBuilt(const F2C_BuildTemple&) { WorldObjects::SendInformWorldItems(); }
void OnDestroyed(const F2C_DestroyTemple&) { WorldObjects::SendInformWorldItems(); }

void OnBishops(CityManage& city, const W2C_InformBishopDataList& msg) { city.mBishopDBInfoList.Retell(msg.dataList); }

void OnBishop(CityManage& city, const W2C_InformBishopData& msg)
{
    if (msg.data) city.SetBishop(*msg.data);
}

void OnDismissed(CityManage& city, const F2C_DismissalBishop& msg) { city.RemoveBishop(msg.mid); }
void OnWithdrawn(const S2C_SLGMiracleBrackNation& msg)
{
    DialogManager::ShowTips(msg.type == kMiracle ? "1884" : "1885");
}

void OnMiracleStates(CityManage& city, const F2C_MiracleStates& msg) { city.miracleStates = msg.datas; }

// clang-format off
const MessageTable kTempleMessages = {
    Row<W2C_InformTempleDatas>      ("通知庙宇列表", OnTemples),
    Row<W2C_InformTempleData>       ("通知庙宇列表", OnTemple),
    Row<F2C_BuildTemple>            ("建造庙宇", OnBuilt).Tip("建造成功"),
    Row<F2C_DestroyTemple>          ("删除庙宇", OnDestroyed).Tip("摧毁成功"),
    Row<F2C_ConsecrateTemple>       ("供奉庙宇").Tip("供奉成功"),
    Row<F2C_TempleDBInfo>           ("庙宇信息"),

    Row<W2C_InformBishopDataList>   ("通知主教列表", OnBishops),
    Row<W2C_InformBishopData>       ("通知主教", OnBishop),
    Row<F2C_RecruitBishop>          ("请求招募主教").Raises(" UpdateRoleItemEvent"),
    Row<F2C_DismissalBishop>        ("解雇主教", OnDismissed),
    Row<F2C_SettimgBishop>          ("设置主教"),
    Row<F2C_BishopDrive>            ("驱赶").Tip("出发成功"),
    Row<F2C_BishopSlander>          ("诋毁").Tip("出发成功"),
    Row<F2C_BishopPropagate>        ("传播").Tip("出发成功"),

    Row<F2C_MiracleInfo>            ("请求奇迹信息"),
    Row<F2C_DeclareWarMiracleText>  ("请求宣战奇迹文字"),
    Row<F2C_DeclareWarMiracle>      ("请求宣战奇迹"),
    Row<F2C_NationMiracleWarList>   ("请求本国奇迹战列表"),
    Row<F2C_UnionHaveMiracle>       ("请求公会拥有奇迹"),
    Row<F2C_MassAttackMiracleHeros> ("请求集结攻击奇迹的英雄"),
    Row<F2C_MassDefenseMiracleHeros>("请求集结驻扎奇迹的英雄"),
    Row<F2C_MiracleStates>          ("请求奇迹状态", OnMiracleStates),
    Row<S2C_SLGMiracleBrackNation>  ("请求在奇迹回国", OnWithdrawn),
};
// clang-format on
} // namespace
