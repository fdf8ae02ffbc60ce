/*
 * Passes a component that has no members or behaviour to COMPONENT.
 */
#include "ui/controls/IgnoreUiRaycast.h"

COMPONENT(IgnoreUiRaycast)
