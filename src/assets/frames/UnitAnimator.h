#pragma once

#include "assets/frames/Animationble.h"

class SceneObject;
class SpriteRenderer;

/// The effects that play along with something that a unit wears.
class UnitAnimator
{
public:
    enum class EquipTypeEnum : int32_t
    {
        None = 0,
        Clothing = 1,
        Weapon = 2,
        Cap = 3,
        Wing = 4,
        Hair = 5,
        Shield = 6,
    };

    /// Plays one of them, on an object of the scene's pool.
    class Animator
    {
    public:
        /// `node` is where on the unit it belongs.
        void InitEfect(const Animationble::AnimationEffectData& data, SceneObject& node, EquipTypeEnum eqEnum);
        /// Takes a new object, and goes on where it was.
        void ResetEffect(SceneObject& node);
        /// In each frame, with the unit's direction and the frame that its body shows.
        void Update(int orientation, int bodyIndex);
        /// Gives the object back.
        void Quit();

        Animationble::AnimationEffectData mAnimItem;
        FramesPtr spriteData; // the unit keeps them those of its direction
        int effectId = 0;
        bool isEnd = false; // it has played out
        Handle<SceneObject> spriteObject;
        Handle<SpriteRenderer> mSprite;
        Handle<SpriteRenderer> mCSprite; // shows the same frames, if there is one
        bool isOutsideMasks = false;     // in this direction the body covers it

    private:
        void UpdateCapSprite(size_t direction, int bodyIndex);

        EquipTypeEnum EquipEnum = EquipTypeEnum::None;
        float speed = 0; // seconds for a pass
        float time = 0;  // since its last frame
        int index = 0;   // the next frame
        int playCount = 0;
        bool isStart = true; // it waits for the body
        int frameNum = 0;    // the body's frame when it began
    };

    /// Gives those that play the frames for the unit's direction.
    void GetEffectAnims(int direction);
    /// All that play end.
    void Quit();

    int effectId = 0, animIndex = 0;                       // of the atlas that they belong to
    std::vector<std::shared_ptr<Animator>> CurrAnimators;  // play now
    std::vector<std::shared_ptr<Animator>> CacheAnimators; // all of them
};
