#include "engine/Guarded.h"
#include "protocol/C2F_account_login_id.h"
#include "protocol/C2F_SettingPassword.h"
#include "protocol/C2G_LoginGate.h"
#include "protocol/F2C_account_login_id.h"
#include "protocol/F2C_SettingPassword.h"
#include "server/LocalServer.h"
#include "server/rules/accounts/Accounts.h"
#include "server/rules/accounts/Password.h"
#include "server/rules/social/Mail.h"

// A lord's password, by which he is played on devices that aren't his own.

namespace Server
{
namespace
{
/// What strangers have tried.
struct Tries
{
    std::vector<int64_t> times;

    void Limit(size_t most, int64_t seconds, const char* refusal)
    {
        std::erase_if(times, [&](int64_t time) { return time <= Now() - seconds; });
        Require(times.size() < most, refusal);
    }
};
struct TriedPasswords
{
    // By address and device, as whoever sits beside him may type nonsense all the time. Right ones, too: each takes
    // long to try.
    std::map<std::pair<uint32_t, std::string>, Tries> from;
    // Also by lord, from wherever, or a short one would be guessed within hours. A stranger's device has any name that
    // he likes, so those of all stand under `anyDevice`, too.
    std::map<std::pair<int64_t, std::string>, Tries> wrong;
    static constexpr const char* anyDevice = "*";
};

void SetPassword(Player& player, const C2F_SettingPassword& request, F2C_SettingPassword&)
{
    constexpr size_t shortest = 6;
    // Elsewhere whoever sits at a game that he has left open would shut him out.
    Require(IsAtHome(player), "只能在这位城主自己的设备上设置密码。");
    Require(!request.password.empty(), "1443");
    Require(request.password.size() >= shortest &&
                request.password.find_first_not_of("0123456789") != std::string::npos,
            "密码至少要六个字符，而且不能全是数字。");
    Account& own = player.Get<Account>();
    own.password = Password::Seal(player, request.password);
    own.sealedAt = Now();
    own.keys.clear(), own.knownAt.clear();
    if (own.boundTo != own.device && own.boundTo != DigestOf(request.deviceId)) own.boundTo.clear();
    std::erase_if(player.realm.Scratch<TriedPasswords>().wrong,
                  [&](const auto& tried) { return tried.first.first == player.id; });
}

/// Who plays by an earlier password may still have a line.
void ShutOut(Player& player, const Asking& asking)
{
    const Account& own = std::as_const(player).Get<Account>();
    if (&asking.request != &C2G_LoginGate::Type && own.openedBy.starts_with(keyMark) &&
        std::ranges::count(own.keys, own.openedBy) == 0)
        throw Refusal("账号或密码错误", ErrorCode::ERR_ConnectGateKeyError);
}

/// How often a stranger may ask for it depends on where he sits.
bool KnowsPassword(Visit& visit, int64_t lord, const std::string& password)
{
    constexpr const char* tooOften = "他的密码今天输错太多次了。请明天再试，或在他自己的设备上换一个。";
    TriedPasswords& all = visit.server.realm.Scratch<TriedPasswords>();
    const uint32_t address = visit.address.value_or(0);
    Tries& tried = all.from[{address, visit.localDevice}];
    tried.Limit(5, 60, "试得太多了，请过一分钟再试。");
    const Player* player = visit.server.realm.Find(lord);
    const Account nobodys, &his = player ? player->Get<Account>() : nobodys;
    bool fits = false;
    if (!his.password.empty())
    {
        Tries &own = all.wrong[{lord, visit.localDevice}], &everybodys = all.wrong[{lord, TriedPasswords::anyDevice}];
        own.Limit(20, kDay, tooOften);
        const bool isKnown = visit.localDevice == his.device || std::ranges::count(his.knownAt, visit.localDevice) > 0;
        if (!isKnown) everybodys.Limit(50, kDay, tooOften); // or strangers could keep out the owner
        fits = Password::FitsForStranger(visit.server.realm, password, his.password);
        if (!fits) own.times.push_back(Now()), everybodys.times.push_back(Now());
    }
    tried.times.push_back(Now());
    return fits;
}

/// From another device: it gets an identity that holds until there is a new password.
void LoginById(Visit& visit, const C2F_account_login_id& request, F2C_account_login_id& reply)
{
    if (!KnowsPassword(visit, request.uid, request.password))
        throw Refusal("账号或密码错误", ErrorCode::ERR_AccountOrPasswordError);
    Player* player = visit.server.realm.Find(request.uid);
    const auto note = [](std::vector<std::string>& latest, const std::string& one)
    {
        constexpr size_t most = 10;
        std::erase(latest, one);
        if (latest.size() >= most) latest.erase(latest.begin());
        latest.push_back(one);
    };
    reply.uid = player->id;
    reply.mark = MarkOf(*player);
    reply.device = keyMark + Password::Random();
    note(player->Get<Account>().keys, DigestOf(reply.device));
    note(player->Get<Account>().knownAt, visit.localDevice);
}

void WarnOfGuesses(Player& player, const NewDay&)
{
    constexpr ptrdiff_t tooMany = 10; // to be slips of his own
    const auto& all = player.realm.Scratch<TriedPasswords>().wrong;
    const auto found = all.find({player.id, TriedPasswords::anyDevice});
    if (found == all.end()) return;
    const auto today = std::ranges::count_if(found->second.times, [](int64_t time) { return time > Now() - kDay; });
    if (today >= tooMany)
        Inform(player, "设置密码", Filled("一天之内有人{0}次输错了你的密码。请在登录界面换一个更长的。", {today}));
}

/// An earlier version gave all lords of a device the password that was set for one of them. Now it opens only those who
/// are played by it.
void PartPasswords(Realm& realm, const Opened&)
{
    std::map<std::string, std::vector<Player*>> lords; // by what is kept of it, which is never the same by chance
    for (Player* player : realm.Players())
        Guarded("accounts", [&] { lords[std::as_const(*player).Get<Account>().password].push_back(player); });
    lords.erase("");
    for (const auto& [kept, sharing] : lords)
        for (Player* lord : sharing)
        {
            const Account& his = std::as_const(*lord).Get<Account>();
            const bool isHomeGone = his.openedBy.starts_with(keyMark) || his.atHome <= Now() - longestJourney;
            if (sharing.size() < 2 || isHomeGone) continue;
            lord->Get<Account>().password.clear(), lord->Get<Account>().keys.clear();
            Inform(*lord, "设置密码", "密码现在只打开一位城主。请为他重新设置。");
        }
}

// PartPasswords goes by what FindDevices has noted before.
const Rules kRules = {SetPassword, ShutOut, LoginById, WarnOfGuesses, {PartPasswords, 1}};
} // namespace
} // namespace Server
