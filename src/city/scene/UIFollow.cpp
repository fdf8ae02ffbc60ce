/*
 * Keeps interface elements over scene objects. Init ties an element to its object, and
 * OnLateUpdate then either moves it to the object's current screen position or destroys it, once
 * the object is gone or inactive or IsNeeded says no. UISlider also ends itself when its countdown
 * is over.
 */
#include "city/scene/UIFollow.h"

#include "common/ServerTime.h"
#include "common/Sprites.h"
#include "config/tables/BuildingTables.h"
#include "config/tables/ItemTables.h"
#include "engine/controls/ZCImage.h"
#include "engine/controls/ZCText.h"
#include "engine/drawing/Camera.h"
#include "ui/Layouts.h"

COMPONENT(UISlider)
COMPONENT(UIHarvestIcon)

void UIFollow::Init(SceneObject& followed)
{
    // This has to be set before the first late update, or the empty handle makes the element
    // remove itself.
    mFollowObj = &followed;
    World2UI();
}

void UIFollow::Remove() { Object().Destroy(); }

void UIFollow::OnLateUpdate() { mFollowObj && mFollowObj->IsActive() && IsNeeded() ? World2UI() : Remove(); }

void UIFollow::World2UI()
{
    if (!Camera::Main()) return;
    const Vector2 pixel = Camera::Main()->WorldToScreen(mFollowObj->WorldPosition());
    Object().SetPosition({ZCommonFunction::ScreenPointToLocalPointInRectangle(*Object().Parent(), pixel), 0});
}

Routine UISlider::CountDown(int64_t start, int64_t end)
{
    for (int64_t left; (left = end - ZCommonFunction::GetNetworkTime()) >= 1; co_await Seconds(0.3f))
    {
        // With start 100, end 110 and 4 seconds left the bar is at 1 - 4 / 10 = 0.6. The lower
        // limit of 1 avoids a division by zero when both times are equal.
        const auto total = static_cast<float>(std::max<int64_t>(end - start, 1));
        Object().Find("F_Text")->Get<ZCText>()->SetText(ZCommonFunction::GetTimeString(left, 4));
        Object().Find("F_Slider")->Get<ZCImage>()->SetFillAmount(1 - static_cast<float>(left) / total);
    }
    Remove();
}

void UIHarvestIcon::ButtonEvent(std::shared_ptr<const Yield> yield)
{
    // IsNeeded reads this shared record at each late update, so a change of its state takes the
    // icon away.
    mInfo = std::move(yield);
    const buildingProperty* row = buildingAsset::Instance().Find(mInfo->buildId);
    const itemProperty* item = row && !row->yield_res.empty() ? itemAsset::Instance().Find(row->yield_res[0]) : nullptr;
    if (item)
        ZCommonFunction::SwitchSprite(*Object().Find("F_Icon")->Get<ZCImage>(),
                                      fmt::format("UI2/Item/{}/{}", item->type, item->icon));
}

bool UIHarvestIcon::IsNeeded() const
{
    constexpr int32_t ready = 1;
    return mInfo && mInfo->state == ready;
}
