/*
 * Makes objects from templates, directly, from the shared pool or spread over several frames, and
 * turns file names into paths. Create is the base: the pool comes back to it through CreateObject,
 * and the delayed version calls it from a routine. Routines that wait to load share one time
 * budget per frame. The engine object is held by a handle and also serves as a parent for idle
 * pool objects.
 */
#include "framework/ZEngineManager.h"

#include "engine/files/Files.h"
#include "engine/Log.h"
#include "engine/Platform.h"
#include "engine/scene/Routine.h"
#include "engine/text/SmallLetters.h"
#include "engine/time/Time.h"
#include "framework/Resources.h"
#include "framework/ZEngine.h"

#include <openssl/evp.h>

namespace
{
Handle<SceneObject> engine;

PoolControl& SharedPool()
{
    // Made on first use by the plain constructor, so it has no parent object of its own.
    static PoolControl pool;
    return pool;
}
} // namespace

void ZEngineManager::SetEngine(SceneObject* object) { engine = object; }
SceneObject* ZEngineManager::Engine() { return engine.Get(); }

SceneObject* ZEngineManager::Create(const std::string& name, SceneObject* parent)
{
    const SceneObject* source = Resources::Template(name);
    if (source) return &source->Clone(parent);
    Log::Error("没有控件" + name);
    return nullptr;
}

ZUnitObject* ZEngineManager::CreateObject(const std::string& name, SceneObject* parent)
{
    SceneObject* object = Create(name, parent);
    return object ? &object->GetOrAdd<ZUnitObject>() : nullptr;
}

/// A frame loads what it can in a few milliseconds, and at least one thing.
static Routine LoadInTurn(std::function<void()> load)
{
    // Shared by all waiting loads, which is what makes the limit count for the frame and not for
    // each of them.
    static int64_t frame = -1;
    static double begun = 0;
    co_await Until(
        []
        {
            constexpr double enough = 0.004; // seconds
            // The first check in a frame restarts the budget, so it passes however long the last
            // load took. With loads of 3 ms, the checks at 0 and 3 ms pass; the one at 6 ms waits
            // for the next frame.
            if (frame != Time::FrameCount()) begun = Time::RealSeconds();
            frame = Time::FrameCount();
            return Time::RealSeconds() - begun < enough;
        });
    load();
}

void ZEngineManager::CreateObjectAsync(std::string name, std::function<void(SceneObject*)> callBack, Owner owner)
{
    // Copies the name, because it is also handed to Start below.
    const auto create = [name, callBack = std::move(callBack)] { callBack(Create(name, nullptr)); };
    Routines::Start(std::move(owner), LoadInTurn(create), name);
}

void ZEngineManager::LoadPrefabAsync(std::string name, std::function<void(SpritePtr)> callBack, Owner owner)
{
    // Unlike the objects above, a picture that isn't found isn't logged here; the callback gets
    // whatever the search returned.
    const auto find = [name, callBack = std::move(callBack)] { callBack(Sprite::find(name)); };
    Routines::Start(std::move(owner), LoadInTurn(find), name);
}

void ZEngineManager::Remove(SceneObject* object)
{
    if (object) object->Destroy();
}

ZUnitObject* ZEngineManager::PoolObject(const std::string& name, SceneObject* parent)
{
    return SharedPool().Create(name, parent);
}

void ZEngineManager::DeletObject(ZUnitObject* object) { SharedPool().Delete(object); }

std::string ZEngineManager::WRPath() { return Platform::Get().writableFolder.string() + "/"; }
std::string ZEngineManager::STREAMINGPATH() { return Platform::Get().packagedFolder.string() + "/"; }

std::filesystem::path ZEngineManager::ConvertPath(const std::string& fileName, FFilePath pathType)
{
    if (pathType == FP_Cache) return Files::Under(WRPath(), fileName);
    // An absolute path is returned as it is, without the check that Files::Under makes for the
    // others.
    if (pathType != FP_Relative) return fileName;
    // Asks for an existing engine first, so that paths can be made before there is one; they then
    // lead to the bundle folder.
    if (ZEngine::FindInstance() && ZEngine::Instance().IsNoPack) return Files::Under(STREAMINGPATH(), fileName);
    // Names in the bundle folder are in small letters, while the packaged folder above is searched
    // with the name as given.
    return Files::Under(ASSETBUNDLE(), SmallLetters(fileName));
}

std::string ZEngineManager::GetMD5HashFromFile(std::span<const uint8_t> bytes)
{
    uint8_t digest[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    if (!EVP_Digest(bytes.data(), bytes.size(), digest, &size, EVP_md5(), nullptr))
        throw std::runtime_error("MD5 is not available");
    // Two digits for each byte, with a leading zero: 10 becomes 0a. The 16 bytes of an MD5 so give
    // 32 digits.
    return fmt::format("{:02x}", fmt::join(digest, digest + size, ""));
}

std::string ZEngineManager::GetMD5HashFromFile(const std::filesystem::path& file)
{
    const auto bytes = Files::Read(file);
    // An unreadable file throws, so it can't be mistaken for an empty one, which has a valid hash.
    if (!bytes) throw std::runtime_error("can't read " + file.string());
    return GetMD5HashFromFile(std::span(reinterpret_cast<const uint8_t*>(bytes->data()), bytes->size()));
}

// A folder that doesn't exist is no error; other failures throw.
void ZEngineManager::DeletFile(const std::filesystem::path& folder) { std::filesystem::remove_all(folder); }
