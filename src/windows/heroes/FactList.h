#pragma once

#include "common/Texts.h"
#include "ui/blocks/PanelPage.h"
#include "windows/heroes/HeroWindows.h"

/// Lines of what something is called, how much it is, and what can be done about it. `:UIPanel/Heroes/Facts`
class FactList final : public PanelPage
{
public:
    struct Fact
    {
        std::string name; // its key
        std::string value;
        std::string deed{}; // the key of the button's text; empty: no button
        std::function<void()> action{};
        std::string hint{}, deedHint{}; // the keys of the line's and the button's tooltips
    };

    void Show(std::vector<Fact> next)
    {
        facts = std::move(next);
        F_Line->Refurbish(static_cast<int32_t>(facts.size()));
    }

private:
    struct Line final : Row
    {
        Control<ZCText> S_Name{this, "S_Name"}, S_Text1{this, "S_Text1"};
        Control<ZCommonBt> S_HintButton{this, "S_HintButton"};
        Control<ZCommonBt> S_Button{this, "S_Button", &FactList::Act};
    };
    List<Line> F_Line{this, "F_Line", &FactList::ShowLine};

    void ShowLine(int32_t index, Line& line)
    {
        const Fact& fact = facts[static_cast<size_t>(index)];
        line.S_Name->SetKey(fact.name);
        line.S_Text1->SetText(fact.value);
        line.S_Button.SetActive(!fact.deed.empty());
        line.S_Button->setName(ZCommonFunction::TranslationString(fact.deed));
        TellOnHover(*line.S_HintButton, this, fact.hint);
        TellOnHover(*line.S_Button, this, fact.deedHint);
    }
    void Act(int32_t index) { std::function(facts.at(static_cast<size_t>(index)).action)(); }

    std::vector<Fact> facts;
};
