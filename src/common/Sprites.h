#pragma once

#include "engine/controls/ZCImage.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/SceneObject.h"

#include <cstdint>
#include <string>
#include <string_view>

class StateAnimator;
class ZBasePlane;

/// Pictures by their paths, depth on the isometric map, directions of figures.
namespace ZCommonFunction
{
// ---- Pictures
/// A missing one changes nothing; while pictures are still being downloaded, something else stands in for it.
void SwitchSprite(ZCImage& image, const std::string& name);
void SwitchSprite(SpriteRenderer& sprite, std::string_view name);
/// One of the pictures that are downloaded in the background; `defaultName`, if any, until they are there.
void SwitchSpriteMicro(ZCImage& image, const std::string& relayName, const std::string& defaultName);
/// The same in one of the next frames, for a window with many, unless the image is gone by then; a missing picture
/// leaves it without one.
void SwitchSpriteAsync(ZCImage& image, std::string name);
/// The folder of a building's model.
std::string GetModelString(int32_t ismicro);

inline void ChangeGrey(Graphic* graphic, bool isChange)
{
    if (graphic) graphic->SetGrey(isChange);
}
void SpriteColor(SpriteRenderer& sprite, bool isUp);     ///< red, or as it is
void SpriteColor(SpriteRenderer& sprite, int32_t color); ///< 1: blue, others: as it is
inline void SpriteTransparency(ZCImage& image, float alpha) { image.SetColour(image.GetColour().WithAlpha(alpha)); }
inline void SpriteTransparency(SpriteRenderer& sprite, float alpha) { sprite.colour = sprite.colour.WithAlpha(alpha); }

// ---- Windows
void HierarchyEffect(ZBasePlane& plane); ///< over the canvas that it stands on
void ChangeHigLay(ZBasePlane& plane);    ///< over all others
/// Out of sight for so many frames, without hiding it.
void FlasePlane(SceneObject& object, int32_t delay);

// ---- Depth: what stands lower on the screen is nearer. `floorHeight` counts as if it stood higher by that.
inline float GetPositionLayerSize(Vector2 world, float floorHeight, float delta)
{
    return (world.y + floorHeight) * 0.72654253f + delta;
}
void SetSpriteLayerSize(SceneObject& object, float floorHeight, float delta);

// ---- Directions, in degrees: 0 is up, 90 left
int32_t GetAngleFromVector(Vector2 direction);
/// Which of `length` equal parts of the circle, from 1; the first has 0 in its middle. 0 for the few degrees that are
/// left when 360 can't be divided.
int32_t AnimatorIndex(float angle, int32_t length);
inline int32_t AnimDirection(float angle) { return AnimatorIndex(angle, 8); }
/// "walk_" and 3: plays walk_3 from its start.
void PlayAnimatorIndex(StateAnimator& animator, int32_t index, const std::string& animName);
/// The same for one of eight directions.
void PlayAnimator(StateAnimator& animator, int32_t angle, const std::string& animName);
} // namespace ZCommonFunction
