#pragma once

#include "battle/units/skills/UBTTree.h"
#include "engine/Geometry.h"

struct DB_MAGICDBProperty;
struct S255_EFFECT_Data;

/// The script of a player's character: it sounds the skill, works out what is aimed at, and asks the server for it.
class MainSkillImplement final : public BTCommonTree
{
public:
    using BTCommonTree::BTCommonTree;
    void Start(const USCommand& ev) override;

private:
    // ---- A plain blow
    void Strike(const USCommand& ev);
    void SendQiangGuong(int32_t mOrientation);
    /// In the temple, without the server.
    void PingKangDamage();

    // ---- The aim
    void AimAt(const Unit& unit, Vector2 place);
    void AimBySkill(const DB_MAGICDBProperty& row);
    /// For a skill whose effect stands still, and for one whose effect flies.
    void SetSelfOrTargetEffect(const S255_EFFECT_Data& effect, const DB_MAGICDBProperty& row);
    void SetCourseEffect();
    /// Whether the mouse has been over a unit.
    bool AimUnderMouse();
    /// A finger's helping skill goes to the caster, unless it is meant for another player.
    void CorrectFingerAim(const DB_MAGICDBProperty& row);
    void PlaySound(int32_t index) const;

    Unit& Caster() const;

    Vector2 skillPoint;   // in the world
    int64_t entityId = 0; // 0: nobody
};
