/*
 * Wraps texts in colour tags for labels, and reads hex digits into a Colour. The functions that
 * name a quality or grade pick from the tables below and end in ToColor. The two that show a share
 * differ only in which number they put first.
 */
#include "common/Colours.h"

#include "common/Texts.h"
#include "engine/controls/ZCText.h"
#include "engine/scene/FieldText.h"

#include <array>
#include <fmt/format.h>

namespace ZCommonFunction
{
namespace
{
// Read by quality itself, so 0 and 1 are both white; the two tables below are read by grade - 1.
constexpr std::array qualities = {"#FFFFFF", "#FFFFFF", "#4BFF00", "#009CFF",
                                  "#C147FF", "#FFF200", "#FF7900", "#F12BFF"};
constexpr std::array HeroNames = {"#A2A2A2", "#00FF15", "#3000FF", "#795085", "#FFD600"};
constexpr std::array ItemNames = {"#5B5B5B", "#003451", "#A22907", "#DD7722", "#F8C702"};

bool ShowShare(ZCText& label, int64_t first, int64_t second, bool isEnough)
{
    label.SetText(ToColor(ToFormatShort(first), isEnough ? "green" : "red") + "/" + ToFormatShort(second));
    return isEnough;
}
} // namespace

Colour HexToColor(std::string_view hex)
{
    // "FF8800", "#FF8800" and "0xFF8800" all become "#FF8800". For "0x" the index moves on twice,
    // here and in the loop.
    std::string digits = "#";
    for (size_t i = 0; i < hex.size(); ++i)
        if (hex.substr(i, 2) == "0x")
            ++i;
        else if (hex[i] != '#')
            digits += hex[i];
    Colour colour;
    FromText(digits, colour);
    return colour;
}

std::string ToColor(std::string_view text, std::string_view colour)
{
    return fmt::format("<color={}>{}</color>", colour, text);
}
std::string SetStrColor(std::string_view text, std::string_view digits)
{
    return fmt::format("<color=#{}>{}</color>", digits, text);
}

std::string HeroQualityColor(const std::string& name, int32_t quality)
{
    const bool isKnown = quality >= 0 && quality < std::ssize(qualities);
    return isKnown ? ToColor(name, qualities[static_cast<size_t>(quality)]) : name;
}

// Unlike its neighbours, this one throws for an index outside 0 to 4. A negative index turns into
// a huge one and throws too.
std::string GetHeroNameColor(int32_t index) { return HeroNames.at(static_cast<size_t>(index)); }

std::string GetHeroNameColer(int32_t grade, std::string_view name)
{
    return grade >= 1 && grade <= 4 ? ToColor(name, HeroNames[static_cast<size_t>(grade - 1)]) : "";
}
std::string GetItemNameColer(int32_t grade, std::string_view name)
{
    return grade >= 1 && grade <= 5 ? ToColor(name, ItemNames[static_cast<size_t>(grade - 1)]) : "";
}

void SetValue(ZCText& label, const std::string& value, bool red)
{
    label.SetText(red ? ToColor(value, "#FA4E4EFF") : value);
}
// With 5 needed and 3 owned, this shows "5/3" and the next one "3/5", both with a red first
// number.
bool SetTxtsValue(ZCText& label, int64_t need, int64_t have) { return ShowShare(label, need, have, have >= need); }
bool SetTxtValue(ZCText& label, int64_t have, int64_t need) { return ShowShare(label, have, need, have >= need); }
} // namespace ZCommonFunction
