#pragma once

// What most files of the game use, compiled once. A change to any of these rebuilds everything. A file still includes
// what it uses.

#include "engine/Args.h"
#include "engine/Geometry.h"
#include "engine/Listeners.h"
#include "engine/Log.h"
#include "engine/OrderedMap.h"
#include "engine/scene/Component.h"
#include "engine/scene/Handle.h"
#include "engine/scene/Routine.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <chrono>
#include <cmath>
#include <deque>
#include <filesystem>
#include <fmt/format.h>
#include <fmt/ranges.h>
#include <functional>
#include <list>
#include <map>
#include <memory>
#include <mutex>
#include <numeric>
#include <optional>
#include <random>
#include <ranges>
#include <set>
#include <span>
#include <string>
#include <unordered_map>
#include <unordered_set>
#include <variant>
#include <vector>
