#include "framework/hotfix/ModulePackage.h"

#include "build/BuildFacts.h"

#include <memory>
#include <openssl/bio.h>
#include <openssl/evp.h>
#include <openssl/pem.h>
#include <stdexcept>

namespace
{
constexpr size_t signatureSize = 64; // Ed25519
constexpr size_t interfaceSize = 64; // SHA-256 as hexadecimal digits

bool IsSigned(std::string_view bytes, std::string_view signature)
{
    const std::unique_ptr<BIO, decltype(&BIO_free)> text(BIO_new_mem_buf(BuildFacts::signingKey, -1), BIO_free);
    const std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key(
        PEM_read_bio_PUBKEY(text.get(), nullptr, nullptr, nullptr), EVP_PKEY_free);
    const std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> check(EVP_MD_CTX_new(), EVP_MD_CTX_free);
    const auto data = [](std::string_view view) { return reinterpret_cast<const uint8_t*>(view.data()); };
    return key && EVP_DigestVerifyInit(check.get(), nullptr, nullptr, nullptr, key.get()) == 1 &&
           EVP_DigestVerify(check.get(), data(signature), signature.size(), data(bytes), bytes.size()) == 1;
}
} // namespace

ModulePackage::ModulePackage(std::string_view bytes)
{
    if (bytes.size() <= interfaceSize + signatureSize) throw std::runtime_error("the module of windows is cut short");
    const std::string_view signed_ = bytes.substr(0, bytes.size() - signatureSize);
    signature = bytes.substr(signed_.size());
    if (!IsSigned(signed_, signature))
        throw std::runtime_error("the module of windows is not signed by this build's key");
    library = signed_.substr(0, signed_.size() - interfaceSize);
    if (signed_.substr(library.size()) != Interface())
        throw std::runtime_error("the module of windows was built for another version of the program");
}

bool ModulePackage::Fits(std::string_view bytes)
{
    return bytes.size() > interfaceSize + signatureSize &&
           bytes.substr(bytes.size() - interfaceSize - signatureSize, interfaceSize) == Interface();
}

std::string_view ModulePackage::Interface() { return BuildFacts::interface; }
