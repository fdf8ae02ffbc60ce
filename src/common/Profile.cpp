/*
 * Stores the player's figures, which arrive as an att and a text, in CityManage's mUserData.
 * Tables tie an att to a member and the event that reports its change. A message enters at
 * OnFiefData, which keeps the advertisement counters itself and then passes every att on to
 * SetAttData; that goes through the tables and sends a general event. SetCrystal bypasses the
 * tables and changes the crystals by a difference.
 */
#include "common/Profile.h"

#include "framework/PlayerManager.h"
#include "net/dispatch/MessageRow.h"
#include "protocol/S2C_InformPlayerFiefData.h"
#include "records/online/CityManage.h"

#include <charconv>
#include <stdexcept>

namespace
{
// One row of a table. The member's type decides in which table it stands and so how SetAttData
// reads the text; a row without an event changes its member without a message of its own.
template <class T>
struct Figure
{
    int32_t att;
    T UserData::* member;
    const char* event = nullptr;
};

constexpr Figure<std::string> texts[] = {{1, &UserData::userName, "ChangeHeadIconUIEvent"},
                                         {2, &UserData::cityName, "BarracksCityEnevt"}};
constexpr Figure<int32_t> numbers[] = {{8, &UserData::gold, "G2C_ChangeRoleData"},
                                       {13, &UserData::maxPeople, "UpdatePeopleEventKey"},
                                       {14, &UserData::soldierPeople, "UpdatePeopleEventKey"},
                                       {15, &UserData::workePeople, "UpdatePeopleEventKey"},
                                       {17, &UserData::drillsoldierPeople, "UpdatePeopleEventKey"},
                                       {18, &UserData::reputation, "LoadResEventKey"},
                                       {25, &UserData::ava, "G2C_ChangeRoleData"},
                                       {27, &UserData::maxBag},
                                       {28, &UserData::territory, "LoadResEventKey"},
                                       {29, &UserData::exploit, "LoadResEventKey"},
                                       {30, &UserData::humanHeart, "LoadResEventKey"},
                                       {31, &UserData::pay},
                                       {32, &UserData::vip},
                                       {34, &UserData::remainingSum},
                                       {35, &UserData::conch},
                                       {36, &UserData::crystal},
                                       {37, &UserData::usenoadcount},
                                       {38, &UserData::maxnoadcount}};
// Stands outside the tables because its target is in mUnion, not in UserData, and may be absent.
constexpr int32_t unionMoney = 33; // the player's own share
constexpr Figure<bool> flags[] = {{39, &UserData::isMonth}};

int32_t Number(const std::string& text)
{
    int32_t number = 0;
    const char* end = text.data() + text.size();
    // from_chars stops at the first character that doesn't fit, so the end is compared as well:
    // "12a" reads as 12 but throws, as does an empty text.
    if (const auto read = std::from_chars(text.data(), end, number); read.ec != std::errc() || read.ptr != end)
        throw std::invalid_argument("no number: " + text);
    return number;
}

// `read` runs only for a row whose att matches. So a name under att 1 never reaches Number, which
// would throw on it.
void Set(const auto& figures, int32_t att, const auto& read)
{
    for (const auto& figure : figures)
    {
        if (figure.att != att) continue;
        CityManage::Instance().mUserData.*figure.member = read();
        // Sent after the member is written, so that whoever listens finds the new value.
        if (figure.event) PlayerManager::Send(figure.event);
    }
}

void OnFiefData(const S2C_InformPlayerFiefData& msg)
{
    int32_t count = 0; // stays so when the text is none
    // Read leniently, since this runs for each att, including those that carry a name; Number
    // would throw there.
    std::from_chars(msg.str.data(), msg.str.data() + msg.str.size(), count);
    if (msg.att == 45) Profile::AdIntegral = Number(msg.str);
    if (msg.att == 101) Profile::dayadcount = count;
    if (msg.att == 102) Profile::golddayadcount = count;
    if (msg.att == 103) Profile::avadayadcount = count;
    // 45 and 101 to 103 are in no table, so for them this only sends the general event.
    Profile::SetAttData(msg.att, msg.str);
    PlayerManager::Send("AdLookFinishEvent");
}

const MessageTable kProfileMessages = {
    Row<S2C_InformPlayerFiefData>(OnFiefData),
};
} // namespace

void Profile::SetAttData(int32_t att, const std::string& text)
{
    Set(texts, att, [&] { return text; });
    Set(numbers, att, [&] { return Number(text); });
    Set(flags, att, [&] { return Number(text) == 1; });
    // Without a union there is nowhere to put the share, and the text isn't even read.
    if (auto& unionInfo = CityManage::Instance().mUnion; att == unionMoney && unionInfo)
        unionInfo->ownMoney = Number(text);
    PlayerManager::Send("UpdateUserResEvent", {att});
}

void Profile::SetCrystal(int32_t num, bool add)
{
    // The direction comes from `add` alone. A negative amount would reverse it, so amounts below 1
    // change nothing and send no event.
    if (num < 1) return;
    CityManage::Instance().mUserData.crystal += add ? num : -num;
    PlayerManager::Send("UpdatePlayerResEvent");
}
