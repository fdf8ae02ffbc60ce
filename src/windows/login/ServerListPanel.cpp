/*
 * Shows the servers through two linked lists, one of groups and one of the servers in the chosen
 * group. AddAction collects the groups, typeindex holds the chosen one, and LoadItem turns it into
 * shown, where ShowServer and ChooseServer look up their row. Choosing a server saves its id to a
 * file, sends an event and closes the panel.
 */
#include "common/Sprites.h"
#include "common/Texts.h"
#include "config/tables/ClientTables.h"
#include "framework/PlayerManager.h"
#include "framework/window/HotfixComponent.h"
#include "records/saves/Settings.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/lists/List.h"
#include "windows/login/ServerLoad.h"

#include <algorithm>

/// Lets the player choose a server, group by group.
class ServerListPanel final : public HotfixComponent
{
    struct Group final : Row
    {
        Control<ZCText> S_Text{this, "S_Text"};
        Control<SceneObject> S_Image{this, "S_Image"}; // it is chosen
        Control<ZCommonBt> S_Button{this, "S_Button", &ServerListPanel::ChooseGroup};
    };
    struct Server final : Row
    {
        Control<ZCText> S_Text{this, "S_Text"};
        Control<ZCImage> S_HotImage{this, "S_HotImage"};
        Control<SceneObject> S_Image1{this, "S_Image1"}; // recommended
        Control<SceneObject> S_Image2{this, "S_Image2"}; // new
        Control<ZCommonBt> S_Button{this, "S_Button", &ServerListPanel::ChooseServer};
    };
    List<Group> F_QiImage{this, "F_QiImage", &ServerListPanel::ShowGroup};
    List<Server> F_FuImage{this, "F_FuImage", &ServerListPanel::ShowServer};
    Control<ZCommonBt> F_CloseButton{this, "F_CloseButton", &ServerListPanel::Close};
    Control<ZCommonBt> mBack{this, "F_Back", &ServerListPanel::Close};

    bool AddAction() override
    {
        // Groups stand in the order in which their type first appears, after the recommended one:
        // types 3, 1, 3 give 0, 3, 1. A server of type 0 adds no second entry.
        for (const ServerDataProperty& server : ServerDataAsset::Instance().ProList)
            if (!std::ranges::count(groups, server.type)) groups.push_back(server.type);
        F_QiImage->Refurbish(static_cast<int32_t>(groups.size()));
        LoadItem();
        return true;
    }

    void ShowGroup(int32_t index, Group& row)
    {
        const auto& servers = ServerDataAsset::Instance().ProList;
        const int type = groups[static_cast<size_t>(index)];
        // This may find nothing for the recommended group, so first is read only for the others.
        // Their types were taken from this same list, so they have a match.
        const auto first = std::ranges::find(servers, type, &ServerDataProperty::type);
        row.S_Text->SetText(ZCommonFunction::TranslationString(type == recommended ? "推荐" : first->typename_));
        row.S_Image.SetActive(type == typeindex);
    }
    void ChooseGroup(int32_t index)
    {
        typeindex = groups[static_cast<size_t>(index)];
        // The number of groups is the same, so the rows are only drawn again to move the mark.
        F_QiImage->ReplaceAll();
        LoadItem();
    }

    void LoadItem()
    {
        shown.clear();
        // The recommended group takes servers of any type by their recommends field; every other
        // group goes by type alone.
        for (const ServerDataProperty& server : ServerDataAsset::Instance().ProList)
            if (typeindex == recommended ? server.recommends == 1 : server.type == typeindex) shown.push_back(&server);
        F_FuImage->Refurbish(static_cast<int32_t>(shown.size()));
    }
    void ShowServer(int32_t index, Server& row)
    {
        const ServerDataProperty& server = *shown[static_cast<size_t>(index)];
        row.S_Text->SetKey(server.name);
        // For a number without a load the lamp keeps the picture it has.
        if (const ServerLoad* load = ServerLoad::Of(server.hot))
            ZCommonFunction::SwitchSprite(*row.S_HotImage, load->lamp);
        row.S_Image1.SetActive(server.recommend == 1);
        row.S_Image2.SetActive(server.newserver == 1);
    }
    void ChooseServer(int32_t index)
    {
        ServerDataFile chosen;
        // Read first, so that whatever else the file holds survives the save. The save comes
        // before the event, so a listener that reads the file finds the new choice.
        chosen.ReadFile();
        chosen.proid = shown[static_cast<size_t>(index)]->ID32();
        chosen.SaveFile();
        PlayerManager::Send("UseServerEventKey");
        Close();
    }
    void Close() { CloseMySelf(); }

    static constexpr int recommended = 0;
    // The recommended group is there from the start, even when no server belongs to it.
    std::vector<int> groups{recommended};
    int typeindex = recommended;
    // Points into ProList, so that list must not change while the rows show.
    std::vector<const ServerDataProperty*> shown;
};
PANEL(ServerListPanel)
