/*
 * Joins the list of players to the chat and keeps both in step. The tab decides the channel and
 * the list; a player chosen in the list opens a private talk, and the chat reports back by
 * callbacks when partners or unread counts change, which redraws the list or the red dots. The
 * window also sends the line on Enter, shows an item that a link has asked for, and has an unsent
 * line kept as it closes.
 */
#include "common/Requests.h"
#include "config/tables/ItemTables.h"
#include "engine/controls/ZCText.h"
#include "engine/controls/ZCToggle.h"
#include "engine/files/KeyValues.h"
#include "engine/input/Input.h"
#include "engine/input/PointerInput.h"
#include "engine/Platform.h"
#include "framework/PlayerManager.h"
#include "protocol/C2F_FriendAppleDataList.h"
#include "protocol/C2F_UnionMember.h"
#include "protocol/F2C_ShowPlayerItem.h"
#include "records/online/CityManage.h"
#include "records/TempChat.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"
#include "ui/blocks/PanelPage.h"
#include "ui/blocks/RedDot.h"
#include "ui/blocks/TabRow.h"
#include "ui/hover/HoveringHintManager.h"
#include "windows/main/Hud.h"
#include "windows/shops/Offers.h"
#include "windows/social/ChatView.h"
#include "windows/social/PlayerList.h"

/// The social window: players on the left, by tabs, and the chat on the right. May take a TempChat.
class FriendChatPanel final : public HotfixComponent
{
    Control<TabRow> F_Tabs{this, "F_Tabs"};
    PageOf<PlayerList> F_Players{this, "F_Players"};
    PageOf<ChatView> F_Chat{this, "F_Chat"};
    Control<ZCToggle> F_FlyToggle{this, "F_FlyToggle", &FriendChatPanel::SettingFlyChat};
    Control<ZCText> F_FlyLabel{this, "F_FlyLabel"};

    bool OnInit(const Args& args) override
    {
        if (args.Is<std::shared_ptr<const TempChat>>(0)) mChatData = *args.Get<std::shared_ptr<const TempChat>>(0);
        if (Hud::IsAlone()) CloseMySelf();
        return !Hud::IsAlone();
    }
    bool AddResEvent() override
    {
        On(&FriendChatPanel::ShowItem);
        On("F2C_AddFriendDatable", &FriendChatPanel::SetPlayer);
        On("F2C_DelFriend", &FriendChatPanel::SetPlayer);
        On(&FriendChatPanel::TakeApplications);
        return true;
    }
    bool AddAction() override
    {
        const CityManage& city = CityManage::Instance();
        // Stored the other way round: "1" is off, and a missing value counts as on.
        F_FlyToggle->SetOn(KeyValues::Get("SettingFlyChat") != "1");
        SettingFlyChat(F_FlyToggle->IsOn());
        // Asked for only while no list of members is there yet.
        if (!city.mUserData.unionName.empty() && !city.mMember) ZCommonFunction::Send(C2F_UnionMember{});
        ZCommonFunction::Send(C2F_FriendAppleDataList{});

        // The callbacks are set before Begin registers for messages: ChatView calls them without a
        // test, and an empty std::function throws.
        F_Players->onChosen = [this](int64_t uid, const std::string& name)
        { F_Chat->SetChat(ChatView::Private, uid, name); };
        F_Chat->onPartners = [this]
        {
            SetPlayer();
            SetRedData();
        };
        F_Chat->onRead = [this] { SetRedData(); };
        F_Chat->onLeave = [this] { CloseMySelf(); };
        F_Chat->Begin(mChatData, mUiPlane->mMsgMesh);
        // Also the tab that is chosen already, which leads back from a private talk to its channel.
        for (int32_t tab = PlayerList::Friends; tab <= PlayerList::Compatriots; ++tab)
            F_Tabs->Tab(tab).Get<ZCommonBt>()->nBtEvent.Add(this, [this](ZCommonBt*) { LoadData(); });
        // type is a tab's index here, not a chat channel.
        F_Tabs->Select(mChatData.type);
        // F_Tabs was given no callback of its own, so the first load is called here.
        LoadData();
        SetRedData();
        EachFrame(&FriendChatPanel::Step);
        return true;
    }
    void Clear() override
    {
        if (Hud::IsAlone()) return; // it was never set up
        F_Chat->KeepLine();
        // The hint belongs to a shared manager, not to this window, so it is hidden separately.
        HoveringHintManager::Instance().HidePrefab();
    }

