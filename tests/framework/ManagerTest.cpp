/*
 * Checks three kinds of shared objects: managers, made on first use and told together to clear or
 * dispose; modules, of which a mesh takes one per class; and controllers, which live on scene
 * objects. The classes here write each call into a shared text that Happened empties. The steps
 * within a test build on each other, since the objects stay between them.
 */
#include "engine/scene/Scene.h"
#include "framework/managers/Moudles.h"
#include "framework/managers/ZBaseController.h"
#include "framework/managers/ZManagerTemplate.h"
#include "tests/Happened.h"
#include "tests/LogLines.h"

#include <gtest/gtest.h>
#include <string>

namespace
{

template <class T>
class Witness : public ZManagerTemplate<T>
{
    // Reached through this, because the base class depends on the template's parameter.
    void Tell(const char* what) { happened += std::string(this->GetName()) + ":" + what + " "; }
    void OnInit() override { Tell("init"); }
    void OnClear() override { Tell("clear"); }
    void OnDispose() override { Tell("dispose"); }
};
class Bag : public Witness<Bag>
{
};
class Chat : public Witness<Chat>
{
};
// Takes the place of Chat: it answers to clearing in its own way but keeps Chat's name and its
// words on disposal.
class LoudChat : public Chat
{
    void OnClear() override { happened += "CLEAR "; }
};
class Farewell : public ZManagerTemplate<Farewell>
{
    // Asks for a manager while all are being disposed, which makes a new Bag after the old one has
    // gone.
    void OnDispose() override { Bag::Instance(); }
};

struct Prices final : IMoudle
{
    void OnInit(const Args& args) override
    {
        happened += "prices:" + args.Get<std::string>(0, "none") + " ";
        // A mesh refuses a second listener of the same name, so it must be cleared before another
        // Prices can start on it.
        mMsgMesh->RegEvent("Sale", [](const Args&) {});
    }
    void OnDispose() override { happened += "prices end "; }
};

class Map final : public ZBaseController<Map>
{
    void Init() override { happened += "init "; }
    void End() override { happened += "end "; }
};
} // namespace

TEST(ManagerTest, IsMadeOnFirstUseAndToldInThatOrder)
{
    // Made before Bag and therefore told first, although only Bag is initialised. Bag's second
    // Init tells nothing.
    Chat& chat = Chat::Instance();
    Bag::Instance().Init();
    Bag::Instance().Init();
    EXPECT_EQ(&Chat::Instance(), &chat);
    EXPECT_EQ(Happened(), "Bag:init ");
    Manager::Clear();
    EXPECT_EQ(Happened(), "Chat:clear Bag:clear ");

    // Managers in the list are spared: Chat stays the same object while Bag is disposed.
    Manager::Dispose({&chat});
    EXPECT_EQ(Happened(), "Bag:dispose ");
    EXPECT_EQ(&Chat::Instance(), &chat);
    Manager::Clear();
    EXPECT_EQ(Happened(), "Chat:clear ") << "the disposed one is no longer known";
    Bag::Instance().Init();
    Manager::Clear();
    EXPECT_EQ(Happened(), "Bag:init Chat:clear Bag:clear ");

    // The old one is told to dispose, and the new one inherits its place in the order, ahead of
    // Bag. It is made while the old one still exists, so the addresses differ.
    Chat::SetNewInstance(std::make_unique<LoudChat>());
    EXPECT_NE(&Chat::Instance(), &chat);
    Manager::Clear();
    EXPECT_EQ(Happened(), "Chat:dispose CLEAR Bag:clear ");

    Farewell::Instance();
    Manager::Dispose();
    EXPECT_EQ(Happened(), "Chat:dispose Bag:dispose ");
    Manager::Clear();
    EXPECT_EQ(Happened(), "Bag:clear ") << "made while the others were disposed";
}

TEST(MoudlesTest, ThereIsOneOfAClass)
{
    LogLines log;
    MsgMesh mesh;
    Moudles first(mesh), second(mesh);
    // The first call finds nothing, logs that and registers the module, so the second call
    // succeeds.
    EXPECT_EQ(first.GetMoudle<Prices>(), nullptr);
    EXPECT_NE(first.GetMoudle<Prices>(), nullptr) << "the first call has asked for it";
    first.RegisterMoudle<Prices>();
    // Refused although this is another Moudles, because both share the mesh; the text logged
    // differs from that for a repeat within one.
    second.RegisterMoudle<Prices>({"rice"});
    EXPECT_EQ(log.Take(), "E 模块Prices没有找到\nE Prices已经注册过,无法重复注册\nE Prices模块无法重复注册\n");

    mesh.Clear();
    first.Dispose();
    // Possible now that the mesh is cleared and the first module disposed; this time the argument
    // replaces "none".
    second.RegisterMoudle<Prices>({"rice"});
    second.Dispose();
    EXPECT_EQ(Happened(), "prices:none prices end prices:rice prices end ");
}

TEST(ControllerTest, BelongsToItsScene)
{
    EXPECT_THROW(Map::Instance(), std::logic_error);
    SceneObject& first = SceneObject::Create("First");
    first.Add<Map>();
    Map& second = SceneObject::Create("Second").Add<Map>();
    // The latest controller is the current one.
    EXPECT_EQ(&Map::Instance(), &second);
    first.Destroy();
    EXPECT_EQ(&Map::Instance(), &second) << "an earlier one takes nothing with it";
    Scene::Begin("Next");
    // Where Instance throws without a controller, FindInstance gives null. The new scene has
    // destroyed the second object, which told the other "end ".
    EXPECT_EQ(Map::FindInstance(), nullptr);
    EXPECT_EQ(Happened(), "init init end end ");
}
