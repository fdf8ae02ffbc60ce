/*
 * Gives the player a way home, and a few things to do, from two views outside his own city. Both
 * back buttons run one helper, which closes the outside panel by name before Journeys takes over.
 * The first panel also opens a confirmation when an army arrives. The second asks for the lord's
 * data as it opens and writes the name once the answer comes. The environment text is static, so
 * it can be had without an open panel.
 */
#include "city/buildings/Environment.h"
#include "city/economy/CityAffairs.h"
#include "city/grid/BuildGridManager.h"
#include "city/grid/GridDataHandler.h"
#include "city/scene/TileObjMgr.h"
#include "protocol/C2F_PlayerCityData.h"
#include "save/RoleManager.h"
#include "windows/world/MapWindows.h"
#include "world/Journeys.h"

namespace MapWindows
{
namespace
{
void ReturnToCity()
{
    SceneManager::Instance().CloseWindos("UIPanel/QPH/OutsideTheCityPanel");
    Journeys::ReturnToCity();
}
} // namespace

/// Shown while the player is before his walls.
class OutsideTheCityPanel final : public HotfixComponent
{
    Control<ZCommonBt> F_BackBtn{this, "F_BackBtn", &OutsideTheCityPanel::GoBack};
    Control<ZCommonBt> F_DeploymentButton{this, "F_DeploymentButton", &OutsideTheCityPanel::Deploy};

    bool AddResEvent() override
    {
        On("MarchEndBeginAttackPlaneEvent", &OutsideTheCityPanel::ArmyArrives);
        return true;
    }

    void ArmyArrives(const Args& args)
    {
        // The first argument is handed on as it came; an event without arguments opens nothing.
        if (args.Count() > 0) Open("UIPanel/QPH/CiytInvadeConfirmPanel", {args.Get<int32_t>(0)});
    }
    void GoBack() { ReturnToCity(); }
    void Deploy() { SceneManager::Instance().ShowWindos("UIPanel/QPH/DeploymentSoldierPanel"); }
};
PANEL(OutsideTheCityPanel)

/// Shown while he looks around another player's city.
class PlayerCityPanel final : public HotfixComponent
{
public:
    static std::string GetEnvironmentQuality()
    {
        const int32_t dirt = Environment::GetContaminateValue();
        // Dirt goes before nature: land and water count only while dirt is below 1. At 500 the
        // text is "1404", at 501 "1405", at 1001 "1406".
        if (dirt >= 1) return Say(dirt <= 500 ? "1404" : dirt <= 1000 ? "1405" : "1406");
        const auto& land = BuildGridManager::Instance().mQuadTree->mEnvironmentalData;
        // Widened before the addition, so the sum is made in 64 bits. Land 6,000 and water 4,000
        // give 10,000 and still "1418"; one more gives "1419".
        const int64_t nature = int64_t{land.afforestTotalValue} + land.waterTotalValue;
        return Say(nature <= 10'000 ? "1418" : nature <= 100'000 ? "1419" : "1407");
    }

private:
    Control<ZCText> F_Name{this, "F_Name"};
    Control<ZCommonBt> F_BikeButton{this, "F_BikeButton", &PlayerCityPanel::Praise};
    Control<ZCommonBt> F_BackBtn{this, "F_BackBtn", &PlayerCityPanel::GoBack};

    bool AddAction() override
    {
        TileObjMgr::Instance().SceneHarvestIcons(false);
        RoleManager::Instance().ChangeGameQualitys(3);
        ZCommonFunction::Send(C2F_PlayerCityData{.uid = CityAffairs::builduserid}, this, &PlayerCityPanel::ShowLord);
        return true;
    }

    void ShowLord(const F2C_PlayerCityData& lord) { F_Name->SetText(lord.userName + " Lv:" + Number(lord.lv)); }
    void Praise()
    {
        // exchange hands back the old flag, so the first press says "1421" and later ones on the
        // same panel "1420".
        Tip(std::exchange(isLike, true) ? "1420" : "1421");
        F_BikeButton->setName("0"); // left to give
    }
    void GoBack() { ReturnToCity(); }

    bool isLike = false;
};
PANEL(PlayerCityPanel)
} // namespace MapWindows
