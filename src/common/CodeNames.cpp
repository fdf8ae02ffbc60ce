/*
 * Turns codes into the words and frames that players see. Most functions look a code up in a small
 * table through Pick, which also settles what unknown codes give; the lands go by ranges, and some
 * names come from the config tables. Some tables hold keys or texts for TranslationString, while
 * others hold the final words and are returned untranslated. The place in a table is the code, so
 * entries must keep their order.
 */
#include "common/CodeNames.h"

#include "common/Colours.h"
#include "common/CompositeFormat.h"
#include "common/Sprites.h"
#include "common/Texts.h"
#include "config/DataManager.h"
#include "config/tables/ItemTables.h"
#include "config/tables/UnitTables.h"

#include <iterator>

namespace ZCommonFunction
{
namespace
{
/// The names of the codes from `first` on.
template <size_t count>
const char* Pick(const char* const (&names)[count], int32_t code, int32_t first, const char* other = "")
{
    // The lower bound is tested first, so the subtraction can't go negative. With four names from
    // 1 on, code 3 gives names[2] and code 5 gives `other`.
    return code >= first && code - first < static_cast<int32_t>(count) ? names[code - first] : other;
}
} // namespace

std::string GetHeroStateText(int32_t state)
{
    // The keys don't run in step with the codes: 3 is "2001" and 5 is "1981". From code 25 on, the
    // entry is itself the text given to TranslationString.
    static constexpr const char* texts[] = {
        "1978",       "1979",       "1980",       "2001",       "2000",          "1981",       "1982",       "1983",
        "1984",       "1985",       "1986",       "1987",       "1988",          "1989",       "1990",       "1991",
        "1992",       "1993",       "1994",       "1995",       "1996",          "1997",       "1998",       "1999",
        "2002",       "极限挑战中", "战场排队中", "战场战斗中", "自动竞技场中",  "自动战场中", "单挑匹配中", "单挑中",
        "驻扎营寨中", "战兽挑战中", "荣耀准备中", "荣耀战斗中", "雪猿BOSS战斗中"};
    return TranslationString(Pick(texts, state, 0, "1977"));
}

std::string GetUnionJobName(int32_t officer)
{
    static constexpr const char* jobs[] = {"1973", "1974", "1975", "1976"};
    return TranslationString(Pick(jobs, officer, 0, "1973"));
}

std::string GetNationName(int32_t nation)
{
    return nation == 0 ? "" : TranslationString(DataManager::GetNationName(nation));
}

std::string GetNationCampName(int32_t nation)
{
    static constexpr const char* colours[] = {"00B8FF", "20FF00", "FF0010", "FF0010"};
    const char* colour = Pick(colours, nation, 1);
    // The empty colour doubles as the range test, so the nation's name is looked up only for 1 to
    // 4.
    return *colour ? SetStrColor(TranslationString(DataManager::GetNationName(nation)), colour)
                   : SetStrColor("--", "FFFFFF");
}

std::string GetEraName(int32_t era) { return TranslationString(DataManager::EraName(era)); }

std::string GetLangName(int32_t icon)
{
    static constexpr struct
    {
        int32_t first, last;
        const char* name;
    } lands[] = {{1, 9, "2003"},     {10, 18, "2004"},   {19, 65, "2005"},   {66, 101, "2006"},  {102, 136, "2007"},
                 {137, 159, "2008"}, {160, 186, "2009"}, {187, 209, "2010"}, {210, 236, "2011"}, {300, 326, "2011"}};
    // Both ends of a range belong to it: 65 is still "2005" and 66 is "2006". Icons from 237 to
    // 299 lie in a gap and give an empty text.
    for (const auto& land : lands)
        if (icon >= land.first && icon <= land.last) return TranslationString(land.name);
    return "";
}

std::string GetSoldierTypeName(int32_t type)
{
    if (type < 1 || type > 7) return "野怪";
    return type <= 2 || type == 4 ? "特种近战兵种" : "特种远程兵种"; // shields, pikes and horsemen fight at close range
}

std::string GetTreasuerTypeName(int32_t kind)
{
    static constexpr const char* kinds[] = {"坐骑", "兵器", "兵书", "典籍", "宝物"};
    return Pick(kinds, kind, 1, kinds[0]);
}

std::string GetDispositionName(int32_t nature)
{
    static constexpr const char* natures[] = {"莽撞", "刚胆", "冷静", "慎重"};
    return Pick(natures, nature, 1, natures[0]);
}

std::string GetBeastTypeName(int32_t nature)
{
    static constexpr const char* natures[] = {"狂野", "狡诈", "体魄", "智慧"};
    return Pick(natures, nature, 1);
}

std::string GetBeastName(int32_t proId, const std::string& name)
{
    const auto* kind = Battle_BeastAsset::Instance().Find(proId);
    // Only a name equal to the one in its kind's row is translated. Any other, or one of an
    // unknown kind, is returned as it was given.
    return kind && kind->name == name ? TranslationString(name) : name;
}

std::string GetSoldierAttName(int32_t scope)
{
    static constexpr const char* scopes[] = {"全等级全刀盾兵", "全等级全长枪兵", "全等级全远程兵", "全等级全骑兵",
                                             "全等级全巨弩",   "全等级全投头车", "全等级全兵种"};
    return TranslationString(Pick(scopes, scope, 1));
}

std::string GetAttValueDest(int32_t type, int32_t val)
{
    switch (DB_ATTSCOREAsset::Instance().GetProperty(type).N1_VALUE_TYPE)
    {
    case 2:
        return std::to_string(val) + "%";
    case 3:
        // The value becomes a float before the division, which would otherwise drop the fraction:
        // 1250 gives "12.50%".
        return CompositeFormat::Number(static_cast<float>(val) / 10000 * 100, "F2") + "%";
    default:
        return std::to_string(val);
    }
}

void SetQualityBg(int32_t quality, ZCImage& image)
{
    static constexpr const char* frames[] = {"162", "161", "180", "178", "179", "197"};
    // Pick gives an empty text outside 1 to 6, and then the picture isn't touched.
    if (const char* frame = Pick(frames, quality, 1); *frame)
        SwitchSprite(image, std::string("UI2/Folder4/Common_atlas0_") + frame);
}
} // namespace ZCommonFunction
