#pragma once

#include "engine/Geometry.h"

#include <cstdint>
#include <string>
#include <string_view>

class ZCText;

/// Colours of texts, and of names by their quality.
namespace ZCommonFunction
{
/// "#rrggbb", "#rrggbbaa" or the same without "#" or with "0x". Throws on anything else.
Colour HexToColor(std::string_view hex);
/// `colour` with its "#", or a name such as red.
std::string ToColor(std::string_view text, std::string_view colour);
/// `digits` without "#".
std::string SetStrColor(std::string_view text, std::string_view digits);

/// By quality, 0 to 7; others stay as they are.
std::string HeroQualityColor(const std::string& name, int32_t quality);
std::string GetHeroNameColor(int32_t index);                        ///< of grade index + 1
std::string GetHeroNameColer(int32_t grade, std::string_view name); ///< grades 1 to 4; empty for others
std::string GetItemNameColer(int32_t grade, std::string_view name); ///< grades 1 to 5; empty for others

void SetValue(ZCText& label, const std::string& value, bool red);
/// "need/have", the first number green when there is enough, which is the result.
bool SetTxtsValue(ZCText& label, int64_t need, int64_t have);
/// "have/need", likewise.
bool SetTxtValue(ZCText& label, int64_t have, int64_t need);
} // namespace ZCommonFunction
