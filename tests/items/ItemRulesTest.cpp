/*
 * Checks lookups and sums over a small item table, then whether a repair request is sent. The
 * first test fills the shared CityManage with records that point to table rows by item id. The
 * second needs a live connection, so it starts a local server and pumps the network until the
 * client is online.
 */
#include "items/ItemRules.h"

#include "config/tables/ItemTables.h"
#include "net/NetworkComponent.h"
#include "net/transports/TService.h"
#include "tests/net/Stepping.h"

#include <gtest/gtest.h>

TEST(ItemRulesTest, ReadTheTable)
{
    DB_ITEMDBAsset::ResetTables("items\nid,use_type,use_s_type,N2_WEIGHT,weight,S255_ATTLIST\n"
                                "1,13,1,1012,5,1#2#30|1#4#12\n2,13,2,1012,,\n3,14,2,1001,,");
    CityManage& city = CityManage::Instance();
    city.GetPropsData(int64_t{71})->proId = 3;
    city.GetPropsData(int64_t{72})->proId = 1;
    city.GetPropsData(int64_t{73})->proId = 2;
    // Record 71 belongs to item 3 of type 14 and is passed over. Items 1 and 2 are both of type
    // 13, so the second argument is needed to reach record 73.
    EXPECT_EQ(ItemRules::GetPropsData(13)->id, 72);
    EXPECT_EQ(ItemRules::GetPropsData(13, 2)->id, 73);
    EXPECT_EQ(ItemRules::GetPropsData(15), nullptr);

    city.SLGMedicineDataList.Set({.heroId = 5, .itemId = 1, .id = 1});
    city.SLGMedicineDataList.Set({.heroId = 6, .itemId = 3, .id = 2});
    // Items 1 and 2 share 13 and 1012, while item 3 has neither. Hero 6 took item 3, so item 2 is
    // nothing like it for him.
    EXPECT_TRUE(ItemRules::IsAlikeMedicine(5, 2));
    EXPECT_FALSE(ItemRules::IsAlikeMedicine(5, 3));
    EXPECT_FALSE(ItemRules::IsAlikeMedicine(6, 2));

    // The last numbers of both entries are added: 30 + 12.
    EXPECT_EQ(ItemRules::GetAttNum({.itemId = 1}), 42);
    // Item 2 has no weight in the table and adds nothing: 3 * 5 + 2 * 0.
    EXPECT_EQ(ItemRules::GetItemsWeight({.itemList = {{.itemId = 1, .number = 3}, {.itemId = 2, .number = 2}}}), 15);
}

TEST(ItemRulesTest, AWholeItemNeedsNoRepair)
{
    NetworkComponent& network = NetworkComponent::Instance();
    network.Awake(NetworkProtocol::TCP, 2);
    // Port 0 lets the system pick a free one, so the client has to ask the server for its address.
    TService server(2, NetworkHelper::ToIPEndPoint("127.0.0.1:0"), [](const std::shared_ptr<AChannel>&) {});
    network.mFirstSession = network.Create(server.LocalAddress().ToString());
    ASSERT_TRUE(StepUntil([&] { return network.IsOnline; }, [&] { network.Update(); }));
    int sent = 0;
    Session::onSend = [&](MessageRef) { ++sent; };
    ItemRules::SendRepairEquip({.currDura = 100}, 0, 100);
    EXPECT_EQ(sent, 0);
    ItemRules::SendRepairEquip({.currDura = 99}, 0, 100);
    EXPECT_EQ(sent, 1);
    // The hook is static and refers to the local counter, so it must be cleared before the test
    // returns.
    Session::onSend = nullptr;
}
