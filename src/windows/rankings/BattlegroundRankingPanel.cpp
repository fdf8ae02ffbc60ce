/*
 * Shows the outcome of a battleground from one message that the opener passes in; nothing is asked
 * of the server. OnInit copies the message into `temp`, and AddAction draws the three best lords,
 * the result for the player and then one row per lord. The result depends on who is looking: it
 * compares the winning camp with the camp of the player's own entry.
 */
#include "common/Colours.h"
#include "common/Sprites.h"
#include "engine/controls/ZCImage.h"
#include "engine/controls/ZCText.h"
#include "protocol/BattleHeroData.h"
#include "protocol/S2C_BattlegroundEventDataMsg.h"
#include "records/online/CityManage.h"
#include "ui/lists/List.h"
#include "windows/battle/Teams.h"
#include "windows/shops/Offers.h"

/// How a battleground has ended, and what each lord has done in it.
class BattlegroundRankingPanel final : public HotfixComponent
{
    struct Fighter final : Row
    {
        Control<ZCText> S_Text1{this, "S_Text1"}, S_Text2{this, "S_Text2"}, S_Text3{this, "S_Text3"},
            S_Text4{this, "S_Text4"}, S_Text5{this, "S_Text5"}, S_Text6{this, "S_Text6"}, S_Text7{this, "S_Text7"},
            S_Text8{this, "S_Text8"};
    };
    List<Fighter> F_RoomListObj{this, "F_RoomListObj", &BattlegroundRankingPanel::ShowFighter};
    Control<ZCText> F_Texts1{this, "F_Texts1"}, F_Texts2{this, "F_Texts2"}, F_Texts3{this, "F_Texts3"};
    Control<ZCImage> F_WinImage{this, "F_WinImage"};
    Control<ZCText> F_WinText{this, "F_WinText"};

    bool OnInit(const Args& args) override
    {
        temp = Offers::MessageIn<S2C_BattlegroundEventDataMsg>(args);
        return true;
    }

    bool AddAction() override
    {
        ShowBest(*F_Texts1, temp.mVPUid, temp.mVPUserName);
        ShowBest(*F_Texts2, temp.killUid, temp.killUserName);
        ShowBest(*F_Texts3, temp.flagUid, temp.flagUserName);
        ShowResult();
        F_RoomListObj->Refurbish(static_cast<int32_t>(temp.heroDatas.size()));
        return true;
    }

    static void ShowBest(ZCText& text, int64_t uid, const std::string& name)
    {
        // A uid below 1 means that nobody earned this title, and a dash stands in for the name.
        text.SetText(uid >= 1 ? Teams::NameOf(name, uid) : "-");
    }

    void ShowResult()
    {
        // Searches by uid; the result is the end iterator if the player has no entry.
        const auto own =
            std::ranges::find(temp.heroDatas, CityManage::Instance().mUserData.uid, &ZModel::BattleHeroData::uid);
        // A `win` of 0 is a draw, and so is the result for someone without an entry. `isWon` reads
        // `own` after `isDraw` has ruled out the end iterator, so this order must stay. With `win`
        // 2, a lord of camp 2 sees a victory and one of camp 1 a defeat.
        const bool isDraw = temp.win == 0 || own == temp.heroDatas.end(), isWon = !isDraw && own->camp == temp.win;
        F_WinText->SetKey(isDraw ? "平局" : isWon ? "胜利" : "失败");
        ZCommonFunction::SwitchSprite(*F_WinImage, isDraw  ? "UI2/Common/1047_pvp_decuseFlag"
                                                   : isWon ? "UI2/Common/204_pvp_winFlag"
                                                           : "UI2/Common/1001_pvp_failFlag");
    }

    void ShowFighter(int32_t index, Fighter& row)
    {
        const ZModel::BattleHeroData& lord = temp.heroDatas[index];
        const std::string name = Teams::NameOf(lord.userName, lord.uid);
        // A lord in neither camp 1 nor camp 2 gets an empty name, though his numbers are still
        // shown.
        const bool hasCamp = lord.camp == 1 || lord.camp == 2;
        // The place is simply the position in the message, counted from 1; nothing is sorted here.
        row.S_Text1->SetText(std::to_string(index + 1));
        row.S_Text2->SetText(hasCamp ? ZCommonFunction::SetStrColor(name, lord.camp == 1 ? "FF8070" : "02E3E3") : "");
        row.S_Text3->SetText(std::to_string(lord.dillNum));
        row.S_Text4->SetText(std::to_string(lord.flagNum));
        row.S_Text5->SetText(std::to_string(lord.deadNum));
        row.S_Text6->SetText(std::to_string(lord.rengyipoint));
        row.S_Text7->SetText(std::to_string(lord.exp));
        row.S_Text8->SetText(std::to_string(lord.score));
    }

    S2C_BattlegroundEventDataMsg temp;
};
PANEL(BattlegroundRankingPanel)
