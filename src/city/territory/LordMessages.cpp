/*
 * Copies what the server tells about the lord into CityManage. The table ties message types to
 * their handlers; the two rows without one store nothing here.
 */
#include "framework/PlayerManager.h"
#include "net/dispatch/MessageRow.h"
#include "protocol/F2C_SettingAutoOk.h"
#include "protocol/F2C_SettingSLGTitle.h"
#include "protocol/F2C_TavernData.h"
#include "protocol/G2C_EraEvolutionPanel.h"
#include "protocol/G2C_UploadingPeople.h"
#include "protocol/W2C_InformTalentList.h"
#include "records/online/CityManage.h"

// The lord's era, people, talents and rewards, and his tavern.

namespace
{
void OnPeopleCounted(CityManage& city, const G2C_UploadingPeople& msg) { city.mUserData.maxPeople = msg.num; }

bool OnEra(CityManage& city, const G2C_EraEvolutionPanel& msg)
{
    // An era below 1 is dropped before it is stored. Otherwise exchange stores the new one and
    // gives the old, so the result is true only on a change: for 3 after 2, but not for 3 after 3.
    return msg.era >= 1 && std::exchange(city.mUserData.eraId, msg.era) != msg.era;
}

void OnTalents(CityManage& city, const W2C_InformTalentList& msg)
{
    city.TalentList = msg.dataList;
    city.mUserData.feats = msg.exploits;
}

void OnTavern(CityManage& city, const F2C_TavernData& msg) { city.mTavernData = msg; }

const MessageTable kLordMessages = {
    Row<F2C_SettingAutoOk>().Tip("1876"),
    Row<G2C_UploadingPeople>(OnPeopleCounted),
    Row<G2C_EraEvolutionPanel>(OnEra),
    Row<W2C_InformTalentList>(OnTalents),
    Row<F2C_SettingSLGTitle>().Raises("W2C_InformSLGTitleList").WhateverError(),
    Row<F2C_TavernData>(OnTavern),
};
} // namespace
