#pragma once

#include "engine/controls/ZCText.h"

/// A row that says one thing: `:UIPanel/Halls/Fact` has its name at the left and this at the right.
struct Fact final : Row
{
    Control<ZCText> S_Val{this, "S_Val"};
};
