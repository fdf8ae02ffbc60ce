#pragma once

#include "engine/drawing/DrawList.h"

/// How a texture is copied to look as a batch wants it.
struct TextureLook
{
    Material material = Material::Default; // Grey or Highlight: the others need no copy
    int halvings = 0; // what is shown much smaller is drawn from a smaller copy, or it would flicker

    auto operator<=>(const TextureLook&) const = default;
};

/// Reads the pictures that are shown for the first time.
void ReadTextures(const DrawList& list);

TextureLook LookOf(const DrawList& list, const DrawList::Batch& batch);
Texture CopyOf(const Texture& texture, const TextureLook& look);

/// A new one without any colour. Pictures are large, and code of this folder is quick in every build.
Texture Transparent(int32_t width, int32_t height);

/// Gives transparent pixels the colour of those beside them. Between pixels colours are mixed without regard to their
/// opacity, so that a sprite would get a dark rim.
void SpreadColours(Texture& texture);
