#pragma once

#include "battle/campaigns/Campaigns.h"
#include "framework/events/MsgMesh.h"
#include "ui/blocks/ItemCell.h"
#include "ui/blocks/PanelPage.h"

/// The part of a window where the player picks who goes on an attack. It works on copies: the city's rolls change only
/// when the fallen are counted. `:UIPanel/Neighbours/Muster`
class Muster final : public PanelPage
{
public:
    /// With all who are in the city, but for the guards of its wall.
    void Begin();

    SiegeRecord::Lines carrySoldier;

private:
    List<ItemCell> F_SoldierImage{this, "F_SoldierImage", &Muster::ShowStaying, &Muster::Carry};
    List<ItemCell> F_GrooveImage{this, "F_GrooveImage", &Muster::ShowCarried, &Muster::SendHome};
    Control<SceneObject> F_Nobody{this, "F_Nobody"};

    void ShowStaying(int32_t index, ItemCell& cell);
    void ShowCarried(int32_t index, ItemCell& cell);
    void Carry(int32_t index);
    void SendHome(int32_t index);
    void Move(const Args& args);
    void Refresh();

    SiegeRecord::Lines cityHaveSoldiers;
    MsgMesh events{this};
};
