/*
 * Holds the settings of the game and puts them into effect: language, icons and full screen.
 * LoadConfig reads them and passes them through the same setters that later changes use, so what
 * is stored and what is shown agree. These setters change mConfigInfo in memory and write no file.
 * The options found by key are a list of their own, which SaveOptionData writes at once.
 */
#include "save/ZConfigManager.h"

#include "config/tables/LanguageTables.h"
#include "engine/Platform.h"
#include "save/RoleManager.h"

#include <algorithm>

namespace
{
// Serves two tables that are read in opposite directions: deviceLanguages from code to language,
// aliases from language to code.
struct LanguageCode
{
    std::string_view code;
    LanguageType language;
};
using enum LanguageType;

/// By the beginning of the device's language; the first that fits holds.
constexpr LanguageCode deviceLanguages[] = {{"zh_TW", TraditionChinese},
                                            {"zh_HK", TraditionChinese},
                                            {"zh_MO", TraditionChinese},
                                            {"zh", SimplifiedChinese},
                                            {"af", Afrikaans},
                                            {"ar", Arabic},
                                            {"be", Belarusian},
                                            {"bg", Bulgarian},
                                            {"bs", SerboCroatian},
                                            {"ca", Catalan},
                                            {"cs", Czech},
                                            {"da", Danish},
                                            {"de", German},
                                            {"el", Greek},
                                            {"es", Spanish},
                                            {"et", Estonian},
                                            {"eu", Basque},
                                            {"fi", Finnish},
                                            {"fr", French},
                                            {"he", Hebrew},
                                            {"hr", SerboCroatian},
                                            {"hu", Hungarian},
                                            {"id", Indonesian},
                                            {"is", Icelandic},
                                            {"it", Italian},
                                            {"ja", Japanese},
                                            {"ko", Korean},
                                            {"lt", Lithuanian},
                                            {"nb", Norwegian},
                                            {"nl", Dutch},
                                            {"nn", Norwegian},
                                            {"no", Norwegian},
                                            {"pl", Polish},
                                            {"pt", Portuguese},
                                            {"ro", Romanian},
                                            {"ru", Russian},
                                            {"sr", SerboCroatian},
                                            {"th", Thai},
                                            {"tr", Turkish},
                                            {"uk", Ukrainian},
                                            {"vi", Vietnamese}};

constexpr LanguageCode aliases[] = {
    {"de", German}, {"fr", French}, {"tr", Turkish}, {"zh_TW", TraditionChinese}, {"zh_CN", SimplifiedChinese},
    {"es", Spanish}};

/// English for all that have no number.
LanguageType DeviceLanguage()
{
    // The longer codes have to stand before "zh": "zh_TW" fits its own row, while "zh_CN" falls
    // through to "zh". The character behind the code must not be a letter, so "fi_FI" is Finnish.
    // If the text ends with the code, that character is the closing zero, which is no letter
    // either.
    const std::string& device = Platform::Get().systemLanguage;
    for (const auto& [code, language] : deviceLanguages) // "fil" isn't "fi"
        if (device.starts_with(code) && !std::isalpha(device.c_str()[code.size()])) return language;
    return English;
}
} // namespace

void ZConfigManager::LoadConfig()
{
    // Back to the defaults first, so that a second load starts like the first.
    mConfigInfo = {};
    // A file that can't be read counts as the first start. Only then is the device's language
    // asked; otherwise the stored one holds.
    nIsFirstTime = !mConfigInfo.ReadFile();
    if (nIsFirstTime) mConfigInfo.mLanguage = DeviceLanguage();
    mOptionStatus.ReadFile();

    // Only after both files are read: each setter is given the value just loaded, and is called
    // for its effect on the rest of the game.
    SetLanguage(mConfigInfo.mLanguage);
    SetHideIcon(mConfigInfo.mHideIcon);
    SetFullScreen(mConfigInfo.mFullScreen);
    SetUIIco(mConfigInfo.mUIIco);
}

void ZConfigManager::SetLanguage(LanguageType language)
{
    mConfigInfo.mLanguage = language;
    langAsset::SetLangAsset(language);
}

std::string_view ZConfigManager::GetLanguageAlias() const
{
    // SimplifiedChinese gives "zh_CN", while Japanese, which has no row here, gives "en". The view
    // points to a literal, so it outlives any change of language.
    const auto found = std::ranges::find(aliases, mConfigInfo.mLanguage, &LanguageCode::language);
    return found == std::end(aliases) ? "en" : found->code;
}

void ZConfigManager::SetHideIcon(bool isHidden)
{
    mConfigInfo.mHideIcon = isHidden;
    RoleManager::Instance().isSceneHavevestIcon = !isHidden;
}

void ZConfigManager::SetUIIco(bool isHidden)
{
    mConfigInfo.mUIIco = isHidden;
    RoleManager::Instance().isSceneHavevestIcon = !isHidden;
}

void ZConfigManager::SetFullScreen(bool isFull)
{
    Platform& device = Platform::Get();
    // On mobile devices the call ends before the setting is stored, so mFullScreen keeps its value
    // there.
    if (device.isMobile) return;
    mConfigInfo.mFullScreen = isFull;
    // The height is negated to make the lower one win: of 1920x1200, 1920x1080 and 1280x720 it
    // takes 1920x1080.
    if (isFull && !device.resolutions.empty())
        // The widest and, of those, the lowest.
        device.fillDisplay(*std::ranges::max_element(device.resolutions, {},
                                                     [](Vector2Int size) { return std::pair(size.x, -size.y); }));
    else if (!isFull && device.isFullScreen)
        device.fillDisplay(std::nullopt);
    // Noted last, because the branch above needs the former state: a game already in a window
    // doesn't have its display set again.
    device.isFullScreen = isFull;
}

// Gives a copy, so changing it leaves the stored option alone. An unknown key gives a default
// Data.
OptionStatus::Data ZConfigManager::GetOptionData(std::string_view key) const
{
    const auto found = std::ranges::find(mOptionStatus.datas, key, &OptionStatus::Data::key);
    return found == mOptionStatus.datas.end() ? OptionStatus::Data{} : *found;
}

void ZConfigManager::SaveOptionData(const std::string& key, bool flag, const std::string& languageUI)
{
    // The old entry goes first, so that a key stands in the list once and GetOptionData, which
    // takes the first match, finds the new one.
    std::erase_if(mOptionStatus.datas, [&](const auto& other) { return other.key == key; });
    mOptionStatus.datas.push_back({key, flag, languageUI});
    mOptionStatus.SaveFile();
}
