/*
 * Fills the tooltips of items, skill books, recipes, flags, war beasts and clothes, and finds out
 * where an item comes from. The UIBuildHintInfo methods look up the table row, put together the
 * label texts and hand them to Write in one call. Origins are sought in layers: SourceOf knows
 * makers and cities, GiversOf scans boxes, prey, bosses, sign-in gifts and recipes, and OriginOf
 * tries the mall, then SourceOf, then GiversOf. Shortage and Lack hang that origin on a refusal.
 * An empty string means that there is nothing to say, and callers test for it.
 */
#include "assets/frames/FrameAnimatorModes.h"
#include "common/CodeNames.h"
#include "config/tables/BuildingTables.h"
#include "config/tables/HeroTables.h"
#include "config/tables/ShopTables.h"
#include "config/tables/SkillTables.h"
#include "config/tables/UnionTables.h"
#include "config/tables/UnitTables.h"
#include "config/tables/WorldTables.h"
#include "records/online/CityManage.h"
#include "records/saves/Buildings.h"
#include "ui/hover/HintText.h"
#include "ui/hover/UIBuildHintInfo.h"

using HintText::In, HintText::ItemRow, HintText::Level, HintText::Lines, HintText::NameOf, HintText::Say;

namespace
{
// Values of use_type, which count only in rows whose N2_WEIGHT is BeastGoods; KindOf and
// DescriptionOf put 0 in its place for other rows. Feed is 52 and toy 53 by counting on from 51,
// so an entry put between them would shift the rest.
enum BeastUse
{
    BeastCard = 51,
    BeastFeed,
    BeastToy
};

// Nothing for 0, so that Write hides the number's label instead of showing "0". A negative number
// would be printed, which is why HoveringSkill raises it to 0 first.
std::string Count(int32_t num) { return num ? std::to_string(num) : ""; }
// Both values count as traded here, while KindOf calls only 2 a trade good.
bool IsTraded(const DB_ITEMDBProperty& item) { return item.is_trade == 1 || item.is_trade == 2; }

/// The places of the world map where merchants buy it.
std::string TownsWith(int32_t itemId)
{
    std::vector<std::string> towns;
    // A town is listed once even if its goods name the item twice. No town at all gives an empty
    // text, by which HoveringItem leaves out price and weight too.
    for (const City_TradeProperty& town : City_TradeAsset::Instance().ProList)
        if (std::ranges::count(town.goods_value, itemId, &goods_value_Data::itemId) > 0)
            towns.push_back(Say(town.name));
    return ZCommonFunction::Listed(towns);
}

std::string ContentsOf(const DB_ITEMDBProperty& box)
{
    std::vector<std::string> gifts;
    // In a box's row the attribute type is an item id and num is how many of it the box holds.
    for (const S255_ATTLISTBLE_DATA& gift : box.attr_data)
        gifts.push_back(Say(ItemRow(gift.type).S16_NAME) + " ×" + std::to_string(gift.num));
    return ZCommonFunction::Listed(gifts);
}

/// What a skill takes, and a hero to learn it.
std::string TermsOf(const DB_ITEMDBProperty& book)
{
    const auto& figures = book.S255_ATTLIST;
    // The first figure is the cooldown in seconds and the second the cost, so a row with fewer
    // than two has no terms to tell and must not be indexed.
    if (figures.size() < 2) return "";
    if (book.N2_WEIGHT == ItemClass::BeastSkill) return Say("冷却{0}秒，消耗{1}精力。", figures[0].num, figures[1].num);
    // S32_NEEDLEVEL is the number of the hero's attribute that is asked for, and N2_NEED how much
    // of it; the level wanted stands in N2_RESERVED.
    return Say("技能冷却{0}秒,消耗{1}MP。学习需求等级：{2}，学习需求{3}：{4}。", figures[0].num, figures[1].num,
               book.N2_RESERVED, Say(ZCommonFunction::HeroHeroAttName(book.S32_NEEDLEVEL)), book.N2_NEED);
}

/// The key of its kind's name, and its level.
std::pair<const char*, std::string> KindOf(const DB_ITEMDBProperty& item)
{
    // The order decides where a row fits several tests: is_repair goes before is_trade, and both
    // before N2_WEIGHT. A row with is_repair 103 and is_trade 2 is thus a forging material. The
    // names are returned as keys, and the caller translates them.
    if (item.is_repair == 101) return {"礼物", Level(1)};
    if (item.is_repair == 102 || item.is_repair == 104) return {"采集物", Level(1)};
    if (item.is_repair == 103) return {"锻造材料", Level(item.N2_RESERVED)};
    if (item.is_repair == 105) return {"烹饪材料", Level(item.N2_RESERVED)};
    if (item.is_trade == 2) return {"货物", Level(item.N2_RESERVED)};
    if (item.N2_WEIGHT == ItemClass::BeastSkill) return {"战兽技能", Level(item.item_lv)};
    if (item.N2_WEIGHT == ItemClass::SkillBook) return {"技能", Level(item.item_lv)};
    if (item.N2_WEIGHT == ItemClass::RuneMaterial) return {"符文材料", Level(item.item_lv)};
    if (item.N2_WEIGHT == ItemClass::Rune) return {"符文", ""};
    const int use = item.N2_WEIGHT == ItemClass::BeastGoods ? item.use_type : 0;
    // A level of 0 in the table is shown as level 1.
    return {use == BeastToy    ? "战兽玩具"
            : use == BeastFeed ? "战兽饲料"
            : use == BeastCard ? "战兽卡"
                               : "道具",
            Level(item.N2_RESERVED ? item.N2_RESERVED : 1)};
}

/// Of a skill's book.
std::string EffectInBattle(const DB_ITEMDBProperty& book)
{
    const auto* skill = DB_MAGICDBAsset::Instance().Find(book.skill_id);
    // The damage sentence is added only if the skill's row exists and has a power above 0. A power
    // of 150 with a cast_distance of 3 reads as 150% of a normal attack at a range of 3 cells.
    return Say(book.att_desc) + (skill && skill->N1_POWER > 0
                                     ? Say("伤害为普通攻击的{0}%，射程{1}格。", skill->N1_POWER, book.cast_distance)
                                     : "");
}
} // namespace

