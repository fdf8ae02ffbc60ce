#pragma once

#include "engine/Args.h"

#include <optional>
#include <string>
#include <string_view>

/// The placeholders of the game's texts: `{0}` stands for the first argument, `{1:N1}` for the second with one decimal.
/// Formats are D2 (digits, filled with zeros), F2 (decimals) and N0 (decimals, thousands grouped). `{{` is a brace.
/// `{0:point|points}` is the word that goes with the number: the first for 1, else the second.
namespace CompositeFormat
{
/// None when the text has a placeholder without an argument, or a brace too many.
std::optional<std::string> Fill(std::string_view text, const Args& values);

std::string Number(int64_t value, std::string_view format);
/// As floats are shown: rounded to 7 significant digits, then half away from zero.
std::string Number(float value, std::string_view format);
} // namespace CompositeFormat
