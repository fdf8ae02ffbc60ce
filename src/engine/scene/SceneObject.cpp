/*
 * Grows, rearranges and takes down a tree of objects in which each parent owns its children. An
 * object is attached first and woken afterwards, so the hooks of its components already find it in
 * its place; whether it is shown is then handed down from parent to child. Places are worked out
 * late: a change only marks the object and what is below it, and the next question for a place
 * computes the marked ones from the top down. Hooks may change the tree during a walk, so the
 * loops that call them go by index or over a copied list of children.
 */
#include "engine/scene/SceneObject.h"

#include "engine/scene/Scene.h"

#include <algorithm>

// The pivot's distance from its anchor: offsets of -50 and 50 with a pivot of 0.5 give -50 + 100 *
// 0.5 = 0.
Vector2 RectTransform::AnchoredPosition() const
{
    const Vector2 size = SizeDelta();
    return {offsetMin.x + size.x * pivot.x, offsetMin.y + size.y * pivot.y};
}

void RectTransform::SetAnchoredPosition(Vector2 position)
{
    const Vector2 step = position - AnchoredPosition();
    offsetMin += step;
    offsetMax += step;
}

void RectTransform::SetSizeDelta(Vector2 size)
{
    const Vector2 position = AnchoredPosition();
    offsetMin = {position.x - size.x * pivot.x, position.y - size.y * pivot.y};
    offsetMax = offsetMin + size;
}

SceneObject& SceneObject::Create(std::string name, SceneObject* parent)
{
    SceneObject& object = Attach(std::unique_ptr<SceneObject>(new SceneObject(std::move(name))), parent);
    object.Awake();
    return object;
}

SceneObject::~SceneObject() = default;

SceneObject& SceneObject::Attach(std::unique_ptr<SceneObject> object, SceneObject* parent)
{
    if (!parent) parent = &Scene::Active();
    object->parent = parent;
    parent->children.push_back(std::move(object));
    SceneObject& attached = *parent->children.back();
    // MovedBelow stops at an object that is marked already, so the mark is cleared to make it go
    // on to the children.
    attached.moved = false;
    attached.MovedBelow();
    parent->Changed(Change::Tree);
    return attached;
}

std::unique_ptr<SceneObject> SceneObject::Detach()
{
    auto& siblings = parent->children;
    const auto at = siblings.begin() + static_cast<std::ptrdiff_t>(SiblingIndex());
    // Ownership is taken out before the erase, which would otherwise delete the object.
    std::unique_ptr<SceneObject> self = std::move(*at);
    siblings.erase(at);
    // Counted while the parent is still known; the pointer is cleared only afterwards.
    parent->Changed(Change::Tree);
    parent = nullptr;
    return self;
}

// ---- Birth and end

SceneObject& SceneObject::Clone(SceneObject* under) const
{
    // Two passes: Copy first makes every object and component and notes the pairs of objects in
    // the map, then fill copies the members. By then each object of the tree has its counterpart,
    // even one that stands further down. The copy wakes last, so OnCreate sees the copied members.
    CopyMap map;
    SceneObject& copy = Attach(Copy(map), under ? under : parent);
    const auto fill = [&map](const auto& self, const SceneObject& from, SceneObject& to) -> void
    {
        for (size_t i = 0; i < from.components.size(); ++i)
            from.components[i]->type->copy(*from.components[i], *to.components[i], map);
        for (size_t i = 0; i < from.children.size(); ++i) self(self, *from.children[i], *to.children[i]);
    };
    fill(fill, *this, copy);
    copy.Awake();
    return copy;
}

std::unique_ptr<SceneObject> SceneObject::Copy(CopyMap& map) const
{
    std::unique_ptr<SceneObject> copy(new SceneObject(name));
    map.Add(this, copy.get());
    copy->activeSelf = activeSelf;
    copy->layer = layer;
    copy->position = Position();
    copy->rotation = rotation;
    copy->scale = scale;
    copy->rect = rect;
    for (const auto& component : components)
    {
        // Same order as in the original, because Clone's second pass pairs components by index.
        auto& made = copy->components.emplace_back(component->type->create());
        made->type = component->type;
        made->object = copy.get();
        made->enabled = component->enabled;
    }
    for (const auto& child : children)
    {
        copy->children.push_back(child->Copy(map));
        copy->children.back()->parent = copy.get();
    }
    return copy;
}

