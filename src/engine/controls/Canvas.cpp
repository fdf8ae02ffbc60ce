/*
 * Draws the enabled canvases and finds the objects under a pixel. Both start with InOrder(), which
 * fits the outermost canvases to the screen, updates the layouts and has each canvas collect its
 * graphics, clips and nested canvases if need be. The result is sorted from back to front:
 * DrawAll() walks it forwards and puts particles between, FirstAt() walks it backwards. A canvas
 * keeps its triangles in parts, so that a part at rest is only appended, while graphics that keep
 * changing get parts of their own.
 */
#include "engine/controls/Canvas.h"

#include "engine/controls/CanvasGroup.h"
#include "engine/controls/Graphic.h"
#include "engine/controls/Layout.h"
#include "engine/drawing/ParticleSystem.h"
#include "engine/Platform.h"

#include <algorithm>
#include <boost/container/small_vector.hpp>

COMPONENT(Canvas)

namespace
{
std::vector<Canvas*> canvases; // the enabled ones

// Without a camera, the units of the world are the pixels themselves.
Matrix ToScreen(const Camera* view) { return view ? view->ToScreen() : Matrix(); }

/// The upright rectangle around an area that is turned or scaled.
Rectangle Around(const Matrix& place, const Rectangle& area)
{
    Vector2 low = place * area.Min(), high = low;
    for (const Vector2 corner : {Vector2{area.x, area.Max().y}, area.Max(), Vector2{area.Max().x, area.y}})
    {
        const Vector2 point = place * corner;
        low = {std::min(low.x, point.x), std::min(low.y, point.y)};
        high = {std::max(high.x, point.x), std::max(high.y, point.y)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

bool Covers(const SceneObject& object, Vector2 world)
{
    const Matrix& place = object.ToWorld();
    // With a determinant of 0 the matrix has no inverse, and there is no area to hit.
    const bool isFlat = place.xx * place.yy == place.xy * place.yx; // scaled to nothing
    return !isFlat && object.Area().Contains(place.Inverse() * world);
}
} // namespace

void Canvas::OnEnable()
{
    // What it collected before it was disabled may no longer hold, so the next Update() collects
    // anew.
    isCollected = false;
    canvases.push_back(this);
}
void Canvas::OnDisable() { std::erase(canvases, this); }

void Canvas::SetSortingOrder(int32_t order)
{
    sortingOrder = order;
    if (ownSorting) return;
    ownSorting = true;
    // The canvas around it has to collect again: until now it held these graphics as its own, from
    // now on it only notes a nested canvas.
    Object().Changed(SceneObject::Change::Tree);
}

// ---- Keeping up with the tree

struct Canvas::Order : boost::container::small_vector<Canvas*, 32>
{
};

// The order of the steps matters: layouts build on the fitted size, and Update() takes the areas
// of the clips from the finished layout.
Canvas::Order Canvas::InOrder()
{
    Order outermost;
    for (Canvas* canvas : canvases)
        if (!canvas->Object().Parent() || !canvas->Object().Parent()->GetInParents<Canvas>())
            outermost.push_back(canvas);
    for (Canvas* canvas : outermost)
        if (!canvas->ownSorting) canvas->FitScreen(); // else it is a window that is still on its way to its place
    Layout::UpdateAll();

    Order all;
    for (Canvas* canvas : outermost) canvas->Update({}, nullptr, all);
    return all;
}

void Canvas::FitScreen()
{
    const Vector2Int pixels = Platform::Get().screen;
    const Rectangle seen =
        camera ? camera->View() : Rectangle{0, 0, static_cast<float>(pixels.x), static_cast<float>(pixels.y)};
    // How many units of the world one of its own takes.
    const float scale = std::pow(seen.width / reference.x, 1 - match) * std::pow(seen.height / reference.y, match);

    const SceneObject* parent = Object().Parent();
    // The middle of what is seen, brought into the parent's own units and counted from the middle
    // of its area.
    const Vector2 centre =
        parent ? parent->ToWorld().Inverse() * seen.Centre() - parent->Area().Centre() : seen.Centre();
    // If 1920 units are seen, with a reference width of 960 and `match` 0, the scale is 2 and half
    // the width is 1920 / 2 / 2 = 480: a canvas 960 wide, shown twice as large.
    const Vector2 half = seen.Size() / scale / 2;
    RectTransform rect;
    rect.offsetMin = centre - half;
    rect.offsetMax = centre + half;
    Object().SetRect(rect);
    Object().SetScale({scale, scale});
}

void Canvas::Update(const Surroundings& around, Camera* outerView, Order& all)
{
    // Behind those of the same order, so that among equals the canvas reached later lies on top, a
    // nested one above its outer one.
    all.insert(std::ranges::upper_bound(all, sortingOrder, {}, &Canvas::sortingOrder), this);
    // Set before collecting, because Collect() asks the view which layers it shows.
    view = camera ? camera.Get() : outerView;
    const int32_t mask = view ? view->cullingMask : -1;
    const uint32_t now = Object().Changes(SceneObject::Change::Tree);
    if (!isCollected || tree != now || cullingMask != mask || !(outer == around))
    {
        tree = now;
        cullingMask = mask;
        outer = around;
        items.clear();
        clips.clear();
        nested.clear();
        Collect(Object(), around);
        isCollected = true;
        isDrawn = false;
    }
    const Matrix toScreen = ::ToScreen(view);
    // Done every time, since a mask can move without a change of the tree. An outer clip stands
    // before its inner ones in the list, so its area is already cut to size when they meet it.
    for (Clip& clip : clips)
    {
        clip.area = Around(toScreen * clip.mask->ToWorld(), clip.mask->Area());
        if (clip.outer >= 0) clip.area = clip.area.Meet(clips[clip.outer].area);
    }
    for (const auto& [canvas, inner] : nested) canvas->Update(inner, view, all);
}

// Goes depth first, so that children lie above their parent and later siblings above earlier ones.
// `around` is a copy: what a group or mask changes in it holds for the objects below, not for the
// siblings.
void Canvas::Collect(SceneObject& object, Surroundings around)
{
    if (!object.IsActive()) return;
    if (Canvas* canvas = object.Get<Canvas>(); canvas && canvas != this)
    {
        // A disabled canvas hides everything below it.
        if (!canvas->IsEnabled()) return;
        if (canvas->ownSorting)
        {
            // A canvas with its own sorting leaves the clips of the outer one, whose indices mean
            // nothing in its own list, but keeps alpha and takesPointer. Without its own sorting,
            // its objects are collected here like any others.
            around.clip = -1;
            nested.emplace_back(canvas, around);
            return;
        }
    }
    if (const auto* group = object.GetEnabled<CanvasGroup>())
    {
        around.alpha *= group->Alpha();
        around.takesPointer = around.takesPointer && group->TakesPointer();
    }
    auto* graphic = object.GetEnabled<Graphic>();
    if (graphic && (!view || view->Shows(object.layer))) items.push_back({graphic, around});
    // Comes after the object's own graphic, which is therefore not cut by its own mask.
    if (object.GetEnabled<Mask>())
    {
        clips.push_back({&object, around.clip, {}});
        around.clip = static_cast<int>(clips.size()) - 1;
    }
    for (size_t i = 0; i < object.ChildCount(); ++i) Collect(object.Child(i), around);
}

// ---- Drawing and finding

void Canvas::DrawAll(DrawList& list)
{
    const Order all = InOrder();
    const std::vector<const ParticleSystem*> particles = ParticleSystem::InWindows();
    auto next = particles.begin();
    // Goes on from where the last call stopped, so it needs the particles in ascending order.
    // Those of the same order as a canvas are drawn after it, hence above it.
    const auto drawParticlesBelow = [&](int32_t order)
    {
        for (; next != particles.end() && (*next)->sortingOrder < order; ++next)
            (*next)->DrawParticles(list, ToScreen((*next)->Object()));
    };
    for (Canvas* canvas : all)
    {
        drawParticlesBelow(canvas->sortingOrder);
        canvas->Draw(list);
    }
    drawParticlesBelow(INT32_MAX);
}

void Canvas::Draw(DrawList& list)
{
    const Matrix toScreen = ::ToScreen(view);
    const uint32_t nowLook = Object().Changes(SceneObject::Change::Look);
    const Places now{Object().Changes(SceneObject::Change::Place), toScreen * Object().ToWorld(), Object().Area()};
    const bool mayHaveMoved = !isDrawn || !(now == places);
    const bool hasChanged = mayHaveMoved || nowLook != look;
    bool allAnew = !isDrawn;
    if (hasChanged)
    {
        std::vector<Rectangle> areas;
        for (const Clip& clip : clips) areas.push_back(clip.area);
        // The areas of the clips are part of the kept triangles, so a changed clip makes all parts
        // outdated.
        allAnew |= areas != drawnClips;
        drawnClips = std::move(areas);
        // After collecting, the old parts refer to items that have been replaced.
        if (!isDrawn) Divide();
        isDrawn = true;
        places = now;
        look = nowLook;
    }
    bool mustDivide = false;
    for (Part& part : parts)
    {
        const auto shown = std::span(items).subspan(part.first, part.count);
        // The single | evaluates both sides: even when all is drawn anew, Update() must bring the
        // graphics up to date before they are appended.
        if (allAnew | (hasChanged && Update(shown, toScreen, mayHaveMoved)))
        {
            // Its triangles are put together when it rests: much of what changes does so again in the next frame.
            part.isKept = false;
            Append(list, shown);
            mustDivide |= part.count > 1 && std::ranges::any_of(shown, &Item::isRestless);
            continue;
        }
        if (!part.isKept)
        {
            part.triangles.ResetPart();
            Append(part.triangles, shown);
            part.isKept = true;
        }
        list.Append(part.triangles);
    }
    // Only after the loop, because it replaces the parts being walked.
    if (mustDivide) Divide();
}

// Neighbours share a part of up to `itemsInPart` items, and a restless one stands alone: of A, B,
// C, D with B restless come the parts A, B and C D. Parts follow the order of the items, so
// nothing changes its depth.
void Canvas::Divide()
{
    parts.clear();
    for (size_t i = 0; i < items.size(); ++i)
    {
        if (parts.empty() || parts.back().count == itemsInPart || items[i].isRestless || items[i - 1].isRestless)
            parts.push_back({.first = i});
        ++parts.back().count;
    }
}

bool Canvas::Update(std::span<Item> shown, const Matrix& toScreen, bool mayHaveMoved)
{
    bool anew = false;
    for (Item& item : shown) try
        {
            const bool isNew = item.graphic->Update(toScreen, mayHaveMoved);
            anew |= isNew;
            // What only moves does so with its neighbours: when a window has opened, its texts are no restless ones.
            const bool hasChanged = isNew && !mayHaveMoved;
            // It takes two changes in a row: changed in two updates and not in the third, an item
            // is restless after the second and no longer after the third.
            item.isRestless = hasChanged && item.hasChanged;
            item.hasChanged = hasChanged;
        }
        catch (const std::exception& failure)
        {
            // Caught for each item, so that the others are still updated.
            item.graphic->LogFailure(failure);
        }
    return anew;
}

void Canvas::Append(DrawList& list, std::span<const Item> shown) const
{
    for (const Item& item : shown)
    {
        if (item.around.clip >= 0) list.PushClip(clips[item.around.clip].area);
        list.Append(item.graphic->Triangles(), item.around.alpha);
        if (item.around.clip >= 0) list.PopClip();
    }
}

// Goes from the topmost object down and returns the first that `fits` accepts, or null. `fits` is
// asked last, only about objects that take the pointer and are hit.
SceneObject* Canvas::FirstAt(Vector2 pixel, auto fits)
{
    const Order all = InOrder();
    for (auto canvas = all.rbegin(); canvas != all.rend(); ++canvas)
    {
        if (!(*canvas)->raycaster) continue;
        // Objects are compared in units of the world, clips in pixels, so both points are needed
        // below.
        const Vector2 world = ::ToScreen((*canvas)->view).Inverse() * pixel;
        const std::vector<Item>& items = (*canvas)->items;
        for (auto item = items.rbegin(); item != items.rend(); ++item)
        {
            SceneObject& object = item->graphic->Object();
            const int clip = item->around.clip;
            if (item->graphic->takesPointer && item->around.takesPointer &&
                (clip < 0 || (*canvas)->clips[clip].area.Contains(pixel)) && Covers(object, world))
                if (fits(object)) return &object;
        }
    }
    return nullptr;
}

std::vector<SceneObject*> Canvas::FindAt(Vector2 pixel)
{
    std::vector<SceneObject*> found;
    FirstAt(pixel,
            [&](SceneObject& object)
            {
                // Refusing each object makes FirstAt() go on to the bottom, so the list runs from
                // top to bottom.
                found.push_back(&object);
                return false;
            });
    return found;
}

SceneObject* Canvas::TopAt(Vector2 pixel)
{
    return FirstAt(pixel, [](const SceneObject&) { return true; });
}

Matrix Canvas::ToScreen(const SceneObject& object)
{
    // Outside a canvas the main camera counts; inside, the nearest canvas above that has a camera.
    // If there is none, the world is taken as pixels.
    const Camera* camera = object.GetInParents<Canvas>() ? nullptr : Camera::Main();
    for (const SceneObject* above = &object; above && !camera; above = above->Parent())
        if (const auto* canvas = above->Get<Canvas>()) camera = canvas->camera.Get();
    return ::ToScreen(camera) * object.ToWorld();
}

Rectangle Canvas::AreaOnScreen(const SceneObject& object)
{
    InOrder(); // the area may change with it
    return AreaOnScreen(object, object.Area());
}

Rectangle Canvas::AreaOnScreen(const SceneObject& object, const Rectangle& part)
{
    InOrder();
    return Around(ToScreen(object), part);
}

Vector2 Canvas::ToLocal(const SceneObject& object, Vector2 pixel)
{
    // Fitting and layouts may still move the object, so they come before its place is asked for.
    InOrder();
    return ToScreen(object).Inverse() * pixel;
}
