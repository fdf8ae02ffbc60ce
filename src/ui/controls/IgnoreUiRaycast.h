#pragma once

#include "engine/scene/Component.h"

/// A finger on its object counts as one on the scene behind, though the object takes it too: an on-screen joystick.
class IgnoreUiRaycast final : public Component
{
};
