/*
 * Gives small tables as text to the readers of skills, flying numbers and footsteps, and compares
 * the parsed rows with what the text says. The tables are shared by the whole program, so a test
 * that replaces one with ResetTables ends with ResetTable. The sample's own tables are checked for
 * references that lead nowhere. No driver or scene is needed, as the parsing and the choice of a
 * footstep depend only on their input.
 */
#include "config/tables/SkillTables.h"
#include "battle/effects/numbers/ZTFlyword.h"
#include "battle/effects/sounds/Footsteps.h"
#include "config/tables/EffectTables.h"
#include "config/tables/ItemTables.h"
#include "config/tables/UnitTables.h"
#include "records/TileMap.h"
#include "tests/LogLines.h"
#include "tests/SampleTables.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::HasSubstr;

TEST(SkillTables, LevelsAndSoundsAreReadAndABadRowSpoilsOnlyItself)
{
    LogLines log;
    DB_MAGICDBAsset::ResetTables("skills\nid,S255_EFFECT,S255_MUSIC,S255_OFFSETX\n"
                                 "1,1-ic-17#200#3#0#+12#30|3-big-0#0#0-2#5#1,0#any#0|0#hers#2#1,1#2\n"
                                 "2,1-ic-0#7#0|2-ic-0#6#0-0#8,0#lost#0\n"
                                 "3,1-ic-0#9#0\n");
    const DB_MAGICDBAsset& skills = DB_MAGICDBAsset::Instance();
    // Level 2 has no entry of its own and takes that of level 1, the nearest below. Its numbers
    // 17#200#3#0#+12#30 become type 17, id 200, delay 3, x -12 and y 30: the sign of x is turned
    // round.
    const S255_EFFECT_Data& first = skills.GetSkillImage(1, 2)->S255_EFFECT.at(0);
    EXPECT_EQ(std::tie(first.type, first.id, first.delayframCount, first.x, first.y), std::tuple(17, 200, 3, -12, 30));
    EXPECT_THAT(first.xs, ElementsAre(1, 2));
    // Level 5 in the same way takes the entry of level 3. Level 0 lies below the first entry and
    // finds none.
    EXPECT_EQ(skills.GetSkillImage(1, 5)->icon, "big");
    EXPECT_EQ(skills.GetSkillImage(1, 5)->S255_EFFECT.size(), 1u) << "style 0 is none";
    EXPECT_FALSE(skills.GetSkillImage(1, 0));
    EXPECT_TRUE(skills.Find(1)->MusicDict.at(0).at(1).islocal);

    // In row 2 the last effect, 0#8, is too short. The effect before it is kept, the log names the
    // row, and row 3 is read as usual.
    EXPECT_EQ(skills.GetSkillImage(2, 2)->S255_EFFECT.at(0).id, 6) << "what came before the fault stays";
    EXPECT_THAT(log.Take(), HasSubstr("技能表=2"));
    EXPECT_TRUE(skills.GetSkillImage(3, 1));
    DB_MAGICDBAsset::ResetTable();
}

TEST(SkillTables, TheSampleNamesOnlySkillsAndEffectsThatItHas)
{
    LoadSampleTables();
    const DB_MAGICDBAsset& skills = DB_MAGICDBAsset::Instance();
    for (const DB_MAGICDBProperty& skill : skills.ProList)
    {
        // A filled column that parsed to nothing would be a silent loss, so the text and its
        // result must be empty together.
        EXPECT_EQ(skill.EFFECTDict.empty(), skill.S255_EFFECT.empty()) << skill.Only_id;
        for (const auto& [lv, level] : skill.EFFECTDict)
            for (const S255_EFFECT_Data& effect : level.S255_EFFECT)
                EXPECT_TRUE(DB_EFFECT_STYLEAsset::Instance().Find(effect.id)) << skill.Only_id;
    }
    // Books must teach a skill that exists, while other items may name none. For a soldier, 0
    // stands for no skill.
    for (const DB_ITEMDBProperty& item : DB_ITEMDBAsset::Instance().ProList)
        EXPECT_TRUE(!item.N4_LOOKS.starts_with("book_") || skills.Find(item.skill_id)) << item.Only_id;
    for (const DB_MONSTERDBProperty& soldier : DB_MONSTERDBAsset::Instance().ProList)
        EXPECT_TRUE(soldier.N1_SID == 0 || skills.Find(soldier.N1_SID)) << soldier.Only_id;
}

