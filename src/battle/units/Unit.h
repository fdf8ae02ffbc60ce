#pragma once

#include "battle/effects/LentEffect.h"
#include "battle/looks/UnitLooks.h"
#include "battle/units/IUnitCharacter.h"
#include "battle/units/SentRequest.h"
#include "battle/units/skills/SkillData.h"
#include "battle/units/UnitAttr.h"
#include "battle/units/UnitData.h"
#include "battle/units/UnitMovement.h"
#include "battle/units/UnitTargets.h"
#include "common/ZTTimer.h"
#include "engine/scene/Routine.h"
#include "framework/events/MsgMesh.h"

#include <bitset>

class UintBehaviour;
class UnitAI;
class UnitBuff;
class UnitControl;
class UnitPathFinding;
class UnitSkill;
class User;
class USkillTree;
struct buff_data;
enum class EFlyDamageType : int32_t;
template <class T, class F>
class IUStateMachine;

/// Whoever stands, walks or fights on a tile map, on a battlefield or around the city. ZTInput owns it; everybody else
/// keeps a Handle, which reads as none after Destory.
///
/// How it looks, moves and picks its enemies stands in its bases. Each other topic is a block below, and has a file of
/// its own, Unit<Block>.cpp.
class Unit : public IUnitCharacter,
             public UnitLooks,
             public UnitMovement,
             public UnitTargets,
             public Trackable,
             public std::enable_shared_from_this<Unit>
{
public:
    /// `type` is the family of its pictures: 1 people, 2 monsters, 3 NPCs.
    Unit(int64_t guid, int32_t type, int32_t id, EBattleCamp camp);
    Unit(const Unit&) = delete;
    ~Unit() override;

    // ==== What it is and has
    std::shared_ptr<User> mUser; // never none
    EActorType ActorType{};
    EMonsterType MonsterType{};
    EBattleCamp Camp;
    ETroopsType mETroopsType{};
    int32_t unitType, job = 0, masterID = 0, Sex = 0;
    std::string actorName;
    bool isLocal = false; // the client has made it up, and the server doesn't know it
    bool isDispose = false;
    float deadTime = 0; // seconds that it has lain

    UnitAttr mBaseAttr, mCurrAttr; // without and with its buffs; the second has the live health
    UnitData mUnitData{this};
    MsgMesh mMsgMesh{this};
    std::unique_ptr<UnitPathFinding> mUnitPathFinding;
    std::unique_ptr<UnitSkill> mActorSkill;
    std::unique_ptr<UnitBuff> mActorBuff;
    std::unique_ptr<UnitAI> mActorAI;          // only of those who fight by themselves
    std::unique_ptr<UnitControl> mUnitControl; // only of the player's troops
    std::unique_ptr<IUStateMachine<Unit, FSMState>> mMachine;

    Handle<SceneObject> Obj;
    Handle<UintBehaviour> mBehaviour;
    ZTransform mBornParam;

    bool GetAIFeature(EAIFeatureType type) const { return mBaseFeatures.test(static_cast<size_t>(type)); }
    void SetAIFeature(EAIFeatureType type, bool isOn) { mBaseFeatures.set(static_cast<size_t>(type), isOn); }
    bool GetActorEffect(EActorEffect type) const { return mActorEffects.test(static_cast<size_t>(type)); }
    void SetActorEffect(EActorEffect type, bool isOn) { mActorEffects.set(static_cast<size_t>(type), isOn); }

    UnitSkill* GetActorSkill() const { return mActorSkill.get(); }
    UnitCard* GetUnitCard() const { return mUnitCard.get(); }
    UnitAI* GetActorAI() const { return mActorAI.get(); }
    UnitControl* GetUnitControl() const { return mUnitControl.get(); }
    UnitPathFinding* GetUnitPathFinding() const { return mUnitPathFinding.get(); }
    UnitAnimation* GetUnitAnimation() const { return mUnitAnimation.get(); }

    // ==== Life
    /// Takes an object from the pool. Without one it stays without its parts, and must not be used.
    void Load(const ZTransform& data);
    virtual void Update();
    virtual void Dead() { Clear(); }
    virtual void Clear() { Dispose(); }
    /// Ends its card, buffs and looks; the body stays.
    virtual void Dispose();
    /// For good, with all its timers. Pointers hold until the next frame. A second call does nothing.
    virtual void Destory();
    /// Once, after seconds of real time, unless it has been destroyed.
    std::shared_ptr<ZTTimer::Timer> After(float seconds, std::function<void()> call);
    /// It isn't called any more, even when it is due in this very frame.
    static void Cancel(std::shared_ptr<ZTTimer::Timer>& timer);
    RunningRoutine StartCoroutine(Routine routine);

    // ==== Commands: whether it takes one, and which state that leads to
    FSMState FSM() const;
    bool IsDead() const { return FSM() == FSM_DEAD; }
    /// Dead, or dead by its record and about to fall.
    bool IsDown() const;
    /// Without asking. Only FSM_REBORN leaves death.
    void ChangeState(FSMState fsm, std::any ev = {});
    void SendStateMessage(FSMState fsm, std::any ev = {}) { ChangeState(fsm, std::move(ev)); }
    virtual bool CannotControlSelf() const;

    virtual ECommandReply CheckIdle(IDCommand cmd);
    virtual ECommandReply CheckRunTo(RTCommand cmd);
    virtual ECommandReply CheckMoveTo(MVCommand cmd);
    virtual ECommandReply CheckUseSkill(USCommand cmd);
    virtual ECommandReply CheckFixBody(FBCommand cmd) { return EnterIfFree(FSM_FIXBODY, cmd); }
    virtual ECommandReply CheckWound(WDCommand cmd);
    virtual ECommandReply CheckDead(DECommand cmd);
    ECommandReply CheckReborn(RBCommand cmd);
    ECommandReply CheckBlink(BLINKCommand cmd);
    ECommandReply CheckBeatBack(BBCommand cmd);
    ECommandReply CheckWar(PFWCommand cmd);
    ECommandReply CheckCutMeat(CUMCommand cmd);
    ECommandReply CheckMomentAttack(MATTCommand cmd);
    ECommandReply CheckLockFoot(LFTCommand cmd) { return EnterIfFree(FSM_LOCKFOOT, cmd); }
    ECommandReply CheckRushStrike(RSCommand cmd) { return EnterIfFree(FSM_RUSHSTRIKE, cmd); }
    ECommandReply CheckPushAway(PACommand cmd) { return EnterIfFree(FSM_PUSHAWAY, cmd); }
    ECommandReply CheckPetrify(PETCommand cmd) { return EnterIfFree(FSM_PETRIFY, cmd); }
    ECommandReply CheckParalysis(MBCommand cmd) { return EnterIfFree(FSM_PARALY, cmd); }
    ECommandReply CheckSteallth(YSCommand cmd) { return Enter(FSM_STEALTH, cmd); }
    ECommandReply CheckHide(HIDECommand cmd) { return Enter(FSM_HIDE, cmd); }
    ECommandReply CheckMining(MINCommand cmd) { return Enter(FSM_MIN, cmd); }
    ECommandReply CheckDash(BBDCommand cmd) { return Enter(FSM_BARBARICDASH, std::move(cmd)); }

    // ==== Hooks: what it does when a state is entered
    virtual void OnBorn();
    virtual void OnIdle() { StopPathFinding(); }
    virtual void OnIdleAnim();
    virtual void OnPursue(const RTCommand&) {}
    virtual void OnForceToMove(const MVCommand&) {}
    virtual void OnUseSkill(const USCommand& ev) { UseSkillAction(ev); }
    virtual void OnWar(const PFWCommand& ev);
    virtual void OnWound(const WDCommand& ev);
    virtual void OnDead(const DECommand&) { Dead(); }
    virtual void OnDeadAnim();
    virtual void OnReborn(const RBCommand& ev);
    virtual void OnBeatBack(const BBCommand& ev) { Displace(ev.isWalk); }
    virtual void OnBarbaricDash(const BBDCommand& ev) { Displace(ev.isWalk); }
    virtual void OnStealth(const YSCommand&) { StandStill(); }
    virtual void OnLockFoot(const LFTCommand&) { StandStill(); }
    virtual void OnParalysis() { StandStill(); }
    virtual void OnPushAway(const PACommand&) { StopPathFinding(); }
    virtual void OnRushStrike(const RSCommand&) { StopPathFinding(); }
    virtual void OnFixBody(const FBCommand&) { StopPathFinding(); }
    virtual void OnHide(const HIDECommand& ev);
    virtual void OnBlink(const BLINKCommand& ev);
    virtual void OnCutMeat();
    virtual void OnMomentAttack(const MATTCommand& ev);
    virtual void OnPetrify();
    virtual void OnMining(const MINCommand&) {}
    virtual void OnSilkFishingNet(const SFNCommand&) {}
    void RebornReset();
    void PlayIdle();
    /// At the pace of its steps.
    void PlayWalk();

    bool IsDie = false;      // it is seen to fall, instead of being found lying
    bool isBronAnim = false; // it appears with FSM_BORN
    int32_t bronCount = 8;   // frames of that

    // ==== Sight
    void UnitHideBody(bool isMotionless);
    void UnitNoViewHideBody(bool isMotionless);
    void RemoveCutMeatEffect();

    // ==== Health
    virtual void InitAttr(bool init);
    /// From its base and its buffs. With `init` health and mana too.
    virtual void UpdateCurrAttr(bool init);
    int64_t GetAttr(EAttr attr) const { return mCurrAttr.GetAttr(attr); }
    void UpdateAttr(EAttr attr, int64_t value);
    /// Draws its bars.
    void UpdateHp();

    // These take what its record says; the last two show the change.
    virtual void AddHp();
    virtual void AddMp();
    virtual void AddHp(int32_t addHp, Unit* attacker);
    virtual void AddMp(int32_t addMp, Unit* attacker);
    /// Whether it has so much.
    bool UseMP(int64_t use) const { return GetAttr(EAttr::Mp) >= use; }
    bool CanPay(const USkillTree& skill) const;
    void UseHpMpEffect(int32_t type);
    void UseMoraleEffect(int32_t type);

    // ==== Damage
    void FlyDamage(EFlyDamageType dmgType, int64_t damage, const Unit* attacker);
    /// It has been hit, and its record has the new health.
    void BeDamage(int32_t dmgType, int64_t damage, int64_t resultValue, Unit* attacker, int64_t tag);
    void BeDamage(Unit* attacker, EFlyDamageType dmgType, int32_t damage);
    virtual void OnHitEffect() {}
    /// It hits somebody, without the server.
    void Damage(int32_t damage, int64_t targetId, int64_t tag, UnitAnimationEnum damagetype);
    /// It suffers from fire or poison.
    void Damage(int32_t damage);
    /// It is hit in a raid.
    void CityDamage(int32_t damage);
    /// Does to its record what the server would; the body doesn't show it yet. False without a record.
    bool SufferInRecord(int32_t damage, bool countsAsKill);
    /// A fifth more, unless it has the green poison.
    int32_t DamageAfterPoison(int32_t damage) const;
    int32_t GetSkillDamage(int32_t, const Unit*) const { return 0; }
    /// The least (x) and the most (y).
    Vector2Int SkillDamages(int32_t skillid, const Unit* target) const;
    virtual void KillMonster() {}

    // ==== Skills
    /// From a button: tells the player when there isn't enough mana.
    void UseSkill(const USCommand& cmd);
    /// Aims, walks into reach when it must, and starts the skill.
    void UseSkillAction(const USCommand& ev);
    /// Shows a use that the server has told of.
    void UnitUseSkill(const USCommand& ev);
    /// Ends the blow or skill under way.
    void CombatBreak();
    void BreakInSkill();
    void QuitSkill();
    virtual bool IsMining() const { return false; }

    SkillStatus skillStatus = SkillStatus::None;
    SkillUseType SUType = SkillUseType::None;
    bool iswaitsendskillfinish = true; // false while a blow waits for the server
    SentRequest blowRequest;
    bool isdeadquit = false;
    std::function<void()> usAction; // waits for the end of its way
    Vector2 tempMousePosition;
    int32_t tempSkillOrientation = 0;
    int32_t defattspeed = 1000, attackTotalCd = 1000; // ms

    // ==== Buffs, and other news from the server
    bool HasBuffBit(int32_t attType) const;
    /// If its record has that bit.
    void AddBuff(int32_t attType, bool isinit);
    /// Sets the bit too.
    void AddBuff(E_PlayAttTimestamp e_PlayAttTimestamp, const buff_data& data);
    void RefreshBuffs();
    static void PlayMonsterSound(int32_t anim, int32_t monsterId);
    virtual void PlayerSetUpStall() {}

    // ==== Equipment (in battle/looks/)
    virtual void EquipWeapon(int32_t id, int32_t effectId);
    virtual void EquipWing(int32_t id, int32_t effectId);
    virtual void EquipClothing(int32_t id, int32_t effectId);
    virtual void EquipHair(int32_t id, int32_t effectId);
    virtual void EquipCap(int32_t id, int32_t effectId);
    virtual void EquipShield(int32_t id, int32_t effectId);
    /// Back from a simplified body to its own.
    void InitEasyEquit();
    /// Seconds for a pass.
    virtual float GetAnimFramsNumble(int32_t anim) const;
    virtual float SettingAnimMoveSpeed() const { return 1; }
    virtual float SettingAnimMagicSpeed() const { return 1; }
    virtual float SettingAnimAttackSpeed() const { return 1; }

protected:
    // ---- The steps of Load, in their order
    virtual SceneObject* LoadObject() const;
    virtual void Init();
    virtual void FindComponent() {}
    void InitData();
    virtual void InitUnitData() {}
    virtual void InitFeature() { mBaseFeatures.set(); }
    void InitFSM();
    void AddCommands();
    void InitBuff();
    virtual void InitState() { mActorEffects.reset(); }
    virtual void InitSkill() {}
    virtual void FinallyInit();

    void StopOwnSound() const;

private:
    void ReleaseObject();
    void Deselect() const;

    ECommandReply Enter(FSMState fsm, std::any cmd);
    ECommandReply EnterIfFree(FSMState fsm, std::any cmd);
    void StandStill();

    void TakeHit(Unit* attacker);
    void DieWithoutHealth();

    USkillTree* FindAllowedSkill(const USCommand& cmd) const;
    void RememberNextSkill(USCommand& cmd) const;
    void ShowSkillUse(USCommand ev);
    void ShowOthersSkill(USCommand& ev);
    void ShowOwnSkill(USCommand& ev);
    void EndShownSkill();
    /// In place of the one that runs.
    void StartSkillTimer(float seconds, std::function<void()> call);

    /// Holds or frees it, as its record's bit says.
    void FollowForbidMove();

    std::bitset<9> mActorEffects;
    std::bitset<17> mBaseFeatures;
    std::shared_ptr<ZTTimer::Timer> mLastTimer;     // ends the blow or skill
    std::map<int32_t, SkillData> UnitSkillDataDict; // of skills that it shows without having them
    double useskillendtime = 0;
    bool isDestroyed = false;
    int64_t seenBuffBits = 0;
    float viewTime = 2;
    Vector2 lastCamPos, lastUnimPos;
    LentEffect CutMeatEffectObje;

public:
    void StopCoroutine(RunningRoutine routine) { routine.Stop(); }
    void StopAllCoroutines();
    UnitBuff* GetActorBuff() const { return mActorBuff.get(); }
    UnitData& GetUnitData() { return mUnitData; }
    UnitAttr& GetBaseAttr() { return mBaseAttr; }
    UnitAttr& GetCurrAttr() { return mCurrAttr; }
    MsgMesh& GetMsgMesh() { return mMsgMesh; }
    virtual SceneObject* GetTxtFlyTrans() const { return Obj.Get(); }
    virtual bool CannotDeBuffSelf() const;
    ECommandReply CheckSilkFishingNet(SFNCommand cmd) { return Enter(FSM_SPIDERWEB, cmd); }
    virtual void SetFollowUnit(Unit*) {}
    virtual void SetSafeArea(Vector2) {}
    /// Hides it while the camera doesn't see it. The first looks every two seconds, the second now.
    virtual void IsInMapViewDistance();
    virtual void InitInMapViewDistance();
    void PlayCutMeatEffect();
    virtual int64_t GetUnitAttr(EAttr property) const { return GetAttr(property); }
    /// What its record says, unless it is dead.
    virtual void BeHp();
    virtual void BeMp();
    /// These don't ask the record.
    void AddHP(int64_t hp, bool showFlyword);
    void AddMP(int64_t mp, bool showFlyword);
    bool UseHP(int64_t use) const { return GetAttr(EAttr::Hp) >= use; }
    int32_t GetSkillMp(int32_t skillId) const;
    int32_t SkillBaseDamage(int32_t, const Unit*) const { return 0; }
    int32_t GetDef(UnitAnimationEnum damagetype) const;
    bool IsDodge(const Unit*) const { return true; }
    bool IsNeedFlyWorld() const { return true; }
    /// Those whose bits are clear.
    void RemoveBuff();
    static int64_t GetBuffUidOrEntityId(const Unit& unit);
    void ChagenMonUnitAndMonBaby(EActorType actorType);
    virtual void InformUnitFrenzy() {}
    virtual void InformUnitMorphEntity(uint32_t) {}
    virtual void PlayerUpgrade(int32_t) {}
    /// As InitEasyEquit, and draws it anew.
    void SettingEasyEquit();
    virtual void UpdateUnitOrientation() {}
    void ChangeActionStatus(int32_t anim);
    static float SLV(float val) { return 4 - val; }
};
