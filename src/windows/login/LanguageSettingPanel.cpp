/*
 * Lists the languages that the table marks to be shown and applies the one picked. AddAction fills
 * and sorts the vector before it refreshes the list, because Show and Choose both find their
 * language by the row's index in it. A choice is set, saved and then announced by an event, and
 * the window stays open.
 */
#include "common/DialogManager.h"
#include "config/tables/ClientTables.h"
#include "framework/PlayerManager.h"
#include "framework/window/HotfixComponent.h"
#include "save/ZConfigManager.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/lists/List.h"

#include <algorithm>

/// Lets the player choose the language.
class LanguageSettingPanel final : public HotfixComponent
{
    struct Language final : Row
    {
        Control<ZCommonBt> S_Btn{this, "S_Btn", &LanguageSettingPanel::Choose};
    };
    List<Language> F_Item{this, "F_Item", &LanguageSettingPanel::Show};
    Control<ZCText> F_TypeText{this, "F_TypeText"};
    Control<ZCommonBt> mBack{this, "F_Back", &LanguageSettingPanel::Close};
    Control<ZCommonBt> mBackBtn{this, "F_BackBtn", &LanguageSettingPanel::Close};

    bool AddAction() override
    {
        for (const languageProperty& language : languageAsset::Instance().ProList)
            if (language.show == 1) languages.push_back(&language);
        std::ranges::stable_sort(languages, {}, &languageProperty::order);
        F_TypeText->SetKey("216");
        F_Item->Refurbish(static_cast<int32_t>(languages.size()));
        return true;
    }

    void Show(int32_t index, Language& row) { row.S_Btn->setName(languages[static_cast<size_t>(index)]->name); }
    void Choose(int32_t index)
    {
        // The column that sorts the list is also the LanguageType value, so renumbering it to move
        // a row would change which language that row selects.
        const auto language = static_cast<LanguageType>(languages[static_cast<size_t>(index)]->order);
        ZConfigManager& options = ZConfigManager::Instance();
        // Picking the current language saves nothing and announces nothing.
        if (language == options.mConfigInfo.mLanguage) return;
        options.SetLanguage(language);
        options.SaveConfig();
        PlayerManager::Send("SettingLanguage");
        F_TypeText->SetKey("216");
        DialogManager::ShowTips("217");
    }
    void Close() { CloseMySelf(); }

    // Points into the table's own list, so that list must not be rebuilt while the window is open.
    std::vector<const languageProperty*> languages;
};
PANEL(LanguageSettingPanel)
