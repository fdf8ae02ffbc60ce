#include "server/rules/accounts/Password.h"

#include "server/Rules.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/rand.h>

#include <array>
#include <fmt/format.h>
#include <fmt/ranges.h>
#include <stdexcept>

namespace
{
/// When each lord has last set or tried one.
struct LatestPasswords
{
    std::map<int64_t, int64_t> of;
};

void TakePause(const Server::Player& lord)
{
    constexpr int64_t seconds = 3;
    int64_t& latest = lord.realm.Scratch<LatestPasswords>().of[lord.id];
    Server::Require(Server::Now() - latest >= seconds, "稍候再点");
    latest = Server::Now();
}

/// "SALT:HASH". The salt counts as it is written.
std::string Sealed(std::string_view password, const std::string& salt)
{
    constexpr int rounds = 100'000;
    std::array<unsigned char, 32> hash;
    if (!PKCS5_PBKDF2_HMAC(password.data(), static_cast<int>(password.size()),
                           reinterpret_cast<const unsigned char*>(salt.data()), static_cast<int>(salt.size()), rounds,
                           EVP_sha256(), hash.size(), hash.data()))
        throw std::runtime_error("the password can't be hashed");
    return fmt::format("{}:{:02x}", salt, fmt::join(hash, ""));
}
} // namespace

std::string Password::Seal(const Server::Player& lord, std::string_view password)
{
    TakePause(lord);
    std::array<unsigned char, 16> salt;
    if (RAND_bytes(salt.data(), salt.size()) != 1) throw std::runtime_error("there are no random bytes");
    return Sealed(password, fmt::format("{:02x}", fmt::join(salt, "")));
}

bool Password::Fits(const Server::Player& lord, std::string_view password, std::string_view sealed)
{
    TakePause(lord);
    return FitsForStranger(password, sealed);
}

bool Password::FitsForStranger(std::string_view password, std::string_view sealed)
{
    const std::string own = Sealed(password, std::string(sealed.substr(0, sealed.find(':'))));
    return own.size() == sealed.size() && CRYPTO_memcmp(own.data(), sealed.data(), own.size()) == 0;
}
