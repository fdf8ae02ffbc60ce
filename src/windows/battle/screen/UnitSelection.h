#pragma once

#include "windows/battle/screen/Blocks.h"

namespace BattleScreen
{
/// The list of the units that are under orders, and the box of the one among them whose skills show.
class UnitSelection final : public PanelPage
{
public:
    /// Another unit is the selected one, or none is.
    Listeners<Unit*> selected{this};

    void LoadTroopsItem();
    /// 0 keeps the one that is selected, or picks one.
    void CheckSecletUnit(int64_t guid);
    /// A unit has come onto the field.
    void LoadUnitData(int64_t guid);
    void UpdateUnitInfo();
    void UpdateTroops();
    /// The toggle that makes all follow the hero belongs to the joystick.
    void ShowAllToggle(bool isShown);

private:
    struct TroopsData final : Row
    {
        Control<ZCImage> S_Image{this, "S_Image"}, S_HpImage{this, "S_HpImage"}, S_MpImage{this, "S_MpImage"};
        Control<SceneObject> S_MpBg{this, "S_MpBg"}, S_Chosen{this, "S_Chosen"};
        Control<ZCommonBt> S_Button{this, "S_Button", &UnitSelection::Choose};
    };

    void ShowTroop(int32_t index, TroopsData& row);
    void Choose(int32_t index);
    Routine LeaveBarsOfFallen();
    void LoadAllOwnUnit(bool isall);
    void SwitchBoxSelection();

    List<TroopsData> F_ToopsImage{this, "F_ToopsImage", &UnitSelection::ShowTroop};
    Control<SceneObject> F_SelectObj{this, "F_SelectObj"};
    Control<ZCText> F_SNameText{this, "F_SNameText"}, F_SHpText{this, "F_SHpText"}, F_SMpText{this, "F_SMpText"};
    Control<ZCImage> F_SelectlHeadImage{this, "F_SelectlHeadImage"};
    Control<ZCToggle> F_AllToggle{this, "F_AllToggle", &UnitSelection::LoadAllOwnUnit};
    Control<ZCommonBt> F_SelectUnitButton{this, "F_SelectUnitButton", &UnitSelection::SwitchBoxSelection};

    std::vector<Handle<Unit>> TroopsDataList;
};
} // namespace BattleScreen
