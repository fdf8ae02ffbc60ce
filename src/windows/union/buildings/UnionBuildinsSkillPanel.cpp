/*
 * Shows the technologies of one union building in two lists, all of its group and those now
 * rising, and lets the player begin, fund and study them. Opening the window asks the server for
 * their state; the reply fills UnionTechnologys, and FillLists joins it with the static table into
 * rows and rising. Cells and buttons find their data by index in those two vectors, so vectors and
 * lists are always refilled together. Beginning or studying one changes no level here but asks the
 * server again.
 */
#include "config/tables/UnionTables.h"
#include "protocol/C2F_StudyUnionTechnology.h"
#include "protocol/C2F_UnionTechnologys.h"
#include "protocol/C2F_UnionTechnologyUpLv.h"
#include "protocol/UnionBuildData.h"
#include "protocol/UnionTechnologyData.h"
#include "records/tables/BuildingKinds.h"
#include "ui/controls/GreyItem.h"
#include "ui/hover/HoveringHintManager.h"
#include "windows/union/buildings/UnionHallPanel.h"

namespace UnionWindows
{
/// A building with technologies: the union raises them, and each member studies them up to that level.
class UnionBuildinsSkillPanel final : public UnionHallPanel
{
    struct Technology final : Row
    {
        Control<ZCText> S_Text1{this, "S_Text1"}, S_Text2{this, "S_Text2"}, S_Text3{this, "S_Text3"};
        Control<ZCImage> S_HeadImage{this, "S_HeadImage"};
        Control<SceneObject> S_JiangXiangImage{this, "S_JiangXiangImage"};
        Control<ZCommonBt> S_HeadButton{this, "S_HeadButton"};
        Control<ZCommonBt> S_ZaoButton{this, "S_ZaoButton", &UnionBuildinsSkillPanel::Study};
        Control<ZCommonBt> S_ZaoButton1{this, "S_ZaoButton1", &UnionBuildinsSkillPanel::RaiseOrFund};
        Control<ZCommonBt> S_ZaoButton2{this, "S_ZaoButton2", &UnionBuildinsSkillPanel::Describe};
    };
    struct Rising final : Row
    {
        Control<ZCText> S_Text1{this, "S_Text1"}, S_Text3{this, "S_Text3"};
        Control<ZCommonBt> S_Button{this, "S_Button", &UnionBuildinsSkillPanel::FundRising};
    };
    List<Technology> F_SoldierItem{this, "F_SoldierItem", &UnionBuildinsSkillPanel::ShowTechnology};
    List<Rising> F_DirllSoldierItem{this, "F_DirllSoldierItem", &UnionBuildinsSkillPanel::ShowRising};

    /// Shared with the window of donations, which writes the progress into it.
    using State = std::shared_ptr<ZModel::UnionTechnologyData>;
    static const uniontechnologyAsset& Table() { return uniontechnologyAsset::Instance(); }

    bool AddResEvent() override
    {
        On("F2C_UnionData", &UnionBuildinsSkillPanel::AskForTechnologies);
        On(&UnionBuildinsSkillPanel::OnTechnologies);
        On("F2C_UnionTechnologyUpLv", &UnionBuildinsSkillPanel::OnBegun);
        On("F2C_StudyUnionTechnology", &UnionBuildinsSkillPanel::OnStudied);
        // The base adds the events of the head, which would otherwise stop following the
        // building's upgrade.
        return UnionHallPanel::AddResEvent();
    }
    bool AddAction() override
    {
        // The base's SetInfo reaches FillLists as well, which draws nothing until a first reply
        // has come.
        AskForTechnologies();
        return UnionHallPanel::AddAction();
    }
    void AskAgain() override
    {
        UnionHallPanel::AskAgain();
        // The window of donations raises the same event when a technology is done as for a
        // building, so both kinds of data are asked for.
        AskForTechnologies();
    }
    // Runs with each redraw of the head. That is how the event after a donation also refreshes the
    // progress in the lists.
    void ShowOwn(const ZModel::UnionBuildData&, const Union_BuildinsProperty&) override { FillLists(); }

