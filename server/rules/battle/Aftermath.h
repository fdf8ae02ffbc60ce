#pragma once

#include "server/rules/battle/Combat.h"

namespace Server
{
/// Frees the heroes of a battle that is over, and gives them their losses. Says who fought and what is left of them.
S2C_GetSLGEventDataMsg Disband(const Combat& combat);
} // namespace Server
