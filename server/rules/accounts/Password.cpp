/*
 * Turns passwords into salted hashes and checks them. Seal and Fits both go through Sealed, which
 * reads and sets one clock in the realm's scratch, so a call of either can postpone the next of
 * both. Random also supplies the salt for Seal. Digest stays apart from this: one SHA-256, with
 * neither salt nor waiting.
 */
#include "server/rules/accounts/Password.h"

#include "engine/time/Time.h"
#include "server/Rules.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/rand.h>
#include <openssl/sha.h>

#include <array>
#include <fmt/format.h>
#include <fmt/ranges.h>
#include <stdexcept>

namespace
{
struct Passwords
{
    double next = 0; // the real time at which anybody may set or try one
};

/// "SALT:HASH". The salt counts as it is written.
std::string Sealed(Server::Realm& realm, std::string_view password, const std::string& salt)
{
    constexpr int rounds = 100'000, rest = 3; // times as long as it has taken
    double& next = realm.Scratch<Passwords>().next;
    const double begun = Time::RealSeconds();
    // Thrown before any hashing, so a postponed try tells nothing about the password.
    if (begun < next) throw Server::Postponed();
    std::array<unsigned char, 32> hash;
    if (!PKCS5_PBKDF2_HMAC(password.data(), static_cast<int>(password.size()),
                           reinterpret_cast<const unsigned char*>(salt.data()), static_cast<int>(salt.size()), rounds,
                           EVP_sha256(), hash.size(), hash.data()))
        throw std::runtime_error("the password can't be hashed");
    // Begun at 10.0 and done at 10.1, it keeps the next one waiting until 10.4.
    next = Time::RealSeconds() + rest * (Time::RealSeconds() - begun);
    return fmt::format("{}:{:02x}", salt, fmt::join(hash, ""));
}
} // namespace

std::string Password::Random()
{
    std::array<unsigned char, 16> bytes;
    if (RAND_bytes(bytes.data(), bytes.size()) != 1) throw std::runtime_error("there are no random bytes");
    return fmt::format("{:02x}", fmt::join(bytes, ""));
}

std::string Password::Digest(std::string_view secret)
{
    std::array<unsigned char, SHA256_DIGEST_LENGTH> digest;
    SHA256(reinterpret_cast<const unsigned char*>(secret.data()), secret.size(), digest.data());
    return fmt::format("{:02x}", fmt::join(digest, ""));
}

std::string Password::Seal(Server::Realm& realm, std::string_view password)
{
    return Sealed(realm, password, Random());
}

bool Password::Fits(Server::Realm& realm, std::string_view password, std::string_view sealed)
{
    // Without a colon the whole text becomes the salt, and the result is then too long to match.
    const std::string own = Sealed(realm, password, std::string(sealed.substr(0, sealed.find(':'))));
    // CRYPTO_memcmp needs equal lengths, and its time doesn't tell where the two differ.
    return own.size() == sealed.size() && CRYPTO_memcmp(own.data(), sealed.data(), own.size()) == 0;
}
