/*
 * Fills one list of players from the source that the chosen tab calls for, draws its rows and
 * sends what their buttons ask for. SetPlayer is the entry: it copies friends, chat partners,
 * applicants or union members into players and then sets the number of rows, which ShowPlayer
 * draws from their entries. The buttons hand back an index into players, which UidOf turns into an
 * id. A change in a source shows only when SetPlayer runs again, but mutes and the chosen player
 * are looked up at each drawing.
 */
#include "windows/social/PlayerList.h"

#include "city/economy/CityAffairs.h"
#include "common/CodeNames.h"
#include "common/Requests.h"
#include "common/Sprites.h"
#include "engine/Log.h"
#include "protocol/C2F_ApplyFriendState.h"
#include "protocol/C2F_DelFriend.h"
#include "protocol/C2F_PlayerUseDeal.h"
#include "records/online/CityManage.h"
#include "save/HotManage.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"
#include "social/ChatLinks.h"
#include "windows/main/Hud.h"
#include "windows/NumberIn.h"
#include "windows/shops/Offers.h"

void PlayerList::SetPlayer(Tab next, int64_t chosen)
{
    // Indexed by Tab, so the order must follow the enum: Members is 3 and takes the fourth.
    constexpr const char* captions[] = {"与你的好友聊天", "与聊天过的玩家", "", "与公会成员聊天",
                                        "与同一国家的玩家聊天"};
    // Set before the lists are filled, since ListPartners reads it to tell its two tabs apart.
    type = next;
    sceletuid = chosen;
    players.clear();
    if (type == Friends) ListFriends();
    if (type == Partners || type == Compatriots) ListPartners();
    if (type == Members) ListMembers();
    if (type == Applications)
        for (const ZModel::FriendAppleData& one : applications)
            players.push_back({one.uid, one.name, one.headIcon, ChatLinks::WithoutTags(one.desc)});
    F_AddFrObj.SetActive(type == Applications);
    // Has to follow the filling, as it tests whether a friend was found.
    const bool isAlone = type == Friends && players.empty();
    F_ChatText->SetKey(isAlone ? "还没有好友。点世界地图上的城池，就能加城主为好友。" : captions[type]);
    Log::Error(fmt::format("索引type={}", static_cast<int32_t>(type)));
    // Comes last, because the rows are drawn by index from the finished players.
    F_PlayerScrollView->SetCount(static_cast<int32_t>(players.size()));
}

void PlayerList::ListFriends()
{
    for (const auto& one : CityManage::Instance().FriendDataList)
    {
        std::string desc = Offers::Say("Lv.{0}  亲密度:{1}", {one->lv, one->friendValue});
        if (!one->unionName.empty()) desc += Offers::Say("  公会:") + one->unionName;
        players.push_back({one->uid, one->name, one->headIcon, desc, 0, one->isOnline});
    }
}

// Serves two tabs. Partners takes everyone with isprivate 1, and Compatriots takes, of these, only
// those whose country is the lord's.
void PlayerList::ListPartners()
{
    for (const auto& one : RoleManager::Instance().chatPlayerData->chatUserList)
        if (one->isprivate == 1 && (type == Partners || one->country == Hud::Lord().nationId))
            players.push_back({one->uid, one->name, one->headicon, ChatLinks::Tagged(one->desc), one->count});
}

// Leaves the tab empty while mMember is null, and skips the lord himself.
void PlayerList::ListMembers()
{
    const auto& all = CityManage::Instance().mMember;
    if (!all) return;
    for (const ZModel::UnionMember& one : all->members)
        if (one.uid != Hud::Lord().uid)
            players.push_back({one.uid, one.name, one.head,
                               Offers::Say("Lv.{0}  职位:{1}  贡献值:{2}",
                                           {one.lv, ZCommonFunction::GetUnionJobName(one.officer), one.contribution})});
}

