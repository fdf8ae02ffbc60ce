/*
 * Pushes server messages through a running Driver and checks what they leave in CityManage, then
 * does the same for the reasons that hold back a building upgrade. Both tests enter the city first
 * and change its records directly to set the scene. Records of heroes, beasts and buildings are
 * held by pointer, so later changes show through them.
 */
#include "app/Driver.h"
#include "app/WindowControls.h"
#include "city/territory/BuildingUpgrade.h"
#include "common/ServerTime.h"
#include "config/tables/BuildingTables.h"
#include "protocol/F2C_EquipIntensify.h"
#include "protocol/F2C_FeifConsumableEquip.h"
#include "protocol/F2C_FeifDemountConsumable.h"
#include "protocol/G2C_DeleteFeifBag.h"
#include "protocol/G2C_FiefChangeBag.h"
#include "protocol/S2C_InformPropsData.h"
#include "protocol/S2C_InformPropsDatas.h"
#include "records/online/CityManage.h"

#include <gmock/gmock.h>

TEST(ItemMessagesTest, ChangeWhatIsWornCarriedAndAtWork)
{
    Driver driver;
    driver.EnterCity();
    // The step after the push gives the client time to take the message in before anything is
    // checked.
    const auto push = [&driver](MessageRef message)
    {
        driver.Server().Push(message);
        driver.Step(0.2f);
    };
    CityManage& city = CityManage::Instance();
    const auto hero = city.GetHero(5);
    const auto beast = city.GetWarBeast(6);
    hero->EquipList.Set({.id = 71});
    beast->EquipList.Set({.id = 72});

    push(F2C_EquipIntensify{.lv = 4, .id = 71});
    // This names the hero but another bagType than the one for worn pieces, so item 71 must stay
    // on him. The deletion of 72 below has bagType 3 and does take the piece off the beast.
    push(G2C_DeleteFeifBag{.id = 71, .bagType = 2, .heroId = 5});
    push(G2C_FiefChangeBag{.id = 71, .bagType = 3, .num = 1});
    push(G2C_DeleteFeifBag{.id = 72, .bagType = 3, .heroId = 6});
    EXPECT_EQ(hero->GetEquip(71)->lv, 4);
    EXPECT_TRUE(beast->EquipList.empty());
    // Messages about a worn piece must not create a bag item with its id, nor may one about beast
    // 6 create a hero 6.
    EXPECT_FALSE(city.GetItemble(int64_t{71}) || city.GetHeroble(6)) << "no ghosts";

    push(F2C_FeifConsumableEquip{.item = BagItem{.itemId = 16111, .num = 9, .id = 73, .heroId = 5}});
    // The num is what remains, not what is taken off: 9 becomes 2. Left at zero, as in the next
    // message, it removes the stack.
    push(F2C_FeifDemountConsumable{.heroId = 5, .itemId = 16111, .num = 2});
    EXPECT_EQ(hero->GetConsumable(73)->num, 2);
    push(F2C_FeifDemountConsumable{.heroId = 5, .itemId = 16111});
    EXPECT_TRUE(hero->ConsumableList.empty());

    push(S2C_InformPropsDatas{.datas = {{.id = 74, .heroId = 5}}});
    // This message leaves heroId at its default, and the record must still say 5 afterwards. An
    // update is merged into the record and doesn't replace it.
    push(S2C_InformPropsData{.data = ZModel::PropsDatas{.id = 74, .endTime = 99}});
    EXPECT_EQ(*city.GetPropsData(int64_t{74}), (ZModel::PropsDatas{.id = 74, .endTime = 99, .heroId = 5}));
}

TEST(BuildingUpgradeTest, TellsTheFirstLackAndSpeedsUpWhatRuns)
{
    Driver driver;
    driver.EnterCity();
    // The single row leads to level 2, so a forge at level 2 has nothing above it. Neither
    // building 777 nor item 10001 gets a mend below, so they must not hold the upgrade back once
    // the six lacks are gone.
    BuildingLvAsset::ResetTables("levels\nid,build_id,lv,era,gold,need_people,need_build,need_res\n"
                                 "1,13,2,2,900000,9999,1#3|777#9,10001#999999|10022#999999");
    CityManage& city = CityManage::Instance();
    const auto forge = city.GetBuilding(13), centre = city.GetBuilding(1);
    forge->level = 2;
    centre->level = 2;
    // The order matters: each mend removes the lack just reported, so that the next check reaches
    // the one after it.
    const std::pair<const char*, std::function<void()>> lacks[] = {
        {"已经满级。", [&] { forge->level = 1; }},
        {"当前时代不够", [&] { city.mUserData.eraId = 2; }},
        {"城镇中心等级不够。先升到3级。", [&] { centre->level = 3; }},
        {"金币不足", [&] { city.mUserData.gold = 900'000; }},
        {"木材不足。", [&] { driver.Give(10022, 999'999); }},
        {"空闲人口不足。", [&] { city.mUserData.maxPeople = 20'000; }}};
    for (const auto& [reason, mend] : lacks)
    {
        EXPECT_TRUE(BuildingUpgrade::WhyNot(*forge).starts_with(reason)) << reason;
        mend();
    }
    EXPECT_EQ(BuildingUpgrade::WhyNot(*forge), "");

    // 7000 seconds are 1:56:40. The check leaves out the seconds, since time runs on while the
    // window opens.
    forge->endTime = ZCommonFunction::GetNetworkTime() + 7000;
    driver.Open("SLGForgingPanel", {13});
    EXPECT_THAT(WindowControls::Read("SLGForgingPanel/F_BuildTime"), testing::HasSubstr("01:56:"));
    driver.Press("SLGForgingPanel/F_UpLvButton");
    EXPECT_EQ(WindowControls::Read("SecondTimeConfirmPanel/F_AText"), "2");
    driver.Press("SecondTimeConfirmPanel/F_AvaCrButton");
    EXPECT_THAT(driver.TakeRequests(), testing::Contains(testing::HasSubstr("C2F_SpeedUpImmediatelyFinish")));
}
