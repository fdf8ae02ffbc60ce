/*
 * Turns the controls that a panel declares into layout text, placing them from left to right and
 * wrapping them into rows. DraftLayout looks up each kind's template and size, Line writes a
 * single object, and ListLines and RowLines add sample rows beneath lists. Indentation expresses
 * the nesting, so the indents passed between these helpers have to match.
 */
#include "app/LayoutDrafter.h"

#include "framework/window/HotfixComponent.h"

#include <algorithm>
#include <map>

namespace
{
struct Look
{
    std::string_view what; // template or component
    Vector2 size;
};
using Looks = std::map<std::string_view, Look>;
using RowKind = ControlBase::RowKind;

const Looks looks = {
    {"ZCommonBt", {":CommonControl/Button", {190, 60}}},         {"ZCText", {":CommonControl/Text", {300, 32}}},
    {"ZCInputField", {":CommonControl/InputField", {320, 52}}},  {"ZCToggle", {":CommonControl/Toggle", {220, 40}}},
    {"ZCSlider", {":CommonControl/Slider", {320, 40}}},          {"ZCDropdown", {":CommonControl/Dropdown", {240, 50}}},
    {"ZCScrollView", {":CommonControl/ScrollView", {500, 260}}}, {"ZCImage", {":CommonControl/ItemFrame", {88, 88}}},
    {"ZSwitchPage", {":CommonControl/SwitchPage", {460, 110}}},  {"SceneObject", {"", {240, 60}}},
    {"ItemCell", {":CommonControl/ItemCell", {80, 80}}},         {"ItemGrid", {":CommonControl/ItemGrid", {430, 80}}},
    {"CostLine", {":CommonControl/CostLine", {520, 44}}},        {"Countdown", {":CommonControl/Countdown", {240, 32}}},
    {"HeroRow", {":CommonControl/HeroRow", {280, 84}}},          {"TabRow", {":CommonControl/TabRow", {760, 50}}},
    {"TroopSlots", {":CommonControl/TroopSlots", {618, 72}}},
};
// Overrides for controls inside a row. A button shrinks from 190x60 to 120x44, while a kind that
// is missing here, such as Countdown, keeps its entry in looks.
const Looks looksInRows = {
    {"ZCommonBt", {":CommonControl/ButtonSmall", {120, 44}}},
    {"ZCText", {":CommonControl/Text", {140, 32}}},
    {"ZCToggle", {":CommonControl/Toggle", {44, 40}}},
    {"ZCImage", {"ZCImage", {56, 56}}},
    {"SceneObject", {"", {56, 56}}},
};
constexpr Vector2 listSize{480, 260}, childrenSize{480, 60};

Look LookOf(std::string_view kind, const Looks& known)
{
    for (const Looks* some : {&known, &looks})
        if (const auto found = some->find(kind); found != some->end()) return found->second;
    // An unknown kind is taken for a component of the same name. The result refers to the caller's
    // characters, which must outlive it.
    return {kind, {240, 60}};
}

/// An object's line. A template comes before the place, a component behind it.
std::string Line(int indent, const std::string& name, std::string_view what, const std::string& place)
{
    const bool isTemplate = what.starts_with(":");
    std::string line(static_cast<size_t>(indent), ' ');
    // Just one of the two slots for what is filled, and empty parts are skipped. "Title" with
    // ":CommonControl/Text" gives "Title :CommonControl/Text anchor=left", with "ZCImage" it gives
    // "Title anchor=left ZCImage".
    for (const std::string_view part :
         {std::string_view(name), isTemplate ? what : "", std::string_view(place), isTemplate ? "" : what})
        if (!part.empty()) (line += part) += ' ';
    // The space after the last part becomes the line's end.
    line.back() = '\n';
    return line;
}

std::string Size(Vector2 size) { return fmt::format(" size={},{}", size.x, size.y); }

std::string RowLines(int indent, const std::string& name, const ControlBase& control)
{
    const auto row = control.SampleRow();
    // Without a sample row of several controls, the row is a single object with the look of the
    // list's own kind.
    if (!row) return Line(indent, name, LookOf(control.Kind(), looksInRows).what, "anchor=top-left");
    std::string text = Line(indent, name, ":CommonControl/Row", "anchor=top-left");
    float x = 10;
    for (const ControlBase* part : row->Controls())
    {
        const Look look = LookOf(part->Kind(), looksInRows);
        text += Line(indent + 2, part->Name(), look.what, fmt::format("anchor=left pos={},0", x) + Size(look.size));
        // Parts stand 8 apart: after a 120 wide button at 10 the next one starts at 138.
        x += look.size.x + 8;
    }
    return text;
}

std::string ListLines(const ControlBase& control, const std::string& place)
{
    const std::string& name = control.Name();
    if (control.Rows() == RowKind::Children)
    {
        std::string text = Line(4, name, "StackLayout spacing=8,0", place + Size(childrenSize));
        for (const char* child : {"First", "Second", "Third"}) text += RowLines(6, child, control);
        return text;
    }
    // A list in view keeps the control's name and calls its row "Row". Otherwise the row takes the
    // name and the list gets a suffix: "Items" becomes "ItemsList" with a row "Items" inside. View
    // and Content are indented by 6 and 8, hence the 10 for the row.
    const bool isLong = control.Rows() == RowKind::InView;
    return Line(4, isLong ? name : name + "List", isLong ? ":CommonControl/LongList" : ":CommonControl/ScrollList",
                place + Size(listSize)) +
           "      View\n        Content\n" + RowLines(10, isLong ? "Row" : name, control);
}

bool IsClosing(const std::string& name) { return name.find("Close") != name.npos || name.find("Back") != name.npos; }
} // namespace

