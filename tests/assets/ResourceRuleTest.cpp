#include "assets/ResourceRule.h"

#include <fstream>
#include <gtest/gtest.h>
#include <set>
#include <sstream>

namespace
{
struct Asked
{
    const char* path;
    const char* name;
};

std::string ReadText(const std::string& file)
{
    std::ostringstream text;
    text << std::ifstream(file).rdbuf();
    return text.str();
}
} // namespace

TEST(ResourceRuleTest, FirstFittingLineNamesTheFile)
{
    const ResourceRule rule(R"(
# heads
Head/*_1        head/*
Own             ui/frame    #ff8000
Model/*/*-*-*   march/*-{3}
Icon/*/*        =build/{2}
Icon/*          head/1
build/7         ui/frame
build/*         house
*               house
)",
                            "head/1\nhead/2\nhead/old\nhouse\nmarch/archers-0\nmarch/archers-3\nmarch/horse-0\n"
                            "march/horse-3\nui/frame 2 10 11 12 13\n");

    for (const auto& [path, name] : {Asked{"Head/2_1", "head/2"},           // the word itself
                                     {"Head/15_1", "head/1"},               // by number: 15 of 3
                                     {"Head/x/old_1", "head/old"},          // folders before the word don't matter
                                     {"Model/8/2-3-07", "march/archers-3"}, // two sets of direction 3
                                     {"Model/9/2-3-07", "march/horse-3"},
                                     {"Icon/6/7", "ui/frame"},
                                     {"Icon/6/8", "house"},
                                     {"ui/frame", "ui/frame"},
                                     {"Head/{9}_1", "head/1"},
                                     {"", "house"}})
        EXPECT_EQ(rule.Find(path).name, name) << path;

    const ResourceFile own = rule.Find("Own");
    EXPECT_EQ(own.density, 2);
    EXPECT_EQ(own.border, (std::array{10, 11, 12, 13}));
    EXPECT_EQ(own.tint, (Colour{1, 128 / 255.0f, 0, 1}));
    EXPECT_EQ(rule.Find("Head/1_1").tint, Colour{});

    EXPECT_THROW(ResourceRule("* gone\n", "house\n"), std::invalid_argument);
}

/// The rules and pictures that the game is delivered with.
TEST(ResourceRuleTest, SampleContentHasAPictureForEveryPath)
{
    const std::string folder = BUILD_DIR "/content/pictures/";
    const ResourceRule rule(ReadText(folder + "pictures.rules"), ReadText(folder + "pictures.list"));

    for (const auto& [path, name] : {Asked{"UI2/Common/204_pvp_winFlag", "ui/victory"},
                                     {"UI2/Folder4/Common_atlas0_197", "frame/quality-6"},
                                     {"UI2/Folder17/Icon_GroupIcon_2", "ui/medal-2"},
                                     {"UI2/NewHead1/36_1", "head/20"},
                                     {"UI2/Com/icon_country26", "flag/country-26"},
                                     {"UI2/Com/line_leftup2", "cell/line-leftup2"},
                                     {"UI2/Item/3/silk", "good/silk"},
                                     {"UI2/Image/unit/archers", "unit/archers"},
                                     {"UI2/Image/mill", "building/mill"},
                                     {"UI2/Ico/6/4", "building/mill"},
                                     {"ChagenTexture/6_103", "building/house-3"},
                                     {"UI2/Scene/Atlas1/2_207", "road/stone-7"},
                                     {"UI2/Scene/Atlas1/5_10", "wall/city-10"},
                                     {"UI2/Scene/Atlas3/20_25", "canal/25"},
                                     {"UI2/Scene/Atlas1/15_94", "crop/rice-4"},
                                     {"Texture/Tile/19", "world/19"}})
        EXPECT_EQ(rule.Find(path).name, name) << path;

    for (const char* path : {"UI2/Hero/", "UI2/Image/", "UI2/Item/", "UI2/Item/3/", "UI2/Item/soldier/", "UI2/Skills/",
                             "UI2/Gem/", "Never/Heard/Of"})
    {
        std::set<std::string> different;
        for (int id = 1000; id < 1008; ++id) different.insert(rule.Find(path + std::to_string(id)).name);
        EXPECT_EQ(different.size(), 8) << path;
        EXPECT_FALSE(different.contains("")) << path;
    }
}
