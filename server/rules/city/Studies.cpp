/*
 * Runs a player's studies from payment to the raised level, and tells other rules what his levels
 * are. A study stays in `running` until `EndStudy` or `CancelStudy` takes it out through `Drop`,
 * and its `StudyEnds` is scheduled beside it, so whoever moves or removes one must do the same
 * with the other. A finished study replaces the technology's entry in `known`, from which
 * `TechnologyLevel` and `LevelsOf` read. `GrantReputation` adds the studies' share to reputation
 * and carries the fraction over.
 */
#include "config/tables/UnitTables.h"
#include "protocol/C2F_CancelStudyTechnology.h"
#include "protocol/C2F_UpLevelTechnology.h"
#include "protocol/F2C_InformFiefTechnologyFinish.h"
#include "protocol/S2C_InformPlayerBarrackins.h"
#include "protocol/S2C_InformPlayerStudyBarracking.h"
#include "server/Rules.h"
#include "server/rules/accounts/Dealings.h"
#include "server/rules/city/Territory.h"
#include "server/rules/social/Mail.h"

// The territory's technologies. A row's price and time lead from its level to the next.

namespace Server
{
namespace
{
struct Technologies
{
    // One entry for each technology. One that is missing has level 0.
    std::vector<ZModel::Barrackins> known;
    // Their `level` is the one that the study starts from, and their `type` is the building that
    // it keeps busy.
    std::vector<ZModel::StudyBarracking> running;
    int32_t reputationRest = 0; // thousandths of a point that studies have added

    MEMBERS(known, running, reputationRest)
};
struct StudyEnds
{
    int32_t skillId = 0;

    MEMBERS(skillId)
};

ZModel::StudyBarracking* StudyOf(Player& player, int64_t skillId)
{
    return FindIn(player.Get<Technologies>().running, &ZModel::StudyBarracking::proId, skillId);
}

/// Gives the row that was studied.
const TechnologyProperty& Drop(Player& player, int32_t skillId)
{
    // The level is read before the study is erased, since the row can only be found by both id and
    // level.
    const int32_t level = Need(StudyOf(player, skillId), "已经完成了。").level;
    std::erase_if(player.Get<Technologies>().running, [&](const auto& study) { return study.proId == skillId; });
    return Need(TechnologyAsset::Instance().GetTech(skillId, level));
}

void TellTechnologies(Player& player, const LoggedIn&)
{
    player.Tell(S2C_InformPlayerBarrackins{.barracks = player.Get<Technologies>().known});
    player.Tell(S2C_InformPlayerStudyBarracking{.studying = player.Get<Technologies>().running});
}

void Study(Player& player, const C2F_UpLevelTechnology& request, F2C_UpLevelTechnology& reply)
{
    const int32_t level = TechnologyLevel(player, request.proId);
    const TechnologyProperty& row = Need(TechnologyAsset::Instance().GetTech(request.proId, level));
    Require(row.nation == 0 || row.nation == player.profile->nationId);
    Require(level < TechnologyAsset::Instance().MaxLvTech(request.proId), "已经是最高级，不需要再升级");
    auto& running = player.Get<Technologies>().running;
    // This also keeps a technology from being studied twice at once, as a second request finds the
    // same level, row and building. `StudyOf` and `Drop` rely on that when they search by id
    // alone.
    Require(!FindIn(running, &ZModel::StudyBarracking::type, row.build_id), "1519"); // one in each building
    RequireBuildings(player, row.need_build);
    RequireTechnologies(player, row.need_technology);
    Charge(player, kGold, row.gold);
    ChargeGoods(player, row.need_res);

    running.push_back({.proId = request.proId,
                       .level = level,
                       .type = row.build_id,
                       .createTime = Now(),
                       .endTime = Now() + row.upgrade_time});
    Schedule(player, running.back().endTime, StudyEnds{request.proId});
    reply.study = running.back();
}

void EndStudy(Player& player, const StudyEnds& due)
{
    if (!StudyOf(player, due.skillId)) return;
    const TechnologyProperty& row = Drop(player, due.skillId);
    auto& known = player.Get<Technologies>().known;
    // The old entry has to go first, or `TechnologyLevel` might find the lower level. A study from
    // level 2 leaves one entry with level 3.
    std::erase_if(known, [&](const auto& one) { return one.proId == due.skillId; });
    known.push_back({.proId = due.skillId, .level = row.lv + 1, .type = row.build_id});
    // Comes after the new level is in place, so a study that raises the gain of reputation already
    // counts for its own reward.
    GrantReputation(player, row.reputation);
    Raise(player, Learned{});
    player.Tell(F2C_InformFiefTechnologyFinish{.proId = due.skillId, .level = row.lv + 1});
}

void CancelStudy(Player& player, const C2F_CancelStudyTechnology& request, F2C_CancelStudyTechnology& reply)
{
    // `Drop` gives the row by which the study was paid, so the refund follows from the same price.
    // Half of 175 gold comes back as 87.
    const TechnologyProperty& row = Drop(player, request.proId);
    Cancel(player, StudyEnds{request.proId});
    Grant(player, kGold, row.gold / 2);
    RefundGoods(player, row.need_res);
    reply.proId = request.proId;
}

void HastenStudy(Player& player, const Hasten& hasten)
{
    // Hastening a building or a batch arrives here too and is ignored, as is a study that has
    // ended.
    auto* study = hasten.work == Hasten::Study ? StudyOf(player, hasten.id) : nullptr;
    if (!study) return;
    hasten.Shorten(study->endTime);
    Schedule(player, study->endTime, StudyEnds{study->proId});
    TellTechnologies(player, {});
}

const Rules kRules = {TellTechnologies, Study, EndStudy, CancelStudy, HastenStudy};
} // namespace

int32_t TechnologyLevel(const Player& player, int32_t skillId)
{
    const auto* known = FindIn(player.Get<Technologies>().known, &ZModel::Barrackins::proId, skillId);
    return known ? known->level : 0;
}

Studies::LevelOf LevelsOf(const Player& player)
{
    // Holds the player by reference, so the function mustn't outlive him. It reads the level at
    // each call and not when it is made.
    return [&player](int32_t skillId) { return TechnologyLevel(player, skillId); };
}

void GrantReputation(Player& player, int32_t amount)
{
    // It comes in such small amounts that the studies' part has to be saved up.
    int32_t& rest = player.Get<Technologies>().reputationRest;
    // If the share of 3 points comes to 150 thousandths and 900 are saved, the rest is 1050: he
    // gets 3 + 1 points and 50 stay. The grant has to read the rest before the remainder is taken.
    rest += Studies::Share(1000 * amount, Studies::Of(Studies::Gain::Reputation, 0, LevelsOf(player)));
    Grant(player, kReputation, amount + rest / 1000);
    rest %= 1000;
}

// An empty list asks for nothing. The name in the refusal comes from the row of the level asked
// for, so the table must hold that row.
void RequireTechnologies(Player& player, const std::vector<Params>& levels)
{
    for (const auto [id, level] : levels)
        if (TechnologyLevel(player, id) < level)
            Refuse(Filled("{0}等级不够。先升到{1}级。",
                          {Translated(Need(TechnologyAsset::Instance().GetTech(id, level)).name), level}));
}
} // namespace Server
