/*
 * Checks the tooltips: where they open, when they go, which kind an item gets and what their
 * labels say. A test tells HoveringHintManager what is hovered, then reads the tooltips straight
 * from the canvas layer LT_Up_1. Some tests replace tables with a few rows to fix exact texts, and
 * others load the sample tables and check a rule over their rows. Tooltips are used again, so what
 * one call leaves behind can show up in the next.
 */
#include "app/Driver.h"
#include "common/Texts.h"
#include "config/tables/BuildingTables.h"
#include "config/tables/ItemTables.h"
#include "config/tables/ShopTables.h"
#include "config/tables/UnitTables.h"
#include "config/tables/WorldTables.h"
#include "engine/controls/Canvas.h"
#include "engine/controls/ZCText.h"
#include "framework/window/SceneManager.h"
#include "framework/window/ZCMainCanvas.h"
#include "framework/ZEngineManager.h"
#include "records/online/CityManage.h"
#include "records/tables/World.h"
#include "tests/SampleTables.h"
#include "ui/hover/HoveringHintManager.h"
#include "ui/hover/UIBuildHintInfo.h"

#include <gtest/gtest.h>

namespace
{
/// The pointer is over a control wherever it is.
class HoverTest : public testing::Test
{
protected:
    HoverTest() { ZEngineManager::Create("CommonControl/Curtain", ZCMainCanvas::Instance().GetLayer(LT_Normal)); }

    void Point(Vector2 place)
    {
        Input::Move(0, place);
        driver.Step(0.05f);
    }
    /// Without its tags.
    static std::string Plain(const ZCText& label)
    {
        std::string text = label.Text();
        // Cuts from each < to the next >, so <b>7</b> becomes 7; the texts must close each tag
        // they open.
        for (size_t at; (at = text.find('<')) != text.npos;) text.erase(at, text.find('>', at) - at + 1);
        return text;
    }
    /// The backgrounds of the tooltips that show, with their texts.
    static std::map<std::string, Rectangle> Shown()
    {
        // Keyed by name and text, so two tooltips alike in both count as one.
        std::map<std::string, Rectangle> shown;
        for (const SceneObject* tooltip : ZCMainCanvas::Instance().GetLayer(LT_Up_1)->Children())
            if (tooltip->IsActive())
                shown[tooltip->Name() + ":" + Plain(*tooltip->Find("F_NameText")->Get<ZCText>())] =
                    Canvas::AreaOnScreen(*tooltip->Find("F_PosBg"));
        return shown;
    }

    /// Of the one tooltip that shows; nothing when the label is hidden.
    static std::string Label(const char* name)
    {
        // Takes the first active match, so with two tooltips open the answer may come from the
        // other one.
        for (const ZCText* label : ZCMainCanvas::Instance().GetLayer(LT_Up_1)->GetAll<ZCText>())
            if (label->Object().IsActive() && label->Object().Name() == name) return Plain(*label);
        return "";
    }

    Driver driver;
    HoveringHintManager& hints = HoveringHintManager::Instance();
};
} // namespace

TEST_F(HoverTest, OpensTowardsTheMiddleAndStaysOnTheScreen)
{
    hints.OnHoveringHintTextble(true, "wheat");
    const auto area = [this](Vector2 place)
    {
        Point(place);
        return Shown().at("UIDataHintInfoble:wheat");
    };
    // The side changes between x 639 and 640: the first opens to the right and the second to the
    // left, each 50 away from the pointer.
    const Rectangle left = area({639, 500}), right = area({640, 500}), low = area({100, 3});
    EXPECT_NEAR(left.x, 639 + 50, 1);
    EXPECT_NEAR(left.Max().y, 500, 1);
    EXPECT_NEAR(right.Max().x, 640 - 50, 1);
    EXPECT_NEAR(low.y, 3 + 40, 1) << "over the row of buttons, which it hid";
    EXPECT_GT(left.width, 40);
    EXPECT_LT(left.width, 200) << "no larger than its text";

    hints.OnHoveringItem(true, 10001, 0);
    Point({100, 500});
    EXPECT_EQ(Shown().size(), 2u);
    hints.HidePrefab();
    EXPECT_TRUE(Shown().empty());
}

TEST_F(HoverTest, GoesWithItsWindowAlsoOverAnotherControl)
{
    ShopDataAsset::ResetTables("goods\nid,name,type,is_show\n1,wheat,1,1");
    driver.Open("ShopPanel");
    driver.Hold("ShopPanel/F_ScrollView[0]/S_Button", 0.5f);
    EXPECT_EQ(Shown().size(), 1u);
    // The pointer stays where it was, with the curtain still under it, so the closing itself has
    // to take the tooltip away.
    SceneManager::Instance().CloseWindos("UIPanel/QPH/ShopPanel");
    driver.Step(0.1f);
    EXPECT_TRUE(Shown().empty());
}

