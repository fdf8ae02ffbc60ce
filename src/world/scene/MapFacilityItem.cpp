/*
 * Puts the player's facilities into the scene and turns touches on them into actions. ShowAll
 * links each record with its item in both directions, and SetData draws the item from the record.
 * A Press and a quick Release make a Tap, which opens the facility's window or, while CityManage
 * holds a chosen transport, asks whether to send it here.
 */
#include "world/scene/MapFacilityItem.h"

#include "common/Questions.h"
#include "common/Requests.h"
#include "common/Texts.h"
#include "config/tables/BuildingTables.h"
#include "engine/drawing/LineRenderer.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/SceneObject.h"
#include "engine/time/Time.h"
#include "framework/Resources.h"
#include "framework/window/SceneManager.h"
#include "protocol/C2F_TransportItem.h"
#include "records/online/CityManage.h"
#include "world/scene/MapLabel.h"

COMPONENT(MapFacilityItem)

void MapFacilityItem::ShowAll()
{
    for (const auto& facility : CityManage::Instance().MapFacilityList)
    {
        // A record that has its view is passed over, so ShowAll can be called again after new
        // facilities have come.
        if (facility->go) continue;
        auto& item = *Resources::Template("Scene/Unit/Facility")->Clone(nullptr).Get<MapFacilityItem>();
        item.mFacility = facility;
        facility->go = &item;
        item.SetData();
    }
}

void MapFacilityItem::SetData()
{
    if (!mFacility) return;
    const Facility_DataProperty& row = Facility_DataAsset::Instance().GetProperty(mFacility->proid);
    // x and z lie on the ground, which is seen at a slant.
    const float down = static_cast<float>(mFacility->z) / 2;
    // With z = 6 and y = 1, down is 3 and it is drawn at height 4 and depth 3: y lifts the picture
    // without changing its depth.
    Object().SetPosition({static_cast<float>(mFacility->x), down + mFacility->y, down});
    Object().Get<SpriteRenderer>()->sprite = Sprite::find("Scene/Unit/" + row.model);
    MapLabel(Object()).SetText(ZCommonFunction::TranslationString(row.name) + " " + std::to_string(mFacility->soldier));
    const auto fill = [this](const char* bar, int32_t value, int32_t full)
    {
        // 150 of 200 fills 0.75 of the bar. A full value of 0 counts as 1, which avoids a division
        // by zero, and the clamp keeps the bar within its length.
        const float share = std::clamp(static_cast<float>(value) / static_cast<float>(std::max(full, 1)), 0.0f, 1.0f);
        Object().Find(bar)->Get<LineRenderer>()->SetPoints({{0, 0}, {share, 0}});
    };
    fill("F_HpSlider", mFacility->naiJiu, row.naijiu);
    fill("F_MHpSlider", mFacility->shiQi, 100);
}

void MapFacilityItem::SetTransport(int64_t source, bool on)
{
    // While choosing, the source shows one arrow and every other facility its counterpart; off
    // hides both.
    Object().Find("F_MovePosJiangTou")->SetActive(on && source == mFacility->id);
    Object().Find("F_MoveTargetJiangTou")->SetActive(on && source != mFacility->id);
}

void MapFacilityItem::Press(Vector2 pixel)
{
    pos = pixel;
    time = Time::RealSeconds();
}

void MapFacilityItem::Release(Vector2 pixel)
{
    if (Time::RealSeconds() - time <= 0.2 && (pixel - pos).Length() <= 0.1f) Tap();
}

void MapFacilityItem::Tap()
{
    using ZCommonFunction::TranslationString;
    CityManage& city = CityManage::Instance();
    if (!city.mTransportItem)
    {
        SceneManager::Instance().ShowWindos("UIPanel/QPH/CityOutFacilityPanel", WT_NoClose, {mFacility});
        return;
    }
    const auto send = [&city, target = mFacility->id]
    {
        // Looked at again, because the choice may have changed while the question stood open. A
        // facility can't be its own goal.
        if (city.mTransportItem && city.mTransportItem->id != target)
        {
            // Taking the load out of CityManage before sending means a second confirmation finds
            // nothing to send.
            const TransportItem load = *std::exchange(city.mTransportItem, std::nullopt);
            ZCommonFunction::Send(
                C2F_TransportItem{.num = load.food, .id = load.id, .targetId = target, .heroIdList = load.herolist});
        }
        // Runs whether or not something was sent, as it does when the question is closed.
        city.TransportMilitarySupply(0, false);
    };
    const std::string name = TranslationString(Facility_DataAsset::Instance().GetProperty(mFacility->proid).name);
    HintData::Ask(this, {.describe = TranslationString("确定要输送到此{0}吗？", {name}),
                         .mConfirm = send,
                         .mCloseAction = [&city](int32_t) { city.TransportMilitarySupply(0, false); }});
}