std::string HintText::DescriptionOf(const DB_ITEMDBProperty& item)
{
    // Traded beast goods get 0 here, so they pass by the toy, feed and card texts and can reach
    // the source line at the end.
    const int use = item.N2_WEIGHT == ItemClass::BeastGoods && !IsTraded(item) ? item.use_type : 0;
    if (use == BeastToy || use == BeastFeed) return Say(item.S16_DESC, item.cd, item.cast_distance);
    if (use == BeastCard)
    {
        const auto& beasts = Battle_BeastAsset::Instance().ProList;
        // A card is tied to its beast by the icon column, which holds the card's item id. Without
        // such a beast the line about the hero's level stays empty.
        const auto beast = std::ranges::find(beasts, item.ID32(), &Battle_BeastProperty::icon);
        return Lines{Say(item.S16_DESC) + Say("{0}型战兽", Say(ZCommonFunction::GetBeastTypeName(item.S16_JOB))),
                     beast == beasts.end() ? "" : Say("携带需求英雄等级：{0}", beast->needlv)};
    }
    if (item.N2_WEIGHT == ItemClass::SkillBook) return Lines{EffectInBattle(item), TermsOf(item)};
    if (item.N2_WEIGHT == ItemClass::BeastSkill) return Lines{Say(item.S16_DESC), EffectInBattle(item), TermsOf(item)};
    constexpr int32_t secondsADay = 86'400;
    if (item.N2_WEIGHT == ItemClass::Rune && !item.S255_ATTLIST.empty())
    {
        // Only the first attribute is told. The days are whole ones: a cd of 604'800 gives 7, and
        // 100'000 gives 1.
        const auto& gift = item.S255_ATTLIST[0];
        return Say(item.S16_DESC) + "\n" +
               Say("镶嵌后{0}+{1}，持续{2}天。", Say(DB_ATTSCOREAsset::Instance().GetProperty(gift.type).S32_ATTNAME),
                   ZCommonFunction::GetAttValueDest(gift.type, gift.num), item.cd / secondsADay);
    }
    if (item.is_box == 1) return Lines{Say(item.S16_DESC), ContentsOf(item)};
    // For a traded item the source takes the place of the description; the description comes back
    // when no source is found.
    const std::string source = IsTraded(item) ? HintText::SourceOf(item.ID32()) : "";
    return source.empty() ? Say(item.S16_DESC) : Say("来源：{0}。", source);
}

