#pragma once

#include "engine/controls/CanvasGroup.h"
#include "engine/controls/ZCText.h"
#include "engine/drawing/Sprite.h"
#include "engine/scene/SceneObject.h"
#include "framework/ZUnitObject.h"

#include <optional>
#include <string>
#include <vector>

/// What floats over a place of the scene.
struct FlyTextRequest
{
    std::string text{}; // empty: nothing shows
    Colour colour{};
    float extraSize = 0; // added to the view's own
    std::optional<Colour> outline{};
    std::optional<float> outlineSize{}; // both: none for the view's own

    Handle<SceneObject> target{}; // over it; without one, over the position
    Vector3 position{}, offset{}; // in the world
};

/// Shows a text or a row of pictures among the windows, over a place of the scene. Whoever uses it moves and fades it.
class FlyTextView final : public ZUnitObject
{
public:
    // Set by the template
    Handle<ZCText> uiText;
    Handle<SceneObject> F_FlyImage; // copied for each picture
    Handle<CanvasGroup> canvasGroup;
    MEMBERS(uiText, F_FlyImage, canvasGroup)

    void Set(const FlyTextRequest& request);
    /// In their own sizes, side by side. None leaves the picture at its place as it was.
    void SetImages(const std::vector<SpritePtr>& sprites);

    /// Where a place of the scene lies in the parent's space.
    Vector3 World2UI(const Vector3& position) const;
    bool IsActive() const { return Object().IsActiveSelf(); }

private:
    float defaultTextSize = -1; // below 0: not known yet
};
