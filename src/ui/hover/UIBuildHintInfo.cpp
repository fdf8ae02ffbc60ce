/*
 * Fills a tooltip's labels and keeps the tooltip beside the pointer. Texts go through Write, which
 * also clears what the last use left behind. OnLateUpdate first decides whether to hide, then
 * brings the layout up to date, and only then reads the sizes from which it places the tooltip.
 */
#include "ui/hover/UIBuildHintInfo.h"

#include "engine/controls/Canvas.h"
#include "engine/controls/ZCText.h"
#include "engine/input/Input.h"
#include "engine/input/PointerInput.h"
#include "engine/Platform.h"

#include <algorithm>

COMPONENT(UIBuildHintInfo)

namespace
{
constexpr float fromPointer = 50, fromControl = 16, abovePointer = 40, betweenTips = 7;

float WidthOf(const Handle<SceneObject>& background) { return background ? background->Area().width : 0; }

/// To the side of the pointer, beyond a narrow control that it is on: a menu's orders stand one above the other.
float Distance(const SceneObject& plane, float pointer, bool isToTheRight)
{
    constexpr float narrow = 250;
    const SceneObject* control = PointerInput::Over();
    const Rectangle area = control ? Canvas::AreaOnScreen(*control) : Rectangle();
    const float left = Canvas::ToLocal(plane, area.Min()).x, right = Canvas::ToLocal(plane, area.Max()).x;
    if (!control || right - left > narrow) return fromPointer;
    // For a control from 100 to 220 and the pointer at 150, the right side gives 70 + 16 = 86;
    // with the pointer at 210 it would be 26, so 50 holds.
    return std::max(fromPointer, (isToTheRight ? right - pointer : pointer - left) + fromControl);
}
} // namespace

void UIBuildHintInfo::Write(const Labels& labels)
{
    for (ZCText* label : Object().GetAll<ZCText>())
    {
        const std::string& name = label->Object().Name();
        const auto given = std::ranges::find_if(labels, [&](const auto& one) { return name == one.first; });
        // Labels that aren't named are emptied and hidden, so callers must pass the whole set at
        // once.
        label->SetText(given == labels.end() ? "" : given->second);
        label->Object().SetActive(!label->Text().empty());
    }
}

void UIBuildHintInfo::WriteText(const std::string& text, float widest, float width)
{
    Write({{"F_NameText", text}});
    SceneObject& content = *Object().Find("F_GameObject");
    const float wanted = std::ceil(content.Find("F_NameText")->Get<ZCText>()->WantedSize(Axis::X));
    // With 209 and 200, a text 205 wide keeps its width, and one of 210 is set to 200.
    content.Get<LayoutItem>()->size.x = wanted <= widest ? wanted : width;
    content.Changed(SceneObject::Change::Place);
}

void UIBuildHintInfo::OnHoveringHintText(const std::string& text) { WriteText(text, 420, 420); }
void UIBuildHintInfo::OnHoveringHintbleText(const std::string& text) { WriteText(text, 209, 200); }

void UIBuildHintInfo::OnLateUpdate()
{
    // A world tooltip goes when the pointer comes onto a control, any other when it leaves one.
    if (PointerInput::IsOverControl() == IsWorld)
    {
        IsWorld = false;
        return Object().SetActive(false);
    }
    Layout::UpdateAll(); // it may have just been filled

    const SceneObject& plane = *Object().Parent();
    const Vector2 pixel = Input::PointerPosition(), point = Canvas::ToLocal(plane, pixel);
    const float beyond = otherRect ? WidthOf(otherRect) + WidthOf(otherRect1) + betweenTips : 0;
    const float next = !otherRect && nextRect ? WidthOf(nextRect1) : 0;
    const bool isLeft = pixel.x < static_cast<float>(Platform::Get().screen.x / 2);
    const Rectangle own = BgRect->Area(), screen = plane.Area();
    // At the lower edge it stands over the row of buttons that the pointer is in, unless it is too high for that.
    const float lowest = screen.y + own.height, above = point.y + abovePointer + own.height;
    const bool isLow = point.y < std::max(lowest, screen.y + screen.height / 4);
    // The position is the upper edge: pointer at -200 and height 200 give 40, so the lower edge is
    // 40 above the pointer.
    const float top = isLow && above <= screen.y + screen.height ? above : std::max(point.y, lowest);
    const float away = Distance(plane, point.x, isLeft) + beyond;
    Object().SetPosition({isLeft ? point.x + away : point.x - away - next - own.width, top});
}
