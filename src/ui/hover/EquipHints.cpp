/*
 * Turns a piece of equipment into the labelled texts of its tooltip. Each of the three Hovering
 * methods looks up the table row by itemId, finds the wearer, counts the suit and hands Write a
 * list of label names with finished texts. WithState and WithRune take such a list by value,
 * append to it and return it, so they nest around the labels that are special to one kind of
 * piece. Numbers reach the texts through Gifts, where a passed function decides whether the
 * enhancement is added. A text that doesn't apply mostly comes out empty, and In and Lines keep it
 * empty instead of wrapping it in a colour or a line break.
 */
#include "common/CodeNames.h"
#include "common/ServerTime.h"
#include "records/online/CityManage.h"
#include "ui/hover/HintText.h"
#include "ui/hover/UIBuildHintInfo.h"

#include <fmt/format.h>

using HintText::In, HintText::ItemRow, HintText::Lines, HintText::NameOf, HintText::Say;

namespace
{
constexpr int32_t onTheBody = 3; // bagType
constexpr int32_t spirit = 4;

using Names = std::map<int32_t, const char*>; // keys of texts, by the kind of attribute

bool IsCombat(int32_t type) { return type == Maxdc || type == Maxac; }

/// Languages with blanks need one between the two.
std::string For(const std::string& troops, const std::string& gift)
{
    // The joint is itself a translated key, so a language can put its blank there.
    return troops.empty() ? gift : Say("{0}{1}", troops, gift);
}

/// A line for each attribute that has a text; attack and defence go to the top.
template <class Attributes, class Value>
Lines Gifts(const Attributes& attributes, const Names& names, Value value, const std::string& scope = "")
{
    Lines lines;
    for (const auto& one : attributes)
    {
        // The check on names also guards names.at below, which would throw for a kind without a
        // text.
        if (one.num < 1 || !names.contains(one.type)) continue;
        const std::string line = For(scope, Say(names.at(one.type), value(one.num)));
        // Each combat line is put above what is already there, so of two the later one in the
        // table ends up on top.
        IsCombat(one.type) ? lines.AddFirst(line) : lines.Add(line);
    }
    return lines;
}

/// Writes a value with what the piece's enhancement adds to it.
auto Enhanced(const BagItem& item)
{
    // Below level 1, or without a row for the level, the factor is 0 and the bare number is
    // written.
    const auto* step = item.lv >= 1 ? EquipIntensifyDataAsset::Instance().Find(item.lv) : nullptr;
    // The factor is captured by value, so the function doesn't depend on the item afterwards. Both
    // returns must stay std::string, or the lambda's return type can't be deduced.
    return [factor = step ? step->att : 0.0f](int32_t num)
    {
        if (factor <= 0) return std::to_string(num);
        const auto plain = static_cast<float>(num);
        // Sum and bonus are each cut to whole numbers: 10 with a factor of 0.25 gives 12.5 and
        // 2.5, written as 12 (+2).
        return fmt::format("{}  <color=#E4ED03>(+{})</color>", static_cast<int32_t>((factor + 1) * plain),
                           static_cast<int32_t>(factor * plain));
    };
}

template <class Attributes>
Lines ForTroops(const Attributes& attributes, int32_t scope)
{
    // The maps are built once and hold keys, not finished texts; the translation happens on each
    // call.
    static const Names scopes = {{1, "全等级盾兵"}, {2, "全等级枪兵"},   {3, "全等级远程兵"}, {4, "全等级骑兵"},
                                 {5, "全等级巨弩"}, {6, "全等级投石车"}, {7, "全等级全兵种"}};
    static const Names names = {{Maxhp, "生命+{0}"},   {spirit, "精力+{0}"},     {Strength, "力量+{0}"},
                                {Command, "统率+{0}"}, {Corporeity, "体质+{0}"}, {Intelligence, "智力+{0}"},
                                {Maxdc, "攻击+{0}"},   {Maxac, "防御力+{0}"}};
    // std::identity passes the number on unchanged, so no enhancement shows here. A scope outside
    // 1 to 7 gives lines without the name of any troops.
    return Gifts(attributes, names, std::identity(), scopes.contains(scope) ? Say(scopes.at(scope)) : "");
}

std::string Named(const std::shared_ptr<HeroInfo>& owner)
{
    return owner ? ZCommonFunction::HeroQualityColor(owner->name, owner->quality) : "";
}
std::string Named(const std::shared_ptr<WarBeast>& owner)
{
    if (!owner) return "";
    return ZCommonFunction::HeroQualityColor(ZCommonFunction::GetBeastName(owner->proId, owner->name), owner->quality);
}

/// How far its wearer has come with a piece's suit.
struct Suit
{
    // A piece without a suit leaves steps empty and both counts 0, which makes Title and Steps
    // empty too. The total comes from a walk over the whole item table, the count from what the
    // wearer has on. Pieces are counted one by one, so two copies of one item count twice. A piece
    // that isn't worn keeps count at 0, even if its hero wears others of the suit.
    Suit(const BagItem& item, const Equipment* wearer)
    {
        const int32_t id = ItemRow(item.itemId).N2_SUIT;
        if (id < 1) return;
        steps = SlgSuit_DataAsset::Instance().GetNeedSuitList(id);
        for (const DB_ITEMDBProperty& row : DB_ITEMDBAsset::Instance().ProList) total += row.N2_SUIT == id;
        if (wearer && item.bagType == onTheBody && item.heroId != 0)
            for (const auto& piece : wearer->EquipList) count += ItemRow(piece->itemId).N2_SUIT == id;
    }