std::string HintText::WhereUsed(const DB_ITEMDBProperty& item)
{
    const bool isBook = item.N2_WEIGHT == ItemClass::SkillBook || item.N2_WEIGHT == ItemClass::BeastSkill;
    // Books say where they are learnt, other items what they are used for.
    return item.used_at.empty() ? "" : Say(isBook ? "学习：{0}。" : "用于：{0}。", Say(item.used_at));
}

static constexpr const char* cityShop = "商店（在城池一栏）";
static bool IsInCityShop(int32_t itemId)
{
    // Only rows of type 1 that are on show count, so a hidden row doesn't send the player to the
    // shop.
    const auto sells = [itemId](const ShopDataProperty& row)
    { return row.type == 1 && row.item_id == itemId && row.is_show != 0; };
    return std::ranges::any_of(ShopDataAsset::Instance().ProList, sells);
}

// The first answer ends the search: gold and workers have fixed texts, then comes a building that
// makes the item, and only without one the cities. An empty result tells OriginOf to look among
// the givers.
std::string HintText::SourceOf(int32_t itemId, bool namesShop)
{
    // A mill is judged by its Foods, another building by the first entry of yield_res alone;
    // further yields are not looked at.
    const auto makes = [itemId](const buildingProperty& row)
    {
        return row.Is(BuildingKind::Mill) ? DataHaveBuildingInfo::Mill().Foods.contains(itemId)
                                          : !row.yield_res.empty() && row.yield_res[0] == itemId;
    };
    if (itemId == GoldItem) return Say("民居交的税");
    if (itemId == WorkerItem) return Say("新建或升级的民居，再点移民");
    const auto& rows = buildingAsset::Instance().ProList;
    // Where several rows make the item, the first in the table gives both the name and the level.
    if (const auto maker = std::ranges::find_if(rows, makes); maker != rows.end())
    {
        // With a need_level of 12, a player at level 9 reads the name with "12级起可建" behind it, and
        // from 12 on the name alone.
        const bool isOpen = CityManage::Instance().mUserData.lv >= maker->need_level;
        std::vector<std::string> ways{isOpen ? Say(maker->name)
                                             : Say("{0}（{1}级起可建）", Say(maker->name), maker->need_level)};
        // Lack passes false and names the shop itself, once for the whole list.
        if (namesShop && IsInCityShop(itemId)) ways.push_back(Say(cityShop));
        return ZCommonFunction::Listed(ways);
    }
    std::vector<std::string> cities;
    for (const city_mapProperty& city : city_mapAsset::Instance().ProList)
        if (std::ranges::count(city.cell_goods, itemId) > 0) cities.push_back(Say(city.name));
    return ZCommonFunction::Listed(cities);
}

