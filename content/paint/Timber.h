#pragma once

#include "Solid.h"

/// The parts that the city's buildings are put together from.
namespace Timber
{
Material Tiles(Colour tone = Rgb(0x5C6670));
Material Thatch(Colour tone = Rgb(0xC9A25A));
Material Plaster(Colour tone = Rgb(0xE6DAC2));
Material Brick(Colour tone = Rgb(0x9A9184));
Material Plain(Colour tone);
Material Lattice(); // paper windows between thin bars
Material Ground(Colour tone);
Material Slope(Colour grass = Rgb(0x6C8640)); // rock where it is steep, snow above
Material Water();

inline const Colour kRed = Rgb(0xA3352A), kDarkWood = Rgb(0x5A3A26), kWood = Rgb(0x9A6B40);
inline const Colour kGreyTiles = Rgb(0x5C6670), kGreenTiles = Rgb(0x3F7A62), kGoldTiles = Rgb(0xD69A34);
inline const Colour kGold = Rgb(0xE8BE5A);

enum class Shape
{
    Gable,    // two slopes
    Hip,      // four slopes
    HipGable, // four slopes below, two above
    Tent      // four slopes to one point
};

/// A curved roof over a rectangle of eaves, with ridges and raised corners.
void Roof(Solid& model, Vec low, Vec high, float rise, Shape shape, const Material& tiles);

/// A bar from one point to another.
void Beam(Solid& model, Vec from, Vec to, float width, const Material& material);

/// Four posts around a place.
void Posts(Solid& model, Vec at, float wide, float deep, float tall, Colour tone = kDarkWood);

/// Pillars with lattice or plaster between them, on a stone step. `low.z` to `high.z` is the wall's height.
struct Walls
{
    int bays = 3;
    Colour pillars = kRed;
    bool open = false; // no walls: a pavilion
    bool lattice = true;
    Colour plaster = Rgb(0xE6DAC2);
};
void Body(Solid& model, Vec low, Vec high, const Walls& walls);

void Tree(Solid& model, Vec at, float size, int kind);
void Lantern(Solid& model, Vec at);
void Flag(Solid& model, Vec at, float height, Colour colour);
} // namespace Timber
