/*
 * Makes tests out of the scripts under tour/: each is played in two settings and has its presses
 * tried, where an empty text means that no fault was found. Further tests check that the scripts
 * together show every window. The rest plant a fault, in a script written to a temporary folder or
 * in an open window, and check that it is reported, so that silence from the tour can be relied
 * on.
 */
#include "app/tour/Tour.h"

#include "app/Driver.h"
#include "app/tour/Proofreading.h"
#include "app/WindowControls.h"
#include "engine/controls/ZCButton.h"
#include "engine/files/Files.h"
#include "framework/Resources.h"
#include "framework/window/HotfixComponent.h"
#include "framework/window/ZCMainCanvas.h"
#include "tests/Paths.h"
#include "tests/TempFolder.h"
#include "ui/controls/GreyItem.h"

#include <gmock/gmock.h>

namespace
{
std::vector<std::filesystem::path> Scripts()
{
    std::vector<std::filesystem::path> scripts;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(SOURCE_DIR "/tour"))
        if (entry.path().extension() == ".txt") scripts.push_back(entry.path());
    // The order in which a folder is listed is unspecified; sorting keeps the order of the tests
    // the same from run to run.
    std::ranges::sort(scripts);
    return scripts;
}

std::string NameOf(const testing::TestParamInfo<std::filesystem::path>& script)
{
    // Only the nearest folder and the file's stem go into the name, and GoogleTest needs the names
    // to differ, so two scripts may not share both. Dashes aren't allowed either.
    std::string name = script.param.parent_path().filename().string() + "_" + script.param.stem().string();
    std::ranges::replace(name, '-', '_');
    return name;
}

using TourTest = testing::TestWithParam<std::filesystem::path>;
} // namespace

// The folder is read when the tests are registered, so a new script gets its tests without a
// change here.
INSTANTIATE_TEST_SUITE_P(Script, TourTest, testing::ValuesIn(Scripts()), NameOf);

TEST_P(TourTest, InChineseOnADesktop) { EXPECT_EQ(Tour::Play(GetParam(), {}), ""); }

TEST_P(TourTest, InEnglishOnAPhone)
{
    EXPECT_EQ(Tour::Play(GetParam(), {.language = "en", .screen = {2340, 1080}}), "");
}

TEST_P(TourTest, EachPressIsAnswered)
{
    EXPECT_EQ(Tour::PressEach(GetParam(), {}), "") << "These do nothing and say nothing. See tour/silent.list.";
}

TEST(WholeTourTest, ShowsEveryWindow)
{
    const Driver driver; // loads the windows
    std::vector<std::string> unseen = Panels::Names();
    std::erase(unseen, "TestStatic"); // fails on purpose
    for (const auto& script : Scripts())
        for (const std::string& window : Tour::ShownBy(script))
        {
            std::erase(unseen, window);
            // A window's layout can hold blocks that are windows of their own. Those that are
            // active in it count as shown along with it; one that starts inactive still needs a
            // `show` elsewhere.
            if (const SceneObject* layout = Resources::Template("UIPanel/QPH/" + window))
                for (const UIPlaneComponent* block : layout->GetAll<UIPlaneComponent>())
                    if (block->Object().IsActiveSelf()) std::erase(unseen, block->mScriptName);
        }
    EXPECT_THAT(unseen, testing::IsEmpty()) << "A script in tour/ needs a `show` of each.";
}

TEST(WholeTourTest, FindsFaults)
{
    const TempFolder folder;
    const std::filesystem::path script = folder.path / "feature/faults.txt";
    Files::Write(script, "enter\nopen RemoteLoginPanel \"" + std::string(4000, 'W') + R"("
show RemoteLoginPanel
open UseItemNumblePanel 5
server refuse C2F_FeifTasks 1 987654
open TaskPanel
step 1
press Nothing/F_Here
)");
    EXPECT_THAT(Tour::Play(script, {}), testing::AllOf(testing::ContainsRegex("faults.txt:3: .* which takes"),
                                                       testing::HasSubstr("faults.txt:4: caught"),
                                                       testing::HasSubstr(": there is no text 987654"),
                                                       testing::HasSubstr("faults.txt:8: press")));
}

TEST(WholeTourTest, FindsAButtonThatDoesNothing)
{
    const TempFolder folder;
    const std::filesystem::path script = folder.path / "feature/silent.txt";
    Files::Write(script, "enter\nopen DllTest \"hello\"\nshow DllTest\n");
    EXPECT_EQ(Tour::PressEach(script, {}), "UIPanel/QPH/DllTest/Frame/F_Coroutine: \"等待三秒\"\n");
}

TEST(WholeTourTest, FindsWhatIsNotTranslatedUnlessItIsAName)
{
    Driver driver;
    driver.Begin();
    driver.Open("RemoteLoginPanel", {std::string("鸬鹚")});
    const SceneObject& window = WindowControls::FindWindow("RemoteLoginPanel").Object();
    const auto tellsOfIt = testing::Contains(testing::HasSubstr("isn't translated: \"鸬鹚\""));
    // The last argument holds what may stay untranslated. It excuses a text only as a whole: a
    // longer name that merely begins with it doesn't.
    EXPECT_THAT(Proofread(window, true, "鸬鹚洲"), tellsOfIt);
    EXPECT_THAT(Proofread(window, true, "鸬鹚"), testing::Not(tellsOfIt));
}

TEST(WholeTourTest, FindsAButtonThatIsOffUnlessItSaysWhy)
{
    Driver driver;
    driver.Open("HeroRenamePanel", {1});
    const SceneObject& window = WindowControls::FindWindow("HeroRenamePanel").Object();
    SceneObject& button = WindowControls::Find("HeroRenamePanel/F_BenameYesButton");
    button.Get<ZCButton>()->SetInteractable(false);
    EXPECT_THAT(FindSilent(window), testing::ElementsAre(testing::HasSubstr("F_BenameYesButton is switched off")));

    button.Get<ZCButton>()->SetInteractable(true);
    // The button stays on but refuses with a reason. That counts as an answer, and the reason must
    // reach the player both ways, as a tooltip and as a tip.
    ZCommonFunction::Refuse(button, "满级");
    EXPECT_THAT(FindSilent(window), testing::IsEmpty());
    const Vector2 place = driver.Reach(button);
    Input::Move(0, place);
    driver.Step(0.1f);
    const SceneObject& tooltips = *ZCMainCanvas::Instance().GetLayer(LT_Up_1);
    EXPECT_EQ(WindowControls::Read(*tooltips.Find("F_NameText")), "满级") << "under the pointer";
    driver.Tap(place);
    EXPECT_EQ(WindowControls::Read("NormalTips/F_Item[0]/S_Text"), "满级") << "when pressed";

    // Takes the refusal back, so that the press below goes through.
    ZCommonFunction::Refuse(button, "");
    driver.Press("HeroRenamePanel/F_BenameYesButton"); // which throws for one that is off
}
