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
constexpr float fromPointer = 50, betweenTips = 7, widestText = 420;

float WidthOf(const Handle<SceneObject>& background) { return background ? background->Area().width : 0; }
} // namespace

void UIBuildHintInfo::ShowText(std::string text)
{
    auto& label = *Object().Find("F_NameText")->Get<ZCText>();
    label.SetText(std::move(text));
    label.Object().GetOrAdd<LayoutItem>().size.x = std::min(label.WantedSize(Axis::X), widestText);
    label.Object().Changed(SceneObject::Change::Place);
}

void UIBuildHintInfo::OnLateUpdate()
{
    if (PointerInput::IsOverControl() == IsWorld) return Object().SetActive(false);
    Layout::UpdateAll(); // it may have just been filled

    const SceneObject& plane = *Object().Parent();
    const Vector2 pixel = Input::PointerPosition(), point = Canvas::ToLocal(plane, pixel);
    const float beyond = otherRect ? WidthOf(otherRect) + WidthOf(otherRect1) + betweenTips : 0;
    const float next = !otherRect && nextRect ? WidthOf(nextRect1) : 0;
    const bool isLeft = pixel.x < static_cast<float>(Platform::Get().screen.x / 2);
    const Rectangle own = BgRect->Area();
    Object().SetPosition({isLeft ? point.x + fromPointer + beyond : point.x - fromPointer - beyond - next - own.width,
                          std::max(point.y, plane.Area().y + own.height)});
}
