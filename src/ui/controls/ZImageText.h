#pragma once

#include "engine/controls/ZCText.h"
#include "engine/drawing/Sprite.h"
#include "engine/input/PointerEvent.h"
#include "engine/Listeners.h"

#include <string>
#include <vector>

/// A label that can hold icons and links, beside the usual tags:
///
///     You have found <image=UI2/Item/1001/China_Stor-bays_00407> a <link=item_5=sword/>!
///
/// An icon whose path begins with ~ hops.
class ZImageText final : public ZCText, public ClickHandler
{
public:
    ZImageText() { takesPointer = true; }

    Listeners<const std::string&> CallBack{this}; // a link is clicked: its key
    Listeners<> clickCallBack{this};              // a click that hits no link
    bool allBoxClick = true;                      // a click anywhere counts for the first link
    Colour linkColour{0x86 / 255.0f, 0xb9 / 255.0f, 0x64 / 255.0f, 1};

    /// Of the icons, as a multiple of the font size.
    void SetIconSize(float size);
    /// Cuts a wider text and adds "...".
    void FitText(float width);
    /// Where a link is, one area for each of its lines; in the object's own space. Links count from 0.
    std::vector<Rectangle> GetBoxes(size_t link) const;

    void OnPointerClick(PointerEvent& event) override;
    void OnUpdate() override;

    template <class Self, class Visit>
    static void EachMember(Self& self, Visit&& visit)
    {
        visit("allBoxClick", self.allBoxClick);
        visit("linkColour", self.linkColour);
        visit("iconSize", self.mIconSize);
        ZCText::EachMember(self, visit);
    }

protected:
    const std::string& Tagged() const override;
    void Draw(DrawList& list, const Matrix& toScreen) override;

private:
    struct Link
    {
        std::string key;
        size_t from, to; // in the tagged text, in bytes
    };
    struct Icon
    {
        SpritePtr sprite;
        size_t at; // of the blank whose place it takes
        bool hops;
    };

    float mIconSize = 1.8f;
    mutable std::string tagged;
    mutable std::vector<Link> links;
    mutable std::vector<Icon> icons;
};
