#pragma once

#include "engine/Geometry.h"
#include "framework/ZUnitObject.h"

#include <vector>

class Graphic;
class SpriteRenderer;
class ZCButton;

/// What a grey state covers. The flags combine.
enum GreyType : int32_t
{
    GT_None = 0,
    GT_Sprite = 16,      // sprites of the scene, not a window's graphics
    GT_ForbidButton = 32 // buttons refuse clicks meanwhile
};
constexpr GreyType operator|(GreyType a, GreyType b)
{
    return static_cast<GreyType>(static_cast<int32_t>(a) | static_cast<int32_t>(b));
}

/// Shows its object and all below it as locked, without hues or darkened, and gives everything its own look back.
/// What is added below it later keeps its look.
class GreyItem final : public ZUnitObject
{
public:
    void PlayGray(GreyType type);
    void PlayDrak(const Colour& colour, GreyType type);
    void Clear() override;

private:
    enum class State
    {
        None,
        Dark,
        Grey
    };
    template <class T, class Own>
    struct Covered
    {
        Handle<T> thing;
        Own own{}; // its colour, or whether it took clicks
    };
    void Collect(GreyType type);
    void Play(State next, GreyType type, const Colour& colour);

    std::vector<Covered<Graphic, Colour>> graphics;
    std::vector<Covered<SpriteRenderer, Colour>> sprites;
    std::vector<Covered<ZCButton, bool>> buttons;
    State state = State::None;
    GreyType type = GT_None;
    bool isCollected = false;
};

namespace ZCommonFunction
{
/// Without hues, or back to normal.
void ChangeGreyR(SceneObject& object, bool isChange, GreyType type);
/// Darkened with a colour, or with grey.
void ChangeDColor(SceneObject& object, bool isChange, const Colour& colour, GreyType type);
void ChangeDrak(SceneObject& object, bool isChange, GreyType type);
} // namespace ZCommonFunction
