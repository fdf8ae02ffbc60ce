/*
 * Shows the server's settlement of a battle and books the player's losses. OnInit keeps the
 * settlement and stops the clock, AddAction writes the texts and then takes the dead out of the
 * records, and Clear lets time run again. The enemy's losses are only shown. The button leads back
 * to the city.
 */
#include "audio/ZTAudio.h"
#include "battle/siege/Settlement.h"
#include "config/tables/UnitTables.h"
#include "engine/time/Time.h"
#include "records/online/CityManage.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"
#include "windows/shops/Offers.h"
#include "world/Journeys.h"

/// How a battle between two players' cities has ended, as the server has settled it. The game stands still behind it,
/// and the player's dead leave their camps and houses.
class PlayerCombatEndPanel final : public HotfixComponent
{
    using Participant = Kestrum::combat_settlement_info;

    Control<ZCText> F_StateText{this, "F_StateText"}, F_PlunderText{this, "F_PlunderText"};
    Control<ZCText> F_OwnTolat{this, "F_OwnTolat"}, F_OwnLose{this, "F_OwnLose"};
    Control<ZCText> F_EnemyTolat{this, "F_EnemyTolat"}, F_EnemyLose{this, "F_EnemyLose"};
    Control<ZCommonBt> F_Back{this, "F_Back", &PlayerCombatEndPanel::GoHome};

    bool OnInit(const Args& args) override
    {
        // Without a settlement there is nothing to show or book. This way out comes before the
        // clock is stopped.
        if (!args.Is<Kestrum::combat_settlement_resp>(0))
        {
            GoHome();
            return false;
        }
        combat = args.Get<Kestrum::combat_settlement_resp>(0);
        ZTAudio::Instance().IsActivateEffectSound(false);
        Time::SetScale(0);
        return true;
    }
    bool AddAction() override
    {
        SetValue();
        InitData();
        return true;
    }
    // The counterpart of the scale of 0 set in OnInit; without it the game would stay frozen after
    // the window has gone.
    void Clear() override { Time::SetScale(1); }

    void SetValue()
    {
        // Any value but 1 counts as a defeat, and the plunder text is then left blank.
        const bool isWon = combat.win == 1;
        F_StateText->SetText(Offers::Say(isWon ? "171" : "172"));
        F_PlunderText->SetText(isWon ? Offers::Labelled("1510", combat.gold) : "");
        ZTAudio::Instance().PlaySound(isWon ? "4/battle_win" : "4/game_lose", 1);
        F_OwnTolat->SetText(Roll(combat.ownIfnos, &Participant::haveSoldiers));
        F_OwnLose->SetText(Roll(combat.ownIfnos, &Participant::dieSoldiers));
        F_EnemyTolat->SetText(Roll(combat.enemyIfnos, &Participant::haveSoldiers));
        F_EnemyLose->SetText(Roll(combat.enemyIfnos, &Participant::dieSoldiers));
    }
    // The member pointer picks the roll to print, those who fought or those who died, so one
    // function serves all four texts. Kinds missing from the table are skipped, but the
    // participant's name is still printed.
    static std::string Roll(const std::vector<Participant>& side,
                            std::vector<Kestrum::userSoldier> Participant::* which)
    {
        std::string text;
        for (const Participant& one : side)
        {
            text += one.name + ":\n";
            for (const auto& stack : one.*which)
                if (const horeProperty* row = horeAsset::Instance().Find(stack.soldierId))
                    text += fmt::format("{}: {}\n", Offers::Say(row->name), stack.numble);
        }
        return text;
    }

    void InitData()
    {
        // Houses and camps are counted by separate tests: the houses lose the dead of the player's
        // own uid, the camps those of participants whose type is 0.
        int64_t ownDead = 0;
        for (const Participant& one : combat.ownIfnos)
            for (const auto& fallen : one.dieSoldiers)
            {
                if (one.userId == CityManage::Instance().mUserData.uid) ownDead += fallen.numble;
                if (one.type != 0) continue;
                // One call for each of the dead, ending early once a call reports false. With 5
                // fallen and a fourth call that fails, three are taken and the rest are dropped.
                for (int32_t left = fallen.numble; left > 0 && Settlement::UpdateSoldierData(fallen.soldierId);) --left;
            }
        // The houses need the total of all stacks, so this waits until the loop is done.
        Settlement::EmptyHouses(ownDead);
        // Saving comes last so that it takes in the changes to both camps and houses.
        BataManager::Instance().BeginSaveData();
    }

    void GoHome()
    {
        ZTAudio::Instance().IsActivateEffectSound(false);
        Journeys::ReturnToCity();
        CloseMySelf();
    }

    Kestrum::combat_settlement_resp combat;
};
PANEL(PlayerCombatEndPanel)
