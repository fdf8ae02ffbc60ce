/*
 * Keeps chat lines in two lists and sends the player's own. worldchatlist gathers the saved lines
 * of partners who aren't muted, oldest first; shown holds what the chosen channel or talk
 * displays. Begin fills the first and registers for messages, SetChat refills the second, and a
 * line that arrives goes through LoadTempChat into both. A private talk is read from the saved
 * history instead, newest first. Begin has to run once, before SetChat: it appends to its list
 * without clearing it, and SetChat picks from that list.
 */
#include "windows/social/ChatView.h"

#include "common/Colours.h"
#include "common/Requests.h"
#include "common/ServerTime.h"
#include "common/Sprites.h"
#include "engine/time/Time.h"
#include "framework/managers/ZManagerTemplate.h"
#include "protocol/C2F_SendChatMessage.h"
#include "protocol/C2F_ShowPlayerItem.h"
#include "records/online/CityManage.h"
#include "save/HotManage.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"
#include "social/ChatLinks.h"
#include "windows/main/Hud.h"
#include "windows/shops/Offers.h"
#include "windows/world/MapWindows.h"

/// A line that wasn't sent when the window closed: something else may have opened over it. It comes back only where it
/// was written, or what is meant for one would be read by all.
struct ChatDraft final : ZManagerTemplate<ChatDraft>
{
    std::tuple<int64_t, int32_t, int64_t> place; // who writes, in which channel and to whom
    std::string line;
    int64_t item = 0;
};

void ChatView::KeepLine() const
{
    const std::string& line = F_CantInputField->Text();
    ChatDraft& draft = ChatDraft::Instance();
    draft.place = {Hud::Lord().uid, chattype, sceletuid};
    // A line equal to sent has gone out already, even if its answer is still due, so nothing is
    // kept of it.
    draft.line = line == sent ? "" : line;
    draft.item = itemlongid;
}

void ChatView::GoOnWithLine()
{
    ChatDraft& draft = ChatDraft::Instance();
    // A prepared text or one being typed goes before the draft. A draft that doesn't fit stays
    // where it is: a line written privately to player 7 waits while World is shown and comes back
    // when SetChat opens 7 again.
    if (draft.line.empty() || !F_CantInputField->Text().empty()) return;
    if (draft.place != std::tuple{Hud::Lord().uid, int32_t{chattype}, sceletuid}) return;
    F_CantInputField->SetText(std::exchange(draft.line, ""));
    itemlongid = draft.item;
}

void ChatView::Begin(const TempChat& prepared, MsgMesh& events)
{
    itemlongid = prepared.itemlongid;
    F_CantInputField->SetText(ChatLinks::WithoutColours(prepared.content)); // or its tags would show
    events.RegAction<std::string>("FaceItemEventKey", [this](const std::string& face)
                                  { F_CantInputField->SetText(F_CantInputField->Text() + face); });
    events.RegEvent("F2C_SendChatMessage",
                    [this](const Args&)
                    {
                        if (F_CantInputField->Text() == sent) F_CantInputField->SetText(""); // or it's the next line
                    });
    events.RegEvent("G2C_ChatData", [this](const Args& args) { LoadTempChat(Offers::MessageIn<G2C_ChatData>(args)); });
    LoadChatData();
}

// ---- Which lines

ChatView::Line ChatView::LineOf(const std::shared_ptr<const ChatUser>& with, const ChatPlayerData::ChatMsgData& said)
{
    // with stays the partner even for the player's own lines: what he writes to 7 gets his own uid
    // but is filed under 7.
    return {said.own == 1 ? Hud::Lord().uid : with->uid, with, said};
}

static bool IsMuted(int64_t uid) { return std::ranges::count(HotManage::Instance().mFriendTop->friendlist, uid) > 0; }

void ChatView::LoadChatData()
{
    // The history has each partner's newest line first, so it is read backwards; the stable sort
    // then keeps that order among equal times. Saved as c(12), b(10), a(10), they become a, b, c.
    for (const auto& partner : RoleManager::Instance().chatPlayerData->chatUserList)
        if (!IsMuted(partner->uid))
            for (auto said = partner->chatDataList.rbegin(); said != partner->chatDataList.rend(); ++said)
                worldchatlist.push_back(LineOf(partner, *said));
    std::ranges::stable_sort(worldchatlist, {}, [](const Line& line) { return line.said.time; });
}

