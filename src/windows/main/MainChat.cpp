#include "common/Sprites.h"
#include "common/Texts.h"
#include "engine/controls/Layout.h"
#include "engine/files/KeyValues.h"
#include "engine/Random.h"
#include "engine/time/Time.h"
#include "framework/window/HotfixComponent.h"
#include "framework/ZEngine.h"
#include "protocol/G2C_ChatData.h"
#include "records/saves/Player.h"
#include "records/TempChat.h"
#include "save/HotManage.h"
#include "social/ChatLines.h"
#include "social/ChatTicker.h"
#include "ui/controls/ZImageText.h"
#include "windows/main/Hud.h"

/// The block of the main screen across which the chat flies.
class MainChat final : public HotfixComponent
{
    Control<SceneObject> F_FlyChatImage{this, "F_FlyChatImage"};
    Control<ZCText> F_InlinText{this, "F_InlinText"};

    bool AddResEvent() override
    {
        On(&MainChat::Hear);
        On("chatInfoEvent", &MainChat::KeepPlayerLine);
        On("system_messageEvent", &MainChat::KeepSystemLine);
        return true;
    }
    bool AddAction() override
    {
        if (!CityManage::Instance().chatAllPlayerList.empty()) return true;
        ChatItem welcome;
        welcome.content = ZCommonFunction::TranslationString("1675");
        welcome.length = ZCommonFunction::GetTxtCount(welcome.content);
        welcome.chatTxt = ChatTicker::SystemText(welcome.content);
        ChatTicker::AddCahtPlayerList(welcome);
        return true;
    }

    void KeepPlayerLine(const Args& args)
    {
        if (args.Count() == 0) return;
        ChatItem item = ChatLines::SetChatInfo(args.Get<Kestrum::chatInfo>(0));
        item.chatTxt = ChatTicker::PlayerText(item);
        ChatTicker::AddCahtPlayerList(item);
    }
    void KeepSystemLine(const Args& args)
    {
        if (args.Count() == 0) return;
        ChatItem item = ChatLines::SetChatInfo(args.Get<Kestrum::system_message>(0));
        F_InlinText->SetText(item.chatTxt = ChatTicker::SystemText(item.content));
        ChatTicker::AddCahtPlayerList(item);
    }

    void Hear(const G2C_ChatData& said)
    {
        using enum GamePlatform;
        const GamePlatform store = ZEngine::Instance().gamePlatform;
        if ((Hud::IsAlone() && Hud::IsBeginner()) || KeyValues::Get("SettingFlyChat") == "1") return;
        if (store != None && store != Steam && store != HaoYouKuaiBao) return;
        constexpr size_t mostInFlight = 50; // a screen full; the others stand in the chat's window
        if (FlyChatList.size() >= mostInFlight) return;
        if (std::ranges::count(HotManage::Instance().mFriendTop->friendlist, said.uid) == 0)
            StartCoroutine(FlyChat(ChatTicker::LineOf(said)));
    }
    Routine FlyChat(std::string line)
    {
        constexpr float rowHeight = 40, gap = 20, way = 2200, speed = 100; // units, and units a second
        SceneObject& frame = F_FlyChatImage->Clone();
        frame.SetActive(true);
        ZCommonFunction::SwitchSprite(*frame.Get<ZCImage>(),
                                      fmt::format("UI2/Com/ItemFrame01_Frame_n{}", Random::Range(1, 15)));
        ZImageText& text = *frame.Find("S_Text")->Get<ZImageText>();
        text.SetText(std::move(line));
        text.clickCallBack.Set(this, OpenChat);
        text.CallBack.Set(this, [](const std::string&) { OpenChat(); });

        const float width = text.WantedSize(Axis::X) + gap;
        const ChatTicker::Place start = ChatTicker::StartAmong(std::vector(FlyChatList.begin(), FlyChatList.end()));
        const auto end = FlyChatList.insert(FlyChatList.end(), start);
        RectTransform rect = *frame.Rect();
        rect.SetSizeDelta({width, rect.SizeDelta().y});
        for (float x = start.x + gap; x > -(width + way); x -= speed * Time::DeltaSeconds())
        {
            end->x = x + width;
            rect.SetAnchoredPosition({x, -rowHeight * static_cast<float>(start.row)});
            frame.SetRect(rect);
            co_await NextFrame();
        }
        FlyChatList.erase(end);
        frame.Destroy();
    }
    static void OpenChat()
    {
        Hud::Open("FriendChatPanel", WT_NoClose, {std::make_shared<const TempChat>(TempChat{.type = 1})});
    }

    std::list<ChatTicker::Place> FlyChatList; // where the lines in flight end
};
PANEL(MainChat)