namespace
{
bool IsInMall(int32_t id)
{
    return std::ranges::count(SLGShopDataAsset::Instance().ProList, id, &SLGShopDataProperty::item_id) > 0;
}

/// The fights, gifts and workshops of the territory that bring it.
std::string GiversOf(int32_t id)
{
    // Counts the rows whose given member equals the id, so one test serves tables with different
    // row types.
    const auto holds = [id](const auto& list, auto member) { return std::ranges::count(list, id, member) > 0; };
    std::vector<std::string> givers;
    const auto add = [&](bool gives, const std::string& name)
    {
        // Compares translated names, so that many wild animals that drop the same thing give "打猎"
        // only once.
        if (gives && !std::ranges::count(givers, Say(name))) givers.push_back(Say(name));
    };
    constexpr int32_t wild = 1, nest = 3;
    for (const DB_ITEMDBProperty& box : DB_ITEMDBAsset::Instance().ProList)
        add(box.is_box == 1 && holds(box.attr_data, &S255_ATTLISTBLE_DATA::type), box.S16_NAME);
    for (const MonsterProperty& prey : MonsterAsset::Instance().ProList)
        add(holds(prey.res_awards, &res_awards_Data::id), prey.type == wild   ? "打猎"
                                                          : prey.type == nest ? "巢穴"
                                                                              : prey.name);
    for (const WarBeastBossProperty& boss : WarBeastBossAsset::Instance().ProList)
        add(holds(boss.awardes, &Params::param_0), "战兽挑战");
    add(holds(warbeastawardAsset::Instance().ProList, &warbeastawardProperty::itemid), "战兽挑战");
    add(holds(SigninDataAsset::Instance().ProList, &SigninDataProperty::task_awarde), "签到");
    // Types below 3 belong to the smithy, from 3 on to the kitchen.
    for (const Forging_DataProperty& recipe : Forging_DataAsset::Instance().ProList)
        add(recipe.item_id == id, recipe.type < 3 ? "铁匠铺" : "厨房");
    add(holds(Recipe_DataAsset::Instance().ProList, &Recipe_DataProperty::item_id), "厨房");
    const DB_ITEMDBProperty& item = ItemRow(id);
    // These two are told from the item's own row, with no table of drops behind them; beast
    // equipment counts only with N2_RESERVED above 0.
    add(item.N2_WEIGHT == ItemClass::Rune, "铁匠铺");
    add(item.N2_WEIGHT == ItemClass::BeastEquip && item.N2_RESERVED > 0, "升阶");
    return ZCommonFunction::Listed(givers);
}

/// Whoever makes, sells or gives it.
std::string OriginOf(int32_t id, bool namesShop = true)
{
    // The mall wins over other origins and spares the search. GiversOf comes last, since it runs
    // through whole tables.
    if (IsInMall(id)) return Say("商城");
    const std::string source = HintText::SourceOf(id, namesShop);
    return source.empty() ? GiversOf(id) : source;
}
} // namespace

std::string HintText::WayTo(int32_t era)
{
    return Say("要先进入{0}。", ZCommonFunction::GetEraName(era)) + " " + Say("点左上方的时代，看还缺什么。");
}

std::string HintText::FromWhom(int32_t id)
{
    // Silent for ids with a row in itemAsset and for what the mall sells. SourceOf isn't asked
    // here, as DescriptionOf already does that for traded items.
    const std::string givers = itemAsset::Instance().Find(id) || IsInMall(id) ? "" : GiversOf(id);
    return givers.empty() ? "" : Say("来源：{0}。", givers);
}

std::string HintText::Shortage(const std::string& refusal, int32_t itemId)
{
    const std::string origin = OriginOf(itemId);
    return origin.empty() ? refusal : refusal + " " + Say("来源：{0}。", origin);
}

// Gathers in one pass what is short and where to get it. With 3 held of 10 wanted the entry reads
// "3/10"; an item with enough is skipped, and if nothing is short the result is empty.
std::string HintText::Lack(const Amounts& wanted, const std::function<int32_t(int32_t)>& held)
{
    std::vector<std::string> missing, origins;
    bool isSold = false; // the shop is named once for all
    for (const auto [id, num] : wanted)
    {
        if (held(id) >= num) continue;
        missing.push_back(fmt::format("{} {}/{}", Say(ItemRow(id).S16_NAME), held(id), num));
        isSold = isSold || IsInCityShop(id);
        // Asked without the shop, so that goods from the same building give equal texts and merge
        // into one.
        if (const std::string origin = OriginOf(id, false); !origin.empty() && !std::ranges::count(origins, origin))
            origins.push_back(origin);
    }
    // Also covers goods that are in the shop but have no maker, for which SourceOf never names it.
    if (isSold) origins.push_back(Say(cityShop));
    using ZCommonFunction::Listed;
    return missing.empty()   ? ""
           : origins.empty() ? Say("{0}不足。", Listed(missing))
                             : Say("{0}不足。来源：{1}。", Listed(missing), Listed(origins));
}

