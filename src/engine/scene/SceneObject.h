#pragma once

#include "engine/Geometry.h"
#include "engine/scene/Component.h"
#include "engine/scene/Handle.h"

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// Where a control lies in its parent's rectangle. The anchors are shares of the parent (0 0 is its lower left corner);
/// the offsets are the distances of the own corners from them.
struct RectTransform
{
    Vector2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f};
    Vector2 offsetMin{-50, -50}, offsetMax{50, 50};
    Vector2 pivot{0.5f, 0.5f}; // the own point that position, turning and scale refer to

    bool operator==(const RectTransform&) const = default;
    Vector2 SizeDelta() const { return offsetMax - offsetMin; }
    Vector2 AnchoredPosition() const;
    void SetSizeDelta(Vector2 size);
    void SetAnchoredPosition(Vector2 position);
};

/// One thing in a scene: a place in the tree, a position, and the components that make it something.
/// It belongs to its parent, or to its scene when it has none; everybody else holds a Handle.
class SceneObject final : public Trackable
{
public:
    /// A new, empty object; without a parent it belongs to the active scene.
    static SceneObject& Create(std::string name, SceneObject* parent = nullptr);
    /// A copy with everything below it, at the same place under `parent` (none: beside this one).
    SceneObject& Clone(SceneObject* parent = nullptr) const;
    /// Hides it and makes every handle to it, its components and all below it read as none. The memory goes at the end
    /// of the frame.
    void Destroy();
    ~SceneObject();

    const std::string& Name() const { return name; }
    void SetName(std::string next) { name = std::move(next); }
    /// Names from the scene down, for logs and the driver.
    std::string Path() const;

    // ---- The tree
    SceneObject* Parent() const;
    /// Keeps the position relative to the parent, or with `keepPlace` the one in the world.
    void SetParent(SceneObject* parent, bool keepPlace = false);
    size_t ChildCount() const { return children.size(); }
    SceneObject& Child(size_t i) const { return *children.at(i); }
    /// A list of their own, so that the children may change while it is walked.
    std::vector<SceneObject*> Children() const;
    size_t SiblingIndex() const;
    void SetSiblingIndex(size_t index);
    void SetAsLastSibling() { SetSiblingIndex(SIZE_MAX); }
    /// The first object of that name below this one, depth first; none when there is none.
    SceneObject* Find(std::string_view name) const;
    bool IsBelow(const SceneObject& other) const;

    // ---- Shown or hidden
    void SetActive(bool active);
    bool IsActiveSelf() const { return activeSelf; }
    bool IsActive() const { return active; } ///< itself and everything above it

    // ---- Place
    Vector3 Position() const; ///< relative to the parent
    void SetPosition(const Vector3& position);
    float Rotation() const { return rotation; } ///< degrees, against the clock
    void SetRotation(float degrees);
    Vector2 Scale() const { return scale; }
    void SetScale(Vector2 scale);
    const Matrix& ToWorld() const;
    Vector3 WorldPosition() const;
    void SetWorldPosition(const Vector3& position);

    /// The rectangle's anchors, when it has one: all that stands in windows does.
    const RectTransform* Rect() const { return rect ? &*rect : nullptr; }
    void SetRect(const RectTransform& rect);
    /// The rectangle in the object's own space, where its pivot is (0, 0).
    Rectangle Area() const;

    // ---- What has changed. Whoever works something out from a tree keeps the counts and redoes it once they have
    // grown.
    enum class Change
    {
        Tree,  ///< which objects and components there are, their order, whether they are shown
        Place, ///< where and how large the objects below it are, and the room that it or one of them wants
        Look
    };
    /// How often that has changed, on this object or below it.
    uint32_t Changes(Change kind) const { return changes[static_cast<size_t>(kind)]; }
    void Changed(Change kind)
    {
        for (SceneObject* object = this; object; object = object->parent) ++object->changes[static_cast<size_t>(kind)];
    }

    /// Picks which cameras show the object; 5 is the user interface.
    int layer = 0;

    // ---- Components
    template <class T>
    T* Get() const
    {
        for (const auto& component : components)
            if (T* found = component->template As<T>()) return found;
        return nullptr;
    }
    /// The first one that is switched on.
    template <class T>
    T* GetEnabled() const
    {
        for (const auto& component : components)
            if (T* found = component->IsEnabled() ? component->template As<T>() : nullptr) return found;
        return nullptr;
    }
    template <class T>
    T& Add()
    {
        return static_cast<T&>(Add(ComponentType::Of<T>()));
    }
    template <class T>
    T& GetOrAdd()
    {
        T* found = Get<T>();
        return found ? *found : Add<T>();
    }
    /// The nearest one on this object or above.
    template <class T>
    T* GetInParents() const
    {
        for (const SceneObject* object = this; object; object = object->parent)
            if (T* found = object->Get<T>()) return found;
        return nullptr;
    }
    /// All on this object and below, hidden ones included, in drawing order.
    template <class T>
    std::vector<T*> GetAll() const
    {
        std::vector<T*> found;
        CollectAll(found);
        return found;
    }
    Component& Add(const ComponentType& type);
    const std::vector<std::unique_ptr<Component>>& Components() const { return components; }

private:
    friend class Scene;
    friend class Template;
    friend class Component;

    explicit SceneObject(std::string name) : name(std::move(name)) {}
    static SceneObject& Attach(std::unique_ptr<SceneObject> object, SceneObject* parent);
    std::unique_ptr<SceneObject> Detach();
    std::unique_ptr<SceneObject> Copy(class CopyMap& map) const;
    void Awake();
    void UpdateActive(bool parentActive);
    void EndLives();
    void Moved();
    void MovedBelow();
    void PlaceInParent() const;

    template <class T>
    void CollectAll(std::vector<T*>& found) const
    {
        for (const auto& component : components)
            if (T* wanted = component->template As<T>()) found.push_back(wanted);
        for (const auto& child : children) child->CollectAll(found);
    }

    std::string name;
    SceneObject* parent = nullptr;
    std::vector<std::unique_ptr<SceneObject>> children;
    std::vector<std::unique_ptr<Component>> components;
    bool activeSelf = true;
    bool active = false;
    bool awake = false;
    bool isScene = false;

    mutable Vector3 position;
    float rotation = 0;
    Vector2 scale{1, 1};
    std::optional<RectTransform> rect;

    std::array<uint32_t, 3> changes{};

    // Worked out when asked for, after something above or the object itself has moved.
    mutable Matrix toWorld;
    mutable Vector2 size;
    mutable bool moved = true;
};
