#pragma once

#include "engine/scene/Component.h"

/// Marks its object's place in red, in the development editor.
class DebugColor : public Component
{
public:
    void OnStart() override;
};

/// The same with the bounds of the city's map, and the world's origin.
class TilieMapAPI final : public DebugColor
{
public:
    void OnStart() override;
};
