#pragma once

#include "common/Requests.h"
#include "common/Texts.h"
#include "engine/scene/FieldText.h"
#include "heroes/HeroRules.h"
#include "protocol/C2F_HeroAddAttCount.h"
#include "ui/blocks/PanelPage.h"
#include "windows/heroes/Asking.h"
#include <fmt/format.h>

/// Spends a hero's or a beast's free points on its four attributes. `:UIPanel/Heroes/Points`
class PointsPage final : public PanelPage
{
public:
    struct Attribute
    {
        const char *name, *hint;
    };

    /// `whose` is the request's state: 1 for a beast. What was chosen for somebody else is forgotten.
    template <class Who>
    void Show(const Who& who, int32_t whose, const std::array<Attribute, 4>& named)
    {
        if (std::exchange(heroId, who.id) != who.id) chosen = {};
        state = whose, attributes = named;
        unspent = HeroRules::UnspentPoints(who);
        parts = {{{who.baseStrength, who.addStrength, who.othStrength},
                  {who.baseCommand, who.addCommand, who.othCommand},
                  {who.baseCorporeity, who.addCorporeity, who.othCorporeity},
                  {who.baseIntelligence, who.addIntelligence, who.othIntelligence}}};
        WriteAttInfo();
    }

private:
    struct Line final : Row
    {
        Control<ZCText> S_Name{this, "S_Name"}, S_Text{this, "S_Text"};
        Control<ZCommonBt> S_HintButton{this, "S_HintButton"};
        Control<ZCommonBt> S_Button{this, "S_Button", &PointsPage::AddOne};
        Control<ZCInputField> S_InputField{this, "S_InputField", &PointsPage::Type};
    };
    List<Line> F_Attribute{this, "F_Attribute", &PointsPage::ShowLine};
    Control<ZCText> F_Free{this, "F_Free"};
    Control<ZCommonBt> F_Clear{this, "F_Clear", &PointsPage::Forget};
    Control<ZCommonBt> F_Submit{this, "F_Submit", &PointsPage::Submit};

    int32_t Free() const { return unspent - chosen[0] - chosen[1] - chosen[2] - chosen[3]; }

    void WriteAttInfo()
    {
        F_Free->SetText(ZCommonFunction::TranslationString("剩余点数：{0}", {Free()}));
        F_Clear.SetActive(unspent > 0);
        F_Submit.SetActive(unspent > 0);
        F_Attribute->Refurbish(4);
    }
    void ShowLine(int32_t index, Line& line)
    {
        const auto at = static_cast<size_t>(index);
        const auto [base, added, other] = parts[at];
        line.S_Name->SetKey(attributes[at].name);
        line.S_Text->SetText(fmt::format("{}({}+{}+{})", base + added + other, base, added, other));
        line.S_Button.SetActive(unspent > 0);
        line.S_InputField.SetActive(unspent > 0);
        line.S_InputField->SetText(std::to_string(chosen[at]));
        TellOnHover(*line.S_HintButton, this, attributes[at].hint);
    }

    void Choose(int32_t index, int32_t wanted)
    {
        int32_t& points = chosen.at(static_cast<size_t>(index));
        points = std::max(0, std::min(wanted, Free() + points));
        WriteAttInfo();
    }
    void AddOne(int32_t index) { Choose(index, chosen.at(static_cast<size_t>(index)) + 1); }
    void Type(int32_t index, const std::string& text) { Choose(index, ReadText(text, 0)); }
    void Forget()
    {
        chosen = {};
        WriteAttInfo();
    }
    void Submit()
    {
        if (Free() == unspent) return;
        ZCommonFunction::Send(C2F_HeroAddAttCount{.heroId = heroId,
                                                  .addStrength = chosen[0],
                                                  .addCommand = chosen[1],
                                                  .addCorporeity = chosen[2],
                                                  .addIntelligence = chosen[3],
                                                  .state = state});
        Forget();
    }

    int64_t heroId = 0;
    int32_t state = 0, unspent = 0;
    std::array<int32_t, 4> chosen{};
    std::array<std::array<int32_t, 3>, 4> parts{};
    std::array<Attribute, 4> attributes{};
};
