#pragma once

#include "framework/window/ZBasePlane.h"

#include <string>
#include <string_view>
#include <utility>
#include <vector>

/// Finds controls by where they stand: `BagPanel/F_Close`, and in the third row of a list `BagPanel/F_List[2]/S_Use`.
/// Only what is shown can be found.
namespace WindowControls
{
/// By its whole path or the end of it; the front one when there are several. Throws when none is open.
ZBasePlane& FindWindow(std::string_view name);

/// Throws and says why when there is no such control.
SceneObject& Find(std::string_view path);
bool IsShown(std::string_view path);

/// What the control shows or holds: its text, whether it is on, its number, its picture.
std::string Read(const SceneObject& control);
inline std::string Read(std::string_view path) { return Read(Find(path)); }

/// The window's controls, by the names that Find takes, and what Read says of each.
std::vector<std::pair<std::string, std::string>> List(const ZBasePlane& window);
} // namespace WindowControls
