#pragma once

#include "config/Table.h"
#include "config/TableSource.h"
#include "engine/scene/TypeInfo.h"
#include "engine/TypeName.h"

/// Makes a table known. One line for each, in the .cpp file with the look-ups of its group:
///
///     CSV_TABLE(buildingAsset)     read from STYLE0/building.csv of the table pack
///     ASSET_TABLE(serviceAsset)    read from f_AssetData/serviceAsset.asset
///
/// Its rows are a class in records/tables/, its own class stands in config/tables/, its CSV file in content/tables/.
#define CSV_TABLE(T) TABLE_OF_KIND(T, Csv)
#define ASSET_TABLE(T) TABLE_OF_KIND(T, Asset)

struct TableEntry
{
    std::string_view name;
    TableKind kind;
    TableBase& (*instance)();
    void (*reset)();
};
/// All tables, in no order that means anything.
std::vector<TableEntry>& TableList();

/// Has all tables of a kind read anew: what they come from has changed.
void ResetTables(TableKind kind);

#define TABLE_OF_KIND(T, KIND)                                                                                         \
    template class Table<T, T::Row>;                                                                                   \
    [[maybe_unused]] static const bool T##_isListed =                                                                  \
        (TableList().push_back({#T, TableKind::KIND, []() -> TableBase& { return T::Instance(); }, &T::ResetTable}),   \
         true);

// The parts of a table that only its own .cpp file makes, so that nobody who reads rows compiles them.

template <class T, class F>
std::string_view Table<T, F>::Name()
{
    return TypeName<T>();
}

template <class T, class F>
const F& Table<T, F>::Blank()
{
    static const F row;
    return row;
}

template <class T, class F>
std::vector<std::unique_ptr<T>>& Table<T, F>::Made()
{
    static std::vector<std::unique_ptr<T>> made;
    return made;
}

template <class T, class F>
std::unique_ptr<T> Table<T, F>::Make(const std::string* csv)
{
    auto table = std::make_unique<T>();
    table->Fill(Name(), csv, &table->ProList, TypeOf<std::vector<F>>());
    return table;
}

template <class T, class F>
T& Table<T, F>::Instance()
{
    auto& made = Made();
    if (made.empty()) ResetTable();
    if (!made.back()) made.back() = Make(nullptr);
    return *made.back();
}

template <class T, class F>
void Table<T, F>::ResetTable()
{
    Made().push_back(nullptr);
}

template <class T, class F>
void Table<T, F>::ResetTables(const std::string& csv)
{
    Made().push_back(Make(&csv));
}
