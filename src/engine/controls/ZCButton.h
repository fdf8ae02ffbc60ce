#pragma once

#include "engine/controls/Pressable.h"
#include "engine/Listeners.h"

/// Calls its actions when it is clicked, or when Enter is pressed while it has the focus.
class ZCButton final : public Pressable, public ClickHandler, public SubmitHandler
{
public:
    Listeners<> clicked{this};

    void OnPointerClick(PointerEvent&) override { OnSubmit(); }
    void OnSubmit() override;
};
