/*
 * Unpacks the packed texts of the skill and floating-damage tables into structures that can be
 * looked up. In the skill rows a bar parts the entries, a minus the fields of a level and "#" the
 * parts of an effect. The InitData methods handle one row at a time, so a malformed row is
 * reported and the rest are still read. GetSkillImage and GetNamePro search the results.
 */
#include "config/tables/SkillTables.h"

#include "config/TableList.h"
#include "engine/Failures.h"
#include "engine/scene/FieldText.h"
#include "framework/Debuge.h"

#include <fmt/format.h>

CSV_TABLE(DB_MAGICDBAsset)
CSV_TABLE(DB_FX_EFFECT_STYLEAsset)
CSV_TABLE(DB_FLY_DAMAGEAsset)
CSV_TABLE(DB_COLOR_STYLEAsset)
CSV_TABLE(DB_MUSICDBAsset)

namespace
{
/// Reads the parts of a text, one into each value. Throws when there are fewer than `least`.
template <class... Values>
void ReadParts(std::string_view text, size_t least, Values&... values)
{
    const auto parts = SplitText(text, '#');
    if (parts.size() < least) throw std::invalid_argument(fmt::format("too few parts in \"{}\"", text));
    // The comma fold runs from left to right, so the order of the arguments is the order in the
    // text. Values beyond the last part keep what they held before the call.
    size_t next = 0;
    ((next < parts.size() ? FromText(parts[next++], values) : void()), ...);
}

/// A minus would divide the cell, so a plus stands for it.
float ReadOffset(std::string_view text)
{
    const bool isNegative = text.find('+') != text.npos;
    float value = 0;
    // The comparison result is the number of characters to skip: +12 loses its plus and becomes
    // -12, while 12 is read from its start. The plus is expected in front.
    FromText(text.substr(isNegative), value);
    return isNegative ? -value : value;
}

S255_EFFECT_Data ReadSkillEffect(std::string_view text, const DB_MAGICDBProperty& row)
{
    S255_EFFECT_Data effect;
    // The offsets are read as text first, since a plus in them needs ReadOffset; they are 0 when
    // the text stops short of them.
    std::string x = "0", y = "0";
    ReadParts(text, 3, effect.type, effect.id, effect.delayframCount, effect.node, x, y, effect.isRorate, effect.angle,
              effect.fly, effect.gravity, effect.speed);
    effect.x = ReadOffset(x);
    effect.y = ReadOffset(y);
    effect.xs = row.S255_OFFSETX;
    effect.ys = row.S255_OFFSETY;
    return effect;
}

void ReadSkillLevels(DB_MAGICDBProperty& row)
{
    if (row.S255_EFFECT.empty()) return;
    for (const std::string_view entry : SplitText(row.S255_EFFECT, '|'))
    {
        const auto fields = SplitText(entry, '-');
        if (fields.size() < 2) throw std::invalid_argument("a level has no icon");
        int lv = 0;
        FromText(fields[0], lv);
        MAGIC_EFFECT_DATA& level = row.EFFECTDict[lv]; // what comes before a fault stays
        // If a level comes twice, the later entry replaces the earlier one, effects included.
        level = {.lv = lv, .icon = std::string(fields[1])};
        // The fields after the level and icon are effects, and those with id 0 are dropped. So
        // 3-fire-1#0#0-1#7#0 gives level 3 the icon "fire" and one effect, with id 7.
        for (size_t i = 2; i < fields.size(); ++i)
            if (S255_EFFECT_Data effect = ReadSkillEffect(fields[i], row); effect.id != 0)
                level.S255_EFFECT.push_back(std::move(effect));
    }
}

void ReadSkillSounds(DB_MAGICDBProperty& row)
{
    if (row.S255_MUSIC.empty()) return;
    for (const std::string_view entry : SplitText(row.S255_MUSIC, '|'))
    {
        S255_MUSIC_Item_Data sound;
        int local = 0;
        // The index, name and sex are required; without a fourth part the sound isn't local.
        ReadParts(entry, 3, sound.index, sound.name, sound.sex, local);
        sound.islocal = local != 0;
        row.MusicDict[sound.index].push_back(sound);
    }
}

void ReadStations(DB_FLY_DAMAGEProperty& row)
{
    using Station = S32_OWN_PARAM_Data;
    // The keys 1 to 6 pick a member through this array, so its order must match the numbers of the
    // members.
    constexpr std::optional<PARAM_Data> Station::* slots[] = {&Station::param_1, &Station::param_2, &Station::param_3,
                                                              &Station::param_4, &Station::param_5, &Station::param_6};
    if (row.S32_OWN_PARAM.find('|') == std::string::npos) return;
    // No key exceeds this, so the first entry opens a station and back() below has something to
    // refer to.
    int lastKey = INT32_MAX;
    for (const std::string_view entry : SplitText(row.S32_OWN_PARAM, '|'))
    {
        PARAM_Data step;
        ReadParts(entry, 2, step.param_0, step.param_1, step.param_2);
        // A key that doesn't rise begins a new station: the keys 1, 2, 4, 1, 3 make one station of
        // 1, 2, 4 and another of 1, 3. A key outside 1 to 6 takes part in this comparison but
        // isn't stored.
        if (step.param_0 <= std::exchange(lastKey, step.param_0)) row.paramList.emplace_back();
        if (step.param_0 >= 1 && step.param_0 <= 6) row.paramList.back().*slots[step.param_0 - 1] = step;
    }
}
} // namespace

void DB_MAGICDBAsset::InitData()
{
    for (DB_MAGICDBProperty& row : ProList) try
        {
            // A fault in the levels also skips the row's sounds.
            ReadSkillLevels(row);
            ReadSkillSounds(row);
        }
        catch (const std::invalid_argument& failure)
        {
            Failures::Report(fmt::format("技能表={}  {}", row.Only_id, failure.what()));
        }
}

const MAGIC_EFFECT_DATA* DB_MAGICDBAsset::GetSkillImage(int skillId, int lv) const
{
    const DB_MAGICDBProperty* row = Find(skillId);
    if (!row) return nullptr;
    // With levels 1, 5 and 10, a request for 7 finds 10 as the first above and steps back to 5. A
    // request for 0 finds the very first, with nothing before it to step back to.
    const auto above = row->EFFECTDict.upper_bound(lv);
    return above == row->EFFECTDict.begin() ? nullptr : &std::prev(above)->second;
}

void DB_FLY_DAMAGEAsset::InitData()
{
    for (DB_FLY_DAMAGEProperty& row : ProList) try
        {
            ReadStations(row);
        }
        catch (const std::invalid_argument& failure)
        {
            Failures::Report(fmt::format("飘字表={}  {}", row.Only_id, failure.what()));
        }
}

const DB_MUSICDBProperty* DB_MUSICDBAsset::GetNamePro(std::string_view name) const
{
    return First([&](const auto& row) { return row.S32_NAME == name; });
}
