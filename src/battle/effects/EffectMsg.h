#pragma once

#include "battle/effects/LentEffect.h"
#include "engine/input/Input.h"
#include "framework/managers/ZManagerTemplate.h"

#include <map>

struct EffectEntity;

/// An effect of a map that the server controls.
struct MapEffectControlInfo
{
    int64_t entityId = 0;
    std::string mapCode;
    uint32_t mapEffectCode = 0;
    int64_t pos_x = 0, pos_y = 0;
    uint16_t deviceDPI_x = 0, deviceDPI_y = 0, visibleRange = 10, patchId = 0;
    std::string startId;
    uint16_t playNum = 0;
    uint8_t controlType = 0;
    uint16_t controlId = 0, playTimes = 0, playSpeed = 0;
    uint8_t playMode = 0;
    int32_t putPos = 0, layer = 0;
    uint16_t playBright = 0;
    uint64_t charId = 0;
    uint16_t teamId = 0;
    uint32_t guildId = 0, nationId = 0;
    int32_t fullScreen = 0, whoLook = 0;
    int64_t serverEndTime = 0;
    std::string folderName;
    bool isLoad = false, isCreate = false;
    float createTime = 0, endTime = 0;
    Handle<SceneObject> effectObj;
};

/// Shows the effects that the server puts on a tile map.
class EffectMsg final : public ZManagerTemplate<EffectMsg>
{
public:
    using Group = std::vector<LentEffect>;

    /// One that the registry of units has.
    void CreateEffectEnitity(int64_t entityId);
    /// A ring of them around it.
    void CreateSkillEffect(int64_t entityId, EffectEntity& effect);
    /// `y` above the player's character: `loop` times, or below 1 for `time` seconds.
    void PlayEffectLocal(int effectEntityId, int loop, float y, float time);
    /// Whether the second key of a pair has just been released.
    static bool CheckSecondKeyChange(Key, Key key1) { return Input::IsUp(key1); }

    // ---- Rings, by their entities
    /// A second one under an id goes back to its pool.
    void AddSkillEffectData(int64_t id, Group efs);
    const Group* GetSkillEffectData(int64_t id) const;
    void RemoveSkillEffectData(int64_t id);

private:
    void OnClear() override { SkillEffectTagData.clear(); }

    std::map<int64_t, Group> SkillEffectTagData;
};
