#pragma once

#include "engine/controls/ZCImage.h"
#include "engine/controls/ZCInputField.h"
#include "engine/controls/ZCText.h"
#include "engine/input/PointerInput.h"
#include "framework/events/MsgMesh.h"
#include "protocol/G2C_ChatData.h"
#include "records/saves/Player.h"
#include "records/TempChat.h"
#include "ui/blocks/PanelPage.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/controls/ZImageText.h"
#include "ui/lists/List.h"

/// The right side of the social window: the lines of one channel or one private talk, and the line to send.
class ChatView final : public PanelPage
{
public:
    enum Channel : int32_t
    {
        World, // which shows the lines of all
        Private,
        Friends,
        Union,
        Nation,
        System
    };
    using ChatUser = ChatPlayerData::ChatUser;

    void Begin(const TempChat& prepared, MsgMesh& events);
    void SetChat(Channel channel, int64_t partner = 0, const std::string& name = "");
    void BeginSend();
    void KeepLine() const; ///< before the window closes
    bool IsWriting() const { return F_CantInputField->HasFocus(); }
    void GoOnWriting() { PointerInput::SetFocus(&F_CantInputField->Object()); }

    int64_t sceletuid = 0;                 // the partner of the private talk
    std::function<void()> onPartners;      // one has written, or was chosen by a tap on his head
    std::function<void()> onRead, onLeave; // unread lines were shown; a link leads away

private:
    struct Line
    {
        int64_t uid;
        std::shared_ptr<const ChatUser> with; // under whom it is filed
        ChatPlayerData::ChatMsgData said;
    };
    struct LineRow final : Row
    {
        Control<SceneObject> S_BgImage{this, "S_BgImage"}, S_OwnBgImage{this, "S_OwnBgImage"};
        Control<SceneObject> S_SystemImage{this, "S_SystemImage"};
        Control<ZCImage> S_HeadImage{this, "S_HeadImage"};
        Control<ZCommonBt> S_HeadBtn{this, "S_HeadImage", &ChatView::TalkTo};
        Control<ZCText> S_NameText{this, "S_NameText"}, S_UnionNameText{this, "S_UnionNameText"};
        Control<ZCText> S_TimeText{this, "S_TimeText"}, S_OTimeText{this, "S_OTimeText"},
            S_STimeText{this, "S_STimeText"};
        Control<ZImageText> S_DescText{this, "S_DescText"}, S_ODescText{this, "S_ODescText"};
        Control<ZImageText> S_SDescText{this, "S_SDescText"};
    };

    static Line LineOf(const std::shared_ptr<const ChatUser>& with, const ChatPlayerData::ChatMsgData& said);
    void LoadChatData();
    static void Add(std::vector<Line>& lines, const Line& line);
    void LoadTempChat(const G2C_ChatData& heard);
    void LoadTalk();
    void GoOnWithLine();
    void ShowNewest();
    void ShowLine(int32_t index, LineRow& row);
    void ShowSender(const Line& line, LineRow& row);
    void ChatLink(const std::string& name);
    void TalkTo(int32_t index);
    const char* WhyNotSend() const;
    void PickFaces();

    ScrollList<LineRow> F_ChatScrollView{this, "F_ChatScrollView", &ChatView::ShowLine};
    Control<ZCText> F_ChatTypeText{this, "F_ChatTypeText"};
    Control<ZCInputField> F_CantInputField{this, "F_CantInputField"};
    Control<ZCommonBt> F_SendButton{this, "F_SendButton", &ChatView::BeginSend};
    Control<ZCommonBt> F_FaceButton{this, "F_FaceButton", &ChatView::PickFaces};

    Channel chattype = World;
    std::string partnerName;
    std::vector<Line> worldchatlist, shown; // the oldest first, but for a private talk
    int64_t itemlongid = 0;                 // goes with every line that is sent
    double sendtime = 0;                    // real time before which none is
    std::string sent;                       // the last one
};
