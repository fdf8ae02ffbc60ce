/*
 * Turns a drag of the pointer into the map cells under its rectangle. A press that isn't over a
 * control starts it, the frames that follow redraw the outline, and the release ends it and
 * returns the cells. In other frames, and after a mere tap, the result is empty.
 */
#include "windows/city/MapGestures.h"

#include "battle/maps/MapManage.h"
#include "city/view/CameraManager.h"
#include "common/map/MapCommonMethod.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/LineRenderer.h"
#include "engine/input/Input.h"
#include "engine/input/PointerInput.h"
#include "engine/scene/Scene.h"

namespace
{
Vector2 PointerInWorld() { return Camera::Main()->ScreenToWorld(Input::PointerPosition()); }

/// The outline that shows the rectangle.
SceneObject* SelectionArea()
{
    // May be null. The drag then works without an outline.
    const SceneObject* root = Scene::Active().Find("SceneRoot");
    return root ? root->Find("SelectionArea") : nullptr;
}

std::vector<Vector2> CellsBetween(Vector2 a, Vector2 b)
{
    // The lowest corner, so that the loops count upwards whichever way he has dragged.
    const Vector2 corner = MapCommonMethod::WroldToGameVector({std::min(a.x, b.x), std::min(a.y, b.y)});
    // The cast cuts before the doubling: a drag 2.7 widths wide becomes 2, columns is 4, and j
    // runs from 0 to 4.
    const int32_t columns = 2 * static_cast<int32_t>(std::abs(a.x - b.x) / MapCommonMethod::width);
    const int32_t rows = 2 * static_cast<int32_t>(std::abs(a.y - b.y) / MapCommonMethod::height);
    std::vector<Vector2> cells;
    for (int32_t j = 0; j <= columns; ++j)
        for (int32_t k = 0; k <= rows; ++k)
        {
            const Vector2 game = corner + Vector2{static_cast<float>(j), static_cast<float>(k)};
            const Vector2 world = MapCommonMethod::GameVectorToWrold(game);
            // Unusable positions and those outside the map are left out, so even a large rectangle
            // may give no cells.
            if (MapCommonMethod::GamePosiontIsCanUse(game) && MapCommonMethod::IsInMap(world)) cells.push_back(world);
        }
    return cells;
}
} // namespace

std::vector<Vector2> AreaDrag::Step()
{
    if (!Camera::Main()) return {};
    if (Input::PointerDown() && !PointerInput::IsOverControl())
    {
        isdown = true;
        startPixel = Input::PointerPosition();
        startPosition = PointerInWorld();
        frame = SelectionArea();
    }
    if (!isdown) return {};
    const Vector2 now = PointerInWorld();
    if (frame)
    {
        frame->SetActive(true);
        frame->Get<LineRenderer>()->SetPoints({startPosition, {now.x, startPosition.y}, now, {startPosition.x, now.y}});
    }
    if (!Input::PointerUp()) return {};

    // Clears only isdown and hides the outline. The start values survive and are read below.
    Cancel();
    // How far he has dragged, not for how long: a quick drag may begin and end in two frames.
    const bool isTap = (Input::PointerPosition() - startPixel).Length() < CameraManager::Instance().touchDragThreshold;
    // Both tests must pass, so a long drag that ends in the cell where it began gives nothing.
    const int32_t cellsApart = MapManage::DistanceUseCell(MapCommonMethod::WroldToGameVector(startPosition),
                                                          MapCommonMethod::WroldToGameVector(now));
    return !isTap && cellsApart >= 1 ? CellsBetween(startPosition, now) : std::vector<Vector2>{};
}

void AreaDrag::Cancel()
{
    // Fine to call without a drag, as the destructor does; the outline may not have been found.
    isdown = false;
    if (frame) frame->SetActive(false);
}