std::string HintText::RuneValue(const DB_ITEMDBProperty& rune)
{
    if (rune.S255_ATTLIST.empty()) return "";
    return "+" + ZCommonFunction::GetAttValueDest(rune.S255_ATTLIST[0].type, rune.S255_ATTLIST[0].num);
}

void UIBuildHintInfo::HoveringItem(int32_t itemId, int32_t numble)
{
    const DB_ITEMDBProperty& item = ItemRow(itemId);
    // The kind is still a key, so it goes through Say below; the level is ready to show.
    const auto [kind, level] = KindOf(item);
    const bool isRune = item.N2_WEIGHT == ItemClass::Rune;
    // Kept, because it serves both as the test for a merchant's good and as the text.
    const std::string towns = TownsWith(itemId);
    Write(
        {{"F_NameText",
          NameOf(item, isRune ? HintText::RuneValue(item) + (item.item_lv == 2 ? Say("(强化)") : "") : "")},
         {"F_TypeText", Say(kind)},
         {"F_LvText", level},
         {"F_NumText", Count(numble)},
         {"F_InfoText", towns.empty() ? Lines{}
                                      : Lines{Say("价  格：{0}", item.price), Say("重  量：{0}", item.weight),
                                              Say("商人可在{0}买到。", towns)}},
         {"F_DescText", Lines{HintText::DescriptionOf(item), HintText::WhereUsed(item), HintText::FromWhom(itemId)}}});
}

void UIBuildHintInfo::HoveringSkill(int32_t itemId, int32_t num)
{
    const DB_ITEMDBProperty& book = ItemRow(itemId);
    // Made once, since a hero's book repeats it behind the duel effect and the battle effect.
    const std::string terms = TermsOf(book);
    // Below 1, num means that no books are counted: the plain name stands without its level, and
    // the number's label stays empty.
    Write(
        {{"F_NameText", num < 1 ? NameOf(book) : Say("《{0}{1}级》", NameOf(book), book.item_lv)},
         {"F_NumText", Count(std::max(0, num))},
         {"F_TypeText", Say("类型:技能")},
         {"F_LvText", Level(book.item_lv)},
         {"F_DescText", book.N2_WEIGHT == ItemClass::BeastSkill // beasts don't duel
                            ? Lines{EffectInBattle(book), terms}
                            : Lines{Say("单挑效果：{0}{1}", Say(book.S16_DESC), terms),
                                    Say("战场效果：{0}{1}", EffectInBattle(book), terms), HintText::WhereUsed(book)}}});
}

void UIBuildHintInfo::HoveringFoodItem(int32_t itemId, int32_t numble)
{
    const DB_ITEMDBProperty& food = ItemRow(itemId);
    Write({{"F_NameText", NameOf(food)},
           {"F_NumText", Count(numble)},
           {"F_DescText", Lines{Say(food.S16_DESC), HintText::FromWhom(itemId)}},
           {"F_AttDescText", In("2FFF00", Say(food.att_desc))}});
}

void UIBuildHintInfo::HoveringCookbook(int32_t itemId, int32_t numble)
{
    // The page's skill_id is the item id of the dish, hence the two lookups. In the text {0} is
    // the page's level, {1} the product's name and {2} what NameOf makes of it.
    HoveringRecipe(itemId, numble, "需要烹饪：{0}级\\n\\n上面记载着如何烹制一份可口的:{1}。\\n\\n{2}",
                   Say(ItemRow(ItemRow(itemId).skill_id).att_desc));
}

void UIBuildHintInfo::HoveringForging(int32_t itemId, int32_t numble)
{
    const DB_ITEMDBProperty& product = ItemRow(ItemRow(itemId).skill_id);
    // A product without attributes has nothing to give when worn, so the last argument is empty.
    HoveringRecipe(itemId, numble, "需要锻造：{0}级\\n\\n上面记载着如何锻造 {1} 的方法。\\n\\n{2}",
                   product.S255_ATTLIST.empty() ? "" : Say("装备后{0}", HintText::TroopGifts(product)));
}

