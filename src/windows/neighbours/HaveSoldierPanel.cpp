/*
 * Adds up the soldiers inside and outside the city into one count per kind, as the chosen tab
 * asks, and lists them. Holding a row opens a box with the kind's strength, while a plain press
 * asks how many to send home. Disbanding changes the rolls and then loads the list again. Rows
 * find their kind by index in kinds, which each load rebuilds.
 */
#include "battle/siege/Settlement.h"
#include "city/economy/SoldierRolls.h"
#include "common/Sprites.h"
#include "config/tables/UnitTables.h"
#include "records/saves/Army.h"
#include "save/RoleManager.h"
#include "ui/blocks/TabRow.h"
#include "windows/shops/Offers.h"

/// The city's soldiers by kind. Holding one shows its strength; those inside the city can be sent home.
class HaveSoldierPanel final : public HotfixComponent
{
    // The values are compared with the index of the chosen tab, so their order has to match that
    // of the tabs.
    enum Tab : int32_t
    {
        All,
        Inside,
        Outside
    };
    struct Kind final : Row
    {
        Control<ZCImage> S_Soldier{this, "S_Soldier"};
        Control<ZCText> S_NameText{this, "S_NameText"}, S_Text{this, "S_Text"};
        Control<ZCommonBt> S_SoldierButton{this, "S_SoldierButton", &HaveSoldierPanel::AskToDisband};
    };

    Control<TabRow> F_Tabs{this, "F_Tabs", &HaveSoldierPanel::LoadSoldierList};
    List<Kind> F_SoldierItem{this, "F_SoldierItem", &HaveSoldierPanel::ShowKind};
    Control<ZCText> F_HelpText{this, "F_HelpText"};
    Control<SceneObject> F_HintBg{this, "F_HintBg"};
    Control<ZCText> F_BuildName{this, "F_BuildName"}, F_InfoText{this, "F_InfoText"}, F_DesText{this, "F_DesText"};

    bool AddAction() override
    {
        LoadSoldierList();
        return true;
    }

    void LoadSoldierList()
    {
        // The map merges stacks of one kind and sorts by soldier id. With 30 of a kind inside and
        // 12 outside, All shows 42, Inside 30 and Outside 12.
        std::map<int32_t, int32_t> mSoldierDict;
        const auto add = [&](const auto& roll)
        {
            // Kinds without a row in the table are skipped, because ShowKind needs that row for
            // the icon and the name.
            for (const auto& stack : roll)
                if (horeAsset::Instance().Find(stack.soldierId)) mSoldierDict[stack.soldierId] += stack.numble;
        };
        const soldier_list_resp& rolls = *RoleManager::Instance().soldier_list_resp;
        // Each roll is left out only on the other one's tab, so All takes in both.
        if (F_Tabs->Index() != Outside) add(rolls.cityHaveSoldiers);
        if (F_Tabs->Index() != Inside) add(rolls.outCityHaveSoldiers);
        kinds.assign(mSoldierDict.begin(), mSoldierDict.end());
        F_SoldierItem->Refurbish(static_cast<int32_t>(kinds.size()));
        F_HelpText->SetText(Offers::Say(Help()));
    }
    const char* Help() const
    {
        // This tab has one text whether or not it lists anyone; on the other two the text depends
        // on whether the list is empty.
        if (F_Tabs->Index() == Outside)
            return "邻城来犯时由百姓迎战，城外的士兵只有城墙守军参战，其余的抵御其他城主的围攻（45级起）。";
        return kinds.empty() ? "城中军营招来的士兵会列在这里，他们守城、攻城。跟随英雄的士兵在“士兵”一栏。"
                             : "按住查看属性，点击遣散城内的士兵。";
    }
    void ShowKind(int32_t index, Kind& row)
    {
        const horeProperty& soldier = horeAsset::Instance().GetProperty(kinds[index].first);
        ZCommonFunction::SwitchSprite(*row.S_Soldier, fmt::format("UI2/Item/soldier/{}", soldier.icon));
        row.S_NameText->SetText(Offers::Say(soldier.name));
        row.S_Text->SetText(std::to_string(kinds[index].second));
        // The handler is kept beyond this call and holds references to the table's entry and to
        // the list row, so both must live as long as the button can be held.
        const auto held = [this, &soldier, &row](double, bool isHeld)
        {
            // The same handler hears of the release and hides the box then.
            F_HintBg.SetActive(isHeld);
            if (isHeld) LoadHint(soldier, row.Object().WorldPosition().x);
        };
        row.S_SoldierButton->SetPress(0.2f, false, this, held);
    }
    void LoadHint(const horeProperty& soldier, float x)
    {
        using Offers::Say;
        F_BuildName->SetText(Say(soldier.name));
        F_InfoText->SetText(fmt::format("{}{}\n{}{}\n{}{}\n{}{}\n", Say("185"), soldier.attack, Say("186"),
                                        soldier.defence, Say("187"), soldier.health, Say("188"), soldier.speed));
        F_DesText->SetText(Say(soldier.describe));
        // Only x is taken from the held row; the box keeps its height and depth and slides
        // sideways.
        Vector3 place = F_HintBg->WorldPosition();
        place.x = x;
        F_HintBg->SetWorldPosition(place);
    }

    void AskToDisband(int32_t index)
    {
        // A press that was long enough to open the box must not also ask about disbanding when it
        // ends.
        const bool hasRead = F_SoldierItem->GetValue(index)->S_SoldierButton.Object().Get<ZPressBt>()->IsSend();
        if (hasRead) return;
        const int32_t soldierId = kinds[index].first;
        // The limit is taken from the soldiers inside, whatever the tab shows: for a row of 42
        // with 30 inside, at most 30 can go.
        const int32_t inside = SoldierRolls::GetUserSoldier(soldierId, SoldierRolls::InCity);
        constexpr const char* onlyInside = "只有城内士兵才可遣散。";
        if (inside < 1) return Offers::Tip(onlyInside);
        BarTool::Ask(this, {.hint = Offers::Say("遣散"),
                            .dect = Offers::Say(onlyInside),
                            .maxnum = inside,
                            .mAction = [this, soldierId](int32_t count) { Disband(soldierId, count); }});
    }
    void Disband(int32_t soldierId, int32_t count)
    {
        constexpr int32_t perCampPlace = 20;
        SoldierRolls::Disband(soldierId, count);
        // The division drops the remainder: 47 soldiers sent home make two calls, 19 make none.
        for (int32_t place = 0; place < count / perCampPlace; ++place) Settlement::UpdateSoldierData(soldierId);
        // This has to follow the disbanding, since it reads the rolls anew.
        LoadSoldierList();
        Offers::Tip("遣散成功");
    }

    std::vector<std::pair<int32_t, int32_t>> kinds; // soldier id and count
};
PANEL(HaveSoldierPanel)
