/*
 * Keeps a separate object with one mesh for the lines and one for each type of square. The late
 * update redraws the lines in every frame while shown, but lists the squares again only when
 * IsRebuildDue says so. Derived classes supply the cells' geometry, the colours and, in LoadCell,
 * the squares themselves.
 */
#include "tools/editors/GridOverlay.h"

#include "engine/drawing/Camera.h"
#include "engine/Platform.h"

namespace
{
// Has to differ from every type of square, as both are keys of the same map. Its sorting order is
// 99, below the squares, which start at 100 for type 0.
constexpr int32_t linesLayer = -1;
constexpr float beyondView = 3; // world units
} // namespace

void GridOverlay::OnLateUpdate()
{
    const Camera* camera = Camera::Main();
    if (!drawing) drawing = &SceneObject::Create("GridOverlay");
    // Without a camera the drawing is inactive and the next line returns, so the camera is not
    // used when null.
    drawing->SetActive(showOnRender && camera);
    if (!drawing->IsActiveSelf()) return;
    DrawLines(camera->View());
    if (IsRebuildDue(camera->View())) UpdateObstacleObject();
}

void GridOverlay::OnDisable()
{
    // The drawing is not a child of this object and would otherwise stay visible.
    if (drawing) drawing->SetActive(false);
}

void GridOverlay::UpdateObstacleObject()
{
    if (!Camera::Main() || !drawing) return;
    // Remembering the view here is what makes the default IsRebuildDue answer false until the
    // camera changes.
    const Rectangle view = obstaclePos = Camera::Main()->View();
    const Vector2Int a = CellAt({view.x - beyondView, view.y - beyondView});
    const Vector2Int b = CellAt({view.x + view.width + beyondView, view.y + view.height + beyondView});
    // Rows may count down the screen, so either corner can have the smaller y. With 9 and 2 the
    // rows 2 to 9 are loaded; the added 1 is there because LoadMap stops before its upper bounds.
    LoadMap(a.x, b.x + 1, std::min(a.y, b.y), std::max(a.y, b.y) + 1);
    DrawSquares();
}

void GridOverlay::LoadMap(int32_t minX, int32_t maxX, int32_t minY, int32_t maxY)
{
    obstacleList.clear();
    for (int32_t x = minX; x < maxX; ++x)
        for (int32_t y = minY; y < maxY; ++y) LoadCell({x, y});
}

void GridOverlay::DrawLines(const Rectangle& view)
{
    // Half a cell back from a middle lies a border, so the lines run between cells and stay put as
    // the view moves.
    const Vector2 size = CellSize(), corner = MiddleOf(CellAt({view.x, view.y})) - size / 2;
    const float width = view.height / static_cast<float>(Platform::Get().screen.y); // a pixel
    std::vector<Rectangle> lines;
    for (int32_t i = 0; i < 2 * mCount; ++i)
    {
        lines.push_back({corner.x + size.x * static_cast<float>(i), view.y, width, view.height});
        lines.push_back({view.x, corner.y + size.y * static_cast<float>(i), view.width, width});
    }
    Fill(linesLayer, mainColor, lines);
}

void GridOverlay::DrawSquares()
{
    const Vector2 size = CellSize();
    std::map<int32_t, std::vector<Rectangle>> squares;
    // Without an empty list for them, Fill would not run and their old squares would remain.
    for (const auto& [type, layer] : layers)
        if (type != linesLayer) squares[type]; // also those of which none is left
    for (const auto& [type, middle] : obstacleList)
        squares[type].push_back({middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y});
    for (const auto& [type, areas] : squares) Fill(type, ColourOf(type).WithAlpha(0.5f), areas);
}

void GridOverlay::Fill(int32_t layer, const Colour& colour, const std::vector<Rectangle>& areas)
{
    std::vector<Vector2> corners;
    std::vector<int32_t> triangles;
    for (const auto& [x, y, width, height] : areas)
    {
        // The indices go in before the corners, while the size is still that of the earlier
        // rectangles: the second one gets 4, 5, 6, 4, 6, 7.
        for (const int32_t corner : {0, 1, 2, 0, 2, 3})
            triangles.push_back(static_cast<int32_t>(corners.size()) + corner);
        corners.insert(corners.end(), {{x, y}, {x + width, y}, {x + width, y + height}, {x, y + height}});
    }
    Handle<MeshRenderer>& mesh = layers[layer];
    if (!mesh) mesh = &SceneObject::Create("Layer", drawing.Get()).Add<MeshRenderer>();
    mesh->sortingOrder = 100 + layer;
    mesh->colour = colour;
    mesh->SetMesh(std::move(corners), std::move(triangles));
}
