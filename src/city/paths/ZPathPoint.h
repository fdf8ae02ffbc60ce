#pragma once

#include "engine/Geometry.h"
#include "framework/ZUnitObject.h"

#include <functional>
#include <vector>

/// A way point.
struct PointData
{
    Vector3 pos;               // relative to the owner of the graph
    std::vector<int32_t> mIds; // where it leads

    MEMBERS(pos, mIds)
};

/// Walks along a route, again and again. With fewer than two points it stands still.
class PathControl
{
public:
    enum PathType
    {
        PT_Noraml, // at the end it jumps to the start
        PT_Back    // it turns back
    };

    explicit PathControl(std::vector<PointData> route) : mPoint(std::move(route)) {}

    /// Of the stretch that it is on.
    Vector3 GetNextDir() const;
    float GetMoveLen() const { return Stretch().Length(); }
    /// Goes on by that much and tells where it is. It stops at a way point, and makes up for that the next time.
    Vector3 MovePostion(float len);

    PathType type = PT_Noraml;
    std::function<void(int32_t)> CallBack; ///< at each way point: 1 at the route's end, else 0

private:
    Vector3 Stretch() const;

    std::vector<PointData> mPoint;
    size_t mPosId = 0; // the last way point
    float mCurPos = 0; // how far from it
};

/// A small graph of way points, for those who don't walk on the ground: soldiers on walls. A point's id is its place in
/// the list; another id throws.
class ZPathPoint final : public ZUnitObject
{
public:
    std::vector<PointData> pathData;
    /// How a template draws it: `0,0>4,1>6,3;4,1>5,-2` is a line that forks. The first point is the entrance.
    std::string lines;
    MEMBERS(lines)

    void OnCreate() override;

    /// The reference holds until the next point is added.
    PointData& RegPoint(Vector3 pos) { return pathData.emplace_back(PointData{pos, {}}); }
    /// Lets each lead to the other.
    void Connect(int32_t one, int32_t other);

    const PointData& GetPathById(int32_t id) const { return pathData.at(static_cast<size_t>(id)); }
    /// The nearest point; 0 when there is none.
    int32_t GetIdByPos(Vector3 pos) const;

    /// The route with the fewest points, both ends included; empty when there is none.
    std::vector<PointData> FindWay(int32_t sId, int32_t eId) const;
    std::vector<Vector2> FindWayPoints(int32_t sId, int32_t eId) const;
    PathControl GetPathControl(int32_t sId, int32_t eId) const { return PathControl(FindWay(sId, eId)); }
    PathControl GetPathControl(Vector3 start, Vector3 end) const;
};