void SceneObject::Awake()
{
    // Prototypes of templates are never awake, nor is anything below them.
    if (awake || !parent->awake) return;
    const auto wake = [](const auto& self, SceneObject& object) -> void
    {
        object.awake = true;
        for (size_t i = 0; i < object.components.size(); ++i)
            Scene::Guarded(*object.components[i], &Component::OnCreate);
        // The list is taken after the hooks have run, so it holds children that they created;
        // those have been woken by Create and are skipped.
        for (SceneObject* child : object.Children())
            if (!child->awake) self(self, *child);
        // One that has moved itself meanwhile takes part already, and those below it don't yet.
        if (object.active)
            for (SceneObject* child : object.Children()) child->UpdateActive(true);
    };
    wake(wake, *this);
    // The object is shown only after everything below it has had its OnCreate. A hook may have
    // destroyed it, and Detach then leaves no parent.
    if (parent) UpdateActive(parent->active);
}

void SceneObject::Destroy()
{
    if (!IsAlive() || isScene) return;
    // Hidden first, so that its components update their running state before any OnDestroy is
    // called. Children are told before their parents, and handles still work in these hooks
    // because the lives end only after them.
    UpdateActive(false);
    const auto tell = [](const auto& self, SceneObject& object) -> void
    {
        for (SceneObject* child : object.Children()) self(self, *child);
        if (object.awake)
            for (size_t i = 0; i < object.components.size(); ++i)
                Scene::Guarded(*object.components[i], &Component::OnDestroy);
    };
    tell(tell, *this);
    if (!IsAlive()) return; // a hook has destroyed it already
    EndLives();
    Scene::FreeLater(Detach());
}

void SceneObject::EndLives()
{
    EndLife();
    for (const auto& component : components)
    {
        Routines::StopAll(component.get());
        component->EndLife();
    }
    for (const auto& child : children) child->EndLives();
}

Component& SceneObject::Add(const ComponentType& type)
{
    // The reference stays good when a hook adds more components, since the list holds pointers. On
    // an object that is not awake yet, OnCreate is left to Awake.
    Component& component = *components.emplace_back(type.create());
    component.type = &type;
    component.object = this;
    Changed(Change::Tree);
    if (awake)
    {
        Scene::Guarded(component, &Component::OnCreate);
        component.UpdateRunning();
    }
    return component;
}

// ---- The tree

std::string SceneObject::Path() const { return Parent() ? Parent()->Path() + "/" + name : name; }

// Top objects do have a parent inside, the scene's own object, but callers get none for it; Path
// therefore starts below the scene.
SceneObject* SceneObject::Parent() const { return parent && !parent->isScene ? parent : nullptr; }

void SceneObject::SetParent(SceneObject* next, bool keepPlace)
{
    if (!next) next = &Scene::Active();
    // Going under itself or one of its own descendants would cut the branch off into a ring.
    if (next == parent || next == this || next->IsBelow(*this)) return;
    // Has to be read before Detach, as it depends on the old parent. Only the position is kept in
    // the world; rotation and scale stay relative.
    const Vector3 place = keepPlace ? WorldPosition() : Vector3();
    std::unique_ptr<SceneObject> self = Detach();
    Attach(std::move(self), next);
    if (keepPlace) SetWorldPosition(place);
    // Matters for an object that comes from a tree that was never woken. For one already awake it
    // returns at once, and the next line adapts it to the new parent.
    Awake();
    UpdateActive(parent->active);
}

std::vector<SceneObject*> SceneObject::Children() const
{
    std::vector<SceneObject*> list;
    list.reserve(children.size());
    for (const auto& child : children) list.push_back(child.get());
    return list;
}

size_t SceneObject::SiblingIndex() const
{
    const auto& siblings = parent->children;
    size_t index = siblings.size() - 1; // from the back, where a scene begins to destroy its objects
    while (siblings[index].get() != this) --index;
    return index;
}

void SceneObject::SetSiblingIndex(size_t index)
{
    auto& siblings = parent->children;
    const auto from = siblings.begin() + static_cast<std::ptrdiff_t>(SiblingIndex());
    const auto to = siblings.begin() + static_cast<std::ptrdiff_t>(std::min(index, siblings.size() - 1));
    // Only the stretch between both places shifts. In A B C D, moving B to 2 gives A C B D, and
    // moving D to 1 gives A D B C. Too large an index means the last place.
    if (from < to)
        std::rotate(from, from + 1, to + 1);
    else
        std::rotate(to, from, from + 1);
    parent->Changed(Change::Tree);
}

