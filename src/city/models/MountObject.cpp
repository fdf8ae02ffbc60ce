/*
 * Runs the signs that hang over buildings and the countdown over wonders. An Init method picks
 * picture and action for one kind of yield and passes them to Show; a tap reaches OnClick, which
 * runs the action, and that sends the event with the captured record or ids. SetPosition fixes the
 * home of a sign, and OnLateUpdate then shifts it from there when panels of the main screen cover
 * it. Clear drops the action or stops the countdown.
 */
#include "city/models/MountObject.h"

#include "common/Colours.h"
#include "common/ServerTime.h"
#include "common/Sprites.h"
#include "config/tables/BuildingTables.h"
#include "config/tables/ItemTables.h"
#include "engine/controls/Canvas.h"
#include "engine/drawing/Camera.h"
#include "engine/time/Time.h"
#include "framework/PlayerManager.h"
#include "framework/window/SceneManager.h"
#include "framework/window/ZBasePlane.h"
#include "save/Holdings.h"

#include <algorithm>
#include <array>

COMPONENT(MountObject)
COMPONENT(BuildingTime)

namespace
{
/// Empty without a row.
std::string PictureOfItem(int32_t itemId)
{
    const itemProperty* item = itemAsset::Instance().Find(itemId);
    return item ? fmt::format("UI2/Item/{}/{}", item->type, item->icon) : "";
}

std::string PictureOfProduct(int32_t buildId)
{
    const buildingProperty* row = buildingAsset::Instance().Find(buildId);
    // Asks for a first yield before reading it, since front() of an empty list is undefined.
    return row && !row->yield_res.empty() ? PictureOfItem(row->yield_res.front()) : "";
}

bool AreNeedsMet(const DataHaveBuildingInfo::House& house)
{
    const buildingProperty* row = buildingAsset::Instance().Find(house.build_id);
    const auto* band = row ? house_needAsset::Instance().GetNeedHouse(row->child_type, house.people_count) : nullptr;
    // A house without a row or a band of needs counts as satisfied, so its sign isn't greyed.
    return !band ||
           std::ranges::all_of(band->need_res, [](const IdNum& need) { return Holdings::Free(need.id) >= need.num; });
}
} // namespace

void MountObject::SetPosition(const Vector3& place)
{
    home = {place.x, place.y, place.z - 10};
    Object().SetWorldPosition(home);
    // Lets the next OnLateUpdate look for cover at once instead of sitting out the pause.
    nextLook = 0;
}

/// While the view rests, a sign under a panel comes out beside it.
void MountObject::OnLateUpdate()
{
    const Camera* camera = Camera::Main();
    if (!camera) return;
    constexpr float overRoof = 0.85f;
    constexpr double pause = 0.5; // seconds
    const Vector2 pixel = camera->WorldToScreen(home + Vector3{0, overRoof});
    const double now = Time::RealSeconds();
    // Measured from home and not from the shifted sign, so a shift never counts as movement.
    const bool hasMoved = std::exchange(seenAt, pixel) != pixel;
    if (!hasMoved && now < nextLook) return;
    nextLook = now + pause;
    // A moving view puts the sign back at home and starts the pause anew. If it comes to rest at
    // 10.0, the search for a way out runs at 10.5 and then about twice a second.
    const Vector2 free = hasMoved ? pixel : pixel + WayOut(pixel);
    Object().SetWorldPosition(home + Vector3(camera->ScreenToWorld(free) - camera->ScreenToWorld(pixel)));
}

