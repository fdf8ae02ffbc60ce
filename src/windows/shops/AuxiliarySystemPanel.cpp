#include "common/Requests.h"
#include "config/tables/ItemTables.h"
#include "engine/controls/ZCToggle.h"
#include "engine/time/Time.h"
#include "items/ItemRules.h"
#include "protocol/C2F_SettingAutoData.h"
#include "protocol/C2F_SettingAutoOk.h"
#include "ui/controls/GreyItem.h"
#include "ui/controls/ZCommonBt.h"
#include "windows/main/Hud.h"
#include "windows/shops/Offers.h"

/// Which of nine things the server does for the player. The grade of his assistant says how many.
class AuxiliarySystemPanel final : public HotfixComponent
{
    struct Function final : Row
    {
        Control<ZCommonBt> S_Button{this, "S_Button", &AuxiliarySystemPanel::OpenSettings};
        Control<ZCToggle> S_AutoToggle{this, "S_AutoToggle", &AuxiliarySystemPanel::Switch};
    };
    Children<Function> F_FunObj{this, "F_FunObj", &AuxiliarySystemPanel::ShowFunction};
    Control<ZCommonBt> F_BuyButton{this, "F_BuyButton", &AuxiliarySystemPanel::PickAssistant};
    Control<ZCommonBt> F_OkButton{this, "F_OkButton", &AuxiliarySystemPanel::Save};

    struct Slot
    {
        int32_t leastCount; // of functions that the assistant must allow
        const char* settings;
        std::optional<int32_t> argument;
        bool opensWhenOff;
    };
    static constexpr Slot slots[] = {{0, "SettingAutoNestBossPanel"},       {0, nullptr},
                                     {0, "SettingAutoSellEquipPanel", 2},   {2, "SettingAutoSellEquipPanel", 3},
                                     {3, "SettingAutoSellEquipPanel", 4},   {0, nullptr},
                                     {3, "SettingAutoArenaPanel", 0, true}, {3, "SettingAutoArenaPanel", 1, true},
                                     {0, "MerchantRunSettingsPanel"}};

    bool AddResEvent() override
    {
        On(&AuxiliarySystemPanel::TakeSelection);
        On("S2C_InformPropsData", &AuxiliarySystemPanel::LoadRows); // an assistant begins his work
        On("F2C_InformFiefPropsTimeEnd", &AuxiliarySystemPanel::LoadRows);
        mUiPlane->mMsgMesh.RegEvent("F2C_SettingHeroAutoArena", [](const Args&) { Offers::Tip("设置成功"); });
        return true;
    }
    bool AddAction() override
    {
        ZCommonFunction::Send(C2F_SettingAutoData{});
        LoadRows();
        return true;
    }

    /// It comes again when his assistant leaves, or another one goes on with the work. What he has switched and not yet
    /// saved stays.
    void TakeSelection(const F2C_SettingAutoData& reply)
    {
        const auto has = [](const std::vector<int32_t>& slots, int32_t slot)
        { return std::ranges::count(slots, slot) > 0; };
        const std::vector<int32_t> before = told.value_or(std::vector<int32_t>());
        told = reply.indexList;
        for (const int32_t slot : before)
            if (!has(*told, slot)) std::erase(AutoList, slot);
        for (const int32_t slot : *told)
            if (!has(before, slot) && !IsOn(slot)) AutoList.push_back(slot);
        LoadRows();
    }

    static constexpr const char* kNobody = "您还没有管家，先聘请一位。";
    void LoadRows()
    {
        constexpr int32_t assistants = 13, countOfGrade[] = {0, 1, 2, 9};
        size_t grade = 3; // of the best of them
        while (grade > 0 && !ItemRules::GetPropsData(assistants, static_cast<int32_t>(grade))) --grade;
        setcount = countOfGrade[grade];
        ZCommonFunction::Refuse(F_OkButton.Object(), grade == 0 ? kNobody : "");
        F_FunObj->Refurbish(std::ssize(slots));
    }

    void ShowFunction(int32_t slot, Function& row)
    {
        row.S_AutoToggle->SetOn(setcount != 0 && IsOn(slot));
        row.S_Button.SetActive(slots[slot].settings);
        ZCommonFunction::Refuse(row.Object(), setcount == 0 ? kNobody : "");
    }

    bool IsOn(int32_t slot) const { return std::ranges::count(AutoList, slot) > 0; }

    /// If not, the player is told.
    bool Allows(int32_t slot) const
    {
        if (setcount >= slots[slot].leastCount) return true;
        Offers::Tip(slots[slot].leastCount == 2 ? "1777" : "1778");
        return false;
    }

    void Switch(int32_t slot, bool isOn)
    {
        std::erase(AutoList, slot);
        if (isOn && Allows(slot)) AutoList.push_back(slot);
        LoadRows();
    }

    void OpenSettings(int32_t index)
    {
        const Slot& slot = slots[index];
        if (!IsOn(index) && !slot.opensWhenOff) return Offers::Tip("1779");
        if (!slot.settings || !Allows(index)) return;
        Hud::Open(slot.settings, WT_NoClose, slot.argument ? Args{*slot.argument} : Args{});
    }

    void Save()
    {
        if (!told) return Offers::Tip("1901"); // or he would lose those that are on
        if (Time::RealSeconds() - clickTime < 2) return Offers::Tip("1775");
        if (std::ssize(AutoList) > setcount) return Offers::Tip("1776");
        clickTime = Time::RealSeconds();
        ZCommonFunction::Send(C2F_SettingAutoOk{.indexList = AutoList});
    }

    void PickAssistant() { AskToUse(this, ItemKind::Assistant); }

    std::optional<std::vector<int32_t>> told; // by the server: which are on
    int32_t setcount = 0;
    std::vector<int32_t> AutoList; // the slots that are on, in the order in which they were switched
    double clickTime = 0;
};
PANEL(AuxiliarySystemPanel)
