/*
 * Places a text or a row of pictures over a point of the scene. Set takes the target's world
 * position, or the given one, adds the offset and has World2UI carry it through the main camera
 * into the parent's space. That is done once for each call, so the view doesn't follow a target by
 * itself.
 */
#include "ui/feedback/FlyTextView.h"

#include "engine/controls/Canvas.h"
#include "engine/controls/ZCImage.h"
#include "engine/drawing/Camera.h"

COMPONENT(FlyTextView)

void FlyTextView::Set(const FlyTextRequest& request)
{
    Object().SetActive(!request.text.empty());
    if (request.text.empty()) return;
    if (uiText)
    {
        TextStyle style = uiText->Style();
        // Kept from the first text, because the style is overwritten below: with 20 and extras of
        // 4 and then 6, the sizes are 24 and 26, not 24 and 30.
        if (defaultTextSize < 0) defaultTextSize = style.size;
        style.size = defaultTextSize + request.extraSize;
        uiText->SetStyle(style);
        uiText->SetText(request.text);
        uiText->SetColour(request.colour);
        uiText->SetOutline(request.outline.value_or(uiText->OutlineColour()),
                           request.outlineSize.value_or(uiText->OutlineWidth()));
    }
    const Vector3 place = request.target ? request.target->WorldPosition() : request.position;
    Object().SetPosition(World2UI(place + request.offset));
}

void FlyTextView::SetImages(const std::vector<SpritePtr>& sprites)
{
    SceneObject& row = *F_FlyImage->Parent();
    F_FlyImage->SetActive(false);
    while (row.ChildCount() <= sprites.size()) F_FlyImage->Clone();
    // The template has to be child 0 of its row: picture i - 1 goes into child i, and spare copies
    // from earlier calls are hidden. Two pictures need three children.
    for (size_t i = 1; i < row.ChildCount(); ++i)
    {
        SceneObject& item = row.Child(i);
        item.SetActive(i <= sprites.size());
        if (i > sprites.size() || !sprites[i - 1]) continue;
        auto& image = *item.Get<ZCImage>();
        image.SetSprite(sprites[i - 1]);
        image.SetNativeSize();
    }
}

Vector3 FlyTextView::World2UI(const Vector3& position) const
{
    const Camera* camera = Camera::Main();
    if (!camera) throw std::logic_error("no camera shows the scene");
    return Vector3(Canvas::ToLocal(*Object().Parent(), camera->WorldToScreen(position)), 0);
}
