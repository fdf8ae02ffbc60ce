/*
 * Reads the links and the music and weather settings out of the map rows. Links are copied into
 * codeDict under the code they name, and those with a name also into the row. GetMapList and
 * GetDoor then answer from codeDict alone, so they find nothing before InitData has run.
 */
#include "config/tables/MapTables.h"

#include "config/TableList.h"
#include "engine/Failures.h"
#include "engine/scene/FieldText.h"
#include "engine/text/SmallLetters.h"

CSV_TABLE(DB_MAPDBAsset)
CSV_TABLE(Map_DataAsset)

namespace
{
void ReadMapParams(DB_MAPDBProperty& row)
{
    for (const std::string_view entry : SplitText(row.S256_PARAM, '|'))
    {
        const auto sides = SplitText(entry, '=');
        // Other kinds of entry are skipped before their values are looked at, so they can't fail.
        if (sides.size() < 2 || (sides[0] != "MUSIC" && sides[0] != "WEATHER")) continue;
        const auto values = SplitText(sides[1], '#');
        S256_PARAM_Item_Data param;
        param.type = sides[0];
        if (param.type == "MUSIC")
            param.musicName = values.at(0);
        else
            FromText(values.at(0), param.effectId);
        // MUSIC=rain#2 gives the music "rain" and the count 2. Without the second value, at()
        // throws and the rest of the row's settings is dropped.
        FromText(values.at(1), param.count);
        row.S256_PARAM_Item_DataList.push_back(param);
    }
}
} // namespace

void DB_MAPDBAsset::InitData()
{
    for (DB_MAPDBProperty& row : ProList)
    {
        row.S64_MAP_CODE = SmallLetters(row.S64_MAP_CODE);
        try
        {
            // A fault in the links skips the settings too, but the links read before it stay and
            // the next row goes on as usual.
            ReadLinks(row);
            ReadMapParams(row);
        }
        catch (const std::exception&)
        {
            Failures::Report("地图表出错 ID=" + row.Only_id);
        }
    }
}

void DB_MAPDBAsset::ReadLinks(DB_MAPDBProperty& row)
{
    const auto entries = SplitText(row.S1024_TELEPORT_LINK, '|');
    const bool isList = entries.size() > 1;
    for (const std::string_view entry : entries)
    {
        // What follows a ">" is cut off: a01#10#20>b02 is read as code a01, x 10 and y 20.
        const auto fields = SplitText(entry.substr(0, entry.find('>')), '#');
        if (fields.size() < 2) continue;
        S256_TELEPORT_LINK_Item link;
        link.code = SmallLetters(fields[0]);
        FromText(fields[1], link.x);
        // In a list, an entry may lack y and keeps the default; a lone entry without it throws.
        if (fields.size() > 2 || !isList) FromText(fields.at(2), link.y);
        if (fields.size() > 3) FromText(fields[3], link.range);
        if (fields.size() > 4) FromText(fields[4], link.type);
        if (fields.size() > 5) link.name = fields[5];
        codeDict[link.code].push_back(link);
        // In a list, the name "0" counts as no name; a lone link keeps it.
        if (!link.name.empty() && !(isList && link.name == "0")) row.S256_TELEPORT_LINK_Items.push_back(link);
    }
}

const DB_MAPDBAsset::Links& DB_MAPDBAsset::GetMapList(std::string_view code) const
{
    // Being static, the empty list outlives the call, so the reference returned for an unknown
    // code stays valid.
    static const Links none;
    const auto found = codeDict.find(SmallLetters(code));
    return found == codeDict.end() ? none : found->second;
}

const S256_TELEPORT_LINK_Item* DB_MAPDBAsset::GetDoor(std::string_view code, int x, int y) const
{
    for (const S256_TELEPORT_LINK_Item& link : GetMapList(code))
        if (link.x == x && link.y == y) return &link;
    return nullptr;
}
