#include "ui/blocks/TakesEscape.h"

#include "common/Questions.h"
#include "common/Texts.h"
#include "engine/input/Input.h"
#include "engine/input/PointerInput.h"
#include "engine/Platform.h"
#include "framework/scene/ZCLoadingPlane.h"
#include "framework/window/WindowStack.h"
#include "framework/window/ZCMainCanvas.h"
#include "framework/ZResConfig.h"
#include "ui/controls/ZCommonBt.h"

#include <algorithm>

COMPONENT(TakesEscape)

namespace
{
/// The game loads or waits for the server, or a window is open that only an answer or its own work ends.
bool IsBusy()
{
    const SceneObject* top =
        Canvas::TopAt(Canvas::AreaOnScreen(ZCMainCanvas::Instance().GetCanvas().Object()).Centre());
    const auto* window = top ? top->GetInParents<ZBasePlane>() : nullptr;
    return window && (window->nUiType == UI_NORMAL || window->nUiType == UI_TEMP || window->LayerType >= LT_Up_Load);
}

/// All that is left to do is to start again.
bool HasFailedToStart()
{
    const auto* plane = dynamic_cast<ZCLoadingPlane*>(WindowStack::GetActiveWindos(ZResConfig::FLOADINGPLANE));
    return plane && plane->mLoadPercent.ErrorNum > 0;
}

void AskToQuit()
{
    HintData::Ask({}, {.describe = ZCommonFunction::TranslationString("确定退出游戏吗？"),
                       .mConfirm = [] { Platform::Get().quitAsked = true; }});
}
} // namespace

void TakesEscape::Step()
{
    if (!Input::IsDown(Key::Escape) || PointerInput::HasCancelled()) return;
    if (Platform::Get().isMobile || HasFailedToStart())
    {
        Platform::Get().quitAsked = true;
        return;
    }
    if (TakesEscape* foremost = Foremost())
        foremost->asks.empty() ? foremost->Press() : foremost->Ask();
    else if (!IsBusy())
        AskToQuit();
}

TakesEscape* TakesEscape::Foremost()
{
    const auto all = ZCMainCanvas::Instance().Object().GetAll<TakesEscape>();
    const auto found = std::find_if(all.rbegin(), all.rend(), [](const auto* one) { return one->IsInReach(); });
    return found == all.rend() ? nullptr : *found;
}

bool TakesEscape::IsInReach() const
{
    const auto* button = Object().Get<ZCButton>();
    if (!Object().IsActive() || !IsEnabled() || (button && !button->IsInteractable())) return false;
    const Rectangle area = Canvas::AreaOnScreen(Object());
    // A curtain shows only beside its window.
    constexpr Vector2 places[] = {{0.5f, 0.5f}, {0.02f, 0.02f}, {0.98f, 0.02f}, {0.02f, 0.98f}, {0.98f, 0.98f}};
    return std::ranges::any_of(places,
                               [&](Vector2 place)
                               {
                                   const SceneObject* top =
                                       Canvas::TopAt({area.x + area.width * place.x, area.y + area.height * place.y});
                                   return top && (top == &Object() || top->IsBelow(Object()));
                               });
}

void TakesEscape::Ask()
{
    HintData::Ask(this, {.describe = ZCommonFunction::TranslationString(asks), .mConfirm = [this] { Press(); }});
}

void TakesEscape::Press()
{
    // Not as a click, which would be lost in the pause that all buttons share after the answer to a question.
    if (auto* button = Object().Get<ZCommonBt>())
        button->nBtEvent(button);
    else if (auto* plain = Object().Get<ZCButton>())
        plain->clicked();
    else
        Object().GetInParents<ZBasePlane>()->CloseMySelf(false);
}
