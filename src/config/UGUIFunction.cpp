/*
 * Changes the rectangles of controls and the drawing order of windows. The two placing functions
 * work on a copy of the control's rectangle and hand it back with SetRect, so the fields they
 * don't touch keep their values.
 */
#include "config/UGUIFunction.h"

#include "engine/controls/Canvas.h"
#include "framework/PlayerManager.h"
#include "framework/ZResConfig.h"

namespace
{
struct Anchors
{
    Vector2 min, max;
};
// Indexed by the value of AnchorEdge, so the rows must keep the order of that enum. Where min and
// max differ on an axis, the rectangle stretches along it.
constexpr Anchors kAnchors[] = {
    {{0.5f, 0.5f}, {0.5f, 0.5f}}, // None
    {{0.5f, 0.5f}, {0.5f, 0.5f}}, // Center
    {{0, 1}, {0, 1}},             // LeftTop
    {{1, 1}, {1, 1}},             // RightTop
    {{0, 0}, {0, 0}},             // LeftBottom
    {{1, 0}, {1, 0}},             // RightBottom
    {{0.5f, 1}, {0.5f, 1}},       // Top
    {{0.5f, 0}, {0.5f, 0}},       // Bottom
    {{0, 0.5f}, {0, 0.5f}},       // Left
    {{1, 0.5f}, {1, 0.5f}},       // Right
    {{0, 0}, {0, 1}},             // TopAndLeftAndBottom
    {{0.5f, 0}, {0.5f, 1}},       // TopAndCenterAndBottom
    {{1, 0}, {1, 1}},             // TopAndRightAndBottom
    {{0, 1}, {1, 1}},             // LeftAndTopAndRight
    {{0, 0.5f}, {1, 0.5f}},       // LeftAndCenterAndRight
    {{0, 0}, {1, 0}},             // LeftAndBottomAndRight
    {{0, 0}, {1, 1}},             // TopBottomLeftRight
};

// A control without a rectangle starts from a default one.
RectTransform RectOf(const SceneObject& control) { return control.Rect() ? *control.Rect() : RectTransform(); }
} // namespace

namespace UGUIFunction
{
void SettingAnchors(SceneObject& control, AnchorEdge edge)
{
    // Guards the index into kAnchors: a number cast to AnchorEdge from outside the enum leaves the
    // control as it is.
    if (edge < AnchorEdge::None || edge > AnchorEdge::TopBottomLeftRight) return;
    RectTransform rect = RectOf(control);
    rect.anchorMin = kAnchors[static_cast<int>(edge)].min;
    rect.anchorMax = kAnchors[static_cast<int>(edge)].max;
    if (edge == AnchorEdge::TopBottomLeftRight) rect.offsetMin = rect.offsetMax = {};
    control.SetRect(rect);
}

void SetInsetAndSizeFromParentEdge(SceneObject& control, Edge edge, float inset, float size)
{
    RectTransform rect = RectOf(control);
    // A pointer to member picks x or y, so the same lines serve all four edges and the other axis
    // stays.
    const auto axis = edge == Edge::Left || edge == Edge::Right ? &Vector2::x : &Vector2::y;
    const bool isFarEdge = edge == Edge::Right || edge == Edge::Top;
    rect.anchorMin.*axis = rect.anchorMax.*axis = isFarEdge ? 1 : 0;
    // Offsets count from the anchor, so at a far edge inwards is negative. Inset 10 and size 100
    // give 10 to 110 at Left and -110 to -10 at Right.
    rect.offsetMin.*axis = isFarEdge ? -inset - size : inset;
    rect.offsetMax.*axis = isFarEdge ? -inset : inset + size;
    control.SetRect(rect);
}

void ChangeWindowOrder(SceneObject& o1, SceneObject& o2)
{
    Canvas* const canvas1 = o1.Get<Canvas>();
    Canvas* const canvas2 = o2.Get<Canvas>();
    if (!canvas1 || !canvas2) return;
    const int32_t order = canvas1->SortingOrder();
    canvas1->SetSortingOrder(canvas2->SortingOrder());
    canvas2->SetSortingOrder(order);
    // Comes after both orders are set, so that the message never goes out with the exchange half
    // done.
    PlayerManager::Send(ZResConfig::UpdateChildUILayer);
}
} // namespace UGUIFunction
