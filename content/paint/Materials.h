#pragma once

#include "Image.h"

/// What the interface is made of. Light comes from above.
namespace Materials
{
/// From 0 to 1, cloudy, the same for the same place; `size` is the breadth of the largest clouds.
float Clouds(float x, float y, float size);

Colour Down(float y, float top, float bottom, std::initializer_list<Colour> colours);
Paint Gradient(float top, float bottom, Colour from, Colour to);
/// Old paper with fibres and stains.
Paint Paper(float shade = 1);
/// Polished metal between two heights.
Paint Gold(float top, float bottom);
/// Dark wood under a clear varnish: a grain along x.
Paint Wood(Colour tone = Rgb(0x3A2015));
/// Lacquer with a soft shine on its upper half.
Paint Lacquer(float top, float bottom, Colour tone);
} // namespace Materials
