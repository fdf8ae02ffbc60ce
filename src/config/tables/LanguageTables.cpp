#include "config/tables/LanguageTables.h"

#include "config/TableList.h"
#include "engine/EnumName.h"

#include <algorithm>
#include <fmt/format.h>

ASSET_TABLE(langAsset)
ASSET_TABLE(local_langAsset)

LanguageType langAsset::mLanguage = LanguageType::None;

namespace
{
/// Where a row keeps the texts of the current language.
size_t column = 0;

const std::string& TextOf(const langProperty& row)
{
    return *reinterpret_cast<const std::string*>(reinterpret_cast<const char*>(&row) + column);
}
} // namespace

void langAsset::SetLangAsset(LanguageType type)
{
    mLanguage = type;
    const std::string_view name = type == LanguageType::TraditionChinese ? "TraditionalChinese" : EnumName(type);
    const auto& columns = TypeOf<langProperty>().members();
    auto found = std::ranges::find(columns, name, &TypeInfo::Member::name);
    if (found == columns.end()) found = std::ranges::find(columns, "English", &TypeInfo::Member::name);
    column = found->offset;
}

std::string langAsset::GetValue(std::string_view key) const
{
    const langProperty* row = Find(key);
    const std::string text = row ? TextOf(*row) : std::string();
    return text.empty() ? std::string(key) : text;
}

std::string local_langAsset::GetValue(std::string_view key) const
{
    const langProperty* row = Find(key);
    return row ? TextOf(*row) : fmt::format("缺少@@@@:[{}]", key);
}
