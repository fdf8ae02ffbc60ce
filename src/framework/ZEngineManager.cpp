#include "framework/ZEngineManager.h"

#include "engine/files/Files.h"
#include "engine/Log.h"
#include "engine/Platform.h"
#include "framework/Resources.h"

#include <openssl/evp.h>

namespace
{
Handle<SceneObject> engine;

PoolControl& SharedPool()
{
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

std::string ZEngineManager::GetMD5HashFromFile(std::span<const uint8_t> bytes)
{
    uint8_t digest[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    if (!EVP_Digest(bytes.data(), bytes.size(), digest, &size, EVP_md5(), nullptr))
        throw std::runtime_error("MD5 is not available");
    return fmt::format("{:02x}", fmt::join(digest, digest + size, ""));
}

std::string ZEngineManager::GetMD5HashFromFile(const std::filesystem::path& file)
{
    const auto bytes = Files::Read(file);
    if (!bytes) throw std::runtime_error("can't read " + file.string());
    return GetMD5HashFromFile(std::span(reinterpret_cast<const uint8_t*>(bytes->data()), bytes->size()));
}

void ZEngineManager::DeletFile(const std::filesystem::path& folder) { std::filesystem::remove_all(folder); }
