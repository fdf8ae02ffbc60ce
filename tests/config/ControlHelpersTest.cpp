/*
 * Tests helpers for controls: placing one inside its parent, exchanging the order of two windows
 * and keeping a label in the player's language. The first test reads areas from a small stage
 * written as text; the others build objects by hand and let frames pass, as labels and events do
 * part of their work there.
 */
#include "config/LanguageText.h"
#include "config/tables/LanguageTables.h"
#include "config/UGUIFunction.h"
#include "engine/controls/ZCText.h"
#include "tests/engine/Stage.h"
#include "tests/WindowFixture.h"

TEST(UGUIFunctionTest, PlacesAControlInItsParent)
{
    const Stage stage("  Box size=100,50\n    Inner size=10,10");
    SceneObject& inner = stage.Find("Inner");
    const auto area = [&] { return Canvas::AreaOnScreen(inner); };
    const Rectangle box = Canvas::AreaOnScreen(stage.Find("Box"));

    UGUIFunction::SettingAnchors(inner, AnchorEdge::RightBottom);
    // The inner control is centred on the corner itself. The bottom edge lies at box.y, so y grows
    // upwards.
    EXPECT_EQ(area().Centre(), (Vector2{box.x + 100, box.y}));
    UGUIFunction::SettingAnchors(inner, AnchorEdge::TopBottomLeftRight);
    EXPECT_EQ(area(), box);
    UGUIFunction::SetInsetAndSizeFromParentEdge(inner, UGUIFunction::Edge::Right, 5, 20);
    UGUIFunction::SetInsetAndSizeFromParentEdge(inner, UGUIFunction::Edge::Bottom, 5, 20);
    // From the right: 100 - 5 - 20 = 75. From the bottom the inset is the offset itself.
    EXPECT_EQ(area(), (Rectangle{box.x + 75, box.y + 5, 20, 20}));
}

using ControlHelpersTest = WindowFixture;

TEST_F(ControlHelpersTest, TwoWindowsExchangeTheirOrder)
{
    SceneObject& front = SceneObject::Create("front");
    SceneObject& back = SceneObject::Create("back");
    int heard = 0;
    ZEventManager::Instance().Add("UpdateChildUILayer", {}, [&](const Args&) { ++heard; });
    front.Add<Canvas>().SetSortingOrder(9);
    // The back window has no canvas yet, so there is nothing to exchange and front keeps its 9.
    UGUIFunction::ChangeWindowOrder(front, back);
    back.Add<Canvas>().SetSortingOrder(5);
    UGUIFunction::ChangeWindowOrder(front, back);
    EXPECT_EQ(front.Get<Canvas>()->SortingOrder(), 5);
    EXPECT_EQ(back.Get<Canvas>()->SortingOrder(), 9);
    Frame();
    // Two calls, but one message for the one exchange.
    EXPECT_EQ(heard, 1);
}

TEST_F(ControlHelpersTest, ALabelSpeaksThePlayersLanguage)
{
    langAsset::ResetTables("people\nid,English,SimplifiedChinese\n7,Rice,米");
    langAsset::SetLangAsset(LanguageType::SimplifiedChinese);
    SceneObject& label = SceneObject::Create("label");
    label.Add<ZCText>();
    label.Add<LanguageText>().lang = "7";
    Frame();
    langAsset::SetLangAsset(LanguageType::English);
    Frame();
    auto& text = *label.Get<ZCText>();
    // A change of language does not reach a label that is already translated; it has to be asked.
    EXPECT_EQ(text.Text(), "米");
    EXPECT_EQ(label.Clone().Get<ZCText>()->Text(), "Rice") << "a new one at once, before it is first drawn";
    label.Get<LanguageText>()->Translate();
    EXPECT_EQ(text.Text(), "Rice") << "a window that stays open asks for it";
    // From here on the text is no longer the one that the label wrote, and Translate() must leave
    // it alone.
    text.SetText("5");
    langAsset::SetLangAsset(LanguageType::SimplifiedChinese);
    label.Get<LanguageText>()->Translate();
    EXPECT_EQ(text.Text(), "5") << "it shows something else by now";
}
