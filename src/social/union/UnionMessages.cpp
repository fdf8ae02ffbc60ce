/*
 * Keeps the player's union in CityManage in step with the server: mUnion is its record, mMember
 * its list of members, and mUserData holds its name and the player's position. Both records may be
 * empty, so handlers that change a part test for them first and drop the news if there is nothing
 * to change. Entering and leaving both go through ForgetUnion, so nothing of a former union is
 * left. Figures kept in both records are changed together.
 */
#include "common/DialogManager.h"
#include "common/Texts.h"
#include "framework/PlayerManager.h"
#include "framework/window/SceneManager.h"
#include "net/dispatch/MessageRow.h"
#include "protocol/F2C_AmendUnionNotice.h"
#include "protocol/F2C_ApplyUnionMembers.h"
#include "protocol/F2C_ApplyUnionMemberState.h"
#include "protocol/F2C_CreateUnion.h"
#include "protocol/F2C_DiangNumDeal.h"
#include "protocol/F2C_DissolveUnion.h"
#include "protocol/F2C_GetFeifTask.h"
#include "protocol/F2C_InformDissolveUnion.h"
#include "protocol/F2C_InfRemoveUnionMember.h"
#include "protocol/F2C_PlayerAddUnion.h"
#include "protocol/F2C_QuatUnion.h"
#include "protocol/F2C_RemoveUnionMember.h"
#include "protocol/F2C_SettingOfficialPost.h"
#include "protocol/F2C_UnionAddEio.h"
#include "protocol/F2C_UnionData.h"
#include "protocol/F2C_UnionInfo.h"
#include "protocol/F2C_UnionMember.h"
#include "protocol/F2C_UnionRankingList.h"
#include "protocol/U2C_BuyUnionShopItems.h"
#include "protocol/UnionMember.h"
#include "records/online/CityManage.h"

// The player's union: its record, its members, its shop and its technologies.

