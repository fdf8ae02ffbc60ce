/*
 * Turns CSV records into rows of a type known only through its TypeInfo. ReadRows takes the column
 * names from record 1, matches them to members, picks the records to keep, sizes the vector once
 * and fills it cell by cell. ReadCell copies texts, tries the quick ReadWholeNumbers on the rest,
 * and falls back on Packed and StringSerialize for whatever that refuses. Values are written
 * through raw offsets, so the TypeInfo must describe the very vector that is passed in.
 */
#include "config/RowReader.h"

#include "engine/Failures.h"
#include "engine/packs/StringSerialize.h"

#include <algorithm>
#include <charconv>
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
    // The part must not be empty: it would be found for ever.
    for (size_t at; (at = rest.find(part)) != rest.npos;) rest.erase(at, part.size());
    return rest;
}

std::vector<std::string> ColumnNames(const CsvParser::Record& header)
{
    std::vector<std::string> names(header.begin(), header.end());
    // Without N1_IDX this is names.size(): then every name loses its slashes and the first column
    // becomes the key.
    const size_t key = std::ranges::find(names, "N1_IDX") - names.begin();
    for (size_t i = 0; i < std::min(key, names.size()); ++i) names[i] = Without(names[i], "//");
    if (!names.empty()) names[key == names.size() ? 0 : key] = "Only_id";
    return names;
}

/// A member whose name would be a keyword ends in "_"; its column doesn't.
bool Fits(std::string_view member, std::string_view column)
{
    // The member "class_" takes the column "class".
    return member == column || (member.ends_with('_') && member.substr(0, member.size() - 1) == column);
}

const TypeInfo::Member* MemberFor(std::string_view column, const TypeInfo& row)
{
    const auto found =
        std::ranges::find_if(row.members(), [&](const TypeInfo::Member& member) { return Fits(member.name, column); });
    return found == row.members().end() ? nullptr : &*found;
}

std::vector<Column> ColumnsOf(const std::vector<std::string>& names, const TypeInfo& row)
{
    std::vector<Column> columns;
    for (size_t i = 0; i < names.size(); ++i)
    {
        const TypeInfo::Member* const member = MemberFor(names[i], row);
        // When two columns fill the same member the later one counts, and the earlier is dropped
        // altogether.
        if (member) std::erase_if(columns, [&](const Column& earlier) { return earlier.member == member; });
        columns.push_back({i, member});
    }
    return columns;
}

std::string_view CellAt(const CsvParser::Record& record, size_t at)
{
    // Records may be shorter than the header; their lacking cells count as empty.
    return at < record.size() ? record[at] : std::string_view();
}

/// Writes the cell as the text pack has it: {1,100},{2,50}
std::string Packed(std::string_view cell, const TypeInfo& type)
{
    std::string packed;
    // A cell that starts with # is taken for a colour, such as "#ff0000", and keeps every #.
    const bool isColour = cell.starts_with('#');
    for (const char c : cell)
        if (c == '|')
            packed += "},{";
        else
            packed += c == '#' && !isColour ? ',' : c;

    // "1#100|2#50" has become "1,100},{2,50" and lacks its outer braces. A single record such as
    // "1#a" has no | to show that, so the type decides, unless the cell brings braces of its own.
    const bool isOfRecords = type.kind == Kind::List && type.element->kind == Kind::Object;
    if (cell.find('|') != cell.npos || (isOfRecords && cell.find('{') == cell.npos)) packed = "{" + packed + "}";
    return packed;
}

/// The text before the next separator, which is taken off.
std::string_view TakePart(std::string_view& text, char separator)
{
    const std::string_view part = text.substr(0, text.find(separator));
    // After the last part no separator follows; min keeps the cut within the text.
    text.remove_prefix(std::min(text.size(), part.size() + 1));
    return part;
}

