/*
 * Builds the switches of the settings window from table rows and applies each one as the player
 * flips it. On opening, AddAction reads the saved bits, collects the groups and lets the list draw
 * them; ShowGroup fills the maps of toggles and locks that later events work on. A flipped switch
 * goes through Changet, which runs its entry in ActionList, saves the configuration and stores its
 * bit in setTag. A switch that must be bought has a lock button, which asks and sends the request;
 * the lock goes when an event brings ShowLocks a player record with its bit set.
 */
#include "audio/ZTAudio.h"
#include "city/economy/Seasons.h"
#include "city/grid/SceneEditorManager.h"
#include "city/scene/TileObjMgr.h"
#include "common/DialogManager.h"
#include "common/Questions.h"
#include "common/Requests.h"
#include "common/Texts.h"
#include "config/tables/ClientTables.h"
#include "config/tables/ShopTables.h"
#include "engine/files/KeyValues.h"
#include "engine/Platform.h"
#include "framework/PlayerManager.h"
#include "framework/window/HotfixComponent.h"
#include "protocol/C2G_ChangeUserData.h"
#include "records/saves/CityLife.h"
#include "save/RoleManager.h"
#include "save/ZConfigManager.h"
#include "windows/main/Hud.h"

namespace
{
ZConfigManager& Options() { return ZConfigManager::Instance(); }

template <int32_t quality>
void ChooseQuality(bool isOn)
{
    // The switch that is being turned off calls with false; without this return it would store the
    // quality that the player has just left.
    if (!isOn) return;
    RoleManager& roles = RoleManager::Instance();
    // The choice is in the record and saved before ChangeGameQualitys runs, which gets 0 and not
    // the quality.
    roles.mImageQuality->quality = quality;
    BataManager::SaveNow(*roles.mImageQuality);
    roles.ChangeGameQualitys(0);
}
void HideHarvestIcons(bool isOn)
{
    Options().SetUIIco(isOn);
    // Without a scene editor the option is only stored, and TileObjMgr is left alone.
    if (SceneEditorManager::FindInstance()) TileObjMgr::Instance().SceneMountObjsParent();
}
/// The sky follows at once, not with the next rain.
void ShowWeather(const char* setting, bool isOn)
{
    // Off is stored as "2", so whoever reads the key must compare with "1" and not take any value
    // that is there for on.
    KeyValues::Set(setting, isOn ? "1" : "2");
    if (SceneEditorManager::FindInstance())
        Seasons::UpdateWeatherVariations(RoleManager::Instance().mDataSeason->isBegin);
}

/// What a switch does, by its row's `sub_type`.
// clang-format off
const std::map<int32_t, void (*)(bool isOn)> ActionList = {
    {1,  [](bool isOn) { Options().SetMusic(isOn);      ZTAudio::Instance().IsActivateMusic(isOn); }},
    {2,  [](bool isOn) { Options().SetSceneMusic(isOn); ZTAudio::Instance().IsActivateSceneMusic(isOn); }},
    {3,  [](bool isOn) { Options().SetSound(isOn);      ZTAudio::Instance().IsActivateEffectSound(isOn); }},
    {4,  [](bool isOn) { Options().SetMovePeople(isOn); }},
    {5,  HideHarvestIcons},
    {6,  [](bool isOn) { if (isOn) Options().SetFullScreen(true); }},
    {7,  [](bool isOn) { if (isOn) Options().SetFullScreen(false); }},
    {8,  [](bool isOn) { Options().SetHelp(isOn); PlayerManager::Send("HelpBtnEvent"); }},
    {9,  ChooseQuality<0>},
    {10, ChooseQuality<1>},
    {11, ChooseQuality<2>},
    {15, ChooseQuality<3>},
    {12, [](bool isOn) { ShowWeather("SettingRain", isOn); }},
    {13, [](bool isOn) { ShowWeather("SettingSnow", isOn); }},
    {14, [](bool isOn) { KeyValues::Set("SettingWhiteCloud", isOn ? "1" : "2"); }},
};
// clang-format on
} // namespace

/// The options of this device: a line for each group of setting.csv, a switch for each row.
class SettingPanel final : public HotfixComponent
{
    struct Group final : Row
    {
        Control<ZCText> S_TilteText{this, "S_TilteText"};
        Control<ZCToggleGroup> S_GroupItem{this, "S_GroupItem"};
        Control<SceneObject> S_Item{this, "S_Item"}, S_Choice{this, "S_Choice"};
    };
    List<Group> F_Item{this, "F_Item", &SettingPanel::ShowGroup};
    Control<ZCommonBt> F_LanguageButton{this, "F_LanguageButton", &SettingPanel::ChooseLanguage};
    Control<ZCommonBt> F_QuitButton{this, "F_QuitButton", &SettingPanel::Quit};

    static constexpr int32_t firstOffer = 149; // of the shop's rows that unlock a switch
    // The same numbers as the keys 6 and 7 in ActionList; they have to change together.
    static constexpr int32_t fullScreen = 6, inWindow = 7;
    // Bit 6 is 64. The mask keeps the shift within 0 to 31, so 32 would share the bit of 0.
    static int32_t Bit(int32_t number) { return static_cast<int32_t>(1u << (number & 31)); }