namespace
{
// The record is stored first, whoever caused the message. With an rpcId of 0 it answers no request
// of this player, so listeners are told through F2C_UnionData and no window opens. An answer to
// his own request brings up the hub.
bool OnUnionInfo(CityManage& city, const F2C_UnionInfo& msg)
{
    constexpr const char* hub = "UIPanel/QPH/UnionPanel";
    city.mUnion = msg;
    if (msg.rpcId == 0)
    {
        PlayerManager::Send("F2C_UnionData");
        return false; // somebody else has changed it
    }
    // An open hub only draws itself again, and what lies over it stays.
    if (!SceneManager::Instance().GetActiveWindos(hub)) SceneManager::Instance().ShowWindos(hub);
    return true;
}

// The name, the record and the members go together; the player's position stays.
void ForgetUnion(CityManage& city)
{
    city.mUserData.unionName.clear();
    city.mUnion.reset();
    city.mMember.reset();
}

// Serves leaving the union and dissolving it oneself. Nothing is read from the reply, as its
// arrival is enough.
template <class Message>
void OnOutOfUnion(CityManage& city, const Message&)
{
    ForgetUnion(city);
}

/// He may be on its land, and is led home.
void OnDissolved(CityManage& city, const F2C_InformDissolveUnion&)
{
    ForgetUnion(city);
    DialogManager::TellLater("1861");
}
void OnExpelled(CityManage& city, const F2C_InfRemoveUnionMember&)
{
    ForgetUnion(city);
    DialogManager::TellLater("1863");
}

// Forgetting comes first, as it would clear the new name. Afterwards the record and the members
// are empty until their own messages bring them. The position is set too, because the player is
// given a new place with the union.
void EnterUnion(CityManage& city, const std::string& name, int32_t x, int32_t y)
{
    ForgetUnion(city);
    city.mUserData.unionName = name;
    city.mUserData.x = x;
    city.mUserData.y = y;
}
void OnFounded(CityManage& city, const F2C_CreateUnion& msg) { EnterUnion(city, msg.name, msg.x, msg.y); }
void OnAdmitted(CityManage& city, const F2C_PlayerAddUnion& msg)
{
    EnterUnion(city, msg.unionName, msg.x, msg.y);
    DialogManager::TellLater("1859");
}

// Only the mark for applicants is taken over; the members aren't touched here.
void OnApplicantAnswered(CityManage& city, const F2C_ApplyUnionMemberState& msg)
{
    if (city.mUnion) city.mUnion->isAppleMember = msg.isAppleMember;
}

/// The union's own record counts them too, and is told less often.
void CountMembers(CityManage& city)
{
    // Both are needed: the list to count and the record to write to. If either is absent the old
    // figures stay.
    if (!city.mUnion || !city.mMember) return;
    const auto& members = city.mMember->members;
    city.mUnion->tolatPeople = static_cast<int32_t>(members.size());
    // An onLine of 0 counts as being online. Members with 0, 0 and 35 give a tolatPeople of 3 and
    // an onLingPeople of 2.
    city.mUnion->onLingPeople = static_cast<int32_t>(std::ranges::count(members, 0, &ZModel::UnionMember::onLine));
}

// The list is replaced whole, and the record's counts follow from it at once.
void OnMembers(CityManage& city, const F2C_UnionMember& msg)
{
    city.mMember = msg;
    CountMembers(city);
}

// Takes the member out by his uid and counts again. If the list was never fetched, nothing is
// removed and the count is left alone.
void OnMemberExpelled(CityManage& city, const F2C_RemoveUnionMember& msg)
{
    if (city.mMember) std::erase_if(city.mMember->members, [&](const auto& one) { return one.uid == msg.memId; });
    CountMembers(city);
}

// An officer's post is kept only in the list of members, so without the list, or for a uid that
// isn't in it, there is nothing to change.
void OnOffice(CityManage& city, const F2C_SettingOfficialPost& msg)
{
    if (!city.mMember) return;
    const auto member = std::ranges::find(city.mMember->members, msg.uid, &ZModel::UnionMember::uid);
    if (member != city.mMember->members.end()) member->officer = msg.officer;
}

// Type 0 is the notice for members and type 1 the one for recruiting; any other type changes
// neither.
void OnNotice(CityManage& city, const F2C_AmendUnionNotice& msg)
{
    if (city.mUnion && msg.type == 0) city.mUnion->notice = msg.str;
    if (city.mUnion && msg.type == 1) city.mUnion->recruitNotice = msg.str;
}

// The values are new totals that replace the old ones, and ore is what the record calls gold.
void OnFunds(CityManage& city, const F2C_UnionData& msg)
{
    if (!city.mUnion) return;
    city.mUnion->gold = msg.ore;
    city.mUnion->ownContribution = msg.ownContribution;
    city.mUnion->ownMoney = msg.ownMemey;
}

/// What the union and he himself have after a gift, or after a task whose reward they share.
template <class Reply>
void OnTotals(CityManage& city, const Reply& msg)
{
    if (!city.mUnion) return;
    city.mUnion->exp = msg.exp;
    city.mUnion->contribution = msg.contribution;
    city.mUnion->ownMoney = msg.momey;
    city.mUnion->ownContribution = msg.gengXianVal;
    // The player's own contribution stands in the list of members as well, and would differ from
    // the record if only one were set.
    if (!city.mMember) return;
    for (ZModel::UnionMember& member : city.mMember->members)
        if (member.uid == city.mUserData.uid) member.contribution = msg.gengXianVal;
}
// The num in the reply is the union's whole stock after the gift, not the amount given. It is set
// apart from OnTotals, which doesn't touch gold.
void OnDonated(CityManage& city, const F2C_UnionAddEio& msg)
{
    if (city.mUnion) city.mUnion->gold = msg.num;
    OnTotals(city, msg);
    // A maxGold of 0 or less gives no warning. With a maxGold of 5000, a stock of 4999 passes
    // silently and 5000 shows the tip.
    if (city.mUnion && city.mUnion->maxGold > 0 && msg.num >= city.mUnion->maxGold)
        DialogManager::ShowTips(
            ZCommonFunction::TranslationString("公会仓库已满：{0}矿石。再多捐的存不下。", {city.mUnion->maxGold}));
}

// The num is the money left after buying, so it replaces the old sum rather than being taken from
// it.
void OnBought(CityManage& city, const U2C_BuyUnionShopItems& msg)
{
    if (city.mUnion) city.mUnion->ownMoney = msg.num;
}

void OnPoints(CityManage& city, const F2C_DiangNumDeal& msg)
{
    if (city.mUnion) city.mUnion->diangNun = msg.num;
}

// OnOutOfUnion serves two rows, of which only dissolving shows a tip. Being expelled, or losing
// the union to another's decision, has handlers of its own that tell the player later.
const MessageTable kUnionMessages = {
    Row<F2C_UnionInfo>(OnUnionInfo),
    Row<F2C_CreateUnion>(OnFounded),
    Row<F2C_PlayerAddUnion>(OnAdmitted),
    Row<F2C_QuatUnion>(OnOutOfUnion<F2C_QuatUnion>),
    Row<F2C_DissolveUnion>(OnOutOfUnion<F2C_DissolveUnion>).Tip("1860"),
    Row<F2C_InformDissolveUnion>(OnDissolved),
    Row<F2C_InfRemoveUnionMember>(OnExpelled),
    Row<F2C_UnionMember>(OnMembers),
    Row<F2C_ApplyUnionMembers>().WhateverError(),
    Row<F2C_ApplyUnionMemberState>(OnApplicantAnswered),
    Row<F2C_RemoveUnionMember>(OnMemberExpelled),
    Row<F2C_SettingOfficialPost>(OnOffice).Tip("1898"),
    Row<F2C_AmendUnionNotice>(OnNotice),
    Row<F2C_UnionRankingList>().WhateverError(),
    Row<U2C_BuyUnionShopItems>(OnBought),
    Row<F2C_UnionAddEio>(OnDonated),
    Row<F2C_GetFeifTask>(OnTotals<F2C_GetFeifTask>),
    Row<F2C_UnionData>(OnFunds),
    Row<F2C_DiangNumDeal>(OnPoints),
};
} // namespace
