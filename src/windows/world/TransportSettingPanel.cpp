/*
 * Collects a load of provisions and its escort at one facility, then hands it over to the map.
 * Ticks and the amount dialog write into load, and Refresh redraws the window from load, the
 * facility's data and the global hero list. Begin copies the finished load into CityManage and
 * closes the windows, so the tap on the destination happens without this panel.
 */
#include "protocol/F2C_CityOutDefenseHeroData.h"
#include "ui/blocks/HeroRow.h"
#include "windows/world/MapWindows.h"

namespace MapWindows
{
/// How many provisions leave a facility, and with whom. Where they go is chosen afterwards, by a tap on another one.
class TransportSettingPanel final : public HotfixComponent
{
    Control<ZCText> F_NaiJiuText{this, "F_NaiJiuText"}, F_NaiJiuNumText{this, "F_NaiJiuNumText"},
        F_BingLiText{this, "F_BingLiText"};
    Control<SceneObject> F_NoText{this, "F_NoText"};
    Control<ZCommonBt> F_NaiJiuGengWeiButton{this, "F_NaiJiuGengWeiButton", &TransportSettingPanel::AskAmount};
    Control<ZCommonBt> F_BeginBtn{this, "F_BeginBtn", &TransportSettingPanel::Begin};
    struct Escort final : Row
    {
        Control<HeroRow> S_Button{this, "S_Button", &TransportSettingPanel::Inspect};
        Control<ZCToggle> S_Toggle{this, "S_Toggle", &TransportSettingPanel::Choose};
    };
    List<Escort> F_ConstructItem{this, "F_ConstructItem", &TransportSettingPanel::ShowHero};

    bool OnInit(const Args& args) override
    {
        Temp = args.Get<F2C_CityOutDefenseHeroData>(0);
        load.id = Temp.id;
        return true;
    }

    bool AddResEvent() override
    {
        On("F2C_CityDefenseSetting", &TransportSettingPanel::Refresh);
        return true;
    }

    bool AddAction() override
    {
        Refresh();
        return true;
    }

    bool Escorts(const HeroInfo& hero) const { return std::ranges::count(load.herolist, hero.id) > 0; }

    void Refresh()
    {
        int64_t troops = 0;
        heroes.clear();
        for (const auto& hero : CityManage::Instance().mHeroInfoList)
        {
            // The facility's data names its heroes by id only. The full records come from the
            // player's own list, so the rows follow the order of that list.
            if (std::ranges::count(Temp.datas, hero->id, &ZModel::CityOutDefenseData::heroId) > 0)
                heroes.push_back(hero);
            // Only ticked heroes count: an escort with stacks of 300 and 200 adds 500, the others
            // add 0.
            for (const auto& stack : hero->Soldiers) troops += Escorts(*hero) ? stack->numble : 0;
        }
        F_NoText.SetActive(heroes.empty());
        F_ConstructItem->Refurbish(static_cast<int32_t>(heroes.size()));
        // The facility's stock is not reduced here; the rest is worked out for display. With 5000
        // in stock and 2000 loaded it reads 3000.
        F_NaiJiuText->SetText(Say("本地剩下军粮:{0}", {Temp.food - load.food}));
        F_NaiJiuNumText->SetText(Say("输送军粮:{0}", {load.food}));
        F_BingLiText->SetText(Say("兵力:{0}", {troops}));
    }

    void ShowHero(int32_t index, Escort& row)
    {
        row.S_Button->Show(*heroes[index]);
        row.S_Toggle->SetOn(Escorts(*heroes[index]));
    }

    void Inspect(int32_t index) { Open("UIPanel/QPH/HeroAttInfoPanel", {heroes[index]->id}); }

    void Choose(int32_t index, bool isOn)
    {
        // Erasing first keeps an id in the list once at most, even if the same tick is reported
        // twice.
        std::erase(load.herolist, heroes[index]->id);
        if (isOn) load.herolist.push_back(heroes[index]->id);
        Refresh();
    }

    void AskAmount()
    {
        if (Temp.food < 1) return Tip("没有要送的军粮。");
        BarTool::Ask(this, {.hint = Say("输送军粮"),
                            .maxnum = Temp.food,
                            .curnum = std::min(10'000, Temp.food),
                            .mAction = [this](int32_t count)
                            {
                                load.food = count;
                                Refresh();
                            }});
    }

    void Begin()
    {
        // Without an amount the dialog opens instead. It only fills load, so the player has to
        // press the button again to set out. An empty escort is not refused.
        if (load.food < 1) return AskAmount();
        // The call below passes just the facility's id, so the amount and the heroes travel in
        // mTransportItem. It is a copy and does not depend on this panel staying open.
        CityManage::Instance().mTransportItem = load;
        CityManage::Instance().TransportMilitarySupply(load.id, true);
        Tip("点一下要送到的地方。");
        CloseAll();
    }

    F2C_CityOutDefenseHeroData Temp;
    TransportItem load;
    std::vector<std::shared_ptr<HeroInfo>> heroes; // who are at the facility
};
PANEL(TransportSettingPanel)
} // namespace MapWindows
