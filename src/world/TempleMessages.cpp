/*
 * Brings the server's messages about temples, bishops and miracles into CityManage. The table at
 * the end ties each message to a handler, a tip, an event or a handler with a tip. Temples pass
 * through Temples::SetTemple, whether they come singly or as a list.
 */
#include "common/DialogManager.h"
#include "framework/PlayerManager.h"
#include "net/dispatch/MessageRow.h"
#include "protocol/F2C_BishopDrive.h"
#include "protocol/F2C_BishopPropagate.h"
#include "protocol/F2C_BishopSlander.h"
#include "protocol/F2C_BuildTemple.h"
#include "protocol/F2C_ConsecrateTemple.h"
#include "protocol/F2C_DestroyTemple.h"
#include "protocol/F2C_DismissalBishop.h"
#include "protocol/F2C_MiracleStates.h"
#include "protocol/F2C_RecruitBishop.h"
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
    // SetTemple goes along because the home temple also carries the player's civilization and
    // territory, which storing the list alone would leave outdated.
    city.mTempleInfoList.Retell(msg.datas, Temples::SetTemple);
}

void OnTemple(const W2C_InformTempleData& msg)
{
    // The message may come without a temple, and then nothing changes.
    if (msg.data) Temples::SetTemple(*msg.data);
}

// The answer's content isn't used for building or destroying; the map's items are asked for again
// instead.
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
    // Every type other than kMiracle gets the second text, so a new type would be announced like a
    // tower.
    DialogManager::ShowTips(msg.type == kMiracle ? "1884" : "1885");
}

// Replaces the former states as a whole; nothing is merged.
void OnMiracleStates(CityManage& city, const F2C_MiracleStates& msg) { city.miracleStates = msg.datas; }

// Rows without a handler change no record here and just show their tip or raise their event.
const MessageTable kTempleMessages = {
    Row<W2C_InformTempleDatas>(OnTemples),
    Row<W2C_InformTempleData>(OnTemple),
    Row<F2C_BuildTemple>(OnBuilt).Tip("建造成功"),
    Row<F2C_DestroyTemple>(OnDestroyed).Tip("摧毁成功"),
    Row<F2C_ConsecrateTemple>().Tip("供奉成功"),

    Row<W2C_InformBishopDataList>(OnBishops),
    Row<W2C_InformBishopData>(OnBishop),
    Row<F2C_RecruitBishop>().Raises(" UpdateRoleItemEvent"),
    Row<F2C_DismissalBishop>(OnDismissed),
    Row<F2C_BishopDrive>().Tip("出发成功"),
    Row<F2C_BishopSlander>().Tip("出发成功"),
    Row<F2C_BishopPropagate>().Tip("出发成功"),

    Row<F2C_MiracleStates>(OnMiracleStates),
    Row<S2C_SLGMiracleBrackNation>(OnWithdrawn),
};
} // namespace
