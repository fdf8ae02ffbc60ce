/*
 * Finds or makes the dot below a control, then sets its visibility, size and text together.
 */
#include "ui/blocks/RedDot.h"

#include "engine/controls/ZCText.h"
#include "framework/Resources.h"

namespace
{
void Put(SceneObject& control, bool isShown, std::string text)
{
    SceneObject* dot = nullptr;
    for (SceneObject* child : control.Children())
        if (child->Name() == "RedDot") dot = child;
    // A control that has had no dot so far isn't given one just to hide it.
    if (!dot && !isShown) return;
    if (!dot) dot = &Resources::Template("CommonControl/RedDot")->Clone(&control);
    dot->SetActive(isShown);
    dot->SetScale(text.empty() ? Vector2{0.7f, 0.7f} : Vector2{1, 1});
    dot->Child(0).Get<ZCText>()->SetText(std::move(text));
}
} // namespace

void RedDot::Show(SceneObject& control, bool isShown) { Put(control, isShown, ""); }
void RedDot::Count(SceneObject& control, int32_t count)
{
    // 99 stays 99 and 100 becomes 99+.
    Put(control, count > 0, count > 99 ? "99+" : std::to_string(count));
}
