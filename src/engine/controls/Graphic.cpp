/*
 * Redraws a graphic's triangles only if its look is stale or its place on the screen or its area
 * has changed.
 */
#include "engine/controls/Graphic.h"

#include "engine/scene/SceneObject.h"

void Graphic::LookChanged()
{
    stale = true;
    Object().Changed(SceneObject::Change::Look);
}

bool Graphic::Update(const Matrix& worldToScreen, bool mayHaveMoved)
{
    if (!stale && !mayHaveMoved) return false;
    const Matrix place = worldToScreen * Object().ToWorld();
    const Rectangle area = Object().Area();
    if (!stale && place == drawnAt && area == drawnArea) return false;
    stale = false;
    drawnAt = place;
    drawnArea = area;
    triangles.ResetPart();
    // What is fully transparent, by colour or tint, costs no triangles.
    if (Shown().a > 0) Draw(triangles, place);
    return true;
}
