/*
 * Lets the user choose one of several options from a list that opens on demand. Open spreads a
 * clear curtain over the outermost canvas, clones the template item for each option and raises the
 * list just above the curtain. A press on the curtain or a changed toggle leads to Close, which
 * destroys curtain and clones and puts the list back as it was.
 */
#include "engine/controls/ZCDropdown.h"

#include "engine/controls/Canvas.h"
#include "engine/controls/ZCButton.h"
#include "engine/controls/ZCImage.h"
#include "engine/controls/ZCToggle.h"
#include "engine/input/PointerInput.h"

#include <algorithm>

COMPONENT(ZCDropdown)

namespace
{
constexpr int32_t curtainOrder = 30000; // above all windows

/// Below becomes above.
RectTransform Mirrored(RectTransform rect)
{
    // The copy is needed since each lower edge is overwritten before the upper one is worked out
    // from it. Offsets from -200 to 0 at an anchor of 0 become 0 to 200 at an anchor of 1.
    const RectTransform before = rect;
    rect.anchorMin.y = 1 - before.anchorMax.y;
    rect.anchorMax.y = 1 - before.anchorMin.y;
    rect.offsetMin.y = -before.offsetMax.y;
    rect.offsetMax.y = -before.offsetMin.y;
    rect.pivot.y = 1 - before.pivot.y;
    return rect;
}
} // namespace

void ZCDropdown::OnCreate()
{
    if (list) list->SetActive(false);
    if (item) item->SetActive(false);
    ShowCaption();
}

void ZCDropdown::OnDisable()
{
    Close();
    Pressable::OnDisable();
}

void ZCDropdown::OnCancel()
{
    if (IsOpen()) PointerInput::SetFocus(nullptr);
    Close();
}

void ZCDropdown::SetOptions(std::vector<std::string> next)
{
    Close();
    options = std::move(next);
    // With two options left, a value of 2 becomes 1, without a word to the listeners; with none it
    // is 0.
    value = std::clamp(value, 0, std::max(0, static_cast<int32_t>(options.size()) - 1));
    ShowCaption();
}

void ZCDropdown::SetValue(int32_t next)
{
    next = std::clamp(next, 0, std::max(0, static_cast<int32_t>(options.size()) - 1));
    if (value == next) return;
    value = next;
    ShowCaption();
    changed(value);
}

void ZCDropdown::ShowCaption()
{
    if (caption) caption->SetText(options.empty() ? "" : options[value]);
}

void ZCDropdown::OnSubmit()
{
    if (!IsInteractable()) return;
    IsOpen() ? Close() : Open();
}

void ZCDropdown::Open()
{
    if (IsOpen() || !list || !item) return;
    SceneObject* outermost = &Object();
    // Climbs to the root, so the last canvas found is the outermost and the curtain covers more
    // than a window.
    for (SceneObject* above = &Object(); above; above = above->Parent())
        if (above->Get<Canvas>()) outermost = above;
    curtain = &SceneObject::Create("Curtain", outermost);
    curtain->SetRect({.anchorMin = {0, 0}, .anchorMax = {1, 1}, .offsetMin = {}, .offsetMax = {}});
    curtain->layer = Object().layer;
    curtain->Add<Canvas>().SetSortingOrder(curtainOrder);
    curtain->Add<ZCImage>().SetColour({0, 0, 0, 0});
    curtain->Add<ZCButton>().clicked.Add(this, [this] { Close(); });

    for (int32_t i = 0; i < static_cast<int32_t>(options.size()); ++i)
    {
        SceneObject& option = item->Clone();
        if (const auto labels = option.GetAll<ZCText>(); !labels.empty()) labels.front()->SetText(options[i]);
        if (auto* toggle = option.Get<ZCToggle>())
        {
            // Set before the listener is added, or showing the present value would count as a
            // choice.
            toggle->SetOn(i == value);
            toggle->changed.Add(this,
                                [this, i](bool)
                                {
                                    // Closed first, so that listeners to the value find no open
                                    // list.
                                    Close();
                                    SetValue(i);
                                });
        }
        option.SetActive(true);
        items.emplace_back(&option);
    }
    list->SetActive(true);
    list->GetOrAdd<Canvas>().SetSortingOrder(curtainOrder + 1);
    // Kept before shrinking and mirroring change it, for Close to restore.
    listPlace = *list->Rect();
    ShrinkList();
    // Would it reach below the screen, it opens upwards; this needs the final height, hence after
    // shrinking.
    if (Canvas::AreaOnScreen(*list).y < 0) list->SetRect(Mirrored(*list->Rect()));
}

/// Its own height is the most that it takes.
void ZCDropdown::ShrinkList()
{
    const SceneObject* content = item->Parent();
    // The heights are needed at once, not in the next frame.
    Layout::Rebuild(*list);
    if (content == list.Get()) return;
    // Content 120 high in a frame of 200 makes the list 80 lower.
    const float spare = content->Parent()->Area().height - content->Area().height;
    if (spare <= 0) return;
    RectTransform rect = listPlace;
    rect.SetSizeDelta(rect.SizeDelta() - Vector2{0, spare});
    list->SetRect(rect);
}

void ZCDropdown::Close()
{
    if (!IsOpen()) return;
    curtain->Destroy();
    for (const auto& option : std::exchange(items, {}))
        if (option) option->Destroy();
    if (!list) return;
    list->SetRect(listPlace);
    list->SetActive(false);
}
