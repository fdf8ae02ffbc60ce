#include "framework/hotfix/Hotfix.h"

#include "engine/Guarded.h"
#include "engine/Log.h"
#include "framework/hotfix/ModulePackage.h"

#include <dlfcn.h>
#include <map>
#include <memory>
#include <stdexcept>
#include <sys/mman.h>
#include <unistd.h>

namespace
{
std::unique_ptr<Hotfix> holder;

using Entry = void (*)(Hotfix&);
std::map<std::string, Entry, std::less<>> loaded; // by their packages' signatures

/// The library never touches the disk, so nobody can change it between the check and the load. It stays loaded to the
/// end, because open windows run its code; so does its file, whose number must not come twice: it is the library's
/// name.
void* Load(std::string_view library)
{
    const int file = memfd_create("ZHotfix", MFD_CLOEXEC);
    if (file < 0) throw std::runtime_error("no memory for the module of windows");
    while (!library.empty())
    {
        const ssize_t written = write(file, library.data(), library.size());
        if (written <= 0)
        {
            close(file);
            throw std::runtime_error("no memory for the module of windows");
        }
        library.remove_prefix(static_cast<size_t>(written));
    }
    void* module = dlopen(fmt::format("/proc/self/fd/{}", file).c_str(), RTLD_NOW | RTLD_LOCAL);
    if (!module) throw std::runtime_error(fmt::format("the module of windows can't be loaded: {}", dlerror()));
    return module;
}
} // namespace

void Hotfix::SyncLoadHotfixAssembly(std::string_view package)
{
    const ModulePackage checked(package);
    if (const auto known = loaded.find(checked.Signature()); known != loaded.end())
    {
        start = known->second;
        return;
    }
    void* module = Load(checked.Library());
    const auto entry = reinterpret_cast<Entry>(dlsym(module, "ZHotfixStart"));
    if (!entry) throw std::runtime_error("the module of windows has no entry");
    loaded.emplace(checked.Signature(), entry);
    start = entry;
}

void Hotfix::GotoHotfix()
{
    if (start)
        Guarded("定位在=ZHotfix.Init---", [this] { start(*this); });
    else
        Log::Info("-----------appDomain是空的------------------");
}

Hotfix& Game::Hotfix()
{
    if (!holder) holder = std::make_unique<::Hotfix>();
    return *holder;
}

void Game::Close() { holder.reset(); }
