/*
 * Loads a small settings file, overrides its values with "name=value" texts and checks that each
 * value keeps its kind.
 */
#include "engine/files/Settings.h"
#include "tests/TempFolder.h"

#include <fstream>
#include <gmock/gmock.h>

TEST(SettingsTest, ReadsAndOverridesByKind)
{
    const TempFolder folder;
    const std::filesystem::path file = folder / "settings.json";
    // The unnamed stream closes at the end of this statement, so the text is on disk before Load
    // reads it.
    std::ofstream(file) << R"({ /* a comment */ "name": "a=b", "port": 80, "open": true })";
    Settings::Load(file);
    EXPECT_EQ(Settings::Text("name"), "a=b");
    EXPECT_EQ(Settings::Number("port"), 80);
    EXPECT_TRUE(Settings::Flag("open"));

    // Only the first equals sign divides name from value.
    Settings::Set("name=12=x");
    Settings::Set("port=-1");
    Settings::Set("open=false");
    EXPECT_EQ(Settings::Text("name"), "12=x");
    EXPECT_EQ(Settings::Number("port"), -1);
    EXPECT_FALSE(Settings::Flag("open"));

    for (const char* wrong : {"port=many", "open=1", "nobody=1", "port", "port=1.5"})
        EXPECT_ANY_THROW(Settings::Set(wrong)) << wrong;
    EXPECT_ANY_THROW(Settings::Number("name"));
    // None of the refused texts has changed the value set before.
    EXPECT_EQ(Settings::Number("port"), -1);
}

TEST(SettingsTest, TheBuildHasItsFile) { EXPECT_FALSE(Settings::Text("tables.password").empty()); }
