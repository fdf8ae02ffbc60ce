#pragma once

#include "framework/managers/ZManagerTemplate.h"
#include "records/saves/Settings.h"

#include <string>
#include <string_view>

/// The options of this device, for whoever plays on it. Who follows a switch reads it from mConfigInfo.
class ZConfigManager final : public ZManagerTemplate<ZConfigManager>
{
public:
    /// Reads the options and applies them. At the first start they begin with the language of the device.
    void LoadConfig();
    void SaveConfig() { mConfigInfo.SaveFile(); }

    ConfigInfo mConfigInfo;
    bool nIsFirstTime = false; // there were no options yet

    void SetLanguage(LanguageType language);
    std::string_view GetLanguageAlias() const; ///< de, zh_CN …; en for most
    void SetSound(bool isOn) { mConfigInfo.mSound = isOn; }
    void SetMusic(bool isOn) { mConfigInfo.mBGMusic = isOn; }
    void SetSceneMusic(bool isOn) { mConfigInfo.mSceneMusic = isOn; }
    void SetMovePeople(bool isOn) { mConfigInfo.mMovePeople = isOn; }
    void SetHelp(bool isOn) { mConfigInfo.mHelpBtn = isOn; }
    void SetPlayTimece(int32_t times) { mConfigInfo.mPlayTimes = times; } ///< of the opening film
    void SetHideIcon(bool isHidden);
    void SetUIIco(bool isHidden);
    /// Not on phones.
    void SetFullScreen(bool isFull);

    // ---- Further options by name

    /// A new one, which is on, when there is none of that name.
    OptionStatus::Data GetOptionData(std::string_view key) const;
    /// Takes the place of the one of the same name.
    void SaveOptionData(const std::string& key, bool flag, const std::string& languageUI = {});

private:
    OptionStatus mOptionStatus;
};
