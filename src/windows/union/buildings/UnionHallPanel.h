#pragma once

#include "protocol/UnionBuildData.h"
#include "windows/union/UnionWindows.h"

struct Union_BuildinsProperty;

namespace UnionWindows
{
/// The head that the windows of the union's buildings share: level, picture, and the button that begins an upgrade or
/// gives to one. Takes the building's type.
class UnionHallPanel : public HotfixComponent
{
protected:
    bool OnInit(const Args& args) override;
    bool AddResEvent() override;
    bool AddAction() override;

    /// Adds to the head what this kind of window has.
    virtual void ShowOwn(const ZModel::UnionBuildData& mBuilding, const Union_BuildinsProperty& mPro) = 0;
    /// An upgrade has begun or ended.
    virtual void AskAgain();
    void SetInfo();

    int32_t type = 0;

private:
    Control<ZCText> F_NameLvText{this, "F_NameLvText"}, F_DescText{this, "F_DescText"};
    Control<ZCText> F_NeedText{this, "F_NeedText"}, F_resText{this, "F_resText"};
    Control<ZCImage> F_Image{this, "F_Image"};
    Control<SceneObject> F_JiangXiangImage{this, "F_JiangXiangImage"};
    Control<ZCommonBt> F_UpLvButton{this, "F_UpLvButton", &UnionHallPanel::Upgrade};

    /// Of its present level, or so many above. None without a record or a row.
    const Union_BuildinsProperty* Level(int32_t above = 0) const;
    bool IsRising() const;
    void Upgrade();
    void ShowNeeds(bool isOver) const;
};
} // namespace UnionWindows
