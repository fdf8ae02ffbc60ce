/*
 * A small panel that exercises the window framework. It logs its first argument as it opens and
 * logs what "TestEvent" brings; one button closes it, the other starts a routine that waits three
 * seconds between two log lines.
 */
#include "engine/Log.h"
#include "framework/window/HotfixComponent.h"
#include "ui/controls/ZCommonBt.h"

/// Tries what every panel relies on: arguments, controls, events, routines and closing.
class DllTest final : public HotfixComponent
{
    Control<ZCommonBt> testbtn{this, "F_Test", &DllTest::Close};
    Control<ZCommonBt> mCoroutine{this, "F_Coroutine", &DllTest::StartTest};

    bool OnInit(const Args& args) override
    {
        // Has to come before args[0] is read below, which needs an argument to be there.
        if (!args.Count()) throw std::invalid_argument("DllTest takes one argument");
        Log::Info("DllTest进来了" + args[0].Text());
        return true;
    }
    bool AddResEvent() override
    {
        On("TestEvent", &DllTest::Report);
        return true;
    }

    void Report(const Args& args)
    {
        // The number is argument 1 and goes first: ("a", 5) logs "5=这里打印成功=值=a".
        Log::Info(fmt::format("{}=这里打印成功=值={}", args.Get<int32_t>(1), args.Get<std::string>(0)));
    }
    void Close() { CloseMySelf(); }
    void StartTest() { StartCoroutine(ITest()); }

    static Routine ITest()
    {
        Log::Info("进来了");
        co_await Seconds(3);
        Log::Info("进来了等了3秒");
    }
};
PANEL(DllTest)