    void AskForTechnologies() { ZCommonFunction::Send(C2F_UnionTechnologys{}); }
    void OnBegun()
    {
        Tip("成员捐够矿石就升级。");
        AskForTechnologies();
    }
    void OnStudied()
    {
        Tip("学习成功");
        AskForTechnologies();
    }
    void OnTechnologies(const F2C_UnionTechnologys& reply)
    {
        // Even a reply without technologies fills the optional, so that FillLists goes on and
        // shows them all as not begun.
        UnionTechnologys.emplace();
        // Each reply makes new records. A window of donations that is already open keeps the one
        // it was given.
        for (const auto& one : reply.datas)
            if (one.state == Group()) UnionTechnologys->push_back(std::make_shared<ZModel::UnionTechnologyData>(one));
        FillLists();
    }

    // The number is compared with state in the records and with type in the table; the two mean
    // the same group.
    int32_t Group() const { return type == UnionHallKind::Academy ? 2 : 1; }
    /// None for one that the union hasn't begun.
    State StateOf(const uniontechnologyProperty& row) const
    {
        // Needs UnionTechnologys to have a value. Callers that go by rows have it, because rows
        // are filled only after a reply.
        const auto found = std::ranges::find(*UnionTechnologys, row.stype, &ZModel::UnionTechnologyData::stype);
        return found == UnionTechnologys->end() ? nullptr : *found;
    }

    void FillLists()
    {
        if (!UnionTechnologys) return;
        rows.clear();
        for (const uniontechnologyProperty& row : Table().ProList)
        {
            // A technology has a row for each level. Only the first one found gets past this test,
            // so each technology is listed once.
            if (row.type != Group() || std::ranges::count(rows, row.stype, &uniontechnologyProperty::stype)) continue;
            const State tech = StateOf(row);
            // One that the union has at level 3 is shown by its row of level 3. One not begun, or
            // at a level without a row, keeps the first row found.
            const uniontechnologyProperty* reached = tech ? Table().GetLvPro(row.type, row.stype, tech->lv) : nullptr;
            // Points into the table itself, not at a copy, so it stays valid after this loop.
            rows.push_back(reached ? reached : &row);
        }
        // Copies the pointers and not the records, so both lists show the same progress.
        rising = *UnionTechnologys;
        std::erase_if(rising, [](const State& tech) { return tech->isLving != 1; });
        F_SoldierItem->Refurbish(static_cast<int32_t>(rows.size()));
        F_DirllSoldierItem->Refurbish(static_cast<int32_t>(rising.size()));
    }

