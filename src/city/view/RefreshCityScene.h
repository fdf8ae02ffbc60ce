#pragma once

#include "framework/scene/RefreshScene.h"

/// What a tap or a long press on the city does, by the pattern that the game is in: it opens a building's panel, lifts
/// a building, lays a road, or is passed on to the panel that places or clears.
class RefreshCityScene final : public RefreshScene
{
public:
    /// As if the player had tapped the building at that position of the world.
    static void ClickBuild(Vector2 world);

    void OnNoObjClick(Vector2 pixel) override;
    void OnClickUp(Vector2 pixel) override;
    void OnPressEvent(Vector2 pixel) override;
    void OnPressUpEvent(Vector2 pixel) override;
    void BeginDrag(Vector2 delta) override;

private:
    bool isLifting = false; // the finger that has lifted a building is still down; it leaves it where it stood
};
