/*
 * Derives the season from the server's hour, and keeps one spell of weather as a start and an end
 * time in the saved season. Planning only sets these times; the clock step compares them with
 * `now`, turns `isBegin` on and off, and sends the messages. The camera effects are set apart from
 * that, by the flag they are given.
 */
#include "city/economy/Seasons.h"

#include "common/ServerTime.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/CameraEffects.h"
#include "engine/files/KeyValues.h"
#include "engine/scene/SceneObject.h"
#include "framework/PlayerManager.h"
#include "records/saves/CityLife.h"
#include "save/RoleManager.h"

namespace
{
void PlanSpell(int64_t start)
{
    auto& season = RoleManager::Instance().mDataSeason;
    season->weatherTime = start;
    season->weatherEndTime = start + 120;
    season.AddSaves();
}
} // namespace

SeasonEnum Seasons::GetSeasonEnum() { return static_cast<SeasonEnum>(ZCommonFunction::GetServerTime().tm_hour % 4); }

void Seasons::WeatherBeginTime()
{
    const DataSeason& season = *RoleManager::Instance().mDataSeason;
    const int64_t now = ZCommonFunction::GetNetworkTime();
    if (season.isBegin && season.weatherTime <= now && now < season.weatherEndTime)
        return PlayerManager::Send("WeatherVariations", {true});
    if (GetSeasonEnum() == SeasonEnum::Summer || GetSeasonEnum() == SeasonEnum::Autumn) return;
    const std::tm time = ZCommonFunction::GetServerTime();
    const int minute = time.tm_min % 10;
    // At 12:07:30 the spell starts 150 seconds on, at 12:10:00. At 12:01:20 it is dated back to
    // 12:00:00 and has 40 seconds left; later than two minutes after the mark, nothing would be
    // left of it.
    PlanSpell(now + 60 * ((minute < 2 ? 0 : 10) - minute) - time.tm_sec);
}

// The next clock step finds the start reached, in whatever season; a spell under way gets 120
// seconds from now.
void Seasons::Sacrifice() { PlanSpell(ZCommonFunction::GetNetworkTime()); }

void Seasons::UpdateSeason(int64_t now)
{
    auto& season = RoleManager::Instance().mDataSeason;
    if (now > season->hourEndTime)
    {
        const std::tm time = ZCommonFunction::GetServerTime();
        // At 12:07:30 this gives now + 3150, which is 13:00:00.
        season->hourEndTime = now + 3600 - 60 * time.tm_min - time.tm_sec;
        WeatherBeginTime();
        PlayerManager::Send("Midseason");
        season.AddSaves();
    }
    if (season->isBegin && now > season->weatherEndTime)
    {
        season->isBegin = false;
        WeatherBeginTime();
        PlayerManager::Send("WeatherVariations", {false});
        season.AddSaves();
    }
    else if (!season->isBegin && season->weatherTime <= now && now < season->weatherEndTime)
    {
        PlayerManager::Send("WeatherVariations", {true});
        // Sent only at a real start; WeatherBeginTime repeats just the first message.
        PlayerManager::Send("BeginWeatherVariations");
        season->isBegin = true;
        season.AddSaves();
    }
}

void Seasons::UpdateWeatherVariations(bool isBegin)
{
    CameraEffects* effects = Camera::Main() ? Camera::Main()->Object().Get<CameraEffects>() : nullptr;
    if (!effects) return;
    // Both end, because the season may have changed since the spell began.
    const bool isWarm = GetSeasonEnum() <= SeasonEnum::Summer;
    // Any setting other than "2" lets it rain, but only "1" lets it snow.
    effects->rain = isBegin && isWarm && KeyValues::Get("SettingRain") != "2";
    effects->snow = isBegin && !isWarm && KeyValues::Get("SettingSnow") == "1";
}
