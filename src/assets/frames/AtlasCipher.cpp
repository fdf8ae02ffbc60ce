/*
 * Enciphers and deciphers whole atlas files with AES-256 in CBC mode through OpenSSL. Both
 * directions share one helper, which derives the key afresh from DataManager's setting on each
 * call, so bytes can be read back only under the setting that wrote them. Whether a folder's files
 * are enciphered is a separate question, which callers must ask first.
 */
#include "assets/frames/AtlasCipher.h"

#include "common/Texts.h"
#include "config/DataManager.h"

#include <algorithm>
#include <array>
#include <memory>
#include <openssl/evp.h>
#include <stdexcept>

namespace
{
constexpr size_t keySize = 32, blockSize = 16;

/// The key, and behind it the first block.
std::array<unsigned char, keySize + blockSize> GenerateKeyAndIV(std::string_view text)
{
    // SHA-384 yields 48 bytes, exactly the 32 of the key and the 16 of the first block.
    std::array<unsigned char, keySize + blockSize> digest;
    if (text.empty() || !EVP_Digest(text.data(), text.size(), digest.data(), nullptr, EVP_sha384(), nullptr))
        throw std::runtime_error("there is no key for the atlases");
    return digest;
}

std::string Cipher(std::string_view bytes, bool enciphers)
{
    const auto key = GenerateKeyAndIV(ZCommonFunction::Base64Encode(DataManager::EncryptionBytes()));
    const std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> cipher(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    // Padding adds 1 to 16 bytes when enciphering: 32 bytes become 48.
    std::string result(bytes.size() + blockSize, 0);
    auto* const to = reinterpret_cast<unsigned char*>(result.data());
    int most = 0, rest = 0;
    if (!cipher ||
        !EVP_CipherInit_ex(cipher.get(), EVP_aes_256_cbc(), nullptr, key.data(), key.data() + keySize, enciphers) ||
        !EVP_CipherUpdate(cipher.get(), to, &most, reinterpret_cast<const unsigned char*>(bytes.data()),
                          static_cast<int>(bytes.size())) ||
        !EVP_CipherFinal_ex(cipher.get(), to + most, &rest))
        throw std::runtime_error("the atlas is damaged, or has another key");
    // Deciphering those 48 cuts a buffer of 64 back to 32.
    result.resize(static_cast<size_t>(most + rest));
    return result;
}
} // namespace

bool AtlasCipher::IsUsedFor(std::string_view folder)
{
    constexpr std::string_view folders[] = {"Hair", "Hum",    "HumEffect",    "Magic",  "Mon",
                                            "Npc",  "Shield", "ShieldEffect", "Weapon", "WeaponEffect"};
    return std::ranges::count(folders, folder) > 0;
}

std::string AtlasCipher::DecryptData(std::string_view bytes) { return Cipher(bytes, false); }
std::string AtlasCipher::EncryptData(std::string_view bytes) { return Cipher(bytes, true); }
