#include "common/ServerTexts.h"

#include "common/Texts.h"
#include "engine/scene/FieldText.h"

std::string ZCommonFunction::ServerText(std::string_view said)
{
    const std::vector<std::string_view> lines = SplitText(said, '\n');
    if (lines.empty() || lines[0].find("{0}") == said.npos) return TranslationString(said);
    Args values;
    for (size_t i = 1; i < lines.size(); ++i) // a number begins with a blank: without it, it would be a key
        values.Add(lines[i].starts_with(' ') ? std::string(lines[i].substr(1)) : TranslationString(lines[i]));
    return TranslationString(lines[0], values);
}
