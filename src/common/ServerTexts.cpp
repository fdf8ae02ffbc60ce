/*
 * Translates what the server says, with each value going through the same rules as the whole.
 */
#include "common/ServerTexts.h"

#include "common/Texts.h"
#include "engine/scene/FieldText.h"

std::string ZCommonFunction::ServerText(std::string_view said)
{
    if (said.starts_with(' ')) return std::string(said.substr(1));
    const std::vector<std::string_view> lines = SplitText(said, '\n');
    // Without {0} in the first line, the whole text is the key.
    if (lines.empty() || lines[0].find("{0}") == said.npos) return TranslationString(said);
    Args values;
    for (size_t i = 1; i < lines.size(); ++i)
    {
        const std::string value = ServerText(lines[i]);
        const auto number = ReadText<int64_t>(value, 0); // as such, so that {0:N0} groups its digits
        // "007" isn't how 7 is written, so it stays a text.
        values.Add(std::to_string(number) == value ? Arg(number) : Arg(value));
    }
    return TranslationString(lines[0], values);
}
