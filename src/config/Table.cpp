/*
 * Does the work of tables that needs no row type. Fill gets a text, from the caller or from
 * TableSource, lets ReadRows fill the list, indexes the rows by key and calls InitData last, so
 * that indexes built there can rely on both. The index holds pointers into the list and views of
 * its keys: the list must not grow, move or change its keys afterwards.
 */
#include "config/Table.h"

#include "config/RowReader.h"
#include "config/TableList.h"
#include "engine/Log.h"

#include <algorithm>
#include <charconv>
#include <fmt/format.h>
#include <stdexcept>

int BaseAssetProperty::ID32() const
{
    int id = 0;
    const char* const end = Only_id.data() + Only_id.size();
    // The key must be a number to its last character and fit an int.
    if (const auto read = std::from_chars(Only_id.data(), end, id); read.ec != std::errc() || read.ptr != end)
        throw std::invalid_argument(fmt::format("the key \"{}\" is no number", Only_id));
    return id;
}

std::vector<TableEntry>& TableList()
{
    static std::vector<TableEntry> list;
    return list;
}

void ResetTables(TableKind kind)
{
    for (const TableEntry& table : TableList())
        if (table.kind == kind) table.reset();
}

namespace
{
// The table must have its entry in TableList, since the result is dereferenced.
TableKind KindOf(std::string_view table) { return std::ranges::find(TableList(), table, &TableEntry::name)->kind; }
} // namespace

void TableBase::Fill(std::string_view table, const std::string* csv, void* list, const TypeInfo& listType)
{
    const TableKind kind = KindOf(table);
    std::optional<TableSource::Text> text;
    if (csv)
        text = {*csv, CsvParser::Source::Pack};
    else
        text = TableSource::Read(table, kind);

    const std::string missing = fmt::format("没有找到AssetData:{}", table);
    // A table without a text isn't a failure: it stays empty, and InitData still runs.
    if (!text && kind == TableKind::Asset) Log::Error(missing);
    try
    {
        if (text) otherColumns = ReadRows(CsvParser(std::move(text->csv), text->source), table, list, listType);
    }
    catch (const BadRow&)
    {
        throw std::runtime_error(missing);
    }

    auto [row, count] = listType.items(list);
    rows.reserve(count);
    for (; count > 0; --count, row += listType.element->size)
    {
        const auto* property = reinterpret_cast<const BaseAssetProperty*>(row);
        // Of rows with the same key the last is found, though all stay in the list.
        rows.insert_or_assign(property->Only_id, property);
    }
    InitData();
}

const BaseAssetProperty* TableBase::FindRow(std::string_view key) const
{
    const auto found = rows.find(key);
    return found == rows.end() ? nullptr : found->second;
}

const BaseAssetProperty* TableBase::FindRow(int key) const
{
    // Keys are compared as text: 7 finds "7" but not "007".
    const fmt::format_int text(key);
    return FindRow(std::string_view(text.data(), text.size()));
}

void TableBase::LogMissing(std::string_view table, std::string_view key) const
{
    const auto level = KindOf(table) == TableKind::Csv ? Log::Level::Warning : Log::Level::Error;
    Log::Write(level, fmt::format("{}数据表中没有找到: id[{}]", table, key));
}

void TableBase::LogMissing(std::string_view table, int key) const { LogMissing(table, std::to_string(key)); }
