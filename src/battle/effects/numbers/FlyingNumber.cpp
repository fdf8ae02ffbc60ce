/*
 * Moves one number along a line of stations, scaling and fading it on the way, and gives its
 * object back to the pool at the end. Way is the main routine: it turns eased time into a share of
 * the whole length and asks Stations for the point there. As a station is reached, SetOutFor
 * starts the changes of the next leg, which run beside the flight, and may hold the flight for a
 * pause. The row is read by reference across frames, so it has to outlive the flight.
 */
#include "battle/effects/numbers/FlyingNumber.h"

#include "assets/PoolManager.h"
#include "engine/controls/CanvasGroup.h"
#include "engine/scene/SceneObject.h"
#include "engine/time/Time.h"
#include "framework/Debuge.h"
#include "records/tables/Skills.h"
#include "ui/tween/Ease.h"

namespace
{
float ValueOf(const std::optional<PARAM_Data>& step, float otherwise) { return step ? step->param_1 : otherwise; }
Vector2 PointOf(const std::optional<PARAM_Data>& step)
{
    return step ? Vector2{step->param_1, step->param_2} : Vector2{};
}

/// Straight lines from station to station.
class Stations
{
public:
    Stations(Vector2 start, const std::vector<S32_OWN_PARAM_Data>& list) : points{start}, distances{0}
    {
        for (size_t i = 1; i < list.size(); ++i)
        {
            // Offsets count from the start, not from the station before: from (10, 0), the offsets
            // (0, 50) and (0, 80) lead to (10, 50) and (10, 80). A station without an offset stays
            // at the last point and adds no length.
            const Vector2 next = list[i].param_3 ? start + PointOf(list[i].param_3) : points.back();
            distances.push_back(distances.back() + (next - points.back()).Length());
            points.push_back(next);
        }
    }
    bool IsReached(size_t station, float share) const { return distances[station] <= share * distances.back(); }
    Vector2 At(float share) const
    {
        // Steps back from the first station still ahead. With distances 0, 30 and 100, a share of
        // 0.5 means 50 travelled, so the point lies 50 before the last station.
        for (size_t i = 1; i < points.size(); ++i)
            if (!IsReached(i, share))
                return points[i] - (points[i] - points[i - 1]).Normalized() * (distances[i] - share * distances.back());
        // Reached too when all stations coincide: 0 <= 0 counts as reached, so no leg without
        // length is normalized.
        return points.back();
    }

private:
    std::vector<Vector2> points;
    std::vector<float> distances; // from the start
};
} // namespace

Routine FlyingNumber::Way(const DB_FLY_DAMAGEProperty& row)
{
    const std::vector<S32_OWN_PARAM_Data>& list = row.paramList;
    const Stations way(Object().Position().Flat() + PointOf(list[0].param_2), list);
    const float duration = ValueOf(list[0].param_1, 0.5f);
    Object().SetPosition(way.At(0));
    SetScale(ValueOf(list[0].param_4, 1));
    // Hidden until the first station's wait is over.
    SetAlpha(0);
    if (list[0].param_6) co_await Seconds(list[0].param_6->param_1);
    SetAlpha(ValueOf(list[0].param_5, 1));

    size_t next = 1;
    for (float time = 0; time < duration; time += Time::DeltaSeconds())
    {
        const float share = Ease(static_cast<ZEaseMode>(row.N4_PLAY_MODEL), time / duration);
        Object().SetPosition(way.At(share));
        // At a share of 0 station 0 is already reached, so the changes toward station 1 begin. A
        // pause in here costs no flight time, as `time` grows only after NextFrame.
        for (; next < list.size() && way.IsReached(next - 1, share); ++next)
            co_await SetOutFor(list[next], duration / static_cast<float>(list.size()));
        co_await NextFrame();
    }
    // A change begun at a late station can outlast the flight, and would go on altering the object
    // after the pool has it back.
    Routines::StopAll(this);
    PoolManager::Instance().ReleasePool(&Object());
}

Routine FlyingNumber::SetOutFor(const S32_OWN_PARAM_Data& station, float seconds)
{
    // Started but not awaited, so scale and alpha go on changing during the pause below.
    if (station.param_4)
        StartRoutine(Change(Object().Scale().x, station.param_4->param_1, seconds, &FlyingNumber::SetScale));
    if (station.param_5)
        StartRoutine(
            Change(Object().Get<CanvasGroup>()->Alpha(), station.param_5->param_1, seconds, &FlyingNumber::SetAlpha));
    if (!station.param_6) co_return;
    Debuge::LogError("动画暂停");
    co_await Seconds(station.param_6->param_1);
    Debuge::Log("动画开始播放");
}

Routine FlyingNumber::Change(float from, float to, float seconds, void (FlyingNumber::*set)(float))
{
    // A frame seldom falls exactly on `seconds`, so the target is set once more after the loop.
    // With 0 seconds it is set at once.
    for (float time = 0; time < seconds; time += Time::DeltaSeconds())
    {
        (this->*set)(std::lerp(from, to, time / seconds));
        co_await NextFrame();
    }
    (this->*set)(to);
}

void FlyingNumber::SetScale(float scale) { Object().SetScale({scale, scale}); }
void FlyingNumber::SetAlpha(float alpha) { Object().Get<CanvasGroup>()->SetAlpha(alpha); }
