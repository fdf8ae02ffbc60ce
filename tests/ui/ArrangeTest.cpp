/*
 * Lays out small scenes written as text and compares the places and sizes that the helpers give
 * them with numbers worked out from that text.
 */
#include "common/Texts.h"
#include "engine/controls/ZCButton.h"
#include "engine/controls/ZCText.h"
#include "tests/engine/Stage.h"
#include "ui/Arrange.h"

#include <gtest/gtest.h>

TEST(ArrangeTest, PopUpStaysBetweenTheScreensSides)
{
    Stage stage("  Popup size=100,50\n");
    stage.Step();
    SceneObject& popup = stage.Find("Popup");
    // The sides are at -200 and 200, so a popup 100 wide may stand from -150 to 150. The 77 is not
    // taken over: the height ends at 0.
    for (const auto [wanted, shown] : {std::pair{30.0f, 30.0f}, {-190.0f, -150.0f}, {500.0f, 150.0f}})
    {
        ZCommonFunction::ResetDialogPos(popup, *stage.root, stage.root->ToWorld() * Vector2{wanted, 77}, {0, 0});
        EXPECT_EQ(popup.Position(), Vector3(shown, 0));
    }
}

TEST(ArrangeTest, MeasuresOnlyWhatShows)
{
    Stage stage("  Box size=10,10\n    A pos=-50,0 size=20,20\n    B pos=30,40 size=20,30\n"
                "    C pos=900,0 size=20,20 active=false\n");
    // A and B together reach from -60 to 40 and from -10 to 55, which gives 100 and 65. The height
    // of 50 below is 20 + 30, without the gap between them.
    EXPECT_EQ(ZCommonFunction::UpdateWrapBound(stage.Find("Box")), Vector2(100, 65));
    EXPECT_EQ(ZCommonFunction::ReCalculateRectHeight(stage.Find("Box")), Vector2(100, 50));
}

TEST(ArrangeTest, CompanionStandsAtTheEndOfAText)
{
    Stage stage("  Label size=300,30 ZCText\n  Icon size=20,20\n");
    ZCommonFunction::ToTextPos(stage.Find("Icon"), stage.Get<ZCText>("Label"), 100, "rice", true);
    const float width = stage.Find("Label").Area().width;
    EXPECT_LT(width, 100);
    // The text ends at 100, and the icon, 20 wide, touches its left side: 100 - width - 10.
    EXPECT_FLOAT_EQ(stage.Find("Label").Position().x, 100 - width / 2);
    EXPECT_FLOAT_EQ(stage.Find("Icon").Position().x, 90 - width);
}

TEST(ArrangeTest, OneHandlerHearsAllButtonsByName)
{
    Stage stage("  Yes pos=-60,0 size=50,50 ZCImage ZCButton\n  No size=50,50 active=false ZCImage ZCButton\n");
    std::string heard;
    ZCommonFunction::AddClickEvent(*stage.root, {}, [&](const std::string& name) { heard += name; });
    // Switched on only after the handler was added, so hidden buttons must get it too.
    stage.Find("No").SetActive(true);
    stage.Click("No");
    stage.Click("Yes");
    EXPECT_EQ(heard, "NoYes");
}
