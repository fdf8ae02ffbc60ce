#pragma once

#include "records/online/UserData.h"

#include <string>

/// What the welfare windows and the shop do to the player's game, beyond a request.
namespace Welfare
{
/// What C2F_OpenMonthCard sells, by its `state`, which counts from 1: two cards, then privileges for ever.
inline constexpr bool UserData::* offers[] = {
    &UserData::isMonth, &UserData::NoAd,      &UserData::Iszybj, &UserData::Isjzzd, &UserData::Isdtkd,
    &UserData::Isyzzd,  &UserData::Isaddgold, &UserData::Ismyzd, &UserData::Isnh,   &UserData::Isnr};

/// For the owner of the direct level-up: asks for the top level and begins it.
void RiseToTop();

bool BuildsFreely();
void SetBuildsFreely(bool isOn);

/// Also remembers that this device has tried one.
void RedeemGiftCode(const std::string& code);
/// To this device, and back from it. Nothing is sent where the device has no id.
void BindAccount();
void RestoreAccount();

/// When the server agrees, the player's files are deleted and the game ends.
void StartAnew();
} // namespace Welfare
