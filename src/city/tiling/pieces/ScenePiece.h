#pragma once

#include "city/scene/CityObject.h"

/// Shows a piece that joins its neighbours: of a river, a hill, loess. How it joins is its TileFamily's business.
class ScenePiece : public CityObject
{
public:
    /// It may be destroyed by this, and another object take its place.
    void IsMeetChangeTile(const TileIndexTable& table) override;

protected:
    /// Calls back when that event comes with this object's id.
    void OnOwnEvent(const std::string& name, std::function<void()> call);
    void SwitchSprite(const std::string& path);
};

/// A piece of a wall or a channel. While the player places it, a tap lays the whole straight run up to that cell.
class SceneRunPiece : public ScenePiece
{
public:
    void BeginEnter(Vector2 at) override { UpdateTilePos(at); }
    void UpdateTilePos(Vector2 at) override;
    void ClickUp(Vector2 at) override;

protected:
    /// One cell, which is paid for.
    virtual void Lay(const buildingProperty& row, Vector2 at);
};
