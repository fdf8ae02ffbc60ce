/*
 * Takes the farm's camera to places that the player picks, and shows on a small map where it is.
 * Plots, typed cells and taps all end in LookAt, which wants world coordinates, so cells are
 * converted on the way. In the other direction, a coroutine watches the camera and updates the
 * marker and the two input fields. The list of his plots is a filtered copy of the territory data.
 */
#include "city/farm/UnionPlots.h"
#include "city/scene/TileObjMgr.h"
#include "city/view/CameraMoveController.h"
#include "common/map/IsometricUtil.h"
#include "common/map/MapCommonMethod.h"
#include "engine/controls/Canvas.h"
#include "engine/controls/ZCInputField.h"
#include "engine/input/Input.h"
#include "engine/Random.h"
#include "protocol/LangDatas.h"
#include "windows/main/Hud.h"
#include "windows/union/UnionWindows.h"

namespace UnionWindows
{
/// The block of the farm's screen that takes the camera to places: the small map, typed cells, the player's plots.
class UnionFarmMap final : public HotfixComponent
{
    struct OwnPlot final : Row
    {
        Control<ZCText> S_NameText{this, "S_NameText"};
        Control<ZCommonBt> S_PeiBingButton{this, "S_PeiBingButton", &UnionFarmMap::GoToOwn};
    };
    List<OwnPlot> F_RoleItem{this, "F_RoleItem", &UnionFarmMap::ShowPlot};
    Control<ZCommonBt> F_FreePlotButton{this, "F_FreePlotButton", &UnionFarmMap::GoToFree};
    Control<ZCommonBt> F_HallsButton{this, "F_HallsButton", &UnionFarmMap::GoToHalls};
    Control<ZCommonBt> F_BiangJieButton{this, "F_BiangJieButton", &UnionFarmMap::ToggleBorders};
    Control<ZCInputField> F_XInputField{this, "F_XInputField"}, F_YInputField{this, "F_YInputField"};
    Control<ZCommonBt> F_SmapsignBtn{this, "F_SmapsignBtn", &UnionFarmMap::GoToTyped};
    Control<ZCommonBt> F_MapButton{this, "F_MapButton", &UnionFarmMap::GoToTapped};
    Control<SceneObject> F_SmapObj{this, "F_SmapObj"}, F_NoPlots{this, "F_NoPlots"};

    // ShowCamera uses corner and scale to get from the world to the small map, and GoToTapped uses
    // them to get back, so a change affects both.
    static constexpr Vector2 corner{-200, -200}; // of the land, in the world
    static constexpr float scale = 0.3625f;      // of the small map

    bool AddResEvent() override
    {
        On("F2C_BuyUnionLand", &UnionFarmMap::LoadRoleItem);
        return true;
    }
    bool AddAction() override
    {
        // Each fold has two buttons with the same two lists swapped, so that one undoes the other.
        Hud::BindFolds(*mUiPlane, {{"F_SmapsignOpenButton", {"F_SmTaskingImage"}, {"F_SmapsignOpenButton"}},
                                   {"F_SmapsignCloseButton", {"F_SmapsignOpenButton"}, {"F_SmTaskingImage"}},
                                   {"F_RoleOpenButton", {"F_RoleObjImage"}, {"F_RoleOpenButton"}},
                                   {"F_RoleCloseButton", {"F_RoleOpenButton"}, {"F_RoleObjImage"}}});
        // Hands the plots already sold to the farm, if its UnionPlots exists.
        if (UnionPlots* plots = UnionPlots::FindInstance())
            for (const ZModel::LangDatas& plot : SoldPlots()) plots->Take(plot);
        LoadRoleItem();
        StartCoroutine(WorldLoadMapIcon());
        return true;
    }

    static const std::vector<ZModel::LangDatas>& SoldPlots()
    {
        return CityManage::Instance().mGetUnionTerritoryData.langDatasList;
    }
    static void LookAt(Vector2 world)
    {
        // Without a camera rig the call does nothing.
        if (CameraMoveController* rig = CameraMoveController::current()) rig->CameraToSelectPoint(world);
    }
    static void LookAtCell(int32_t x, int32_t y)
    {
        LookAt(MapCommonMethod::GameVectorToWrold({static_cast<float>(x), static_cast<float>(y)}));
    }

