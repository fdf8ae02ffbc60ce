#include "config/CsvProvider.h"

#include "config/CsvPacker.h"
#include "config/TableList.h"
#include "engine/files/Settings.h"

#include <stdexcept>

namespace
{
/// The last folder and the name; empty for a path without a folder.
std::string KeyOf(std::string_view path)
{
    const size_t name = path.rfind('/');
    if (name == path.npos || name == 0) return {};
    const size_t folder = path.rfind('/', name - 1);
    return std::string(path.substr(folder == path.npos ? 0 : folder + 1));
}
} // namespace

CsvProvider& CsvProvider::Instance()
{
    static CsvProvider provider;
    return provider;
}

std::string CsvProvider::Password() { return Settings::Text("tables.password"); }

void CsvProvider::Load(std::string_view pack, const std::string& password)
{
    OrderedMap<std::string, std::string> loaded;
    for (CsvPacker::CsvData& file : CsvPacker::Read(pack, password))
        if (!loaded.try_emplace(file.Path, std::move(file.Content)).second)
            throw std::runtime_error("the table pack holds " + file.Path + " twice");
    files = std::move(loaded);
    ResetTables(TableKind::Csv);
}

const std::string* CsvProvider::GetCsvData(std::string_view path) const
{
    const auto found = files.find(KeyOf(path));
    return found == files.end() ? nullptr : &found->second;
}

void CsvProvider::SetCsvData(const std::string& key, std::string csv)
{
    files.insert_or_assign(key, std::move(csv));
    for (const TableEntry& table : TableList())
        if (table.kind == TableKind::Csv && KeyOf(CsvPath::SearchCsvFilePath(table.name)) == key) table.reset();
}

void CsvProvider::Unload()
{
    files.clear();
    ResetTables(TableKind::Csv);
}
