/*
 * Keeps a label's text and look, and sets its lines only when something asks for them. A change of
 * text or style goes through TextChanged, which drops the layout and the wanted sizes; the next
 * GetLayout or WantedSize works them out again. Draw paints the shadow first and the text over it.
 */
#include "engine/controls/ZCText.h"

#include "engine/scene/SceneObject.h"

COMPONENT(ZCText)

void ZCText::SetText(std::string next)
{
    if (text == next) return;
    text = std::move(next);
    TextChanged();
}

void ZCText::SetStyle(const TextStyle& next)
{
    if (style == next) return;
    style = next;
    TextChanged();
}

void ZCText::TextChanged()
{
    isSet = false;
    // A size of zero or more means that somebody has asked since the last change and may have
    // placed things by the answer. The test must come before the reset below, which forgets this.
    if (wanted.x >= 0 || wanted.y >= 0) Object().Changed(SceneObject::Change::Place);
    wanted = {-1, -1};
    LookChanged();
}

void ZCText::SetOutline(const Colour& next, float width)
{
    Change(outline, next);
    Change(outlineWidth, width);
}

const TextLayout& ZCText::GetLayout() const
{
    const Rectangle area = Object().Area();
    if (!isSet || !(area == layoutArea))
    {
        layout.Set(Tagged(), style, area);
        layoutArea = area;
        isSet = true;
    }
    return layout;
}

float ZCText::WantedSize(Axis axis) const
{
    // Rounded up, so that the last word still fits when the width comes back as an area.
    if (axis == Axis::X)
    {
        if (wanted.x < 0) wanted.x = std::ceil(TextLayout::Measure(Tagged(), style).x);
        return wanted.x;
    }
    const float width = Object().Area().width;
    if (wanted.y < 0 || wantedFor != width)
    {
        // Without wrapping, the width must not break a line, hence one too large to reach.
        wanted.y = std::ceil(TextLayout::Measure(Tagged(), style, style.wrap ? width : 1e9f).y);
        wantedFor = width;
    }
    return wanted.y;
}

void ZCText::Draw(DrawList& list, const Matrix& toScreen)
{
    if (text.empty()) return;
    const TextLayout& set = GetLayout();
    const Colour shown = Shown();
    if (!(shadow == Vector2()))
    {
        // The shift applies before toScreen, so the shadow's distance is in the object's units and
        // grows with it.
        const Matrix moved = toScreen * Matrix{1, 0, 0, 1, shadow.x, shadow.y};
        set.Draw(list, moved,
                 {.colour = shadowColour.WithAlpha(shadowColour.a * shown.a), .outline = {}, .plain = true});
    }
    if (!set.Draw(list, toScreen, {shown, outline, outlineWidth, false, IsGrey()}))
        LookChanged(); // sharp the next time
}
