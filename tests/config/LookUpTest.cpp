/*
 * Checks the lookups of many configuration tables on small ones written in place. ResetTables()
 * replaces a table's rows from text whose first line is a title and whose second names the
 * columns; the lookups then run on the shared instance. The cases concentrate on order, on what
 * stands in for a missing row and on how packed cells are split. Language and platform are global,
 * and some results change with them.
 */
#include "config/tables/BuildingTables.h"
#include "config/tables/ClientTables.h"
#include "config/tables/ItemTables.h"
#include "config/tables/LanguageTables.h"
#include "config/tables/UnitTables.h"
#include "config/tables/WorldTables.h"
#include "engine/EnumName.h"
#include "engine/Platform.h"

#include <gmock/gmock.h>
#include <set>

using testing::ElementsAre;
using testing::FieldsAre;

namespace
{
template <class Rows>
std::vector<int> Ids(const Rows& rows)
{
    std::vector<int> ids;
    for (const auto* row : rows) ids.push_back(row->ID32());
    return ids;
}
} // namespace

TEST(LookUpTest, TheBuildMenuGoesByTownLevelThenId)
{
    buildingAsset::ResetTables("people\nid,item_type,is_show,need_level\n"
                               "12,1,1,2\n9,1,1,2\n30,1,1,1\n8,1,0,1\n");
    // 30 needs the lowest level and comes first; 9 and 12 share one and go by id, though listed
    // the other way round. 8 is not shown.
    EXPECT_THAT(Ids(buildingAsset::Instance().GetTypeList(1)), ElementsAre(30, 9, 12));
    EXPECT_THAT(Ids(buildingAsset::Instance().GetTypeList(2)), ElementsAre());
}

TEST(LookUpTest, AnUnknownLevelOrKindHasAStandIn)
{
    TechnologyAsset::ResetTables("people\nid,skill_id,lv\n1,5,1\n2,5,3\n3,5,2\n4,6,0");
    const TechnologyAsset& technologies = TechnologyAsset::Instance();
    EXPECT_EQ(technologies.GetTech(5, 2)->ID32(), 3);
    // Level 9 does not exist, so the highest one of the skill, 3, stands in.
    EXPECT_EQ(technologies.GetTech(5, 9)->ID32(), 2);
    EXPECT_EQ(technologies.GetTech(6, 9), nullptr);

    horeAsset::ResetTables("people\nid,type,child_type\n1,3,7\n2,3,26\n3,2,8\n4,3,7");
    // Rows 1 and 4 both fit, and the later one wins.
    EXPECT_EQ(horeAsset::Instance().GetProType(7).ID32(), 4);
    // Row 3 has the child type but another type, so row 2 with child type 26 stands in.
    EXPECT_EQ(horeAsset::Instance().GetProType(8).ID32(), 2);

    WarBeastBossAsset::ResetTables("people\nid,type,stype\n1,1,1\n2,1,1\n3,1,2\n4,2,3");
    // Rows 1 and 2 share an stype, of which the first is kept.
    EXPECT_THAT(Ids(WarBeastBossAsset::Instance().GetList(1)), ElementsAre(1, 3));

    DB_ITEMDBAsset::ResetTables("people\nid,N2_WEIGHT,N2_RESERVED\n1,1004,1\n2,1003,2\n3,1004,2");
    // The next one has the same weight and a reserved value one higher: from row 1 to row 3, past
    // row 2 with its other weight.
    EXPECT_EQ(DB_ITEMDBAsset::Instance().GetWarBeastNextPro(1)->ID32(), 3);
    EXPECT_EQ(DB_ITEMDBAsset::Instance().GetWarBeastNextPro(3), nullptr);
}

TEST(LookUpTest, PricesOfSeveralStages)
{
    // The sign > begins a new stage, even within braces: {2,50>3,7>1,5} ends the first stage with
    // 2,50, makes 3,7 the second and starts the third with 1,5.
    marvellousSpectacleAsset::ResetTables("people\nid,need_res\n1,\"{1,100},{2,50>3,7>1,5},{2,6}\"\n2,\"{4,9}\"\n3,");
    const auto& wonders = marvellousSpectacleAsset::Instance().ProList;
    ASSERT_EQ(wonders[0].resData.size(), 3u);
    EXPECT_THAT(wonders[0].resData[0].datas, ElementsAre(FieldsAre(1, 100), FieldsAre(2, 50)));
    EXPECT_THAT(wonders[0].resData[1].datas, ElementsAre(FieldsAre(3, 7)));
    EXPECT_THAT(wonders[0].resData[2].datas, ElementsAre(FieldsAre(1, 5), FieldsAre(2, 6)));
    ASSERT_EQ(wonders[1].resData.size(), 1u);
    EXPECT_THAT(wonders[1].resData[0].datas, ElementsAre(FieldsAre(4, 9)));
    EXPECT_TRUE(wonders[2].resData.empty());
}

