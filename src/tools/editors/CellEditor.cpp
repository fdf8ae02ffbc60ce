/*
 * Turns mouse input into changes of a grid in memory, shows them through the overlay and item
 * pictures, and reads or writes the grid as one file. A derived editor sets gridGl, mapName and a
 * first grid before it calls ReadMapData, then calls TakeMouse in each frame. Painting changes
 * only memory until SaveData runs.
 */
#include "tools/editors/CellEditor.h"

#include "battle/maps/BattlePictures.h"
#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "engine/input/Input.h"
#include "engine/Log.h"
#include "engine/time/Time.h"
#include "framework/window/SceneManager.h"
#include "ui/Layouts.h"

std::string CellEditor::FileName() const
{
    // The name may come from a downloaded table.
    if (mapName.empty() || mapName.find_first_of("/\\") != mapName.npos || mapName.find("..") != mapName.npos)
        throw std::invalid_argument("no name for a map: " + mapName);
    return "MapData/Battle/" + mapName + ".map";
}

std::filesystem::path CellEditor::SourceFile() const
{
    return Files::Under(Settings::Text("editor.sources"), FileName());
}

void CellEditor::ReadMapData()
{
    const std::filesystem::path file = SourceFile();
    try
    {
        // The grid is assigned only once Read has succeeded, so a broken file leaves the old one
        // whole and the editor still opens.
        if (const auto bytes = Files::Read(file)) grid = BattleGrid::Read(*bytes);
    }
    catch (const std::exception& failure)
    {
        Files::SetAside(file, failure.what());
    }
    LoadMapItem();
    // Forgets the view for which squares were listed, so that the overlay lists them again from
    // the grid just read.
    gridGl->ResetObstaclePos();
}

void CellEditor::SaveData()
{
    // Comes before both writes: a grid that is too large throws here, while the files are still
    // untouched.
    const std::string bytes = grid.Bytes();
    Log::Error(std::to_string(bytes.size()));
    Files::Write(SourceFile(), bytes);
    Files::Write(Files::Under(SceneManager::ZAssetbundlePath(), FileName()), bytes);
    Log::Error("保存完成");
}

void CellEditor::TakeMouse()
{
    constexpr Key right = Key::RightMouseButton, middle = Key::MiddleMouseButton;
    if (Input::PointerDown() || Input::IsDown(right) || Input::IsDown(middle))
    {
        mouseDownPos = Input::PointerPosition();
        pressTime = Time::RealSeconds();
        // Decided at the press and kept until the next one, so a drag that began on a window never
        // paints the map behind it.
        mouseDownIsUi = UIUtil::IsTouchedUI();
    }
    if (mouseDownIsUi) return;

    // Moving 6 across and 8 down makes a distance of 10, which is no longer a tap.
    const bool isTap =
        (Input::PointerPosition() - mouseDownPos).Length() < 10 && Time::RealSeconds() - pressTime <= 0.3;
    // A short click paints once, on release. Once the press is too long or too far for a tap, each
    // frame paints the cell under the pointer for as long as the button is held.
    if (isTap ? Input::IsUp(right) : Input::IsHeld(right)) SetObstacle(isMove ? 0 : PaintedType());
    if (!isTap || !(Input::PointerUp() || Input::IsUp(middle))) return;
    LogCell(CellUnderPointer());
    if (Input::PointerUp())
        PlaceItem();
    else
        SetObstacle(0);
}

void CellEditor::SetObstacle(uint8_t type)
{
    const auto [x, y] = CellUnderPointer();
    if (BattleMapData* cell = GetBattleCell(x, y)) cell->obstacle = type;
    gridGl->UpdateObstacleObject();
}

void CellEditor::PlaceItem()
{
    const auto [x, y] = CellUnderPointer();
    BattleMapData* cell = GetBattleCell(x, y);
    if (!cell) return;
    cell->item = itemId;
    // The old picture has to leave the map first, because LoadMapItem passes over cells that have
    // one. With item 0 this removal is all that happens.
    if (const auto old = tempObjDict.extract({x, y})) old.mapped()->Destroy();
    LoadMapItem();
}

void CellEditor::LoadMapItem()
{
    for (int32_t x = 0; x < grid.Width; ++x)
        for (int32_t y = 0; y < grid.Height; ++y)
            if (const uint8_t item = grid.Find(x, y)->item; item != 0 && !tempObjDict.contains({x, y}))
                tempObjDict[{x, y}] = &BattlePictures::ShowItem(*TileSprite, *SpriteParent, item, PlaceOf({x, y}));
}
