#pragma once

#include "engine/drawing/Camera.h"
#include "engine/drawing/DrawList.h"
#include "engine/scene/SceneObject.h"

#include <span>
#include <utility>
#include <vector>

class Graphic;

/// Draws the graphics below its object and finds them for fingers. The outermost canvas fits itself to the screen;
/// those within it may have their own place in the drawing order, as windows do.
class Canvas final : public Component
{
public:
    // ---- Of the outermost one
    Vector2 reference{1280, 720}; // its units across or up the screen
    float match = 1;              // 0: the screen is reference.x units wide, 1: it is reference.y units high
    Handle<Camera> camera;        // whose view it fills; none: one unit of the world is a pixel

    bool raycaster = true; // fingers find its graphics

    MEMBERS(reference, match, camera, raycaster, ownSorting, sortingOrder)

    /// From now on it is drawn over all canvases of a lower order, wherever it stands in the tree, and outside of any
    /// mask above it.
    void SetSortingOrder(int32_t order);
    int32_t SortingOrder() const { return sortingOrder; }

    // ---- All canvases together; each of these first brings sizes and layouts up to date.
    static void DrawAll(DrawList& list);
    /// The objects whose graphics a finger at that pixel touches, topmost first.
    static std::vector<SceneObject*> FindAt(Vector2 pixel);
    /// The first of these, or none. It allocates nothing, so it may be asked in every frame.
    static SceneObject* TopAt(Vector2 pixel);
    /// The upright rectangle around an object or a part of it, in pixels.
    static Rectangle AreaOnScreen(const SceneObject& object);
    static Rectangle AreaOnScreen(const SceneObject& object, const Rectangle& part);
    /// A pixel in the object's own space.
    static Vector2 ToLocal(const SceneObject& object, Vector2 pixel);

    void OnEnable() override;
    void OnDisable() override;

private:
    /// What an object gets from those above it.
    struct Surroundings
    {
        float alpha = 1;
        bool takesPointer = true;
        int clip = -1;
        bool operator==(const Surroundings&) const = default;
    };
    struct Item
    {
        Graphic* graphic;
        Surroundings around;
        bool hasChanged = false; // the last time that one of them did
        bool isRestless = false; // the last two times
    };
    struct Clip
    {
        const SceneObject* mask;
        int outer;
        Rectangle area; // pixels
    };
    /// What tells whether anything has moved.
    struct Places
    {
        uint32_t changes = 0;
        Matrix toScreen;
        Rectangle area;
        bool operator==(const Places&) const = default;
    };

    struct Order; // canvases, the lowest first
    static Order InOrder();
    /// Asks each of those at the pixel, from above, until one fits. None if none does.
    static SceneObject* FirstAt(Vector2 pixel, auto fits);
    static Matrix ToScreen(const SceneObject& object);
    void FitScreen();
    void Update(const Surroundings& outer, Camera* outerView, Order& all);
    void Collect(SceneObject& object, Surroundings around);
    void Draw(DrawList& list);
    void Divide();
    /// Whether any of them looks otherwise than before.
    static bool Update(std::span<Item> shown, const Matrix& toScreen, bool mayHaveMoved);
    void Append(DrawList& list, std::span<const Item> shown) const;

    bool ownSorting = false;
    int32_t sortingOrder = 0;

    // What lies below it, as of the tree with that count.
    std::vector<Item> items;
    std::vector<Clip> clips;
    std::vector<std::pair<Canvas*, Surroundings>> nested; // those with their own sorting
    Surroundings outer;
    uint32_t tree = 0;
    int32_t cullingMask = 0;
    bool isCollected = false;

    Camera* view = nullptr; // during a call that has put all in order

    // As it was drawn last. So many graphics are kept together, so that one that changes doesn't cost all others. What
    // changes again and again stands alone.
    static constexpr size_t itemsInPart = 16;
    struct Part
    {
        size_t first = 0, count = 0;
        DrawList triangles;
        bool isKept = false;
    };
    std::vector<Part> parts;
    std::vector<Rectangle> drawnClips;
    Places places;
    uint32_t look = 0;
    bool isDrawn = false;
};
