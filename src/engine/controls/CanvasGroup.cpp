/*
 * Keeps a group's settings and passes on real changes only: fading and pointer access are reported
 * as changes of the tree, while a lock makes the controls show their state at once.
 */
#include "engine/controls/CanvasGroup.h"

#include "engine/controls/Pressable.h"
#include "engine/scene/SceneObject.h"

COMPONENT(CanvasGroup)
COMPONENT(Mask)

void CanvasGroup::SetAlpha(float next)
{
    if (alpha == next) return;
    alpha = next;
    Object().Changed(SceneObject::Change::Tree);
}

void CanvasGroup::SetInteractable(bool next)
{
    if (interactable == next) return;
    interactable = next;
    for (Pressable* control : Object().GetAll<Pressable>()) control->ShowState();
}

void CanvasGroup::SetTakesPointer(bool next)
{
    if (takesPointer == next) return;
    takesPointer = next;
    Object().Changed(SceneObject::Change::Tree);
}
