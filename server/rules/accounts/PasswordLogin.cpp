#include "protocol/C2F_account_login_id.h"
#include "protocol/C2F_SettingPassword.h"
#include "server/LocalServer.h"
#include "server/rules/accounts/Accounts.h"
#include "server/rules/accounts/Password.h"

// A lord's password, by which he is played on devices that aren't his own.

namespace Server
{
namespace
{
struct WrongPasswords
{
    std::map<int64_t, int32_t> today; // by lord
};
void ForgetWrongPasswords(Realm& realm, const NewDay&) { realm.Scratch<WrongPasswords>() = {}; }

/// It can't be one that strangers try first. Who has known the last one is shut out, but for whoever sets this one.
void SetPassword(Player& player, const C2F_SettingPassword& request, F2C_SettingPassword&)
{
    constexpr size_t shortest = 5;
    Require(!request.password.empty(), "1443");
    Require(request.password.size() >= shortest &&
                request.password.find_first_not_of("0123456789") != std::string::npos,
            "密码至少要五个字符，而且不能全是数字。");
    Account& own = player.Get<Account>();
    own.password = Password::Seal(player.realm, request.password);
    std::erase_if(own.guests, [&](const GuestKey& guest) { return guest.key != own.openedBy; });
    if (own.boundTo != own.device && own.boundTo != DigestOf(request.deviceId)) own.boundTo.clear();
    player.realm.Scratch<WrongPasswords>().today.erase(player.id);
}

/// From another device: it gets an identity that holds until there is a new password. Strangers may guess ten times a
/// day, and keep out nobody where he has played before.
void LoginById(Visit& visit, const C2F_account_login_id& request, F2C_account_login_id& reply)
{
    constexpr int32_t mostWrong = 10;
    constexpr size_t mostGuests = 10;
    const Refusal wrong("账号或密码错误", ErrorCode::ERR_AccountOrPasswordError);
    Player* player = visit.server.realm.Find(request.uid);
    if (!player || std::as_const(*player).Get<Account>().password.empty()) throw wrong;
    Account& his = player->Get<Account>();
    int32_t& today = player->realm.Scratch<WrongPasswords>().today[player->id];
    Require(today < mostWrong || FindIn(his.guests, &GuestKey::device, visit.localDevice),
            "他的密码今天输错太多次了。请明天再试，或在他自己的设备上换一个。");
    if (!Password::Fits(player->realm, request.password, his.password))
    {
        ++today;
        throw wrong;
    }

    reply = {.uid = player->id, .device = keyMark + Password::Random(), .mark = MarkOf(*player)};
    std::erase_if(his.guests, [&](const GuestKey& guest) { return guest.device == visit.localDevice; });
    if (his.guests.size() >= mostGuests) his.guests.erase(his.guests.begin());
    his.guests.push_back({visit.localDevice, DigestOf(reply.device)});
}

const Rules kRules = {SetPassword, LoginById, ForgetWrongPasswords};
} // namespace
} // namespace Server
