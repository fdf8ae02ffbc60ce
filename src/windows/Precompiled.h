#pragma once

// What most windows use, compiled once.

#include "../Precompiled.h"
#include "engine/controls/ZCImage.h"
#include "engine/controls/ZCInputField.h"
#include "engine/controls/ZCText.h"
#include "engine/controls/ZCToggle.h"
#include "framework/window/HotfixComponent.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/lists/List.h"
