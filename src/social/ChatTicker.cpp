/*
 * Makes the chat of the main screen. LineOf builds a flying line by passing the text through
 * ChatLinks::Tagged and then Decorated, and StartAmong finds the row and place where it starts.
 * PlayerText and SystemText build lines of another form, with colours and names. AddCahtPlayerList
 * keeps what was said in the lists of CityManage, then sounds and tells listeners.
 */
#include "social/ChatTicker.h"

#include "audio/ZTAudio.h"
#include "common/Colours.h"
#include "common/Texts.h"
#include "config/tables/ClientTables.h"
#include "framework/PlayerManager.h"
#include "protocol/G2C_ChatData.h"
#include "records/online/CityManage.h"
#include "social/ChatLinks.h"

namespace
{
// Takes what stood between the brackets. Without exactly four fields it was no link, so "hello"
// comes back as "[hello]". "1#0#0#Ann" gives "<link=1=Ann/>", and "2#7#0#x" gives the picture of
// face 7, or "x" if there is no such face.
std::string Decoration(std::string_view link)
{
    const std::vector<std::string> fields = ZCommonFunction::ChatSplit(link);
    if (fields.size() != 4) return fmt::format("[{}]", link);
    if (fields[0] == "1" && !fields[3].empty()) return fmt::format("<link=1={}/>", fields[3]);
    const ChatsDataProperty* face = fields[0] == "2" ? ChatsDataAsset::Instance().Find(fields[1]) : nullptr;
    return face ? ChatLinks::TagOf(*face) : fields[3];
}
} // namespace

std::string ChatTicker::Decorated(std::string_view text)
{
    std::string shown;
    for (size_t open = 0, close = 0;
         (open = text.find('[')) != text.npos && (close = text.find(']', open)) != text.npos;
         text.remove_prefix(close + 1))
        shown.append(text.substr(0, open)).append(Decoration(text.substr(open + 1, close - open - 1)));
    return shown.append(text);
}

std::string ChatTicker::LineOf(const G2C_ChatData& said)
{
    constexpr int32_t system = 5;
    // Tagged must come first: it strips tags from players' text, and would strip those that
    // Decorated makes as well.
    const std::string text = Decorated(ChatLinks::Tagged(said.msg, said.type == system));
    if (said.targetUid != 0 && said.targetUid == CityManage::Instance().mUserData.uid) return text;
    // Types 1 to 5 have the texts 2060 to 2064, so type 3 reads 2062; any other type falls back to
    // 2065.
    const int32_t channel = said.type >= 1 && said.type <= system ? 2059 + said.type : 2065;
    // Players' lines have no colours, and can't look like the server's.
    return fmt::format("【{}】{}", ZCommonFunction::TranslationString(std::to_string(channel)),
                       said.type == system ? ZCommonFunction::ToColor(text, "#FFC466")
                                           : "<color=#00CCFF>" + said.name + ":</color>" + text);
}

// Finds the farthest end in each of the eight rows and takes the least of them, the first row
// winning a tie. With ends of 300 and 500 in row 0 and 200 in row 1, row 2 is empty and the line
// starts there at 0. A row outside 0 to 7 throws.
ChatTicker::Place ChatTicker::StartAmong(std::span<const Place> flying)
{
    std::array<std::optional<float>, 8> ends;
    // The fallback is x itself, since 0 would hide an end that is negative.
    for (const auto& [row, x] : flying) ends.at(row) = std::max(ends.at(row).value_or(x), x);
    const auto first = std::ranges::min_element(ends); // an empty row is the least
    const float x = first->value_or(0);
    // When lines pile up beyond 100,000, the new one starts at 0 again, so the places can't grow
    // without end.
    return {static_cast<int32_t>(first - ends.begin()), x > 100'000 ? 0 : x};
}

std::string ChatTicker::SystemText(const std::string& content)
{
    return fmt::format("<color=#FFFFFF>[{}]:</color> <color=#FFC466>{}</color>",
                       ZCommonFunction::TranslationString("1363"), content);
}

// A line to nobody in particular names only the speaker. A private one reads differently from each
// side: "you" stands first if the player wrote it, else last.
std::string ChatTicker::PlayerText(const Kestrum::chatInfo& said)
{
    using ZCommonFunction::TranslationString;
    const std::string you = "<color=#2C5BF8>" + TranslationString("1686") + "</color>",
                      to = "<color=#00000>" + TranslationString("1687") + "</color>",
                      says = "<color=#00000>" + TranslationString("1688") + ":" + said.content + "</color>";
    const auto link = [](const std::string& name) { return "[-2#0#0#" + name + "]"; };
    if (said.closeChatUserId == 0) return link(said.userName) + says;
    if (said.userId == CityManage::Instance().mUserData.uid) return you + to + link(said.closeChatName) + says;
    return link(said.userName) + to + you + says;
}

// The newest line stands first, and a 51st pushes out the oldest. Private lines go into both
// lists. The event is sent last, so that its listeners find the line already there.
void ChatTicker::AddCahtPlayerList(const ChatItem& item)
{
    const auto keep = [&](std::vector<ChatItem>& lines)
    {
        lines.insert(lines.begin(), item);
        if (lines.size() > 50) lines.pop_back();
    };
    keep(CityManage::Instance().chatAllPlayerList);
    const bool isPrivate = item.closeChatUserId > 0;
    if (isPrivate) keep(CityManage::Instance().chatPrivatePlayerList);
    if (ZTAudio* audio = ZTAudio::FindInstance(); audio && isPrivate) audio->PlaySound("4/chat", 1);
    PlayerManager::Send("showChatInfoEvent", {isPrivate});
}
