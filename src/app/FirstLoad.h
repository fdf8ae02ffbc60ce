#pragma once

#include "engine/scene/Routine.h"

class LoadPercent;
class ZBaseLoad;

/// What the first loading screen of a run waits for: resources, tables and windows.
Routine FirstLoad(ZBaseLoad& view, LoadPercent& progress);
