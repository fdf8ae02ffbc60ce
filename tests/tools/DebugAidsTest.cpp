/*
 * Checks three aids for development: a lookup of unpacked assets on disk, a demo of scroll lists,
 * and objects that hide while a picture is taken. The first works on a real file in a temporary
 * folder. The other two build a small scene from indented text and read back its log or which of
 * its objects are active.
 */
#include "tests/engine/Stage.h"

#include "engine/controls/ZCInputField.h"
#include "tests/LogLines.h"
#include "tests/TempFolder.h"
#include "tools/ScreenCaptureNo.h"
#include "tools/ZEditorScripts.h"

#include <fstream>
#include <gtest/gtest.h>

TEST(NoPackAssetTest, FindsAssetsByTheShortNamesOfTheirFolders)
{
    const TempFolder project;
    const std::string root = project.path / "Assetbundle";
    std::filesystem::create_directories(root + "/Windows[UI]");
    std::ofstream(root + "/Windows[UI]/Bag.txt") << "";
    const ZEditorScripts::NoPackAsset assets(
        {{"bag", root + "/Windows[UI]/Bag.txt", "ui", 0}, {"odd", "elsewhere", "", 0}});

    EXPECT_EQ(assets.mPahtList, std::vector{root});
    EXPECT_EQ(assets.mPathEx, (std::vector<std::string>{".prefab", "", ".txt"}));
    // The folder is asked for by the name in its brackets, and the answer ends in "bag" as the
    // asset is listed, not "Bag" as it was asked for. An unknown folder or a bare name comes back
    // unchanged.
    EXPECT_EQ(assets.GetRealPath("UI/Bag"), "Windows[UI]/bag");
    EXPECT_EQ(assets.GetRealPath("Other/Bag"), "Other/Bag");
    EXPECT_EQ(assets.GetRealPath("Bag"), "Bag");
    EXPECT_EQ(assets.GetExistPathFiles("UI", ".txt").size(), 1u);
    EXPECT_TRUE(assets.GetExistPathFiles("UI", ".png").empty());
    EXPECT_EQ(assets.GetPackData("odd")->allName, "elsewhere");
}

TEST(DemoScenesTest, ListsShowTheirNumbers)
{
    std::string lists;
    // Each list finds its content by name, so the three need a Content of their own name each.
    for (const char* name : {"A", "B", "C"})
        lists += fmt::format("  {} size=300,200 ZCImage ZCScrollView content=Content{} ZCScrollRect\n"
                             "    View anchor=fill Mask\n"
                             "      Content{} anchor=fill-top size=0,0\n"
                             "        Item anchor=top-left size=50,50\n          Label ZCText\n",
                             name, name, name);
    LogLines log;
    Stage stage("  Demo ScrollScene mScroll0=A mScroll1=B mScroll2=C\n" + lists);
    stage.Step(30);
    const std::string lines = log.Take();
    for (const char* line : {"9===INDEX", "20===INDEX", "选中了0"}) EXPECT_NE(lines.find(line), lines.npos) << line;
    EXPECT_EQ(lines.find("21===INDEX"), lines.npos) << "what is out of view waits";
    EXPECT_EQ(stage.Find("C").GetAll<ZCText>()[1]->Text(), "0");
}

TEST(ScreenCaptureNoTest, IsHiddenWhileAPictureIsTaken)
{
    Stage stage(
        "  Rate ScreenCaptureNo isuse=true\n  Title ScreenCaptureNo\n  Off active=false ScreenCaptureNo isuse=true\n");
    // Off was inactive from the start, so the end of the pause must bring back only what the pause
    // itself hid.
    const auto shown = [&] { return stage.Find("Rate").IsActiveSelf() && !stage.Find("Off").IsActiveSelf(); };
    {
        const ScreenCaptureNo::Pause picture(*stage.Find("Rate").Parent());
        EXPECT_FALSE(stage.Find("Rate").IsActiveSelf());
        EXPECT_TRUE(stage.Find("Title").IsActiveSelf());
    }
    EXPECT_TRUE(shown());
}
