/*
 * Draws the cell grid around the camera's centre, the areas for placing and the rectangle of
 * selected cells. ChangeMousePos sets both ends of a selection to one cell, OnUpdate moves the far
 * end with the pointer while selecting, and Draw reads the result.
 */
#include "city/view/GridGL.h"

#include "common/map/IsometricUtil.h"
#include "common/map/MapCommonMethod.h"
#include "engine/drawing/DrawList.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"

COMPONENT(GridGL)

namespace
{
Vector2 LowerCorner(int32_t i, int32_t j)
{
    return MapCommonMethod::CellToWrold({i, j}) - Vector2{0, MapCommonMethod::height / 2};
}
} // namespace

void GridGL::Show(bool isShown)
{
    const SceneObject* root = Scene::Active().Find("SceneRoot");
    if (SceneObject* lines = root ? root->Find("GridLine") : nullptr) lines->SetActive(isShown);
}

void GridGL::ChangeMousePos(Vector2 pixel)
{
    startSelectPos = endSelectPos = MapCommonMethod::WroldToCell(IsometricUtil::ScreenToWorld(pixel));
}

void GridGL::OnUpdate()
{
    if (m_selectStage == SelectProcedure::Selecting)
        endSelectPos = MapCommonMethod::WroldToCell(IsometricUtil::GetMouseWorldPosition());
}

Rectangle GridGL::Bounds() const { return IsometricUtil::View(); }

void GridGL::Draw(DrawList& list, const Matrix& worldToScreen) const
{
    // Fans out from the first corner, so the corners must go round a convex shape.
    const auto fill = [&](const std::vector<Vector2>& corners, const Colour& colour)
    {
        const auto at = [&](size_t i) { return DrawList::Vertex{worldToScreen * corners[i], colour}; };
        for (size_t i = 2; i < corners.size(); ++i) list.Triangle(nullptr, {at(i), at(i - 1), at(0)});
    };
    const auto line = [&](Vector2 from, Vector2 to)
    {
        // The line is thickened only up and down, which suits slanting grid lines; an upright one
        // would have no width.
        const Vector2 half{0, 0.5f / worldToScreen.yy}; // of a pixel
        fill({from - half, from + half, to + half, to - half}, mainColor);
    };

    const auto [i, j] = IsometricUtil::CameraCentreCell();
    for (int32_t n = -mCount; showOnRender && n < mCount; ++n)
    {
        line(LowerCorner(i + mCount, j + n), LowerCorner(i - mCount, j + n));
        line(LowerCorner(i + n, j + mCount), LowerCorner(i + n, j - mCount));
    }
    if (isPut)
        for (const auto& area : PutPointList) fill(area, {0, 1, 0, 0.2f});

    // Relies on the order of the stages: those before Selecting show no rectangle.
    if (m_selectStage < SelectProcedure::Selecting) return;
    // Sorts the ends, so a selection may be dragged in any direction.
    const auto [left, right] = std::minmax(startSelectPos.x, endSelectPos.x);
    const auto [low, high] = std::minmax(startSelectPos.y, endSelectPos.y);
    // The far sides lie one cell further, so that the last cell is included: from 3 to 5 the
    // corners are at 3 and 6.
    fill({LowerCorner(left, low), LowerCorner(right + 1, low), LowerCorner(right + 1, high + 1),
          LowerCorner(left, high + 1)},
         m_selectStage == SelectProcedure::Selecting ? Colour{1, 0, 0, 0.5f} : Colour{1, 1, 0, 0.5f});
}
