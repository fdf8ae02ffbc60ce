/*
 * Looks up texts by key in the column of the current language. SetLangAsset chooses that column
 * for both tables, and TextOf falls back to another when a table lacks it. The tables differ in
 * what they return for a missing text.
 */
#include "config/tables/LanguageTables.h"

#include "config/MissingTexts.h"
#include "config/TableList.h"
#include "engine/EnumName.h"

#include <algorithm>
#include <fmt/format.h>

ASSET_TABLE(langAsset)
ASSET_TABLE(local_langAsset)

void (*onMissingText)(std::string_view key) = nullptr;
LanguageType langAsset::mLanguage = LanguageType::None;

namespace
{
// This is a view, so whatever it is set to must outlive it, the result of EnumName included.
std::string_view language = "English"; // the current column

std::string TextOf(const langProperty& row, const std::vector<std::string>& languages)
{
    auto found = std::ranges::find(languages, language);
    if (found == languages.end() && language == "TraditionalChinese")
        found = std::ranges::find(languages, "SimplifiedChinese");
    if (found == languages.end()) found = std::ranges::find(languages, "English"); // rather than bare keys
    const size_t column = found - languages.begin();
    // When not even English is a column, the index is one past the last name, and a row with no
    // cell there gives an empty text.
    return column < row.others.size() ? row.others[column] : "";
}
} // namespace

void langAsset::SetLangAsset(LanguageType type)
{
    mLanguage = type;
    // The enumerator lacks the "al" of the column name, so EnumName can't supply it.
    if (type == LanguageType::TraditionChinese)
        language = "TraditionalChinese";
    else if (type > LanguageType::English && type <= LanguageType::Kyrgyz)
        language = EnumName(type);
    else
        language = "English";
}

std::string langAsset::GetValue(std::string_view key) const
{
    const langProperty* row = Find(key);
    const std::string text = row ? TextOf(*row, otherColumns) : "";
    // In Chinese, a row with an empty cell isn't reported, as its key serves as the text; a key
    // without a row still is.
    const bool isItsKey = row && language.ends_with("Chinese");
    if (text.empty() && !isItsKey && onMissingText) onMissingText(key);
    return text.empty() ? std::string(key) : text;
}

std::string local_langAsset::GetValue(std::string_view key) const
{
    const langProperty* row = Find(key);
    // An empty cell comes back empty here, and onMissingText isn't called.
    return row ? TextOf(*row, otherColumns) : fmt::format("缺少@@@@:[{}]", key);
}