    void Step()
    {
        // The test must come before the update below. While Enter is held, writesElsewhere keeps
        // its value from before the press; on release it is read here, and only then renewed. So
        // Enter in another field, whose focus is gone by now, doesn't send the chat's line.
        if (!Platform::Get().isMobile && Input::IsUp(Key::Enter) && !writesElsewhere)
        {
            F_Chat->BeginSend();
            F_Chat->GoOnWriting();
        }
        if (const SceneObject* focus = PointerInput::Focus(); !Input::IsHeld(Key::Enter))
            writesElsewhere = focus && focus->Get<ZCInputField>() && !F_Chat->IsWriting();
        if (ishovering && Input::PointerUp()) CloseHovering();
    }

    void SettingFlyChat(bool isOn)
    {
        KeyValues::Set("SettingFlyChat", isOn ? "0" : "1");
        F_FlyLabel->SetText(Offers::Say("弹幕({0})", {Offers::Say(isOn ? "开" : "关")}));
    }

    // ---- The tabs

    void LoadData()
    {
        using enum ChatView::Channel;
        constexpr ChatView::Channel channels[] = {Friends, World, World, Union, Nation};
        // SetChat also resets the partner to 0, so it comes before SetPlayer, which passes that on
        // to the list. The second and third tab have no channel of their own and show World.
        F_Chat->SetChat(channels[F_Tabs->Index()]);
        SetPlayer();
    }
    void SetPlayer() { F_Players->SetPlayer(static_cast<PlayerList::Tab>(F_Tabs->Index()), F_Chat->sceletuid); }

    void SetRedData()
    {
        RedDot::Count(F_Tabs->Tab(PlayerList::Partners), RoleManager::Instance().chatPlayerData.CountUnread());
        RedDot::Count(F_Tabs->Tab(PlayerList::Applications), static_cast<int32_t>(F_Players->applications.size()));
        PlayerManager::Send("ChatReadEvent");
    }

    void TakeApplications(const F2C_FriendAppleDataList& reply)
    {
        // Stored before the calls, for SetRedData counts it.
        F_Players->applications = reply.friendDatas;
        SetRedData();
        SetPlayer();
    }

    // ---- An item that a link has asked for

    void ShowItem(const F2C_ShowPlayerItem& shown)
    {
        // The answer may hold no item; then nothing opens.
        if (!shown.item) return;
        const BagItem item(*shown.item);
        HoveringHintManager& hints = HoveringHintManager::Instance();
        const int32_t itemClass = DB_ITEMDBAsset::Instance().GetProperty(item.itemId).N2_WEIGHT;
        // This class is tested first and so gets its own hint, whatever IsEquipment says of it.
        if (itemClass == ItemClass::SoldierEquip)
            hints.OnHoveringSoldierEquip(true, item);
        else if (DB_ITEMDBAsset::Instance().GetProperty(item.itemId).IsEquipment())
            hints.OnHoveringHeroEquip(true, item);
        else
            hints.OnHoveringAllItem(true, item.itemId, item.num);
        // From now on Step hides the hint at the next release of the pointer.
        ishovering = true;
    }

    void CloseHovering()
    {
        ishovering = false;
        HoveringHintManager::Instance().HidePrefab();
    }

    TempChat mChatData{.type = PlayerList::Partners};
    bool ishovering = false;
    bool writesElsewhere = false; // when Enter went down, which takes a field's focus
};
PANEL(FriendChatPanel)
