/*
 * Shows how a siege ended, with what each side brought and lost, and passes the outcome on to the
 * settlement. OnInit switches the effect sounds off and reads the arguments; AddAction fills the
 * texts from SiegeRecord, stops the time and sets a timer for the settlement. The settlement
 * empties that record, so whatever is shown from it has to be read before. The back button settles
 * as well and then leads home.
 */
#include "audio/ZTAudio.h"
#include "battle/siege/BattleManager.h"
#include "battle/siege/Settlement.h"
#include "battle/siege/SiegeRecord.h"
#include "city/neighbours/Neighbour.h"
#include "common/Sprites.h"
#include "common/Texts.h"
#include "config/tables/UnitTables.h"
#include "engine/time/Time.h"
#include "framework/timers/Timer_Logic.h"
#include "framework/window/SceneManager.h"
#include "world/Journeys.h"

#include <fmt/format.h>

/// Ends a siege: stops it, shows what it has cost, and has it settled. Arguments: Settlement::won or lost, and the text
/// that says why, unless the player has given up.
class CombatEndPanel final : public HotfixComponent
{
    Control<ZCImage> F_StateImage{this, "F_StateImage"};
    Control<ZCText> F_StateText{this, "F_StateText"}, F_ReasonText{this, "F_ReasonText"};
    Control<ZCText> F_OwnTolat{this, "F_OwnTolat"}, F_OwnLose{this, "F_OwnLose"};
    Control<ZCText> F_EnemyTolat{this, "F_EnemyTolat"}, F_EnemyLose{this, "F_EnemyLose"};
    Control<ZCommonBt> F_Back{this, "F_Back", &CombatEndPanel::GoHome};

    bool OnInit(const Args& args) override
    {
        ZTAudio::Instance().IsActivateEffectSound(false);
        state = args.Get<int32_t>(0, 0);
        reason = args.Get<std::string>(1, "");
        return true;
    }
    bool AddAction() override
    {
        ShowOutcome();
        ShowSide(SiegeRecord::Info().OwnerCityDict, *F_OwnTolat, *F_OwnLose);
        ShowSide(SiegeRecord::Info().EnemyCityDict, *F_EnemyTolat, *F_EnemyLose);
        Time::SetScale(0); // until the next scene is loaded
        // Both this timer and GoHome call SaveData with the same state, so it can run twice for
        // one siege and has to bear the repeat.
        Timer_Logic::SetTimer(Timer_Logic::Once([this] { Settlement::SaveData(state); }), 0.1f, this);
        return true;
    }

    void ShowOutcome()
    {
        const bool isWon = state == Settlement::won;
        F_StateText->SetKey(isWon ? "171" : "172");
        F_ReasonText->SetText(ZCText::translate(reason) + Consequence());
        ZCommonFunction::SwitchSprite(*F_StateImage,
                                      isWon ? "UI2/Common/204_pvp_winFlag" : "UI2/Common/1001_pvp_failFlag");
        ZTAudio::Instance().PlaySound(isWon ? "4/battle_win" : "4/game_lose", 1);
    }
    std::string Consequence() const
    {
        using ZCommonFunction::TranslationString;
        const bool attacks = SiegeRecord::PlayerAttacks(), isWon = state == Settlement::won;
        // Only a siege with playerType 0 has consequences for the player, and a defence that held
        // changes nothing.
        if (SiegeRecord::Info().playerType != 0 || (!attacks && isWon)) return "";
        if (!attacks) return TranslationString("从此你要向他们进贡。");
        if (isWon) return TranslationString("从此他们是你的附庸，每天进贡。");
        // What is left is an attack that failed. The hint that a new try is easier holds only if
        // defenders fell, so without losses nothing is added.
        const auto fallen = SiegeRecord::Sum(SiegeRecord::Info().EnemyCityDict, &CombatCitySoldier::SoldierLoseValue);
        if (SiegeRecord::Total(fallen) < 1) return "";
        return TranslationString("他们一天只补回{0}名守军，再来一次更容易。", {Neighbour::RecoveredADay()});
    }
    static void ShowSide(const StrongholdInfo::Side& side, ZCText& brought, ZCText& lost)
    {
        // The same sum over a side, once by the soldiers it had in total and once by those it
        // lost.
        brought.SetText(Listed(SiegeRecord::Sum(side, &CombatCitySoldier::SoldierTotalValue)));
        lost.SetText(Listed(SiegeRecord::Sum(side, &CombatCitySoldier::SoldierLoseValue)));
    }
    static std::string Listed(const SiegeRecord::Counts& counts)
    {
        std::string text;
        // A kind that has no row in the unit table is passed over. Each entry ends its own line,
        // so two kinds give two lines and a side without soldiers gives none.
        for (const auto& [kind, count] : counts)
            if (const horeProperty* row = horeAsset::Instance().Find(BattleManager::GetSoldierId(kind)))
                text += fmt::format("{}: {}  \n", ZCText::translate(row->name), count);
        return text;
    }

    void GoHome()
    {
        Settlement::SaveData(state); // if he was quicker than the timer
        Journeys::ReturnToCity();
        SceneManager::Instance().CloseWindos("");
    }

    int32_t state = 0;
    std::string reason;
};
PANEL(CombatEndPanel)
