/*
 * Runs tour scripts and, after each command, repaints only the areas that changed, then compares
 * the result pixel by pixel with a picture painted whole. The draw list, the record of changes and
 * the painter live on from one comparison to the next, so an area missed once shows up as a
 * difference. Changes of screen size are mixed in.
 */
#include "app/Driver.h"
#include "app/DriverCommands.h"
#include "app/Program.h"
#include "engine/files/Files.h"
#include "engine/painting/Changes.h"
#include "engine/painting/Painter.h"
#include "engine/Platform.h"
#include "tests/Paths.h"

#include <algorithm>
#include <gtest/gtest.h>
#include <optional>

/// Keeps a picture up to date as a window does, by what differs.
class PaintingInPartsTest : public testing::TestWithParam<const char*>
{
protected:
    void Compare(const std::string& after)
    {
        const Vector2Int size = Platform::Get().screen;
        Program::Draw(list);
        const std::vector<PixelArea>& areas = changes.Find(list, size);
        // A painter is tied to its size. A new one has nothing of the old picture, so the areas
        // found after a resize must cover the whole screen.
        if (!painter || painter->Whole() != PixelArea{0, 0, size.x, size.y}) painter.emplace(size);
        painter->Paint(list, areas);
        ASSERT_TRUE(painter->Picture().Pixels() == Paint(list, size).Pixels()) << "after " << after;
    }

    DrawList list;
    Changes changes;
    std::optional<Painter> painter;
};

INSTANTIATE_TEST_SUITE_P(Script, PaintingInPartsTest,
                         testing::Values("city/land", "battle/hunt", "main/screen", "world/map"),
                         [](const auto& info)
                         {
                             std::string name = info.param;
                             // GoogleTest takes only letters, digits and underscores here, so
                             // "city/land" becomes "city_land".
                             std::ranges::replace(name, '/', '_');
                             return name;
                         });

TEST_P(PaintingInPartsTest, GivesTheSamePictureAsPaintingItWhole)
{
    Driver driver;
    driver.Begin();
    const std::string script = Files::Read(SOURCE_DIR "/tour/" + std::string(GetParam()) + ".txt").value();
    int number = 0;
    for (const std::string_view line : SplitText(script, '\n'))
    {
        if (line.empty() || line[0] == '#') continue;
        DriverCommands::Run(driver, line);
        // The 10th command changes the size to 1111 by 650, the 20th back to 1280 by 720, and so
        // on.
        if (++number % 10 == 0) driver.Resize(number % 20 == 0 ? Vector2Int{1280, 720} : Vector2Int{1111, 650});
        for (const char* then : {"", " and a frame"})
        {
            // A failed ASSERT leaves only Compare, so this wrapper is needed to end the test at
            // the first difference.
            ASSERT_NO_FATAL_FAILURE(Compare(std::string(line) + then));
            driver.Step(1.0f / 30);
        }
    }
}
