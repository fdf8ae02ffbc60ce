// Gift codes, which operators make, each for one player.

#include "protocol/C2F_GetGiftPackAward.h"
#include "protocol/C2M_ActivationCode.h"
#include "server/Rules.h"
#include "server/rules/accounts/Password.h"
#include "server/rules/operators/Operators.h"
#include "server/rules/shops/Points.h"
#include "server/rules/shops/Videos.h"

#include <fmt/ranges.h>
#include <openssl/rand.h>

namespace Server
{
namespace
{
struct IssuedCode
{
    // One of CodeType, which Issue has checked before storing it.
    int32_t type = 0;
    int64_t end = 0; // 0: it doesn't run out
    MEMBERS(type, end)
};
struct IssuedCodes
{
    std::map<std::string, IssuedCode> byDigest; // so that the file gives no code away
    MEMBERS(byDigest)
};

/// The client says what the first two have brought.
enum CodeType
{
    // These numbers go over the wire both ways and are stored with the codes, so new types belong
    // at the end.
    CodeForGold = 1,
    CodeForCrystals,
    CodeForVideos,
    CodeForPoints,
    CodeForYearCard
};

void Issue(Player& asking, const C2M_ActivationCode& request, M2C_ActivationCode& reply)
{
    Require(request.code >= CodeForGold && request.code <= CodeForYearCard && request.day >= 0);
    std::array<unsigned char, 8> secret;
    // Without success the bytes would not be random, so no code is made from them.
    Require(RAND_bytes(secret.data(), secret.size()) == 1);
    // Eight bytes become 16 hexadecimal digits. This reply is the only place the code appears in
    // full, as just its digest is kept.
    reply = {.key = fmt::format("{:02X}", fmt::join(secret, "")), .code = request.code};
    asking.realm.Get<IssuedCodes>().byDigest[Password::Digest(reply.key)] = {
        request.code, request.day > 0 ? Now() + request.day * kDay : 0};
}

void Redeem(Player& player, const C2F_GetGiftPackAward& request, F2C_GetGiftPackAward& reply)
{
    // Looking the code up also takes it out, so it can't be redeemed twice. This needs the digest
    // of a key to come out the same each time.
    const auto code = player.realm.Get<IssuedCodes>().byDigest.extract(Password::Digest(request.key));
    // The handle is tested first, because an unknown code leaves it empty and mapped() may not be
    // called then.
    Require(code && (code.mapped().end == 0 || Now() < code.mapped().end), "礼包码无效");
    reply.type = code.mapped().type;
    if (reply.type == CodeForGold) Grant(player, {{kGold, 10'000}, {kCrystal, 300}});
    if (reply.type == CodeForCrystals) Grant(player, kCrystal, 5000);
    if (reply.type == CodeForVideos) player.Get<Videos>().forCrystals = 0;
    if (reply.type == CodeForPoints) GrantPoints(player, 200);
    if (reply.type == CodeForYearCard) GrantYearCard(player);
}

const Rules kGiftCodeRules = {ForOperators<Issue>, Redeem};
} // namespace
} // namespace Server
