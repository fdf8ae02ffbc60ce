/*
 * Works out a soldier's figures and writes them as text. The bare figures come from his table row.
 * For the player's own soldiers a map of gifts is laid over them: studies first, then the union's
 * percentage on the sum. The text shows the total and the gift, so that map has to hold
 * differences from the bare figure, not totals.
 */
#include "common/UnitStats.h"

#include "common/Studies.h"
#include "common/Texts.h"
#include "config/tables/UnitTables.h"
#include "records/online/CityManage.h"

#include <algorithm>
#include <fmt/format.h>
#include <fmt/ranges.h>

namespace
{
/// By what the player's union has studied.
int32_t RaisedByUnion(int32_t figure, EAttr att)
{
    // For Maxac the percentage also works on bareSkin, which is added before the raise and taken
    // off again after it.
    const int32_t below = att == Maxac ? Studies::bareSkin : 0;
    // The first gift that matches decides; later ones of the same kind aren't added up.
    for (const ZModel::SoldierAttData& gift : CityManage::Instance().SoldierAttDataList)
        if (gift.useType == Studies::allInPercent && gift.attType == att)
            return Studies::Raised(below + figure, gift.num) - below;
    return figure;
}
constexpr int32_t life = 2, attack = 5, defence = 11, plunder = 27;
using Gifts = std::map<int32_t, int32_t>; // by EAttr

/// To the player's own soldiers: from studies, from his union, and from that hero or, for 0, in the city.
Gifts GiftsTo(const DB_MONSTERDBProperty& row, int64_t heroId)
{
    Gifts gifts = CityManage::Instance().GetSoldierAtt(row.N1_TYPE, heroId);
    const auto gift = gifts.find(Maxdc);
    const int32_t plain = UnitStats::GetAtt(row, attack) + (gift == gifts.end() ? 0 : gift->second);
    // Has to come before the loop, so that the union's percentage covers the studied attack too.
    if (const int32_t studied = Studies::AddedToAttack(plain, row.ID32())) gifts[Maxdc] += studied;
    for (const auto& [att, given] : {std::pair{life, Maxhp}, {attack, Maxdc}, {defence, Maxac}})
    {
        const int32_t bare = UnitStats::GetAtt(row, att), figure = bare + (gifts.contains(given) ? gifts[given] : 0);
        // Replaces the gift by all that lies above the bare figure: with 100 bare and 10 given, a
        // raise from 110 to 121 makes it 21. An unchanged figure gets no new entry, and so no "+0"
        // in the text.
        if (const int32_t raised = RaisedByUnion(figure, given); raised != figure) gifts[given] = raised - bare;
    }
    return gifts;
}

std::string WithGift(const DB_MONSTERDBProperty& row, int32_t att, const Gifts& gifts)
{
    const auto gift = gifts.find(att == life ? Maxhp : att == attack ? Maxdc : Maxac);
    if (gift == gifts.end()) return std::to_string(UnitStats::GetAtt(row, att));
    return fmt::format("{} <color=#00FF00>+{}</color>", UnitStats::GetAtt(row, att) + gift->second, gift->second);
}
} // namespace

int32_t UnitStats::GetAtt(const DB_MONSTERDBProperty& row, int32_t att)
{
    const auto found = std::ranges::find(row.S64_ATTRIBUTE, att, &S64_ATTRIBUTE_Data::id);
    return found == row.S64_ATTRIBUTE.end() ? 0 : found->num;
}

UnitStats::Strength UnitStats::OwnStrength(const DB_MONSTERDBProperty& row)
{
    const Gifts gifts = GiftsTo(row, 0);
    return {WithGift(row, life, gifts), WithGift(row, attack, gifts), WithGift(row, defence, gifts)};
}

std::string UnitStats::GetUnitAtt(int32_t proId, bool isother, int64_t heroId)
{
    const DB_MONSTERDBProperty& row = DB_MONSTERDBAsset::Instance().GetProperty(proId);
    // With an empty map WithGift falls back to the bare figures.
    const Gifts gifts = isother ? Gifts() : GiftsTo(row, heroId);
    using ZCommonFunction::TranslationString;
    // The table's walking speed is in thousandths, so 1500 shows as 1.50. Plunder is shown bare
    // even for the player's own soldiers.
    const std::string lines[] = {
        TranslationString("生命值：{0}", {WithGift(row, life, gifts)}),
        TranslationString("攻击力：{0}", {WithGift(row, attack, gifts)}),
        TranslationString("防御力：{0}", {WithGift(row, defence, gifts)}),
        TranslationString("攻击距离：{0}", {row.N1_ATT_RANGE}),
        TranslationString("战场移动速度：{0:F2}", {static_cast<float>(row.N2_WALK_SPD) / 1000}),
        TranslationString("占用人口：{0}", {row.people}),
        TranslationString("掠夺力：{0}", {GetAtt(row, plunder)}),
    };
    return fmt::to_string(fmt::join(lines, "\n"));
}
