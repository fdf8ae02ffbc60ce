/*
 * Shows a message and asks the platform to quit once a wait run by a coroutine is over; nothing
 * here cancels the wait.
 */
#include "common/Texts.h"
#include "engine/controls/ZCText.h"
#include "engine/Log.h"
#include "engine/Platform.h"
#include "framework/window/HotfixComponent.h"

/// The account was logged in elsewhere: the game ends. May take a text that says why.
class RemoteLoginPanel final : public HotfixComponent
{
    Control<ZCText> F_RemoteText{this, "F_RemoteText"};

    bool OnInit(const Args& args) override
    {
        txt = args.Get<std::string>(0, {});
        return true;
    }
    bool AddAction() override
    {
        // Without a text the wait is 10 seconds, and that number also goes into the default
        // message. With one it is 5.
        const int32_t seconds = txt.empty() ? 10 : 5;
        F_RemoteText->SetText(txt.empty() ? ZCommonFunction::TranslationString("1435", {seconds}) : txt);
        StartCoroutine(OnQuit(static_cast<float>(seconds)));
        return true;
    }

    // Static, so it uses nothing of the panel while it waits.
    static Routine OnQuit(float seconds)
    {
        co_await Seconds(seconds);
        Platform::Get().quitAsked = true;
        Log::Info("退出游戏");
    }

    std::string txt;
};
PANEL(RemoteLoginPanel)
