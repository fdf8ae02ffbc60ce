#pragma once

#include "engine/controls/Graphic.h"
#include "engine/controls/Layout.h"
#include "engine/drawing/Sprite.h"

/// A sprite that covers its object's rectangle; without one, a plain colour.
class ZCImage : public Graphic, public WantsRoom
{
public:
    const SpritePtr& GetSprite() const { return sprite; }
    void SetSprite(SpritePtr next);
    /// Shows another one for a while, as pressed buttons do; none ends it.
    void SetOverride(SpritePtr next) { Change(override, next); }
    /// Makes the object as large as the sprite itself.
    void SetNativeSize();

    const SpriteStyle& Style() const { return style; }
    void SetStyle(const SpriteStyle& next) { Change(style, next); }
    float FillAmount() const { return style.fillAmount; }
    void SetFillAmount(float share);

    float WantedSize(Axis axis) const override;

    template <class Self, class Visit>
    static void EachMember(Self& self, Visit&& visit)
    {
        visit("sprite", self.sprite);
        visit("keepShape", self.keepShape);
        visit("covers", self.covers);
        SpriteStyle::EachMember(self.style, visit);
        Graphic::EachMember(self, visit);
    }

protected:
    void Draw(DrawList& list, const Matrix& toScreen) override;

private:
    SpritePtr sprite, override;
    SpriteStyle style;
    bool keepShape = false;        // as large as fits, not stretched
    bool covers = false;           // with keepShape: so large that nothing stays free
    mutable bool wasAsked = false; // which room it wants
};

/// A texture, or a part of it, that something else paints: a video, a map.
class ZCRawImage final : public Graphic
{
public:
    const TexturePtr& GetTexture() const { return texture; }
    void SetTexture(TexturePtr next) { Change(texture, next); }

    MEMBERS_AND(Graphic, part)

protected:
    void Draw(DrawList& list, const Matrix& toScreen) override;

private:
    TexturePtr texture;
    Rectangle part{0, 0, 1, 1}; // in shares of the texture, from its lower left corner
};
