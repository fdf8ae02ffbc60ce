#pragma once

#include "windows/battle/screen/Blocks.h"

struct W2C_OccupyFlagData;
struct W2C_OwnBattlegroundInfo;

namespace BattleScreen
{
class BattleMiniMap;

/// What two teams fight for: the five flags on the field and their capture, and the box of the player's own figures.
/// In other battles it does nothing.
class Battleground final : public PanelPage
{
public:
    /// Once the battle is known.
    void SetMapData(BattleMiniMap& map);
    /// In each frame: the bar of a capture.
    void UpdateFlag();
    /// Once a second.
    void UpdateOwnReviveTime();
    void UpdateFlagData(const W2C_OccupyFlagData& news);
    int32_t FlagsOf(int32_t camp) const;
    void UpateBattleDamage(const W2C_OwnBattlegroundInfo& figures);
    /// Marks a unit's card with its team.
    static void LoadUnitCard(int64_t guid);

private:
    struct FlagData
    {
        Vector2Int cell;
        Handle<SceneObject> mainpanel; // on the field
        Handle<ZCImage> uiflag;        // on the small map
        int32_t camp = 0;
    };
    /// A capture under way.
    struct FlagBar
    {
        size_t flag;
        UserPtr unit;
        Vector3 currcell;
        double starttime; // real seconds
    };

    void LoadBattleDamage();
    void MapFlagCom(Vector2Int cell, BattleMiniMap& map);
    void TapFlag(size_t index);
    void ShowFigure(int32_t index, ZCText& text);
    void OpenTeams();
    void Fold() { ShowBody(false); }
    void Unfold() { ShowBody(true); }
    void ShowBody(bool isShown);

    Control<SceneObject> F_BattleRight{this, "F_BattleRight"}, F_FunBg1{this, "F_FunBg1"};
    Control<ZCommonBt> F_BtinfoButton{this, "F_BtinfoButton", &Battleground::OpenTeams};
    Control<ZCommonBt> F_FunWaiButton1{this, "F_FunWaiButton1", &Battleground::Fold};
    Control<ZCommonBt> F_FunLiButton1{this, "F_FunLiButton1", &Battleground::Unfold};
    Children<ZCText> F_BattleDataHint{this, "F_BattleDataHint", &Battleground::ShowFigure};

    std::vector<FlagData> FlagDataList;
    std::optional<FlagBar> mFlagBar;
    int32_t kills = 0, captures = 0, deaths = 0;
    int64_t ReviveTime = 0; // the server's seconds
};
} // namespace BattleScreen
