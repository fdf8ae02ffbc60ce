#pragma once

#include "engine/Geometry.h"
#include "engine/scene/Component.h"
#include "engine/scene/FieldText.h"

#include <vector>

/// Across or upright, for rules that hold for both.
enum class Axis
{
    X,
    Y
};
inline float& Along(Axis axis, Vector2& v) { return axis == Axis::X ? v.x : v.y; }
inline float Along(Axis axis, const Vector2& v) { return axis == Axis::X ? v.x : v.y; }

/// A component that knows how much room its object wants: a label that of its text, a layout that of what it arranges.
class WantsRoom
{
public:
    virtual ~WantsRoom() = default;
    /// For Y the width is settled already. Once it has been asked, report changes with SceneObject::Changed(Place).
    virtual float WantedSize(Axis axis) const = 0;
};

/// Left, bottom, right, top.
struct Edges
{
    float left = 0, bottom = 0, right = 0, top = 0;
    float Sum(Axis axis) const { return axis == Axis::X ? left + right : bottom + top; }
};
void FromText(std::string_view text, Edges& value);

/// Says how an object takes part in the layout above it.
class LayoutItem final : public Component
{
public:
    Vector2 size{-1, -1}; // what it wants, instead of what its components want; -1: ask them
    Vector2 share;        // its weight when room is left over
    bool ignored = false; // stays where it is
    MEMBERS(size, share, ignored)
};

/// Changes sizes and places below its object whenever something there changes.
class Layout : public Component
{
public:
    /// Puts the layouts on an object and below it in order now; the others wait for the next frame.
    static void Rebuild(SceneObject& object);
    /// Puts those in order that something has changed for.
    static void UpdateAll();
    static float Wanted(const SceneObject& object, Axis axis);

    void OnEnable() override;
    void OnDisable() override;

protected:
    virtual void Arrange(Axis axis) = 0;

private:
    struct Seen
    {
        uint32_t tree = 0, place = 0;
        Vector2 size;
        bool operator==(const Seen&) const = default;
    };
    Seen Now() const;
    static void Rebuild(SceneObject& object, Axis axis);
    Seen seen;
};

/// Gives its object the size that its content wants.
class FitToContent final : public Layout
{
public:
    bool width = false, height = true;
    MEMBERS(width, height)

protected:
    void Arrange(Axis axis) override;
};

/// Arranges the children of its object. Code that changes a setting reports it with SceneObject::Changed(Place).
class LayoutGroup : public Layout, public WantsRoom
{
public:
    Edges padding;
    Vector2 spacing;
    Vector2 align{0,
                  1}; // where they stand in room left over: (0, 0) in the lower left corner, (1, 1) in the upper right
    MEMBERS(padding, spacing, align)

protected:
    std::vector<SceneObject*> Items() const;
    /// Places a child by its distance from the upper left corner.
    static void Place(SceneObject& child, Axis axis, float distance, float size);
    float Inner(Axis axis) const;
    /// The part of the room left over that lies before the items.
    float Before(Axis axis, float left) const;
};

/// One beside or below the other.
class StackLayout final : public LayoutGroup
{
public:
    bool vertical = false;
    bool fitWidth = false, fitHeight = false;       // children get the size they want; else they keep theirs
    bool expandWidth = false, expandHeight = false; // and share what is left
    MEMBERS_AND(LayoutGroup, vertical, fitWidth, fitHeight, expandWidth, expandHeight)

    float WantedSize(Axis axis) const override;

protected:
    void Arrange(Axis axis) override;

private:
    bool IsMain(Axis axis) const { return (axis == Axis::Y) == vertical; }
    bool Fits(Axis axis) const { return axis == Axis::X ? fitWidth : fitHeight; }
    bool Expands(Axis axis) const { return axis == Axis::X ? expandWidth : expandHeight; }
    float SizeOf(const SceneObject& child, Axis axis) const;
};

/// In rows of equal cells.
class GridLayout final : public LayoutGroup
{
public:
    Vector2 cell{100, 100};
    int32_t columns = 0; // 0: as many as fit
    MEMBERS_AND(LayoutGroup, cell, columns)

    float WantedSize(Axis axis) const override;

protected:
    void Arrange(Axis axis) override;

private:
    int Columns() const;
};