void PlayerList::ShowPlayer(int32_t index, PlayerRow& row)
{
    const Player& player = players[static_cast<size_t>(index)];
    const bool isMuted = std::ranges::count(HotManage::Instance().mFriendTop->friendlist, player.uid) > 0;
    ZCommonFunction::SwitchSprite(*row.S_HeadImage, fmt::format("UI2/NewHead1/{}_1", player.headicon));
    row.S_NameText->SetText(ChatLinks::NameAndId(player.name, player.uid));
    row.S_DescText->SetText(player.desc);
    row.S_CountBgImage.SetActive(player.count > 0);
    row.S_ChatCountText->SetText(std::to_string(player.count));
    row.S_BgImage.SetActive(player.uid == sceletuid);
    // Each button is set on or off at every drawing, as the row may have shown another tab before.
    // Members and Compatriots get none of these buttons.
    for (const auto* button : {&row.gift, &row.remove, &row.visit}) button->SetActive(type == Friends);
    row.deal.SetActive(type == Friends && player.isOnline);
    for (const auto* button : {&row.accept, &row.refuse}) button->SetActive(type == Applications);
    row.mute.SetActive(type == Partners);
    row.mute->setName(Offers::Say(isMuted ? "取消屏蔽" : "屏蔽消息"));
}

void PlayerList::Choose(int32_t index)
{
    sceletuid = UidOf(index);
    // Must have been set, as calling an empty std::function throws. The name is a reference into
    // players, so it holds only until the list is filled again.
    onChosen(sceletuid, players[static_cast<size_t>(index)].name);
    // Redraws the rows, so that the mark moves from the old choice to the new one.
    F_PlayerScrollView->ReplaceAll();
}

void PlayerList::Accept(int32_t index) { ZCommonFunction::Send(C2F_ApplyFriendState{.state = 1, .uid = UidOf(index)}); }
void PlayerList::Refuse(int32_t index) { ZCommonFunction::Send(C2F_ApplyFriendState{.state = 0, .uid = UidOf(index)}); }
void PlayerList::Give(int32_t index) { Hud::Open("GiveFriendGiftPanel", WT_NoClose, {UidOf(index)}); }
void PlayerList::Remove(int32_t index)
{
    // Another one may have taken his place as the player pressed.
    const Player& friend_ = players.at(static_cast<size_t>(index));
    // The request takes the uid now, so a list that changes while the question stands open can't
    // change who is removed.
    AskWhether(this, ChatLinks::NameAndId(friend_.name, friend_.uid) + '\n' + Offers::Say("2035"),
               C2F_DelFriend{.uid = friend_.uid});
}
void PlayerList::AskToDeal(int32_t index) { ZCommonFunction::Send(C2F_PlayerUseDeal{.uid = UidOf(index)}); }
void PlayerList::Visit(int32_t index) { CityAffairs::DownloadedSceneFile(UidOf(index)); }

void PlayerList::Mute(int32_t index)
{
    FriendTop& muted = *HotManage::Instance().mFriendTop;
    if (UidOf(index) == 0) return;
    // Works as a switch: erase returns how many ids it removed, and 0 means that the player wasn't
    // muted yet, so he is added.
    if (std::erase(muted.friendlist, UidOf(index)) == 0) muted.friendlist.push_back(UidOf(index));
    BataManager::SaveNow(muted);
    F_PlayerScrollView->ReplaceAll();
}

void PlayerList::AskForFriendship()
{
    const std::string& text = F_AddFrInputField->Text();
    if (text.empty()) return Offers::Tip("1813");
    std::string digits = text;
    std::erase(digits, ' ');
    // Spaces are dropped only for this attempt. Typed as 12 345, the text becomes 12345 and goes
    // on as the id with a 0 at the end. What is no number goes on unchanged as a name, with id 0
    // and a 1 at the end.
    const auto uid = NumberIn<int64_t>(digits);
    Hud::Open("AddFriendCallPanel", WT_NoClose, {uid.value_or(0), uid ? "" : text, uid ? 0 : 1});
}
