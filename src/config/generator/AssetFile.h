#pragma once

#include "config/generator/FBaseMould.h"

// It is for who adds a table: the game itself uses nothing of this folder.

/// The header of a new table: its row, the records that a row has, and the table itself.
///
///     CsvAssetFile file("horse");
///     file.SetSubClass("horse_food", {"int id", "int num"});
///     file.SetVariable("std::vector<horse_food>", "food");
///     file.Build("src/config/tables/horseAsset.h");
class CsvAssetFile : public FBaseMould
{
public:
    explicit CsvAssetFile(const std::string& name);
    void SetNamespace(const std::string& name);
    void SetVariable(const std::string& type, const std::string& name);
    void SetSubClass(const std::string& className, const std::vector<std::string>& variables);

protected:
    CsvAssetFile(const std::string& name, const std::string& macro);

private:
    void OnInit(MouldTool& tool) override;
    std::string members; // for the row's MEMBERS line
};

/// The same for a table that comes with the program.
class AssetFile final : public CsvAssetFile
{
public:
    explicit AssetFile(const std::string& name) : CsvAssetFile(name, "ASSET_TABLE") {}
};
