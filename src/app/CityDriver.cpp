/*
 * Works the city's map by cells, with taps, holds, drags and pinches, and also reads and changes
 * its grid directly. Finger actions on a cell go through Reach, which calls Look if the cell is
 * out of view or covered, and throws if that doesn't help. Rows, Tell and Place go straight to
 * SceneEditorManager, so they need neither the camera nor a free view.
 */
#include "app/CityDriver.h"

#include "app/Driver.h"
#include "city/grid/SceneEditorManager.h"
#include "city/view/CameraMoveController.h"
#include "common/map/IsometricUtil.h"
#include "engine/controls/Canvas.h"
#include "records/tables/Buildings.h"
#include "records/tables/World.h"
#include "save/BataManager.h"

#include <fmt/ranges.h>

namespace
{
// Longer than one frame of 1/30 second, so that Step runs two and the game notices each press or
// move.
constexpr float moment = 0.05f; // seconds

CameraMoveController& Rig()
{
    if (auto* rig = CameraMoveController::current()) return *rig;
    throw std::logic_error("this scene has no map");
}

Vector2 PixelOf(Vector2Int cell) { return IsometricUtil::WorldToScreen(MapCommonMethod::CellToWrold(cell)); }

bool IsInReach(Vector2Int cell)
{
    return IsometricUtil::View().Contains(MapCommonMethod::CellToWrold(cell)) && Canvas::FindAt(PixelOf(cell)).empty();
}

CityGrid::Points On(Vector2Int cell)
{
    return SceneEditorManager::Instance().FindOneCellData(MapCommonMethod::CellToWrold(cell));
}
} // namespace

void CityDriver::Look(Vector2Int cell)
{
    Rig().CameraToSelectPoint(MapCommonMethod::CellToWrold(cell));
    driver.Step(moment);
}

Vector2 CityDriver::Reach(Vector2Int cell)
{
    if (!IsInReach(cell)) Look(cell);
    // A control may cover the middle of the screen, too.
    if (!IsInReach(cell)) throw std::invalid_argument(fmt::format("cell {} {} is out of reach", cell.x, cell.y));
    return PixelOf(cell);
}

void CityDriver::Tap(Vector2Int cell) { driver.Tap(Reach(cell)); }

void CityDriver::Hold(Vector2Int cell, float seconds)
{
    Input::Press(0, Reach(cell));
    // Even with 0 seconds some frames lie between press and release.
    driver.Step(std::max(seconds, moment));
    Input::Release(0);
    driver.Step(moment);
}

void CityDriver::Drag(Vector2Int from, Vector2Int to)
{
    // Halves are cut off: from 3,4 to 8,9 it looks at 5,6.
    if (!IsInReach(from) || !IsInReach(to)) Look({(from.x + to.x) / 2, (from.y + to.y) / 2});
    const Vector2 start = Reach(from);
    // PixelOf comes after Reach, which may have moved the camera.
    driver.Move(start, PixelOf(to));
}

void CityDriver::Zoom(float size)
{
    constexpr float pixelsPerUnit = 100;
    const Vector2 middle = Vector2{IsometricUtil::ScreenWidth(), IsometricUtil::ScreenHeight()} / 2;
    // From size 5 to 3, the fingers start 10 pixels apart and end 210 apart. From 3 to 5 they
    // start at 210 and end at 10: the gap never closes, and the fingers don't cross.
    const float wider = (Rig().mSize - size) * pixelsPerUnit, near = 10 + std::max(0.0f, -wider);
    Input::Press(1, middle - Vector2{near / 2, 0});
    Input::Press(2, middle + Vector2{near / 2, 0});
    driver.Step(moment);
    Input::Move(2, middle + Vector2{near / 2 + wider, 0});
    driver.Step(moment);
    Input::Release(1);
    Input::Release(2);
    driver.Step(2);
}

std::vector<int32_t> CityDriver::Rows(Vector2Int cell)
{
    std::vector<int32_t> rows;
    for (const GridPointPtr& point : On(cell)) rows.push_back(point->buidlId);
    return rows;
}

std::string CityDriver::Tell(Vector2Int cell)
{
    std::vector<std::string> told;
    // A positive id marks a building; anything else takes its name from the landscape table.
    for (const GridPointPtr& point : On(cell))
        told.push_back(fmt::format(R"({{"row":{},"name":"{}","id":{}}})", point->buidlId,
                                   point->id > 0 ? BuildingRow(*point)->name : LandscapeRow(*point)->name, point->id));
    return fmt::format("[{}]", fmt::join(told, ","));
}

int64_t CityDriver::Place(int32_t row, Vector2Int cell)
{
    const GridPointPtr point = SceneEditorManager::Instance().CreatBuildData(row, MapCommonMethod::CellToWrold(cell));
    if (!point) throw std::invalid_argument("there is no such building, or no such cell");
    // Set only once the building stands, so a failed call leaves it as it was.
    BataManager::isBuildSave = true;
    return point->id;
}
