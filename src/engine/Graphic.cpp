/*
 * Keeps a graphic's triangles between calls and draws them anew only when its look, its place on
 * the screen or its area differs from the last time.
 */
#include "engine/Graphic.h"

#include "engine/SceneObject.h"

void Graphic::LookChanged()
{
    stale = true;
    Object().Changed(SceneObject::Change::Look);
}

const DrawList& Graphic::Triangles(const Matrix& worldToScreen)
{
    const Matrix place = worldToScreen * Object().ToWorld();
    const Rectangle area = Object().Area();
    if (!stale && place == drawnAt && area == drawnArea) return triangles;
    stale = false;
    drawnAt = place;
    drawnArea = area;
    triangles.ResetPart();
    if (Shown().a > 0) Draw(triangles, place);
    return triangles;
}