Vector2 MountObject::WayOut(Vector2 pixel)
{
    const ZBasePlane* screen = SceneManager::Instance().GetActiveWindos("UIPanel/QPH/MainUIPanel");
    // Climbs from the topmost object to its parents; only what belongs to the main screen counts
    // as cover. It reads screen, so it may be called only after the check for null below.
    const auto isCovered = [screen](Vector2 at)
    {
        const SceneObject* over = Canvas::TopAt(at);
        while (over && over != &screen->Object()) over = over->Parent();
        return over != nullptr;
    };
    const Rectangle view = Camera::Main()->Pixels();
    if (!screen || !view.Contains(pixel)) return {};
    // In a view 900 high the radius is 30 and a step 15.
    const float radius = view.height / 30; // of its disc
    const auto hasRoom = [&](Vector2 at)
    {
        // Tests the centre and four points of the rim.
        return std::ranges::none_of(std::array<Vector2, 5>{{{}, {radius, 0}, {-radius, 0}, {0, radius}, {0, -radius}}},
                                    [&](Vector2 rim) { return isCovered(at + rim); });
    };
    // Walks towards the middle of the view until there is room. Under full cover it ends at the
    // middle or less than a step beyond; a sign that is already there doesn't move.
    const Vector2 middle = view.Centre() - pixel, step = middle.Normalized() * (radius / 2);
    Vector2 way;
    while (!hasRoom(pixel + way) && way.Length() < middle.Length()) way += step;
    return way;
}

void MountObject::Show(const std::string& picture, std::function<void()> action)
{
    // Without a picture the earlier picture and action stay.
    if (picture.empty()) return;
    ZCommonFunction::SwitchSprite(*Icon, picture);
    // Takes off the grey of an earlier InitTaxes, which therefore has to tint after its call of
    // Show.
    Icon->colour = {};
    // The longer side becomes 40: a picture of 80 by 50 is scaled by 0.5 to 40 by 25.
    if (Icon->sprite) // whatever its size, it fills the sign
        Icon->Object().SetScale(Vector2{1, 1} * (40 / std::max(Icon->sprite->Size().x, Icon->sprite->Size().y)));
    mAction = std::move(action);
}

void MountObject::InitTaxes(const std::shared_ptr<Kinds::House>& house)
{
    constexpr int32_t gold = 10035;
    Show(PictureOfItem(gold),
         [=, this] { PlayerManager::Send("HarvestTaxesEvent", {house, Object().WorldPosition()}); });
    if (!AreNeedsMet(*house)) Icon->colour = ZCommonFunction::HexToColor("#878787");
}

void MountObject::InitCrops(int64_t id, int32_t buildId)
{
    Show(PictureOfProduct(buildId),
         [=, this] { PlayerManager::Send("HarvestCropsEvent", {id, buildId, Object().WorldPosition()}); });
}

void MountObject::InitProduct(const std::shared_ptr<Kinds::Building>& workshop)
{
    Show(PictureOfProduct(workshop->build_id),
         [=, this] { PlayerManager::Send("HarvestProductEvent", {workshop, Handle(&Object())}); });
}

void MountObject::InitSoldier(const std::shared_ptr<Kinds::Building>& camp)
{
    const buildingProperty* row = buildingAsset::Instance().Find(camp->build_id);
    if (row && !row->yield_res.empty())
        Show("UI2/Item/3/36",
             [=, this] { PlayerManager::Send("HarvestSoldierEvent", {row, Handle(&Object()), camp}); });
}

void MountObject::OnSceneEvent(std::string_view name, const Arg&)
{
    if (name == "OnClick") OnClick();
}

void MountObject::OnClick()
{
    // Shared by all signs, so a tap on one at 10.0 blocks the others until 10.25 too. The test
    // against lastTap lets taps through if the clock has started anew.
    static double lastTap = -1;
    const double now = Time::RealSeconds();
    if (now >= lastTap && now < lastTap + timeCd) return;
    lastTap = now;
    if (mAction) mAction();
}

void BuildingTime::SetTime(std::shared_ptr<const DataWonders::Wonders> wonder)
{
    // Ends the previous countdown first, or two would write to the same text.
    Timer.Stop();
    Timer = StartRoutine(CountDown(std::move(wonder)));
}

Routine BuildingTime::CountDown(std::shared_ptr<const DataWonders::Wonders> wonder)
{
    while (true)
    {
        // Worked out anew in each round, so a changed start or total shows within a tenth of a
        // second. With total 600, start 1000 and time 1590, 10 are left.
        const int64_t left = wonder->totalTime + wonder->startTime - ZCommonFunction::GetNetworkTime();
        Num->SetText(left < 1 ? "00:00:00" : ZCommonFunction::GetTimeString(left, 4));
        if (left < 1) co_return;
        co_await Seconds(0.1f);
    }
}
