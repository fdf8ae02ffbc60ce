#pragma once

#include <span>
#include <string>
#include <string_view>

/// A module of windows as it travels: the shared library, the interface it was built with, and a signature over both.
/// Code is run only after both are checked. `scripts/package-module.sh` writes such a file.
class ModulePackage
{
public:
    /// Throws with the reason when the bytes are not a package of this build's signing key and interface.
    explicit ModulePackage(std::string_view bytes);

    std::string_view Library() const { return library; }
    std::string_view Signature() const { return signature; }

    /// Whether it says that it was built with this interface. Anybody may have signed it.
    static bool Fits(std::string_view bytes);
    /// Changes whenever a header does that windows are compiled with.
    static std::string_view Interface();

private:
    std::string_view library, signature;
};
