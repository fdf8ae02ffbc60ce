/*
 * Keeps a table of both teams up to date while the window is open. Follow asks the server for the
 * figures again and again, LoadValue stores each answer in `teams`, and ShowTeams redraws both
 * lists from it. Drawing uses only the stored answer, so a late reply leaves the last known
 * figures in place.
 */
#include "common/Requests.h"
#include "engine/controls/ZCText.h"
#include "protocol/C2F_BattlegroundUserData.h"
#include "ui/lists/List.h"
#include "windows/battle/Teams.h"

/// The members of a battleground's two teams, and what each has done so far.
class CombatResultDataPanel final : public HotfixComponent
{
    struct Member final : Row
    {
        Control<ZCText> S_Text1{this, "S_Text1"}, S_Text2{this, "S_Text2"}, S_Text3{this, "S_Text3"},
            S_Text4{this, "S_Text4"}, S_Text5{this, "S_Text5"};

        void Show(const ZModel::BattleWarData& member)
        {
            // The order of the columns is name, time to rise, deadNum, dillNum, flagNum.
            S_Text1->SetText(Teams::NameOf(member.userName, member.uid));
            S_Text2->SetText(Teams::TimeToRise(member.time));
            S_Text3->SetText(std::to_string(member.deadNum));
            S_Text4->SetText(std::to_string(member.dillNum));
            S_Text5->SetText(std::to_string(member.flagNum));
        }
    };
    List<Member> F_RoomListObj{this, "F_RoomListObj", &CombatResultDataPanel::ShowRed};
    List<Member> F_RoomListObj1{this, "F_RoomListObj1", &CombatResultDataPanel::ShowBlue};

    bool AddResEvent() override
    {
        On(&CombatResultDataPanel::LoadValue);
        return true;
    }
    bool AddAction() override
    {
        StartCoroutine(Follow());
        return true;
    }

    /// The countdowns run on while no answer comes.
    Routine Follow()
    {
        while (true)
        {
            ZCommonFunction::Send(C2F_BattlegroundUserData{});
            co_await Seconds(1);
            // Redraws from the stored answer each second, so TimeToRise is worked out anew even if
            // no reply has arrived.
            ShowTeams();
        }
    }
    void LoadValue(const F2C_BattlegroundUserData& reply)
    {
        // The answer replaces both teams whole, so members who are no longer in it vanish from the
        // lists.
        teams = reply;
        ShowTeams();
    }
    void ShowTeams()
    {
        F_RoomListObj->Refurbish(static_cast<int32_t>(teams.red.size()));
        F_RoomListObj1->Refurbish(static_cast<int32_t>(teams.blue.size()));
    }
    void ShowRed(int32_t index, Member& row) { row.Show(teams.red[index]); }
    void ShowBlue(int32_t index, Member& row) { row.Show(teams.blue[index]); }

    // Empty until the first answer, which makes both lists empty too. The rows index into it, so
    // it must be set before the lists are refreshed.
    F2C_BattlegroundUserData teams;
};
PANEL(CombatResultDataPanel)
