/*
 * Prepares item rows for use and finds related ones. DB_ITEMDBAsset unpacks a number list into
 * fields of its own rows, itemAsset sorts pointers to its rows into lists, and the other lookups
 * scan their table on demand.
 */
#include "config/tables/ItemTables.h"

#include "config/TableList.h"
#include "engine/packs/StringSerialize.h"

#include <algorithm>

CSV_TABLE(DB_ITEMDBAsset)
CSV_TABLE(DB_ATTSCOREAsset)
CSV_TABLE(EquipIntensifyDataAsset)
CSV_TABLE(SlgSuit_DataAsset)
CSV_TABLE(deitysuitdataAsset)
CSV_TABLE(Forging_DataAsset)
CSV_TABLE(ForgingExp_DataAsset)
CSV_TABLE(Recipe_DataAsset)
CSV_TABLE(itemAsset)

void DB_ITEMDBAsset::InitData()
{
    for (DB_ITEMDBProperty& row : ProList)
    {
        // Without a "#" the row keeps the defaults of Pickup and PickupSetup, even if the text is
        // a single number.
        if (row.S16_PICKSET.find('#') == std::string::npos) continue;
        std::string numbers = row.S16_PICKSET;
        // ReadValue gets the numbers with commas: 5#10#20 becomes 5,10,20, which gives Pickup 5
        // and PickupSetup 10 and 20. The row's own text is left as it was.
        std::ranges::replace(numbers, '#', ',');
        std::vector<int> setup;
        StringSerialize::ReadValue(numbers, &setup, TypeOf<std::vector<int>>());
        if (setup.empty()) continue;
        row.Pickup = setup.front();
        row.PickupSetup.assign(setup.begin() + 1, setup.end());
    }
}

const DB_ITEMDBProperty* DB_ITEMDBAsset::GetWarBeastNextPro(int id) const
{
    constexpr int kWarBeastEquipment = 1004;
    const DB_ITEMDBProperty& now = GetProperty(id);
    return First(
        [&](const auto& row)
        {
            // The next level has the same mode and needed level, and a N2_RESERVED one higher.
            return row.N2_WEIGHT == kWarBeastEquipment && row.S32_NEEDLEVEL == now.S32_NEEDLEVEL &&
                   row.N1_STDMODE == now.N1_STDMODE && row.N2_RESERVED == now.N2_RESERVED + 1;
        });
}

SlgSuit_DataAsset::Rows SlgSuit_DataAsset::GetNeedSuitList(int type) const
{
    Rows rows = All([&](const auto& row) { return row.type == type; });
    // Being stable, the sort keeps rows with the same number of pieces in the order All gave them.
    std::ranges::stable_sort(rows, {}, &SlgSuit_DataProperty::suit_num);
    return rows;
}

const Forging_DataProperty* Forging_DataAsset::GetPro(int itemId) const
{
    return First([&](const auto& row) { return row.item_id == itemId; });
}

void itemAsset::InitData()
{
    for (const itemProperty& row : ProList)
    {
        if (row.crystal > 0) CrystalList.push_back(&row);
        if (row.fate > 0) FateList.push_back(&row);
        if (row.give_item > 0) GiveItemList.push_back(&row);
    }
}
