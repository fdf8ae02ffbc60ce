#include "common/Sprites.h"
#include "engine/scene/SceneObject.h"

/// Gives a line on the map its depth, a frame after it is shown: by then it has been put in its place.
class LineTileSize final : public Component
{
public:
    float m_floorHeight = -0.25f;

    MEMBERS(m_floorHeight)

    void OnEnable() override { StartRoutine(Settle()); }

private:
    Routine Settle()
    {
        co_await NextFrame();
        ZCommonFunction::SetSpriteLayerSize(Object(), m_floorHeight, 0);
    }
};
COMPONENT(LineTileSize)
