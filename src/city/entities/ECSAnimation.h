#pragma once

#include "city/entities/Components.h"

/// Asks a figure for a clip, from outside the systems. One that its kind lacks is dropped.
namespace ECSAnimation
{
/// Up for no direction at all.
AnimatoinDirEnum GetAnimDir(Vector3 direction);
AnimatoinDirEnum RandomDir();

void PlayAnim(Entity entity, AnimatoinStatueEnum action, AnimatoinDirEnum facing, Ecs::PlayOnComplete then = {});
/// From its start, even when it runs already.
void PlayAnimForced(Entity entity, AnimatoinStatueEnum action, AnimatoinDirEnum facing, Ecs::PlayOnComplete then = {});

/// The clip that answers a request, just before its first frame; all zero when the kind has none such.
Ecs::CSpriteSheetAnimation GetSkeletonData(const Ecs::CPlayAnimation& request);
} // namespace ECSAnimation
