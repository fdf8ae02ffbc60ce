/*
 * Keeps the players of one tab at a time, with a single vector and a single kind of row for all
 * tabs. The owner sets onChosen and, for the applicants, applications, then calls SetPlayer, which
 * rebuilds players. Presses in the rows come back to the private methods with an index into that
 * vector.
 */
#pragma once

#include "engine/controls/ZCImage.h"
#include "engine/controls/ZCInputField.h"
#include "engine/controls/ZCText.h"
#include "protocol/FriendAppleData.h"
#include "ui/blocks/PanelPage.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/lists/List.h"

/// The left side of the social window: the players of a tab, and what can be done with each.
class PlayerList final : public PanelPage
{
public:
    // The values index the captions in SetPlayer, so a new tab needs its caption at the same
    // place.
    enum Tab : int32_t
    {
        Friends,
        Partners,
        Applications,
        Members,
        Compatriots
    };
    void SetPlayer(Tab next, int64_t chosen);

    // SetPlayer copies from it for the Applications tab, so after a change it has to be called
    // again.
    std::vector<ZModel::FriendAppleData> applications;
    std::function<void(int64_t uid, const std::string& name)> onChosen;

private:
    // The lists fill it by position in braces, so a field that is moved or put in between changes
    // what their values mean.
    struct Player
    {
        int64_t uid;
        std::string name;
        int32_t headicon;
        std::string desc;  // with tags
        // Only ListPartners sets it; in the other tabs it stays 0, which hides the badge.
        int32_t count = 0; // unread
        // Only ListFriends sets it, and the deal button depends on it.
        bool isOnline = false;
    };
    struct PlayerRow final : Row
    {
        Control<SceneObject> S_BgImage{this, "S_BgImage"}, S_CountBgImage{this, "S_CountBgImage"};
        Control<ZCommonBt> S_Button{this, "S_Button", &PlayerList::Choose};
        Control<ZCImage> S_HeadImage{this, "S_HeadImage"};
        Control<ZCText> S_NameText{this, "S_NameText"}, S_DescText{this, "S_DescText"};
        Control<ZCText> S_ChatCountText{this, "S_ChatCountText"};
        Control<ZCommonBt> accept{this, "Button1", &PlayerList::Accept}, refuse{this, "Button2", &PlayerList::Refuse};
        Control<ZCommonBt> gift{this, "Button4", &PlayerList::Give}, mute{this, "Button5", &PlayerList::Mute};
        Control<ZCommonBt> remove{this, "Button7", &PlayerList::Remove}, deal{this, "Button8", &PlayerList::AskToDeal};
        Control<ZCommonBt> visit{this, "Button9", &PlayerList::Visit};
    };

    void ListFriends();
    void ListPartners();
    void ListMembers();
    void ShowPlayer(int32_t index, PlayerRow& row);
    // Throws std::out_of_range for an index past the end, as may come from a row when the list has
    // shrunk.
    int64_t UidOf(int32_t index) const { return players.at(static_cast<size_t>(index)).uid; }

    void Choose(int32_t index);
    void Accept(int32_t index);
    void Refuse(int32_t index);
    void Give(int32_t index);
    void Mute(int32_t index);
    void Remove(int32_t index);
    void AskToDeal(int32_t index);
    void Visit(int32_t index);
    void AskForFriendship();

    ScrollList<PlayerRow> F_PlayerScrollView{this, "F_PlayerScrollView", &PlayerList::ShowPlayer};
    Control<ZCText> F_ChatText{this, "F_ChatText"};
    Control<SceneObject> F_AddFrObj{this, "F_AddFrObj"};
    Control<ZCInputField> F_AddFrInputField{this, "F_AddFrInputField"};
    Control<ZCommonBt> F_SendAddFrButton{this, "F_SendAddFrButton", &PlayerList::AskForFriendship};

    Tab type = Partners;
    std::vector<Player> players;
    // An id and not an index, so the choice stays with the player when the list is filled in
    // another order.
    int64_t sceletuid = 0;
};
