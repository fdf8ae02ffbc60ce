/*
 * Shows the field as a small map and turns a tap on it into a move order. SetInfo works out how
 * large a cell is on the map; Put uses that to get from cells to map points, and Order to get
 * back. UpdateMapUintIcon chooses the units that have a dot, and UpdateIcon moves those dots.
 * SetInfo has to come first, or cells are placed with a size of 1.
 */
#include "windows/battle/screen/BattleMiniMap.h"

#include "battle/effects/EffectManage.h"
#include "battle/maps/BattleMapManage.h"
#include "battle/scene/Users.h"
#include "config/tables/MapTables.h"
#include "engine/drawing/Camera.h"
#include "framework/Debuge.h"
#include "ui/Layouts.h"

namespace BattleScreen
{
namespace
{
void Anchor(SceneObject& marker, Vector2 point)
{
    RectTransform rect = marker.Rect() ? *marker.Rect() : RectTransform{};
    rect.SetAnchoredPosition(point);
    marker.SetRect(rect);
}
} // namespace

void BattleMiniMap::SetInfo()
{
    SwitchSprite(*F_Map, "Texture/Mmap/" + Map_DataAsset::Instance().GetProperty(Battle().ProId).icon);
    InitSMap();
    ZCommonFunction::AddMapClickEvent(F_Map.Object(), this,
                                      [this](SceneObject&, PointerEvent& tap) { Order(tap.position); });
}

void BattleMiniMap::InitSMap()
{
    constexpr float side = 136;
    const BattleGrid& grid = BattleMapManage::Instance().grid;
    Debuge::LogError(fmt::format("Width{} Height={}", grid.Width, grid.Height));
    // A grid 68 cells wide gives 136 / 68 = 2 for each cell. The lower bound of 1 prevents a
    // division by zero when the grid has no size.
    deltaX = side / static_cast<float>(std::max(grid.Width, 1));
    deltaY = side / static_cast<float>(std::max(grid.Height, 1));
}

void BattleMiniMap::Put(SceneObject& marker, Vector2 cell) const
{
    // The sign of y flips between cells and map points. At 2 per cell, cell (10, 5) lands on (20,
    // -10), and Order divides by the same factors to get (10, 5) again.
    Anchor(marker, {deltaX * cell.x, -deltaY * cell.y});
}

void BattleMiniMap::UpdateIcon()
{
    for (int32_t index = 0; index < F_UnitIcon->Count(); ++index)
        Put(F_UnitIcon->GetValue(index)->Object(), IconDataList[index]->cell.Flat());
    if (const Camera* camera = Camera::Main())
        Put(*F_CamPosImage, MapManage::WorldToCell(camera->Object().WorldPosition().Flat()));
}

void BattleMiniMap::UpdateMapUintIcon()
{
    IconDataList.clear();
    for (const auto& [id, user] : Users::Instance().players)
        if (!user->IsStateDead()) IconDataList.push_back(user);
    // Comes after the list is filled, since ShowIcon reads it by index and UpdateIcon pairs dots
    // and units the same way. A unit that dies later keeps its dot until the next call.
    F_UnitIcon->Refurbish(static_cast<int32_t>(IconDataList.size()));
}

void BattleMiniMap::ShowIcon(int32_t index, ZCImage& icon)
{
    const User& user = *IconDataList[index];
    // The player's own units are tested first, so they keep their picture even in camp B.
    SwitchSprite(icon, user.uid == Users::UID()      ? "UI2/Com/216_wanjia"
                       : user.camp == EBattleCamp::B ? "UI2/Com/red_monster"
                                                     : "UI2/Com/53_ziji");
    Put(icon.Object(), user.cell.Flat());
}

ZCImage& BattleMiniMap::AddFlag(Vector2 cell)
{
    SceneObject& flag = F_BFlag.Object().Clone(&*F_TopPoint);
    flag.SetActive(true);
    Put(flag, cell);
    return *flag.Get<ZCImage>();
}

void BattleMiniMap::Order(Vector2 pixel)
{
    if (!Orders().IsHaveSeclet()) return;
    const Vector2 point = ZCommonFunction::ScreenPointToLocalPointInRectangle(*F_TopPoint, pixel);
    Orders().Move({point.x / deltaX, point.y / -deltaY}, true);
    MarkOrder(point);
}

void BattleMiniMap::MarkOrder(Vector2 point)
{
    constexpr int32_t ripple = 22015, passes = 3;
    // Lets go of the mark of the previous tap before a new one is played, so moveFObj holds one at
    // a time.
    moveFObj.Release();
    FrameAnimatorModes* mark = EffectManage::PlayEffect(ripple, &*F_TopPoint, passes, TypePlayModel::UI);
    if (!mark) return;
    moveFObj = &mark->Object();
    mark->UseFrameSpeed(0.05f);
    moveFObj.ReleaseAtEnd();
    Anchor(mark->Object(), {point.x - 5, point.y + 7});
    mark->Object().SetScale({0.2f, 0.2f});
}
} // namespace BattleScreen
