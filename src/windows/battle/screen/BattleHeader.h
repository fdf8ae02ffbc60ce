#pragma once

#include "records/tables/BaseAssetProperty.h"
#include "windows/battle/screen/Blocks.h"

namespace BattleScreen
{
/// The two sides and their strength, the time, and the banner in the middle of the screen.
class BattleHeader final : public PanelPage
{
public:
    /// The fight has started before the player's eyes.
    Listeners<> begun{this};

    void InitData();
    void ChangeData();
    /// In each frame: counts down to the start, starts the fight, and counts down to its end.
    void Countdown();
    /// In a battleground the first team always stands on the left.
    void ShowTeams(int32_t flags1, int32_t flags2, int32_t score1, int32_t score2);
    void ShowBanner(std::string text);
    void HideBanner() { F_Cen.SetActive(false); }

private:
    void ShowOpponent();
    void ShowMonsters(const std::string& name, const std::vector<Params>& troops);
    void ShowCounts(bool isSwapped);
    void ChangeUnitNum();

    Control<ZCImage> F_HeadImage1{this, "F_HeadImage1"}, F_HeadImage2{this, "F_HeadImage2"};
    Control<ZCText> F_OnwNameText{this, "F_OnwNameText"}, F_OthNameText{this, "F_OthNameText"};
    Control<ZCText> F_OnwNumText{this, "F_OnwNumText"}, F_OthNumText{this, "F_OthNumText"};
    Control<ZCImage> F_Slider{this, "F_Slider"};
    Control<ZCText> F_TimeText{this, "F_TimeText"};
    Control<SceneObject> F_Cen{this, "F_Cen"};
    Control<ZCText> F_StateText{this, "F_StateText"};

    bool hasStarted = false;
    double hideBannerAt = 0; // real seconds; 0: it stays
};
} // namespace BattleScreen
