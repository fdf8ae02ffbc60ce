/*
 * Shows the soldiers inside and outside the city as two lists and opens a picker when a stack is
 * pressed. The picker gets the stack and a direction, 1 for out and 0 for in. Both lists are
 * copied anew from the soldier rolls when the picker has gone and whenever UpdateDefenseSoldier
 * arrives.
 */
#include "city/economy/CityAffairs.h"
#include "config/tables/WorldTables.h"
#include "framework/window/SceneManager.h"
#include "records/online/CityManage.h"
#include "save/RoleManager.h"
#include "windows/neighbours/Stacks.h"
#include "windows/shops/Offers.h"

/// Posts soldiers outside the city, where they defend it, and brings them back in.
class DeploymentSoldierPanel final : public HotfixComponent
{
    using Stack = soldier_list_resp::userSoldier;

    Control<ZCText> F_TypeText{this, "F_TypeText"};
    List<ItemCell> F_SoldierImage{this, "F_SoldierImage", &DeploymentSoldierPanel::ShowInside,
                                  &DeploymentSoldierPanel::PostOutside};
    List<ItemCell> F_GrooveImage{this, "F_GrooveImage", &DeploymentSoldierPanel::ShowOutside,
                                 &DeploymentSoldierPanel::BringIn};

    bool AddResEvent() override
    {
        On("UpdateDefenseSoldier", &DeploymentSoldierPanel::SendPro);
        return true;
    }
    bool AddAction() override
    {
        const city_mapProperty& own = city_mapAsset::Instance().GetProperty(CityManage::Instance().mUserData.cityId);
        F_TypeText->SetText(Offers::Labelled("布防", Offers::Say(own.name)));
        SendPro();
        return true;
    }
    void Clear() override
    {
        // The flag is set as soon as a picker opens, whether or not anyone was moved, so a window
        // that was only looked at sends nothing.
        if (ishave) CityAffairs::SendCityTechnology();
    }

    void SendPro()
    {
        const soldier_list_resp& rolls = *RoleManager::Instance().soldier_list_resp;
        // The assignment copies the roll into the member and passes that member on, so the sorting
        // in Fill leaves the roll's own order alone.
        Fill(F_SoldierImage, inside = rolls.cityHaveSoldiers);
        Fill(F_GrooveImage, outside = rolls.outCityHaveSoldiers);
    }
    static void Fill(List<ItemCell>& list, std::vector<Stack>& stacks)
    {
        // Rows find their stack by index, so the sorting has to be done before the rows are drawn.
        std::ranges::sort(stacks, {}, &Stack::soldierId);
        list->Refurbish(static_cast<int32_t>(stacks.size()));
    }
    void ShowInside(int32_t index, ItemCell& cell) { ShowStack(cell, inside[index]); }
    void ShowOutside(int32_t index, ItemCell& cell) { ShowStack(cell, outside[index]); }

    void PostOutside(int32_t index) { StartCoroutine(Allocate(inside[index], 1)); }
    void BringIn(int32_t index) { StartCoroutine(Allocate(outside[index], 0)); }
    Routine Allocate(Stack stack, int32_t direction)
    {
        constexpr const char* picker = "UIPanel/QPH/SoldierAllocationsPanel";
        ishave = true;
        // The stack came by value because this coroutine goes on after the press: SendPro may
        // replace both vectors during the wait, and a reference into them would dangle.
        SceneManager::Instance().ShowWindos(picker, WT_NoClose, {stack, direction});
        while (SceneManager::Instance().GetActiveWindos(picker)) co_await NextFrame();
        SendPro();
    }

    std::vector<Stack> inside, outside;
    bool ishave = false; // the server is to hear of the defence
};
PANEL(DeploymentSoldierPanel)
