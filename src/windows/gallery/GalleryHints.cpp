/*
 * Offers a button for each sample tooltip, driven by one table that pairs a label with a function.
 * ShowKind writes the label and ties the button's hover to that function. The function gets true
 * while the pointer is over the button and false when it leaves, and passes this on to the hint
 * manager, so one entry both shows and hides its hint.
 */
#include "common/ServerTime.h"
#include "config/tables/HeroTables.h"
#include "config/tables/WorldTables.h"
#include "protocol/UnionTechnologyData.h"
#include "records/online/Heroes.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/hover/HoveringHintManager.h"
#include "ui/lists/List.h"

namespace
{
using Hints = HoveringHintManager;

// The items are built anew at each call, when the pointer leaves too. The worn one's end time is
// set 90'000 past the present network time, so it lies ahead however late the button is hovered.
void CompareSwords(Hints& hints, bool b)
{
    const BagItem found{.itemId = 16237, .currDura = 100, .bangDing = 1};
    const BagItem worn{.itemId = 16213,
                       .currDura = 62,
                       .bagType = 3,
                       .lv = 4,
                       .fuWengItemId = 16405,
                       .fuWengEndTime = ZCommonFunction::GetNetworkTime() + 90'000};
    hints.OnHoveringCompared(b, found, &worn);
}

// The beast is wounded, 840 of 900 HP, but has its full 120 MP, so the two values can be told
// apart in the hint.
void ShowTiger(Hints& hints, bool b)
{
    WarBeast tiger;
    tiger.Take({.proId = 1,
                .name = "白虎",
                .totalHp = 900,
                .totalMp = 120,
                .quality = 3,
                .curHp = 840,
                .curMp = 120,
                .lv = 12});
    hints.OnHoveringWarBeast(b, tiger);
}

// The lambdas capture nothing and so turn into plain function pointers, which lets the table be
// constexpr. Entries that look up a record do so only when hovered, not when the table is made, so
// the config tables need not be ready before that.
constexpr struct
{
    const char* name;
    void (*show)(Hints& hints, bool b);
} hintSamples[] = {
    {"道具", [](Hints& hints, bool b) { hints.OnHoveringAllItem(b, 16715, 12); }},
    {"符文", [](Hints& hints, bool b) { hints.OnHoveringAllItem(b, 16865, 1); }},
    {"技能", [](Hints& hints, bool b) { hints.OnHoveringAllItem(b, 16543, 1); }},
    {"烹饪", [](Hints& hints, bool b) { hints.OnHoveringAllItem(b, 16106, 3); }},
    {"食谱", [](Hints& hints, bool b) { hints.OnHoveringAllItem(b, 16126, 1); }},
    {"锻造", [](Hints& hints, bool b) { hints.OnHoveringAllItem(b, 16802, 1); }},
    {"英雄装备", CompareSwords},
    {"士兵装备", [](Hints& hints, bool b) { hints.OnHoveringAllItem(b, 16319, 1); }},
    {"战兽装备", [](Hints& hints, bool b) { hints.OnHoveringAllItem(b, 16605, 1); }},
    {"时装", [](Hints& hints, bool b) { hints.OnHoveringAllItem(b, 16115, 1); }},
    {"战兽", ShowTiger},
    {"旗帜", [](Hints& hints, bool b) { hints.OnHoveringFlag(b, 1010); }},
    {"升级", [](Hints& hints, bool b) { hints.OnHoveringBuildins(b, 13, 2); }},
    {"建筑", [](Hints& hints, bool b) { hints.OnHoveringBuildinsInfo(b, 14, false); }},
    {"科技", [](Hints& hints, bool b) { hints.OnHoveringTechnology(b, 102, 1); }},
    {"公会建筑", [](Hints& hints, bool b) { hints.OnHoveringUnionBuildins(b, 101); }},
    {"公会科技", [](Hints& hints, bool b) { hints.OnHoveringUnionTechnology(b, 101); }},
    {"学习", [](Hints& hints, bool b) { hints.OnHoveringUnionTechnologyStudy(b, {.state = 1, .stype = 1}); }},
    {"训练", [](Hints& hints, bool b) { hints.OnHoveringDrillSoldier(b, 1002); }},
    {"野怪", [](Hints& hints, bool b) { hints.OnHoveringMonster(b, 20023); }},
    {"天赋", [](Hints& hints, bool b) { hints.OnHoveringTalent(b, Talent_DataAsset::Instance().ProList.at(1)); }},
    {"城池", [](Hints& hints, bool b) { hints.OnHoveringMapCity(b, City_TradeAsset::Instance().ProList.at(0), 1); }},
    {"地区", [](Hints& hints, bool b) { hints.OnHoveringMapArae(b, City_MapsAsset::Instance().ProList.at(0), 1); }},
    {"文字", [](Hints& hints, bool b) { hints.OnHoveringHintText(b, ZCText::translate("2140")); }},
    {"帮助", [](Hints& hints, bool b) { hints.OnHoveringHintTextble(b, ZCText::translate("2140")); }},
};
} // namespace

/// A button for each kind of tooltip.
class GalleryHints final : public HotfixComponent
{
    List<ZCommonBt> F_Kinds{this, "F_Kinds", &GalleryHints::ShowKind};

    bool AddAction() override
    {
        // The count comes from the table, so a new kind needs only a new entry there.
        F_Kinds->Refurbish(std::size(hintSamples));
        return true;
    }
    void ShowKind(int32_t index, ZCommonBt& button)
    {
        button.setName(ZCText::translate(hintSamples[index].name));
        // The handler keeps just the index, which stays valid because the table is static and
        // constant. Index 6 runs CompareSwords and index 10 ShowTiger. It does not use the button
        // or the panel.
        button.onHovering.Set(this, [index](bool isOver) { hintSamples[index].show(Hints::Instance(), isOver); });
    }
};
PANEL(GalleryHints)
