/*
 * Works out which footstep the player's character makes on a tile and plays it through MusicMsg.
 * GroundCell finds the map cell, and FootstepOn reads the ground from its back, middle and front
 * pictures and turns it into a row of the table of sounds. PlayStepSound and PlayStep share
 * currentSound, which holds the last step. MainPlayerStatusSound plays a step when the character
 * moves, and counts halts so that steps still being fetched are dropped once he stops.
 */
#include "battle/effects/sounds/Footsteps.h"

#include "battle/effects/sounds/MusicMsg.h"
#include "battle/scene/ZTInput.h"
#include "battle/units/player/MainUint.h"
#include "config/DataManager.h"
#include "framework/Debuge.h"
#include "records/TileMap.h"

#include <fmt/format.h>

namespace
{
// Each is the first of four rows for its ground, walking left. FootstepOn adds 0 to 3 to it, so
// another entry of the four would give wrong rows.
constexpr int ground = SoundList::WalkGroundL, stone = SoundList::WalkStoneL, lawn = SoundList::WalkLawnL,
              rough = SoundList::WalkRoughL, wood = SoundList::WalkWoodL, cave = SoundList::WalkCaveL,
              room = SoundList::WalkRoomL, water = SoundList::WalkWaterL;

/// The pictures of a tile set that sound alike, each range with both its ends.
struct Ground
{
    int sound;
    std::vector<std::pair<int, int>> pictures;
};
using Grounds = std::vector<Ground>;

// The first range that fits wins, so a catch-all range must come last in its list. Without a fit
// `otherwise` comes back, which lets calls be chained so that a later one overrules an earlier
// one.
int SoundOf(const Grounds& grounds, int picture, int otherwise)
{
    for (const Ground& one : grounds)
        for (const auto& [first, last] : one.pictures)
            if (picture >= first && picture <= last) return one.sound;
    return otherwise;
}

// clang-format off
const Grounds openAir = {
    {rough, {{251, 255}, {1006, 1010}, {1051, 1055}, {1061, 1065}, {1451, 1455}, {1651, 1655}}},
    {lawn, {{331, 350}, {451, 455}, {551, 555}, {751, 755}, {951, 955}, {1251, 1255}, {1401, 1425}, {1456, 1475},
            {1501, 1525}, {1551, 1575}}},
    {stone, {{606, 610}, {651, 655}, {661, 665}, {2001, 2050}, {2401, 2425}, {3026, 3050}, {4626, 4650}, {4676, 4679}}},
    {cave, {{1826, 1925}, {2151, 2175}, {3076, 3100}, {3326, 3350}, {3376, 3400}}},
    {wood, {{3231, 3232}, {3247, 3247}, {3278, 3278}, {3781, 3800}}},
    {room, {{2076, 2100}, {2126, 2150}}},
    {water, {{1801, 1825}}}};
// These four pictures lie in the run from 1376 to 1400 that sounds like a cave, so they must be
// looked up after it.
const Grounds planks = {{wood, {{1386, 1387}, {1392, 1393}}}};
const Grounds smallTiles = {{ground, {{1, 116}}}, {lawn, {{121, 125}}}};
const Grounds floors = {
    {room, {{3317, 3590}}},
    {stone, {{222, 290}, {584, 659}, {1184, 1207}, {7164, 7296}, {7405, 7415}}},
    {wood, {{3126, 3268}, {3758, 3949}, {6031, 7000}}}};

// By tile set, from 100 on.
const std::map<int, Grounds> laterSets = {
    {100, {{ground, {{20471, 21620}, {25001, 31725}}}}},
    {101, {{ground, {{1, 75}, {4476, 4795}}}}},
    {105, {{lawn, {{1, 1540}}}, {room, {{1541, 2369}}}, {water, {{0, INT32_MAX}}}}},
    {107, {{cave, {{1, 1216}}}, {water, {{0, INT32_MAX}}}}}};
const std::map<int, Grounds> laterSmallTiles = {
    {114, {{ground, {{3166, 21312}, {23776, 24651}}}}},
    {116, {{ground, {{2773, 5870}, {8888, 10231}}}}}};
// clang-format on

/// Every second run of 25 pictures from `first` on.
bool IsInEvenRun(int picture, int first, int last)
{
    // With `first` at 826, pictures 826 to 850 fit, 851 to 875 don't, and 876 to 900 do again.
    return picture >= first && picture <= last && (picture - first) / 25 % 2 == 0;
}

int PlayTessanStepSound(const CellInfo& cell)
{
    const int back = cell.BackImage & 0x1FFFF;
    // Such a cell sounds like plain ground, and its middle and front pictures are not looked at.
    if (back == 0 || back > 10001) return ground;
    int sound = SoundOf(openAir, back, ground);
    if (back >= 3826 && back <= 4435 && (back - 1) % 25 == 0) sound = wood;
    // The openAir ranges inside these two stretches lie in the odd runs and so keep their sound:
    // 1401 to 1425 is run 1 from 1376 and stays lawn.
    if (IsInEvenRun(back, 826, 1350)) sound = stone;
    if (IsInEvenRun(back, 1376, 1800)) sound = cave;
    sound = SoundOf(planks, back, sound);
    // Middle overrules back, then front overrules middle. A picture of 0 fits none of these ranges
    // and changes nothing.
    sound = SoundOf(smallTiles, cell.MiddleImage & 0x7FFF, sound);
    return SoundOf(floors, cell.FrontImage & 0x7FFF, sound);
}

int PlayOrvikStepSound(const CellInfo& cell)
{
    // From set 108 on water is the sound unless a table says otherwise; below that, a picture in
    // no range is silent. In set 105, picture 2000 gives room and 2370 falls through to water.
    int sound = cell.BackIndex >= 108 ? water : SoundList::None;
    if (laterSets.contains(cell.BackIndex))
        sound = SoundOf(laterSets.at(cell.BackIndex), cell.BackImage & 0x1FFFF, sound);
    if (!laterSmallTiles.contains(cell.MiddleIndex)) return sound;
    return SoundOf(laterSmallTiles.at(cell.MiddleIndex), cell.MiddleImage & 0x1FFFF, sound);
}

Unit* Character() { return ZTInput::FindInstance() ? ZTInput::Instance().mainUint() : nullptr; }

/// The ground's pictures are two cells wide and high. None outside the map.
const CellInfo* GroundCell(Vector2 tile, bool logsOutside)
{
    const MapReader* map = DataManager::Instance().mMap.get();
    if (!map) return nullptr;
    // Cutting the halves to whole numbers finds the even corner of the block: tile (7, 4) reads
    // cell (6, 4).
    const int x = static_cast<int>(tile.x / 2) * 2, y = static_cast<int>(tile.y / 2) * 2;
    if (x >= 0 && x < map->Width && y >= 0 && y < map->Height)
        return &map->MapCells[static_cast<size_t>(x)][static_cast<size_t>(y)];
    if (logsOutside) Debuge::LogError(fmt::format("{}==={}----{}==={}", x, y, map->Width, map->Height));
    return nullptr;
}

std::optional<int> CharactersStepOn(const CellInfo* cell)
{
    const Unit* character = Character();
    return cell && character ? FootstepOn(*cell, character->IsMoveAndRun, character->orientation) : std::nullopt;
}
} // namespace

