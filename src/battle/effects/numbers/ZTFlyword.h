#pragma once

#include "engine/drawing/Sprite.h"
#include "engine/scene/SceneObject.h"
#include "framework/managers/ZManagerTemplate.h"

#include <map>
#include <set>

enum class EFlyDamageType : int32_t
{
    TYPE_AVATAR_HURT = 0,
    TYPE_AVATAR_CRIT = 1,
    TYPE_AVATAR_HEAL = 2,
    TYPE_ENEMY_HURT = 3,
    TYPE_ENEMY_CRIT = 5,
    TYPE_USER_EXP = 8,
    TYPE_No_HIT = 9,
    TYPE_REVERT_HP = 20,
    TYPE_REVERT_MP = 21,
    TYPE_DODGE = 22,
    TYPE_MINUS_MP = 23,
    TYPE_MONMINUS_HP = 24,
};

/// A strip of digits, cut.
struct FlyTextData
{
    std::map<std::string, SpritePtr> spriteDict;
    int id = 0; // the row that has cut it
    std::string iconName;
    std::string main, result; // the cells that come before every number

    /// The names of the cells that show a number.
    std::vector<std::string> UpdateText(std::string_view value) const;
};

/// Lets numbers rise from units: wounds, healing, dodges. DB_FLY_DAMAGE says how each kind looks and moves.
class ZTFlyword final : public ZManagerTemplate<ZTFlyword>
{
public:
    /// `value` is a whole number, or empty for a dodge; `pos` is in the world.
    void Play(const std::string& value, EFlyDamageType eFlyType, const Vector3& pos);
    const FlyTextData& SplitTexture(int id, const std::string& iconName, const Sprite& strip);

private:
    void OnClear() override;
    void FlyEffect(const FlyTextData& flyData, const std::string& value, const Vector3& point);
    SceneObject& Parent();

    Handle<SceneObject> parentReference;
    std::map<std::string, FlyTextData> FlyDict; // by the strips' names
    std::set<int> IsLoadTextureDict;            // the rows whose strips have been asked for
};
