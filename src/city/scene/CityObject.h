#pragma once

#include "city/scene/TilesData.h"
#include "framework/events/MsgMesh.h"
#include "framework/ZUnitObject.h"
#include "records/saves/Map.h"

class SpriteRenderer;

/// Something that is drawn on the map, the further back the higher up it stands.
class Scene2DObject : public ZUnitObject
{
public:
    float m_floorHeight = 0; // counts as if it stood higher by that
    float set_height = 0;    // the same, set by the grid and the edit mode
    int64_t id = 0;          // of its GridPoint and its record; below 1 for the landscape and for a preview
    int32_t buildId = 0;     // its row

    MEMBERS(m_floorHeight, set_height)

    /// It stands on its cell and knows who it is.
    virtual void Init() {}
    /// It is destroyed, or goes to the pool.
    virtual void Remove() { mMsgMesh.Clear(); }

    void SetZSize();
    /// Its own picture; none without one.
    SpriteRenderer* spriteRenderer() const;

    void Clear() override { Remove(); }
    void OnDestroy() override { Remove(); }

protected:
    MsgMesh mMsgMesh{this};
};

/// The base of all that shows an object of the city's map. It is there only while its cell is in view, and is made anew
/// when anything on that cell changes: what must last belongs into the records. Models.h says which class a row gets.
class CityObject : public Scene2DObject
{
public:
    /// A class of its own calls these first.
    void Init() override { isStart = true; }
    void Remove() override;

    /// The centre of its cell.
    Vector2 world() const;

    /// For one with `watchesView`, such as an animal: its cell has come into view or left it.
    virtual void SetInView(bool) {}
    bool watchesView = false;

    // ---- While the player places it
    virtual void BeginEnter(Vector2) {}
    virtual void UpdateTilePos(Vector2) {}
    virtual void ClickUp(Vector2) {} ///< he has tapped that cell

    // ---- Pieces that join their neighbours
    /// Whether something of its own layer lies in that direction from `at`; TileData keeps it.
    virtual bool IsCanUseGrid(TileNeighbour direction, Vector2 at);
    /// Looks at all eight neighbours, then IsMeetChangeTile.
    virtual void ReceiveMsg(const TileIndexTable& table);
    /// The objects of the neighbours that it found last.
    virtual std::vector<Handle<CityObject>> SendMsg();
    /// Has those look around, too.
    virtual void BeginSendMsg(const TileIndexTable& table);
    virtual void IsMeetChangeTile(const TileIndexTable&) {}

    // ---- Looks
    /// 0: red, 1: pale yellow, 2: green; without `isRed` as it is.
    void SelectedThisToColor(bool isRed, int32_t type);
    void SelectedThisToTransparency(bool isTran);
    /// Grey while it is being built.
    void CreateBuilding();
    void RecycleEffect(int32_t state);
    void ShowAxe();
    /// Shows that it is being built or felled, if one of these works is on it, with a bar of the time left.
    void ShowEventEffect(const DataTileInfo& works);
    /// Over it, until its yield is taken.
    void CreateHarvestIcon(std::shared_ptr<const DataResourceYieldInfo::YieldInfo> yield) const;
    /// Effects that hang under it go back to the pool with it.
    SceneObject& CloneParent();

    // ---- Disasters, and the sign over it that they hide
    /// Shows what its building's record says.
    void LoadDebuffEffect();
    /// Called for each of the three disasters that isn't shown.
    virtual void NoDebuff() {}
    virtual void ReleaseMount();

    TilesData TileData;
    Handle<SceneObject> mountObj;

protected:
    /// Lets a thief walk from the building, or takes him away.
    virtual void ShowThief(bool) {}
    /// Over it, until a work of that time is done. Gives the bar.
    SceneObject& CreateBar(int64_t start, int64_t end) const;

    bool isStart = false;

private:
    using Effects = std::vector<Handle<SceneObject>>;
    /// On the windows' canvas, where it stays over this object.
    template <class Follower>
    Follower& Hang(const std::string& effect) const;
    void ShowOnCells(Effects& effects, bool isShown, const char* path, int32_t variants);

    Handle<SceneObject> clone;
    Effects EffectFireList, EffectPlagueList;
};
