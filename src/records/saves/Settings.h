#pragma once

#include "records/LanguageType.h"
#include "records/saves/Save_File.h"

/// The options of the settings panel.
struct ConfigInfo final : Save_File
{
    LanguageType mLanguage = LanguageType::English;
    bool mSound = true;
    bool mBGMusic = true;
    bool mSceneMusic = true;
    std::string mPlayName;
    int32_t mPlayTimes = 0;
    bool mMovePeople = true;
    bool mHideIcon = false;
    bool mFullScreen = false;
    bool mHelpBtn = true;
    bool mUIIco = false;
    int32_t mQuality = 0;

    MEMBERS(mLanguage, mSound, mBGMusic, mSceneMusic, mPlayName, mPlayTimes, mMovePeople, mHideIcon, mFullScreen,
            mHelpBtn, mUIIco, mQuality)
};

/// Further options by name.
struct OptionStatus final : Save_Object
{
    /// One of them.
    struct Data
    {
        std::string key;
        bool flag = true;
        std::string languageUI;

        MEMBERS(key, flag, languageUI)
    };
    std::vector<Data> datas;

    MEMBERS(datas)
};

/// The switches of the settings panel. Switch n is the bit 1 << n.
struct SettingObject final : Save_File
{
    int32_t tag = 0;

    MEMBERS(tag)
};

/// The graphics quality that the player chose.
struct ImageQuality final : Save_File
{
    int32_t quality = 0; // 0 low, 1 centre, 2 high, 3 highest

    MEMBERS(quality)
};

/// The player's switch for the free-build privilege.
struct SettingLibertybuild final : Save_File
{
    int32_t state = 0; // not 0: switched off

    MEMBERS(state)
};

/// The server chosen last.
struct ServerDataFile final : Save_File
{
    int32_t proid = 0;

    MEMBERS(proid)
};

/// No part of the game uses it.
struct AccountLoginId final : Save_File
{
    int32_t Id = 0;

    MEMBERS(Id)
};

/// Figures of the player's city that belong to no other record.
struct common_type_list final : Save_File
{
    int32_t maxMarchNumble = 0;
    int32_t greatwallHp = 0;
    int32_t bannerHp = 0;
    int32_t skillListcount = 0; // technologies that can be researched at once

    /// What a new player has.
    void Init()
    {
        skillListcount = 2;
        greatwallHp = 800;
        bannerHp = 30;
    }

    MEMBERS(maxMarchNumble, greatwallHp, bannerHp, skillListcount)
};
