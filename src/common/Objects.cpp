/*
 * Finds, replaces and measures scene objects, and works the particles, cameras and animators on
 * them. FindChild follows a path through ChildNamed, which sees direct children only, and calls
 * itself to look deeper. The animator functions work on the animator's present state: Bake halts
 * it in a chosen one, and Sample then moves within it.
 */
#include "common/Objects.h"

#include "engine/drawing/Camera.h"
#include "engine/drawing/ParticleSystem.h"
#include "engine/files/Files.h"
#include "engine/Guarded.h"
#include "engine/scene/Collider.h"
#include "engine/scene/StateAnimator.h"

namespace
{
SceneObject* ChildNamed(const SceneObject& parent, std::string_view name)
{
    for (size_t i = 0; i < parent.ChildCount(); ++i)
        if (parent.Child(i).Name() == name) return &parent.Child(i);
    return nullptr;
}
} // namespace

namespace GTTools
{
COMPONENT(Tagged)

SceneObject* FindChild(const SceneObject& node, std::string_view path)
{
    const auto names = SplitText(path, '/');
    SceneObject* found = names.empty() ? nullptr : ChildNamed(node, names[0]);
    for (size_t i = 1; found && i < names.size(); ++i) found = ChildNamed(*found, names[i]);
    // Goes down only when the whole path wasn't found from this node, and searches one child's
    // entire subtree before the next child's.
    for (size_t i = 0; !found && i < node.ChildCount(); ++i) found = FindChild(node.Child(i), path);
    return found;
}

void FindAllChildren(const SceneObject& node, std::vector<SceneObject*>& list)
{
    for (SceneObject* child : node.Children())
    {
        list.push_back(child);
        FindAllChildren(*child, list);
    }
}

SceneObject* GetBone(SceneObject& node, std::string_view name)
{
    if (name.empty()) return nullptr;
    return node.Name() == name ? &node : node.Find(name);
}

SceneObject* GetRootObject(SceneObject* object)
{
    while (object && object->Parent()) object = object->Parent();
    return object;
}

SceneObject* ReplacedByPrefab(SceneObject* object, const SceneObject* model)
{
    if (!object || !model) return nullptr;
    SceneObject& copy = model->Clone(object);
    copy.SetParent(object->Parent());
    copy.SetScale(object->Scale());
    // Comes last, because the copy takes its parent and scale from the object first.
    object->Destroy();
    return &copy;
}

void SetTag(SceneObject* object, Tags tag)
{
    if (object) object->GetOrAdd<Tagged>().tag = tag;
}

bool CheckDistance(const SceneObject* a, const SceneObject* b, float distance)
{
    return a && b && (a->WorldPosition() - b->WorldPosition()).Flat().Length() < distance;
}

Vector3 GroundPosition(const Vector3& point, int32_t layer)
{
    constexpr int32_t stepsInUnit = 20;
    for (int32_t step = 0; step <= 100 * stepsInUnit; ++step)
    {
        // Steps of 1/20 downwards: step 400 is at the point's own height, and the last, 2000, is
        // 80 below it.
        const Vector2 at{point.x, point.y + 20 - static_cast<float>(step) / stepsInUnit};
        // The mask keeps the shift within the 32 bits of an int.
        if (!Collider::FindAt(at, 1 << (layer & 31)).empty()) return {at, point.z};
    }
    return {};
}

void SetParticleSystemScale(SceneObject& object, float scale)
{
    for (ParticleSystem* particles : object.GetAll<ParticleSystem>())
    {
        // Multiplies the present values, so calls add up: 2 and then 0.5 leads back to the start.
        particles->startSize *= scale;
        particles->startSpeed *= scale;
    }
}

void SetParticleSystemVisible(SceneObject& object, bool isVisible)
{
    for (ParticleSystem* particles : object.GetAll<ParticleSystem>()) isVisible ? particles->Play() : particles->Stop();
}

std::shared_ptr<Texture> Realloc(std::shared_ptr<Texture> texture, Vector2Int size)
{
    const bool fits = texture && texture->width == size.x && texture->height == size.y;
    return fits ? texture : std::make_shared<Texture>(size.x, size.y);
}

bool SaveRenderTexture(Camera& camera, const std::filesystem::path& file)
{
    if (!camera.targetTexture) camera.targetTexture = std::make_shared<Texture>(1024, 1024);
    camera.Render();
    // Takes the target off the camera before writing, so that it is gone even when the writing
    // fails.
    const auto picture = std::exchange(camera.targetTexture, nullptr);
    return Guarded(file.string(), [&] { Files::Write(file, pictureFormat.write(*picture)); });
}

float GetCurrentStateLength(const StateAnimator* animator)
{
    return animator && animator->Current() ? animator->Current()->length : 0;
}

float Bake(StateAnimator& animator, std::string_view action)
{
    if (!animator.Has(action)) return 0;
    animator.Play(action);
    // Nothing here sets the speed back; whoever wants the animator to run again has to do so.
    animator.speed = 0;
    return GetCurrentStateLength(&animator);
}

float BakeCurrent(StateAnimator& animator) { return animator.Current() ? Bake(animator, animator.Current()->name) : 0; }

void Sample(StateAnimator* animator, float time)
{
    // Play takes the moment as a share of the state: 0.5 seconds into a state of 2 is 0.25. The
    // test for a length above 0 covers a missing animator or state and keeps the division from 0.
    if (const float length = GetCurrentStateLength(animator); length > 0)
        animator->Play(animator->Current()->name, time / length);
}
} // namespace GTTools
