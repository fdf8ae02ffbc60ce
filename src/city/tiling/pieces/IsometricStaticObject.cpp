#include "common/Sprites.h"

/// Gives scenery that a template places its depth on the map.
class IsometricStaticObject final : public Component
{
public:
    float m_floorHeight = 0;
    float m_spriteLowerBound = 0; // how far below its position it touches the ground

    MEMBERS(m_floorHeight, m_spriteLowerBound)

    void OnStart() override { SetZSize(); }
    void SetZSize() { ZCommonFunction::SetSpriteLayerSize(Object(), m_floorHeight - m_spriteLowerBound, 0); }
};
COMPONENT(IsometricStaticObject)
