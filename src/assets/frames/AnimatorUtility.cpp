/*
 * Hands out animators for effects and takes them back for reuse. An object's name, made from the
 * effect's id or "other" and the play model, is also the key of its queue: the SetEffect functions
 * look there first and build a new object only when nothing usable waits. Then they attach it to
 * the parent and, except for the one that takes just a parent, see that it has its clip.
 * ReleasePool clears an animator and puts it back under the same name, so an object must not be
 * renamed in between.
 */
#include "assets/frames/AnimatorUtility.h"

#include "assets/remote/SpriteMsg.h"
#include "config/DataManager.h"
#include "framework/Debuge.h"
#include "framework/ZEngineManager.h"

namespace
{
// An entry stays when its queue is empty. The queues hold handles because a waiting object can be
// destroyed with its scene.
std::map<std::string, std::deque<Handle<SceneObject>>> poolEffectDict; // by the objects' name
int effectAddID = 0;

// The prefixes keep the two kinds apart, as they are built from different models: id 3000 is
// animatorble_3000 for UI and animator_3000 otherwise.
std::string NameOf(const std::string& what, TypePlayModel playModel)
{
    return (playModel == TypePlayModel::UI ? "animatorble_" : "animator_") + what;
}

// Takes the object out of its queue, so nobody else gets it until ReleasePool puts it back. The
// one that has waited longest is tried first; null when none is left alive.
FrameAnimatorModes* GetPool(const std::string& name)
{
    for (auto& pool = poolEffectDict[name]; !pool.empty();)
    {
        const Handle<SceneObject> object = pool.front();
        pool.pop_front();
        if (!object) continue; // it has gone with its scene
        object->SetActive(true);
        auto& animator = object->GetOrAdd<FrameAnimatorModes>();
        animator.OnReset();
        return &animator;
    }
    return nullptr;
}

FrameAnimatorModes& Make(const std::string& name, TypePlayModel playModel)
{
    const std::string path =
        playModel == TypePlayModel::UI ? "Model/Effect/UIFrameAnimatorModes" : "Model/Effect/FrameAnimatorModes";
    SceneObject* object = ZEngineManager::Create(path, nullptr);
    if (!object) throw std::runtime_error("there is no " + path);
    object->SetName(name);
    return object->GetOrAdd<FrameAnimatorModes>();
}

// Without a parent the object keeps the parent, position and scale it has.
void Attach(SceneObject& object, SceneObject* parent, bool keepsTurn = false)
{
    if (!parent) return;
    object.SetParent(parent, keepsTurn);
    object.SetPosition({});
    object.SetScale({1, 1});
}

AnimatorModePtr ClipOf(const std::string& name, const S255_EFFECT_Data& effect, AtlasPtr atlas)
{
    return std::make_shared<AnimatorMode>(AnimatorMode{.animatorName = name,
                                                       .data = std::move(atlas),
                                                       .type = effect.type,
                                                       .id = effect.id,
                                                       .node = effect.node,
                                                       .x = effect.x,
                                                       .y = effect.y,
                                                       .xs = effect.xs,
                                                       .ys = effect.ys,
                                                       .isRorate = effect.isRorate,
                                                       .angle = effect.angle});
}

S255_EFFECT_Data Plain(int id)
{
    S255_EFFECT_Data effect;
    effect.id = id;
    return effect;
}

// findAtlas is a call and not an atlas, so that SpriteMsg is asked only when the animator lacks a
// clip of that name. A clip that is there already is kept, whatever `effect` says.
FrameAnimatorModes& WithClip(const std::string& name, const S255_EFFECT_Data& effect, SceneObject* parent,
                             TypePlayModel playModel, const auto& findAtlas)
{
    FrameAnimatorModes* animator = AnimatorUtility::TryGetValue(effect.id, playModel);
    if (animator)
    {
        Attach(animator->Object(), parent);
        // Only reported; the clip is added all the same.
        if (!animator->Object().IsActive()) Debuge::LogError("特效是隐藏的");
    }
    else
        animator = &AnimatorUtility::Create(effect.id, parent, playModel);
    if (!animator->GetAnimatorMode(name)) animator->AddAnimator(ClipOf(name, effect, findAtlas()));
    return *animator;
}
} // namespace

