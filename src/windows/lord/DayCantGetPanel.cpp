#include "common/Requests.h"
#include "engine/controls/ZCText.h"
#include "framework/window/HotfixComponent.h"
#include "protocol/C2G_GetTodayAddGold.h"

/// How much gold taxes and trade can still bring today.
class DayCantGetPanel final : public HotfixComponent
{
    Control<ZCText> F_GoldText{this, "F_GoldText"};

    bool AddResEvent() override
    {
        On(&DayCantGetPanel::ShowGold);
        return true;
    }
    bool AddAction() override
    {
        ZCommonFunction::Send(C2G_GetTodayAddGold{});
        return true;
    }
    void ShowGold(const G2C_GetTodayAddGold& today)
    {
        F_GoldText->SetText(fmt::format("{0} {2} / {1} {2}", today.num, today.maxNum, ZCText::translate("562")));
    }
};
PANEL(DayCantGetPanel)
