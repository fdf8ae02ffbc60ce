#include "app/Driver.h"
#include "config/tables/ItemTables.h"
#include "engine/controls/Canvas.h"
#include "engine/controls/ZCText.h"
#include "framework/window/ZCMainCanvas.h"
#include "framework/ZEngineManager.h"
#include "records/tables/World.h"
#include "ui/hover/HoveringHintManager.h"

#include <gtest/gtest.h>

namespace
{
/// The pointer is over a control wherever it is.
class HoverTest : public testing::Test
{
protected:
    HoverTest() { ZEngineManager::Create("CommonControl/Curtain", ZCMainCanvas::Instance().GetLayer(LT_Normal)); }

    void Point(Vector2 place)
    {
        Input::Move(0, place);
        driver.Step(0.05f);
    }
    /// Without its tags.
    static std::string Plain(const ZCText& label)
    {
        std::string text = label.Text();
        for (size_t at; (at = text.find('<')) != text.npos;) text.erase(at, text.find('>', at) - at + 1);
        return text;
    }
    /// The backgrounds of the tooltips that show, with their texts.
    static std::map<std::string, Rectangle> Shown()
    {
        std::map<std::string, Rectangle> shown;
        for (const SceneObject* tooltip : ZCMainCanvas::Instance().GetLayer(LT_Up_1)->Children())
            if (tooltip->IsActive())
                shown[tooltip->Name() + ":" + Plain(*tooltip->Find("F_NameText")->Get<ZCText>())] =
                    Canvas::AreaOnScreen(*tooltip->Find("F_PosBg"));
        return shown;
    }

    Driver driver;
    HoveringHintManager& hints = HoveringHintManager::Instance();
};
} // namespace

TEST_F(HoverTest, OpensTowardsTheMiddleAndStaysOnTheScreen)
{
    hints.OnHoveringHintTextble(true, "wheat");
    const auto area = [this](Vector2 place)
    {
        Point(place);
        return Shown().at("UIDataHintInfoble:wheat");
    };
    const Rectangle left = area({639, 500}), right = area({640, 500}), low = area({100, 3});
    EXPECT_NEAR(left.x, 639 + 50, 1);
    EXPECT_NEAR(left.Max().y, 500, 1);
    EXPECT_NEAR(right.Max().x, 640 - 50, 1);
    EXPECT_NEAR(low.y, 0, 1);
    EXPECT_GT(left.width, 40);
    EXPECT_LT(left.width, 200) << "no larger than its text";

    hints.OnHoveringItem(true, 10001, 0);
    Point({100, 500});
    EXPECT_EQ(Shown().size(), 2u);
    hints.HidePrefab();
    EXPECT_TRUE(Shown().empty());

    hints.OnHoveringHintText(true, "x");
    hints.OnHoveringMapArae(true, {}, 0);
    Point({100, 400});
    EXPECT_EQ(Shown().count("UIMapAraeHintInfo:"), 0u) << "those of the map show beside all controls";
}

TEST_F(HoverTest, EachKindOfItemHasItsTooltip)
{
    DB_ITEMDBAsset::ResetTables("items\n"
                                "id,S16_NAME,N2_WEIGHT,use_type\n"
                                "1,sword,1001,0\n"
                                "2,saddle,1004,0\n"
                                "3,robe,1006,24\n"
                                "4,potion,1006,1\n"
                                "5,book,1007,0\n"
                                "6,recipe,1013,0\n");
    const std::pair<int32_t, const char*> tooltips[] = {
        {1, "UIEquipHintInfo:sword"},      {2, "UIWarBeastEquipHintInfo:saddle"},
        {3, "UIHeroClothesHintInfo:robe"}, {4, "UIItemHintInfo:potion"},
        {5, "UIItemHintInfo:book"},        {6, "UICookbookHintInfo:recipe"},
    };
    for (const auto& [id, name] : tooltips)
    {
        hints.OnHoveringAllItem(true, id, 1);
        ASSERT_EQ(Shown().size(), 1u) << name;
        EXPECT_EQ(Shown().begin()->first, name);
        hints.OnHoveringAllItem(false, id, 1);
        EXPECT_TRUE(Shown().empty()) << name;
    }
    hints.OnHoveringHeroEquip(true, 2);
    EXPECT_EQ(Shown().begin()->first, "UIWarBeastEquipHintInfo:saddle");
    hints.OnHoveringHeroEquip(false, 1);
    EXPECT_TRUE(Shown().empty());
}
