/*
 * Checks how CSV text becomes typed rows, first with text handed straight to a table through
 * ResetTables, then with text that CsvProvider finds in a loaded pack or, failing that, in a
 * folder. Tables and provider are reached through Instance(), so what one step puts in stays there
 * for the next. The provider's tests therefore depend on the order of their steps: set the text,
 * ask the table, change the text, ask again.
 */
#include "config/CsvBase.h"
#include "config/CsvPacker.h"
#include "config/CsvProvider.h"
#include "config/tables/ActivityTables.h"
#include "config/tables/ItemTables.h"
#include "engine/files/Files.h"
#include "engine/Log.h"
#include "engine/Platform.h"
#include "tests/TempFolder.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::FieldsAre;
using testing::HasSubstr;

namespace
{
/// What a column of the item table makes of a cell.
const DB_ITEMDBProperty& ItemWith(const std::string& column, const std::string& cell)
{
    DB_ITEMDBAsset::ResetTables("for people\nid," + column + "\n7," + cell);
    return DB_ITEMDBAsset::Instance().ProList.at(0);
}
} // namespace

TEST(TableTest, CellsBecomeMembers)
{
    // The quotes vanish altogether, doubled ones too, and two line breaks in a row come out as
    // one.
    EXPECT_EQ(ItemWith("S16_NAME", "\"a,\"\"b\n\nc\"").S16_NAME, "a,b\nc");
    EXPECT_EQ(ItemWith("S16_NAME", "1#2|{3}").S16_NAME, "1#2|{3}");
    EXPECT_EQ(ItemWith("price", " -12 ").price, -12);
    // Letters behind a number spoil the whole cell: it gives 0 and not 12.
    EXPECT_EQ(ItemWith("price", "12 gold").price, 0);
    EXPECT_THAT(ItemWith("S255_ZOOM", "1.5#2").S255_ZOOM, ElementsAre(1.5f, 2));
    EXPECT_THAT(ItemWith("S128_SHAPE_EFFECT", "#ff0000").S128_SHAPE_EFFECT, ElementsAre(0));
    EXPECT_THAT(ItemWith("attr_data", "1#2#3").attr_data, ElementsAre(FieldsAre(1, 2, 3)));
    // A bar parts the entries and # the fields of one; the third field that 4#5 lacks is 0.
    EXPECT_THAT(ItemWith("attr_data", "1#2#3|4#5").attr_data, ElementsAre(FieldsAre(1, 2, 3), FieldsAre(4, 5, 0)));
    EXPECT_THAT(ItemWith("attr_data", "").attr_data, ElementsAre());
}

TEST(TableTest, RowsAndColumnsThatCount)
{
    // Of the five data lines with text, the one behind // and the one without an id drop out. That
    // leaves ids 10, 12 and 10 again; the short row has 0 for what it lacks, and the surplus cell
    // of the last is ignored.
    taskAsset::ResetTables("for people,,\r\n"
                           "//level,N1_IDX,level,unknown,max_count\r\n"
                           "\r\n"
                           "1,10,5,x,3\r\n"
                           "//1,11,5,x,3\r\n"
                           "1,,5,x,3\r\n"
                           "1,12\r\n"
                           "1,10,6,x,4,more\r\n");
    const taskAsset& tasks = taskAsset::Instance();
    ASSERT_EQ(tasks.ProList.size(), 3u);
    EXPECT_EQ(tasks.ProList[0].level, 5) << "of two columns with one name the later counts";
    EXPECT_EQ(tasks.ProList[1].ID32(), 12);
    EXPECT_EQ(tasks.ProList[1].max_count, 0);
    EXPECT_EQ(tasks.Find(10), &tasks.ProList[2]) << "of two rows with one key the later counts";
    EXPECT_EQ(tasks.GetMaxLevel(), 3);
    EXPECT_THAT(tasks.GetLvTaskList(6), ElementsAre(tasks.Find("10")));
    EXPECT_THAT(tasks.GetLvTaskList(9), ElementsAre());
}