    std::string Title() const { return total == 0 ? "" : Say("套装({0}/{1})", count, total); }
    template <class Describe>
    std::string Steps(Describe describe) const
    {
        Lines lines;
        for (const SlgSuit_DataProperty* step : steps)
        {
            // The conversion lets describe return either a string or Lines, and Say gets a plain
            // string in both cases.
            const std::string line = Say("套装({0})：{1}", step->suit_num, std::string(describe(*step)));
            // With two pieces worn, a step for 2 is coloured as reached and a step for 4 stays as
            // it is.
            lines.Add(count < step->suit_num ? line : In("35E5A9", line));
        }
        return lines;
    }
    std::string Steps() const
    {
        // The grey goes around the whole block, while reached steps bring their own colour inside
        // it.
        return In("B0B0B0", Steps([](const SlgSuit_DataProperty& step) { return Say(step.describe); }));
    }

    SlgSuit_DataAsset::Rows steps;
    int32_t count = 0, total = 0;
};

/// One of the player's, or the one of another player that is looked at.
const HeroInfo* HeroOf(const BagItem& item)
{
    // The player's own heroes come first. The result owns nothing and may be null, so use it at
    // once and don't store it; Suit takes null as nobody wearing the piece.
    const CityManage& city = CityManage::Instance();
    if (const auto own = city.GetHeroble(item.heroId)) return own.get();
    return city.OtherHeroInfo && city.OtherHeroInfo->id == item.heroId ? city.OtherHeroInfo.get() : nullptr;
}

/// With the rune that is set into the piece.
UIBuildHintInfo::Labels WithRune(const BagItem& item, UIBuildHintInfo::Labels labels)
{
    if (item.fuWengItemId == 0) return labels;
    const DB_ITEMDBProperty& rune = ItemRow(item.fuWengItemId);
    // An end that is exactly now counts as over: only a positive rest is written as time.
    const int64_t left = item.fuWengEndTime - ZCommonFunction::GetNetworkTime();
    labels.emplace_back("F_FuWeng", NameOf(rune, HintText::RuneValue(rune)));
    labels.emplace_back("F_FuWengTime", left > 0 ? Say("剩余时间:{0}", ZCommonFunction::GetTimeShowStr(left))
                                                 : Say("符文效果时间已结束"));
    return labels;
}

/// With what the pieces of heroes and of beasts have in common. `owner` is the name of whom it is bound to.
UIBuildHintInfo::Labels WithState(const BagItem& item, const std::string& owner, UIBuildHintInfo::Labels labels)
{
    const DB_ITEMDBProperty& row = ItemRow(item.itemId);
    const bool isWorn = item.bagType == onTheBody;
    labels.emplace_back("F_DescText", Lines{Say(row.S16_DESC), HintText::FromWhom(item.itemId)});
    // The marks are added outside NameOf, so they don't take the quality's colour. A worn piece at
    // level 3 gets the mark for worn and then +3.
    labels.emplace_back("F_NameText", NameOf(row) + (isWorn ? " " + Say("(已装备)") : "") +
                                          (item.lv >= 1 ? "  " + In("E4ED03", fmt::format("+{}", item.lv)) : ""));
    // This and the next condition exclude each other through heroId, so F_BingDiText is added at
    // most once.
    if (!isWorn && item.heroId != 0) labels.emplace_back("F_BingDiText", Say("已绑定{0}", owner));
    if (item.heroId == 0 && item.bangDing == 1) labels.emplace_back("F_BingDiText", Say("装备后绑定"));
    if (row.is_discard == 1) labels.emplace_back("F_State", Say("无法出售、分解、丢弃"));
    if (item.repair == 1) labels.emplace_back("F_XiuLi", Say("需要修理"));
    return WithRune(item, std::move(labels));
}

// The name is a key as well: the inner Say translates it before the outer one sets it into the
// text.
std::string Slot(const std::string& name) { return In("EBF3AB", Say("类型：{0}", Say(name))); }

/// What a hero's piece gives to him and to his troops, but for attack and defence.
std::string HeroGifts(const BagItem& item, const DB_ITEMDBProperty& row)
{
    static const Names own = {{Maxhp, "英雄生命+{0}"},   {spirit, "英雄精力+{0}"},     {Strength, "英雄力量+{0}"},
                              {Command, "英雄统率+{0}"}, {Corporeity, "英雄体质+{0}"}, {Intelligence, "英雄智力+{0}"}};
    static const Names ofTroops = {{Maxhp, "生命+{0}"}, {Maxdc, "攻击+{0}"}, {Maxac, "防御+{0}"}};
    // From 529 on: life, attack and defence for each of them.
    constexpr int32_t firstOfTroops = 529, kinds[] = {Maxhp, Maxdc, Maxac};
    // The order of both arrays is part of the code's meaning: type 533 is n = 4, so 4 / 3 = 1
    // picks the second troops and 4 % 3 = 1 picks attack. The bound of 12 below is four troops
    // times three kinds and has to change along with the arrays.
    constexpr const char* troops[] = {"全等级刀盾兵", "全等级枪兵", "全等级骑兵", "全等级远程"};

    Lines lines;
    const auto value = Enhanced(item);
    for (const S255_ATTLISTBLE_DATA& one : row.S255_ATTLIST)
    {
        if (one.num < 1) continue;
        // Attack and defence have no entry in own; HoveringEquip writes them among the figures.
        if (own.contains(one.type)) lines.Add(Say(own.at(one.type), value(one.num)));
        if (const int32_t n = one.type - firstOfTroops; n >= 0 && n < 12)
            lines.Add(In("00FF00", For(Say(troops[n / 3]), Say(ofTroops.at(kinds[n % 3]), value(one.num)))));
    }
    // These bonuses are written with their plain number, without the enhancement, and name their
    // troops by job.
    for (const S255_ATTLISTBLE_DATA& one : row.attr_data)
        if (one.num >= 1 && ofTroops.contains(one.type))
            lines.Add(
                In("00FF00", For(ZCommonFunction::GetSoldierAttName(one.job), Say(ofTroops.at(one.type), one.num))));
    return lines;
}
} // namespace

