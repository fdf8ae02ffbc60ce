/*
 * Types into text fields through Input and checks their text, their reports and the focus. Keys,
 * text and compositions are queued by Input and reach the field in the next Step, in the order
 * they were made, so several of them may fall into one frame. A click gives the field the focus
 * and chooses its whole text, so that typing replaces it. The table covers what is typed into an
 * empty field; the tests after it cover focus, Escape, Enter, Tab and handlers that change the
 * text themselves.
 */
#include "tests/engine/Stage.h"

#include "engine/controls/ZCInputField.h"
#include "engine/input/PointerInput.h"

#include <gtest/gtest.h>

namespace
{

struct Keys
{
    const char* name;
    const char* members; // of the field
    // An entry has either a key or, with Key::None, a text.
    std::vector<Input::Typed> typed;
    const char* text;
};
class InputFieldTest : public testing::TestWithParam<Keys>
{
};

Input::Typed Press(Key key) { return {key, {}}; }
Input::Typed Type(const char* text) { return {Key::None, text}; }
} // namespace

// In "Latin" Left puts the caret between a and b, where c goes in. In "WholeCharacters" Backspace
// takes the two bytes of ß and Delete the three of 米, never a part of them. The limit of 3 counts
// characters, not bytes, and cuts the second text after 肉. A minus counts only at the start, so
// "-1-2x.3" becomes -123, and a decimal keeps its first point only.
INSTANTIATE_TEST_SUITE_P(
    Keys, InputFieldTest,
    testing::Values(Keys{"Latin", "", {Type("ab"), Press(Key::Left), Type("c")}, "acb"},
                    Keys{"WholeCharacters",
                         "",
                         {Type("米ß"), Press(Key::Backspace), Type("鱼x"), Press(Key::Home), Press(Key::Delete)},
                         "鱼x"},
                    Keys{"Limit", "characterLimit=3", {Type("米鱼"), Type("肉菜")}, "米鱼肉"},
                    Keys{"Integer", "content=Integer", {Type("-1-2x.3")}, "-123"},
                    Keys{"Decimal", "content=Decimal", {Type("1.5.2")}, "1.52"},
                    Keys{"OneLine", "", {Type("a\nb")}, "ab"},
                    Keys{"Password", "content=Password", {Type("ab"), Press(Key::Left), Press(Key::Backspace)}, "b"}),
    [](const auto& info) { return info.param.name; });

TEST_P(InputFieldTest, TakesWhatIsTyped)
{
    Stage stage("  Field size=200,30 ZCImage ZCInputField label=Label " + std::string(GetParam().members) +
                "\n    View Mask\n      Label ZCText\n");
    stage.Click("Field");
    for (const Input::Typed& typed : GetParam().typed)
        typed.key == Key::None ? Input::Type(typed.text) : Input::KeyDown(typed.key);
    stage.Step();
    EXPECT_EQ(stage.Get<ZCInputField>("Field").Text(), GetParam().text);
}

TEST(InputFieldFocusTest, ReportsAndShowsWhatHappens)
{
    Stage stage("  Other anchor=top size=20,20 ZCImage\n"
                "  Field size=100,30 ZCImage ZCInputField label=Label placeholder=Hint\n"
                "    View Mask\n      Label ZCText size=20\n      Hint\n");
    auto& field = stage.Get<ZCInputField>("Field");
    std::string told;
    field.changed.Add({}, [&](const std::string& text) { told += "changed " + text + ", "; });
    field.ended.Add({}, [&](const std::string& text) { told += "ended " + text + ", "; });

    // Text that comes while no field has the focus is gone, not kept for the click below: the
    // first report is 你好.
    Input::Type("lost");
    stage.Step();
    EXPECT_EQ(field.Text(), "") << "only the control with the focus takes text";
    EXPECT_TRUE(stage.Find("Hint").IsActive());

    stage.Click("Field");
    // What is still being composed shows in the label but is not reported: there is no "changed
    // ni" below.
    Input::Compose("ni");
    stage.Step();
    EXPECT_EQ(stage.Get<ZCText>("Label").Text(), "ni ");
    EXPECT_GT(Input::textEntry.width * Input::textEntry.height, 10);
    EXPECT_FALSE(stage.Find("Hint").IsActive());
    Input::Compose("");
    Input::Type("你好");
    stage.Step();
    // The field already has this text, so only 再见 is reported as a change.
    field.SetText("你好");
    field.SetText("再见");
    EXPECT_EQ(std::exchange(told, {}), "changed 你好, changed 再见, ");

    Input::Type(std::string(40, 'x'));
    stage.Step();
    const Rectangle view = Canvas::AreaOnScreen(stage.Find("View"));
    EXPECT_TRUE(view.Contains(Input::textEntry.Min())) << "a long text moves so that the caret is in view";

    // Goes back to the text from when the field got the focus, past the 再见 that was set meanwhile.
    Input::KeyDown(Key::Escape);
    stage.Step();
    EXPECT_EQ(field.Text(), "") << "Escape brings back what was there before";
    field.SetText("sent");
    stage.Click("Field");
    // The field is emptied by code while it has the focus, as a chat does after sending; from then
    // on Escape doesn't return to "sent".
    field.SetText("");
    Input::KeyDown(Key::Escape);
    stage.Step();
    EXPECT_EQ(field.Text(), "") << "what has been sent doesn't come back";
    stage.Click("Field");
    Input::Type("7");
    Input::KeyDown(Key::Enter);
    stage.Step();
    EXPECT_FALSE(field.HasFocus());
    // Enter reports the change first and then the end, and gives up the focus.
    EXPECT_TRUE(told.ends_with("changed 7, ended 7, ")) << told;
}

