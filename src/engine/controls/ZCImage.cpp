/*
 * Draws a sprite, or a part of a texture, over the rectangle of its object. The setters store what
 * is to be seen and mark it as changed, and Draw puts it into the list, where an override goes
 * before the sprite.
 */
#include "engine/controls/ZCImage.h"

#include "engine/scene/SceneObject.h"

#include <algorithm>

COMPONENT(ZCImage)
COMPONENT(ZCRawImage)

void ZCImage::SetSprite(SpritePtr next)
{
    if (sprite == next) return;
    sprite = std::move(next);
    // Layout hears of a new sprite only if WantedSize was asked since the last such notice.
    if (std::exchange(wasAsked, false)) Object().Changed(SceneObject::Change::Place);
    LookChanged();
}

void ZCImage::SetNativeSize()
{
    if (!sprite || !Object().Rect()) return;
    RectTransform rect = *Object().Rect();
    // With both anchors in one point the size delta is the whole size, not an addition to the
    // parent's.
    rect.anchorMax = rect.anchorMin;
    rect.SetSizeDelta(sprite->Size());
    Object().SetRect(rect);
}

void ZCImage::SetFillAmount(float share)
{
    SpriteStyle next = style;
    next.fillAmount = std::clamp(share, 0.0f, 1.0f);
    SetStyle(next);
}

float ZCImage::WantedSize(Axis axis) const
{
    wasAsked = true;
    const bool stretches = style.type == ImageType::Sliced || style.type == ImageType::Tiled;
    return sprite && !stretches ? Along(axis, sprite->Size()) : 0;
}

void ZCImage::Draw(DrawList& list, const Matrix& toScreen)
{
    Rectangle area = Object().Area();
    const SpritePtr& shown = override ? override : sprite;
    if (keepShape && shown) area = covers ? FitAround(shown->Size(), area) : FitInside(shown->Size(), area);
    DrawSprite(list, shown, area, toScreen, Shown(), style, material);
}

void ZCRawImage::Draw(DrawList& list, const Matrix& toScreen)
{
    const Rectangle area = Object().Area();
    const auto corner = [&](float x, float y) -> DrawList::Vertex
    {
        // The part counts from the bottom, the texture's coordinates from the top, hence the 1 -
        // y.
        return {toScreen * Vector2{area.x + x * area.width, area.y + y * area.height}, Shown(), part.x + x * part.width,
                1 - part.y - y * part.height};
    };
    list.Quad(texture, {corner(0, 0), corner(0, 1), corner(1, 1), corner(1, 0)}, material);
}
