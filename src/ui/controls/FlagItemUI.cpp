/*
 * Waves a flag by changing the pictures of two images together. OnUpdate, by the clock, and
 * SetDirection, at once, both lead to PlayIndex, which reads frames again if a key has changed,
 * shows the current moment, moves on to the next and places the cloth.
 */
#include "ui/controls/FlagItemUI.h"

#include "engine/scene/SceneObject.h"
#include "engine/time/Time.h"

COMPONENT(FlagItemUI)

namespace
{
/// The cloth blows to one side of its pole, before or behind it.
struct Side
{
    float x;
    bool isBefore;
};
constexpr Side sides[8] = {{-41.1f, false}, {-41.1f, false}, {-41.1f, false}, {-2.3f, false},
                           {38.7f, true},   {38.7f, true},   {38.7f, true},   {1.8f, true}};

void Show(ZCImage& image, const std::vector<SpritePtr>& frames, size_t index)
{
    // The modulo lets the emblem follow the cloth's index even when its own list is shorter.
    image.SetSprite(frames.empty() ? Sprite::find("UI2/Folder/horizontalline2") : frames[index % frames.size()]);
}
} // namespace

void FlagItemUI::SetDirection(int32_t next)
{
    if (direction == next) return;
    direction = next;
    animindex = 0;
    PlayIndex();
}

void FlagItemUI::OnUpdate()
{
    time += Time::DeltaSeconds();
    // What exceeds 0.2 is dropped, so a long pause moves the flag by one moment and not by
    // several.
    if (time <= 0.2f) return;
    time = 0;
    PlayIndex();
}

void FlagItemUI::PlayIndex()
{
    // The keys are plain fields, so a new value is noticed here, at the next step.
    if (std::exchange(readMiang, miangkey) != miangkey) mMiangData = FlagSpriteManage::GetQimiang(miangkey);
    if (std::exchange(readRi, rikey) != rikey) mRiData = FlagSpriteManage::GetQiri(rikey);
    const auto& cloth = mMiangData.at(static_cast<size_t>(direction));
    Show(*F_MiangImage, cloth, animindex);
    Show(*F_RiImage, mRiData[static_cast<size_t>(direction)], animindex);
    // Four frames give 0, 1, 2, 3, 0; without frames it stays 0.
    animindex = animindex + 1 < cloth.size() ? animindex + 1 : 0;

    const Side& side = sides[direction];
    SceneObject& object = F_MiangImage->Object();
    RectTransform rect = *object.Rect();
    rect.SetAnchoredPosition({side.x, 14.8f});
    object.SetRect(rect);
    object.SetSiblingIndex(side.isBefore ? 1 : 0);
}
