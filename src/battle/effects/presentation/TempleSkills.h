#pragma once

class Presentation;

/// In the temple no server says what a skill does: there its presentation strikes the enemies itself.
namespace TempleSkills
{
bool IsInTemple();

/// All on so many cells before the caster.
void StrikeLine(const Presentation& show, int cells);
// All around the aimed point.
void StrikeWide(const Presentation& show);
void StrikeNear(const Presentation& show);
void StrikeAndMark(Presentation& show);
void ParalyseField(const Presentation& show);
void LayFireWall(const Presentation& show);
/// All who stand close to the caster.
void KnockBack(const Presentation& show);
// The target.
void Paralyse(const Presentation& show);
void Freeze(const Presentation& show);
void StealLife(const Presentation& show);
} // namespace TempleSkills
