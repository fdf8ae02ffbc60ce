/*
 * Checks that entities keep their identity and their components while others come and go, even in
 * the middle of a query or through a command buffer. Each test starts with a manager of its own.
 * Numbers puts the int components that a query finds into a list, so a whole state can be compared
 * at once, order included.
 */
#include "engine/entities/EntityManager.h"

#include <gmock/gmock.h>

class EntityManagerTest : public testing::Test
{
protected:
    struct Marked
    {
    };

    std::vector<int> Numbers(EntityFilter filter = {})
    {
        std::vector<int> found;
        entities.Each<int>(filter, [&](Entity, int number) { found.push_back(number); });
        return found;
    }

    EntityManager entities;
};

TEST_F(EntityManagerTest, AHandleNeverNamesALaterEntity)
{
    const Entity old = entities.CreateEntity(1, Marked());
    entities.DestroyEntity(old);
    const Entity next = entities.CreateEntity(2);
    ASSERT_EQ(next.index, old.index);
    // Both have the same index, so only the rest of the handle tells them apart. Calls with the
    // old one must leave the 2 alone; Find gives null for it, and Add throws.
    entities.DestroyEntity(old);
    entities.Remove<int>(old);
    EXPECT_EQ(entities.Get<int>(next), 2);
    EXPECT_FALSE(entities.Has<Marked>(next));
    EXPECT_EQ(entities.Find<int>(old), nullptr);
    EXPECT_THROW(entities.Add(old, 3), std::invalid_argument);
    EXPECT_FALSE(entities.Exists(Entity()));
    entities.Clear();
    entities.CreateEntity(4);
    EXPECT_FALSE(entities.Exists(next));
}

TEST_F(EntityManagerTest, AQueryGoesByAgeAndSurvivesWhatItsVisitsChange)
{
    std::vector<Entity> all;
    for (int i = 0; i < 6; ++i) all.push_back(entities.CreateEntity(i));
    std::vector<int> visited;
    entities.Each<int>(Without<Marked>(),
                       [&](Entity entity, int& number)
                       {
                           // 0 has been visited already and 2 is gone before its turn. 3 drops out
                           // by its mark, 4 by losing its int, and 6 is too young for the running
                           // query, so only 5 follows.
                           if (number == 1)
                           {
                               for (const int gone : {0, 2}) entities.DestroyEntity(all[gone]);
                               entities.Add<Marked>(all[3]);
                               entities.Remove<int>(all[4]);
                               // So many creations must not move the number that this visit holds
                               // by reference.
                               for (int i = 0; i < 500; ++i) entities.DestroyEntity(entities.CreateEntity(-1));
                               for (int i = 0; i < 500; ++i) entities.CreateEntity(0.5f);
                               entities.CreateEntity(6);
                           }
                           visited.push_back(number);
                           EXPECT_EQ(&number, &entities.Get<int>(entity));
                       });
    EXPECT_THAT(visited, testing::ElementsAre(0, 1, 5));
    entities.CreateEntity(7); // the gaps are closed
    EXPECT_THAT(Numbers(), testing::ElementsAre(1, 3, 5, 6, 7));
    EXPECT_THAT(Numbers(With<Marked>()), testing::ElementsAre(3));
}

TEST_F(EntityManagerTest, CopiesOfATemplateAreTheirOwnAndCommandsWait)
{
    const Entity original = entities.CreateEntity(Prefab(), 7, DynamicBuffer<int>{1});
    const Entity one = entities.Instantiate(original), other = entities.Instantiate(original);
    entities.Get<DynamicBuffer<int>>(one).push_back(2);
    EXPECT_EQ(entities.Get<DynamicBuffer<int>>(other).size(), 1u);

    EntityCommandBuffer later;
    later.DestroyEntity(one);
    // By playback this entity is gone. Add on the manager would throw then, but the buffer passes
    // over it.
    later.Add(one, 8);
    later.Add(other, 9);
    // Two sevens and not three, since the query leaves out the original with its Prefab.
    EXPECT_THAT(Numbers(), testing::ElementsAre(7, 7));
    later.Playback(entities);
    EXPECT_THAT(Numbers(), testing::ElementsAre(9));
}
