/*
 * Shows the player's challenge value, attempts, reward lines and heroes, and answers the events
 * that follow a sign-up. SetData is the centre: it keeps the reply in Temp, and the list callback
 * reads its lines from there later. The requests themselves are left to the base, which is given
 * their types.
 */
#include "engine/controls/ZCText.h"
#include "protocol/C2F_ChallengeAdAddCount.h"
#include "protocol/C2F_ChallengeApply.h"
#include "protocol/C2F_ChallengeInfo.h"
#include "ui/lists/List.h"
#include "windows/arena/SignUpPanel.h"
#include "windows/shops/Offers.h"

/// Signs a hero up for a duel.
class ChallengeMatchingPanel final : public SignUpPanel<C2F_ChallengeInfo, C2F_ChallengeApply, C2F_ChallengeAdAddCount>
{
    Control<ZCText> F_JinFengText{this, "F_JinFengText"};
    List<ZCText> F_TsJlImage{this, "F_TsJlImage", &ChallengeMatchingPanel::ShowLine};

    bool AddResEvent() override
    {
        On(&ChallengeMatchingPanel::SetData);
        On("F2C_ChallengeApply", &ChallengeMatchingPanel::HasSignedUp);
        On("F2C_ChallengeAdAddCount", &ChallengeMatchingPanel::HasMoreAttempts);
        On("UpdatePlayerHeroState", &ChallengeMatchingPanel::ListHeroes); // one is back who has fought without him
        return true;
    }

    void SetData(const F2C_ChallengeInfo& reply)
    {
        // Must come before Refurbish below, because ShowLine indexes Temp.cardExData and the row
        // count is taken from the same list.
        Temp = reply;
        F_JinFengText->SetText(Offers::Say("拥有单挑值:{0}", {Temp.challengeValue}));
        F_CountText->SetText(fmt::format("{}/10", Temp.count));
        F_TsJlImage->Refurbish(static_cast<int32_t>(Temp.cardExData.size()));
        F_Heroes->Load();
    }

    void ShowLine(int32_t index, ZCText& line) { line.SetKey(Temp.cardExData[index]); }

    void HasSignedUp() { Offers::Tip("匹配成功"); }

    F2C_ChallengeInfo Temp;
};
PANEL(ChallengeMatchingPanel)
