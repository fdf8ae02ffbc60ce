#pragma once

#include "engine/scene/Component.h"
#include "framework/events/MsgMesh.h"

class Canvas;

/// Keeps the particles on and below its object just above the window that they stand in.
class ParticleUILayer final : public Component
{
public:
    int32_t layer = 1; // above the window's sorting order; the next window comes 20 higher
    MEMBERS(layer)

    void UpdateUILayer();
    /// The nearest canvas above an object, or none.
    static Canvas* GetParents(const SceneObject& object);

    void OnStart() override;
    void OnDestroy() override { mMsgMesh.Clear(); }

private:
    MsgMesh mMsgMesh{this};
};
