/*
 * Puts three answers to an invading neighbour before the player: surrender, pay or fight.
 * Surrendering and fighting clear the invader held in GlobalData and close the window at once.
 * Paying only starts the bribe and leaves the window open until an InvaderBribed event arrives
 * with this city's id. While a bribe is under way, the other two answers do nothing.
 */
#include "battle/campaigns/Campaigns.h"
#include "battle/siege/GlobalData.h"
#include "city/neighbours/Diplomacy.h"
#include "windows/shops/Offers.h"

/// The army of a neighbour, whose id it takes, stands before the city. It stays until the player has answered.
class CiytInvadeConfirmPanel final : public HotfixComponent
{
    Control<ZCText> F_Text{this, "F_Text"};
    Control<ZCommonBt> F_SurrenderButton{this, "F_SurrenderButton", &CiytInvadeConfirmPanel::Surrender};
    Control<ZCommonBt> F_BriberyButton{this, "F_BriberyButton", &CiytInvadeConfirmPanel::Bribe};
    Control<ZCommonBt> F_ConfirmButton{this, "F_ConfirmButton", &CiytInvadeConfirmPanel::BeginAttackCity};

    bool OnInit(const Args& args) override
    {
        cityId = args.Get<int32_t>(0, 0);
        // AddAction reads the name through Find without a test of its own, so an id that matches
        // no neighbour has to end here.
        if (!Neighbour::Find(cityId)) return GiveUp();
        return true;
    }
    bool AddResEvent() override
    {
        On("InvaderBribed", &CiytInvadeConfirmPanel::Close);
        return true;
    }
    bool AddAction() override
    {
        F_Text->SetText(
            Offers::Say("169", {Neighbour::Find(cityId)->Name(), Diplomacy::GoldFor(Diplomacy::BribePrice)}));
        return true;
    }

    static void ChengeData() { GlobalData::Instance().SetInvader(0); }
    void Close(const Args& bribed)
    {
        // The bribe of another city leaves this window open.
        if (bribed.Get<int32_t>(0) == cityId) CloseMySelf();
    }

    void Surrender()
    {
        if (Diplomacy::IsBribing(cityId)) return;
        Diplomacy::Surrender(cityId);
        ChengeData();
        CloseMySelf();
    }
    void Bribe()
    {
        if (!Diplomacy::Stops(Diplomacy::AgainstPaying(Diplomacy::BribePrice))) Diplomacy::Bribe(cityId);
    }
    void BeginAttackCity()
    {
        if (Diplomacy::IsBribing(cityId)) return;
        ChengeData();
        Campaigns::Defend(cityId);
        CloseMySelf();
    }

    int32_t cityId = 0;
};
PANEL(CiytInvadeConfirmPanel)
