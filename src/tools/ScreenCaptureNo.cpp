/*
 * Hides marked objects while a Pause lives and shows them again when it ends. Those already
 * inactive aren't noted, so they stay hidden afterwards.
 */
#include "tools/ScreenCaptureNo.h"

COMPONENT(ScreenCaptureNo)

ScreenCaptureNo::Pause::Pause(SceneObject& root)
{
    for (const ScreenCaptureNo* mark : root.GetAll<ScreenCaptureNo>())
        if (mark->isuse && mark->Object().IsActiveSelf()) hidden.emplace_back(&mark->Object());
    for (const auto& object : hidden) object->SetActive(false);
}

ScreenCaptureNo::Pause::~Pause()
{
    // An object may be gone by now, so each handle is tested.
    for (const auto& object : hidden)
        if (object) object->SetActive(true);
}
