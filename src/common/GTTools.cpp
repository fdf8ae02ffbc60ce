/*
 * Small helpers for texts, numbers, colours, chance, places and files of lines. Apart from the
 * list of names, which is read once and kept, they hold no state of their own here. Parsing runs
 * through Read, which logs a text that is no number and returns 0; the vector readers build on
 * ToFloat, so a bad piece costs only its own axis. CreateFile and LoadFile are counterparts, and
 * they and DeleteFile get their paths from Files::Under.
 */
#include "common/GTTools.h"

#include "common/CompositeFormat.h"
#include "common/device/FilesAndDevice.h"
#include "engine/files/Files.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "engine/scene/FieldText.h"
#include "engine/time/Time.h"
#include "framework/Resources.h"

#include <algorithm>
#include <fmt/format.h>
#include <numbers>
#include <numeric>
#include <strings.h>

namespace GTTools
{
namespace
{
constexpr float fullCircle = 2 * std::numbers::pi_v<float>;

template <class Number>
Number Read(std::string_view text, std::string_view kind)
{
    try
    {
        // Cuts blanks and plus signs in front and blanks behind: " +7 " becomes "7". In a blank
        // text both searches give npos; min turns the first into the length, and the second wraps
        // to 0 when 1 is added, so the piece is empty.
        const size_t first = std::min(text.find_first_not_of(" +"), text.size());
        Number number = 0;
        FromText(text.substr(first, text.find_last_not_of(' ') + 1 - first), number);
        return number;
    }
    catch (const std::invalid_argument&)
    {
        Log::Info(fmt::format("value:{} can not convert to {}", text, kind));
        return 0;
    }
}
} // namespace

std::string GetRandomName()
{
    // Read at the first call and kept, so later changes to the file don't show until the program
    // starts again.
    static const auto names = []
    {
        std::vector<std::string> list;
        const std::string text = Resources::Read("texts/RandomNames.txt").value_or("");
        for (const std::string_view line : SplitText(text, '\n'))
            if (!line.empty()) list.emplace_back(line);
        return list;
    }();
    return names.empty() ? "" : names[static_cast<size_t>(::Random::Range(0, static_cast<int32_t>(names.size())))];
}

bool IsNumber(std::string_view text)
{
    if (text == "-") return true; // as far as it has been typed
    if (text.starts_with('-')) text.remove_prefix(1);
    // The leading minus is gone by now, so a second one fails the search for other characters.
    // ".5" passes, "5." doesn't.
    return !text.empty() && text.back() != '.' && std::count(text.begin(), text.end(), '.') <= 1 &&
           text.find_first_not_of("0123456789.") == text.npos;
}

std::string SecondsToTimer(int32_t seconds)
{
    seconds = std::max(0, seconds);
    // 3725 gives 3725 / 3600 = 1, 62 % 60 = 2 and 5.
    return fmt::format("{:02}:{:02}:{:02}", seconds / 3600, seconds / 60 % 60, seconds % 60);
}

std::string ToTimer(int32_t value) { return (value > 9 ? "" : "0") + std::to_string(value); }

std::string ShowPrice(int32_t price, int32_t num)
{
    return fmt::format("[{}]{}[-]/{}", num < price ? "ff0000" : "00ff00", price, num);
}

std::string ToPercent(float share, int32_t decimals)
{
    return CompositeFormat::Number(share * 100, "N" + std::to_string(decimals)) + " %";
}

std::string ToPoint(float value, int32_t decimals)
{
    return CompositeFormat::Number(value, "F" + std::to_string(decimals));
}

std::string SaveVector3(const Vector3& vector)
{
    return fmt::format("({},{},{})", ToPoint(vector.x, 2), ToPoint(vector.y, 2), ToPoint(vector.z, 2));
}

int32_t ToInt32(std::string_view text) { return Read<int32_t>(text, "int"); }
float ToFloat(std::string_view text) { return Read<float>(text, "float"); }
bool ToBool(std::string_view text) { return text.size() == 4 && strncasecmp(text.data(), "true", 4) == 0; }
Vector2 ToVector2(std::string_view text) { return ToVector3(text, true).Flat(); }

Vector3 ToVector3(std::string_view text, bool useSeparatorArray)
{
    if (useSeparatorArray)
    {
        // Without a "(" the search gives npos, and npos + 1 is 0, so nothing is cut. A missing ")"
        // likewise keeps the rest.
        text.remove_prefix(text.find('(') + 1);
        text = text.substr(0, text.find(')'));
    }
    if (text.empty()) return {};
    const auto pieces = SplitText(text, ',');
    // Missing pieces count as 0, so "1,2" gives (1, 2, 0); ToVector2 needs just the first two.
    const auto piece = [&](size_t i) { return i < pieces.size() ? ToFloat(pieces[i]) : 0; };
    return {piece(0), piece(1), piece(2)};
}

int32_t ToInt32(const Colour& colour)
{
    // The cast cuts off the fraction: 0.5 * 255 = 127.5 becomes 127. Clamping comes first, so that
    // no channel spills into its neighbour. The bytes are unsigned because an alpha from 128 up
    // reaches the top bit when shifted by 24.
    const auto byte = [](float channel) { return static_cast<uint32_t>(std::clamp(channel, 0.0f, 1.0f) * 255); };
    return static_cast<int32_t>(byte(colour.a) << 24 | byte(colour.r) << 16 | byte(colour.g) << 8 | byte(colour.b));
}

Colour ToColor4(int32_t value)
{
    // The mask removes the sign bits that the shift brings in when the value is negative, which it
    // is for an alpha byte above 127.
    const auto channel = [value](int shift) { return static_cast<float>((value >> shift) & 255) / 255; };
    return {channel(16), channel(8), channel(0), channel(24)};
}

float Average(std::span<const float> items)
{
    if (items.empty()) return 0;
    // The start value 0.0 makes the sum a double, which loses less over long lists than a float
    // would.
    return static_cast<float>(std::accumulate(items.begin(), items.end(), 0.0) / static_cast<double>(items.size()));
}

bool IsTrigger(float ratio) { return ::Random::Value() < ratio; }
bool IsTrigger(int32_t percent) { return ::Random::Range(0, 100) < percent; }

Vector3 Random(const Vector3& center, float strength)
{
    const auto draw = [strength] { return ::Random::Range(-strength, strength); };
    return center + Vector3{draw(), draw(), draw()};
}

int64_t GetUtcTime() { return Time::UnixMilliseconds() / 1000; }

Vector3 GetRayPosition(const Vector3& from, const Vector3& to, float distance)
{
    const float length = (to - from).Length();
    // Two points in one place give no direction, and dividing by their distance would give no
    // number; `from` is returned then. Otherwise the way is scaled: with a length of 10 and a
    // distance of 4 by 0.4. A distance above the length goes past `to`.
    return IsZero(length) ? from : from + (to - from) * (distance / length);
}

std::vector<Vector3> GetEvenPositionOnCircle(float radius, int32_t num, const Vector3& center)
{
    std::vector<Vector3> points;
    // The radius is tested in the loop's condition, so a radius or a count of 0 or less leaves the
    // list empty.
    for (int32_t i = 0; radius > 0 && i < num; ++i)
    {
        // Starts on the x axis and turns towards z: of 4 points the second has a quarter of the
        // circle and lies at (0, 0, radius) from the centre.
        const float angle = static_cast<float>(i) / static_cast<float>(num) * fullCircle;
        points.push_back(center + Vector3{std::cos(angle), 0, std::sin(angle)} * radius);
    }
    return points;
}

Vector3 RandomOnCircle(float radius)
{
    const float angle = ::Random::Range(0.0f, fullCircle);
    return Vector3{std::sin(angle), 0, std::cos(angle)} * radius;
}

Vector3 RandomOnCircle(const Vector3& center, float min, float max)
{
    // The root makes up for the larger area further out; without it the points would crowd near
    // the centre. With a `max` of 3 a draw of 0.25 gives 0.5 * 3 + 1 = 2.5, and a result below
    // `min` is raised to it.
    const Vector3 way = RandomOnCircle(std::max(min, std::sqrt(::Random::Value()) * max + 1));
    // The other overload draws in x and z, so its z serves as y here.
    return center + Vector3{way.x, way.z};
}

std::optional<std::string> LoadTextAsset(const std::string& path) { return Resources::Read(path); }

void CreateFile(const std::filesystem::path& folder, std::string_view name, const std::vector<std::string>& lines)
{
    std::string text;
    for (const std::string& line : lines) text += line + '\n';
    Files::Write(Files::Under(folder, name), text);
}

void DeleteFile(const std::filesystem::path& folder, std::string_view name)
{
    // A file that isn't there is no error for remove; other failures throw.
    std::filesystem::remove(Files::Under(folder, name));
}

std::optional<std::vector<std::string>> LoadFile(const std::filesystem::path& folder, std::string_view name)
{
    const auto text = Files::Read(Files::Under(folder, name));
    if (!text) return std::nullopt;
    std::vector<std::string> lines;
    // ends_with counts as 0 or 1 here, so at most one "\r" is cut from each line.
    for (const std::string_view line : SplitText(*text, '\n'))
        lines.emplace_back(line.substr(0, line.size() - line.ends_with('\r')));
    // CreateFile puts a newline after the last line too, so an empty piece behind it is no line of
    // its own.
    if (!lines.empty() && lines.back().empty()) lines.pop_back();
    return lines;
}

std::string GetMd5Hash(std::string_view text) { return ZCommonFunction::GetMD5(text); }
} // namespace GTTools