TEST_F(HoverTest, EachKindOfItemHasItsTooltip)
{
    // Class 1006 alone doesn't decide: with use_type 24 it gets the tooltip for clothes, with 1
    // the one for items.
    DB_ITEMDBAsset::ResetTables("items\n"
                                "id,S16_NAME,N2_WEIGHT,use_type\n"
                                "1,sword,1001,0\n"
                                "2,saddle,1004,0\n"
                                "3,robe,1006,24\n"
                                "4,potion,1006,1\n"
                                "5,book,1007,0\n"
                                "6,recipe,1013,0\n");
    const std::pair<int32_t, const char*> tooltips[] = {
        {1, "UIEquipHintInfo:sword"},      {2, "UIWarBeastEquipHintInfo:saddle"},
        {3, "UIHeroClothesHintInfo:robe"}, {4, "UIItemHintInfo:potion"},
        {5, "UIItemHintInfo:book"},        {6, "UICookbookHintInfo:recipe"},
    };
    for (const auto& [id, name] : tooltips)
    {
        hints.OnHoveringAllItem(true, id, 1);
        ASSERT_EQ(Shown().size(), 1u) << name;
        EXPECT_EQ(Shown().begin()->first, name);
        hints.OnHoveringAllItem(false, id, 1);
        EXPECT_TRUE(Shown().empty()) << name;
    }
    hints.OnHoveringHeroEquip(true, 2);
    EXPECT_EQ(Shown().begin()->first, "UIWarBeastEquipHintInfo:saddle");
    // Another id than the one shown: leaving hides the tooltip all the same.
    hints.OnHoveringHeroEquip(false, 1);
    EXPECT_TRUE(Shown().empty());
}

TEST_F(HoverTest, EquipmentShowsItsEnhancementAndSuit)
{
    DB_ITEMDBAsset::ResetTables(
        "items\nid,S16_NAME,N2_WEIGHT,N4_DURAMAX,N2_SUIT,N2_NEED,S255_ATTLIST,attr_data\n"
        "1,sword,1001,100,7,,0#6#25|0#12#10|0#2#0|0#508#3|0#536#4,7#2#9\n"
        "2,helmet,1001,100,7\n3,boots,1001,100,7\n4,claw,1004,500,,9\n5,book,1007,,,,0#0#8\n6,rune,1022");
    // Level 1 adds a tenth: 10 becomes 11, 25 gains 2.5, shown as +2, and the 3 and 4 gain less
    // than 1, shown as +0. The attribute with 0 gets no line, and the 9 from attr_data isn't
    // enhanced.
    EquipIntensifyDataAsset::ResetTables("steps\nid,att\n1,0.1");
    SlgSuit_DataAsset::ResetTables("suits\nid,type,suit_num,describe\n1,7,3,all\n2,7,2,some");
    const auto hero = CityManage::Instance().GetHero(5);
    hero->EquipList.Set({.itemId = 1, .currDura = 40, .id = 1, .bagType = 3, .heroId = 5, .lv = 1});
    // Sword and helmet are worn and the boots are not, which makes 2 of the 3 pieces.
    hero->EquipList.Set({.itemId = 2, .id = 2});

    hints.OnHoveringHeroEquip(true, *hero->GetEquip(1));
    EXPECT_EQ(Label("F_NameText"), "sword (已装备)  +1");
    EXPECT_EQ(Label("F_NeedDef"), "防御:           11  (+1)\n攻击:           27  (+2)\n耐久:           40/100");
    EXPECT_EQ(Label("F_NeedText"), "英雄力量+3  (+0)\n全等级骑兵攻击+4  (+0)\n全等级全兵种生命+9");
    EXPECT_EQ(Label("F_TaoZang"), "套装(2/3)");
    // This one isn't on the hero, so what he wears doesn't count for its suit. No time is given
    // for its rune, which reads as expired, and its level 2 has no row in the table above.
    hints.OnHoveringHeroEquip(true, BagItem{.itemId = 1, .lv = 2, .fuWengItemId = 6});
    EXPECT_EQ(Label("F_TaoZang"), "套装(0/3)");
    EXPECT_EQ(Label("F_FuWengTime"), "符文效果时间已结束");
    EXPECT_TRUE(Label("F_NeedDef").starts_with("防御:           10\n")) << "a level without a row adds nothing";

    // Too many stars, too few figures.
    hints.OnHoveringHeroEquip(true, 4);
    EXPECT_EQ(Label("F_NeedLv").find("★"), std::string::npos);
    hints.HidePrefab();
    // The book has a single group of figures and no texts; both headings still come, with nothing
    // after them.
    hints.OnHoveringSkill(true, 5, 0);
    EXPECT_EQ(Label("F_DescText"), "单挑效果：\n战场效果：");
}

