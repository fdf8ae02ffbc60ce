/*
 * Checks that OrderedMap walks its entries in the order in which they were added, and that walks
 * and references hold while entries come and go. The first test covers order and lookup, the
 * second erasing during a walk, the third iterators and pointers that outlast big changes.
 */
#include "engine/OrderedMap.h"

#include <gtest/gtest.h>
#include <string>

TEST(OrderedMapTest, WalksInTheOrderOfAdding)
{
    OrderedMap<int, std::string> map{{5, "five"}, {1, "one"}, {3, "three"}};
    map.erase(5);
    // Key 5 was erased, so it joins again at the end, while assigning to 1 leaves that key in its
    // place.
    map[5] = "again";
    map.insert_or_assign(1, "uno");

    std::string walked;
    for (const auto& [key, value] : map) walked += std::to_string(key) + value + " ";
    EXPECT_EQ(walked, "1uno 3three 5again ");
    EXPECT_THROW(map.at(9), std::out_of_range);
}

TEST(OrderedMapTest, EntriesCanGoDuringAWalk)
{
    OrderedMap<int, int> map;
    for (int i = 0; i < 10; ++i) map[i] = i;
    for (const auto& entry : map)
        if (entry.first % 2 == 0) map.erase(entry.first);
    EXPECT_EQ(map.size(), 5u);
    for (auto entry = map.begin(); entry != map.end();) entry = map.erase(entry);
    EXPECT_TRUE(map.empty());
    EXPECT_EQ(map.begin(), map.end());
    for (int i = 0; i < 100; ++i)
    {
        map[i] = i;
        map.erase(i - 1);
    }
    EXPECT_EQ(map.at(99), 99);
    EXPECT_EQ(map.begin()->first, 99);
}

TEST(OrderedMapTest, WalksAndReferencesOutlastWhatACallbackDoes)
{
    OrderedMap<int, int> map;
    for (int i = 0; i < 100; ++i) map[i] = i;
    const int* kept = &map[99];

    std::vector<int> walked;
    for (const auto& entry : map)
    {
        walked.push_back(entry.second);
        if (entry.first != 50) continue;
        for (int i = 0; i < 98; ++i) map.erase(i); // so many that the next addition closes the holes
        for (int i = 100; i < 1000; ++i) map[i] = i;
    }
    // Entries 51 to 97 are gone before the walk gets there, and those added during it from 100 on
    // are not visited.
    EXPECT_EQ(std::vector(walked.begin() + 49, walked.end()), (std::vector{49, 50, 98, 99}));
    EXPECT_EQ(&map[99], kept);

    const OrderedMap<int, int> copy = map;
    auto walk = map.begin();
    map.clear();
    map[5] = 5;
    // The entry that the iterator stood at is gone, and the one added since does not take its
    // place.
    EXPECT_THROW(*walk, std::out_of_range);
    EXPECT_EQ(++walk, map.end());
    EXPECT_EQ(copy.begin()->second, 98);
}
