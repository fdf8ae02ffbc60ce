/*
 * Checks small helpers: values to text and back, files of lines, copying between objects,
 * shuffling lists and finding or replacing scene objects. Soldier, Officer and Camp differ just
 * enough to show which members a copy takes, and their MEMBERS lists name the fields that take
 * part.
 */
#include "common/GTTools.h"
#include "common/Collections.h"
#include "common/Objects.h"
#include "tests/engine/Stage.h"
#include "tests/TempFolder.h"

#include <gtest/gtest.h>

namespace
{
struct Soldier
{
    int32_t id = -1, count = -1;
    float speed = -1;
    std::string name;
    MEMBERS(id, count, speed, name)
};
// Shares names with Soldier, but its id is wider and it has no speed.
struct Officer
{
    int64_t id = 0;
    int32_t count = 0;
    std::string name;
    MEMBERS(id, count, name)
};
struct Camp
{
    std::vector<std::shared_ptr<Soldier>> men;
    MEMBERS(men)
};
} // namespace

TEST(GTToolsTest, ReadsWhatItWritesAndTakesNonsenseForZero)
{
    using namespace GTTools;
    // Two decimals are kept, so 0.125 is written as 0.13.
    EXPECT_EQ(SaveVector3({1, -2.5f, 0.125f}), "(1.00,-2.50,0.13)");
    EXPECT_EQ(ToVector3("(1.00,-2.50,3)", true), Vector3(1, -2.5f, 3));
    // The flag goes with the brackets, and a missing third number reads as 0.
    EXPECT_EQ(ToVector3("1,2", false), Vector3(1, 2, 0));
    EXPECT_EQ(ToVector2(""), Vector2());
    EXPECT_EQ(ToInt32(" 12 "), 12);
    // Blank text, trailing letters and a number too large for 32 bits all give 0 rather than an
    // exception.
    for (const char* text : {"", "  ", "1x", "99999999999"}) EXPECT_EQ(ToInt32(text), 0) << text;
    // The top bit is set, so the number is negative and must still survive the way to a colour and
    // back.
    EXPECT_EQ(ToInt32(ToColor4(static_cast<int32_t>(0xFF00FF00))), static_cast<int32_t>(0xFF00FF00));

    const TempFolder folder;
    // The blank line in the middle must come back too.
    const std::vector<std::string> lines{"a", "", "b"};
    CreateFile(folder.path, "notes", lines);
    EXPECT_EQ(LoadFile(folder.path, "notes"), lines);
    DeleteFile(folder.path, "notes");
    EXPECT_FALSE(LoadFile(folder.path, "notes"));
    EXPECT_ANY_THROW(DeleteFile(folder.path, "../notes"));
}

TEST(GTToolsTest, CopiesMembersByNameAndType)
{
    const Soldier known{7, 8, 9, "archer"};
    Soldier part{.id = 5, .name = ""};
    ZCommonFunction::CopyObject(known, part);
    // Only unset members are filled: count was -1 and name empty, while id 5 stays. Speed keeps
    // its -1, so for a float that doesn't count as unset.
    EXPECT_EQ(std::tie(part.id, part.count, part.speed, part.name), std::make_tuple(5, 8, -1.0f, "archer"));

    Officer officer;
    // Counts the members copied. Only count is left, as name is on the list to leave out.
    EXPECT_EQ(GTTools::Copy(officer, known, {"name"}), 1) << "the ids are of different types";
    EXPECT_EQ(std::tie(officer.id, officer.count, officer.name), std::make_tuple(0, 8, ""));

    const Camp camp{{std::make_shared<Soldier>(known)}};
    const Camp copy = ZCommonFunction::CopyData(camp);
    // Changes the original after copying, which would show in the copy if both held the same
    // Soldier.
    camp.men[0]->name = "dismissed";
    EXPECT_EQ(copy.men.at(0)->name, "archer") << "they share nothing";
}

TEST(GTToolsTest, DrawingFromListsLosesAndDoublesNothing)
{
    const std::vector<int> all{1, 2, 3, 4, 5};
    auto swapped = all;
    // Shuffles in place, hence the copy; the other two return a new list.
    ZCommonFunction::ListRandom(swapped);
    for (const auto& mixed : {swapped, ZCommonFunction::RandomSort(all), ZCommonFunction::RandomSortList(all)})
        EXPECT_TRUE(std::ranges::is_permutation(mixed, all));
    EXPECT_TRUE(std::ranges::is_permutation(GTTools::RandomListFromBigList(all, 5), std::vector{2, 3, 4, 5}));
    EXPECT_TRUE(GTTools::RandomListFromBigList(std::vector<int>{}, 1).empty());
}

TEST(GTToolsTest, FindsAndReplacesObjects)
{
    // The indent sets the parent. The Flag below A comes first in the text, but only the second,
    // with the scale, is a child of the root.
    Stage stage("  A\n    Flag\n      Pole\n  Flag scale=2,2\n");
    SceneObject& near = stage.root->Child(1);
    EXPECT_EQ(GTTools::FindChild(*stage.root, "Flag"), &near) << "a child comes before what is further below";
    EXPECT_EQ(GTTools::FindChild(*stage.root, "Flag/Pole"), &stage.Find("Pole"));
    // Each part of a path must be a direct child of the one before, and Pole lies below Flag.
    EXPECT_EQ(GTTools::FindChild(*stage.root, "A/Pole"), nullptr);

    const Handle<SceneObject> old = &near;
    // The new object is made after A, so it brings a Pole along, but takes the parent and the
    // scale of the Flag it replaces. The handle shows that the old one is gone.
    SceneObject* next = GTTools::ReplacedByPrefab(&near, &stage.Find("A"));
    EXPECT_FALSE(old);
    EXPECT_EQ(next->Parent(), stage.root);
    EXPECT_EQ(next->Scale(), Vector2(2, 2));
    EXPECT_EQ(GTTools::GetRootObject(next->Find("Pole")), stage.root);
}
