#pragma once

#include "engine/scene/SceneObject.h"

/// Where the anchors of a rectangle lie in its parent.
enum class AnchorEdge
{
    None, // as Center
    Center,
    LeftTop,
    RightTop,
    LeftBottom,
    RightBottom,
    Top,
    Bottom,
    Left,
    Right,
    TopAndLeftAndBottom, // from here on stretched
    TopAndCenterAndBottom,
    TopAndRightAndBottom,
    LeftAndTopAndRight,
    LeftAndCenterAndRight,
    LeftAndBottomAndRight,
    TopBottomLeftRight
};

/// Places controls and windows.
namespace UGUIFunction
{
/// The distances from the anchors stay, except with TopBottomLeftRight: that fills the parent.
void SettingAnchors(SceneObject& control, AnchorEdge edge);

enum class Edge
{
    Left,
    Right,
    Top,
    Bottom
};
/// Puts it `inset` from an edge of its parent, `size` wide or high.
void SetInsetAndSizeFromParentEdge(SceneObject& control, Edge edge, float inset, float size);

/// Exchanges the places of two windows in the drawing order; without a canvas in both nothing happens.
void ChangeWindowOrder(SceneObject& o1, SceneObject& o2);
} // namespace UGUIFunction
