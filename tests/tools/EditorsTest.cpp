/*
 * Works the map editors as a user would, with function keys, window buttons and the pointer, then
 * looks at the saved file, the coloured squares and the paths found in a battle. The fixture
 * enters the city first and sends the editors' files to a temporary folder, so a test can write a
 * field's file before the editor opens it. Tests that should go smoothly end by checking that no
 * failure was reported.
 */
#include "app/Driver.h"
#include "battle/control/BattleManage.h"
#include "battle/maps/BattleMapManage.h"
#include "battle/maps/Pathfinder.h"
#include "engine/drawing/Camera.h"
#include "engine/Failures.h"
#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "engine/input/Input.h"
#include "tests/TempFolder.h"
#include "tools/editors/BattleMapEditor.h"
#include "tools/editors/Map3DEditor.h"
#include "tools/editors/Overlays.h"
#include "world/Journeys.h"

#include <gmock/gmock.h>

namespace
{
class EditorsTest : public testing::Test
{
protected:
    EditorsTest()
    {
        driver.Begin();
        driver.EnterCity();
        Settings::Set("editor.sources=" + sources.path.string());
        Settings::Set("build.editor=true");
    }

    void PressFunctionKey(int32_t number)
    {
        // Counts from F1, so 9 gives F1 + 8, which is F9. The long step lets what the key opens
        // settle before the next input.
        driver.Press(Key{static_cast<int32_t>(Key::F1) + number - 1});
        driver.Step(4);
    }
    static void PointAt(Vector2 point) { Input::Move(0, Camera::Main()->WorldToScreen(point)); }
    void Click(Key button, Vector2 point)
    {
        PointAt(point);
        // A step between moving and pressing lets the program take in the new place of the pointer
        // first.
        driver.Step(0.1f);
        driver.Press(button);
    }
    std::filesystem::path Source(const std::string& name) const
    {
        return sources.path / "MapData/Battle" / (name + ".map");
    }

    // Declared before the driver, so the folder is made first and removed last, after the driver
    // has gone.
    TempFolder sources;
    Driver driver;
};

constexpr Key rightButton = Key::RightMouseButton, middleButton = Key::MiddleMouseButton;
using MapManage::CellToWorld;
} // namespace

TEST_F(EditorsTest, ABattlefieldIsPaintedSavedAndFoughtOn)
{
    PressFunctionKey(9);
    const auto painted = [] { return Camera::Main()->Object().Get<BattleGridGLEditor>()->obstacleList.size(); };
    const size_t grown = painted();               // trees that came with the field
    driver.Press("MapBattPlaneEditor/F_Item[1]"); // a press over a window spoils no later tap
    driver.Tap(Camera::Main()->WorldToScreen(CellToWorld(20, 5)));
    Click(rightButton, CellToWorld(12, 10));
    // One long stroke with the button held. It covers y 10 to 14 in column 12, where (12,10) is
    // already painted and must not count twice. The middle button then clears (12,13), which
    // leaves 5 - 1 = 4 new squares; the two clicks beside the map add none.
    Input::KeyDown(rightButton);
    for (int32_t y = 10; y <= 14; ++y)
    {
        PointAt(CellToWorld(12, y));
        driver.Step(0.1f);
    }
    Input::KeyUp(rightButton);
    Click(middleButton, CellToWorld(12, 13));
    Click(rightButton, CellToWorld(-2, 10)); // beside the map
    Click(rightButton, CellToWorld(12, -1));
    EXPECT_EQ(painted(), grown + 4);
    driver.Press("MapBattPlaneEditor/F_Save");
    BattleGrid saved = BattleGrid::Read(Files::Read(Source("plain")).value());
    EXPECT_EQ(saved.Find(20, 5)->item, 4);

    PressFunctionKey(9);
    BattleManage::Instance().mStartReadyBattle = {.ProId = 1, .X = 10, .Y = 12};
    Journeys::LoadBattleScenen();
    driver.Step(3);
    Pathfinder& finder = Pathfinder::Instance();
    // Column 12 is blocked at 10, 11, 12 and 14, so the way from (11,12) to (13,12) must go
    // through the gap that was cleared at (12,13).
    EXPECT_THAT(CellsOf(finder.Search(*finder.GetNode(11, 12), *finder.GetNode(13, 12))),
                testing::Contains(Vector2Int{12, 13}));
    PressFunctionKey(8);
    const auto& squares = BattleMapManage::Instance().Object().Get<BattleGridGL>()->obstacleList;
    EXPECT_EQ(std::ranges::count(squares, CellToWorld(12, 14), &GridOverlay::MapCellData::pos), 1);
    EXPECT_THAT(Failures::Take(), testing::IsEmpty());
}

TEST_F(EditorsTest, AFieldWithoutAFileOfItsOwnBeginsAsItIsPlayedAndANameLeadsNowhereElse)
{
    Files::Write(Source("plain"), "\x03\x02\x01");
    PressFunctionKey(9);
    EXPECT_THAT(Failures::Take(), testing::ElementsAre(testing::HasSubstr("too short")));
    BattleMapEditor& editor = BattleMapEditor::Instance();
    EXPECT_FALSE(editor.grid.IsOpen(0, 0)) << "it has its trees";
    // Joined to the folder of battle maps, "../plain" would end up one folder higher, so a name
    // with a separator of either kind is refused.
    for (const char* name : {"../plain", "a/b", "a\\b"})
    {
        editor.mapName = name;
        EXPECT_THROW(editor.SaveData(), std::invalid_argument) << name;
    }
}

TEST_F(EditorsTest, ASceneGetsTypesOfGroundOnlyInTheDevelopmentEditor)
{
    Settings::Set("build.editor=false");
    PressFunctionKey(10);
    EXPECT_FALSE(Map3DEditor::FindInstance());
    Settings::Set("build.editor=true");
    PressFunctionKey(8);
    PressFunctionKey(10);
    driver.Press("MapLangTypeToggle/F_Types[2]");
    // The point goes to the nearest cell, (20,10). Halves go to the even neighbour, as the check
    // of CellAt shows: 2.5 becomes 2 and -3.5 becomes -4.
    Click(rightButton, {20.4f, 9.6f});
    driver.Press(Key{'p'});

    // Closing and opening the editor again shows that the cell was kept by the save and not just
    // by the open window.
    PressFunctionKey(10);
    PressFunctionKey(10);
    EXPECT_EQ(Map3DEditor::Instance().GetBattleCell(20, 10)->obstacle, 3);
    EXPECT_EQ(Camera::Main()->Object().Get<Battle3DGridGLEditor>()->obstacleList.size(), 1u);
    EXPECT_EQ(Map3DEditor::CellAt({2.5f, -3.5f}), (Vector2Int{2, -4}));
    EXPECT_THAT(Failures::Take(), testing::IsEmpty());
}
