/*
 * Tests a small template tool and the generator of table headers. Lines, blocks and conditions are
 * first recorded as a mould; values are set afterwards, and Build() puts them together.
 * CsvAssetFile takes a table name, its columns and nested types and writes a complete C++ header.
 */
#include "config/generator/AssetFile.h"
#include "engine/files/Files.h"
#include "tests/TempFolder.h"

#include <gtest/gtest.h>

TEST(MouldToolTest, FillsBlocksConditionsAndParts)
{
    MouldTool tool;
    tool.WRITE("name: [Property], [typename]");
    tool.FOR("Variable");
    // With other marks given, the square brackets on this line are plain text, so the value that
    // the second set has for Property does not show.
    tool.WRITE("  field <typename> of [Property]", "<", ">");
    tool.END_FOR();
    // No set is created for this block, so it yields no line.
    tool.FOR("Nothing");
    tool.WRITE("never");
    tool.END_FOR();
    tool.DEFINE("Big");
    tool.WRITE("never");
    // Big is never set, so the branch after this one is built.
    tool.ELSEDEF();
    tool.SPACE(2, false);
    tool.WRITE("small");
    tool.END_DEFINE();
    // Takes back one character, the line break after "small".
    tool.BACK(1);

    tool.Set("Property", "Demo");
    // Each set makes one more round of the block, in the order of creation.
    tool.CreateSet("Variable").Set("typename", "a");
    tool.CreateSet("Variable").Set("typename", "b").Set("Property", "inner");
    EXPECT_EQ(tool.Build(), "name: Demo, [typename]\n"
                            "  field a of [Property]\n"
                            "  field b of [Property]\n"
                            "  small");
}

TEST(AssetFileTest, WritesATable)
{
    const TempFolder folder;
    CsvAssetFile file("horse");
    file.SetNamespace("stable");
    file.SetSubClass("horse_food", {"int id", "int num"});
    file.SetVariable("std::string", "name");
    file.SetVariable("std::vector<horse_food>", "food");
    file.Build(folder / "horse.h");
    // The whole text is compared, blanks included. The includes fit the types of the columns, and
    // the names of the row and table types are made from "horse".
    EXPECT_EQ(*Files::Read(folder / "horse.h"), R"(#pragma once

#include "config/Table.h"
#include <string>
#include <vector>

namespace stable
{
    struct horse_food
    {
        int id{};
        int num{};
        MEMBERS(id, num)
    };

    struct horseProperty : BaseAssetProperty
    {
        std::string name{};
        std::vector<horse_food> food{};
        MEMBERS_AND(BaseAssetProperty, name, food)
    };

    /// Listed in a .cpp file: CSV_TABLE(horseAsset)
    class horseAsset final : public Table<horseAsset, horseProperty>
    {
    };
}
)");
}