    // ---- Plots

    void LoadRoleItem()
    {
        ownPlots = SoldPlots();
        // The index of a row counts in this filtered copy, not in the territory data.
        std::erase_if(ownPlots, [](const ZModel::LangDatas& plot) { return plot.uid != Me().uid; });
        F_RoleItem->Refurbish(static_cast<int32_t>(ownPlots.size()));
        F_NoPlots.SetActive(ownPlots.empty());
    }
    void ShowPlot(int32_t index, OwnPlot& row)
    {
        row.S_NameText->SetText(Say("坐标 {0},{1}", {ownPlots[index].x, ownPlots[index].y}));
    }

    void GoToOwn(int32_t index) { LookAtCell(ownPlots[index].x, ownPlots[index].y); }
    void GoToFree()
    {
        std::vector<UnionPlots::Plot> free = UnionPlots::Instance().GetLangDataList();
        // Filters a copy of the list, so the farm's own keeps its sold plots. A uid of 0 marks one
        // without an owner.
        std::erase_if(free, [](const UnionPlots::Plot& plot) { return plot->uid != 0; });
        // Has to come before the random pick, since an empty list has no element to take.
        if (free.empty()) return Tip("没有空地皮了");
        LookAt(free[Random::Range(0, static_cast<int32_t>(free.size()))]->world);
    }
    void GoToHalls() { LookAt({-9.2f, -1}); }
    void ToggleBorders()
    {
        // The state is read from the scene itself, so no flag has to be kept in step.
        SceneObject& borders = TileObjMgr::Instance().LandObjsParent();
        borders.SetActive(!borders.IsActive());
    }

    // ---- The small map

    Routine WorldLoadMapIcon()
    {
        // The wait stands in the loop's step, so that continue also waits a second instead of
        // spinning. citylastPos starts empty, so the first position counts as a change.
        for (std::optional<Vector2> citylastPos;; co_await RealSeconds(1))
        {
            if (IsometricUtil::OrthographicSize() == 0) continue;
            const Vector2 camera = IsometricUtil::View().Centre();
            // The exchange stores the new position and returns the former one, so a camera at rest
            // causes no redraw.
            if (std::exchange(citylastPos, camera) != camera) ShowCamera(camera);
        }
    }
    void ShowCamera(Vector2 camera)
    {
        // A camera at 0,0 is 200 from the corner on each axis, and 200 * 0.3625 puts the marker's
        // middle at 72.5,72.5. With half its size taken off and added, it reaches from 65.5,67.5
        // to 79.5,77.5.
        const Vector2 place = (camera - corner) * scale, half{7, 5};
        F_SmapObj->SetRect({{}, {}, place - half, place + half});
        // Comes after the marker is placed, so that it goes on following the camera while the text
        // being typed is left alone.
        if (F_XInputField->HasFocus() || F_YInputField->HasFocus()) return;
        const Vector2 cell = MapCommonMethod::WorldToGamePosition(camera);
        F_XInputField->SetText(Number(static_cast<int64_t>(cell.x)));
        F_YInputField->SetText(Number(static_cast<int64_t>(cell.y)));
    }

    void GoToTapped()
    {
        const Vector2 tap = Canvas::ToLocal(F_MapButton.Object(), Input::PointerPosition());
        const Rectangle map = F_MapButton.Object().Area();
        // The reverse of ShowCamera: a tap 72.5 from the map's edge gives 72.5 / 0.3625 - 200,
        // which is 0 in the world.
        LookAt((tap - Vector2{map.x, map.y}) / scale + corner);
    }
    void GoToTyped()
    {
        // Text that holds no number counts as 0, and a number above the limit is lowered to it, so
        // the camera stays within the range of cells.
        const auto typed = [](const ZCInputField& field, int32_t most)
        { return std::clamp(NumberIn(field.Text()).value_or(0), 0, most); };
        LookAtCell(typed(*F_XInputField, 2 * UnionLand::rows), typed(*F_YInputField, 2 * UnionLand::columns));
    }

    std::vector<ZModel::LangDatas> ownPlots;
};
PANEL(UnionFarmMap)
} // namespace UnionWindows
