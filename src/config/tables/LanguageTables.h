#pragma once

#include "config/Table.h"
#include "records/LanguageType.h"
#include "records/tables/Language.h"

/// Every text that the player sees, by key.
class langAsset final : public Table<langAsset, langProperty>
{
public:
    /// The language that both text tables speak from now on. What isn't a language is English.
    static void SetLangAsset(LanguageType type);
    static LanguageType mLanguage;

    /// The text in the current language; the key itself when it has none, so that it shows what is missing.
    std::string GetValue(std::string_view key) const;
};

/// The texts that are needed before the others have been downloaded.
class local_langAsset final : public Table<local_langAsset, langProperty>
{
public:
    std::string GetValue(std::string_view key) const;
};