SceneObject* SceneObject::Find(std::string_view wanted) const
{
    for (const auto& child : children)
    {
        // All below one child is searched before the next child, so a deep match can win over a
        // later one higher up.
        if (child->name == wanted) return child.get();
        if (SceneObject* found = child->Find(wanted)) return found;
    }
    return nullptr;
}

bool SceneObject::IsBelow(const SceneObject& other) const
{
    for (const SceneObject* above = parent; above; above = above->parent)
        if (above == &other) return true;
    return false;
}

void SceneObject::SetActive(bool next)
{
    if (activeSelf == next) return;
    activeSelf = next;
    Changed(Change::Tree);
    if (parent) UpdateActive(parent->active);
}

void SceneObject::UpdateActive(bool parentActive)
{
    const bool next = activeSelf && parentActive && awake;
    // When nothing changes here, nothing changes below either, and the walk ends.
    if (next == active) return;
    active = next;
    for (size_t i = 0; i < components.size(); ++i) components[i]->UpdateRunning();
    // A hook may have moved or destroyed a child of the list, or switched this object again; hence
    // the check of the parent and the use of the present value of active.
    for (SceneObject* child : Children())
        if (child->parent == this) child->UpdateActive(active);
}

// ---- Place

void SceneObject::Moved()
{
    if (parent) parent->Changed(Change::Place);
    MovedBelow();
}

void SceneObject::MovedBelow()
{
    if (moved) return; // then so is all below
    moved = true;
    for (const auto& child : children) child->MovedBelow();
}

void SceneObject::PlaceInParent() const
{
    if (!moved) return;
    // The parent is brought up to date next, so an object without the mark never has a marked one
    // above it. MovedBelow relies on that when it stops early.
    moved = false;
    if (!parent)
    {
        toWorld = {};
        return;
    }
    parent->PlaceInParent();
    if (rect)
    {
        // In a parent reaching from -100 to 100, anchors 0 and 1 with offsets 10 and -10 give low
        // -90 and high 90: a size of 180 and, with a pivot of 0.5, position 0.
        const Rectangle outer = parent->Area();
        const Vector2 low{outer.x + rect->anchorMin.x * outer.width + rect->offsetMin.x,
                          outer.y + rect->anchorMin.y * outer.height + rect->offsetMin.y};
        const Vector2 high{outer.x + rect->anchorMax.x * outer.width + rect->offsetMax.x,
                           outer.y + rect->anchorMax.y * outer.height + rect->offsetMax.y};
        size = high - low;
        position.x = low.x + size.x * rect->pivot.x;
        position.y = low.y + size.y * rect->pivot.y;
    }
    toWorld = parent->toWorld * Matrix::Of(position.Flat(), rotation, scale);
}

Vector3 SceneObject::Position() const
{
    if (rect && parent) PlaceInParent();
    return position;
}

void SceneObject::SetPosition(const Vector3& next)
{
    if (Position() == next) return;
    if (rect)
    {
        // The rectangle is the source that x and y are worked out from, so its offsets must take
        // the step too, or the next PlaceInParent would undo the move.
        const Vector2 step = next.Flat() - Position().Flat();
        rect->offsetMin += step;
        rect->offsetMax += step;
    }
    position = next;
    Moved();
}

void SceneObject::SetRotation(float degrees)
{
    if (rotation == degrees) return;
    rotation = degrees;
    Moved();
}

void SceneObject::SetScale(Vector2 next)
{
    if (scale == next) return;
    scale = next;
    Moved();
}

const Matrix& SceneObject::ToWorld() const
{
    PlaceInParent();
    return toWorld;
}

Vector3 SceneObject::WorldPosition() const
{
    float z = 0;
    // Depth is no part of the matrix; it simply adds up along the parents, untouched by scale.
    for (const SceneObject* object = this; object; object = object->parent) z += object->position.z;
    const Matrix& place = ToWorld();
    return {place.x, place.y, z};
}

void SceneObject::SetWorldPosition(const Vector3& place)
{
    const Vector2 inParent = parent->ToWorld().Inverse() * place.Flat();
    // The difference in brackets is the depth of all the parents: with 2 from them, a wanted 5
    // gives an own z of 3.
    SetPosition({inParent, place.z - (WorldPosition().z - position.z)});
}

void SceneObject::SetRect(const RectTransform& next)
{
    if (rect == next) return;
    rect = next;
    Moved();
}

Rectangle SceneObject::Area() const
{
    if (!rect) return {};
    PlaceInParent();
    return {-rect->pivot.x * size.x, -rect->pivot.y * size.y, size.x, size.y};
}
