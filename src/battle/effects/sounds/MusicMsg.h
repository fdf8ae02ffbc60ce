#pragma once

#include "audio/ZTAudio.h"
#include "battle/units/UnitTypes.h"
#include "framework/managers/ZManagerTemplate.h"

/// A row of the table of sounds, ready to be played.
struct MusicInfo
{
    int id = 0;
    std::string _name;
    int _Type = 0;
    float _volume = 0;
    std::string _contest;

    void SetData(int row);
    bool GetIsLoop() const { return _Type == 0 || _Type == 1; }
};

/// Finds the sounds for what happens on tile maps and in battles. Most come from the resource server: one that isn't
/// there yet plays when it has come.
class MusicMsg final : public ZManagerTemplate<MusicMsg>
{
public:
    // ---- By their rows
    /// In the way that its type says.
    void PlayMusic(int id);
    void PlayMusic(const MusicInfo& info);
    void PlaySound(int id);
    /// One that comes with the game.
    void PlayLocalMusic(int id);

    // ---- By their names. Nothing for an empty one.
    void PlaySkillSound(const std::string& name, bool islocal);
    void PlaySound(const std::string& name, const AudioEvent* mEvent, bool isLoop, float Volume);
    void PlayAttackSound(const std::string& name, bool isLoop);

    // ---- Of an action
    void PlaySkillSound(int skillId, int action);
    void PlayMonSound(int monsterId, int action, SceneObject& object);

    // ---- `count` times; with 0 without end
    void PlaySoundControlId(int id, int count);
    void PlaySoundControlId(const std::string& name, int count);
    void PlaySoundControlPath(const std::string& address, int count);

    // ---- Of the player's character (Footsteps.cpp)
    void MainPlayerStatusSound(FSMState state);
    void PlayStepSound(Vector2 tile);
    /// Only when the ground sounds otherwise than before.
    void PlayStep(Vector2 tile);
    int currentSound = 1; // the last footstep

private:
    void Fetch(const std::string& name, std::function<void(ZTAudio&, const AudioClipPtr&)> play);
    void FetchSkillSound(const std::string& name);

    int halts = 0; // how often the character has come to a stand
};
