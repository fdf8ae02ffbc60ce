#pragma once

#include <cstdint>

class SceneObject;

/// Says at the upper right corner of any control that something waits behind it. The layout needs nothing for it; to
/// move the dot, it gives the control a child `RedDot :CommonControl/RedDot pos=…`.
///
///     RedDot::Show(F_Mail.Object(), hasUnread);
namespace RedDot
{
void Show(SceneObject& control, bool isShown);
/// With a number in it; none for 0.
void Count(SceneObject& control, int32_t count);
} // namespace RedDot
