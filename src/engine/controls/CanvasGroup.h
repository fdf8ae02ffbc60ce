#pragma once

#include "engine/scene/Component.h"

/// Fades, locks or opens to fingers everything on its object and below.
class CanvasGroup final : public Component
{
public:
    float Alpha() const { return alpha; }
    void SetAlpha(float next);
    /// Off: the controls below refuse presses and look so.
    bool IsInteractable() const { return interactable; }
    void SetInteractable(bool next);
    /// Off: fingers reach what lies behind.
    bool TakesPointer() const { return takesPointer; }
    void SetTakesPointer(bool next);

    MEMBERS(alpha, interactable, takesPointer)

private:
    float alpha = 1;
    bool interactable = true;
    bool takesPointer = true;
};

/// Of what lies below its object, only the part within its rectangle is shown and can be touched.
class Mask final : public Component
{
};