/// What most cells are: a whole number, some of them, or records of them. False for anything else, which must be read
/// anew.
bool ReadWholeNumbers(std::string_view cell, void* value, const TypeInfo& type)
{
    if (type.kind == Kind::Int)
    {
        const char* const end = cell.data() + cell.size();
        const auto read = std::from_chars(cell.data(), end, *static_cast<int32_t*>(value));
        // The whole cell must be a number: "12a", "+5" and " 5" are refused, though "12a" has
        // already written 12.
        return read.ec == std::errc() && read.ptr == end;
    }
    if (type.kind == Kind::Object)
    {
        // Parts fill the members in order. When they run out, the other members stay as they are;
        // an empty part, as in "1##3", is refused.
        for (const TypeInfo::Member& member : type.members())
            if (!cell.empty() &&
                (member.type->kind != Kind::Int ||
                 !ReadWholeNumbers(TakePart(cell, '#'), static_cast<char*>(value) + member.offset, *member.type)))
                return false;
        return true;
    }
    if (type.kind != Kind::List) return false;
    const char separator = type.element->kind == Kind::Object ? '|' : '#';
    // The list must have room for each part that the loop takes. "1#2#3" has two separators and
    // three numbers, "1#2#" only two numbers. After a closing | one more record is made, which the
    // loop leaves untouched.
    const bool endsInItem = separator == '|' || !cell.ends_with(separator);
    char* item = type.renew(value, std::ranges::count(cell, separator) + endsInItem);
    for (; !cell.empty(); item += type.element->size)
        if (!ReadWholeNumbers(TakePart(cell, separator), item, *type.element)) return false;
    return true;
}

void ReadCell(std::string_view cell, void* value, const TypeInfo& type)
{
    // An empty cell leaves the member as renew made it.
    if (cell.empty()) return;
    if (type.kind == Kind::Text)
        static_cast<std::string*>(value)->assign(cell);
    else if (!ReadWholeNumbers(cell, value, type))
        StringSerialize::ReadValue(Packed(cell, type), value, type);
}
} // namespace

std::vector<std::string> ReadRows(const CsvParser& records, std::string_view table, void* rows, const TypeInfo& type)
{
    if (records.Count() < 2) return {};
    CsvParser::Record cells;
    records.Read(1, cells);
    const std::vector<std::string> names = ColumnNames(cells);
    // Searched from the back, since the last column of a name is the one that counts. ColumnNames
    // has named at least one column so.
    const size_t key = names.rend() - std::find(names.rbegin(), names.rend(), "Only_id") - 1;
    const std::vector<Column> columns = ColumnsOf(names, *type.element);

    std::vector<size_t> kept;
    for (size_t i = 2; i < records.Count(); ++i)
    {
        // A first pass, because renew needs the number of rows; it reads no further than the key.
        records.Read(i, cells, key + 1);
        // The slashes count anywhere in the first cell, not just at its start.
        if (cells[0].find("//") == std::string_view::npos && !CellAt(cells, key).empty()) kept.push_back(i);
    }

    const TypeInfo::Member* const others = MemberFor("others", *type.element);
    char* row = type.renew(rows, kept.size());
    for (size_t i = 0; i < kept.size(); ++i, row += type.element->size)
    {
        records.Read(kept[i], cells);
        for (const Column& column : columns) try
            {
                const std::string_view cell = CellAt(cells, column.at);
                // A cell goes into others even when empty, so that its place there matches its
                // name's place in the returned list.
                if (column.member)
                    ReadCell(cell, row + column.member->offset, *column.member->type);
                else if (others)
                    reinterpret_cast<std::vector<std::string>*>(row + others->offset)->emplace_back(cell);
            }
            catch (const std::exception& error)
            {
                // The first kept row, i = 0, is reported as 5. The vector has its full size by
                // now, but only the rows before i are complete.
                const BadRow bad(fmt::format("{}错误行数：[{}]---其他:{} {}", table, kLinesBeforeRows + i + 1,
                                             names[column.at], error.what()),
                                 i);
                Failures::Report(bad.what());
                throw bad;
            }
    }

    std::vector<std::string> otherNames;
    for (const Column& column : columns)
        if (!column.member) otherNames.push_back(names[column.at]);
    return otherNames;
}