std::string DraftLayout(const std::string& panel)
{
    const auto made = Panels::Make(panel);
    if (!made) throw std::invalid_argument("there is no panel " + panel);

    std::string text = fmt::format("{0} anchor=fill UIBaseComponent mScriptName={0} ZUniversalPanel\n"
                                   "  Frame :CommonControl/WindowPaper\n",
                                   panel);
    constexpr float left = 50, right = 1030, top = 70, gap = 14;
    float x = left, y = top, rowHeight = 0;
    for (const ControlBase* control : made->Controls())
    {
        const bool isList = control->Rows() != RowKind::None;
        // A closing button hangs on the frame's corner and uses no room in the flow, so x and y
        // stay as they are.
        if (!isList && control->Kind() == "ZCommonBt" && IsClosing(control->Name()))
        {
            text += fmt::format("    {} :CommonControl/CloseButton anchor=top-right pivot=0.5,0.5 pos=-18,-18\n",
                                control->Name());
            continue;
        }
        const Look look = LookOf(control->Kind(), looks);
        const Vector2 size = control->Rows() == RowKind::Children ? childrenSize : isList ? listSize : look.size;
        // The first control of a row never wraps, however wide it is. Two lists of 480 start at 50
        // and 544, and the second ends at 1024, within 1030. The next control would start at 1038,
        // so it goes to y = 70 + 260 + 14 = 344.
        if (x > left && x + size.x > right)
        {
            x = left;
            y += rowHeight + gap;
            rowHeight = 0;
        }
        // The flow counts y downwards, the layout upwards from the top left corner, hence the
        // sign.
        const std::string place = fmt::format("anchor=top-left pos={},{}", x, -y);
        const bool isTemplate = look.what.starts_with(":");
        // A template is written without a size. Its size in the table only moves the flow on.
        text += isList ? ListLines(*control, place)
                       : Line(4, control->Name(), look.what, isTemplate ? place : place + Size(size));
        x += size.x + gap;
        rowHeight = std::max(rowHeight, size.y);
    }
    return text;
}