    void ShowTechnology(int32_t index, Technology& cell)
    {
        const uniontechnologyProperty& techpro = *rows[index];
        const State tech = StateOf(techpro);
        const bool isRising = tech && tech->isLving == 1;
        ShowPicture(*cell.S_HeadImage, "UI2/Image/" + techpro.icon);
        cell.S_Text1->SetText(Say(techpro.name) + " Lv" + Number(techpro.lv));
        cell.S_Text2->SetText(Say("以学到{0}级", {tech ? tech->ownLv : 0}));
        // What is in force for him, not what the union has reached.
        const uniontechnologyProperty* studied = Table().GetLvPro(techpro.type, techpro.stype, tech ? tech->ownLv : 0);
        // Empty when the table has no row for his own level, which counts as 0 for a technology
        // not begun.
        cell.S_Text3->SetText(studied ? Say(studied->describe) : "");
        cell.S_JiangXiangImage.SetActive(isRising);
        // One button for two actions. RaiseOrFund makes the same choice again when it is pressed.
        cell.S_ZaoButton1->setName(Say(isRising ? "捐献" : "升级"));
        cell.S_ZaoButton.SetActive(tech != nullptr);
        // With no text, nothing is refused. At level 3 of the union's 3 he has to wait; at 2 of 3
        // he may study.
        ZCommonFunction::Refuse(cell.S_ZaoButton.Object(),
                                tech && tech->ownLv >= tech->lv ? "您已学到公会研究的等级，要等公会继续研究。" : "");

        HoveringHintManager& hints = HoveringHintManager::Instance();
        const uniontechnologyProperty* top = Table().GetLvPro(techpro.type, techpro.stype, techpro.maxlv);
        // Tells the gain at the highest level, whatever the union has reached. Without such a row
        // GainAt gives an empty text.
        MapWindows::SetHint(this, *cell.S_HeadButton, [top] { return GainAt(top); });
        // While the technology is rising the hint stays off, even with the pointer on the button.
        cell.S_ZaoButton1->onHovering.Set(this, [&hints, isRising, id = techpro.ID32()](bool isOver)
                                          { hints.OnHoveringUnionTechnology(isOver && !isRising, id); });
        cell.S_ZaoButton1->HoverAgain();
        // The button for studying is hidden without a record, so it needs no hint.
        if (!tech) return;
        // The captured pointer keeps the record alive after a new reply has replaced the list.
        cell.S_ZaoButton->onHovering.Set(this, [&hints, tech](bool isOver)
                                         { hints.OnHoveringUnionTechnologyStudy(isOver, *tech); });
        cell.S_ZaoButton->HoverAgain();
    }
    void ShowRising(int32_t index, Rising& cell)
    {
        const State& tech = rising[index];
        // At level 2 the progress is set against the amount in the row of level 3.
        const uniontechnologyProperty* next = Table().GetLvPro(tech->state, tech->stype, tech->lv + 1);
        cell.S_Text1->SetText(next ? Say("{0}升级中", {Say(next->name)}) : "");
        cell.S_Text3->SetText(next ? OutOf(tech->exp, next->exp) : "");
    }

    void Study(int32_t index)
    {
        // The same condition under which the button isn't refused. When he is level with the union
        // nothing is sent.
        if (const State tech = StateOf(*rows[index]); tech && tech->ownLv < tech->lv)
            ZCommonFunction::Send(C2F_StudyUnionTechnology{.type = tech->state, .sType = tech->stype});
    }
    void RaiseOrFund(int32_t index)
    {
        if (const State tech = StateOf(*rows[index]); tech && tech->isLving == 1) return Fund(tech);
        // Names the row on show, which is that of the present level and not of the one to come.
        ZCommonFunction::Send(C2F_UnionTechnologyUpLv{.proId = rows[index]->ID32()});
    }
    void FundRising(int32_t index) { Fund(rising[index]); }
    static void Fund(const State& tech)
    {
        // Without a next level there is no amount to collect, and the window of donations would
        // close at once.
        if (Table().GetLvPro(tech->state, tech->stype, tech->lv + 1))
            Open("UIPanel/QPH/UnionTechnologyAddResPanel", {tech});
    }
    /// What he gets once he has studied as far as the union is, or its first level.
    void Describe(int32_t index)
    {
        const uniontechnologyProperty& row = *rows[index];
        Explain(this, Say(row.name), GainAt(Table().GetLvPro(row.type, row.stype, std::max(row.lv, 1))));
    }
    static std::string GainAt(const uniontechnologyProperty* level)
    {
        return level ? Say("升至{0}级，{1}", {level->lv, Say(level->describe)}) : "";
    }

    std::optional<std::vector<State>> UnionTechnologys; // of this building; none before the reply
    std::vector<const uniontechnologyProperty*> rows;   // of each technology, that of the union's level
    // Those of UnionTechnologys with isLving 1. The index in FundRising counts here, not in rows.
    std::vector<State> rising;
};
PANEL(UnionBuildinsSkillPanel)
} // namespace UnionWindows