namespace AnimatorUtility
{
FrameAnimatorModes& SetEffect(const std::string& animatorName, int effectId, float speed, SceneObject* parent,
                              TypePlayModel playModel, int type, int motion)
{
    return SetEffect(animatorName, Plain(effectId), speed, parent, playModel, type, motion);
}

FrameAnimatorModes& SetEffect(const std::string& animatorName, const S255_EFFECT_Data& effect, float speed,
                              SceneObject* parent, TypePlayModel playModel, int type, int motion)
{
    // The captures by reference hold because WithClip calls this before it returns, if at all.
    return WithClip(animatorName, effect, parent, playModel,
                    [&] { return SpriteMsg::Instance().GetEffectAnimationData(type, effect.id, motion, speed); });
}

FrameAnimatorModes& SetEffect(const std::string& animatorName, int id, const AnimationUserData& data,
                              SceneObject* parent, TypePlayModel playModel, int type, int motion)
{
    return WithClip(animatorName, Plain(id), parent, playModel,
                    [&] { return SpriteMsg::Instance().GetEffectAnimationData(type, id, motion, data, ""); });
}

// Gives an animator to which the caller adds clips. All of these share one name per play model, so
// one that comes back can serve for other frames.
FrameAnimatorModes& SetEffect(SceneObject* parent, TypePlayModel playModel)
{
    const std::string name = NameOf("other", playModel);
    FrameAnimatorModes* waiting = GetPool(name);
    FrameAnimatorModes& animator = waiting ? *waiting : Make(name, playModel);
    Attach(animator.Object(), parent, true);
    animator.id = ++effectAddID;
    return animator;
}

FrameAnimatorModes& SetEffect(Frames spriteData, const AnimationUserData& data, SceneObject* parent,
                              TypePlayModel playModel)
{
    const auto atlas = std::make_shared<Animationble>(std::move(spriteData));
    atlas->data = data;
    FrameAnimatorModes& animator = SetEffect(parent, playModel);
    animator.AddAnimator(ClipOf("effect", {}, atlas));
    return animator;
}

FrameAnimatorModes& SetEffect(Frames spriteData, float speed, SceneObject* parent, TypePlayModel playModel,
                              bool clearBlack)
{
    FrameAnimatorModes& animator =
        SetEffect(std::move(spriteData), AnimationUserData{.clearBlack = clearBlack}, parent, playModel);
    // The name has to be the one the overload above gave its clip. The speed goes into the atlas
    // itself, which is new with each call, so no other clip is changed.
    animator.GetAnimatorMode("effect")->data->speed = speed;
    return animator;
}

// Builds a new object even if one is waiting; TryGetValue is the way to those. The name given here
// decides in which queue ReleasePool puts it.
FrameAnimatorModes& Create(int id, SceneObject* parent, TypePlayModel playModel)
{
    FrameAnimatorModes& animator = Make(NameOf(std::to_string(id), playModel), playModel);
    Attach(animator.Object(), parent);
    animator.id = ++effectAddID;
    return animator;
}

// A hit has left the pool, so whoever asks has to use it or hand it to ReleasePool.
FrameAnimatorModes* TryGetValue(int id, TypePlayModel playModel)
{
    return GetPool(NameOf(std::to_string(id), playModel));
}

void ReleasePool(SceneObject* animator)
{
    const Handle<SceneObject> object = animator;
    if (!object) return;
    if (auto* player = object->Get<FrameAnimatorModes>())
    {
        // Raised before Clear, so that code called from there sees the new count.
        ++player->returns;
        player->Clear();
    }
    // Asked again in case the object has gone during Clear.
    if (!object) return;
    auto& pool = poolEffectDict[object->Name()];
    SceneObject& root = DataManager::Instance().SpriteParent();
    // An object that waits is inactive and lies under root, so the queue is searched only for one
    // like that. Releasing it twice then has no further effect on the queue.
    const bool mayWait = !object->IsActiveSelf() && object->Parent() == &root;
    if (mayWait && std::ranges::count(pool, object)) return; // or two would be given the same one
    object->SetActive(false);
    object->SetParent(&root);
    pool.push_back(object);
}

// True once GetPool has looked for the name or ReleasePool has stored something under it. It
// doesn't tell whether an animator is waiting now.
bool IsAnimatorExist(int id) { return poolEffectDict.contains(NameOf(std::to_string(id), TypePlayModel::SCENE)); }
bool IsUiAnimatorExist(int id) { return poolEffectDict.contains(NameOf(std::to_string(id), TypePlayModel::UI)); }

// Makes the clip alone, without taking or building an animator; the caller adds it to one.
AnimatorModePtr CreateAnimatorMode(const std::string& animatorName, const S255_EFFECT_Data& effect, float speed)
{
    return ClipOf(animatorName, effect, SpriteMsg::Instance().GetEffectAnimationData(4, effect.id, 0, speed));
}
} // namespace AnimatorUtility
