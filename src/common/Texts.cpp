/*
 * Makes and measures the texts that windows show. Keys are looked up in a language table, and
 * MergeString then fills in the values. Other methods write numbers, places and Base64, or name
 * the codes of attributes and equipment. Lengths come in three measures: bytes, UTF-16 units, and
 * the widths of WidthOf, which chat lines are broken by. The last ones fit labels to their text or
 * the text to its label.
 */
#include "common/Texts.h"

#include "common/CompositeFormat.h"
#include "config/tables/LanguageTables.h"
#include "engine/controls/ZCText.h"
#include "engine/scene/FieldText.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Utf8.h"
#include "framework/Debuge.h"

#include <algorithm>
#include <cmath>
#include <fmt/format.h>
#include <fmt/ranges.h>
#include <map>
#include <openssl/evp.h>

namespace ZCommonFunction
{
namespace
{
std::string Replaced(std::string text, std::string_view from, std::string_view to)
{
    // Goes on behind what it has put in, so `to` may contain `from`. An empty `from` would never
    // come to an end.
    for (size_t at = 0; (at = text.find(from, at)) != text.npos; at += to.size()) text.replace(at, from.size(), to);
    return text;
}

using Names = std::map<int32_t, const char*>;

std::string NameOf(const Names& names, int32_t code, const char* other = "")
{
    const auto found = names.find(code);
    return found == names.end() ? other : found->second;
}

// GetTxtCount and GetChatText both count by this, so they agree on whether a text is too wide.
int32_t WidthOf(char32_t character)
{
    if ((character >= 0x4E00 && character <= 0x9FA5) || character == '/' || character == 'g') return 2;
    return character > 0xFFFF ? 2 : 1; // two UTF-16 units
}

// Keys for the language table by the server's code, not texts to show.
const Names accountErrors = {{1, "Error1"}, {11, "Error107"}, {12, "Error105"}, {13, "Error104"}};
} // namespace

std::string TranslationString(std::string_view key, const Args& values)
{
    return MergeString(langAsset::Instance().GetValue(key), values);
}

std::string LocalString(std::string_view key, const Args& values)
{
    return MergeString(local_langAsset::Instance().GetValue(key), values);
}

std::string TranslationChamgeString(std::string_view key, const Args& values)
{
    // The tables write a line break as a backslash and an n. They are replaced after the values
    // are in, so those in the values turn into breaks, too.
    return Replaced(TranslationString(key, values), "\\n", "\n");
}

std::string MergeString(std::string_view text, const Args& values)
{
    if (!values.Count()) return std::string(text);
    // A text that can't be filled is shown as it is, with its placeholders.
    return CompositeFormat::Fill(text, values).value_or(std::string(text));
}

std::string Listed(const std::vector<std::string>& items)
{
    return fmt::format("{}", fmt::join(items, TranslationString("、")));
}

std::string ToFormatShort(int64_t number, std::string_view format)
{
    static constexpr const char* units[] = {"", "K", "M", "G", "T", "P", "E", "Z", "Y", "B", "N", "D", "C"};
    // Negative numbers give 0, too, and never reach the logarithm.
    if (number < 1) return "0";
    if (number < 1000) return std::to_string(number);
    // The thousands in the number: 12345 has the logarithm 4.09, cut to 4, and 4 / 3 is 1, so K.
    // An int64_t gets to 6 at most, which is inside the table.
    const int k = static_cast<int>(std::log10(static_cast<float>(number))) / 3;
    // Less by half a digit, so that the rounding rounds down.
    const float value = static_cast<float>(static_cast<double>(number) / std::pow(10.0, 3 * k)) - 0.05f;
    // With one decimal, 1290 becomes 1.24 and shows as 1.2K, where 1.29 would have shown as 1.3K.
    return CompositeFormat::Number(value, format) + units[k];
}

std::string ToFormatKilo(int64_t number, std::string_view format)
{
    // Negative numbers leave here as well, so they are never shortened.
    if (number < 1000) return std::to_string(number);
    return CompositeFormat::Number(static_cast<float>(number) / 1000, format) + "K";
}

std::string ToCommaNumber(int64_t number, bool isHaveMinus)
{
    return number > 0 || isHaveMinus ? CompositeFormat::Number(number, "N0") : "0";
}

std::string ToCommaNumber(float number, bool isHaveMinus)
{
    return number > 0 || !isHaveMinus ? CompositeFormat::Number(number, "N0") : "0";
}

std::string GetByToNumble(int32_t number) { return number < 1'000'000 ? ToCommaNumber(number) : ToFormatShort(number); }

std::string ToBlod(std::string_view text) { return fmt::format("<b>{}</b>", text); }

std::string ToNoticeNum(int32_t number, bool isBold)
{
    return isBold ? ToBlod(std::to_string(number)) : std::to_string(number);
}

// Non-breaking spaces, so that the text isn't wrapped at them.
std::string ToNoLineSpace(std::string text) { return Replaced(std::move(text), " ", "\u00A0"); }
std::string ChangeTextSymbol(std::string text) { return Replaced(std::move(text), ":", "&"); }

std::string ToAllyName(const std::string& name, const std::string& allyName)
{
    return allyName.empty() ? name : fmt::format("({}){}", allyName, name);
}

// Places are numbered from 1, row by row, with 1000 to a row: 2005 is X:4 Y:2.
std::string ToPosition(int32_t posId) { return fmt::format("X:{} Y:{}", (posId - 1) % 1000, (posId - 1) / 1000); }
// 1 is a and 26 is z; numbers outside that range give no small letter.
std::string IntToChar(int32_t value) { return std::string(1, static_cast<char>(value + 96)); }

std::string Base64Encode(std::string_view text)
{
    // Four characters for every three bytes begun, and one for the null that EVP_EncodeBlock
    // writes at the end; the resize below cuts it off. 4 bytes need 9.
    std::string encoded((text.size() + 2) / 3 * 4 + 1, 0);
    const int size = EVP_EncodeBlock(reinterpret_cast<uint8_t*>(encoded.data()),
                                     reinterpret_cast<const uint8_t*>(text.data()), static_cast<int>(text.size()));
    encoded.resize(static_cast<size_t>(size));
    return encoded;
}

std::string Base64Decode(std::string_view text)
{
    std::string decoded(text.size() / 4 * 3 + 3, 0);
    // A length that isn't a multiple of four is refused here, the same way as characters that
    // OpenSSL doesn't accept.
    const int size =
        text.size() % 4 ? -1
                        : EVP_DecodeBlock(reinterpret_cast<uint8_t*>(decoded.data()),
                                          reinterpret_cast<const uint8_t*>(text.data()), static_cast<int>(text.size()));
    if (size < 0) throw std::invalid_argument("not a Base64 text");
    // EVP_DecodeBlock gives three bytes for every four characters and counts the filling as zeros.
    // "YQ==" comes out as 3 bytes, less 2 for the signs, which leaves "a". The min keeps an empty
    // text from being read before its start.
    const auto filling = std::count(text.end() - std::min<std::ptrdiff_t>(2, std::ssize(text)), text.end(), '=');
    decoded.resize(static_cast<size_t>(size - filling));
    return decoded;
}

std::string HeroHeroAttName(int32_t type) { return NameOf({{1, "力量"}, {2, "统率"}, {3, "体质"}, {4, "智力"}}, type); }

std::string HeroEquipTypeName(int32_t type)
{
    static const Names names = {{1001, "武器"}, {1002, "头盔"}, {1003, "铠甲"}, {1004, "腰带"},
                                {1005, "裤子"}, {1006, "鞋子"}, {1007, "披风"}, {1008, "耳环"},
                                {1009, "项链"}, {1010, "戒指"}, {1015, "皇冠"}, {1016, "勋章"}};
    return NameOf(names, type);
}

std::string SoldierEquipTypeName(int32_t type)
{
    return NameOf({{1011, "士兵武器"}, {1012, "士兵防具"}, {1013, "士兵饰品"}, {1014, "士兵军魂"}}, type);
}

std::string WarBeastEquipTypeName(int32_t type)
{
    static const Names names = {{1031, "武器"}, {1032, "头盔"}, {1033, "铠甲"},
                                {1034, "鞋子"}, {1035, "项圈"}, {1036, "手环"}};
    return NameOf(names, type);
}

// Unlike the names above, an unknown value gets a word of its own here.
std::string GetHeroSpecialityString(int32_t value) { return NameOf({{1, "综合"}, {2, "武将"}}, value, "无"); }

std::string AccountErrorHint(int32_t type)
{
    // `at` throws for a code that isn't in the map, so the check has to come first.
    return IsAccountError(type) ? TranslationString(accountErrors.at(type)) : "";
}
bool IsAccountError(int32_t type) { return accountErrors.contains(type); }

size_t GetStringToCharLength(std::string_view text, bool isEncoding)
{
    // Bytes of UTF-8 if isEncoding, otherwise UTF-16 units: 中 has 3 bytes but 1 unit, an emoji
    // beyond U+FFFF 4 bytes and 2 units.
    if (isEncoding) return text.size();
    size_t units = 0;
    for (size_t at = 0; at < text.size();) units += NextCharacter(text, at) > 0xFFFF ? 2 : 1;
    return units;
}

bool NameIsCanUse(std::string_view name, int32_t limit, bool isEncoding)
{
    // `limit` is the least length, not the greatest. The cast keeps the comparison signed, so a
    // negative limit lets any length pass.
    return name.find('^') == name.npos && static_cast<int64_t>(GetStringToCharLength(name, isEncoding)) >= limit;
}

int32_t GetTxtCount(std::string_view text)
{
    int32_t width = 0;
    for (size_t at = 0; at < text.size();) width += WidthOf(NextCharacter(text, at));
    return width;
}

// Breaks after the character that fills the line: with `length` 4, "abcdef" becomes "abcd" and
// "ef". A character of width 2 may take a line one beyond `length`.
std::string GetChatText(std::string_view text, int32_t length)
{
    if (GetTxtCount(text) < length) return std::string(text);
    std::string broken;
    int32_t width = 0;
    for (size_t at = 0; at < text.size();)
    {
        const size_t begin = at;
        width += WidthOf(NextCharacter(text, at));
        // Copies all bytes of the character at once, so that a break never falls inside one.
        broken += text.substr(begin, at - begin);
        if (width < length) continue;
        Debuge::Log("超过");
        broken += '\n';
        width = 0;
    }
    return broken;
}

std::vector<std::string> ChatSplit(std::string_view text)
{
    const auto pieces = SplitText(text, '#');
    // The pieces only point into `text`; as strings they outlive it.
    return {pieces.begin(), pieces.end()};
}

std::string StringRemoveEndNumble(std::string text)
{
    // For a text of digits alone the search gives npos, and npos + 1 is 0, so all of it goes.
    text.erase(text.find_last_not_of("0123456789") + 1);
    return text;
}

void SetTextTo3Point(ZCText& label, const std::string& text, float maxLen)
{
    TextStyle style = label.Style();
    style.wrap = false;
    // Keeps one font size free for the dots. With maxLen 200 and size 20, ten glyphs of 20 are too
    // wide for 180; the tenth crosses the limit, so nine stay and the dots follow.
    const float limit = maxLen - style.size;
    std::string cut = text;
    if (TextLayout::Measure(text, style).x > limit)
    {
        // The area is so large that the layout itself cuts nothing off. The style is a copy, and
        // the label keeps its own wrapping.
        const TextLayout layout(text, style, {0, 0, 1e6f, 1e6f});
        float width = 0;
        for (const TextLayout::Glyph& glyph : layout.Glyphs())
        {
            width += glyph.advance;
            if (width <= limit) continue;
            cut = text.substr(0, glyph.offset) + "...";
            break;
        }
    }
    label.SetText(std::move(cut));
}

ZCText& MirrorText(ZCText& label)
{
    const Vector2 scale = label.Object().Scale();
    label.Object().SetScale({-std::fabs(scale.x), scale.y});
    TextStyle style = label.Style();
    const auto anchor = static_cast<int32_t>(style.anchor);
    // Swaps left and right and keeps the row, which needs anchors numbered in rows of three from
    // left to right: 3 becomes 5, 5 becomes 3, and 4 stays.
    style.anchor = static_cast<TextAnchor>(anchor + 2 - 2 * (anchor % 3));
    label.SetStyle(style);
    return label;
}

void ToTextPos(SceneObject& beside, ZCText& label, float initPos, const std::string& text, bool isLeft)
{
    if (!text.empty()) label.SetText(text);
    SceneObject& object = label.Object();
    // Asked for only after the text is set, as the width depends on it.
    const float width = label.WantedSize(Axis::X), side = isLeft ? -1 : 1;
    RectTransform rect = object.Rect() ? *object.Rect() : RectTransform{};
    rect.SetSizeDelta({width, rect.SizeDelta().y});
    object.SetRect(rect);
    const auto put = [](SceneObject& one, float x) { one.SetPosition({x, one.Position().y, one.Position().z}); };
    // Both are placed by their middle. From initPos 10, a label 40 wide and a neighbour 20 wide
    // stand at 30 and 60, or to the left at -10 and -40.
    put(object, initPos + side * width / 2);
    put(beside, initPos + side * (width + beside.Area().width / 2));
}

void SetTextWithEllipsis(ZCText& label, const std::string& text)
{
    TextStyle style = label.Style();
    // The label does the cutting and holds the whole text, while SetTextTo3Point gives it a
    // shortened one.
    style.overflow = TextOverflow::Ellipsis;
    label.SetStyle(style);
    label.SetText(text);
}
} // namespace ZCommonFunction
