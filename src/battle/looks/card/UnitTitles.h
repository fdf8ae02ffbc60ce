#pragma once

class Unit;

/// The titles over a unit's head: up to seven of a player, two of a monster or an NPC. Each is a text, a picture or
/// both, or an animation, in a slot of its own.
namespace UnitTitles
{
/// As its record has them now.
void Show(Unit& unit);
} // namespace UnitTitles
