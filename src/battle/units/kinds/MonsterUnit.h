#pragma once

#include "battle/units/Unit.h"

struct DB_MONSTERDBProperty;
struct S255_EFFECT_SOUND_DATA;

/// A monster, pet, guard or pile of timber on a tile map.
class MonsterUnit final : public Unit
{
public:
    MonsterUnit(int64_t guid, int32_t type, int32_t id, EBattleCamp camp, EActorType actorType);

    void Update() override;
    void InitAttr(bool init) override;
    void OnIdle() override;
    void OnDead(const DECommand& ev) override;
    float WarDistance() const override { return 20; }
    float AttackDistance(const Unit*) const override { return static_cast<float>(attackMaxDis); }
    void InformUnitFrenzy() override;
    void InformUnitMorphEntity(uint32_t maxHp) override;

protected:
    void InitUnitData() override;
    void InitFeature() override;
    void FinallyInit() override;

private:
    void InitModelData();
    void FindBirth();
    void InitSpeedData();
    void LoadSKill();
    const S255_EFFECT_SOUND_DATA* IdleSound() const;
    void InitIdleSound();

    void CyclePetNameColour();
    void GreetCharacter();
    void SoundWhileIdle();
    /// When its record is dead and no blow has told it.
    void DieLate();

    const DB_MONSTERDBProperty* monsterPro = nullptr;
    bool isIdleSound = false; // it has greeted the character since he came near
    // Seconds
    float idleSoundTime = 5, soundDeltaTime = 0, mainplayerSoundTime = 0;
    float petNameColorTime = 6000;
    float dietime = 0;
    int32_t petNameColorCount = 0;
};
