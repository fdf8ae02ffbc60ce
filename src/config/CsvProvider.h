#pragma once

#include "engine/OrderedMap.h"

#include <string>
#include <string_view>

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
    void Unload();
    bool IsEmpty() const { return files.empty(); }

private:
    OrderedMap<std::string, std::string> files; // by "folder/name"
};
