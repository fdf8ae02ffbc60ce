#pragma once

#include "battle/units/UnitTypes.h"
#include "engine/Geometry.h"
#include "protocol/AttCell.h"
#include "protocol/EquipInfo.h"
#include "protocol/SkillInfo.h"

#include <memory>
#include <string>
#include <vector>

/// A title over somebody's head.
struct PlayerTitle
{
    int32_t itemId = 0;
    int32_t shape = 0;  // its picture or effect
    int32_t source = 0; // 0: text, 1: picture, 2: both
    std::string titleName = {};
    int32_t color = 0, looks = 0;
    int32_t anicount = 0; // 0 or 1: still, 2: animated
};

/// A skill on a key of the skill bar.
struct SkillKeyInfo
{
    int32_t key = 0, skillid = 0;
};

/// An item on such a key.
struct ItemKeyInfo
{
    int32_t usevalue = 0, itemid = 0;
};

/// What the server has told of a unit. It outlives the Unit that shows it.
class User
{
public:
    // ---- Who it is
    int64_t entityId = 0; // 0: a blank record, which is in no registry
    int64_t uid = 0;      // the player who owns it
    EActorType ActorType{};
    EJobType JobType{};
    EBattleCamp camp{};
    int32_t warCamp = 0, nation = 0;
    int32_t heroId = 0, monsterId = 0, npcId = 0; // rows of their tables
    int64_t heroLongId = 0;                       // the hero among his lord's
    uint32_t parentEntityId = 0;                  // a pet's owner
    std::string name, userName, masterName, UniionName, stallName;
    int32_t sex = 0, job = 0, lv = 0, strength = 0;
    int32_t n8Canmove = 0;   // not 0: an NPC may be moved
    int32_t attackModel = 0; // whom a player may attack

    // ---- Where it is
    Vector3 pos, cell;
    int32_t dir = 0;
    bool isPass = false; // it never blocks its cell
    bool isLoad = false; // its Unit is there, or waits to be made

    void Pos(int32_t x, int32_t y) { Pos(Vector2{static_cast<float>(x), static_cast<float>(y)}); }
    void Pos(Vector2 place); ///< a cell
    /// A point of the city, whose cells are others.
    void CityPos(float x, float y);

    // ---- How it is
    int64_t hp = 0, mp = 0;
    int32_t maxHp = 0, maxMp = 0;
    int64_t soldier = 0, maxsoldier = 0; // a troop's strength
    int32_t numble = 0;                  // its men
    E_MON_STATE monState = E_MON_STATE_STANDBY;
    int64_t tstampState = 0; // bit n: E_PlayAttTimestamp n is on
    int32_t action = 0;      // a UnitAnimationEnum
    int32_t crazySpeedPct = 0, appearActionTime = 0;
    std::vector<ZModel::AttCell> listAttCell;

    /// A maximum below 1 keeps the one that there is, and caps nothing.
    void SetHp(int64_t value, int64_t maxhp);
    void SetMp(int64_t value, int64_t maxmp);
    void SetMaxHp(int32_t maxhp);
    void SetAction(int32_t anim) { action = anim; }
    void SetAttValue(int32_t attType, int64_t attValue);
    bool IsStateDead() const { return monState >= E_MON_STATE_DEAD && monState <= E_MON_STATE_PLAY_DEAD; }
    /// Who dies frees his cell.
    void SetFSMState(E_MON_STATE state);

    // ---- Its skills
    std::vector<ZModel::SkillInfo> listSkillInfo;
    std::vector<SkillKeyInfo> listSkillKeyInfo;
    bool isDisableSkill = false;
    std::vector<int32_t> disableUseSkill;

    const ZModel::SkillInfo* GetSkill(int32_t skillId) const;
    void SetSkillValue(const ZModel::SkillInfo& skill);
    /// True when the skill is not banned.
    bool IsCantUseSkillId(int32_t skillId) const;

    // ---- How it looks
    int32_t effectId = 0; // of a hero or a war beast
    int32_t clothingId = 0, hairstyle = 0;
    std::string strAppr; // of an NPC
    std::vector<ZModel::EquipInfo> listEquipInfo;
    int32_t nameColor = 0, isColorful = 0, n8ChgColor = 0, u16ChgColorTime = 0, u16Showhp = 0, xShowhp = 0;
    int32_t titleId = 0, titleIds = 0, smTitleId = 0, smLeftTitleId = 0, downTitleId = 0, diTitleId = 0, vipTitleId = 0;
    PlayerTitle mPlayerTitle, mPlayerTitles, mSmlayerTitle, mSmLeftlayerTitle, mDownlayerTitle, mDilayerTitle,
        mVidlayerTitle;
};
using UserPtr = std::shared_ptr<User>;
