#pragma once

#include "battle/units/UnitTypes.h"
#include "engine/Args.h"
#include "engine/scene/Handle.h"

#include <functional>
#include <memory>
#include <vector>

class Buff;
class EffectBase;
struct EffectData;
class Unit;

/// What it does when a unit gets a kind of buff that it has.
enum class EBuffOverlayType : int32_t
{
    UnChange = 0,
    Overlay = 1,
    Reset = 2,
    Cancle = 3,
};

/// When a buff ends by itself.
enum class EBuffDestroyType : int32_t
{
    REMOVE_NONE = 0,
    REMOVE_BATTLEEND = 1,
    REMOVE_TIMEEND = 2,
    REMOVE_OFFLINE = 3,
    REMOVE_DEAD = 4,
};

enum class EBuffType : int32_t
{
    None = 0,
    Buff = 1,
    Debuff = 2,
};

enum class BuffScriptEnum : int32_t
{
    None = 0,
    MagicShield = 1,
    FrozenBuff = 2,
    SilkFishingNetBuff = 3,
};

/// What a buff does to an attribute.
struct attrs_Data
{
    int valueType = 0; // 0: so much, 1: so many ten-thousandths, 3: damage between the two limits
    int value = 0;
    int attr = 0; // EAttr
    int minValue = 0, maxValue = 0;
};

/// Describes a buff.
struct buff_data
{
    buff_data() = default;
    /// One that the server keeps: it lasts until he takes it back.
    explicit buff_data(E_PlayAttTimestamp attType);
    /// One that the client inflicts.
    buff_data(Unit* caster, E_PlayAttTimestamp kind, float lifeTime, EBuffDestroyType destroyType, float resultInterval,
              int maxOverlayNum = 0, std::vector<attrs_Data> attrs = {});

    int id = 0;         // its kind
    float lifeTime = 0; // real seconds; below 0 without end
    BuffScriptEnum script_type = BuffScriptEnum::None;
    EBuffDestroyType destroyType = EBuffDestroyType::REMOVE_NONE;
    float resultInterval = 0; // seconds between two of its effects; 0: it has none
    int maxOverlayNum = 0;
    EBuffType buffType = EBuffType::None;
    E_PlayAttTimestamp result = ATT_PLAYTIMESTAMP_NONE;
    EBuffOverlayType buffOverType = EBuffOverlayType::UnChange;
    Handle<Unit> caster;
    std::vector<attrs_Data> attrs;
    std::function<void(Buff&)> mAction; // hands its script what that shows
};

/// What a buff shows while it lasts.
class BuffBranch
{
public:
    explicit BuffBranch(Buff& buff) : mBuff(buff) {}
    virtual ~BuffBranch() = default;

    virtual void Start() {}
    virtual void Overlay() {}
    virtual void Reset() {}
    virtual void SetObjects(const Args&) {}
    virtual void Step() {}
    virtual void Clear() {}

protected:
    Buff& mBuff;
};

/// A state of a unit that passes: poison, frost, a shield.
class Buff final
{
public:
    Buff(Unit& owner, buff_data data);
    Buff(const Buff&) = delete;

    void Update();
    /// It ends, and takes its bit and its looks with it.
    void Release();
    void SetDead() { IsDead = true; }

    // ---- The unit gets it once more. Its time begins anew.
    void Overlay();
    void Reset();
    void UpdateCurOverlay(int num);
    void SetAttrs(buff_data atts) { Data = std::move(atts); }

    double GetStartTimer() const { return mStartTimer; }
    void SetStartTimer(double time) { mStartTimer = time; }
    /// Below 0 for one without end.
    float GetLeftTime() const;

    // ---- An effect that ends with it
    void AddEffect(EffectData data);
    void SetEffectData(std::shared_ptr<EffectBase> effect);
    void SetParticleEnabled(bool enabled);
    void SetObjects(const Args& objects) { currBuffBranch->SetObjects(objects); }

    const int Id;
    const E_PlayAttTimestamp mResult;
    Unit& mOwner;
    const Handle<Unit> mCaster;
    buff_data Data;
    int CurOverlayNum = 0;
    bool IsDead = false;
    std::unique_ptr<BuffBranch> currBuffBranch;

private:
    void Refresh();
    void LoadClass();
    void TakeEffect(const attrs_Data& effect);

    double mStartTimer = 0;   // real seconds
    float mIntervalTimer = 0; // scaled ones since its last effect
    std::shared_ptr<EffectBase> mParticle;
};