TEST(InputFieldFocusTest, AKeyCountsWithThoseThatWereHeldWithIt)
{
    Stage stage("  Field size=100,30 ZCImage ZCInputField label=Label\n"
                "    View Mask\n      Label ZCText text=Tom\n");
    stage.Click("Field");
    // Both keys are up again before the field sees them in Step. So each key must carry the state
    // of the others from when it went down; asked in Step, Alt and Control would seem not to be
    // held.
    const auto chord = [&](Key held, Key key)
    {
        for (const Key down : {held, key}) Input::KeyDown(down);
        for (const Key up : {key, held}) Input::KeyUp(up); // in the same frame
    };
    // Without Alt, Enter would end the input, and "Thomas" would find no focus.
    chord(Key::LeftAlt, Key::Enter);
    chord(Key::LeftControl, Key{'a'});
    Input::Type("Thomas");
    stage.Step();
    EXPECT_EQ(stage.Get<ZCInputField>("Field").Text(), "Thomas");
    EXPECT_TRUE(stage.Get<ZCInputField>("Field").HasFocus()) << "a key with Alt belongs to the desktop";
}

TEST(InputFieldFocusTest, TabGoesToTheNextFieldThatTakesText)
{
    std::string form = "  Form size=400,300\n";
    // Between City and Lord stand a field that is hidden and one that is locked; Tab has to pass
    // over both.
    for (const auto& [object, member] : {std::pair{"City anchor=top", ""},
                                         {"Hidden active=false", ""},
                                         {"Off", "interactable=false"},
                                         {"Lord anchor=bottom", ""}})
        form += fmt::format("    {} size=100,30 ZCImage ZCInputField label=Label {}\n"
                            "      View Mask\n        Label ZCText text=old\n",
                            object, member);
    Stage stage(form);
    stage.Click("City");
    Input::KeyDown(Key::Tab);
    // Typed in the same frame as Tab, it must go to the new field already. It replaces "old",
    // since Tab chooses the whole text as a click does.
    Input::Type("Li");
    stage.Step();
    EXPECT_EQ(stage.Get<ZCInputField>("Lord").Text(), "Li");
    EXPECT_GT(Input::textEntry.width, 0) << "or the system would send no text in the next frame";
    // From the last field Tab goes round to the first.
    Input::KeyDown(Key::Tab);
    Input::Type("Xi'an");
    stage.Step();
    EXPECT_EQ(stage.Get<ZCInputField>("City").Text(), "Xi'an");
}

TEST(InputFieldFocusTest, ANumberThatReplacesNothingGivesWayToTheNext)
{
    Stage stage("  Field size=100,30 ZCImage ZCInputField label=Label content=Integer\n"
                "    View Mask\n      Label ZCText text=1\n");
    auto& field = stage.Get<ZCInputField>("Field");
    // The handler never leaves the field empty: it puts "1" there from within the report of the
    // change.
    field.changed.Add({}, [&](const std::string& text) { field.SetText(text.empty() ? "1" : text); });
    stage.Click("Field");
    Input::KeyDown(Key::Backspace);
    stage.Step();
    EXPECT_EQ(field.Text(), "1");
    // The 1 that the handler put in gives way to what is typed, or this would end as "112".
    Input::Type("1");
    Input::Type("2");
    stage.Step();
    EXPECT_EQ(field.Text(), "12");

    // The field must lose the focus first, so that the click gives it anew and chooses the whole
    // "12".
    PointerInput::SetFocus(nullptr);
    stage.Click("Field");
    Input::Type("5");
    stage.Step();
    EXPECT_EQ(field.Text(), "5") << "a click has chosen it whole";
}
