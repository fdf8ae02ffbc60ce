/*
 * Covers text with tags, first cut as a plain string and then laid out in a label with icons and
 * links. The cutting cases are pure functions of a string. The label tests use characters as wide
 * as the font size of 20, so that widths, line breaks and click positions can be worked out by
 * hand.
 */
#include "tests/engine/Stage.h"

#include "ui/controls/ZCutString.h"
#include "ui/controls/ZImageText.h"

#include <gtest/gtest.h>

TEST(ZCutStringTest, CutsWithoutBreakingTags)
{
    const struct
    {
        const char *text, *bare;
        // Counts characters of the bare text, not bytes. Tags are free, and an image counts as
        // one, since the bare text has one character for it.
        size_t length;
        const char* cut;
    } cases[] = {
        {"ab<color=#ff0000>cdef</color>g", "abcdefg", 4, "ab<color=#ff0000>cd</color>"},
        {"ab<color=#ff0000>cdef</color>g", "abcdefg", 7, "ab<color=#ff0000>cdef</color>g"},
        {"<image=x>米饭", "邉米饭", 2, "<image=x>米"},
        {"<color=#1>a<link=k=b<image=i>c/>d</color>", "ab邉cd", 3, "<color=#1>a<link=k=b<image=i>/></color>"},
        {"1 < 2 <link=open", "1 < 2 <link=open", 3, "1 <"},
    };
    for (const auto& [text, bare, length, cut] : cases)
    {
        EXPECT_EQ(ZCutString::GetBareString(text), bare);
        // A cut within a tag's text still closes it: four characters of the first case end after
        // cd, and the closing tag follows. A bracket that opens no complete tag is plain text.
        EXPECT_EQ(ZCutString::GetString(text, length), cut);
    }
}

namespace
{
/// A label 100 wide whose clicks are told.
class ImageTextTest : public testing::Test
{
protected:
    ImageTextTest()
    {
        // Every path gives a sprite of 8 x 8, so no picture files are needed.
        Sprite::find = [](std::string_view path)
        { return std::make_shared<Sprite>(std::string(path), std::make_shared<Texture>(8, 8)); };
        label.CallBack.Set({}, [this](const std::string& key) { told = key; });
        label.clickCallBack.Set({}, [this] { told = "none"; });
    }

    Stage stage{"  Label size=100,100 ZImageText size=20\n"};
    ZImageText& label = stage.Get<ZImageText>("Label");
    std::string told;
};
} // namespace

TEST_F(ImageTextTest, IconsTakeTheRoomOfACharacter)
{
    label.SetText("米<image=gold>米");
    EXPECT_EQ(label.WantedSize(Axis::X), 76) << "20 + 1.8 x 20 + 20";
    label.SetIconSize(1);
    // With a factor of 1 the icon is as wide as a character, so three of them make 60.
    EXPECT_EQ(label.WantedSize(Axis::X), 60);

    label.SetIconSize(1.8f);
    label.SetText("米米米米<image=gold>");
    EXPECT_EQ(label.WantedSize(Axis::X), 116);
    EXPECT_EQ(label.GetLayout().Lines().size(), 2u) << "there is no room for it in the first";
}

TEST_F(ImageTextTest, LinksTellTheirKeys)
{
    label.SetText("米<link=a=饭饭饭饭饭/><link=b=肉/>");
    // The first line holds five characters, of which four belong to the link. That gives a box of
    // 80 and a second one for the rest.
    ASSERT_EQ(label.GetBoxes(0).size(), 2u) << "it goes on in the second line";
    EXPECT_EQ(label.GetBoxes(0)[0].width, 80);
    stage.Click("Label");
    EXPECT_EQ(told, "a") << "anywhere on the label";

    label.allBoxClick = false;
    stage.Click("Label");
    EXPECT_EQ(told, "none");
    const Rectangle area = Canvas::AreaOnScreen(label.Object());
    // Characters are 20 wide, so 30 is the middle of the second one. It follows the last character
    // of the first link.
    stage.Click({area.x + 30, area.y + area.height - 36}); // second line, second character
    EXPECT_EQ(told, "b");
}

TEST_F(ImageTextTest, ShortensWhatIsTooWide)
{
    label.SetText("米饭<image=gold>肉");
    label.FitText(100);
    EXPECT_EQ(label.Text(), "米饭<image=gold>肉");
    label.FitText(60);
    // The whole text takes 96 and fits into 100. For 60 the icon of 36 has to go, along with all
    // that follows it.
    EXPECT_EQ(label.Text(), "米饭...");
    label.FitText(10);
    EXPECT_EQ(label.Text(), "米饭...") << "not even one character has room";
}
