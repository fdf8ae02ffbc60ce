#pragma once

#include <string>

/// What the welfare windows and the shop do to the player's game, beyond a request.
namespace Welfare
{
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
