/*
 * Prepares an attack on another player's city in two steps. The button asks the server for the
 * defence, and the battle begins only in the handler of its reply, with the soldiers who are
 * carried at that moment. The window closes after that, or when CloseSpeedExpeditionPlane arrives.
 */
#include "protocol/C2F_SendWarCitySoldierTechnologyData.h"
#include "records/online/CityManage.h"
#include "windows/neighbours/Muster.h"
#include "windows/shops/Offers.h"

/// Who marches on the city of another player, whose id it takes. The server says what defends it.
class ExpeditionSoldierPanel final : public HotfixComponent
{
    PageOf<Muster> F_Troops{this, "F_Troops"};
    Control<ZCommonBt> F_AttButton{this, "F_AttButton", &ExpeditionSoldierPanel::AskForDefence};

    bool OnInit(const Args& args) override
    {
        constexpr int32_t leastLevel = 45;
        // The id has to come as an int64_t; anything else ends the window without a tip.
        if (!args.Is<int64_t>(0)) return GiveUp();
        playerUserId = args.Get<int64_t>(0);
        // Level 45 is enough; a player at level 44 gets the tip and the window gives up.
        if (CityManage::Instance().mUserData.lv >= leastLevel) return true;
        Offers::Tip("1508");
        return GiveUp();
    }
    bool AddResEvent() override
    {
        On("CloseSpeedExpeditionPlane", &ExpeditionSoldierPanel::Close);
        return true;
    }
    bool AddAction() override
    {
        F_Troops->Begin();
        return true;
    }

    void AskForDefence()
    {
        // An empty muster is turned away here, before a request is sent.
        if (F_Troops->carrySoldier.empty()) return Offers::Tip("1454");
        ZCommonFunction::Send(C2F_SendWarCitySoldierTechnologyData{.uid = playerUserId}, this,
                              &ExpeditionSoldierPanel::BeginAttackCity);
    }
    void BeginAttackCity(const F2C_SendWarCitySoldierTechnologyData& reply)
    {
        if (F_Troops->carrySoldier.empty()) return Offers::Tip("1454"); // sent home while the answer was on its way
        Campaigns::AttackPlayer(playerUserId, F_Troops->carrySoldier, reply);
        Close();
    }
    void Close() { CloseMySelf(); }

    int64_t playerUserId = 0;
};
PANEL(ExpeditionSoldierPanel)
