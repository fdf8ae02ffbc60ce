#pragma once

#include "engine/drawing/Sprite.h"
#include "engine/Random.h"
#include "engine/scene/SceneObject.h"
#include "framework/PoolControl.h"
#include "framework/ZCMusciObject.h"

#include <cstdint>
#include <filesystem>
#include <functional>
#include <span>
#include <string>
#include <vector>

/// How a file name becomes a path.
enum FFilePath : int32_t
{
    FP_Abs = 0,      // it is one
    FP_Cache = 1,    // in the writable folder
    FP_Relative = 2, // one of the resources
};

/// How the game makes objects from templates, keeps them for reuse, and finds its folders.
class ZEngineManager
{
public:
    /// The object that outlives all scenes; timers and routines without an owner belong to it.
    static void SetEngine(SceneObject* engine);
    static SceneObject* Engine();

    /// A copy of the template at that path; none when it is missing, which is logged.
    static SceneObject* Create(const std::string& name, SceneObject* parent);
    /// The same as a poolable object.
    static ZUnitObject* CreateObject(const std::string& name, SceneObject* parent);
    /// The same in one of the next frames, so that many at once don't hold up the game; for an owner that is still
    /// there.
    static void CreateObjectAsync(std::string name, std::function<void(SceneObject* made)> callBack, Owner owner);
    /// Finds a picture like that; none when it is missing.
    static void LoadPrefabAsync(std::string name, std::function<void(SpritePtr picture)> callBack, Owner owner);
    static SceneObject& CloneObject(const SceneObject& source, SceneObject* parent) { return source.Clone(parent); }
    static void Remove(SceneObject* object);

    /// From the shared pool, or new.
    static ZUnitObject* PoolObject(const std::string& name, SceneObject* parent);
    template <class T>
    static T* PoolObject(const std::string& name, SceneObject* parent)
    {
        return dynamic_cast<T*>(PoolObject(name, parent));
    }
    /// Back to the shared pool, or destroyed.
    static void DeletObject(ZUnitObject* object);

    /// Plays "Audio/" and the name. None when the sound is missing or its group is busy.
    static ZCMusciObject* PlaySound(const std::string& name, const SoundOptions& options = {});
    static ZCMusciObject* PlayMusic(const std::string& name, const std::string& group, float volume);
    static ZCMusciObject* GetSound(const std::string& group);
    /// Without a group all stop.
    static void StopSound(const std::string& group);
    static void StopSound(const ZCMusciObject* player);
    static void SetSoundVolume(float size);
    static void SetMusicVolume(float size);

    /// The writable folder, and what came with the program.
    static std::string WRPath();
    static std::string STREAMINGPATH();
    static std::string ASSETBUNDLE() { return WRPath() + "ZAssetbundle"; }

    /// Throws for a name that leaves its folder.
    static std::filesystem::path ConvertPath(const std::string& fileName, FFilePath pathType);

    /// MD5 as 32 lower-case digits.
    static std::string GetMD5HashFromFile(std::span<const uint8_t> bytes);
    static std::string GetMD5HashFromFile(const std::filesystem::path& file);
    /// Deletes the folder with all that is in it.
    static void DeletFile(const std::filesystem::path& folder);

    /// A shuffled copy.
    template <class T>
    static std::vector<T> RandomSortList(std::vector<T> list)
    {
        for (size_t left = list.size(); left > 1; --left)
            std::swap(list[static_cast<size_t>(Random::Range(0, static_cast<int32_t>(left)))], list[left - 1]);
        return list;
    }
};
