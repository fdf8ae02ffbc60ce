/*
 * Plays effects on pooled scene objects beside what a unit wears. InitEfect copies the effect's
 * data, rewinds it and has ResetEffect take an object from the pool. GetEffectAnims must also hand
 * out the frames of the direction, since Update shows nothing while spriteData is empty. Update
 * may first wait for the body's frame, then moves on through UpdateCapSprite, and Quit returns the
 * object after the last pass.
 */
#include "assets/frames/UnitAnimator.h"

#include "assets/PoolManager.h"
#include "config/DataManager.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/SceneObject.h"
#include "engine/time/Time.h"

namespace
{
using Equipment = UnitAnimator::EquipTypeEnum;
constexpr size_t directions = 8;

/// In front of the body or behind it, by what is worn and where the unit looks.
float Depth(Equipment worn, size_t direction)
{
    constexpr float clothing[directions] = {-4.31f, -4.03f, -4.03f, 0, 0, 0, -4.03f, -4.03f};
    constexpr float weapon[directions] = {-3.95f, -4.05f, -4.05f, -4.05f, -3.95f, -3.95f, -3.95f, -0.05f};
    if (worn == Equipment::Clothing) return clothing[direction];
    if (worn == Equipment::Weapon) return weapon[direction];
    // From Cap (3) to Shield (6), directions 0 to 6 give -4.03 and 7 gives -0.03. The tables above
    // need a direction below 8, which Update ensures.
    return worn >= Equipment::Cap && worn <= Equipment::Shield && direction < 7 ? -4.03f : -0.03f;
}
} // namespace

void UnitAnimator::Animator::InitEfect(const Animationble::AnimationEffectData& data, SceneObject& node,
                                       EquipTypeEnum eqEnum)
{
    mAnimItem = data;
    EquipEnum = eqEnum;
    effectId = data.otherEffectData.effectId;
    time = 100; // the first frame shows at once
    index = frameNum = 0;
    speed = data.effectPro->F1_SPEED > 0 || !data.animation ? data.effectPro->F1_SPEED : data.animation->speed;
    ResetEffect(node);
}

void UnitAnimator::Animator::ResetEffect(SceneObject& node)
{
    Quit();
    if (isEnd) playCount = 0; // or it would never reach its count again
    isEnd = !mAnimItem.animation;
    if (isEnd) return;
    const S255_CONTENT_EFFECT_DATA& effect = mAnimItem.otherEffectData;
    const std::string path = mAnimItem.effectPro->IsClearBlack() ? "Model/Object/SpriteBlackEffectAnimObject"
                                                                 : "Model/Object/SpriteNoBlackEffectAnimObject";
    // Type 0 hangs on the node and moves with it; the others are placed where the node stands now,
    // under SpriteParent.
    const bool follows = effect.type == 0;
    spriteObject = PoolManager::Instance().GetPool(path, follows ? &node : &DataManager::Instance().SpriteParent());
    SceneObject* child = spriteObject ? spriteObject->Find("Sprite") : nullptr;
    if (!child) throw std::runtime_error("there is no sprite in " + path);
    mSprite = &child->GetOrAdd<SpriteRenderer>();
    mSprite->sprite = nullptr;
    mSprite->colour.a = 1; // it may have faded with its last unit
    mSprite->sortingOrder = effect.layer == 1 ? 1 : 0;

    // A reference into the atlas, so what is written here holds for whoever shares that atlas.
    float& showLayer = mAnimItem.animation->data.showLayer;
    if (effect.layer == 1 || effect.layer == 2) showLayer = effect.layer == 1 ? -0.1f : 0.1f;
    Vector3 place = follows ? Vector3() : node.WorldPosition();
    if (showLayer != 0) place.z = showLayer;
    spriteObject->SetPosition(place);
}

void UnitAnimator::Animator::Update(int orientation, int bodyIndex)
{
    const S255_CONTENT_EFFECT_DATA& effect = mAnimItem.otherEffectData;
    // With effect.frameNum 3, a body at frame 5 keeps it waiting; at frame 2 it starts, and plays
    // from the next call. With 0 it doesn't wait.
    if (isStart && effect.frameNum >= 1 && effect.frameNum < bodyIndex) return;
    if (isStart && frameNum < effect.frameNum)
    {
        isStart = false;
        frameNum = bodyIndex;
        return;
    }
    if (effect.type < 0 || effect.type > 2 || !spriteData || spriteData->empty()) return;
    if (!isEnd && mSprite)
        UpdateCapSprite(effect.type == 2 ? 0 : static_cast<size_t>(orientation) % directions, bodyIndex);
    if (isEnd) Quit();
}

void UnitAnimator::Animator::UpdateCapSprite(size_t direction, int bodyIndex)
{
    const S255_CONTENT_EFFECT_DATA& effect = mAnimItem.otherEffectData;
    const int count = static_cast<int>(spriteData->size());
    // With animType 1 the body's frame is shown. Otherwise a frame lasts speed / count: 0.8
    // seconds over 8 frames change the picture after more than 0.1.
    if (effect.animType == 1)
        index = bodyIndex;
    else if ((time += Time::DeltaSeconds()) <= speed / static_cast<float>(count))
        return;
    time = 0;
    // The body may have more frames than the effect; the last picture then stays.
    if (index < 0 || index >= count) return;

    SpriteData& frame = *(*spriteData)[static_cast<size_t>(index)];
    mSprite->Object().SetPosition({frame.pos, Depth(EquipEnum, direction)});
    mSprite->sprite = frame.sprite;
    if (mCSprite) mCSprite->sprite = frame.sprite;
    isOutsideMasks = EquipEnum == Equipment::Weapon && direction >= 5;
    if (frame.scale.x == 0) frame.scale = {1, 1};
    if (frame.scale.x != spriteObject->Scale().x) spriteObject->SetScale(frame.scale);

    if (++index < count) return;
    index = 0;
    ++playCount;
    // An effect.playCount of 0 ends after one pass, 3 after the third, and -1 is never reached, so
    // it goes on.
    isEnd = effect.playCount == 0 || effect.playCount == playCount;
}

void UnitAnimator::Animator::Quit()
{
    if (mSprite) mSprite->sprite = nullptr;
    mSprite = nullptr;
    // The handle is emptied before the release, so a second Quit can't give the same object back
    // again. index and playCount stay, which lets ResetEffect go on from them.
    SceneObject* object = std::exchange(spriteObject, nullptr).Get();
    if (PoolManager* pool = PoolManager::FindInstance()) pool->ReleasePool(object);
}

void UnitAnimator::GetEffectAnims(int direction)
{
    for (const auto& animator : CurrAnimators)
    {
        const AtlasPtr& atlas = animator->mAnimItem.animation;
        const int type = animator->mAnimItem.otherEffectData.type;
        if (!atlas || type < 0 || type > 2) continue;
        // For type 0 in an atlas with 16 directions, direction 3 takes set 6; type 2 takes set 0
        // whatever the direction.
        const int own = type == 2 ? 0 : type == 0 && atlas->read_count_direction == 16 ? direction * 2 : direction;
        animator->spriteData = atlas->GetAnims(own, EffectOffsetModel::Unit, false);
    }
}

void UnitAnimator::Quit()
{
    for (const auto& animator : CurrAnimators) animator->Quit();
}
