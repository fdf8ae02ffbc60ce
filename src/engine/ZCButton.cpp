/*
 * A submit calls `clicked`, but only while the button is interactable.
 */
#include "engine/ZCButton.h"

COMPONENT(ZCButton)

void ZCButton::OnSubmit()
{
    if (IsInteractable()) clicked();
}
