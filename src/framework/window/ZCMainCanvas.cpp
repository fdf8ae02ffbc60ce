/*
 * Builds the canvas that windows hang under and keeps it fitted to the screen. Init clones one
 * template plane for each numbered layer and spaces their drawing orders 1000 apart. SetLayer
 * hangs an object on its layer's plane as the last child, and GetLayer shows a plane whenever it
 * hands it out. OnUpdate compares the screen's size with the one last fitted and works out the
 * scale again when they differ.
 */
#include "framework/window/ZCMainCanvas.h"

#include "engine/EnumName.h"
#include "engine/Platform.h"
#include "engine/scene/Scene.h"
#include "framework/window/ZCUniversalPanel.h"

#include <algorithm>

COMPONENT(ZCMainCanvas)

void ZCMainCanvas::Init()
{
    Object().SetParent(&Scene::Persistent());
    auto& controls = Object().GetOrAdd<ZUniversalPanel>();
    mUICamera = controls.GetFObject<Camera>("F_Camera");
    mCanvas = controls.GetFObject<Canvas>("F_Canvas");
    mLowPlane = controls.GetFObject("F_LowPlane");
    HigPlane = controls.GetFObject("F_HigPlane");
    const SceneObject* plane = controls.GetFObject("F_Plane");
    // Later methods use the camera and the canvas without a check, so a lack of either has to stop
    // the game's set-up here.
    if (!mUICamera || !mCanvas || !mLowPlane || !HigPlane || !plane)
        throw std::runtime_error("the main canvas lacks its camera, canvas or planes");
    for (const auto& outer : {mLowPlane, HigPlane}) outer->SetActive(false);

    for (int32_t i = 0; i < planeCount; ++i)
    {
        SceneObject& layer = plane->Clone(plane->Parent());
        layer.SetName(std::string(EnumName(static_cast<LayerType>(i))));
        // LT_Normal, number 5, draws at 5000 and LT_Hig, number 11, at 11000.
        layer.GetOrAdd<Canvas>().SetSortingOrder(i * planeStep);
        layer.SetActive(false);
        mOtherPlane[static_cast<size_t>(i)] = &layer;
    }
    FitScreen();
}

void ZCMainCanvas::OnUpdate()
{
    if (!(screen == Platform::Get().screen)) FitScreen();
}

void ZCMainCanvas::FitScreen()
{
    screen = Platform::Get().screen;
    const Vector2 pixels{static_cast<float>(screen.x), static_cast<float>(screen.y)};
    // Wide screens keep the height of windows, narrow ones their width.
    const bool isWide = pixels.x / pixels.y > 1.6f;
    mCanvas->match = isWide ? 1 : 0;
    // With a reference height of 720, a screen of 1920 by 1080 has the ratio 1.78 and counts as
    // wide: the unit is 720 / 1080 = 0.667, and UISize becomes 1280 by 720.
    const float unit = isWide ? mCanvas->reference.y / pixels.y : mCanvas->reference.x / pixels.x;
    UISize = {static_cast<int32_t>(pixels.x * unit), static_cast<int32_t>(pixels.y * unit)};
    UIUint = {unit, unit};
}

void ZCMainCanvas::SetLayer(LayerType type, SceneObject& object)
{
    SceneObject* plane = GetLayer(type);
    if (!plane) throw std::out_of_range(fmt::format("there is no layer {}", static_cast<int32_t>(type)));

    // Read before the object is moved, or the last child would be the object itself.
    const Canvas* last = plane->ChildCount() ? plane->Child(plane->ChildCount() - 1).Get<Canvas>() : nullptr;
    const int32_t top = last ? last->SortingOrder() : 0;

    object.SetParent(plane);
    object.SetAsLastSibling();
    object.SetRotation(0);
    object.SetScale({1, 1});
    if (const RectTransform* rect = object.Rect())
    {
        RectTransform filled = *rect;
        filled.offsetMin = filled.offsetMax = {};
        object.SetRect(filled);
    }
    else
        object.SetPosition({});
    // On an empty LT_Normal plane the first object gets 5000, the next 5020, then 5040.
    object.GetOrAdd<Canvas>().SetSortingOrder(top < 1 ? GetParentOrder(type) : top + windowStep);
}

SceneObject* ZCMainCanvas::GetLayer(LayerType type)
{
    if (type < LT_Low || type >= planeCount) return nullptr;
    SceneObject* plane = type == LT_Low ? mLowPlane.Get() : mOtherPlane[static_cast<size_t>(type)].Get();
    if (plane) plane->SetActive(true);
    return plane;
}

int32_t ZCMainCanvas::GetParentOrder(int32_t layer) const
{
    return layer >= 0 && layer < planeCount ? layer * planeStep : -1;
}

void ZCMainCanvas::GetBasePlaneLayer(LayerType type, int32_t planelayer, Canvas& canvas) const
{
    // The canvas's own order is read as an offset within its window and counts up to 20. On
    // LT_Normal, with planelayer 3 and an own order of 7, the result is 5000 + 60 + 7 = 5067.
    canvas.SetSortingOrder(GetParentOrder(type) + std::min(planelayer, mostWindows) * windowStep +
                           std::min(canvas.SortingOrder(), windowStep));
}

void ZCMainCanvas::ShowLayer(bool isShow, int32_t renderLayer)
{
    // The mask keeps the shift within 0 to 31; layer 8 gives the bit 256.
    const auto bit = static_cast<int32_t>(1u << (renderLayer & 31));
    mUICamera->cullingMask = isShow ? mUICamera->cullingMask | bit : mUICamera->cullingMask & ~bit;
}
