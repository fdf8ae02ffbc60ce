/*
 * Gathers an attack on a neighbour from two sources: the soldiers picked in the Muster page and
 * the allied marches whose toggle is on. Both go to Campaigns::Attack together when the button is
 * pressed. Ally rows know their march only by its index in allies, so that list must not change
 * without the rows being drawn again.
 */
#include "city/neighbours/Neighbour.h"
#include "config/tables/WorldTables.h"
#include "framework/window/SceneManager.h"
#include "windows/neighbours/Muster.h"
#include "windows/shops/Offers.h"

/// Who marches on a neighbour, whose id it takes: soldiers of the city, and the allies who have come to its aid.
class ExpeditionCityPanel final : public HotfixComponent
{
    struct Ally final : Row
    {
        Control<ZCToggle> S_Toggle{this, "S_Toggle"};
        Control<ZCText> S_CityName{this, "S_CityName"};
    };

    Control<ZCText> F_TypeText{this, "F_TypeText"}, F_GarrisonText{this, "F_GarrisonText"};
    PageOf<Muster> F_Troops{this, "F_Troops"};
    Control<SceneObject> F_TradeText{this, "F_TradeText"}, F_NoAlly{this, "F_NoAlly"};
    List<Ally> F_CityItem{this, "F_CityItem", &ExpeditionCityPanel::ShowAlly};
    Control<ZCommonBt> F_AttButton{this, "F_AttButton", &ExpeditionCityPanel::BeginAttackCity};

    bool OnInit(const Args& args) override
    {
        cityId = args.Get<int32_t>(0, 0);
        if (!Neighbour::Find(cityId)) return GiveUp();
        return true;
    }
    bool AddAction() override
    {
        // The value is there because OnInit has turned away ids without a neighbour.
        const Neighbour city = Neighbour::Find(cityId).value();
        F_TypeText->SetText(Offers::Labelled("180", city.Name()));
        F_GarrisonText->SetText(Offers::Say("对方守军:{0}", {city.Garrison()}));
        F_TradeText.SetActive(city.data.isTrade == 1);
        F_Troops->Begin();
        LoadAlly();
        return true;
    }
    void LoadAlly()
    {
        allies = Campaigns::AidMarches();
        // A march that came from the very city under attack is dropped before the rows are
        // counted, so it can't be ticked against its own home.
        std::erase_if(allies, [this](const auto& march) { return march->tagetCityId == cityId; }); // a friend no more
        F_CityItem->Refurbish(static_cast<int32_t>(allies.size()));
        F_NoAlly.SetActive(allies.empty());
    }
    void ShowAlly(int32_t index, Ally& row)
    {
        // For a march that brings aid, tagetCityId is the ally's city, whose name the row shows.
        const auto home = static_cast<int32_t>(allies[index]->tagetCityId);
        row.S_CityName->SetText(Offers::Say(city_mapAsset::Instance().GetProperty(home).name));
    }

    void BeginAttackCity()
    {
        // Allies can't go alone: with no soldier carried the attack stops here, whatever is
        // ticked.
        if (F_Troops->carrySoldier.empty()) return Offers::Tip("184");
        Campaigns::Marches cityMarchs;
        // With rows 0 and 2 ticked out of three, allies[0] and allies[2] march and allies[1] stays
        // behind.
        for (const Ally* row : F_CityItem->Values())
            if (row->S_Toggle->IsOn()) cityMarchs.push_back(allies[row->Index()]);
        Campaigns::Attack(cityId, F_Troops->carrySoldier, cityMarchs);
        SceneManager::Instance().CloseWindos("");
    }

    int32_t cityId = 0;
    Campaigns::Marches allies;
};
PANEL(ExpeditionCityPanel)
