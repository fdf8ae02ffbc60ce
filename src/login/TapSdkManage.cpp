/*
 * Signs the player in through a TapService and reacts to the codes of its protection of minors.
 * LoadTap initialises the service, registers the listener, then asks for the current account and
 * logs in when there is none. Check passes the account on to CheckMinor, whose verdict comes back
 * through the listener to Answered. Some verdicts run LoadTap again, others ask the platform to
 * quit.
 */
#include "login/TapSdkManage.h"

#include "common/device/StandIn.h"
#include "engine/files/Settings.h"
#include "engine/Log.h"
#include "engine/Platform.h"
#include "framework/PlayerManager.h"

namespace
{
/// Plays the store as the settings say.
class LocalTapService final : public TapService
{
public:
    void Init(const Options&) override {}
    void Listen(Answer next) override { answer = std::move(next); }
    // With a setting other than these two no reply comes, and the login stays open.
    void GetCurrentAccount(Account reply) override
    {
        if (StandIn::Get() == StandIn::Succeeds) reply("local", "");
        if (StandIn::Get() == StandIn::Refuses) reply("", "refused");
    }
    void Login(const std::string&, Account reply) override { GetCurrentAccount(std::move(reply)); }
    // Calls the stored listener at once, so Listen has to come first. The code 500 has
    // Reaction::None below, so the game goes on.
    void CheckMinor(const std::string&) override { answer(500, ""); }

private:
    Answer answer;
};

enum class Reaction
{
    None,
    SignInAgain,
    Quit
};
struct Verdict
{
    int32_t code;
    Reaction reaction;
    const char* meaning;
};
// No code stands here twice, so at most one row applies in Answered.
constexpr Verdict verdicts[] = {
    {500, Reaction::None, "玩家未受到限制，正常进入游戏"},
    {1000, Reaction::SignInAgain,
     "退出防沉迷认证及检查，当开发者调用 Exit 接口时或用户认证信息无效时触发，游戏应返回到登录页"},
    {1001, Reaction::SignInAgain, "用户点击切换账号，游戏应返回到登录页"},
    {1030, Reaction::SignInAgain, "用户当前时间无法进行游戏，此时用户只能退出游戏或切换账号"},
    {1050, Reaction::SignInAgain, "用户无可玩时长，此时用户只能退出游戏或切换账号"},
    {1100, Reaction::Quit, "当前用户因触发应用设置的年龄限制无法进入游戏"},
    {1200, Reaction::Quit, "数据请求失败，游戏需检查当前设置的应用信息是否正确及判断当前网络连接是否正常"},
    {9002, Reaction::SignInAgain, "实名过程中点击了关闭实名窗，游戏可重新开始防沉迷认证"},
};

void Quit(std::string_view why)
{
    Platform::Get().quitAsked = true;
    Log::Error(why);
}
} // namespace

void TapSdkManage::LoadTap()
{
    // A service put here beforehand is kept, and so is the one in use when Answered calls this
    // again.
    if (!service) service = std::make_unique<LocalTapService>();
    try
    {
        service->Init({.clientId = Settings::Text("tap.clientId"), .clientToken = Settings::Text("tap.clientToken")});
        // The listener goes in before an account is asked for, because a service may answer within
        // the call, as the local one does.
        service->Listen(WhileAlive(this, [this](int32_t code, const std::string& extra) { Answered(code, extra); }));
    }
    catch (const std::exception&)
    {
        Quit("报错");
    }
    const TapService::Account check =
        WhileAlive(this, [this](const std::string& unionId, const std::string& failure) { Check(unionId, failure); });
    service->GetCurrentAccount(WhileAlive(this,
                                          [this, check](const std::string& unionId, const std::string& failure)
                                          {
                                              // Two empty texts mean that nobody is signed in,
                                              // which isn't a failure, so Login follows. By
                                              // contrast ("local", "") goes on to CheckMinor, and
                                              // ("", "refused") ends in Quit.
                                              const bool isNobody = unionId.empty() && failure.empty();
                                              if (isNobody)
                                                  service->Login("public_profile", check);
                                              else
                                                  check(unionId, failure);
                                          }));
}

void TapSdkManage::Check(const std::string& unionId, const std::string& failure)
{
    if (failure.empty())
        service->CheckMinor(unionId);
    else
        Quit("平台登录失败 " + failure);
}

void TapSdkManage::Answered(int32_t code, const std::string& extra)
{
    const std::string text = fmt::format("防沉迷回调: code={}, extra={}", code, extra);
    PlayerManager::Send("TapSdkManage", {text});
    Log::Info(text);
    // For example, 1030 runs LoadTap again and 1100 sets quitAsked, while a code without a row,
    // such as 7, is just sent on and logged.
    for (const Verdict& verdict : verdicts)
    {
        if (verdict.code != code) continue;
        Log::Info(fmt::format("{}{}", code, verdict.meaning));
        if (verdict.reaction == Reaction::SignInAgain) LoadTap();
        if (verdict.reaction == Reaction::Quit) Platform::Get().quitAsked = true;
    }
}