TEST(LookUpTest, ARegionIsFoundByItsColourOrNearly)
{
    City_MapsAsset::ResetTables("people\nid,r,g,b\n1,0,0.5,1\n2,0,0.5,1");
    const City_MapsAsset& regions = City_MapsAsset::Instance();
    // A red of 6.5 steps out of 255 away still matches and 7.5 does not; of two equal colours the
    // first row is found.
    EXPECT_EQ(regions.GetMapPro({6.5f / 255, 0.5f, 1, 0}), regions.Find(1));
    EXPECT_EQ(regions.GetMapPro({7.5f / 255, 0.5f, 1, 0}), nullptr);
}

TEST(LookUpTest, SettingsAndTheirValues)
{
    const std::string settings = "people\nid,main_type,is_model\n1,1,0\n2,1,1\n3,1,2";
    settingAsset::ResetTables(settings);
    EXPECT_THAT(Ids(settingAsset::Instance().GetTypeDict(1)), ElementsAre(1, 2));
    Platform::Get().isMobile = true;
    // Loaded again after the switch: a row with 0 is listed on both platforms, 1 just off mobile
    // and 2 just on it.
    settingAsset::ResetTables(settings);
    EXPECT_THAT(Ids(settingAsset::Instance().GetTypeDict(1)), ElementsAre(1, 3));

    DB_UISETUPAsset::ResetTables("people\nid,S255_CONTENT\n1012,a#b\n1013,a#b|c|1#2#3#4#5#6#7\n1014,\n1015,5");
    const DB_UISETUPAsset& values = DB_UISETUPAsset::Instance();
    EXPECT_THAT(values.Find(1012)->Contents, ElementsAre("a", "b"));
    // A cell with | becomes records of six fields and the raw text. Missing fields are empty, and
    // a seventh piece survives in the raw text alone.
    EXPECT_THAT(values.Find(1013)->contentDatas, ElementsAre(FieldsAre("a", "b", "", "", "", "", "a#b"),
                                                             FieldsAre("1", "2", "3", "4", "5", "6", "1#2#3#4#5#6#7")));
    EXPECT_THAT(values.Find(1013)->Contents, ElementsAre());
    EXPECT_THAT(values.Find(1014)->Contents, ElementsAre());
    EXPECT_THAT(values.Find(1015)->Contents, ElementsAre("5"));
    EXPECT_EQ(&values.GetEffect(2), values.Find(1013));
    // An effect without a row falls back on 1012.
    EXPECT_EQ(&values.GetEffect(9), values.Find(1012));
}

TEST(LookUpTest, TextsFollowTheLanguage)
{
    std::string header = "id", row = "7"; // each cell holds the name of its column
    for (int language = 51; language > 0; --language)
    {
        // Language 6 has its column under another name than the enum gives it.
        const std::string name(language == 6 ? "TraditionalChinese" : EnumName(static_cast<LanguageType>(language)));
        header += "," + name;
        // Dutch is left empty to test a text that is missing in one language.
        row += name == "Dutch" ? "," : "," + name;
    }
    langAsset::ResetTables("people\n" + header + "\n" + row);
    local_langAsset::ResetTables("people\n" + header + "\n" + row);
    const auto text = [](int language)
    {
        langAsset::SetLangAsset(static_cast<LanguageType>(language));
        return langAsset::Instance().GetValue("7");
    };

    std::set<std::string> texts;
    for (int language = 1; language <= 51; ++language) texts.insert(text(language));
    // The empty one shows its key, "7", so it still counts as a text of its own.
    EXPECT_EQ(texts.size(), 51u);
    for (const int noLanguage : {0, 1, 52, 1000}) EXPECT_EQ(text(noLanguage), "English");
    EXPECT_EQ(text(7), "SimplifiedChinese");
    EXPECT_EQ(text(6), "TraditionalChinese");
    // The second table follows the language that was last set through the first.
    EXPECT_EQ(local_langAsset::Instance().GetValue("7"), "TraditionalChinese");
    EXPECT_EQ(text(22), "7") << "an empty text shows its key";
    EXPECT_EQ(langAsset::Instance().GetValue("none"), "none");
    EXPECT_EQ(local_langAsset::Instance().GetValue("none"), "缺少@@@@:[none]");

    langAsset::ResetTables("people\nid,English,SimplifiedChinese\n7,Yes,是");
    // Without a column for traditional Chinese the simplified one is used; other languages fall
    // back on English.
    EXPECT_EQ(text(6), "是") << "the nearest that there is";
    EXPECT_EQ(text(2), "Yes");
}