    bool AddResEvent() override
    {
        On("ChangeHeadIconUIEvent", &SettingPanel::ShowLocks);
        On("UnlockFunctionEvent", &SettingPanel::ShowLocks);
        On("FullScreenEvent", &SettingPanel::FollowKey);
        return true;
    }
    bool AddAction() override
    {
        // Defaults count only while no file can be read. Later the saved bits win, even if the
        // player has turned everything off.
        const bool isNew = !setTag.ReadFile();
        for (const settingProperty& row : settingAsset::Instance().ProList)
        {
            const auto& group = settingAsset::Instance().GetTypeDict(row.main_type);
            if (std::ranges::count(group, &row) == 0) continue; // not for this kind of device
            // Only the first row of a group adds its main_type, so each group gets one line, in
            // the order of the table.
            if (group.front() == &row) groups.push_back(row.main_type);
            // With defaults on the sub types 1 and 3, the tag becomes 2 | 8 = 10.
            if (isNew && row.default_enable > 0) setTag.tag |= Bit(row.sub_type);
        }
        if (isNew) BataManager::SaveNow(setTag);
        // Has to come before ShowLocks, which walks over the locks that ShowGroup collects.
        F_Item->Refurbish(std::ssize(groups));
        ShowLocks();
        // A language without a row leaves a null pointer here, and the button then shows the
        // general word for language.
        const auto* language =
            languageAsset::Instance().GetLanguagePro(static_cast<int>(Options().mConfigInfo.mLanguage));
        F_LanguageButton->setName(ZCommonFunction::TranslationString(language ? language->name : "语言"));
        return true;
    }

    // Clones a switch for each row of the group and enters it in toggles, and in locks if it has
    // to be bought. It only appends to locks, so a second drawing of a line would add its locks
    // again.
    void ShowGroup(int32_t index, Group& line)
    {
        const auto& rows = settingAsset::Instance().GetTypeDict(groups[index]);
        line.S_TilteText->SetKey(rows.front()->type_name);
        for (const settingProperty* row : rows)
        {
            SceneObject& item = (row->is_group == 1 ? line.S_Choice : line.S_Item)->Clone();
            item.SetName(fmt::format("Switch{}", row->sub_type));
            item.SetActive(true);
            item.Find("Label")->Get<ZCText>()->SetText(ZCommonFunction::TranslationChamgeString(row->type_desc));
            ZCToggle& toggle = *item.Find("U_Toggle")->Get<ZCToggle>();
            // Set before the callback is attached below, so that drawing the saved state does not
            // run the action or save anything.
            toggle.SetOn(IsOn(row->sub_type));
            toggles[row->sub_type] = &toggle;
            if (row->is_group == 1) toggle.SetGroup(&*line.S_GroupItem);
            // The callback keeps the pointer to the table's row, which therefore must stay where
            // it is while the toggle lives.
            toggle.changed.Set(this, [this, row](bool isOn) { Changet(row->sub_type, isOn); });
            if (row->unlock != 1) continue;
            locks.emplace_back(row, item.Find("U_UButton"));
            locks.back().second->Get<ZCommonBt>()->nBtEvent.Set(this, [this, row](ZCommonBt*) { OfferSwitch(*row); });
        }
    }
    /// A key may have switched between the full screen and a window since.
    bool IsOn(int32_t sub_type) const
    {
        // For the two screen modes the saved bits are ignored: with mFullScreen true, 6 is on and
        // 7 is off, whatever setTag holds.
        const bool isFull = Options().mConfigInfo.mFullScreen;
        return sub_type == fullScreen ? isFull : sub_type == inWindow ? !isFull : (setTag.tag & Bit(sub_type)) != 0;
    }
    void FollowKey() { toggles.at(IsOn(fullScreen) ? fullScreen : inWindow)->SetOn(true); }
    void ShowLocks()
    {
        // The shop row 149 belongs to bit 0 and 151 to bit 2, with the mask 4. A bit that is not
        // set keeps the lock visible.
        for (const auto& [row, lock] : locks)
            lock->SetActive((Hud::Lord().isUnlock & Bit(row->shop_id - firstOffer)) == 0);
    }
    void Changet(int32_t sub_type, bool isOn)
    {
        // A sub type without an action is still saved below as a bit.
        if (ActionList.contains(sub_type)) ActionList.at(sub_type)(isOn);
        Options().SaveConfig();
        // With a tag of 10, turning sub type 3 off leaves 10 & ~8 = 2.
        setTag.tag = isOn ? setTag.tag | Bit(sub_type) : setTag.tag & ~Bit(sub_type);
        BataManager::SaveNow(setTag);
    }
    void OfferSwitch(const settingProperty& row)
    {
        using ZCommonFunction::TranslationString;
        const ShopDataProperty& offer = ShopDataAsset::Instance().GetProperty(row.shop_id);
        // A beginner only hears of the level and the price; no question is asked and nothing is
        // sent.
        if (Hud::IsBeginner()) return Hud::TellLevelAndPrice(offer.crystal);
        // The same number as the bit in ShowLocks, so the shop row 151 is sent as 2.
        const int32_t unIndex = row.shop_id - firstOffer;
        HintData::Ask(
            this, {.hint = TranslationString("1227", {TranslationString(offer.name)}),
                   .describe = TranslationString(offer.describe) + "\n" + TranslationString("1229", {offer.crystal}),
                   .mConfirm = [unIndex] { ZCommonFunction::Send(C2G_ChangeUserData{.state = 4, .unIndex = unIndex}); },
                   .crystal = offer.crystal});
        Debuge::Log(fmt::format("{}需要解锁{}", unIndex, row.shop_id));
    }
    void ChooseLanguage() { Hud::Open("LanguageSettingPanel", WT_Back); }
    // Only raises a flag; nothing is closed or saved here.
    void Quit() { Platform::Get().quitAsked = true; }

    SettingObject setTag;
    // The main_type for each line of F_Item, by the line's index.
    std::vector<int32_t> groups;
    std::map<int32_t, Handle<ZCToggle>> toggles; // by sub_type
    std::vector<std::pair<const settingProperty*, Handle<SceneObject>>> locks;
};
PANEL(SettingPanel)