TEST_F(HoverTest, GoodsNameWhatMakesOrSellsThem)
{
    DB_ITEMDBAsset::ResetTables("items\nid,is_trade,S16_DESC\n1,1,rare\n2,1,rare\n3,1,rare\n4,1,rare\n5,1,rare");
    city_mapAsset::ResetTables("cities\nid,name,cell_goods\n1,Easton,2#3\n2,Weston,3");
    buildingAsset::ResetTables("buildings\nid,name,yield_res,need_level\n1,smithy,2#8\n2,mint,4#1,9\n3,press,5#1,9");
    ShopDataAsset::ResetTables("shop\nid,item_id,type,is_show\n1,2,1,1\n2,4,1,1\n3,5,1,0");
    // Goods 1 are made and sold nowhere and keep their own description. The level is named only
    // where need_level is filled in: the mint says 9, the smithy nothing. Row 3 of the shop has
    // is_show 0, so goods 5 don't name the shop.
    for (const auto& [goods, about] : {std::pair{1, "rare"},
                                       {2, "来源：smithy、商店（在城池一栏）。"},
                                       {3, "来源：Easton、Weston。"},
                                       {4, "来源：mint（9级起可建）、商店（在城池一栏）。"},
                                       {5, "来源：press（9级起可建）。"}})
    {
        hints.OnHoveringItem(true, goods, 0);
        EXPECT_EQ(Label("F_DescText"), about);
        hints.HidePrefab();
    }
}

TEST_F(HoverTest, WhatTheMallDoesntSellNamesWhoGivesIt)
{
    LoadSampleTables();
    for (const DB_ITEMDBProperty& item : DB_ITEMDBAsset::Instance().ProList)
    {
        // Plain goods and whatever SLGShopDataAsset sells are passed over; the rest must hold one
        // of the four words below.
        if (item.N2_WEIGHT == ItemClass::Plain ||
            std::ranges::count(SLGShopDataAsset::Instance().ProList, item.ID32(), &SLGShopDataProperty::item_id))
            continue;
        hints.OnHoveringAllItem(true, item.ID32(), 1);
        const auto says = [about = Label("F_DescText")](const char* word) { return about.find(word) != about.npos; };
        EXPECT_TRUE(says("来源") || says("有售") || says("荣誉点") || says("军衔")) << item.S16_NAME;
        hints.HidePrefab();
    }
}

TEST_F(HoverTest, WhatIsNotUsedFromTheBagSaysWhereItIs)
{
    LoadSampleTables();
    for (const DB_ITEMDBProperty& item : DB_ITEMDBAsset::Instance().ProList)
    {
        EXPECT_EQ(item.used_at.empty(), item.s_type != 1) << item.S16_NAME;
        hints.OnHoveringAllItem(true, item.ID32(), 1);
        // An empty used_at is found in whatever text, so this line bites only for s_type 1.
        EXPECT_NE(Label("F_DescText").find(item.used_at), std::string::npos) << item.S16_NAME;
        hints.HidePrefab();
    }
}

TEST_F(HoverTest, EachSkillBookSaysWhatItsSkillDoesInBattle)
{
    LoadSampleTables();
    const auto says = [](const std::string& key)
    { return Label("F_DescText").find(ZCommonFunction::TranslationString(key)) != std::string::npos; };
    for (const DB_ITEMDBProperty& book : DB_ITEMDBAsset::Instance().ProList)
    {
        const bool isBeasts = book.N2_WEIGHT == ItemClass::BeastSkill;
        if (!isBeasts && book.N2_WEIGHT != ItemClass::SkillBook) continue;
        hints.OnHoveringAllItem(true, book.ID32(), 1);
        EXPECT_TRUE(says(book.att_desc)) << book.S16_NAME;
        EXPECT_TRUE(says("冷却" + std::to_string(book.S255_ATTLIST.at(0).num))) << book.S16_NAME;
        hints.HidePrefab();
        hints.OnHoveringSkill(true, book.ID32(), 0); // in the bar of a battle
        EXPECT_TRUE(says(book.att_desc)) << book.S16_NAME;
        // Two bools that must differ: the text of S16_DESC shows for a hero's book and is missing
        // for a beast's.
        EXPECT_NE(says(book.S16_DESC), isBeasts) << "only heroes duel: " << book.S16_NAME;
        hints.HidePrefab();
    }
}

