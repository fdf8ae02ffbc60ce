/*
 * Lets the user drag a rectangle over the screen and prints its middle and size. Draw runs each
 * frame and follows the pointer from press to release, then Write turns the rectangle into
 * figures. The chosen preset mId decides which anchor they are measured from, or that they are
 * given in the scene. SetRectangle reads mId, so it has to be set before the rectangle is placed.
 */
#include "engine/controls/Canvas.h"
#include "engine/input/Input.h"
#include "framework/ZUniversalFunction.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/lists/List.h"

#include <array>
#include <fmt/format.h>

/// Measures parts of the screen for the novice guide: the player draws a rectangle and reads where it is from the
/// chosen anchor, or with the last preset where it is in the scene.
class NoviceEditor final : public HotfixComponent
{
    Control<ZCImage> F_Image{this, "F_Image"}; // the rectangle
    Control<ZCText> F_Text{this, "F_Text"};
    Children<ZCommonBt> F_Panel{this, "F_Panel", &NoviceEditor::ShowPreset, &NoviceEditor::ChoosePreset};

    // By preset: 0 is the centre, 1 to 3 the top from left to right, 4 to 6 the middle, 7 to 9 the
    // bottom, and 10 the centre again for the scene. mId is used as an index unchecked, so F_Panel
    // may have no more buttons than there are entries.
    static constexpr std::array<Vector2, 11> mAnchors{{{0.5f, 0.5f},
                                                       {0, 1},
                                                       {0.5f, 1},
                                                       {1, 1},
                                                       {0, 0.5f},
                                                       {0.5f, 0.5f},
                                                       {1, 0.5f},
                                                       {0, 0},
                                                       {0.5f, 0},
                                                       {1, 0},
                                                       {0.5f, 0.5f}}};
    static constexpr size_t inScene = 10;

    bool AddAction() override
    {
        F_Text->SetText("");
        // Of no size, so there is nothing to see before the first drag.
        SetRectangle({}, {});
        F_Panel->ReplaceAll();
        EachFrame(&NoviceEditor::Draw);
        return true;
    }

    void ShowPreset(int32_t index, ZCommonBt& button)
    {
        const bool isChosen = static_cast<size_t>(index) == mId;
        button.Object().Get<ZCImage>()->SetColour(isChosen ? Colour{1, 0, 0, 1} : Colour());
    }
    void ChoosePreset(int32_t index)
    {
        // Place and size are read before the preset changes and set again afterwards, under the
        // new anchor.
        const Vector3 place = F_Image.Object().Position();
        const Vector2 size = F_Image.Object().Area().Size();
        mId = static_cast<size_t>(index);
        SetRectangle(place.Flat(), size);
        // All buttons, as the former choice has to lose its red.
        F_Panel->ReplaceAll();
    }

    /// From its upper left corner.
    void SetRectangle(Vector2 place, Vector2 size)
    {
        RectTransform rect;
        // Both anchors at one point: the size then doesn't depend on the parent's, and the
        // anchored position is the distance from that point.
        rect.anchorMin = rect.anchorMax = mAnchors[mId];
        rect.pivot = {0, 1};
        rect.SetSizeDelta(size);
        F_Image.Object().SetRect(rect);
        F_Image.Object().SetPosition(place);
    }

    void Draw()
    {
        // In the space of the rectangle's parent, where y grows upward.
        const Vector2 now = Canvas::ToLocal(*F_Image.Object().Parent(), Input::PointerPosition());
        if (Input::PointerDown())
        {
            nStarPos = now;
            isClick = true;
        }
        // Release only measures; the rectangle keeps the size from the last frame of the drag.
        if (Input::PointerUp())
        {
            isClick = false;
            Write();
        }
        else if (isClick)
            SetRectangle(nStarPos, {now.x - nStarPos.x, nStarPos.y - now.y});
    }

    void Write()
    {
        const SceneObject& image = F_Image.Object();
        const Rectangle area = image.Area();
        const Vector2 corner = image.Rect()->AnchoredPosition();
        // The area is relative to the pivot in the upper left corner: with the corner at (100,
        // -50) and a size of 40 by 20 its centre is (20, -10), so the middle is (120, -60).
        Vector2 middle = corner + area.Centre(), size = area.Size();
        if (mId == inScene)
        {
            // Scene figures are given a hundredfold.
            const auto toScene = [&image](Vector2 point)
            { return ZUniversalFunction::UIToWorld(image.ToWorld() * point) * 100; };
            middle = toScene(area.Centre());
            // Both corners are converted and then subtracted, so the size is in the same units as
            // the middle.
            size = toScene(area.Max()) - toScene(area.Min());
        }
        F_Text->SetText(fmt::format("位置类型: {}\n位置： X: {:.0f}Y: {:.0f}\n大小： SizeX: {:.0f}SizeY: {:.0f}\n", mId,
                                    middle.x, middle.y, size.x, size.y));
    }

    size_t mId = 0; // the preset
    bool isClick = false;
    Vector2 nStarPos; // where the drag began
};
PANEL(NoviceEditor)
