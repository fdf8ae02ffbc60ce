#pragma once

#include "engine/scene/SceneObject.h"

/// Shows so many children of `place` and hides the others; those that lack are copies of the first. The objects are all
/// that is kept, so a block that is made of copies may itself be copied with a list's row.
inline void ShowCopies(SceneObject& place, size_t count)
{
    while (place.ChildCount() < count) place.Child(0).Clone();
    for (size_t i = 0; i < place.ChildCount(); ++i) place.Child(i).SetActive(i < count);
}
