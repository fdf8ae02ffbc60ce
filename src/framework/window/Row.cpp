/*
 * Binds and hooks a row's controls on creation and finds its panel through the window among its
 * parents.
 */
#include "framework/window/Row.h"

#include "framework/window/HotfixComponent.h"

void Row::OnCreate()
{
    BindControls(*this);
    HookControls();
}

HotfixComponent& Row::OwnPanel() const
{
    const auto* window = Object().GetInParents<UIPlaneComponent>();
    if (!window || !window->Panel())
        throw std::logic_error(fmt::format("{} is a row without a panel", Object().Path()));
    return *window->Panel();
}
