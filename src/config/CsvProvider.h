#pragma once

#include "engine/OrderedMap.h"

#include <string>
#include <string_view>
#include <vector>

/// A table that is handed its file, and again whenever that changes.
class IUpdatableData
{
public:
    virtual ~IUpdatableData() = default;
    virtual void Load(const std::string& csv) = 0;
    virtual void Clear() = 0;
};

/// Where a file is looked for that is known by its name alone: in some folders first, in others never.
struct NameSearchOptions
{
    std::vector<std::string> SearchOrder{}, ExcludePaths{};
};

/// The CSV files of the table pack, in memory for the whole run.
class CsvProvider
{
public:
    static CsvProvider& Instance();

    /// Replaces all files by those of a pack. Throws, and keeps the old ones, when the pack can't be read.
    void Load(std::string_view pack, const std::string& password = Password());
    static std::string Password();

    /// The file that lies at a path; only the last folder and the name count. None when the pack lacks it.
    const std::string* GetCsvData(std::string_view path) const;
    /// Replaces one file; the table that it belongs to is read anew.
    void SetCsvData(const std::string& key, std::string csv);
    /// With `notifyUpdatable` the registered tables are cleared.
    void Unload(bool notifyUpdatable = false);
    bool IsEmpty() const { return files.empty(); }

    // ---- Tables that are fed

    /// `name` is a file's, without its folder. Throws when the table is registered under another one.
    void Register(IUpdatableData& table, const std::string& name);
    void Unregister(const IUpdatableData& table);
    /// Looks for files this way from now on. Tables whose file is another one by that get it.
    void Reload(NameSearchOptions options);

private:
    struct Registry
    {
        IUpdatableData* Updatable;
        std::string Name, Path; // Path: the file that it was fed from
    };
    std::string SearchPath(const std::string& name) const;
    void Update(Registry& registry);

    OrderedMap<std::string, std::string> files; // by "folder/name"
    std::vector<Registry> registries;
    NameSearchOptions search;
};
