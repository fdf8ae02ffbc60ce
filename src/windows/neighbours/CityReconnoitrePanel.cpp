/*
 * Keeps a scouts' report and shows its text and stores once, then its heroes one at a time. Set-up
 * and both arrow buttons go through TurnBy, which moves the index within bounds, updates the
 * buttons and hands the hero to LoadHeroTroops. Everything shown comes from the report stored in
 * OnInit.
 */
#include "common/Colours.h"
#include "common/Sprites.h"
#include "config/tables/HeroTables.h"
#include "protocol/S2C_GetSLGEventDataMsg.h"
#include "ui/blocks/Ends.h"
#include "ui/blocks/TroopSlots.h"
#include "windows/shops/Offers.h"

/// What scouts have found in a city: its stores and, one at a time, the heroes who stand in it. Takes their report.
class CityReconnoitrePanel final : public HotfixComponent
{
    struct Store final : Row
    {
        Control<ZCText> S_Val{this, "S_Val"};
    };

    Control<ZCText> F_CityInfoText{this, "F_CityInfoText"}, F_HeroNumText{this, "F_HeroNumText"},
        F_HeroNameText{this, "F_HeroNameText"}, F_LvText{this, "F_LvText"}, F_StateText{this, "F_StateText"},
        F_NumberText{this, "F_NumberText"}, F_ShuQiText{this, "F_ShuQiText"};
    Control<ZCImage> F_Head{this, "F_Head"};
    Children<Store> F_ResInfoObj{this, "F_ResInfoObj", &CityReconnoitrePanel::ShowStore};
    Control<TroopSlots> F_TroopsItem{this, "F_TroopsItem"};
    Control<ZCommonBt> F_HeroTopButton{this, "F_HeroTopButton", &CityReconnoitrePanel::TurnBy<-1>};
    Control<ZCommonBt> F_HeroDownButton{this, "F_HeroDownButton", &CityReconnoitrePanel::TurnBy<1>};

    bool OnInit(const Args& args) override
    {
        // Without a message as the first argument there is nothing to show, so the window gives up
        // before the report is read.
        if (!args.Is<SharedMessage>(0)) return GiveUp();
        report = Offers::MessageIn<S2C_GetSLGEventDataMsg>(args);
        return true;
    }
    bool AddAction() override
    {
        F_CityInfoText->SetText(report.hinttxt);
        // Has to match the number of amounts in ShowStore, which are picked by the cell's index.
        F_ResInfoObj->Refurbish(5);
        TurnBy<0>();
        return true;
    }
    void ShowStore(int32_t which, Store& cell)
    {
        const auto stores = report.resData.value_or(ZModel::SlgResData());
        // The order must be that of the cells in the layout. A report without stores uses a
        // default record.
        const uint32_t amounts[] = {stores.food, stores.wood, stores.stone, stores.metal, stores.gold};
        cell.S_Val->SetText(std::to_string(amounts[which]));
    }

    template <int32_t step>
    void TurnBy()
    {
        const auto count = static_cast<int32_t>(report.heroDatas.size());
        // With 3 heroes, a step of 1 from index 2 is held at 2. With none, the upper bound becomes
        // 0 instead of -1, which clamp couldn't take.
        index = std::clamp(index + step, 0, std::max(0, count - 1));
        ShowEnds(*F_HeroTopButton, *F_HeroDownButton, index == 0, index + 1 >= count);
        // The buttons are already set as being at both ends; the hero's controls stay as they were
        // laid out.
        if (count == 0) return;
        F_HeroNumText->SetText(fmt::format("{}/{}", index + 1, count));
        LoadHeroTroops(report.heroDatas[index]);
    }
    void LoadHeroTroops(const ZModel::SLGHeroData& hero)
    {
        using Offers::Say;
        F_LvText->SetText(std::to_string(hero.lv));
        // Camp 0 is the city's own garrison; any other is a helper, shown with the name of the
        // player who sent him.
        F_StateText->SetText(hero.camp == 0 ? Say("驻防") : Say("{0}的协防", {hero.userName}));
        F_Head.SetActive(true);
        ZCommonFunction::SwitchSprite(*F_Head, "UI2/Hero/" + TavernAsset::Instance().GetProperty(hero.proId).image);
        F_HeroNameText->SetText(ZCommonFunction::HeroQualityColor(hero.name, hero.quality));
        F_ShuQiText->SetText(std::to_string(hero.morale));
        // The sum over all troops is kept in 64 bits, wider than a single int.
        int64_t soldiers = 0;
        for (const auto& troop : hero.soldiers) soldiers += troop.numble;
        F_NumberText->SetText(std::to_string(soldiers));
        F_TroopsItem->Show(hero.soldiers);
    }

    S2C_GetSLGEventDataMsg report;
    // Counts from 0, while the player sees it plus one: index 0 of 3 reads 1/3.
    int32_t index = 0;
};
PANEL(CityReconnoitrePanel)
