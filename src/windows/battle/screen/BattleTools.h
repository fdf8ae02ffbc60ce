#pragma once

#include "windows/battle/screen/Blocks.h"

namespace BattleScreen
{
/// The small things at the edge: chat, frame rate, sound, the units' cards, and the way out.
class BattleTools final : public PanelPage
{
public:
    void LoadTools();
    void ShowFSP();
    void ShowFriendDot();

private:
    void LoadChat();
    void OpenChat();
    void HideFrameRate();
    void Mute(bool isMute);
    void ShowCards(bool isShown);
    void AskToQuit();

    Control<ZCommonBt> F_ChatsBtn{this, "F_ChatsBtn", &BattleTools::OpenChat};
    Control<SceneObject> F_FriendResImage{this, "F_FriendResImage"};
    Control<ZCText> F_FPSText{this, "F_FPSText"};
    Control<ZCommonBt> F_FpsButton{this, "F_FpsButton", &BattleTools::HideFrameRate};
    Control<ZCToggle> F_AudoToggle{this, "F_AudoToggle", &BattleTools::Mute};
    Control<ZCToggle> F_HpShopToggle{this, "F_HpShopToggle", &BattleTools::ShowCards};
    Control<ZCommonBt> F_CloseButton{this, "F_CloseButton", &BattleTools::AskToQuit};
};
} // namespace BattleScreen