/// As the history, the window keeps so many of each partner.
void ChatView::Add(std::vector<Line>& lines, const Line& line)
{
    lines.push_back(line);
    // Compares the partner, not the writer, so the player's own lines to him count too. With a
    // limit of 3, a fourth line is pushed first and then the first one found goes, which is the
    // oldest as long as lines run oldest first.
    const auto isHis = [&](const Line& other) { return other.with == line.with; };
    if (std::ranges::count_if(lines, isHis) > ChatRecord::linesOfPartner)
        lines.erase(std::ranges::find_if(lines, isHis));
}

void ChatView::LoadTempChat(const G2C_ChatData& heard)
{
    ChatRecord& history = RoleManager::Instance().chatPlayerData;
    const auto partner = history.GetUser(heard.uid);
    if (!partner || IsMuted(heard.uid)) return;
    // heard.uid is the partner, and a line is own when targetUid is the player's. 0 is ruled out
    // first, or a lord whose uid is 0 would match it.
    const bool isOwn = heard.targetUid != 0 && heard.targetUid == Hud::Lord().uid;
    const Line line = LineOf(partner, {heard.msg, heard.time, heard.type, isOwn, heard.country});
    Add(worldchatlist, line);
    history.AddSaves();
    // An open talk is rebuilt whole, since it runs newest first, while Add appends at the end and
    // drops from the front. The rebuild also clears the talk's unread count.
    if (chattype == Private)
        SetChat(Private, sceletuid, partnerName);
    else if (chattype == World || chattype == heard.type)
    {
        Add(shown, line);
        ShowNewest();
    }
    if (heard.type == Private) onPartners();
}

void ChatView::SetChat(Channel channel, int64_t partner, const std::string& name)
{
    // Indexed by Channel from World to Nation. System has no caption, so it mustn't be passed
    // here.
    constexpr const char* captions[] = {"2036", "2037", "2038", "2039", "2141"};
    chattype = channel;
    sceletuid = partner;
    partnerName = name;
    shown.clear();
    if (channel == Private)
        LoadTalk();
    else
        std::ranges::copy_if(worldchatlist, std::back_inserter(shown),
                             [=](const Line& line) { return channel == World || line.said.type == channel; });
    const std::string caption = Offers::Say(captions[channel]);
    F_ChatTypeText->SetText(partner == 0 ? caption : caption + ' ' + ChatLinks::NameAndId(name, partner));
    // Needs chattype and sceletuid as set above, for it compares them with the draft's place.
    GoOnWithLine();
    ShowNewest();
}

void ChatView::LoadTalk()
{
    ChatRecord& history = RoleManager::Instance().chatPlayerData;
    const auto partner = history.GetUser(sceletuid);
    if (!partner || partner->chatDataList.empty()) return;
    for (const auto& said : partner->chatDataList)
        if (said.type == Private) shown.push_back(LineOf(partner, said));
    // The count of unread lines goes to 0 as they are shown. If it was 0 already, there is nothing
    // to save or report.
    if (std::exchange(partner->count, 0) == 0) return;
    history.AddSaves();
    onRead();
}

void ChatView::ShowNewest()
{
    const auto count = static_cast<int32_t>(shown.size());
    // The newest line is at the top of a private talk and at the end of a channel.
    F_ChatScrollView->SetCount(count, chattype == Private ? 0 : count);
}

// ---- A line