TEST_F(HoverTest, ASoldierIsOfOneKindWhereHeIsTrainedAndWhereHeFights)
{
    LoadSampleTables();
    for (const Soldier_DrillProperty& drill : Soldier_DrillAsset::Instance().ProList)
    {
        hints.OnHoveringDrillSoldier(true, drill.ID32());
        const std::string kind = Label("F_TypeText");
        // get_item leads from the drill to the soldier it gives, whose tooltip must name the same
        // kind.
        hints.OnHoveringSoldier(true, drill.get_item, true, 0, 0);
        EXPECT_EQ(kind, Label("F_TypeText")) << drill.name;
    }
}

TEST_F(HoverTest, WhatCantRiseAnyMoreOffersNoFurtherLevel)
{
    LoadSampleTables();
    const auto expectTop = [](const std::string& name)
    {
        EXPECT_EQ(Label("F_LvText"), "满级") << name;
        EXPECT_EQ(Label("F_NeedText"), "") << name;
    };
    const auto& studies = TechnologyAsset::Instance();
    for (const TechnologyProperty& study : studies.ProList)
    {
        // Only rows at the top level of their skill are left, each hovered as already reached.
        if (study.lv < studies.MaxLvTech(study.skill_id)) continue;
        hints.OnHoveringTechnology(true, study.ID32(), study.lv);
        expectTop(study.name);
    }
    // The top level comes from another table, by build_type; halls without one above 0 are passed
    // over.
    for (const BuildingDataProperty& hall : BuildingDataAsset::Instance().ProList)
        if (const int32_t top = BuildingLvAsset::Instance().GetBuildMaxLv(hall.build_type); top > 0)
        {
            hints.OnHoveringBuildins(true, hall.ID32(), top);
            expectTop(hall.name);
        }
}

TEST_F(HoverTest, ABuildingBeyondItsLimitCostsIngots)
{
    BuildingDataAsset::ResetTables("kinds\nid,name,build_type,build_num,add_num,add_price\n1,well,31,1#1|2#1,4,20");
    BuildingLvAsset::ResetTables("levels\nid,build_id,lv,era,gold,build_time\n1,31,1,1,500,65");
    const auto well = CityManage::Instance().GetBuilding(1);
    const auto needs = [this](int32_t era)
    {
        // The era decides the limit and the price, so it must be set before the tooltip is filled.
        CityManage::Instance().mUserData.eraId = era;
        hints.OnHoveringBuildins(true, 1, 0);
        // Drops the first line; without a line break npos + 1 wraps to 0 and the whole text stays.
        return Label("F_NeedText").substr(Label("F_NeedText").find('\n') + 1);
    };
    EXPECT_EQ(needs(1), "需要金币：500\n建筑数量：0/1\n建造时间：00:01:05") << "one that is only planned";
    well->level = 1;
    EXPECT_EQ(needs(1), "需要金币：500\n建筑数量：1/1\n建造时间：00:01:05");
    // In era 2 the limit is 1 plus the 4 of add_num, so 5. The well that stands uses up the 1, and
    // the next costs add_price, 20 ingots, in place of 500 gold.
    EXPECT_EQ(needs(2), "需要元宝：20\n建筑数量：1/5\n建造时间：00:01:05");
    hints.OnHoveringSoldier(true, 20001, true, 0, 0);
    EXPECT_EQ(Label("F_LvText"), "") << "nothing stays of the last one";
}

TEST_F(HoverTest, OneForTheMapGoesOverAControlAndIsThenLikeTheOthers)
{
    Point({100, 500});
    hints.OnHoveringHintText(true, "river");
    UIBuildHintInfo& tooltip = *ZCMainCanvas::Instance().GetLayer(LT_Up_1)->GetAll<UIBuildHintInfo>().at(0);
    // With IsWorld set, a control under the pointer hides the tooltip, and the curtain is under it
    // everywhere.
    tooltip.IsWorld = true;
    Point({110, 500});
    EXPECT_TRUE(Shown().empty());

    // The test doesn't set IsWorld back: hovering again must do it, or the tooltip would go at the
    // next step.
    hints.OnHoveringHintText(true, "river");
    Point({120, 500});
    EXPECT_TRUE(Shown().contains("UIDataHintInfo:river"));
}
