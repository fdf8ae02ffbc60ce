#pragma once

#include "Materials.h"
#include "Path.h"

/// Draws one thing to carry: 128 pixels square, lit from above, with a dark edge.
class Sketch
{
public:
    Sketch& Part(const Path& path, const Paint& paint, float edge = 3)
    {
        if (edge > 0) image.Fill(path.Outline(edge), Rgb(0x2E1C12));
        image.Fill(path, paint);
        return *this;
    }
    Sketch& Part(const Path& path, uint32_t tone, float edge = 3)
    {
        return Part(path, Materials::Gradient(14, 114, Rgb(tone).Lit(1.28f), Rgb(tone).Lit(0.66f)), edge);
    }
    Sketch& Shine(const Path& path, float alpha = 0.55f)
    {
        image.Fill(path, Rgb(0xFFFFFF, alpha));
        return *this;
    }
    operator Image() const { return image; }

private:
    Image image{128, 128};
};
