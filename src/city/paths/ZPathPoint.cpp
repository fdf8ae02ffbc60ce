/*
 * Builds a small graph of way points from text, finds routes in it and walks along them. OnCreate
 * fills `pathData`, FindWay searches it, and GetPathControl gives the route to a PathControl,
 * which keeps its own points. Each call of MovePostion then carries that walk forward.
 */
#include "city/paths/ZPathPoint.h"

#include "engine/scene/FieldText.h"

#include <algorithm>

COMPONENT(ZPathPoint)

Vector3 PathControl::Stretch() const
{
    // The next index is in range because MovePostion returns to 0 on reaching the last point.
    return mPoint.size() < 2 ? Vector3() : mPoint[mPosId + 1].pos - mPoint[mPosId].pos;
}

Vector3 PathControl::GetNextDir() const
{
    // Two points in the same place have no direction, and dividing by their distance would fail.
    const float length = GetMoveLen();
    return length > 1e-5f ? Stretch() * (1 / length) : Vector3();
}

Vector3 PathControl::MovePostion(float len)
{
    if (mPoint.size() < 2) return mPoint.empty() ? Vector3() : mPoint.front().pos;
    // With points at 0, 4 and 6, steps of 3 give 3, then 4 with 2 left over, then 6 with 3 left
    // over.
    const float length = GetMoveLen();
    mCurPos += len;
    if (mCurPos < length) return mPoint[mPosId].pos + GetNextDir() * mCurPos;

    mCurPos -= length;
    // A copy, because the reversal below moves the points.
    const Vector3 reached = mPoint[++mPosId].pos;
    const bool isEnd = mPosId + 1 == mPoint.size();
    if (isEnd) mPosId = 0;
    if (isEnd && type == PT_Back) std::ranges::reverse(mPoint);
    if (CallBack) CallBack(isEnd);
    return reached;
}

void ZPathPoint::Connect(int32_t one, int32_t other)
{
    for (const auto& [from, to] : {std::pair(one, other), std::pair(other, one)})
        if (std::vector<int32_t>& ids = pathData.at(from).mIds; std::ranges::find(ids, to) == ids.end())
            ids.push_back(to);
}

int32_t ZPathPoint::GetIdByPos(Vector3 pos) const
{
    const auto distance = [pos](const PointData& point) { return (point.pos - pos).Length(); };
    return static_cast<int32_t>(std::ranges::min_element(pathData, {}, distance) - pathData.begin());
}

std::vector<PointData> ZPathPoint::FindWay(int32_t sId, int32_t eId) const
{
    constexpr int32_t kUnreached = -1;
    std::vector<int32_t> fathers(pathData.size(), kUnreached), open{sId};
    // The start is its own father, which marks it as reached; a way from a point to itself is that
    // one point.
    fathers.at(sId) = sId;
    // Points are taken in the order they were reached, so the first way found has the fewest. `at`
    // checks `eId` before the first round, which allows the plain index below.
    for (size_t next = 0; next < open.size() && fathers.at(eId) == kUnreached; ++next)
        for (const int32_t id : pathData[open[next]].mIds)
            if (fathers.at(id) == kUnreached)
            {
                fathers[id] = open[next];
                open.push_back(id);
            }
    if (fathers[eId] == kUnreached) return {};

    std::vector<PointData> route{pathData[eId]};
    for (int32_t id = eId; id != sId;) route.push_back(pathData[id = fathers[id]]);
    std::ranges::reverse(route);
    return route;
}

std::vector<Vector2> ZPathPoint::FindWayPoints(int32_t sId, int32_t eId) const
{
    std::vector<Vector2> points;
    for (const PointData& point : FindWay(sId, eId)) points.push_back(point.pos.Flat());
    return points;
}

PathControl ZPathPoint::GetPathControl(Vector3 start, Vector3 end) const
{
    // Without points GetIdByPos gives 0, on which FindWay would throw.
    return pathData.empty() ? PathControl({}) : GetPathControl(GetIdByPos(start), GetIdByPos(end));
}

void ZPathPoint::OnCreate()
{
    if (lines.empty()) return;
    for (const std::string_view line : SplitText(lines, ';'))
    {
        // Begins anew for each line, or its first point would be joined to the last of the line
        // before.
        int32_t last = -1;
        for (const std::string_view text : SplitText(line, '>'))
        {
            Vector2 place;
            FromText(text, place);
            const Vector3 pos{place.x, place.y, 0};
            // Equal coordinates share an id, which is how lines fork: in `0,0>4,1;4,1>5,-2` the
            // second line begins at id 1 and adds id 2.
            const auto id = static_cast<int32_t>(std::ranges::find(pathData, pos, &PointData::pos) - pathData.begin());
            if (id == std::ssize(pathData)) RegPoint(pos);
            if (last >= 0) Connect(last, id);
            last = id;
        }
    }
}
