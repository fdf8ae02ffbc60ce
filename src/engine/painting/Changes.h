#pragma once

#include "engine/painting/PixelArea.h"
#include "engine/painting/TextureLook.h"

#include <vector>

/// Tells where a picture differs from the one before, by what is drawn there: much sooner than drawing it.
class Changes
{
public:
    /// Areas that don't overlap and hold every pixel that may have changed. The first time, the whole picture.
    const std::vector<PixelArea>& Find(const DrawList& list, Vector2Int size);

private:
    void Add(const PixelArea& squaresInARow);

    /// The picture's squares, row by row: a number that follows from all that is drawn there, in its order.
    std::vector<uint64_t> squares, before;
    Vector2Int size;
    std::vector<TexturePtr> shown; // no other texture may get the place in memory that the last picture's have
    std::vector<PixelArea> areas;
};
