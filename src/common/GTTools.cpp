#include "common/GTTools.h"

#include "engine/Random.h"
#include "engine/scene/FieldText.h"
#include "framework/Resources.h"

#include <algorithm>
#include <fmt/format.h>

namespace GTTools
{
std::string GetRandomName()
{
    static const auto names = []
    {
        std::vector<std::string> list;
        const std::string text = Resources::Read("texts/RandomNames.txt").value_or("");
        for (const std::string_view line : SplitText(text, '\n'))
            if (!line.empty()) list.emplace_back(line);
        return list;
    }();
    return names.empty() ? "" : names[static_cast<size_t>(Random::Range(0, static_cast<int32_t>(names.size())))];
}

bool IsNumber(std::string_view text)
{
    if (text.starts_with('-')) text.remove_prefix(1);
    return !text.empty() && text.back() != '.' && std::count(text.begin(), text.end(), '.') <= 1 &&
           text.find_first_not_of("0123456789.") == text.npos;
}

std::string SecondsToTimer(int32_t seconds)
{
    seconds = std::max(0, seconds);
    return fmt::format("{:02}:{:02}:{:02}", seconds / 3600, seconds / 60 % 60, seconds % 60);
}
} // namespace GTTools
