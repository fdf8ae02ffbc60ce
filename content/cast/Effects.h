#pragma once

#include "Sheet.h"

#include <map>

/// Paints an effect at a share of its pass.
struct EffectPainter
{
    const char* name;
    void (*paint)(Image& image, float t);
    int frames = 10;
};
/// Those that only skills and buffs show.
std::vector<EffectPainter> SpellPainters();

/// Spells, missiles, fire and the like, by name. Each is one clip in one direction; what flies points to the right.
std::map<std::string, std::vector<Shot>> PaintEffects();