TEST(TableTest, AMissingRowIsTheFirstOne)
{
    std::string logged;
    Log::Listen([&](Log::Level, std::string_view line) { logged = line; });
    taskAsset::ResetTables("\n//\nid\n"); // one line too few for a row
    EXPECT_EQ(taskAsset::Instance().GetProperty(1).level, 0);

    taskAsset::ResetTables("people\nid,level\n-5,1\n7,2\nseven,3\n");
    const taskAsset& tasks = taskAsset::Instance();
    // A text key is compared as text, so 07 misses the row with id 7. GetProperty then logs the
    // key and falls back to the first row.
    EXPECT_EQ(tasks.Find("07"), nullptr);
    EXPECT_EQ(tasks.GetProperty(7).level, 2);
    EXPECT_EQ(tasks.GetProperty(-5).level, 1);
    EXPECT_EQ(&tasks.GetProperty("07"), &tasks.ProList[0]);
    EXPECT_EQ(logged, "taskAsset数据表中没有找到: id[07]");
    EXPECT_ANY_THROW(tasks.GetProperty("seven").ID32());
    // The listener writes to a local string, so it must go before that does.
    Log::Listen({});
}

TEST(TableTest, ReadFromThePackAndElseFromItsFolder)
{
    const TempFolder folder;
    Platform::Get().writableFolder = folder.path;
    EXPECT_TRUE(taskAsset::Instance().ProList.empty());
    EXPECT_TRUE(itemAsset::Instance().ProList.empty());

    // Both tables were already read as empty, so Load must make them read again for this file to
    // show up.
    Files::Write(folder / "ZAssetbundle/MapData/VOK/MOBILE/GAME2D/STYLE0/item.csv", "people\nid\n3");
    const std::string password = CsvProvider::Password();
    CsvProvider::Instance().Load(CsvPacker::Write({{"STYLE0/task.csv", "people\nid\n8"}}, true, password));
    const taskProperty* held = taskAsset::Instance().Find(8);
    ASSERT_TRUE(held);
    EXPECT_TRUE(itemAsset::Instance().Find(3));

    EXPECT_ANY_THROW(CsvProvider::Instance().Load("no pack"));
    EXPECT_TRUE(CsvProvider::Instance().GetCsvData("any/STYLE0/task.csv")) << "the old pack stays";
    CsvProvider::Instance().Load(CsvPacker::Write({{"STYLE0/task.csv", "people\nid\n9"}}, false, ""));
    EXPECT_FALSE(taskAsset::Instance().Find(8));
    EXPECT_EQ(held->ID32(), 8) << "a row outlives its table's reset";
    CsvProvider::Instance().SetCsvData("STYLE0/task.csv", "people\nid\n10");
    EXPECT_TRUE(taskAsset::Instance().Find(10)) << "a table follows its file";
}

TEST(TableTest, ABadCellGivesNoTable)
{
    EXPECT_EQ(ItemWith("S16_PICKSET", "3#4").Pickup, 3);
    EXPECT_EQ(ItemWith("S16_PICKSET", "}#").Pickup, 0);
    // The first row is fine, yet the bad cell of the second makes Instance() throw instead of
    // giving a partial table. Good text put in afterwards is read as usual.
    CsvProvider::Instance().SetCsvData("STYLE0/DB_ITEMDB.csv", "people\nid,attr_data\n1,1#2\n2,}}}}#");
    EXPECT_ANY_THROW(DB_ITEMDBAsset::Instance());
    CsvProvider::Instance().SetCsvData("STYLE0/DB_ITEMDB.csv", "people\nid\n1");
    EXPECT_TRUE(DB_ITEMDBAsset::Instance().Find(1));
}

// A table that borrows the task row; the pack finds its text under the type's name, in folder A or
// B.
struct FedTasks final : CsvBase<FedTasks, taskProperty>
{
};

TEST(TableTest, ARegisteredTableIsFedByThePack)
{
    CsvProvider& pack = CsvProvider::Instance();
    pack.SetCsvData("A/FedTasks", "people\nid,level\n1,10");
    pack.SetCsvData("B/FedTasks", "people\nid,level\n1,20\n2,30");
    const FedTasks& tasks = FedTasks::Instance();
    EXPECT_EQ(tasks.Find("1")->level, 10);
    pack.Reload({.SearchOrder = {"B"}});
    EXPECT_EQ(tasks.Find("1")->level, 20);
    // Kept by the pack though B is in use, which is why 40 appears once B is excluded.
    pack.SetCsvData("A/FedTasks", "people\nid,level\n1,40");
    EXPECT_EQ(tasks.GetProperty("2").level, 30) << "that isn't its file any more";
    pack.Reload({.ExcludePaths = {"B"}});
    EXPECT_EQ(tasks.Find("1")->level, 40);
    EXPECT_ANY_THROW(pack.Register(FedTasks::Instance(), "Other"));
    pack.Unload(true);
    EXPECT_FALSE(tasks.Find("1"));
}
