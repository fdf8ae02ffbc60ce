#pragma once

#include "protocol/S2C_GetSLGEventDataMsg.h"
#include "protocol/SLGEventData.h"
#include "records/online/States.h"
#include "records/tables/BaseAssetProperty.h"

/// The key of an `EContestState`; none for an unknown end.
const char* NameOfOutcome(int32_t contest);

/// What the report of a battle says, which depends on its kind. The texts are in the player's language.
struct Outcome
{
    ZModel::SLGEventData event;
    S2C_GetSLGEventDataMsg details;

    EventState Kind() const { return EventState{event.eState}; }
    bool IsWon() const { return EContestState{event.contest} == EContestState::Win; }
    /// That of his first hero; 0 without one.
    int32_t CampOf(int64_t uid) const;
    /// Its key, as that camp sees it; none for an unknown end.
    const char* Title(int32_t camp) const;
    std::string Gains() const;
    /// What that hero has won, and the prizes of a beasts' challenge.
    std::vector<IdNum> ItemsOf(int64_t heroId) const;
    /// Of monsters or a garrison, by their row; empty without one.
    std::string NameOfGroup(int32_t proId, bool withLevel) const;
    /// Of monsters; empty for a garrison.
    std::string PictureOfGroup(int32_t proId) const;
};
