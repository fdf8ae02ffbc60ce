#include "config/RowReader.h"

#include "engine/Log.h"
#include "engine/StringSerialize.h"

#include <algorithm>
#include <fmt/format.h>

namespace
{
using Kind = TypeInfo::Kind;
constexpr int kLinesBeforeRows = 4; // where tables as they are written have their first row

struct Column
{
    size_t at;
    const TypeInfo::Member* member;
};

std::string Without(std::string_view text, std::string_view part)
{
    std::string rest(text);
    for (size_t at; (at = rest.find(part)) != rest.npos;) rest.erase(at, part.size());
    return rest;
}

std::vector<std::string> ColumnNames(CsvParser::Record header)
{
    std::vector<std::string> names(header.begin(), header.end());
    const size_t key = std::ranges::find(names, "N1_IDX") - names.begin();
    for (size_t i = 0; i < std::min(key, names.size()); ++i) names[i] = Without(names[i], "//");
    if (!names.empty()) names[key == names.size() ? 0 : key] = "Only_id";
    return names;
}

/// A member whose name would be a keyword ends in "_"; its column doesn't.
bool Fits(std::string_view member, std::string_view column)
{
    return member == column || (member.ends_with('_') && member.substr(0, member.size() - 1) == column);
}

std::vector<Column> ColumnsOf(const std::vector<std::string>& names, const TypeInfo& row)
{
    std::vector<Column> columns;
    for (size_t i = 0; i < names.size(); ++i)
        for (const TypeInfo::Member& member : row.members())
        {
            if (!Fits(member.name, names[i])) continue;
            std::erase_if(columns, [&](const Column& earlier) { return earlier.member == &member; });
            columns.push_back({i, &member});
        }
    return columns;
}

std::string_view CellAt(CsvParser::Record record, size_t at)
{
    return at < record.size() ? record[at] : std::string_view();
}

/// Writes the cell as the text pack has it: {1,100},{2,50}
std::string Packed(std::string_view cell, const TypeInfo& type)
{
    std::string packed;
    const bool isColour = cell.starts_with('#');
    for (const char c : cell)
        if (c == '|')
            packed += "},{";
        else
            packed += c == '#' && !isColour ? ',' : c;

    const bool isOfRecords = type.kind == Kind::List && type.element->kind == Kind::Object;
    if (cell.find('|') != cell.npos || (isOfRecords && cell.find('{') == cell.npos)) packed = "{" + packed + "}";
    return packed;
}

void ReadCell(std::string_view cell, void* value, const TypeInfo& type)
{
    if (cell.empty()) return;
    if (type.kind == Kind::Text)
        static_cast<std::string*>(value)->assign(cell);
    else if (type.kind != Kind::List && cell.find_first_of("#|") == cell.npos)
        StringSerialize::ReadValue(cell, value, type);
    else
        StringSerialize::ReadValue(Packed(cell, type), value, type);
}
} // namespace

void ReadRows(const CsvParser& records, std::string_view table, void* rows, const TypeInfo& type)
{
    if (records.Count() < 2) return;
    const std::vector<std::string> names = ColumnNames(records[1]);
    const std::vector<Column> columns = ColumnsOf(names, *type.element);
    const size_t key = names.rend() - std::find(names.rbegin(), names.rend(), "Only_id") - 1;

    std::vector<size_t> kept;
    for (size_t i = 2; i < records.Count(); ++i)
        if (records[i][0].find("//") == std::string_view::npos && !CellAt(records[i], key).empty()) kept.push_back(i);

    char* row = type.renew(rows, kept.size());
    for (size_t i = 0; i < kept.size(); ++i, row += type.element->size)
        for (const Column& column : columns) try
            {
                ReadCell(CellAt(records[kept[i]], column.at), row + column.member->offset, *column.member->type);
            }
            catch (const std::exception& error)
            {
                Log::Error(fmt::format("{}错误行数：[{}]---其他:{} {}", table, kLinesBeforeRows + i + 1,
                                       column.member->name, error.what()));
            }
}
