#pragma once

#include "engine/controls/Graphic.h"
#include "engine/controls/Layout.h"
#include "engine/text/TextLayout.h"

#include <functional>
#include <string>

/// A label.
class ZCText : public Graphic, public WantsRoom
{
public:
    ZCText() { takesPointer = false; } // fingers reach the button below its label

    const std::string& Text() const { return text; }
    void SetText(std::string next);
    /// Shows the text that the key stands for in the player's language. The game says which that is.
    void SetKey(std::string_view key) { SetText(translate(key)); }
    static inline std::function<std::string(std::string_view key)> translate = [](std::string_view key)
    { return std::string(key); };

    const TextStyle& Style() const { return style; }
    void SetStyle(const TextStyle& next);
    const Colour& OutlineColour() const { return outline; }
    float OutlineWidth() const { return outlineWidth; }
    void SetOutline(const Colour& next, float width);

    /// The text as it is set now: where its characters are, in the space of the object.
    const TextLayout& GetLayout() const;

    float WantedSize(Axis axis) const override;

    /// The members of its style count as its own: `ZCText text="Rice" size=28 anchor=MiddleCentre`.
    template <class Self, class Visit>
    static void EachMember(Self& self, Visit&& visit)
    {
        visit("text", self.text);
        visit("outline", self.outline);
        visit("outlineWidth", self.outlineWidth);
        visit("shadow", self.shadow);
        visit("shadowColour", self.shadowColour);
        TextStyle::EachMember(self.style, visit);
        Graphic::EachMember(self, visit);
    }

protected:
    void Draw(DrawList& list, const Matrix& toScreen) override;
    /// What is set into lines: the text, with markup of a derived label's own turned into tags.
    virtual const std::string& Tagged() const { return text; }
    void TextChanged();

private:
    std::string text;
    TextStyle style;
    Colour outline{0, 0, 0, 1};
    float outlineWidth = 0;
    Vector2 shadow; // how far it falls; none without
    Colour shadowColour{0, 0, 0, 0.5f};

    mutable TextLayout layout;
    mutable Rectangle layoutArea;
    mutable bool isSet = false;
    mutable Vector2 wanted{-1, -1};
    mutable float wantedFor = 0; // the width that the wanted height is for
};
