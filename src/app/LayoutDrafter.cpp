#include "app/LayoutDrafter.h"

#include "framework/window/HotfixComponent.h"

#include <algorithm>
#include <map>

namespace
{
struct Look
{
    const char* what; // template or component
    float width, height;
};

const std::map<std::string_view, Look> looks = {
    {"ZCommonBt", {":CommonControl/Button", 190, 60}},         {"ZCText", {":CommonControl/Text", 300, 32}},
    {"ZCInputField", {":CommonControl/InputField", 320, 52}},  {"ZCToggle", {":CommonControl/Toggle", 220, 40}},
    {"ZCSlider", {":CommonControl/Slider", 320, 40}},          {"ZCDropdown", {":CommonControl/Dropdown", 240, 50}},
    {"ZCScrollView", {":CommonControl/ScrollView", 500, 260}}, {"ZCImage", {":CommonControl/ItemFrame", 88, 88}},
};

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
        if (control->Kind() == "ZCommonBt" && IsClosing(control->Name()))
        {
            text += fmt::format("    {} :CommonControl/CloseButton anchor=top-right pivot=0.5,0.5 pos=-18,-18\n",
                                control->Name());
            continue;
        }
        const auto known = looks.find(control->Kind());
        const std::string component(control->Kind());
        const Look look = known != looks.end() ? known->second : Look{component.c_str(), 240, 60};
        if (x > left && x + look.width > right)
        {
            x = left;
            y += rowHeight + gap;
            rowHeight = 0;
        }
        // A template comes before the place, a component behind it.
        const std::string place = fmt::format("anchor=top-left pos={},{}", x, -y);
        text += look.what[0] == ':' ? fmt::format("    {} {} {}\n", control->Name(), look.what, place)
                                    : fmt::format("    {} {} size={},{} {}\n", control->Name(), place, look.width,
                                                  look.height, look.what);
        x += look.width + gap;
        rowHeight = std::max(rowHeight, look.height);
    }
    return text;
}
