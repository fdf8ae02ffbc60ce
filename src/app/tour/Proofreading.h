#pragma once

#include <string>
#include <string_view>
#include <vector>

class SceneObject;

/// What is wrong with the texts that a window shows: one doesn't fit its box or, when it should be translated, has
/// Chinese words that don't stand, whole, in `names`.
std::vector<std::string> Proofread(const SceneObject& window, bool isTranslated, std::string_view names);

/// The controls that are switched off without a reason: see ZCommonFunction::Refuse.
std::vector<std::string> FindSilent(const SceneObject& window);
