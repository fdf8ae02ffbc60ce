/*
 * Draws a label whose text holds icons and links, and tells which link is clicked. Tagged rewrites
 * the text with colour and size tags, and notes the bytes of each link and the place of each icon;
 * GetBoxes finds a link's bytes again among the layout's glyphs. Draw and OnPointerClick work from
 * these notes, so notes and layout must stem from the same text.
 */
#include "ui/controls/ZImageText.h"

#include "engine/controls/Canvas.h"
#include "engine/scene/SceneObject.h"
#include "engine/time/Time.h"
#include "ui/controls/ZCutString.h"

#include <algorithm>
#include <fmt/format.h>

COMPONENT(ZImageText)

void ZImageText::SetIconSize(float size)
{
    mIconSize = size;
    // The size is written into the tagged text, which must therefore be made anew.
    TextChanged();
}

const std::string& ZImageText::Tagged() const
{
    links.clear();
    icons.clear();
    const std::string_view text = Text();
    tagged.clear();
    size_t done = 0, at = 0;
    while (const auto tag = RichTag::Find(text, at))
    {
        at = tag->to;
        if (tag->kind == RichTag::Colour)
        {
            at = tag->from + 1; // stays, but may hold icons and links
            continue;
        }
        tagged += text.substr(done, tag->from - done);
        done = tag->to;
        if (tag->kind == RichTag::Link)
        {
            const auto byte = [](float share) { return std::lround(share * 255); };
            tagged +=
                fmt::format("<color=#{:02x}{:02x}{:02x}>", byte(linkColour.r), byte(linkColour.g), byte(linkColour.b));
            // In a text of a, a space and the link bc, the colour tag takes 15 bytes, so the link
            // runs from 17 to 19.
            links.push_back({std::string(tag->key), tagged.size(), tagged.size() + tag->text.size()});
            tagged.append(tag->text).append("</color>");
        }
        else
        {
            // Font size 18 with icons at 1.8 gives 32, as the fraction is cut off.
            tagged += fmt::format("<size={}>", static_cast<int32_t>(mIconSize * Style().size));
            const bool hops = tag->key.starts_with('~');
            icons.push_back({Sprite::find(tag->key.substr(hops ? 1 : 0)), tagged.size(), hops});
            tagged += "\u2003</size>"; // as wide as high, and it stays within the line
        }
    }
    return tagged.append(text.substr(done));
}

std::vector<Rectangle> ZImageText::GetBoxes(size_t link) const
{
    const TextLayout& layout = GetLayout();
    std::vector<Rectangle> boxes;
    for (const TextLayout::Line& line : layout.Lines())
    {
        // A link that wraps gets one box a line, from its first glyph there to the end of its
        // last.
        const TextLayout::Glyph *first = nullptr, *last = nullptr;
        for (size_t i = line.first; i < line.end; ++i)
        {
            const TextLayout::Glyph& glyph = layout.Glyphs()[i];
            if (glyph.offset < links[link].from || glyph.offset >= links[link].to) continue;
            if (!first) first = &glyph;
            last = &glyph;
        }
        if (!first) continue;
        Rectangle box = layout.Box(*first);
        box.width = last->position.x + last->advance - box.x;
        boxes.push_back(box);
    }
    return boxes;
}

void ZImageText::Draw(DrawList& list, const Matrix& toScreen)
{
    // The text goes first, so that underlines and icons lie over it.
    ZCText::Draw(list, toScreen);
    const TextLayout& layout = GetLayout();
    const float size = Style().size, alpha = Shown().a;
    for (size_t i = 0; i < links.size(); ++i)
        for (const Rectangle& box : GetBoxes(i))
        {
            // At font size 20 the underline lies 11.1 below the box's middle, and begins and ends
            // 2 inside it.
            const float y = box.Centre().y - size / 1.8f;
            DrawSprite(list, nullptr, {box.x + size * 0.1f, y - 0.7f, box.width - size * 0.2f, 1.4f}, toScreen,
                       linkColour.WithAlpha(alpha), {}, material);
        }

    for (const Icon& icon : icons)
    {
        const auto& glyphs = layout.Glyphs();
        // Looked up by byte offset. If the blank has no glyph in the layout, the icon is left out.
        const auto glyph =
            std::find_if(glyphs.begin(), glyphs.end(), [&](const auto& each) { return each.offset == icon.at; });
        if (glyph == glyphs.end() || !icon.sprite) continue;
        const float sinks = mIconSize > 1.5f ? size * 0.35f : 0; // large ones stand on the line's lower edge
        // At font size 20 it rises by up to 4 and lands about twice a second.
        const float hop = icon.hops ? size * 0.2f * static_cast<float>(std::abs(std::sin(Time::Seconds() * 6))) : 0;
        const Rectangle area{glyph->position.x, glyph->position.y - sinks + hop, glyph->advance, glyph->advance};
        DrawSprite(list, icon.sprite, FitInside(icon.sprite->Size(), area), toScreen, Colour().WithAlpha(alpha), {},
                   material);
    }
}

void ZImageText::OnUpdate()
{
    // Draw takes the height of a hop from the clock, so the look changes all the time, but only
    // with such icons.
    if (std::ranges::any_of(icons, &Icon::hops)) LookChanged();
}

void ZImageText::OnPointerClick(PointerEvent& event)
{
    const Vector2 point = Canvas::ToLocal(Object(), event.position);
    GetLayout();
    for (size_t i = 0; i < links.size(); ++i)
    {
        const std::vector<Rectangle> boxes = GetBoxes(i);
        // With allBoxClick the whole object stands for each box, so the first link that has a box
        // takes the click.
        const auto isHit = [&](const Rectangle& box) { return (allBoxClick ? Object().Area() : box).Contains(point); };
        // The key is copied, as a listener may set a new text, which refills links.
        if (std::any_of(boxes.begin(), boxes.end(), isHit)) return CallBack(std::string(links[i].key));
    }
    clickCallBack();
}

void ZImageText::FitText(float width)
{
    const float wanted = WantedSize(Axis::X);
    if (width <= 0 || width >= (Style().wrap ? std::min(wanted, Object().Area().width) : wanted)) return;
    const std::string bare = ZCutString::GetBareString(Text());
    std::vector<Font::Glyph> glyphs;
    (Style().bold ? Font::Bold() : Font::Regular()).Shape(bare, 0, bare.size(), glyphs);
    size_t shown = 0;
    // At 10 units a glyph and a width of 35, the fourth one brings the sum to 40 and ends the
    // loop, so 3 characters stay. The dots aren't counted in. GetString can use this number, as it
    // also takes an icon for one character.
    for (float sum = 0; shown + 1 < glyphs.size(); ++shown)
    {
        const bool isIcon = std::string_view(bare).substr(glyphs[shown].offset).starts_with("邉");
        sum += (isIcon ? mIconSize : glyphs[shown].advance) * Style().size;
        if (sum >= width) break;
    }
    // The text itself is replaced, so a wider call later doesn't bring the rest back. If not even
    // one character fits, it stays whole.
    if (shown > 0) SetText(ZCutString::GetString(Text(), shown) + "...");
}
