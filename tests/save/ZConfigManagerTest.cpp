/*
 * Checks the options of the device: the language chosen at the first start, what is still there
 * after loading again, and the switch to full screen. The tests work on the one ZConfigManager and
 * replace parts of Platform, such as the system language or the list of resolutions, before they
 * call it.
 */
#include "save/ZConfigManager.h"

#include "config/tables/ClientTables.h"
#include "config/tables/LanguageTables.h"
#include "tests/save/PlayerFixture.h"

namespace
{
struct FirstStart
{
    const char* device;
    LanguageType language;
    // Kept apart from language because the two can differ: id_ID gives Indonesian, but its alias
    // is en.
    const char* alias;
};
class ZConfigManagerTest : public PlayerFixture
{
protected:
    ZConfigManagerTest() { languageAsset::ResetTables("languages\nid,order\n1,1\n2,2\n6,6\n7,7\n5,5"); }
    ZConfigManager& options = ZConfigManager::Instance();
};
class FirstStartTest : public ZConfigManagerTest, public testing::WithParamInterface<FirstStart>
{
};
} // namespace

INSTANTIATE_TEST_SUITE_P(Languages, FirstStartTest,
                         testing::Values(FirstStart{"zh_TW", LanguageType::TraditionChinese, "zh_TW"},
                                         FirstStart{"zh", LanguageType::SimplifiedChinese, "zh_CN"},
                                         FirstStart{"id_ID", LanguageType::Indonesian, "en"},
                                         FirstStart{"sv_SE", LanguageType::English, "en"},
                                         FirstStart{"fil_PH", LanguageType::English, "en"},
                                         FirstStart{"fr", LanguageType::French, "fr"}), // no table lists it
                         [](const auto& info) { return std::string(info.param.device); });

TEST_P(FirstStartTest, SpeaksTheLanguageOfTheDevice)
{
    Platform::Get().systemLanguage = GetParam().device;
    options.LoadConfig();
    EXPECT_TRUE(options.nIsFirstTime);
    EXPECT_EQ(langAsset::mLanguage, GetParam().language);
    EXPECT_EQ(options.GetLanguageAlias(), GetParam().alias);
}

TEST_F(ZConfigManagerTest, KeepsTheChoice)
{
    options.LoadConfig();
    options.SetHideIcon(true);
    EXPECT_FALSE(roles.isSceneHavevestIcon);
    options.SetLanguage(LanguageType::German);
    options.SaveConfig();
    options.SaveOptionData("guide", true);
    options.SaveOptionData("guide", false);

    player.uid = 9; // the options are the device's
    options.LoadConfig();
    EXPECT_FALSE(options.nIsFirstTime);
    EXPECT_TRUE(options.mConfigInfo.mHideIcon);
    EXPECT_EQ(langAsset::mLanguage, LanguageType::German);
    // A key that was never saved gives true, as "other" shows. The false of "guide" can therefore
    // only come from the second save, which has replaced the first.
    EXPECT_FALSE(options.GetOptionData("guide").flag);
    EXPECT_TRUE(options.GetOptionData("other").flag);
}

TEST_F(ZConfigManagerTest, FillsTheWidestScreen)
{
    std::string switched;
    Platform& device = Platform::Get();
    // Two resolutions share the greatest width of 2560, and the one with 1440 lines is taken.
    device.resolutions = {{1920, 1080}, {2560, 1600}, {2560, 1440}};
    device.fillDisplay = [&](std::optional<Vector2Int> resolution)
    { switched += resolution ? std::to_string(resolution->y) + " " : "back "; };
    options.SetFullScreen(false);
    options.SetFullScreen(true);
    options.SetFullScreen(false);
    // The first SetFullScreen(false) leaves no trace, since the game wasn't in full screen; only
    // real changes reach the device.
    EXPECT_EQ(switched, "1440 back ");

    device.isMobile = true;
    options.SetFullScreen(true);
    EXPECT_FALSE(options.mConfigInfo.mFullScreen);
}