void ChatView::ShowLine(int32_t index, LineRow& row)
{
    const Line& line = shown[static_cast<size_t>(index)];
    const bool isNotice = line.said.type == System, isOwn = !isNotice && line.uid == Hud::Lord().uid;
    row.S_SystemImage.SetActive(isNotice);
    row.S_OwnBgImage.SetActive(isOwn);
    row.S_BgImage.SetActive(!isNotice && !isOwn);

    ZImageText& text = isNotice ? *row.S_SDescText : isOwn ? *row.S_ODescText : *row.S_DescText;
    ZCText& time = isNotice ? *row.S_STimeText : isOwn ? *row.S_OTimeText : *row.S_TimeText;
    const std::string when = ZCommonFunction::StampToTimesFormats(line.said.time);
    time.SetText(isOwn && line.said.type == Private ? Offers::Say("私聊{0} {1}", {line.with->name, when}) : when);
    text.SetText(ChatLinks::Tagged(line.said.desc, isNotice));
    text.CallBack.Set(this, [this](const std::string& name) { ChatLink(name); });
    // Must follow the text, because ShowSender wraps what S_DescText holds by then in its colour.
    if (!isNotice && !isOwn) ShowSender(line, row);
}

void ChatView::ShowSender(const Line& line, LineRow& row)
{
    using ChatLinks::WithoutTags;
    const ChatUser& sender = *line.with;
    const int32_t type = line.said.type;
    const char* colour = type == World     ? "#FFFFFF"
                         : type == Private ? "#DB0D00"
                         : type == Friends ? "#0042C8"
                                           : "#0041C8";
    ZCommonFunction::SwitchSprite(*row.S_HeadImage, fmt::format("UI2/NewHead1/{}_1", sender.headicon));
    row.S_DescText->SetText(ZCommonFunction::ToColor(row.S_DescText->Text(), colour));
    row.S_NameText->SetText(fmt::format("{} Lv.{}", ChatLinks::NameAndId(sender.name, sender.uid), sender.Lv));
    row.S_UnionNameText->SetText(sender.Union.empty() ? "" : Offers::Labelled("1761", WithoutTags(sender.Union)));
}

void ChatView::ChatLink(const std::string& name)
{
    const auto link = ChatLinks::Parse(name);
    // An item link only asks: first is the item's long id, second the uid sent with it, and the
    // window stays open for the answer. A cell link moves the map and leaves the chat.
    if (link && link->kind == ChatLinks::Link::Item)
        ZCommonFunction::Send(C2F_ShowPlayerItem{.itemLongId = link->first, .uid = link->second});
    if (!link || link->kind != ChatLinks::Link::Cell) return;
    MapWindows::GoToCell(static_cast<int32_t>(link->first), static_cast<int32_t>(link->second));
    onLeave();
}

void ChatView::TalkTo(int32_t index)
{
    // A copy, because SetChat clears shown while the name of this line's partner is still being
    // read.
    const Line line = shown.at(static_cast<size_t>(index));
    if (chattype == Private || line.uid == 0) return;
    RoleManager::Instance().chatPlayerData.AddPlayerChat(*line.with);
    SetChat(Private, line.uid, line.with->name);
    onPartners();
}

// ---- Sending

void ChatView::PickFaces() { Hud::Open("FaceItemPanel", WT_NoClose); }

// The first reason found wins, as a text or its number for Offers::Tip; null lets the line go.
const char* ChatView::WhyNotSend() const
{
    if (F_CantInputField->Text().empty()) return "1793";
    if (chattype == Private && sceletuid == 0) return "1797";
    if (chattype == Friends && CityManage::Instance().FriendDataList.empty()) return "1796";
    if (chattype == Union && Hud::Lord().unionName.empty()) return "1795";
    if (chattype == Nation && Hud::Lord().nationId == 0) return "还未创建角色";
    return Time::RealSeconds() < sendtime ? "发送过于频繁，等会再发" : nullptr;
}

void ChatView::BeginSend()
{
    if (const char* reason = WhyNotSend()) return Offers::Tip(reason);
    // A line sent at 100.0 holds the next back until 104.0; at 103.9 it is refused.
    sendtime = Time::RealSeconds() + 4;
    // The field keeps its text until the answer comes; the handler in Begin empties it only if it
    // still equals this.
    sent = F_CantInputField->Text();
    ZCommonFunction::Send(
        C2F_SendChatMessage{.targetUid = sceletuid, .type = chattype, .msg = sent, .itemLongId = itemlongid});
}
