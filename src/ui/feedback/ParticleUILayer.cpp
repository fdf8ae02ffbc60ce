/*
 * Gives the particle systems of its object the sorting order of the nearest canvas above plus
 * `layer`, at the start and again at each UpdateChildUILayer event.
 */
#include "ui/feedback/ParticleUILayer.h"

#include "engine/controls/Canvas.h"
#include "engine/drawing/ParticleSystem.h"

COMPONENT(ParticleUILayer)

void ParticleUILayer::OnStart()
{
    mMsgMesh.RegEvent("UpdateChildUILayer", [this](const Args&) { UpdateUILayer(); });
    UpdateUILayer();
}

Canvas* ParticleUILayer::GetParents(const SceneObject& object)
{
    // Begins at the parent, so a canvas on the object itself doesn't count.
    return object.Parent() ? object.Parent()->GetInParents<Canvas>() : nullptr;
}

void ParticleUILayer::UpdateUILayer()
{
    const Canvas* canvas = GetParents(Object());
    if (!canvas) return;
    for (ParticleSystem* particles : Object().GetAll<ParticleSystem>())
        particles->sortingOrder = canvas->SortingOrder() + layer;
}
