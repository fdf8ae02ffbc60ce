/*
 * Declares a box that the panel drives from outside, with set-up first and then wave and damage
 * news as they arrive. Its buttons and rows are bound to private methods where the controls are
 * declared.
 */
#pragma once

#include "protocol/W2C_TranscriptCityDamage.h"
#include "windows/battle/screen/Blocks.h"

namespace BattleScreen
{
/// While a union holds out against waves of besiegers: the wave, and who has dealt the most damage.
class SiegeBox final : public PanelPage
{
public:
    void LoadCityDamage();
    void UpdateCityData(int32_t bocount);
    void UpdateCityDamage(const W2C_TranscriptCityDamage& news);

private:
    struct Rank final : Row
    {
        Control<ZCText> S_RText{this, "S_RText"}, S_NameText{this, "S_NameText"}, S_DamText{this, "S_DamText"};
    };

    void ShowRank(int32_t index, Rank& row);
    void OfferDoubleAward();
    void Fold() { ShowBody(false); }
    void Unfold() { ShowBody(true); }
    // Leaves just one of the body and the unfolding button active, so the box can always be opened
    // again.
    void ShowBody(bool isShown);

    Control<SceneObject> F_Right{this, "F_Right"}, F_FunBg{this, "F_FunBg"};
    Control<ZCText> F_BoText{this, "F_BoText"};
    Control<ZCommonBt> F_CAwarkButton{this, "F_CAwarkButton", &SiegeBox::OfferDoubleAward};
    Control<ZCommonBt> F_FunWaiButton{this, "F_FunWaiButton", &SiegeBox::Fold};
    Control<ZCommonBt> F_FunLiButton{this, "F_FunLiButton", &SiegeBox::Unfold};
    List<Rank> F_RandingItem{this, "F_RandingItem", &SiegeBox::ShowRank};

    // Sorted by falling damage. It must hold an entry for each row of the list.
    std::vector<ZModel::TranscriptCityDamage> ranking;
};
} // namespace BattleScreen
