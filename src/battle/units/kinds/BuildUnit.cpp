/*
 * Lets a building be found by its outline instead of its centre. Init turns the collider's corners
 * into world points once, and the range test then measures from a unit's centre to the nearest
 * edge.
 */
#include "battle/units/kinds/BuildUnit.h"

#include "battle/scene/ZTInput.h"
#include "common/Values.h"
#include "engine/scene/Collider.h"

void BuildUnit::Init()
{
    Unit::Init();
    const SceneObject* shape = Obj ? Obj->Find("F_Collider") : nullptr; // one that is found dead has gone at once
    if (const PolygonCollider* F_Collider = shape ? shape->Get<PolygonCollider>() : nullptr)
        for (const Vector2 corner : F_Collider->Outline()) Points.push_back(corner + Pos());
}

float BuildUnit::patch_line_point(Vector2 point, Vector2 from, Vector2 to)
{
    const Vector2 line = to - from, off = point - from;
    const float square = line.x * line.x + line.y * line.y;
    // Clamping keeps the nearest point between the two ends. From (0,0) to (4,0), the point (6,3)
    // gives 24/16 = 1.5, cut to 1, so the distance is to the end (4,0).
    const float along = square > 0 ? std::clamp((off.x * line.x + off.y * line.y) / square, 0.0f, 1.0f) : 0;
    return (off - line * along).Length();
}

bool BuildUnit::IsFindTargetRang(const Unit& unit, float minDis, float& dis) const
{
    const Vector2 centre = unit.CenterPos();
    dis = 10000;
    for (size_t i = 0; i < Points.size(); ++i)
        dis = std::min(dis, patch_line_point(centre, Points[i], Points[(i + 1) % Points.size()]));
    return dis <= minDis || ZCommonFunction::IsPointInPolygon(centre, Points);
}

void BuildUnit::OnDead(const DECommand&) { ZTInput::Instance().DeleteUnit(this); }
