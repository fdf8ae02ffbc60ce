#include "common/Sprites.h"

/// Gives a piece of a scene's landscape its depth: what stands higher up lies further back.
class SettingTileLayer final : public Component
{
public:
    float m_floorHeight = 0; // counts as if it stood higher by that

    MEMBERS(m_floorHeight)

    void OnStart() override { ZCommonFunction::SetSpriteLayerSize(Object(), m_floorHeight, 0); }
};
COMPONENT(SettingTileLayer)
