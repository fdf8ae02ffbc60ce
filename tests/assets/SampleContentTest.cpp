/*
 * Tries the delivered rules and lists of pictures and sounds with paths that the game uses, and
 * listens to the sounds in numbers. Sample reads the two files of a kind into a ResourceRule, and
 * Find has to give the expected name for each path. Unknown paths have to lead to some file as
 * well. The last test decodes each listed sound and checks its loudness and its seam.
 */
#include "app/FileFormats.h"
#include "assets/ResourceRule.h"
#include "engine/scene/AudioSource.h"
#include "tests/Paths.h"

#include <fstream>
#include <gtest/gtest.h>
#include <set>
#include <sstream>

namespace
{
struct AskedFor
{
    const char* path;
    const char* name;
};

// A file that can't be opened gives an empty text and no error, so a wrong path shows only in the
// checks that follow.
std::string ReadText(const std::string& file)
{
    std::ostringstream text;
    text << std::ifstream(file).rdbuf();
    return text.str();
}

/// The rules and files that the game is delivered with.
ResourceRule Sample(const std::string& kind)
{
    // The kind names both the folder and the files: "pictures" leads to
    // content/pictures/pictures.rules and pictures.list.
    const std::string files = BUILD_DIR "/content/" + kind + "/" + kind;
    return {ReadText(files + ".rules"), ReadText(files + ".list")};
}
} // namespace

TEST(SampleContentTest, HasAPictureForEveryPath)
{
    const ResourceRule rule = Sample("pictures");

    for (const auto& [path, name] : {AskedFor{"UI2/Common/204_pvp_winFlag", "ui/victory"},
                                     {"UI2/Folder4/Common_atlas0_197", "frame/quality-6"},
                                     {"UI2/Folder17/Icon_GroupIcon_2", "ui/medal-2"},
                                     {"UI2/NewHead1/36_1", "head/20"},
                                     {"UI2/Com/icon_country26", "flag/country-26"},
                                     {"UI2/Com/line_leftup2", "cell/line-leftup2"},
                                     {"UI2/Item/3/silk", "good/silk"},
                                     {"UI2/Item/equip_1001_4", "item/sword-4"},
                                     {"UI2/Image/unit/archers", "unit/archers"},
                                     {"UI2/Image/20012", "unit/crossbowmen"},
                                     {"UI2/Ico/6/20", "building/mill"},
                                     {"ChagenTexture/6_3", "building/house-3"},
                                     {"UI2/Scene/Atlas1/2_43", "road/stone-5"},
                                     {"UI2/Scene/Atlas1/5_34", "wall/city-15"},
                                     {"UI2/Scene/Atlas3/20_25", "canal/25"},
                                     {"Texture/Tile/19", "world/33"}})
        EXPECT_EQ(rule.Find(path).name, name) << path;

    // Eight ids in a row have to get eight different pictures, even under a path that no rule
    // mentions, so that neighbours in a list don't look alike. An empty name would count as one of
    // the eight and is therefore ruled out separately.
    for (const char* path : {"UI2/Hero/", "UI2/Image/", "UI2/Item/", "UI2/Item/3/", "Never/Heard/Of"})
    {
        std::set<std::string> different;
        for (int id = 1000; id < 1008; ++id) different.insert(rule.Find(path + std::to_string(id)).name);
        EXPECT_EQ(different.size(), 8) << path;
        EXPECT_FALSE(different.contains("")) << path;
    }
}

TEST(SampleContentTest, HasASoundForEveryPath)
{
    const ResourceRule rule = Sample("sounds");

    for (const auto& [path, name] : {AskedFor{"Audio/4/ButtonClick", "click"},
                                     {"Audio/1/BG08-Buddhas_Dream", "music/login"},
                                     {"Audio/1/BAT1-Battle_of_the_Tang_Gu", "music/battle"},
                                     {"Audio/2/bird_G1", "birds"},
                                     {"Audio/5/man_die2", "cry-2"},
                                     {"Sound/AllSound/HorseRun.wav", "gallop"}})
        EXPECT_EQ(rule.Find(path).name, name) << path;
    // A path without a rule of its own still has to get a sound.
    EXPECT_NE(rule.Find("Never/Heard/Of").name, "");
}

/// None is cut at full loudness, and what repeats goes on from its end to its start without a click.
TEST(SampleContentTest, SoundsAreClean)
{
    UseFileFormats();
    std::istringstream names(ReadText(BUILD_DIR "/content/sounds/sounds.list"));
    for (std::string name; names >> name;)
    {
        const AudioClip clip = AudioClip::read(ReadText(BUILD_DIR "/content/sounds/" + name + ".wav"));
        const std::vector<int16_t>& samples = *clip.samples;
        // Where the last frame starts. The channels alternate in the samples: a stereo clip of
        // 1000 samples has its last frame at 998 and 999.
        const size_t last = samples.size() - clip.channels;
        int loudest = 0, step = 0;
        for (size_t i = 0; i < last; ++i)
        {
            loudest = std::max(loudest, std::abs(samples[i]));
            // Compares with the sample one frame later, which belongs to the same channel; the
            // direct neighbour in a stereo clip would be the other one.
            step = std::max(step, std::abs(samples[i + clip.channels] - samples[i]));
        }
        EXPECT_GT(loudest, 5000) << name;
        // 32767 is the largest 16-bit sample, and a wave that reaches it may have been cut off
        // there.
        EXPECT_LT(loudest, 32767) << name;
        // The jump from the end back to the start may be no larger than the largest within the
        // sound. With a largest step of 900, an end at 400 and a start at -300 pass with 700; a
        // start at -600 makes 1000 and fails.
        EXPECT_LE(std::abs(samples[last] - samples[0]), step) << name;
    }
}
