/*
 * Calls the listeners for clicks and submits alike, unless it is locked.
 */
#include "engine/controls/ZCButton.h"

COMPONENT(ZCButton)

void ZCButton::OnSubmit()
{
    if (IsInteractable()) clicked();
}