std::string HintText::TroopGifts(const DB_ITEMDBProperty& item)
{
    // S32_NEEDLEVEL is read as the scope of troops here, while for a hero's piece it selects an
    // attribute and for a beast's piece a type of beast.
    return ForTroops(item.S255_ATTLIST, item.S32_NEEDLEVEL);
}

void UIBuildHintInfo::HoveringEquip(const BagItem& item)
{
    static const Names combat = {{Maxdc, "攻击:           {0}"}, {Maxac, "防御:           {0}"}};
    const DB_ITEMDBProperty& row = ItemRow(item.itemId);
    const Suit suit(item, HeroOf(item));
    // An empty S255_ATTLIST blanks the durability and the troops' bonuses from attr_data too,
    // since both labels hang on this flag.
    const bool gives = !row.S255_ATTLIST.empty();
    const Lines figures{Gifts(row.S255_ATTLIST, combat, Enhanced(item)),
                        Say("耐久:           {0}/{1}", item.currDura, row.N4_DURAMAX)};
    // Used only if N2_NEED isn't 0; otherwise the label carries just the level.
    const Lines needs{Say("需要{0}: {1}", Say(ZCommonFunction::HeroHeroAttName(row.S32_NEEDLEVEL)), row.N2_NEED),
                      Say("需要等级: {0}", row.N2_RESERVED)};
    Write(WithState(item, Named(CityManage::Instance().GetHeroble(item.heroId)),
                    {{"F_TypeText", Slot(ZCommonFunction::HeroEquipTypeName(row.N1_STDMODE))},
                     {"F_NeedLv", row.N2_NEED ? In("FFFFFF", needs) : Say("需要等级：{0}", row.N2_RESERVED)},
                     {"F_NeedDef", gives ? In("FFFFFF", figures) : ""},
                     {"F_NeedText", gives ? In("007AC8", HeroGifts(item, row)) : ""},
                     {"F_TaoZang", In("E7AD00", suit.Title())},
                     {"F_TaoZangAtt", suit.Steps()}}));
}

