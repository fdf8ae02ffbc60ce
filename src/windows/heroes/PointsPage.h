/*
 * Lets the player spread free points over four attributes and sends them in one request. Show
 * copies the figures of a hero or beast through Take, then adds names and hints and redraws.
 * Typing and the add button both go through Choose, which keeps the choice within the free points.
 * The choice stays local until Submit sends it or Clear drops it.
 */
#pragma once

#include "common/DialogManager.h"
#include "common/Requests.h"
#include "common/Texts.h"
#include "engine/scene/FieldText.h"
#include "heroes/HeroRules.h"
#include "protocol/C2F_HeroAddAttCount.h"
#include "ui/blocks/PanelPage.h"
#include "windows/heroes/HeroWindows.h"
#include <fmt/format.h>

/// Spends a hero's or a beast's free points on its four attributes. `:UIPanel/Heroes/Points`
class PointsPage final : public PanelPage
{
public:
    // Points that were chosen for somebody else are forgotten, or they would be spent here.
    void Show(const ZModel::HeroData& hero)
    {
        // Has to come first, as it replaces the whole attributes array and would wipe the names,
        // hints and formats set below.
        Take(hero, forHero);
        attributes[0].format = "{}({}+{} + {})";
        Name(0, "力量", "提高英雄的攻击速度和攻击力");
        Name(1, "统率", "提高英雄的带兵数");
        Name(2, "体质", "提高英雄的防御力和体力值");
        Name(3, "智力", "提高英雄的精力值和内政能力");
        WriteAttInfo();
    }
    void Show(const ZModel::WarBeastData& beast)
    {
        Take(beast, forBeast);
        attributes[0].format = "{}({}+{} +{})";
        Name(0, "狂野", "决定战兽攻击力与狂野型技能效果的主要属性。");
        Name(1, "狡诈", "决定战兽防御力与狡诈型技能效果的主要属性。");
        Name(2, "体魄", "决定战兽血量与体魄型技能效果的主要属性。");
        Name(3, "智慧", "决定战兽精力值与智意型技能效果的主要属性。");
        // Value, experience and hint, in the field order of Aptitude. The {0} in the hint is
        // filled with the experience in ShowLine.
        attributes[0].aptitude = {beast.strengthAptitude, beast.strengthAptitudeExp, "狂野经验值：{0}/130"};
        attributes[1].aptitude = {beast.commandAptitude, beast.commandAptitudeExp, "狡诈经验值：{0}/130"};
        attributes[2].aptitude = {beast.corporeityAptitude, beast.corporeityAptitudeExp, "体魄经验值：{0}/130"};
        attributes[3].aptitude = {beast.intelligenceAptitude, beast.intelligenceAptitudeExp, "智慧经验值：{0}/130"};
        WriteAttInfo();
    }

private:
    static constexpr int32_t forHero = 0, forBeast = 1; // the request's state

    struct Aptitude
    {
        int32_t value = 0, exp = 0;
        const char* hint = "";
    };
    struct Attribute
    {
        // The field order matters twice: Take fills the first three by position, and ShowLine
        // unpacks all seven in this order.
        int32_t base = 0, added = 0, other = 0;
        const char *name = "", *hint = "", *format = "{}({}+{}+{})";
        Aptitude aptitude{}; // of a beast
    };

    struct Line final : Row
    {
        Control<ZCText> S_Name{this, "S_Name"}, S_Text{this, "S_Text"}, S_Text1{this, "S_Text1"};
        Control<ZCommonBt> S_HintButton{this, "S_HintButton"}, S_ZHintButton{this, "S_ZHintButton"};
        Control<ZCommonBt> S_Button{this, "S_Button", &PointsPage::AddOne};
        Control<ZCInputField> S_InputField{this, "S_InputField", &PointsPage::Type};
    };
    List<Line> F_Attribute{this, "F_Attribute", &PointsPage::ShowLine};
    Control<ZCText> F_Free{this, "F_Free"};
    Control<ZCommonBt> F_Clear{this, "F_Clear", &PointsPage::Clear};
    Control<ZCommonBt> F_Submit{this, "F_Submit", &PointsPage::Submit};

