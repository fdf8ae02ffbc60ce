/*
 * Turns template text into values and throws std::invalid_argument, quoting the text, when it does
 * not fit. Numbers all pass through Number, and lists such as vectors are first cut by SplitText
 * and then read item by item. Nothing is trimmed, so a space after a comma makes the item
 * unreadable as a number.
 */
#include "engine/scene/FieldText.h"

#include <charconv>
#include <map>

namespace
{
[[noreturn]] void Refuse(std::string_view text, const char* wanted)
{
    throw std::invalid_argument("\"" + std::string(text) + "\" is not " + wanted);
}

template <class T>
T Number(std::string_view text, const char* wanted, int base = 10)
{
    T value{};
    std::from_chars_result read;
    if constexpr (std::is_floating_point_v<T>)
        read = std::from_chars(text.data(), text.data() + text.size(), value);
    else
        read = std::from_chars(text.data(), text.data() + text.size(), value, base);
    // from_chars stops at the first character it cannot use, so the end is checked too: `12px`
    // reads 12 but is refused for the rest. Empty text and values out of range, such as 3000000000
    // for an int32_t, are refused through `ec`.
    if (read.ec != std::errc() || read.ptr != text.data() + text.size()) Refuse(text, wanted);
    return value;
}

// `count` comes from the braced list of targets, and the text must have exactly as many items:
// `10,20` fits a Vector2, `10,20,30` does not.
template <class T, size_t count>
void Numbers(std::string_view text, T* const (&into)[count], const char* wanted)
{
    const auto items = SplitText(text, ',');
    if (items.size() != count) Refuse(text, wanted);
    for (size_t i = 0; i < count; ++i) *into[i] = Number<T>(items[i], wanted);
}
} // namespace

std::vector<std::string_view> SplitText(std::string_view text, char separator)
{
    std::vector<std::string_view> items;
    for (size_t at = 0;;)
    {
        const size_t end = text.find(separator, at);
        // The items are views into `text` and live no longer than it does. Empty ones are kept:
        // `a,,b` gives three, and empty text gives one empty item, not none.
        items.push_back(text.substr(at, end == text.npos ? end : end - at));
        if (end == text.npos) return items;
        at = end + 1;
    }
}

// Number throws before the assignment, so a refused text leaves `value` as it was. ReadText needs
// this to return its fallback.
void FromText(std::string_view text, int32_t& value) { value = Number<int32_t>(text, "a whole number"); }
void FromText(std::string_view text, int64_t& value) { value = Number<int64_t>(text, "a whole number"); }
void FromText(std::string_view text, float& value) { value = Number<float>(text, "a number"); }
void FromText(std::string_view text, std::string& value) { value = text; }
void FromText(std::string_view text, Vector2& value) { Numbers<float>(text, {&value.x, &value.y}, "x,y"); }
void FromText(std::string_view text, Vector2Int& value) { Numbers<int32_t>(text, {&value.x, &value.y}, "x,y"); }
void FromText(std::string_view text, Vector3& value) { Numbers<float>(text, {&value.x, &value.y, &value.z}, "x,y,z"); }
void FromText(std::string_view text, Rectangle& value)
{
    Numbers<float>(text, {&value.x, &value.y, &value.width, &value.height}, "x,y,width,height");
}

void FromText(std::string_view text, bool& value)
{
    // The case counts: `True` is refused, and so are `1` and `0`.
    if (text != "true" && text != "false") Refuse(text, "true or false");
    value = text == "true";
}

void FromText(std::string_view text, Colour& value)
{
    static const std::map<std::string_view, uint32_t> names = {
        {"aqua", 0x00FFFF},     {"black", 0x000000},     {"blue", 0x0000FF},   {"brown", 0xA52A2A},
        {"cyan", 0x00FFFF},     {"gray", 0x808080},      {"green", 0x008000},  {"grey", 0x808080},
        {"lime", 0x00FF00},     {"magenta", 0xFF00FF},   {"maroon", 0x800000}, {"navy", 0x000080},
        {"olive", 0x808000},    {"orange", 0xFFA500},    {"purple", 0x800080}, {"red", 0xFF0000},
        {"silver", 0xC0C0C0},   {"teal", 0x008080},      {"white", 0xFFFFFF},  {"yellow", 0xFFFF00},
        {"darkblue", 0x0000A0}, {"lightblue", 0xADD8E6}, {"fuchsia", 0xFF00FF}};
    if (const auto named = names.find(text); named != names.end())
    {
        // Shifts the wanted byte down and scales it to 0..1: for orange, 0xFFA500, part(8) is
        // 0xA5, thus 165 / 255 or about 0.65.
        const auto part = [&](int bits) { return static_cast<float>(named->second >> bits & 0xFF) / 255; };
        value = {part(16), part(8), part(0), 1};
        return;
    }
    // The length is checked before the parts are cut out, so each substr below finds its two
    // digits.
    if ((text.size() != 7 && text.size() != 9) || text[0] != '#')
        Refuse(text, "a colour (#rrggbb, #rrggbbaa or a name)");
    // Pair `i` starts after the `#`: in `#ffcc00`, part(1) takes `cc` from index 3, which is 204 /
    // 255 = 0.8. Without a fourth pair the colour is opaque.
    const auto part = [&](size_t i) { return Number<int32_t>(text.substr(1 + 2 * i, 2), "a colour", 16) / 255.0f; };
    value = {part(0), part(1), part(2), text.size() == 9 ? part(3) : 1};
}
