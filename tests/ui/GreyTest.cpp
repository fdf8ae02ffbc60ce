/*
 * Checks that greying or tinting a whole tree of controls can be undone exactly. One row holds an
 * image with a button, a locked button and an inactive label; their looks are changed through
 * ZCommonFunction and then given back.
 */
#include "tests/engine/Stage.h"

#include "engine/controls/ZCButton.h"
#include "engine/controls/ZCImage.h"
#include "engine/controls/ZCText.h"
#include "engine/drawing/SpriteRenderer.h"
#include "ui/controls/GreyItem.h"

#include <gtest/gtest.h>

TEST(GreyItemTest, EverythingGetsItsOwnLookBack)
{
    using namespace ZCommonFunction;
    Stage stage("  Row size=100,100\n"
                "    Icon ZCImage colour=#ff000080 ZCButton\n"
                "    Locked ZCImage ZCButton interactable=false\n"
                "    Label active=false ZCText colour=#00ff00\n");
    SceneObject& row = stage.Find("Row");
    const auto& icon = stage.Get<ZCImage>("Icon");
    auto& label = stage.Get<ZCText>("Label");
    const auto &button = stage.Get<ZCButton>("Icon"), &locked = stage.Get<ZCButton>("Locked");
    const Colour red = icon.GetColour(), green = label.GetColour();

    ChangeGreyR(row, true, GT_ForbidButton);
    // A second call must not store the grey look as the one to give back.
    ChangeGreyR(row, true, GT_ForbidButton);
    EXPECT_TRUE(icon.IsGrey());
    EXPECT_EQ(label.GetColour(), (Colour{0.5f, 0.5f, 0.5f, 1}));
    EXPECT_FALSE(button.IsSwitchedOn());

    ChangeDColor(row, true, {0, 0, 1, 1}, GT_ForbidButton);
    // The tint takes the place of the grey, so one call is enough to undo both.
    EXPECT_FALSE(icon.IsGrey());
    EXPECT_EQ(icon.GetColour(), (Colour{0, 0, 1, red.a})) << "as transparent as before";

    ChangeDrak(row, false, GT_None);
    EXPECT_EQ(icon.GetColour(), red);
    EXPECT_EQ(label.GetColour(), green);
    EXPECT_TRUE(button.IsSwitchedOn());
    // It was off before the change, so giving back must not switch it on.
    EXPECT_FALSE(locked.IsSwitchedOn());

    label.SetColour(red);
    ChangeDrak(row, false, GT_None);
    EXPECT_EQ(label.GetColour(), red) << "nothing to give back";

    auto& sprite = stage.Find("Row").Add<SpriteRenderer>();
    ChangeGreyR(row, true, GT_None);
    // GT_Sprite reaches the renderer on the row and ends the grey that the first call gave the
    // images.
    ChangeGreyR(row, true, GT_Sprite);
    EXPECT_FALSE(icon.IsGrey()) << "another kind: the first is over";
    EXPECT_EQ(sprite.material, Material::Grey);
}
