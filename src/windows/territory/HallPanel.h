#pragma once

#include "engine/controls/ZCImage.h"
#include "engine/controls/ZCText.h"
#include "framework/window/HotfixComponent.h"
#include "protocol/Building.h"
#include "ui/blocks/Countdown.h"
#include "ui/controls/ZCommonBt.h"

/// A window of one of the territory's buildings, with its picture, level and upgrade at the left. Takes the building's
/// row. Its layout is a `:UIPanel/Halls/Window`.
class HallPanel : public HotfixComponent
{
protected:
    bool OnInit(const Args& args) override;
    bool AddResEvent() override;
    bool AddAction() override;
    /// An upgrade of any building has begun or ended, or a work was sped up.
    virtual void OnWorksChanged() { SetInfo(); }

    /// One of level 0 when the player hasn't got it yet.
    ZModel::Building Building() const;

    int32_t proId = 0;
    bool isUpgradeHeard = true; // its hammering

private:
    void SetInfo();
    void Upgrade();

    Control<ZCText> F_NameLvText{this, "F_NameLvText"};
    Control<ZCText> F_DescText{this, "F_DescText"};
    Control<ZCImage> F_Image{this, "F_Image"};
    Control<Countdown> F_BuildTime{this, "F_BuildTime"};
    Control<ZCommonBt> F_UpLvButton{this, "F_UpLvButton", &HallPanel::Upgrade};
};