std::optional<int> FootstepOn(const CellInfo& cell, bool isRunning, int orientation)
{
    // A set above 199 in any one layer makes the whole cell silent.
    if (cell.FrontIndex > 199 || cell.MiddleIndex > 199 || cell.BackIndex > 199) return std::nullopt;
    const bool isLaterSet = cell.BackIndex >= 100 && cell.BackIndex < 199;
    const int walk = isLaterSet ? PlayOrvikStepSound(cell) : PlayTessanStepSound(cell);
    if (walk == SoundList::None) return std::nullopt;
    // Running adds 2, an orientation up to 3 adds 1. Running on stone, row 5, with orientation 2
    // gives 5 + 2 + 1 = 8, which is RunStoneR.
    return walk + (isRunning ? 2 : 0) + (orientation <= 3 ? 1 : 0);
}

void MusicMsg::PlayStepSound(Vector2 tile)
{
    if (const auto step = CharactersStepOn(GroundCell(tile, true))) PlayMusic(currentSound = *step);
}

void MusicMsg::PlayStep(Vector2 tile)
{
    const CellInfo* cell = GroundCell(tile, false);
    const auto step = CharactersStepOn(cell);
    if (!step) return;
    // Without a cell there is no step, so the cell can't be null from here on.
    Debuge::LogError(fmt::format("{}=BackIndex", cell->BackIndex));
    // Turning round or starting to run changes the row too, so it also plays a sound on unchanged
    // ground.
    if (std::exchange(currentSound, *step) == *step) return;
    PlayMusic(*step);
    Debuge::LogWarning(
        fmt::format("！！----------地形发生改变----------！！MapCell[{0},{1}]      播放动作音效:{2}.wav-----{2}",
                    cell->x, cell->y, *step));
}

void MusicMsg::MainPlayerStatusSound(FSMState state)
{
    const Unit* character = Character();
    if (!character) return;
    if (state == FSM_WALK || state == FSM_RUN) PlayStepSound(character->Cell());
    if (state != FSM_IDLE && state != FSM_DEAD) return;
    // PlayMusic compares this count when a step's clip arrives. It has to go up at each halt, or
    // late steps would be heard after the sound is stopped below.
    ++halts;
    if (ZTAudio* audio = ZTAudio::FindInstance()) audio->StopOwnEffectAudio(character->Obj.Get());
    if (state == FSM_DEAD) PlaySkillSound("144", false);
}
