/*
 * Writes numbers in the D, F and N formats and fills the placeholders of texts. Fill walks the
 * text once and hands each number with its format to Number, which reads the format with Parse
 * and, for F and N, joins the parts with Assemble. A bad format is thrown as invalid_argument;
 * Fill catches it and gives none for the whole text.
 */
#include "common/CompositeFormat.h"

#include <charconv>
#include <cmath>
#include <fmt/format.h>

namespace CompositeFormat
{
namespace
{
struct Wanted
{
    char kind = 0; // d, f or n; 0: plain
    int digits = -1;
};

Wanted Parse(std::string_view format)
{
    if (format.empty()) return {};
    // Setting this bit makes an ASCII letter small, so "N1" and "n1" mean the same.
    Wanted wanted{static_cast<char>(format[0] | 0x20)};
    const auto read = std::from_chars(format.data() + 1, format.data() + format.size(), wanted.digits);
    // A lone letter leaves digits at -1, and the callers put in their own default. Anything after
    // the digits, as in "F2x", is refused.
    const bool isNumber = format.size() == 1 || (read.ec == std::errc() && read.ptr == format.data() + format.size());
    if (!isNumber || std::string_view("dfn").find(wanted.kind) == std::string_view::npos)
        throw std::invalid_argument("no number format " + std::string(format));
    return wanted;
}

/// Digits with groups of three, a sign and decimals.
std::string Assemble(bool isNegative, std::string whole, const std::string& decimals, bool isGrouped)
{
    // Works from the right, so earlier commas don't shift later places: 1234567 becomes 1234,567
    // and then 1,234,567.
    if (isGrouped)
        for (size_t at = whole.size(); at > 3;) whole.insert(at -= 3, ",");
    if (!decimals.empty()) whole += "." + decimals;
    // The sign is dropped when only zeros are left: -0.001 with F2 is "0.00".
    return isNegative && whole.find_first_not_of("0.,") != whole.npos ? "-" + whole : whole;
}
} // namespace

std::string Number(int64_t value, std::string_view format)
{
    const Wanted wanted = Parse(format);
    // The sign is cut from the text, not by negating, which would overflow for the smallest
    // int64_t.
    std::string digits = std::to_string(value);
    const bool isNegative = digits[0] == '-';
    if (isNegative) digits.erase(0, 1);
    if (!wanted.kind) return std::to_string(value);
    if (wanted.kind == 'd')
    {
        // At least one digit is kept for a plain "D"; -7 with D4 gives "-0007", as the sign isn't
        // counted.
        const auto least = static_cast<size_t>(std::max(1, wanted.digits));
        if (digits.size() < least) digits.insert(0, least - digits.size(), '0');
        return (isNegative ? "-" : "") + digits;
    }
    return Assemble(isNegative, digits, std::string(static_cast<size_t>(wanted.digits < 0 ? 2 : wanted.digits), '0'),
                    wanted.kind == 'n');
}

std::string Number(float value, std::string_view format)
{
    const Wanted wanted = Parse(format);
    if (!std::isfinite(value)) return std::isnan(value) ? "NaN" : value > 0 ? "∞" : "-∞";
    const std::string shortest = fmt::format("{:.7g}", value);
    if (!wanted.kind) return shortest;
    if (wanted.kind == 'd') throw std::invalid_argument("D is for whole numbers");

    // The 7 digits are exact in a double, so what is half is seen as half.
    const int decimals = wanted.digits < 0 ? 2 : wanted.digits;
    const double exact = std::strtod(shortest.c_str(), nullptr), power = std::pow(10.0, decimals);
    // Rounds the size without its sign, so halves go away from zero. 1.005 times 100 falls just
    // short of 100.5 in a double; the 1e-9 lifts it over, and F2 gives 1.01.
    const std::string digits =
        fmt::format("{:.{}f}", std::floor(std::fabs(exact) * power + 0.5 + 1e-9) / power, decimals);
    const size_t point = digits.find('.');
    return Assemble(value < 0, digits.substr(0, point), point == digits.npos ? "" : digits.substr(point + 1),
                    wanted.kind == 'n');
}

std::optional<std::string> Fill(std::string_view text, const Args& values)
{
    std::string filled;
    for (size_t i = 0; i < text.size(); ++i)
    {
        const char c = text[i];
        if (c != '{' && c != '}')
        {
            filled += c;
            continue;
        }
        if (i + 1 < text.size() && text[i + 1] == c)
        {
            filled += text[++i];
            continue;
        }
        const size_t end = text.find('}', i);
        if (c == '}' || end == text.npos) return std::nullopt;

        const std::string_view inside = text.substr(i + 1, end - i - 1);
        const size_t colon = std::min(inside.find(':'), inside.size());
        // Without a colon the format is empty. The bound keeps substr from starting past the end,
        // where it would throw.
        const std::string_view format = inside.substr(std::min(colon + 1, inside.size()));
        size_t index = 0;
        const auto read = std::from_chars(inside.data(), inside.data() + colon, index);
        // The index must fill all that stands before the colon, so "{}" and "{0 }" give none.
        if (read.ec != std::errc() || read.ptr != inside.data() + colon || index >= values.Count()) return std::nullopt;
        try
        {
            const Arg& value = values[index];
            // The bar is looked for first, since Parse would refuse words as a format. Arguments
            // that are no numbers ignore their format.
            if (const size_t bar = format.find('|'); bar != format.npos)
                filled += value.Text() == "1" ? format.substr(0, bar) : format.substr(bar + 1);
            else if (const auto* whole = value.As<int32_t>())
                filled += Number(int64_t{*whole}, format);
            else if (const auto* large = value.As<int64_t>())
                filled += Number(*large, format);
            else if (const auto* number = value.As<float>())
                filled += Number(*number, format);
            else
                filled += value.Text();
        }
        catch (const std::invalid_argument&)
        {
            return std::nullopt;
        }
        // Lands on the closing brace, and the loop then steps past it.
        i = end;
    }
    return filled;
}
} // namespace CompositeFormat
