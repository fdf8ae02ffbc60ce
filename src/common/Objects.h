#pragma once

#include "engine/drawing/Texture.h"
#include "engine/scene/SceneObject.h"

#include <filesystem>
#include <string_view>
#include <vector>

class Camera;
class StateAnimator;

/// Small tools for scene objects; more of the kind stand in ui/Layouts.h. A component that is added when it is missing:
/// SceneObject::GetOrAdd.
namespace GTTools
{
/// `path` is a name, or names with "/" between them; it may begin at any depth, the nearest first.
SceneObject* FindChild(const SceneObject& node, std::string_view path);
template <class T>
T* FindChild(const SceneObject& node, std::string_view path)
{
    const SceneObject* found = FindChild(node, path);
    return found ? found->Get<T>() : nullptr;
}
/// Appends all that is below it, each child before its own children.
void FindAllChildren(const SceneObject& node, std::vector<SceneObject*>& list);
/// The node itself or the first below it that has the name.
SceneObject* GetBone(SceneObject& node, std::string_view name);
SceneObject* GetRootObject(SceneObject* object);
/// A copy of `model` takes the object's parent and scale, and the object goes. None without either.
SceneObject* ReplacedByPrefab(SceneObject* object, const SceneObject* model);

enum class Tags : int32_t
{
    MainCamera,
    UI,
    Player,
    Effect,
    Trail
};
/// Says what its object is for.
struct Tagged final : Component
{
    Tags tag{};
    MEMBERS(tag)
};
void SetTag(SceneObject* object, Tags tag);

/// Whether they are nearer to each other than that; not when one is missing.
bool CheckDistance(const SceneObject* a, const SceneObject* b, float distance);
/// Where a line from 20 above the point straight down first meets a collider of that layer; zero when it meets none
/// within 100.
Vector3 GroundPosition(const Vector3& point, int32_t layer);

// ---- The particles on an object and below it
void SetParticleSystemScale(SceneObject& object, float scale);
void SetParticleSystemVisible(SceneObject& object, bool isVisible);

// ---- Pictures
/// The same texture when it has that size, else a new one.
std::shared_ptr<Texture> Realloc(std::shared_ptr<Texture> texture, Vector2Int size);
/// Writes what the camera sees as a PNG file, as large as its target or 1024 by 1024; it has no target afterwards.
/// A failure is logged.
bool SaveRenderTexture(Camera& camera, const std::filesystem::path& file);

// ---- Animators. Lengths are seconds; 0 without an animator or a state.
float GetCurrentStateLength(const StateAnimator* animator);
/// Holds the animator at the start of that state, or of the present one, so that Sample can show any moment of it.
float Bake(StateAnimator& animator, std::string_view action);
float BakeCurrent(StateAnimator& animator);
void Sample(StateAnimator* animator, float time);
} // namespace GTTools
