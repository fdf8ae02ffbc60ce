// Gift codes: a few that every player may redeem once, and those that operators make, each for one player.

#include "protocol/C2F_GetGiftPackAward.h"
#include "protocol/C2M_ActivationCode.h"
#include "protocol/F2C_GetGiftPackAward.h"
#include "protocol/M2C_ActivationCode.h"
#include "server/Rules.h"
#include "server/rules/operators/Operators.h"
#include "server/rules/shops/Points.h"
#include "server/rules/shops/Videos.h"

#include <fmt/ranges.h>
#include <openssl/rand.h>
#include <openssl/sha.h>

namespace Server
{
namespace
{
struct RedeemedCodes
{
    std::vector<int32_t> types;
    MEMBERS(types)
};

struct IssuedCode
{
    int32_t type = 0;
    int64_t end = 0; // 0: it doesn't run out
    MEMBERS(type, end)
};
struct IssuedCodes
{
    std::map<std::string, IssuedCode> byDigest; // so that the file gives no code away
    MEMBERS(byDigest)
};

const std::map<std::string, int32_t> publicCodes = {
    {"WELCOME", 1}, {"CRYSTAL", 2}, {"VIDEOS", 3}, {"POINTS", 4}, {"YEARCARD", 5}};

std::string DigestOf(const std::string& code)
{
    std::array<unsigned char, SHA256_DIGEST_LENGTH> digest;
    SHA256(reinterpret_cast<const unsigned char*>(code.data()), code.size(), digest.data());
    return fmt::format("{:02x}", fmt::join(digest, ""));
}

void Issue(Player& asking, const C2M_ActivationCode& request, M2C_ActivationCode& reply)
{
    Require(request.code >= 1 && request.code <= std::ssize(publicCodes) && request.day >= 0);
    std::array<unsigned char, 8> secret;
    Require(RAND_bytes(secret.data(), secret.size()) == 1);
    reply = {.key = fmt::format("{:02X}", fmt::join(secret, "")), .code = request.code};
    asking.realm.Get<IssuedCodes>().byDigest[DigestOf(reply.key)] = {request.code,
                                                                     request.day > 0 ? Now() + request.day * kDay : 0};
}

/// Gives the type of its gift.
int32_t UseUp(Player& player, const std::string& code)
{
    if (const auto known = publicCodes.find(code); known != publicCodes.end())
    {
        MarkOnce(player.Get<RedeemedCodes>().types, known->second);
        return known->second;
    }
    const auto issued = player.realm.Get<IssuedCodes>().byDigest.extract(DigestOf(code));
    Require(issued && (issued.mapped().end == 0 || Now() < issued.mapped().end), "礼包码无效");
    return issued.mapped().type;
}

void Redeem(Player& player, const C2F_GetGiftPackAward& request, F2C_GetGiftPackAward& reply)
{
    reply.type = UseUp(player, request.key);
    if (reply.type == 1) Grant(player, {{kGold, 10'000}, {kCrystal, 300}});
    if (reply.type == 2) Grant(player, kCrystal, 5000);
    if (reply.type == 3) player.Get<Videos>().forCrystals = 0;
    if (reply.type == 4) player.profile->remainingSum += 200;
    if (reply.type == 5) GrantYearCard(player);
}

const Rules kGiftCodeRules = {ForOperators<Issue>, Redeem};
} // namespace

const char* TooFewPoints(Player& player)
{
    const bool isUsed = std::ranges::count(player.Get<RedeemedCodes>().types, publicCodes.at("POINTS")) > 0;
    return isUsed ? "点数不足" : "点数不足，活动里的兑换码POINTS可得200点数";
}
} // namespace Server
