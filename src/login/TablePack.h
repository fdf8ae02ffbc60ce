#pragma once

#include "engine/scene/Routine.h"

/// The configuration tables, as one file that is kept on the device and brought up to date at each start.
namespace TablePack
{
/// Opens the server's tables, or the ones kept here when they are the same, or the server is out of reach, or sends
/// something unusable.
Routine Update();
/// Whether a pack is open, or loose tables lie in its place.
bool HasTables();
} // namespace TablePack
