/*
 * Builds a cast from files in memory and tells by the sheet's width which picture a clip was
 * given. A sheet of the clip's own is expected first, then one shared by all clips.
 */
#include "assets/Cast.h"

#include <gtest/gtest.h>

TEST(CastTest, AFigureHasASheetForEachClipOrInOlderPackagesOneForAll)
{
    // Only the start of a PNG: signature, IHDR, the given width and a height of 1. The s suffix
    // keeps the zero bytes, at which a plain literal would end.
    const auto png = [](char width)
    {
        using namespace std::string_literals;
        return "\x89PNG\r\n\x1a\n\0\0\0\rIHDR\0\0\0"s + width + "\0\0\0\1"s;
    };
    std::map<std::string, std::string> files{{"cast/cast.list", "archer\n"},
                                             {"cast/cast.rules", "* archer\n"},
                                             {"cast/archer.txt", "idle 0 0 0 1 1 0 0\nwalk 0 0 0 1 1 0 0\n"},
                                             {"cast/archer-idle.png", png(1)},
                                             {"cast/archer-walk.png", png(2)}};
    // Makes a new Cast for each call, so changes to files between the checks are seen.
    const auto widthOf = [&](const char* clip)
    {
        Cast cast([&](const std::string& file)
                  { return files.contains(file) ? std::optional(files.at(file)) : std::nullopt; });
        return cast.Find("Mon/1").Frames(clip, 0).front().sheet->width;
    };
    EXPECT_EQ(widthOf("idle"), 1);
    EXPECT_EQ(widthOf("walk"), 2);
    files.erase("cast/archer-idle.png");
    files.erase("cast/archer-walk.png");
    EXPECT_THROW(widthOf("idle"), std::runtime_error);
    files["cast/archer.png"] = png(3);
    EXPECT_EQ(widthOf("idle"), 3);
    EXPECT_EQ(widthOf("walk"), 3);
}
