#pragma once

#include "engine/entities/EntityManager.h"
#include "framework/managers/ZBaseController.h"

/// Runs the systems of a map's entities once a frame, in the order that EntityWorld.cpp lists. They end with it.
class EntityWorld final : public ZBaseController<EntityWorld>
{
public:
    void Update(float seconds);

    void OnUpdate() override;
    void End() override;

private:
    EntityCommandBuffer atEnd;
};
