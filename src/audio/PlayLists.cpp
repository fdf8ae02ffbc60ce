/*
 * Plays the city's background music and the sounds of nature and houses around it. Each of the
 * three has a routine that runs in rounds while IsInCity holds, and a handle that is stopped
 * before a new one starts, so a list doesn't run twice. The surroundings spread their sounds over
 * a round with After. Nature sounds are collected in sceneList and stopped when their round ends,
 * while house sounds depend on the flag isHaveHouse.
 */
#include "audio/ZTAudio.h"
#include "common/Collections.h"
#include "framework/PlayerManager.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "framework/timers/Timer_Logic.h"
#include "save/ZConfigManager.h"

namespace
{
// PlayTheMusic picks a list by `type` - 1, so another list here needs its upper bound raised too.
// The empty name in the first list is one draw in twelve and starts no new piece.
const std::vector<const char*> kMusicLists[] = {
    {"BG10-Pi_Pa_Village", "BG09-Guan_Zi_Festival", "BG05-Dance_of_the_Great_Wall", "BG04-Di_Zi_Feeling",
     "BG03-Happy_Qu_Di", "BG01-Lonely_Er_Hu", "", "BG02-Temple_of_Zhong", "VIC2-Village_of_the_Victors",
     "MENU1-San_Xuan", "BG06-Bo_Luo_Vo_La", "BG11-Sunset_Ceremony"},
    {"BG08-Buddha's_Dream", "BG07-Journey_of_the_Gu_Qin"},
    {"BAT4-Attack_of_the_Feng_Luo", "BAT3-War_of_the_Elephants", "BAT2-Xiao_Luo_Conflict",
     "BAT1-Battle_of_the_Tang_Gu"}};

// clang-format off
const std::vector<std::string> kNatureSounds = {
    "Bird_A", "cricket", "Frog2", "grassy", "plains_hawk", "windycicadas", "windbird", "Bird_B", "bird_G1", "crickets",
    "crickets2", "cat_farmland", "cat_farmland3", "cat_farmland2", "cat_farmland5", "cat_veg_trees4",
    "cat_desert_dirt2", "cat_desert_saltflats", "cat_desert_dirt", "garden", "Ruins_eerie", "seaside_birds2",
    "seagulls", "trading_quay", "beach", "terrain_water"};

// HouseList takes four names a round and NatureList five, so the lists mustn't get shorter than
// that.
const std::vector<std::string> kHouseSounds = {
    "common_housing", "common_housing1", "common_housing2", "common_housing3", "common_housing5", "common_housing6",
    "elite_housing", "elite_housing2", "elite_housing5b", "elite_housing6a", "farmhouse_A", "inspectors_tower",
    "monument_complex"};
// clang-format on

bool IsInCity() { return ZLoadSceneManager::Instance().IsInCity(); }
bool AreSurroundingsOn() { return ZConfigManager::Instance().mConfigInfo.mSceneMusic; }
// The upper bound is left out: (20, 24) gives 20 to 23.
float WholeSeconds(int32_t least, int32_t below) { return static_cast<float>(Random::Range(least, below)); }
} // namespace

void ZTAudio::After(float seconds, std::function<void()> call)
{
    if (seconds == 0) return call();
    Timer_Logic::SetTimer(Timer_Logic::Once(std::move(call)), seconds, this);
}

// ---- Music

void ZTAudio::PlayTheMusic(int32_t type)
{
    // Stopped before the conditions are tested, so a type outside 1 to 3, or music switched off,
    // ends the old list too.
    musicList.Stop();
    if (ZConfigManager::Instance().mConfigInfo.mBGMusic && type >= 1 && type <= 3)
        musicList = StartRoutine(MusicList(kMusicLists[type - 1]));
}

Routine ZTAudio::MusicList(std::vector<const char*> names)
{
    constexpr float early = 3; // seconds before a piece ends
    while (IsInCity())
    {
        const std::string name = names[Random::Range(0, static_cast<int32_t>(names.size()))];
        if (!name.empty()) PlayMusic("1/" + name);
        // After an empty name this is the clip from before, whose length is then waited once more.
        // Without a clip there is no length to wait for, and the list ends.
        if (!music->Clip()) co_return;
        // A piece of 90 seconds gives a wait of 87. One of 3 or less would give none, so at least
        // a second is kept between rounds.
        co_await RealSeconds(std::max(music->Clip()->Length() - early, 1.0f));
    }
}

void ZTAudio::IsActivateMusic(bool isOn)
{
    // Switching on sends an event and starts nothing here. Switching off needs both stops, as a
    // list left running would start another piece.
    if (isOn) return PlayerManager::Send("ActivateMusicEvent");
    StopMusic();
    musicList.Stop();
}

// ---- Nature and houses

void ZTAudio::IsActivateSceneMusic(bool isOn)
{
    if (isOn)
    {
        PlaySceneNaturalMusic();
        return PlayTheHouseSound();
    }
    for (AudioSource* source : sceneSounds) source->Stop();
    sceneList.clear(); // their players are free for other sounds
    natureList.Stop();
    houseList.Stop();
}

void ZTAudio::PlaySceneNaturalMusic()
{
    natureList.Stop();
    if (AreSurroundingsOn()) natureList = StartRoutine(NatureList());
}

Routine ZTAudio::NatureList()
{
    while (IsInCity())
    {
        const std::vector<std::string> names = ZCommonFunction::RandomSort(kNatureSounds);
        // The first sound starts at once, the next after 3 to 7 seconds, the last after 12 to 16.
        // All are thus due before the round ends at 20 to 23.
        for (int32_t i = 0; i < 5; ++i)
            After(i == 0 ? 0 : WholeSeconds(3 * i, 3 * i + 5),
                  [this, path = "2/" + names[i]]
                  {
                      if (AudioSource* source = PlaySceneMusic(path, true)) sceneList.push_back(source);
                  });
        co_await Seconds(WholeSeconds(20, 24));
        // The exchange empties the list first, so the next round collects its own players.
        for (AudioSource* source : std::exchange(sceneList, {})) source->Stop();
        co_await Seconds(WholeSeconds(1, 3));
    }
}

void ZTAudio::PlayHouseSound(bool isHave)
{
    // With an inactive source the flag isn't touched, because the exchange isn't reached. An
    // unchanged flag ends the call, so repeated calls don't restart the sounds.
    if (!sceneSource->IsActiveSelf() || std::exchange(isHaveHouse, isHave) == isHave) return;
    if (!isHave) return houseList.Stop();
    if (ZLoadSceneManager::Instance().isEnter) PlayTheHouseSound();
}

void ZTAudio::PlayTheHouseSound()
{
    houseList.Stop();
    if (isHaveHouse && AreSurroundingsOn()) houseList = StartRoutine(HouseList());
}

Routine ZTAudio::HouseList()
{
    while (IsInCity())
    {
        const std::vector<std::string> names = ZCommonFunction::RandomSort(kHouseSounds);
        // The first sound starts at once and the others within 3 seconds, well before the next
        // round at 6 or 7.
        for (int32_t i = 0; i < 4; ++i)
            After(i == 0 ? 0 : Random::Range(0.0f, 3.0f),
                  [this, path = "3/" + names[i]]
                  {
                      // Asked again when the timer fires, since stopping the list doesn't take
                      // back timers already set.
                      if (isHaveHouse) PlaySceneMusic(path, false);
                  });
        co_await Seconds(WholeSeconds(6, 8));
    }
}
