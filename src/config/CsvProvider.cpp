/*
 * Holds CSV texts by "folder/name" and hands them to two kinds of users. Tables in TableList are
 * only reset when files change and fetch their text later. Registered tables know a bare file
 * name: Update finds its key through SearchPath and calls their Load when that key differs from
 * the one they were last fed from. SetCsvData feeds them directly, since there the key stays and
 * only the text changes.
 */
#include "config/CsvProvider.h"

#include "config/CsvPacker.h"
#include "config/TableList.h"
#include "engine/files/Settings.h"

#include <algorithm>
#include <stdexcept>

namespace
{
/// The last folder and the name; empty for a path without a folder.
std::string KeyOf(std::string_view path)
{
    // "a/b/c.csv" gives "b/c.csv". A slash at 0 must end it here, or name - 1 would wrap round.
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
    // Filled aside, so that a throw below leaves the current files as they were.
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
    // Goes over a copy, since a table's Load may register or unregister tables.
    for (const Registry& registry : std::vector(registries))
        if (registry.Path == key) registry.Updatable->Load(files[key]);
}

void CsvProvider::Unload(bool notifyUpdatable)
{
    files.clear();
    ResetTables(TableKind::Csv);
    // Without its path a table counts as never fed, so a later Reload feeds it even from the same
    // key.
    for (Registry& registry : registries) registry.Path.clear();
    if (notifyUpdatable)
        for (const Registry& registry : std::vector(registries)) registry.Updatable->Clear();
}

void CsvProvider::Register(IUpdatableData& table, const std::string& name)
{
    const auto known = std::ranges::find(registries, &table, &Registry::Updatable);
    if (known == registries.end()) return Update(registries.emplace_back(Registry{&table, name, {}}));
    if (known->Name != name) throw std::invalid_argument("Stored 'updatable' not correspond to argument 'name'");
}

void CsvProvider::Unregister(const IUpdatableData& table)
{
    std::erase_if(registries, [&](const Registry& registry) { return registry.Updatable == &table; });
}

void CsvProvider::Reload(NameSearchOptions options)
{
    search = std::move(options);
    for (size_t i = 0; i < registries.size(); ++i) Update(registries[i]); // a table may register another
}

std::string CsvProvider::SearchPath(const std::string& name) const
{
    // These folders win in their order, even over ExcludePaths, which count only in the search
    // through all files below.
    for (const std::string& folder : search.SearchOrder)
        if (files.contains(folder + "/" + name)) return folder + "/" + name;
    for (const auto& [key, csv] : files)
    {
        const size_t folderEnd = key.find_last_of("/\\");
        if (key.substr(folderEnd + 1) != name) continue;
        if (folderEnd == key.npos || !std::ranges::count(search.ExcludePaths, key.substr(0, folderEnd))) return key;
    }
    return {};
}

void CsvProvider::Update(Registry& registry)
{
    const std::string key = SearchPath(registry.Name);
    // The path is stored before Load, and also when empty, so a file that vanishes and returns is
    // fed again. Don't use registry after Load: that may register a table and so move the vector's
    // elements.
    if (std::exchange(registry.Path, key) != key && !key.empty()) registry.Updatable->Load(files[key]);
}
