#pragma once

#include "config/Table.h"
#include "engine/Geometry.h"
#include "records/tables/World.h"

class landscapeAsset final : public Table<landscapeAsset, landscapeProperty>
{
public:
    const Groups& GetDict() const { return mDict; }           // ground, by type
    const Groups& GetBuildDict() const { return mBuildDict; } // what was built, by type
    const Rows& GetEntityList() const { return scenePrefabs; }

private:
    void InitData() override;
    Groups mDict, mBuildDict;
    Rows scenePrefabs;
};

class city_mapAsset final : public Table<city_mapAsset, city_mapProperty>
{
};

class City_MapsAsset final : public Table<City_MapsAsset, City_MapsProperty>
{
public:
    /// The region painted in a colour, or nearly in it. None when there is none.
    const City_MapsProperty* GetMapPro(Colour colour) const;
};

class City_TradeAsset final : public Table<City_TradeAsset, City_TradeProperty>
{
};

class pathAsset final : public Table<pathAsset, pathProperty>
{
};

class resourceAsset final : public Table<resourceAsset, resourceProperty>
{
};
