/*
 * Turns the server's announcements of units into records and puts those units on the field. The
 * Announce functions build on one another: the common part first, then what fighters share, then
 * troops or leaders, and last what a single kind needs. PutOnField comes at the end, when the
 * record is filled, because the scene is handed nothing but the entityId. Announcements with
 * entityId 0 are dropped.
 */
#include "battle/scene/Users.h"
#include "battle/scene/ZTInput.h"
#include "common/CodeNames.h"
#include "config/DataManager.h"
#include "config/tables/HeroTables.h"
#include "config/tables/UnitTables.h"
#include "framework/PlayerManager.h"
#include "net/dispatch/MessageRow.h"
#include "protocol/M2C_Hero.h"
#include "protocol/M2C_Soldier.h"
#include "protocol/M2C_WarBeast.h"
#include "protocol/W2C_BaseCamp.h"
#include "protocol/W2C_Mon.h"
#include "records/online/States.h"

namespace
{
/// What every kind of unit is announced with. A monster has no `uid`.
User& Announce(Users& users, const auto& msg, EActorType kind, int64_t uid)
{
    // Asked before AddUser, after which the id would be known in either case.
    const bool isKnown = users.players.contains(msg.entityId);
    User& user = *users.AddUser(msg.entityId);
    // A unit announced again still blocks its old cell. That must be freed before Pos overwrites
    // the place, or the old cell would stay blocked. The state tested is the old one too, as the
    // new one is set later; a dead unit has already freed its cell.
    if (isKnown && !user.IsStateDead()) Users::SetGridBlocked(user, -1);
    user.ActorType = kind;
    user.uid = uid;
    // The player's own units are E whatever camp the message names. For others, camp 0 gives A and
    // any other number B. The test for uid 0 keeps monsters from passing for the player's own
    // while his UID is 0.
    user.camp = uid != 0 && uid == Users::UID() ? EBattleCamp::E : (msg.camp != 0 ? EBattleCamp::B : EBattleCamp::A);
    user.Pos(msg.x, msg.y);
    user.dir = ZTInput::CheckedDirection(msg.direction);
    user.tstampState = msg.tstampState;
    user.SetHp(msg.hp, 0);
    user.SetAttValue(EAttr::Maxhp, msg.maxHp);
    return user;
}

/// And every kind that moves and strikes.
User& AnnounceFighter(Users& users, const auto& msg, EActorType kind, int64_t uid)
{
    User& user = Announce(users, msg, kind, uid);
    user.action = msg.motion;
    user.SetAttValue(EAttr::Walk, msg.walkInterval);
    user.SetAttValue(EAttr::AttackInterval, msg.hitInterval);
    user.SetFSMState(static_cast<E_MON_STATE>(msg.curState));
    return user;
}

User& AnnounceTroop(Users& users, const auto& msg, EActorType kind, int64_t uid)
{
    User& user = AnnounceFighter(users, msg, kind, uid);
    user.monsterId = msg.proId;
    user.numble = msg.numble;
    user.soldier = msg.soldier;
    return user;
}

/// A hero or a war beast.
User& AnnounceLeader(Users& users, const auto& msg, EActorType kind)
{
    User& user = AnnounceFighter(users, msg, kind, msg.uid);
    user.heroId = msg.proId;
    user.heroLongId = msg.heroLongId;
    user.name = msg.name;
    user.userName = msg.userName;
    user.sex = msg.gender;
    user.lv = msg.level;
    user.warCamp = msg.warCamp;
    user.strength = msg.strength;
    // Announce passed 0 as the second argument; for leaders the call is repeated with the maximum.
    user.SetHp(msg.hp, msg.maxHp);
    user.SetMp(msg.mp, msg.maxMp);
    user.SetAttValue(EAttr::Maxmp, msg.maxMp);
    // Relies on the camp that Announce has worked out: skills are recorded for the player's own
    // leaders alone.
    if (user.camp == EBattleCamp::E)
        for (const ZModel::SkillInfo& skill : msg.skillInfos) user.SetSkillValue(skill);
    return user;
}

/// The player may be back in his city before the last of them is announced. That has no field.
void PutOnField(const User& user, auto load)
{
    // The cell is blocked even if no unit can be loaded now, so the grid agrees with the records.
    Users::SetGridBlocked(user, 1);
    ZTInput* scene = ZTInput::FindInstance();
    if (scene && DataManager::IsMapLoadFinish) (scene->*load)(user.entityId);
}

void OnMonster(Users& users, const W2C_Mon& msg)
{
    if (msg.entityId != 0) PutOnField(AnnounceTroop(users, msg, EActorType::SLGMon, 0), &ZTInput::LoadMonUnit);
}

void OnSoldier(Users& users, const M2C_Soldier& msg)
{
    if (msg.entityId == 0) return;
    User& user = AnnounceTroop(users, msg, EActorType::SOLDIER, msg.uid);
    user.userName = msg.userName;
    user.maxsoldier = msg.maxSoldier;
    // A soldier has at most one skill, and the message may come without it.
    if (user.camp == EBattleCamp::E && msg.skillInfo) user.SetSkillValue(*msg.skillInfo);
    PutOnField(user, &ZTInput::LoadSoldierUnit);
}

void OnHero(Users& users, const M2C_Hero& msg)
{
    if (msg.entityId == 0) return;
    User& user = AnnounceLeader(users, msg, EActorType::HERO);
    // An effectId above 0 in the message wins; otherwise the hero's row in the table supplies it.
    user.effectId = msg.effectId > 0 ? msg.effectId : TavernAsset::Instance().GetProperty(msg.proId).appr;
    // Leaves before PutOnField, so a hero in a duel has a record but blocks no cell and gets no
    // unit in the scene.
    if (static_cast<WarState>(msg.battleType) == WarState::Challenge)
        return PlayerManager::Send("ChallengeHeroEvent", {msg.entityId}); // the duel's window shows him
    PutOnField(user, &ZTInput::LoadHeroUnit);
}

void OnWarBeast(Users& users, const M2C_WarBeast& msg)
{
    if (msg.entityId == 0) return;
    User& user = AnnounceLeader(users, msg, EActorType::WarBeast);
    // Replaces the plain name that AnnounceLeader has just written, so it has to come after it.
    user.name = ZCommonFunction::GetBeastName(msg.proId, msg.name);
    user.effectId = Battle_BeastAsset::Instance().GetProperty(msg.proId).model;
    PutOnField(user, &ZTInput::LoadWarBeastUnit);
}

void OnBaseCamp(Users& users, const W2C_BaseCamp& msg)
{
    if (msg.entityId == 0) return;
    // A camp neither walks nor strikes, so it skips AnnounceFighter and gets no intervals and no
    // state.
    User& user = Announce(users, msg, EActorType::BASECAMP, msg.uid);
    user.monsterId = msg.proId;
    PutOnField(user, &ZTInput::LoadBaseCampUnit);
}

// clang-format off
const MessageTable kSpawnMessages = {
    Row<W2C_Mon>(OnMonster),
    Row<M2C_Soldier>(OnSoldier),
    Row<M2C_Hero>(OnHero),
    Row<M2C_WarBeast>(OnWarBeast),
    Row<W2C_BaseCamp>(OnBaseCamp),
};
// clang-format on
} // namespace
