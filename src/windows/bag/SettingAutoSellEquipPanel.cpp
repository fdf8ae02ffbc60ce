#include "common/Requests.h"
#include "protocol/C2F_SettingAutoBuild.h"
#include "protocol/C2F_SettingAutoBuildData.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/lists/List.h"
#include "windows/bag/OptionToggles.h"

/// Which new equipment the server gets rid of by itself. Takes how: 2 discards it, 3 sells it, 4 salvages it.
class SettingAutoSellEquipPanel final : public HotfixComponent
{
    Control<ZCText> F_NameLvText{this, "F_NameLvText"};
    List<ZCToggle> F_Auto{this, "F_Auto", &SettingAutoSellEquipPanel::ShowOption, &SettingAutoSellEquipPanel::Tick};
    Control<ZCommonBt> F_OkButton{this, "F_OkButton", &SettingAutoSellEquipPanel::Confirm};

    bool OnInit(const Args& args) override
    {
        state = args.Get<int32_t>(0);
        return true;
    }
    bool AddAction() override
    {
        constexpr const char* titles[] = {"自动丢弃装备", "自动出售装备", "自动分解装备"};
        if (state >= 2 && state <= 4) F_NameLvText->SetKey(titles[state - 2]);
        ZCommonFunction::Send(C2F_SettingAutoBuildData{.state = state}, this, &SettingAutoSellEquipPanel::TakeSetting);
        return true;
    }

    void TakeSetting(const F2C_SettingAutoBuildData& reply)
    {
        itemList.ticked = reply.items;
        isKnown = true;
        F_Auto->Refurbish(OptionToggles::ofEquipment);
    }
    void ShowOption(int32_t index, ZCToggle& toggle) { itemList.Fill(index, toggle, index + 1); }
    void Tick(int32_t index, bool isOn) { itemList.Tick(index, isOn); }

    void Confirm()
    {
        if (!isKnown) return CloseMySelf(); // or an empty list would wipe his setting
        CloseOnceAgreed(ZCommonFunction::Send(C2F_SettingAutoBuild{.items = itemList.ticked, .state = state}));
    }

    int32_t state = 0;
    OptionToggles itemList;
    bool isKnown = false; // the server has told what is set: the options show from then on
};
PANEL(SettingAutoSellEquipPanel)
