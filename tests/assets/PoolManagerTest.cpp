/*
 * Takes objects from a PoolManager and gives them back, with one small template in a temporary
 * folder. An object is found by its name: a free one is handed out again, otherwise a new one
 * comes from the template or as a copy of an object once released under that name. The last test
 * fills the pool to its limit.
 */
#include "assets/PoolManager.h"
#include "engine/Platform.h"
#include "engine/scene/Scene.h"
#include "tests/TempFolder.h"

#include <fstream>
#include <gtest/gtest.h>

class PoolManagerTest : public testing::Test
{
protected:
    // The members are built before this body runs, so the pool exists before its template does;
    // the file only has to be there by the first request.
    PoolManagerTest()
    {
        Platform::Get().packagedFolder = folder.path;
        std::filesystem::create_directories(folder / "templates/Scene");
        std::ofstream(folder / "templates/Scene/Tree.layout") << "Tree\n";
    }
    // Runs before the members are destroyed, so the scene's objects are gone before the folder is.
    ~PoolManagerTest() override { Scene::Clear(); }

    TempFolder folder;
    PoolManager& pool = SceneObject::Create("Pool").Add<PoolManager>();
    const std::string tree = "Scene/Tree";
};

TEST_F(PoolManagerTest, HandsOutWhatWasGivenBack)
{
    SceneObject& wood = SceneObject::Create("Wood");
    SceneObject* first = pool.GetPool(tree, &wood);
    SceneObject* second = pool.GetPool(tree);
    EXPECT_EQ(first->Name(), tree);
    EXPECT_EQ(first->Parent(), &wood);
    EXPECT_EQ(second->Parent(), &pool.Object());

    pool.ReleasePool(first);
    EXPECT_FALSE(first->IsActive());
    pool.ReleasePool(); // all that is shown under the pool: the second
    EXPECT_EQ(pool.GetPool(tree, &wood), first);
    EXPECT_TRUE(first->IsActive());
    // The third argument leaves the object inactive when it is handed out.
    EXPECT_EQ(pool.GetPool(tree, nullptr, true), second);
    EXPECT_FALSE(second->IsActive());

    pool.ReleasePool(first);
    // A destroyed object still counts under its name in the pool, but it must not be handed out.
    first->Destroy();
    EXPECT_TRUE(pool.PoolIsHave(tree));
    EXPECT_NE(pool.GetPool(tree), nullptr) << "a new one for the destroyed one";
}

TEST_F(PoolManagerTest, CopiesAnObjectWhoseNameHasNoTemplate)
{
    // Without a template or a released object there is nothing to copy. Once the rock has been
    // released, the first request gets the rock itself and the next one a copy.
    EXPECT_EQ(pool.GetPool("Rock"), nullptr);
    SceneObject& rock = SceneObject::Create("Rock");
    pool.ReleasePool(&rock);
    EXPECT_EQ(pool.GetPool("Rock"), &rock);
    SceneObject* copy = pool.GetPool("Rock");
    ASSERT_NE(copy, nullptr);
    EXPECT_NE(copy, &rock);
}

TEST_F(PoolManagerTest, HoldsABoundedNumber)
{
    // The pool takes 2001 objects. The next one given back is destroyed, which the Handle shows by
    // becoming empty, and the count stays.
    for (int i = 0; i < 2001; ++i) pool.PoolAdvanceLoad(tree, true);
    const Handle<SceneObject> surplus = &SceneObject::Create(tree);
    pool.ReleasePool(surplus.Get());
    EXPECT_FALSE(surplus);
    EXPECT_EQ(pool.Object().ChildCount(), 2001u);
}
