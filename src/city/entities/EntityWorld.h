#pragma once

#include "city/entities/Systems.h"
#include "framework/managers/ZBaseController.h"

#include <span>

/// Runs the systems of a map's entities once a frame, in the order that EntityWorld.cpp lists. They end with it.
class EntityWorld final : public ZBaseController<EntityWorld>
{
public:
    std::span<const Ecs::System> first; // those of this map alone: a siege's

    void Update(float seconds);

    void OnUpdate() override;
    void End() override;

private:
    EntityCommandBuffer atEnd;
};