void UIBuildHintInfo::HoveringRecipe(int32_t itemId, int32_t numble, const char* about, const std::string& gives)
{
    const DB_ITEMDBProperty &page = ItemRow(itemId), &product = ItemRow(page.skill_id);
    // Found by the product's id, not the page's. It may be null, and then the list of needs is
    // left empty.
    const Forging_DataProperty* recipe = Forging_DataAsset::Instance().GetPro(page.skill_id);
    std::string needs;
    if (recipe)
        for (const Params& need : recipe->forg_need_res)
            needs += (needs.empty() ? "" : Say("、")) + In("FFD300", Say(ItemRow(need.param_0).S16_NAME)) + "(" +
                     std::to_string(need.param_1) + ")";
    Write({{"F_NameText", NameOf(page)},
           {"F_NumText", Count(numble)},
           {"F_BangDingLvText", (page.N2_ANICOUNT == 1 ? Say("【绑定道具】") + "\n\n" : "") +
                                    ZCommonFunction::TranslationChamgeString(
                                        about, {page.N2_RESERVED, Say(product.S16_NAME), NameOf(product)})},
           {"F_DescText", Lines{Say(product.S16_DESC), HintText::FromWhom(itemId)}},
           {"F_AttDescText", In("4BFF00", gives)},
           {"F_NeedResDescText", recipe ? Say("需要：{0}", needs) : ""}});
}

void UIBuildHintInfo::HoveringFlag(int32_t proId)
{
    const Kingdom_FlagProperty& flag = Kingdom_FlagAsset::Instance().GetProperty(proId);
    Write({{"F_NameText", Say(flag.name)}, {"F_DescText", Say(flag.describe)}});
}

void UIBuildHintInfo::HoveringWarBeast(const WarBeast& beast)
{
    // The experience wanted is read from the heroes' level table at the beast's level. A heroId
    // other than 0 means that a hero carries it.
    Write(
        {{"F_NameText",
          ZCommonFunction::HeroQualityColor(ZCommonFunction::GetBeastName(beast.proId, beast.name), beast.quality)},
         {"F_InfoText",
          Lines{Say("携带需求英雄等级：{0}", Battle_BeastAsset::Instance().GetProperty(beast.proId).needlv),
                Say("星级：{0}", beast.star), Say("等级：{0}", beast.lv), Say("忠诚度：{0}", beast.fidelity),
                Say("经验值：{0}/{1}", beast.exp, HeroLvDataAsset::Instance().GetProperty(beast.lv).exp),
                Say("体力值：{0}/{1}", beast.curHp, beast.totalHp), Say("精力值：{0}/{1}", beast.curMp, beast.totalMp),
                In("DBDFBC", Say(beast.heroId ? "状态：已携带" : "状态：未携带"))}}});
}

void UIBuildHintInfo::OnHoveringHeroClothesHint(int32_t itemId)
{
    const DB_ITEMDBProperty& clothes = ItemRow(itemId);
    Write({{"F_NameText", Say(clothes.S16_NAME)},
           {"F_PosText", Lines{Say(clothes.S16_DESC), HintText::FromWhom(itemId)}},
           {"F_TypeText", Say("类型：英雄时装")}});

    // It has a figure for each nation; a player without one sees the first.
    const auto nation = static_cast<size_t>(std::max(1, CityManage::Instance().mUserData.nationId) - 1);
    auto& figure = *Object().Find("F_TitleImageAnims")->Get<FrameAnimatorModes>();
    // With three figures in the row, nation 3 has index 2 and is shown, while nation 4 has index 3
    // and is not. It is set both ways because the same tooltip serves the next clothes too, and
    // the return below keeps the index in range.
    figure.Object().Parent()->SetActive(nation < clothes.S255_ATTLIST.size());
    if (nation >= clothes.S255_ATTLIST.size()) return;
    constexpr int facingUs = 4, endless = -1;
    figure.InitSetting(clothes.S255_ATTLIST[nation].type, "animator", -1, 0);
    figure.SetAnimator(0, "animator", facingUs, endless, 1);
    figure.UseFrameSpeed(0.15f);
}