void UIBuildHintInfo::HoveringWarBeastEquip(const BagItem& item)
{
    static const Names names = {
        {Maxhp, "战兽生命+{0}"}, {spirit, "战兽精力+{0}"}, {Maxdc, "战兽攻击+{0}"}, {Maxac, "战兽防御+{0}"}};
    constexpr int32_t mostStars = 5;
    const DB_ITEMDBProperty& row = ItemRow(item.itemId);
    const auto beast = CityManage::Instance().GetWarBeastNull(item.heroId);
    const Suit suit(item, beast.get());
    std::string stars;
    // The upper limit sits in the loop's condition, so 3 gives three stars but 6 gives none, not
    // five.
    for (int32_t i = 0; i < row.N2_NEED && row.N2_NEED <= mostStars; ++i) stars += "★";
    // The suit's name is taken from its last step, and back() needs the check for an empty list.
    // With two of four worn this ends in (2/4).
    const std::string title =
        suit.total == 0
            ? ""
            : fmt::format("{}({}/{})", suit.steps.empty() ? "" : Say(suit.steps.back()->name), suit.count, suit.total);
    // The line break in front of the rank adds to the one from Lines and leaves a blank line
    // between the needs and the rest. Stars and type of beast drop out when they are empty.
    Write(WithState(
        item, Named(beast),
        {{"F_TypeText", Slot(ZCommonFunction::WarBeastEquipTypeName(row.N1_STDMODE))},
         {"F_NeedLv",
          Lines{Say("需要觉醒值：{0}", row.item_lv), stars.empty() ? "" : Say("需要星级：{0}", stars),
                row.S32_NEEDLEVEL ? Say("需要战兽类型：{0}", Say(ZCommonFunction::GetBeastTypeName(row.S32_NEEDLEVEL)))
                                  : "",
                "\n" + Say("装备等阶：{0}", row.N2_RESERVED), Say("耐久：{0}/{1}", item.currDura, row.N4_DURAMAX)}},
         {"F_NeedDef", In("009BFF", Gifts(row.S255_ATTLIST, names, Enhanced(item)))},
         {"F_TaoZang", In("E7AD00", title)},
         {"F_TaoZangAtt", suit.Steps()}}));
}

void UIBuildHintInfo::HoveringSoldierEquip(const BagItem& item)
{
    const DB_ITEMDBProperty& row = ItemRow(item.itemId);
    const Suit suit(item, HeroOf(item));
    // Scope 0 isn't in the map of ForTroops, so for a piece without attributes the suit's steps
    // name no troops.
    const int32_t scope = row.S255_ATTLIST.empty() ? 0 : row.S32_NEEDLEVEL;
    const auto hero = CityManage::Instance().GetHeroble(item.heroId);
    // This goes through WithRune alone, so the marks for worn, level, repair and discarding don't
    // appear. The steps are described by their attributes, and without the grey that the other two
    // tooltips put around them.
    Write(WithRune(
        item, {{"F_NameText", NameOf(row)},
               {"F_BingDiText", item.heroId ? Say("已绑定{0}", Named(hero)) : ""},
               {"F_TypeText", Slot(ZCommonFunction::SoldierEquipTypeName(row.N1_STDMODE))},
               {"F_NeedDef", In("FFFFFF", Say("耐久：{0}/{1}", item.currDura, row.N4_DURAMAX))},
               {"F_NeedText", In("007AC8", HintText::TroopGifts(row))},
               {"F_TaoZang", In("FFF810", suit.Title())},
               {"F_TaoZangAtt", suit.Steps([scope](const auto& step) { return ForTroops(step.suit_atts, scope); })},
               {"F_DescText", Lines{Say(row.S16_DESC), HintText::FromWhom(item.itemId)}}}));
}
