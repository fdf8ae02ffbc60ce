/*
 * Gathers objects on the map and hands them to Demolition for clearing. Taps arrive through OnTap
 * and rectangles through Update, and both use Choose, which tints an object and puts it on
 * mPointList until Confirm empties the list. The text and the OK button follow that list, so they
 * are refreshed after it has changed. Clear takes back the tint, the held camera and the grid
 * lines.
 */
#include "city/construction/Construction.h"
#include "city/construction/Demolition.h"
#include "city/farm/UnionBuildings.h"
#include "common/DialogManager.h"
#include "common/Texts.h"
#include "config/tables/BuildingTables.h"
#include "engine/controls/ZCToggle.h"
#include "framework/Debuge.h"
#include "framework/window/HotfixComponent.h"
#include "save/RoleManager.h"
#include "ui/controls/ZCommonBt.h"
#include "windows/city/MapGestures.h"

using ZCommonFunction::TranslationString;

/// The bar that shows while the player clears the map. He chooses objects by taps or with a rectangle, and confirms.
class EditorStatePanel final : public HotfixComponent
{
    Control<ZCText> F_DetText{this, "F_DetText"};
    Control<ZCToggle> F_Toggle{this, "F_Toggle", &EditorStatePanel::SwitchAreaMode};
    Control<ZCommonBt> F_ConfirmButton{this, "F_ConfirmButton", &EditorStatePanel::Confirm};
    Control<ZCommonBt> F_BackBtn{this, "F_BackBtn", &EditorStatePanel::Close};

    using Point = std::shared_ptr<GridPoint>;

    bool AddResEvent() override
    {
        On("EditoStateEvent", &EditorStatePanel::OnTap);
        return true;
    }
    bool AddAction() override
    {
        Construction::ShowHarvestIcons(false);
        Construction::ShowGridLines(true);
        SetValue(nullptr);
        EachFrame(&EditorStatePanel::Update);
        return true;
    }
    void Clear() override
    {
        // Goes by tinted and not by mPointList, which lacks the belongings and may have been
        // emptied by Confirm. The shared pointers keep the points valid even if they have left the
        // map.
        for (const Point& point : tinted) Demolition::Tint(*point, false);
        // Needed when the panel closes in area mode.
        Construction::HoldCamera(false);
        Construction::ShowHarvestIcons(true);
        Construction::ShowGridLines(false);
        RoleManager::Instance().SetGamePattern(GamePattern::CityPattern);
    }

    void SwitchAreaMode(bool isOn)
    {
        Construction::HoldCamera(isOn);
        area.Cancel();
    }
    void Update()
    {
        if (!F_Toggle->IsOn()) return;
        const Demolition::Points selected = Demolition::SelectOn(area.Step());
        // Step yields cells only when he lets go. Without a selection the text and the button stay
        // as they are.
        if (selected.empty()) return;
        for (const Point& point : selected) Choose(point);
        Show("按确定删除所有选中的物体");
    }

    /// A second tap removes at once, and so does the first in area mode.
    void OnTap(const Args& args)
    {
        const Point point = args.Get(0, Point{});
        if (!point) return;
        // Rights come first, because a river is cleared right below without waiting for OK.
        if (!UnionBuildings::IsDeleteUnionBuildins(*point)) return void(DialogManager::ShowTips("权限不足"));
        if (Demolition::IsRiver(*point)) return Demolition::ClearRiver(*point);
        // The first tap erases 0 entries and goes on to Choose, the second erases 1 and goes on to
        // ConfirmClear. Taking the point off the list here keeps Confirm from clearing it again.
        const bool wasChosen = std::erase(mPointList, point) > 0;
        if (wasChosen || F_Toggle->IsOn())
            Demolition::ConfirmClear(*point);
        else
            Choose(point);
        SetValue(wasChosen ? nullptr : point.get());
    }
    void Choose(const Point& point)
    {
        // A rectangle may cover what is already chosen. Listed twice, it would be cleared twice.
        if (std::ranges::count(mPointList, point)) return;
        Debuge::LogError("删除");
        mPointList.push_back(point);
        // Belongings are tinted along with the object but not listed, so ConfirmClear gets the
        // object alone.
        for (const Point& part : Demolition::WithBelongings(point))
        {
            Demolition::Tint(*part, true);
            tinted.push_back(part);
        }
    }
    void Confirm()
    {
        // The list is emptied before the loop starts, so whatever ConfirmClear sets off finds no
        // stale choice in it, and SetValue then hides the button.
        for (const Point& point : std::exchange(mPointList, {})) Demolition::ConfirmClear(*point);
        SetValue(nullptr);
    }

    void SetValue(const GridPoint* point)
    {
        // No point, or one without a row in the table, gives the general text 178.
        const buildingProperty* row = point ? buildingAsset::Instance().Find(point->buidlId) : nullptr;
        Show(row ? TranslationString("179") + ": " + TranslationString(row->name) +
                       TranslationString("（再点一次就拆除）")
                 : "178");
    }
    void Show(const std::string& status)
    {
        F_DetText->SetText(TranslationString(status));
        F_ConfirmButton.SetActive(!mPointList.empty());
    }
    void Close() { CloseMySelf(); }

    Demolition::Points mPointList; // chosen, and waiting for the button
    Demolition::Points tinted;
    AreaDrag area;
};
PANEL(EditorStatePanel)
