/*
 * Runs coroutines as timers, alone and in batches, and checks the order in which their steps and
 * ends are told. Work writes the number of each step and "undone " when its locals are destroyed;
 * the callbacks from Make add "finished " and "ended". All of them write to one string that
 * Happened empties. Frame updates the timers before it steps the routines, and the expected orders
 * rest on that.
 */
#include "engine/scene/Scene.h"
#include "framework/events/MsgMesh.h"
#include "framework/timers/Timer_Mix.h"
#include "framework/timers/ZTimerController.h"
#include "tests/LogLines.h"

#include <gtest/gtest.h>
#include <string>

namespace
{
class CoroutineTimerTest : public testing::Test
{
protected:
    static void Frame()
    {
        ZTimerController::Machine().Update();
        Routines::Step();
    }
    /// Takes so many steps; below 0 it fails instead of the last.
    Routine Work(int frames)
    {
        // Runs however the routine ends, by its last step, an exception or a stop, and so shows
        // that its locals are cleaned up each time.
        const AtEnd atEnd([this] { happened += "undone "; });
        // Work(-1) writes "0 ", waits one frame and then throws.
        for (int i = 0; i < std::abs(frames); ++i)
        {
            happened += std::to_string(i) + " ";
            co_await NextFrame();
        }
        if (frames < 0) throw std::runtime_error("broken");
    }
    std::shared_ptr<Timer_Coroutine> Make(int frames, TimerOwner owner = {})
    {
        // Makes callbacks for a given text. Only the pointer is captured, which is enough for
        // string literals.
        const auto write = [this](const char* text) { return [this, text](Timer_Coroutine&) { happened += text; }; };
        const auto timer = std::make_shared<Timer_Coroutine>(Work(frames), write("finished "), std::move(owner));
        timer->AddEndCallBack(write("ended"));
        return timer;
    }
    std::string Happened() { return std::exchange(happened, {}); }

    std::string happened;
};
} // namespace

TEST_F(CoroutineTimerTest, TellsOfEveryEnd)
{
    // Start runs the routine up to its first wait. With no steps it has none, so everything is
    // told before Start returns.
    Make(0)->Start();
    EXPECT_EQ(Happened(), "undone finished ended");

    const auto paused = Make(2);
    paused->Start();
    // Step 0 was already written by Start; the pause holds back step 1 through all five frames.
    paused->PauseTimer(true);
    for (int i = 0; i < 5; ++i) Frame();
    EXPECT_EQ(Happened(), "0 ");
    paused->PauseTimer(false);
    Frame();
    EXPECT_EQ(Happened(), "1 ");
    paused->PauseTimer(true);
    paused->StopTimer();
    Frame();
    EXPECT_EQ(Happened(), "undone ended");

    // The test keeps no pointer to this timer, so once started it has to live on until its end is
    // told.
    Make(-1)->Start();
    Frame();
    EXPECT_EQ(Happened(), "0 undone ended") << "a failure is an end too";

    const auto stopped = Make(9);
    stopped->Start();
    // Read without a frame in between: the end is told inside this call. Stopped timers write
    // "ended" but not "finished".
    stopped->StopDepthTimer();
    EXPECT_EQ(Happened(), "0 undone ended");

    LogLines lines;
    SceneObject& object = SceneObject::Create("Lamp");
    Make(9, &object.Add<ZTimerController>())->Start();
    object.Destroy();
    EXPECT_EQ(Happened(), "0 undone ended") << "while the owner's memory is still there";
    // The line says that the object was deleted while its timers had not been cleared.
    EXPECT_EQ(lines.Take(), "I <color=#660000>Lamp:实体已删除,但是定时器没有清空....</color>\n");

    MsgMesh mesh;
    mesh.RegCoroutine(Work(9), [this](Timer_Coroutine&) { happened += "never"; });
    // Clearing the mesh destroys the routine's locals but doesn't call the callback for a finished
    // one.
    mesh.Clear();
    Frame();
    EXPECT_EQ(Happened(), "0 undone ");
}

TEST_F(CoroutineTimerTest, BatchesRunSomeAtOnce)
{
    Timer_Mix mix(2);
    mix.OnUpdate([this](Timer_Mix& each)
                 { happened += std::to_string(each.CurNum) + "/" + std::to_string(each.MaxNum) + " "; });
    // Takes what it needs as arguments, because the captures of a lambda live in the lambda and
    // not in the coroutine's frame.
    const auto wait = [](Timer_Mix& mix, std::string& happened) -> Routine
    {
        co_await mix.WaitPlay();
        happened += "over";
    };
    for (const int frames : {2, -1, 1}) mix.AddTimer(std::make_shared<Timer_Coroutine>(Work(frames)));
    Routines::Start({}, wait(mix, happened));
    Frame();
    EXPECT_EQ(Happened(), "0 1 ");
    mix.Play(); // while it runs: nothing new
    Frame();
    // The second routine starts with "0 " before the first one ends as 1/3. That frees a place for
    // the third, which writes the next "0 ". Then the second throws and still counts, as 2/3.
    EXPECT_EQ(Happened(), "0 undone 1/3 0 undone 2/3 ") << "a freed place is filled at once";
    Frame();
    EXPECT_EQ(Happened(), "undone 3/3 ");
    Frame();
    EXPECT_EQ(Happened(), "over");
    EXPECT_TRUE(mix.IsOver);

    mix.Reset();
    // Takes the writer away, which would otherwise add a piece of text for each of the 20,000
    // timers.
    mix.OnUpdate({});
    // Ends within its own start. If each end started the next timer by a nested call, so many
    // levels would exhaust the stack.
    const auto nothing = []() -> Routine { co_return; };
    for (int i = 0; i < 20'000; ++i) mix.AddTimer(std::make_shared<Timer_Coroutine>(nothing()));
    mix.Play();
    Frame();
    EXPECT_EQ(mix.CurNum, 20'000) << "no deeper call for each routine that ends at once";
}
