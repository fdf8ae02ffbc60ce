#pragma once

#include "city/scene/Tiles.h"
#include "framework/managers/ZManagerTemplate.h"

class CityObject;

enum class EditState : int32_t
{
    None,
    Paint,
    Erase,
    Move
};

/// The edit mode: a building hangs on the player's finger and goes from cell to cell until he confirms.
///
///     TileObjMgr::Instance().CurrentSelectedID = 6001;
///     EditSystem::Instance().PaintObject();
///     if (!EditSystem::Instance().WorkContinous()) DialogManager::ShowTips("91");
///     EditSystem::Instance().DespwanPaintingObject();
class EditSystem final : public ZManagerTemplate<EditSystem>
{
public:
    /// Begins with what TileObjMgr has selected: the lifted building, else a new one at that place or, without one,
    /// near the middle of the screen.
    void PaintObject(std::optional<Vector2> wanted = {});
    /// Takes a building off the grid and begins to move it. False when it isn't in view.
    bool Lift(const GridPointPtr& point);
    /// Offers it a position of the finger; false when nothing is being placed. `isClick`: he has tapped there.
    bool Update(Vector2 world, bool isClick = false);
    /// Puts it on that very position.
    void PaintPosiont(Vector2 world);
    /// The player confirms. False when it can't stand there. A new building is made, and where the row says so the next
    /// one is offered beside it; putting a moved one down is the caller's business, as is paying.
    bool WorkContinous();
    /// To the next free place.
    void GoOn();
    /// How many of those who lack what it gives it would reach where it is.
    struct Reach
    {
        int64_t served = 0, lacking = 0;
    };
    Reach GetReach() const { return reach; }
    /// Whether it is where he didn't look, as no road in view had room for it.
    bool IsFarOff() const { return farOff == oldPos; }
    /// Whether it could stand where it is.
    bool IsPlace() const;
    /// Whether it may stand only where its own rule says.
    bool HasOwnRule() const { return Tile.Get() != nullptr; }
    /// Makes one at once, untested.
    void BeginCreate(Vector2 world);
    /// Ends it. The object goes, be it that of a lifted building.
    void DespwanPaintingObject();

    /// The nearest free place for a building that leaves the ends of roads free; of several, the one that leads away
    /// from where the row of them began.
    Vector2 FindWantPutDownPoint(int32_t buildId, Vector2 world);
    /// Where a new one is offered to who looks there: see EditPlaces.cpp.
    Vector2 NoviceBuildHouseFindPosition(int32_t buildId, Vector2 world);
    void RecordFirstTimePoint(Vector2 point) { lastFPos = std::exchange(firotPos, point); }

    EditState state = EditState::None;
    Handle<SceneObject> PaintingObject; // none outside the edit mode

private:
    void EndOperation();
    /// By its own rule, if it has one.
    bool IsAllowedAt(const buildingProperty& row, Vector2 place) const;
    static Reach ReachAt(const buildingProperty& row, Vector2 place);
    /// Moves the camera there unless the whole of such a building is in view.
    void Reveal(const buildingProperty& row);

    Handle<CityObject> s2d;
    Handle<Tiles> Tile;            // its own rule for placing, if it has one
    Vector2 oldPos;                // where it is
    std::optional<Vector2> farOff; // where it was offered, if no road in view had room
    Reach reach;                   // from there
    Vector2 firotPos, lastFPos;    // where this row of buildings began, and the one before
};
