#pragma once

#include "battle/control/BattleManage.h"
#include "battle/scene/User.h"
#include "battle/scene/ZTInput.h"
#include "battle/units/Unit.h"
#include "common/ServerTime.h"
#include "common/Sprites.h"
#include "common/Texts.h"
#include "engine/controls/ZCToggle.h"
#include "engine/time/Time.h"
#include "ui/blocks/PanelPage.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/lists/List.h"

// A new block is a PanelPage here, with its layout in content/templates/Battle/. MainCobatPanel has it, brings it its
// events and steps it.

/// What the blocks of the battle screen share. They keep nothing of the battle: they show it, and give orders.
namespace BattleScreen
{
using ZCommonFunction::SwitchSprite;
using ZCommonFunction::TranslationString;

inline StartReadyBattle& Battle() { return BattleManage::Instance().mStartReadyBattle; }
inline CombatAIState& Orders() { return *BattleManage::Instance().mCombatAIState; }
inline Unit* SelectedHero() { return ZTInput::Instance().selectHero.Get(); }

/// For a bar; one without a maximum is empty.
inline float Share(double part, double whole) { return whole > 0 ? static_cast<float>(part / whole) : 0; }
} // namespace BattleScreen
