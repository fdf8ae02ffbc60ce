#pragma once

#include "engine/Geometry.h"
#include "engine/scene/Handle.h"

class MainUint;
class RaycetUnit;
class SceneObject;
class ZTInput;

/// What the pointer does on the map: it walks the player's character, aims skills, and lights up what it is over.
/// Times are real seconds, places pixels.
class MapPointer
{
public:
    explicit MapPointer(ZTInput& scene) : scene(scene) {}

    /// Once a frame. Before the map is shown it only lights up.
    void Update();
    /// A button that is held moves nobody.
    void CancelPress() { isPress = false; }
    /// For a window that has taken the press.
    void SetmouseDownIsUi(bool isdown) { mouseDownIsUi = isdown; }
    /// With a mouse: names the dropped item under it.
    void MouseCheckMapItemInfo(bool isRefresh);

    bool isNoUseMove = false; // the next release has been used up

private:
    void MouseRaycetCheckSecletUnit();
    void Press();
    /// Since the press: quick, and within so many pixels.
    bool IsTap(float pixels) const;
    void Hold(MainUint& me, bool isRun);
    /// False for one that is to be ignored altogether.
    bool ReleasePrimary(MainUint& me);
    void ReleaseSecondary(MainUint& me);
    bool TakesRelease();
    void WalkToClick(MainUint& me);
    void CountClickOnOwnCell(const MainUint& me);
    void CastAtClick();

    ZTInput& scene;
    Vector2 mouseDownPos;
    double pressTime = 0;
    bool isPress = false, mouseDownIsUi = false;
    bool isUp = false;   // the secondary button is still to be released
    float moveTime = 10; // since the last step under a held button
    int32_t doubleClickCount = 0;
    double douldeClickTime = 0;
    bool isFirstClick = false; // on the map: a second one may follow
    double clickTime = 0;

    Handle<RaycetUnit> mMouseSecletUnitObj;
    Vector2 checkItemCell;
    Handle<SceneObject> MapItemInfoHint;
};
