#pragma once

#include "engine/painting/PixelArea.h"
#include "engine/painting/TextureCopies.h"

#include <span>

/// Paints draw lists into a picture that it keeps, without any display.
class Painter
{
public:
    /// Black, before anything is painted.
    explicit Painter(Vector2Int size) : picture(size.x, size.y, 0xFF000000) {}

    /// Paints these areas anew, and leaves the others as they are. The same list gives the same pixels, whatever the
    /// areas are.
    void Paint(const DrawList& list, std::span<const PixelArea> areas);

    const Texture& Picture() const { return picture; }
    PixelArea Whole() const { return {0, 0, picture.width, picture.height}; }

private:
    const Texture& Find(const TexturePtr& texture, const TextureLook& look);
    /// In this thread; the sheets are ready.
    void PaintHere(const DrawList& list, std::span<const PixelArea> areas);

    Texture picture;
    std::vector<const Texture*> sheets; // what each batch takes its pixels from, or none
    TextureCopies<Texture> copies;
};

/// A whole picture.
Texture Paint(const DrawList& list, Vector2Int size);
