/*
 * Checks helpers that stand on their own: bit masks, tags in a text, points carried between the
 * scene's camera and the windows' camera, a value that tells listeners of its writes, and time
 * measured from a tag.
 */
#include "framework/events/Entrust.h"
#include "framework/timers/ScriptsTime.h"
#include "framework/window/ZCMainCanvas.h"
#include "framework/ZUniversalFunction.h"
#include "tests/LogLines.h"
#include "tests/WindowFixture.h"

TEST(UniversalFunctionTest, SetsAndClearsBits)
{
    // The second number is a mask, not the place of a bit: 5 | 2 = 7 and 5 & ~4 = 1. Zero stands
    // for all bits, giving -1 when set and 0 when cleared.
    EXPECT_EQ(ZUniversalFunction::SetMaskCode(5, 2, true), 7);
    EXPECT_EQ(ZUniversalFunction::SetMaskCode(5, 4, false), 1);
    EXPECT_EQ(ZUniversalFunction::SetMaskCode(5, 0, true), -1);
    EXPECT_EQ(ZUniversalFunction::SetMaskCode(5, 0, false), 0);
}

TEST(UniversalFunctionTest, TakesTagsOutOfAText)
{
    using Texts = std::vector<std::string>;
    // The text outside the tags comes first, joined, then the inside of each tag in order.
    EXPECT_EQ(ZUniversalFunction::GetChunk("a[x]b[y]", "[", "]"), (Texts{"ab", "x", "y"}));
    EXPECT_EQ(ZUniversalFunction::GetChunk("plain", "[", "]"), (Texts{"plain"}));
    EXPECT_THROW(ZUniversalFunction::GetChunk("a]b[c", "[", "]"), std::invalid_argument);
}

class ScenePointTest : public WindowFixture
{
};

TEST_F(ScenePointTest, HasAPlaceAmongTheWindows)
{
    Camera& scene = SceneObject::Create("Camera").Add<Camera>();
    scene.isMain = true;
    scene.size = 10;
    scene.Object().SetPosition({100, 200});
    Camera& windows = ZCMainCanvas::Instance().GetMianCamera();
    // A corner of one view must land on the same corner of the other, though the scene's camera
    // has a size and place of its own.
    const Vector2 corner = ZUniversalFunction::WorldToUIPoint(scene.View().Max());
    EXPECT_FLOAT_EQ(corner.x, windows.View().Max().x);
    EXPECT_FLOAT_EQ(corner.y, windows.View().Max().y);
    EXPECT_FLOAT_EQ(ZUniversalFunction::UIToWorld(corner).x, scene.View().Max().x);
}

TEST(EntrustTest, TellsOfEveryWriteAlsoAfterAFailure)
{
    Entrust<bool> value(true);
    int heard = 0;
    value.ValueChanged({}, [&] { value.SetValue(true); }); // too late: the outer write stands
    value.ValueChanged({}, [] { throw std::runtime_error("broken"); });
    value.ValueChanged({}, [&] { ++heard; });
    value.SetValue(false);
    value.SetValue(false);
    EXPECT_FALSE(value);
    // One for each outer write, even the second, which repeats the value; the inner writes add
    // none.
    EXPECT_EQ(heard, 2);
}

TEST(ScriptsTimeTest, MeasuresFromTheMark)
{
    ManualClock clock;
    Time::Use(&clock);
    LogLines lines;
    ScriptsTime::ShowTime("no mark yet");
    ScriptsTime::BeginTag("map");
    clock.Advance(1.5);
    ScriptsTime::ShowTimeTag("map", "read");
    ScriptsTime::ShutDebug();
    ScriptsTime::DebugTimeTag("map", "silent");
    // A single line: the first call had no mark to measure from, and the last comes after
    // ShutDebug.
    EXPECT_EQ(lines.Take(), "I <color=#AAAA00>[ScriptsTime:(1.5)]:TAG(map):read</color>\n");
    Time::Use(nullptr);
}