    template <class Who>
    void Take(const Who& who, int32_t whose)
    {
        // exchange stores the new id and returns the old one. The same id keeps the choice, so a
        // refresh doesn't lose points the player is still spreading.
        if (std::exchange(heroId, who.id) != who.id) chosen = {};
        state = whose;
        unspent = HeroRules::UnspentPoints(who);
        attributes = {{{who.baseStrength, who.addStrength, who.othStrength},
                       {who.baseCommand, who.addCommand, who.othCommand},
                       {who.baseCorporeity, who.addCorporeity, who.othCorporeity},
                       {who.baseIntelligence, who.addIntelligence, who.othIntelligence}}};
    }
    void Name(size_t at, const char* name, const char* hint)
    {
        attributes[at].name = name;
        attributes[at].hint = hint;
    }
    // Points not yet given out: with 10 unspent and 3 and 2 chosen, 5 remain.
    int32_t Free() const { return unspent - chosen[0] - chosen[1] - chosen[2] - chosen[3]; }

    void WriteAttInfo()
    {
        F_Free->SetText(ZCommonFunction::TranslationString("剩余点数：{0}", {Free()}));
        // Goes by unspent and not by Free, or both buttons would vanish once the last point is
        // placed, just when they are needed.
        F_Clear.SetActive(unspent > 0);
        F_Submit.SetActive(unspent > 0);
        F_Attribute->Refurbish(4);
    }
    void ShowLine(int32_t index, Line& line)
    {
        const auto& [base, added, other, name, hint, format, aptitude] = attributes[static_cast<size_t>(index)];
        const bool isBeast = state == forBeast;
        line.S_Name->SetKey(name);
        // The sum comes first, then its parts: 10, 5 and 3 read 18(10+5+3). The format is picked
        // at run time, so each one must have four places.
        line.S_Text->SetText(fmt::format(fmt::runtime(format), base + added + other, base, added, other));
        TellOnHover(*line.S_HintButton, this, hint);
        line.S_ZHintButton.SetActive(isBeast);
        line.S_Text1->SetText(ZCommonFunction::TranslationString("资质 {0}", {aptitude.value}));
        TellOnHover(*line.S_ZHintButton, this, aptitude.hint, {aptitude.exp});
        // A beast keeps its button and field even without points, and AddOne then answers with a
        // tip.
        line.S_Button.SetActive(isBeast || unspent > 0);
        line.S_InputField.SetActive(isBeast || unspent > 0);
        line.S_InputField->SetText(std::to_string(chosen[static_cast<size_t>(index)]));
    }

    void Choose(int32_t index, int32_t wanted)
    {
        int32_t& points = chosen.at(static_cast<size_t>(index));
        // The most an attribute can hold is what is free plus what it already has. With 10
        // unspent, 3 and 4 chosen, asking 9 for the second gives min(9, 3 + 4) = 7. Negative input
        // becomes 0.
        points = std::max(0, std::min(wanted, Free() + points));
        WriteAttInfo();
    }
    void AddOne(int32_t index)
    {
        if (Free() < 1) return void(DialogManager::ShowTips("属性点不足。"));
        Choose(index, chosen.at(static_cast<size_t>(index)) + 1);
    }
    // Choose redraws the lines, so a number that was too high is replaced in the field by the one
    // allowed.
    void Type(int32_t index, const std::string& text) { Choose(index, ReadText(text, 0)); }
    void Clear() { HasChosen() ? Forget() : TellHow(); }
    // Works because the chosen points are never negative, so they can't cancel each other out.
    bool HasChosen() const { return Free() != unspent; }
    static void TellHow() { DialogManager::ShowTips("请先分配属性点。"); }
    void Forget()
    {
        chosen = {};
        WriteAttInfo();
    }
    void Submit()
    {
        if (!HasChosen()) return TellHow();
        ZCommonFunction::Send(C2F_HeroAddAttCount{.heroId = heroId,
                                                  .addStrength = chosen[0],
                                                  .addCommand = chosen[1],
                                                  .addCorporeity = chosen[2],
                                                  .addIntelligence = chosen[3],
                                                  .state = state});
        // Must follow the sending, which reads chosen. The unspent total stays as it is until the
        // next Show.
        Forget();
    }

    int64_t heroId = 0;
    int32_t state = 0, unspent = 0;
    std::array<int32_t, 4> chosen{};
    std::array<Attribute, 4> attributes{};
};
