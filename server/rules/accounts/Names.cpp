#include "server/rules/accounts/Names.h"

#include "engine/Platform.h"
#include "engine/text/Utf8.h"
#include "server/frame/Refusal.h"

namespace Server
{
namespace
{
bool IsBlank(char32_t letter) { return letter == ' ' || letter == 0x3000; }

/// Every other blank, signs without a width, and those that turn the direction of a text.
bool IsUnseen(char32_t letter)
{
    constexpr std::pair<char32_t, char32_t> ranges[] = {
        {0, 0x1F},        {0x7F, 0xA0},     {0xAD, 0xAD},     {0x115F, 0x1160},  {0x1680, 0x1680}, {0x180B, 0x180E},
        {0x2000, 0x200F}, {0x2028, 0x202F}, {0x205F, 0x206F}, {0x2800, 0x2800},  {0x3164, 0x3164}, {0xFE00, 0xFE0F},
        {0xFEFF, 0xFEFF}, {0xFFA0, 0xFFA0}, {0xFFF9, 0xFFFD}, {0xE0000, 0xE0FFF}};
    return std::ranges::any_of(ranges, [=](auto range) { return letter >= range.first && letter <= range.second; });
}
} // namespace

void RequireName(const std::string& name)
{
    Require(name.find_first_not_of(' ') != std::string::npos, "1293");
    const auto require = [](bool isFine) { Require(isFine, "名称含有不能使用的字符"); };
    char32_t last = ' ';
    for (size_t at = 0; at < name.size();)
    {
        const char32_t letter = NextCharacter(name, at);
        require(letter != '<' && letter != '>' && !IsUnseen(letter) && !(IsBlank(last) && IsBlank(letter)));
        last = letter;
    }
    require(!IsBlank(last));
}

std::string LocalText::Here() const { return Platform::Get().systemLanguage.starts_with("zh") ? chinese : english; }
} // namespace Server
