#pragma once

#include "engine/drawing/SceneRenderer.h"

enum class SelectProcedure : int32_t
{
    None,
    SelectStart,
    Selecting,
    SelectEnd
};

/// The lines between the cells around the middle of the screen, the areas where soldiers may be put, and a block of
/// cells that is being chosen.
class GridGL final : public SceneRenderer
{
public:
    bool showOnRender = true; // the lines
    Colour mainColor{1, 1, 1, 0.7f};
    int32_t mCount = 40; // lines to each side

    MEMBERS_AND(SceneRenderer, showOnRender, mainColor, mCount)

    /// Shows or hides the scene's, if it has one: while the player builds.
    static void Show(bool isShown);

    bool isPut = false;                             // shows the areas
    std::vector<std::vector<Vector2>> PutPointList; // their corners

    SelectProcedure m_selectStage = SelectProcedure::None;
    Vector2Int startSelectPos, endSelectPos; // cells
    /// The block begins at that pixel and follows the pointer while the stage is Selecting.
    void ChangeMousePos(Vector2 pixel);

    void OnUpdate() override;
    Rectangle Bounds() const override;
    void Draw(DrawList& list, const Matrix& worldToScreen) const override;
};