TEST(SkillTables, StripsAreCutAndStepsGroupedAsTheirRowsSay)
{
    DB_FLY_DAMAGEAsset::ResetTables("numbers\nid,N1_COUNT,N4_WIDTH,S32_PREFIX,S32_OWN_PARAM\n"
                                    "1,12,20,,1#0.8|2#0#30|1#0|3#0#60|1#0|3#0#90|5#0\n"
                                    "2,0,20,1x,1#0.8\n");
    // An entry that begins with 1 opens a new station, and those after it belong to it. The third
    // is made of 1#0, 3#0#90 and 5#0, which is why it alone has a param_5.
    const auto& stations = DB_FLY_DAMAGEAsset::Instance().Find(1)->paramList;
    ASSERT_EQ(stations.size(), 3u);
    EXPECT_EQ(stations[2].param_3->param_2, 90);
    EXPECT_TRUE(stations[2].param_5 && !stations[1].param_5);
    EXPECT_TRUE(DB_FLY_DAMAGEAsset::Instance().Find(2)->paramList.empty());

    const Sprite strip("strip", std::make_shared<Texture>(250, 30));
    const FlyTextData& digits = ZTFlyword::Instance().SplitTexture(1, "digits", strip);
    // Two signs stand before the digits, so 0 begins at 2 * 20 = 40. The 9 begins at 220 and, as
    // the last of the strip, takes all that is left up to 250, 30 instead of 20.
    EXPECT_EQ(digits.spriteDict.at("0")->part, (Rectangle{40, 0, 20, 30}));
    EXPECT_EQ(digits.spriteDict.at("9")->part.width, 30);
    EXPECT_THAT(digits.UpdateText("-12"), ElementsAre("10", "-", "1", "2"));
    // The x comes from this row's prefix, 1x; the first row has none.
    EXPECT_THAT(ZTFlyword::Instance().SplitTexture(2, "word", strip).UpdateText("7"), ElementsAre("10", "x", "7"));
    DB_FLY_DAMAGEAsset::ResetTable();
}

TEST(Footsteps, FollowTheGroundThePaceAndTheDirection)
{
    using namespace SoundList;
    // The numbers that are put into a cell, and the sound expected from them; an empty one means
    // that the step is silent.
    struct Case
    {
        int set, back;
        int16_t middle, front;
        std::optional<int> heard;
    };
    const Case cases[] = {
        {50, 340, 0, 0, WalkLawnL},   {0, 830, 0, 0, WalkStoneL},   {0, 860, 0, 0, WalkGroundL},
        {0, 1392, 0, 0, WalkWoodL},   {0, 1390, 0, 0, WalkCaveL},   {0, 3851, 0, 0, WalkWoodL},
        {0, 1810, 123, 0, WalkLawnL}, {0, 340, 5, 3400, WalkRoomL}, {0, 0, 0, 3400, WalkGroundL},
        {199, 252, 0, 0, WalkRoughL}, {200, 340, 0, 0, {}},         {120, 1, 0, 0, WalkWaterL},
        {105, 1600, 0, 0, WalkRoomL}, {103, 7, 0, 0, {}},
    };
    // One cell serves all cases. The loop sets four of its fields and leaves MiddleIndex as it was
    // made, until the last check sets it.
    CellInfo cell;
    for (const Case& one : cases)
    {
        std::tie(cell.BackIndex, cell.BackImage, cell.MiddleImage, cell.FrontImage) =
            std::tie(one.set, one.back, one.middle, one.front);
        // Walking in direction 5 gives the left foot's sounds; the running step in direction 2
        // below gives a right one.
        EXPECT_EQ(FootstepOn(cell, false, 5), one.heard) << one.set << " " << one.back;
    }
    std::tie(cell.BackIndex, cell.MiddleIndex, cell.MiddleImage) = std::tuple(120, 114, 4000);
    EXPECT_EQ(FootstepOn(cell, true, 2), RunGroundR);
}
