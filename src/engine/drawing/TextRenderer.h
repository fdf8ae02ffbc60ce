#pragma once

#include "engine/drawing/SceneRenderer.h"
#include "engine/text/TextLayout.h"

/// Writes a text into the scene; `anchor=` says which point of it stands where the object is. 100 units of its size are
/// one of the world.
class TextRenderer final : public SceneRenderer
{
public:
    Colour colour, outline{0, 0, 0, 1};
    float outlineWidth = 0;

    const std::string& Text() const { return text; }
    void SetText(std::string next);

    template <class Self, class Visit>
    static void EachMember(Self& self, Visit&& visit)
    {
        visit("text", self.text);
        visit("colour", self.colour);
        visit("outline", self.outline);
        visit("outlineWidth", self.outlineWidth);
        TextStyle::EachMember(self.style, visit);
        SceneRenderer::EachMember(self, visit);
    }

    Rectangle Bounds() const override;
    void Draw(DrawList& list, const Matrix& worldToScreen) const override;
    void OnCreate() override { SetText(std::move(text)); }

private:
    Matrix ToWorld() const;

    std::string text;
    TextStyle style{.anchor = TextAnchor::MiddleCentre, .wrap = false};
    TextLayout layout;
};
