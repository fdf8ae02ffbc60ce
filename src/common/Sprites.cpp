#include "common/Sprites.h"

#include "common/ExpectedPictures.h"
#include "engine/scene/StateAnimator.h"
#include "framework/timers/Timer_Frequency.h"
#include "framework/timers/Timer_Logic.h"
#include "framework/window/ZBasePlane.h"
#include "framework/window/ZCMainCanvas.h"
#include "framework/ZEngine.h"
#include "framework/ZEngineManager.h"

#include <cmath>
#include <fmt/format.h>

namespace ZCommonFunction
{
namespace
{
constexpr int32_t mostWaiting = 10; // pictures that move while they wait
// Goes up when a timer starts and down where it ends; a way out that skips this would use up a
// place for good.
int32_t waitingNow = 0;

/// Moves the image until it is gone or shows something else.
void ShowWaiting(ZCImage& image)
{
    const auto frame = [](int32_t index) { return Sprite::find(fmt::format("Texture/Technology_{}", index)); };
    image.SetSprite(frame(0));
    // Beyond the limit the image keeps the first picture, unmoved.
    if (waitingNow >= mostWaiting) return;
    ++waitingNow;
    const auto next =
        [frame, image = Handle<ZCImage>(&image), index = 0, shown = image.GetSprite()](Timer_Logic&) mutable
    {
        // `shown` is what this timer put there last. Any other picture was set by somebody else
        // and must not be overwritten.
        if (!image || image->GetSprite() != shown || !ZEngine::IsBackDown)
        {
            --waitingNow;
            return -1.0f;
        }
        index = (index + 1) % 3;
        shown = frame(index);
        ExpectedPictures::StandIn(*image, shown);
        return 0.3f;
    };
    Timer_Logic::SetTimer(next, 1);
}
} // namespace

void SwitchSprite(ZCImage& image, const std::string& name)
{
    if (SpritePtr sprite = Sprite::find(name)) return image.SetSprite(std::move(sprite));
    // Nothing more is to come, so the image keeps what it has.
    if (!ZEngine::IsBackDown) return;
    if (name.find("UI2/BarracksSmall/") != name.npos)
        image.SetSprite(Sprite::find("Texture/null_BarracksSmall"));
    else if (name.find("UI2/Technology/") != name.npos)
        ShowWaiting(image);
    else
        image.SetSprite(Sprite::find("Texture/null_null"));
    ExpectedPictures::Add(image, name);
}

void SwitchSprite(SpriteRenderer& sprite, std::string_view name) { sprite.sprite = Sprite::find(name); }

void SwitchSpriteMicro(ZCImage& image, const std::string& relayName, const std::string& defaultName)
{
    if (!ZEngine::IsBackDown) return SwitchSprite(image, "Scene/MicroRes/Texture/UI/" + relayName);
    if (!defaultName.empty()) SwitchSprite(image, defaultName);
    // Expected even without a default, in which case the image keeps its old picture until then.
    ExpectedPictures::Add(image, "Scene/MicroRes/Texture/UI/" + relayName);
}

void SwitchSpriteAsync(ZCImage& image, std::string name)
{
    // The image is held by reference, so LoadPrefabAsync gets it as well, to drop the call if it
    // is gone.
    const auto show = [&image, name](SpritePtr picture)
    {
        image.SetSprite(std::move(picture));
        if (!image.GetSprite()) SwitchSprite(image, name); // it may be on its way
    };
    ZEngineManager::LoadPrefabAsync(name, show, image);
}

std::string GetModelString(int32_t ismicro)
{
    return ismicro != 0 && !ZEngine::IsBackDown ? "Scene/MicroRes/Prefab/Buildings/" : "Model/Buildings/";
}

void SpriteColor(SpriteRenderer& sprite, bool isUp) { sprite.colour = isUp ? Colour{1, 0, 0, 1} : Colour(); }
void SpriteColor(SpriteRenderer& sprite, int32_t color) { sprite.colour = color == 1 ? Colour{0, 0, 1, 1} : Colour(); }

void HierarchyEffect(ZBasePlane& plane) { plane.Object().GetOrAdd<Canvas>().SetSortingOrder(1); }
void ChangeHigLay(ZBasePlane& plane) { ZCMainCanvas::Instance().SetLayer(LT_Hig, plane.Object()); }

void FlasePlane(SceneObject& object, int32_t delay)
{
    const Vector3 place = object.Position();
    object.SetPosition({9999, 9999});
    // Puts the object back where it was at the call, so a move made in the meantime is lost.
    Timer_Frequency::SetTimer([&object, place](Timer_Frequency&) { object.SetPosition(place); }, delay, &object);
}

void SetSpriteLayerSize(SceneObject& object, float floorHeight, float delta)
{
    const Vector2 place = object.WorldPosition().Flat();
    object.SetWorldPosition({place, GetPositionLayerSize(place, floorHeight, delta)});
}

int32_t GetAngleFromVector(Vector2 direction)
{
    // With x before y the angle counts from up instead of from the right, and the minus makes left
    // positive: (-1, 0) gives 90, (1, 0) gives -90 and so 270.
    const float angle = std::atan2(direction.x, direction.y) * (-180 / 3.1415927f);
    return static_cast<int32_t>(angle < 0 ? angle + 360 : angle);
}

int32_t AnimatorIndex(float angle, int32_t length)
{
    if (length < 1) return 0;
    // Whole degrees only: 7 parts are 51 wide and cover 357. The 3 left over lie before the first
    // part, from 331.5 to 334.5, and give 0.
    const auto width = static_cast<float>(360 / length);
    const float half = width / 2;
    // The first part lies on both sides of 0, so it is what the others leave: of 8 parts, it takes
    // 350 as well as 10.
    if (!(angle >= half && angle < 360 - half)) return 1;
    // Of 8 parts, 100 degrees falls to i = 2, which reaches from 67.5 to 112.5, and gives 3.
    for (int32_t i = 1; i < length; ++i)
        if (const float centre = static_cast<float>(i) * width; angle >= centre - half && angle < centre + half)
            return i + 1;
    return 0;
}

void PlayAnimatorIndex(StateAnimator& animator, int32_t index, const std::string& animName)
{
    animator.Play(animName + std::to_string(index));
}

void PlayAnimator(StateAnimator& animator, int32_t angle, const std::string& animName)
{
    PlayAnimatorIndex(animator, AnimDirection(static_cast<float>(angle)), animName);
}
} // namespace ZCommonFunction
