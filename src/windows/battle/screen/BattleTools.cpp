/*
 * Fills the small controls at the edge of the battle screen and passes their taps on to the chat,
 * the sound, the units' cards and the exit. LoadTools sets the starting state; ShowFSP can be
 * called again to renew the frame rate.
 */
#include "windows/battle/screen/BattleTools.h"

#include "audio/ZTAudio.h"
#include "battle/entry/FightScreen.h"
#include "common/Questions.h"
#include "framework/PlayerManager.h"
#include "net/ZPingNet.h"
#include "windows/main/Hud.h"

namespace BattleScreen
{
void BattleTools::LoadTools()
{
    F_HpShopToggle->SetOn(BattleManage::Instance().IsShowHp);
    LoadChat();
    ShowFSP();
}

void BattleTools::LoadChat() { F_ChatsBtn->setName(TranslationString("1677")); }
void BattleTools::OpenChat() { Hud::Open("FriendChatPanel"); }
void BattleTools::ShowFriendDot() { F_FriendResImage.SetActive(CityManage::Instance().isFriendRedPoint); }

void BattleTools::ShowFSP()
{
    F_FpsButton.SetActive(Hud::ShowsFrameRate());
    F_FPSText->SetText(fmt::format("{}{:.0f}", TranslationString("帧率"), ZPingNet::fps));
}

void BattleTools::HideFrameRate()
{
    Hud::isclosefps = true;
    ShowFSP();
}

void BattleTools::Mute(bool isMute) { ZTAudio::Instance().SetMute(isMute); }

void BattleTools::ShowCards(bool isShown)
{
    // Sends the event just when the value really changes. LoadTools sets the toggle from the same
    // stored value, so a call that came from there would send nothing.
    if (std::exchange(BattleManage::Instance().IsShowHp, isShown) != isShown) PlayerManager::Send("BattleShowUiEvent");
}

void BattleTools::AskToQuit()
{
    HintData::Ask(this, {.describe = TranslationString("确定退出战斗吗？部队会自己打下去。"),
                         .mConfirm = [] { FightScreen::Leave(); }});
}
} // namespace BattleScreen
