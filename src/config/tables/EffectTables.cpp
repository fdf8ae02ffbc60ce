/*
 * Turns the sound text of effect rows into sounds grouped by their first part, and hides rows that
 * a list file names. The hiding looks up a row of DB_EFFECT_CFGAsset, so that table must have its
 * rows by then.
 */
#include "config/tables/EffectTables.h"

#include "config/TableList.h"
#include "engine/Failures.h"
#include "engine/files/Files.h"
#include "engine/scene/FieldText.h"
#include "framework/Debuge.h"
#include "framework/ZEngineManager.h"

#include <fmt/format.h>
#include <set>

CSV_TABLE(DB_EFFECT_STYLEAsset)
CSV_TABLE(DB_EFFECT_CFGAsset)
CSV_TABLE(DB_ACTION_CFGAsset)

namespace
{
void ReadSounds(DB_EFFECT_CFGProperty& row)
try
{
    const std::string& text = row.S255_SOUND;
    // A lone entry with "None" in it means no sound; once there is a bar, the entries are read one
    // by one.
    if (text.empty() || (text.find('|') == text.npos && text.find("None") != text.npos)) return;
    for (const std::string_view piece : SplitText(text, '|'))
    {
        const auto parts = SplitText(piece, '#');
        if (parts.size() < 4) throw std::invalid_argument("a sound has four parts");
        if (parts.size() > 4) Debuge::LogError("EFFECT表大于4个 ID=" + row.Only_id);
        S255_EFFECT_SOUND_DATA sound{.name = std::string(parts[1])};
        FromText(parts[0], sound.ainim);
        FromText(parts[2], sound.time);
        FromText(parts[3], sound.probability);
        // 1#hit#5#100 is filed under 1 as "hit", with time 5 and probability 100.
        row.SoundDict[sound.ainim].push_back(std::move(sound));
    }
}
catch (const std::invalid_argument& failure)
{
    // A bad entry ends the reading of this row, but the sounds before it stay.
    Failures::Report(fmt::format("技能表={}  {}", row.Only_id, failure.what()));
}
} // namespace

void DB_EFFECT_STYLEAsset::InitData()
{
    std::string list = Files::Read(ZEngineManager::ASSETBUNDLE() + "/MapData/Text/del_effect_data.txt").value_or("");
    // A carriage return left at the end of a line would keep it from matching an id.
    std::erase(list, '\r');
    const auto lines = SplitText(list, '\n');
    const std::set hidden(lines.begin(), lines.end());
    for (DB_EFFECT_CFGProperty& row : ProList)
    {
        if (hidden.contains(row.Only_id) && DB_EFFECT_CFGAsset::Instance().Of(row).S30_ACT_PATH != "Magic")
            row.Is_Show = false;
        ReadSounds(row);
    }
}
