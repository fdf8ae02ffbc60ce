#pragma once

#include "city/view/CameraManager.h"
#include "framework/ZUnitObject.h"

class TextRenderer;
struct LangData;

/// Draws the border of a square of so many cells around the object, and gives that.
SceneObject& Outline(SceneObject& object, int32_t cells);

/// The sign in the middle of a plot: whose it is, or that it can be bought.
class LingUITile final : public ZUnitObject, public SceneEventReceiver
{
public:
    Handle<TextRenderer> F_TText, F_NameText;
    MEMBERS(F_TText, F_NameText)

    void LoadUi(std::shared_ptr<LangData> plot);
    void OnClick();
    void OnSceneEvent(std::string_view name, const Arg&) override;

private:
    std::shared_ptr<LangData> mLangData;
};

/// Over one of the union's own buildings: its name and level, and whether it is being raised.
class UnionBuildinsData final : public ZUnitObject
{
public:
    Handle<TextRenderer> mText;
    Handle<SceneObject> MuJia, AnimImage;
    MEMBERS(mText, MuJia, AnimImage)

    int32_t type = 0;

    void Init();
    void OnUpdate() override;

private:
    float time = 0; // seconds since the last look
};
