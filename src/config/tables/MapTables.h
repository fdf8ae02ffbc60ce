#pragma once

#include "config/Table.h"
#include "records/tables/Maps.h"

#include <map>

class DB_MAPDBAsset final : public Table<DB_MAPDBAsset, DB_MAPDBProperty>
{
public:
    using Links = std::vector<S256_TELEPORT_LINK_Item>;

    /// The doors of a map, whatever case its code is written in.
    const Links& GetMapList(std::string_view code) const;
    /// The first on that cell, or none.
    const S256_TELEPORT_LINK_Item* GetDoor(std::string_view code, int x, int y) const;

private:
    void InitData() override;
    void ReadLinks(DB_MAPDBProperty& row);
    std::map<std::string, Links> codeDict;
};

class Map_DataAsset final : public Table<Map_DataAsset, Map_DataProperty>
{
};
