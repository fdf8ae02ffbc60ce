#pragma once

#include "engine/scene/StateAnimator.h"
#include "protocol/F2C_InformPlayerAttData.h"
#include "ui/blocks/PanelPage.h"
#include "windows/duel/DuelFigure.h"

/// The two figures of a duel and the overlays: it acts out what the screen asks for.
class DuelStage final : public PanelPage
{
public:
    /// The heroes by their rows in the tavern's table.
    void LoadHero(int32_t ownProId, int32_t otherProId);
    DuelFigure& Figure(bool isOwn) const { return isOwn ? *OwnerAnimator : *EnemyAnimator; }

    /// Idle, ready, and the walk towards each other, while the seconds to the start run out.
    Routine Approach(std::function<int64_t()> left);
    /// They stand where they fight.
    void TakePlaces();
    /// Calls `landed` at the moment of the impact.
    Routine Attack(F2C_InformPlayerAttData blow, bool isOwn, std::function<void()> landed);
    void HideCritical() { F_CritiGameObject.SetActive(false); }
    Routine Triumph(bool isOwn);

private:
    Routine GetReady(DuelFigure& figure);
    Routine WindUp(bool isOwn);

    PageOf<DuelFigure> F_wowujang{this, "F_wowujang"}, F_wowujangni{this, "F_wowujangni"};
    PageOf<DuelFigure> F_diwujang{this, "F_diwujang"}, F_diwujangni{this, "F_diwujangni"};
    Control<SceneObject> F_ShiQiGameObject{this, "F_ShiQiGameObject"}, F_CritiGameObject{this, "F_CritiGameObject"};
    Control<StateAnimator> F_ShiQiAnim{this, "F_ShiQiAnim"}, F_CiritiAnim{this, "F_CiritiAnim"};

    DuelFigure *OwnerAnimator = nullptr, *EnemyAnimator = nullptr;
    bool isOwnWoman = false, isOtherWoman = false;
};
