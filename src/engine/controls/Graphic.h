#pragma once

#include "engine/drawing/DrawList.h"
#include "engine/scene/Component.h"

/// What a canvas draws of an object: a label, a picture. It keeps its triangles until its look or its place changes.
class Graphic : public Component
{
public:
    /// Whether fingers touch it; otherwise they reach what lies behind.
    bool takesPointer = true;

    const Colour& GetColour() const { return colour; }
    void SetColour(const Colour& next) { Change(colour, next); }
    /// Without its hues, as locked things are.
    bool IsGrey() const { return material == Material::Grey; }
    void SetGrey(bool next) { SetMaterial(Greyed(material, next)); }
    void SetMaterial(Material next) { Change(material, next); }
    /// Multiplied with the colour: how a button shows that it is pressed.
    const Colour& Tint() const { return tint; }
    void SetTint(const Colour& next) { Change(tint, next); }

    /// Draws it anew if its look has changed or, when that may be, its place; says whether it did.
    bool Update(const Matrix& worldToScreen, bool mayHaveMoved);
    /// In screen pixels.
    const DrawList& Triangles() const { return triangles; }

    MEMBERS(takesPointer, colour, material)

protected:
    virtual void Draw(DrawList& list, const Matrix& toScreen) = 0;

    /// What is drawn, `colour` with its tint.
    Colour Shown() const { return colour * tint; }
    void LookChanged();
    template <class T>
    void Change(T& member, const T& next)
    {
        if (member == next) return;
        member = next;
        LookChanged();
    }

    Colour colour;
    Material material = Material::Default;

private:
    Colour tint;
    DrawList triangles;
    bool stale = true;
    Matrix drawnAt;
    Rectangle drawnArea;
};
