/*
 * Checks how named events reach their listeners, through the shared bus and through meshes that
 * own listeners, and how resource actions run by key. bus.Send delivers at once, while
 * PlayerManager::Send only queues and the next Frame delivers. Listeners append words to one
 * string, so the order of words is the order of calls; Happened empties it.
 */
#include "framework/events/MsgMesh.h"
#include "framework/events/ResEventMesh.h"
#include "framework/events/ZEventManager.h"
#include "framework/PlayerManager.h"
#include "framework/timers/ZTimerController.h"
#include "tests/LogLines.h"

#include <gtest/gtest.h>
#include <string>
#include <thread>

namespace
{
struct Unit : Trackable
{
    using Trackable::EndLife;
    // Bound to its unit: after EndLife its listeners are passed over although unit and mesh still
    // exist.
    MsgMesh mMsgMesh{this};
};

class EventTest : public testing::Test
{
protected:
    EventTest() { ZEventManager::Instance().Init(); }

    AnyCallEvent Write(const std::string& text)
    {
        // The text is copied, since the listener is called after Write has returned.
        return [this, text](const Args&) { happened += text + " "; };
    }
    std::string Happened() { return std::exchange(happened, {}); }
    static void Frame() { ZTimerController::Machine().Update(); }

    ZEventManager& bus = ZEventManager::Instance();
    std::string happened;
};
} // namespace

TEST_F(EventTest, MeshesKeepTheirListenersApart)
{
    MsgMesh first, second;
    first.RegEvent("Rename", Write("first"));
    // A mesh takes one listener for each name and refuses the second; another mesh may use the
    // same name.
    EXPECT_THROW(first.RegEvent("Rename", Write("again")), std::invalid_argument);
    second.RegAction<int32_t>("Rename", [this](int32_t id) { happened += std::to_string(id) + " "; });

    bus.Send("Rename", {7});
    first.ClearEvent("Rename");
    // Registered anew it goes behind the second mesh, hence "8 anew". The last event carries no
    // argument and reaches this listener alone.
    first.RegEvent("Rename", Write("anew"));
    bus.Send("Rename", {8});
    second.Clear();
    bus.Send("Rename");
    EXPECT_EQ(Happened(), "first 7 8 anew anew ");
}

TEST_F(EventTest, ListenersMayComeAndGoDuringADelivery)
{
    auto panel = std::make_unique<MsgMesh>();
    MsgMesh late, opener;
    Unit unit;
    // Registered first, so it runs before the listeners it removes.
    opener.RegEvent("Close",
                    [&](const Args&)
                    {
                        panel.reset();
                        unit.EndLife();
                        // A hundred are enough to make a list grow while it is being gone through.
                        // They are not part of this delivery and are heard from the next one on.
                        for (int i = 0; i < 100; ++i) bus.Add("Close", {}, Write("late"));
                        // The listener removes itself while it runs and still uses its captures
                        // afterwards, so it must be kept alive until it returns.
                        opener.Clear();
                        happened += "opener ";
                    });
    panel->RegEvent("Close", Write("closed panel"));
    unit.mMsgMesh.RegEvent("Close", Write("dead unit"));
    late.RegEvent("Close", Write("last"));

    bus.Send("Close");
    EXPECT_EQ(Happened(), "opener last ");
    bus.Send("Close");
    EXPECT_EQ(Happened().substr(0, 15), "last late late ");
}

TEST_F(EventTest, OneFailureStopsNothing)
{
    LogLines lines;
    MsgMesh mesh, other;
    mesh.RegAction<std::string>("Rename", [](const std::string&) {});
    other.RegEvent("Rename", Write("other"));
    mesh.RegEvent("Next", Write("next"));
    // The listener wants a string and gets a number. The failure is logged with the event's name
    // and the argument, and both the other listener and the next event still get their turn.
    PlayerManager::Send("Rename", {5});
    PlayerManager::Send("Next");
    Frame();
    EXPECT_EQ(Happened(), "other next ");
    EXPECT_EQ(lines.Take(), "E FAILURE Rename: argument 0 is of another type: 5\n");
}

TEST_F(EventTest, PostsOfListenersJoinTheDeliveryAndThoseOfThreadsWait)
{
    MsgMesh mesh;
    mesh.RegEvent("First",
                  [&](const Args&)
                  {
                      // Posted during the delivery by the delivering thread, so it still runs in
                      // this frame, behind "Second", which was already waiting.
                      PlayerManager::Send("Third");
                      // Must not block: a listener may wait for a thread that posts.
                      std::thread([] { PlayerManager::Send("Fourth"); }).join();
                      happened += "first ";
                  });
    for (const char* name : {"Second", "Third", "Fourth"}) mesh.RegEvent(name, Write(name));
    PlayerManager::Send("First");
    // Joined before the frame, so "Second" is certainly queued behind "First".
    std::thread([] { PlayerManager::Send("Second"); }).join();
    EXPECT_EQ(Happened(), "");
    Frame();
    EXPECT_EQ(Happened(), "first Second Third ");
    Frame();
    EXPECT_EQ(Happened(), "Fourth ");
}

TEST_F(EventTest, ResourceActionsRunForTheKeysOfTheirMesh)
{
    const auto write = [this](const char* text) { return [this, text] { happened += text; }; };
    ResEventMesh unregistered;
    // Has an action for the key but is not registered for it below, so it isn't called.
    unregistered.AddAction("a", "Role_Gold", write("never"));
    auto closed = std::make_unique<ResEventMesh>();
    const auto close = [&]
    {
        // Destroys a registered mesh in the middle of the update; its own action must then neither
        // run nor be reached through the pointer left with the handle.
        closed.reset();
        happened += "a";
    };
    ResEventMesh mesh;
    mesh.AddAction("a", "Role_Gold", write("old"))
        .AddAction("a", "Role_Gold", close)
        .AddAction("b", "Role_Gold", write("b"))
        .AddAction("b", "Role_Food", write("food"));
    closed->AddAction("c", "Role_Gold", write("closed"));
    ResEventHandle::AddAction("Role_Gold", &mesh);
    // A second registration of the same mesh doesn't run its actions twice.
    ResEventHandle::AddAction("Role_Gold", &mesh);
    ResEventHandle::AddAction("Role_Gold", closed.get());

    ResEventHandle::UpdateMethods("Role_Gold");
    // The mesh has an action for this key but was registered only for Role_Gold, so "food" is
    // missing from the result.
    ResEventHandle::UpdateMethods("Role_Food");
    EXPECT_EQ(Happened(), "ab");
    mesh.Clear();
    ResEventHandle::UpdateMethods("Role_Gold");
    EXPECT_EQ(Happened(), "");
}
