/*
 * Saves, reads, kills and restarts a city through the game's own windows and checks that nothing
 * is lost or gained twice. Slot 1, Local, is a folder on this device; slot 2, Cloud, lies in a
 * store. Reading a copy ends the program, so the tests wait for HasEnded, start again and only
 * then look at the city. Goods go back with the copy, but gold is kept by the server and doesn't.
 * Many tests are about how an older city settles with what it has been given or has spent since it
 * was saved.
 */
#include "app/Driver.h"
#include "app/DriverCommands.h"
#include "app/WindowControls.h"
#include "common/Requests.h"
#include "config/tables/BuildingTables.h"
#include "config/tables/ItemTables.h"
#include "config/tables/ShopTables.h"
#include "config/tables/UnitTables.h"
#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "engine/Platform.h"
#include "framework/window/SceneManager.h"
#include "protocol/C2F_ApplyFriend.h"
#include "protocol/C2F_ApplyFriendState.h"
#include "protocol/C2F_CancelDrillSoldier.h"
#include "protocol/C2F_CancelStudyTechnology.h"
#include "protocol/C2F_DrillSoldier.h"
#include "protocol/C2F_ReadData.h"
#include "protocol/C2F_SendFriendsResources.h"
#include "protocol/C2F_UpLevelBuildins.h"
#include "protocol/C2F_UpLevelTechnology.h"
#include "protocol/C2F_UseShopCommodity.h"
#include "records/Amounts.h"
#include "records/FriendGifts.h"
#include "records/online/CityManage.h"
#include "save/archives/Archives.h"
#include "save/archives/CosManager.h"
#include "save/Holdings.h"
#include "save/HotManage.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"
#include "save/Unanswered.h"
#include "server/frame/Player.h"
#include "server/frame/Purse.h"
#include "server/Guest.h"
#include "server/rules/city/Soldiers.h"

#include <gmock/gmock.h>
#include <random>

/// Whatever happens, the player has either his city or the archive's, whole.
class ArchiveTest : public testing::Test
{
protected:
    ArchiveTest() { driver.EnterCity(); }

    static void SetRice(int32_t count)
    {
        RoleManager::Instance().mDataBag->Bags = {{rice, count}};
        RoleManager::Instance().mDataBag.AddSaves();
    }
    static int32_t Rice() { return RoleManager::Instance().mDataBag.GetItemNumble(rice); }

    // Leaves the window open, and Read relies on that: it presses its button there without opening
    // anything.
    void Save(const std::string& slot)
    {
        driver.Open("ArchivePanel");
        driver.Press("ArchivePanel/" + slot + "/S_SaveButton");
        driver.Step(2);
    }
    // Returns as soon as he has confirmed, when the copy is not in place yet. The caller steps on
    // until HasEnded, or for a few seconds where the reading has to fail.
    void Read(const std::string& slot)
    {
        driver.Press("ArchivePanel/" + slot + "/S_ReadButton");
        driver.WaitFor("SecondTimeConfirmPanel");
        question = WindowControls::Read("SecondTimeConfirmPanel/F_DescText");
        driver.Press("SecondTimeConfirmPanel/F_ConButton");
    }
    void Earn(int32_t gold)
    {
        HotManage::Instance().Collect(0, gold);
        driver.Step(1);
    }
    int32_t Gold() { return driver.Player().profile->gold; }
    void SetPassword(const std::string& password)
    {
        driver.Open("ForgetPasswordPanel");
        driver.Type("ForgetPasswordPanel/F_PInputField", password);
        driver.Press("ForgetPasswordPanel/F_YesButton");
        driver.Step(1);
    }
    /// The game begins as somebody else, who then logs in by the account's password.
    void LogInById(const std::string& account, const std::string& password, bool isHere = true,
                   bool readsReport = false)
    {
        // Noted while the account still plays, for after the restart it is somebody else. The new
        // device id brings that about: with the phone's own the game would go on as the account,
        // and the check of the uid would fail.
        const std::filesystem::path records = Archives::SaveFolder();
        Platform::Get().deviceId = "tablet";
        driver.Restart();
        if (!isHere) std::filesystem::remove_all(records);
        driver.WaitFor("LoadLoginPanel/F_SeverStartButton");
        driver.Press("LoadLoginPanel/F_SeverStartButton");
        driver.WaitFor("LoadLoginPanel/F_SecletCamp");
        EXPECT_NE(std::to_string(CityManage::Instance().mUserData.uid), account);
        driver.Press("LoadLoginPanel/F_LoginButton");
        driver.Type("AccountLoginPanel/F_IDInputField", account);
        driver.Type("AccountLoginPanel/F_PInputField", password);
        if (readsReport) driver.Press("AccountLoginPanel/F_BugToggle");
        // The login is only begun here. Callers wait for MainUIPanel, or look at what holds it up.
        driver.Press("AccountLoginPanel/F_YesButton");
    }

    /// Each has records of its own.
    void PutAway(const std::string& device, const std::string& other)
    {
        // Both devices share one disk, so the folder of the one is put aside under its device's
        // name, and the other's, if there is one yet, takes its place. The game is killed before
        // that, so it can't write into a folder that is being moved. At the end the id is the
        // phone's; for the tablet LogInById has to follow.
        const std::string records = Archives::SaveFolder();
        driver.Restart(); // it completes what a kill has left
        driver.Kill();
        std::filesystem::rename(records, records + device);
        if (std::filesystem::exists(records + other)) std::filesystem::rename(records + other, records);
        Platform::Get().deviceId = phone;
    }

    static constexpr int32_t rice = 10009;
    Driver driver;
    // Keeps the first id, which LogInById replaces in Platform. It stands after driver because
    // members are made in this order, and the driver has to come first.
    const std::string phone = Platform::Get().deviceId;
    std::string question; // that was asked last
};

TEST_F(ArchiveTest, BringsBackTheCity)
{
    CityManage::Instance().mUserData.IsCloudsArchive = true;
    HotManage::Instance().ConsumeGold(0, 2000, Purpose::Ordinary); // before he saves, so that it pays for nothing later
    driver.Step(1);
    int32_t count = 5;
    for (const char* slot : {"Local", "Cloud"})
    {
        // Rice goes back to the 5 of the copy, while gold stays as it was before the reading. The
        // older city hasn't had the 700 yet and will earn it again, so that much is held back
        // once: 700 more change nothing, and the 50 after them count in full.
        SetRice(count);
        Save(slot);
        SetRice(count + 1);
        Earn(700);
        const int32_t gold = Gold();
        Read(slot);
        for (int i = 0; i < 30 && !driver.HasEnded(); ++i) driver.Step(0.2f);
        ASSERT_TRUE(driver.HasEnded()) << slot;
        driver.Restart();
        driver.EnterCity();
        driver.Step(1);
        EXPECT_EQ(Rice(), count) << slot;
        EXPECT_EQ(Gold(), gold) << slot << ": he may have spent it";
        Earn(700);
        EXPECT_EQ(Gold(), gold) << slot << ": the city has had that";
        Earn(50);
        EXPECT_EQ(Gold(), gold + 50) << slot;
        CityManage::Instance().mUserData.IsCloudsArchive = true;
        count += 10;
    }
}

TEST_F(ArchiveTest, BothCopiesAreKeptThoughTheWindowClosesBeforeTheAnswer)
{
    CityManage::Instance().mUserData.IsCloudsArchive = true;
    DriverCommands::Run(driver, "server delay 1");
    driver.Open("ArchivePanel");
    // Answers take 1 s, and the window closes at once. When it opens again the read button is
    // still missing, so no answer has come by then. After 3 s slot 1 has its folder and slot 2 its
    // time in the list.
    for (const char* slot : {"Local", "Cloud"}) driver.Press("ArchivePanel/" + std::string(slot) + "/S_SaveButton");
    DriverCommands::Run(driver, "close ArchivePanel");
    driver.Open("ArchivePanel");
    EXPECT_FALSE(WindowControls::IsShown("ArchivePanel/Local/S_ReadButton"));
    driver.Step(3);
    EXPECT_TRUE(WindowControls::IsShown("ArchivePanel/Local/S_ReadButton"));
    EXPECT_TRUE(std::filesystem::exists(Archives::Folder(1)));
    EXPECT_GT(RoleManager::Instance().mArchiveDataList->ArchiveDict[2].time, 0);
}

TEST_F(ArchiveTest, WhatWasOwedThenAndIsPaidStaysPaid)
{
    const auto purse = []() -> HotManage& { return HotManage::Instance(); }; // each start has its own
    const auto money = [&] { return std::pair(driver.Player().profile->gold, driver.Player().profile->crystal); };
    driver.Give(Server::kGold, 1000);
    driver.Give(Server::kCrystal, 1000);
    driver.Step(1);
    for (const char* slot : {"Local", "Cloud"})
    {
        SCOPED_TRACE(slot);
        CityManage::Instance().mUserData.IsCloudsArchive = true;
        // These dues are open when the city is saved and paid afterwards. The city that is read
        // still knows them as open, and must not pay again: gold falls by 110 and crystals by 300,
        // not by 220 and 600.
        purse().KeepDue({0, -180, Purpose::Ordinary});
        purse().KeepDue({0, 70, Purpose::Ordinary});
        purse().OweCrystals(300);
        Save(slot);
        const std::pair settled(money().first - 180 + 70, money().second - 300);
        purse().OfferDues();
        driver.Step(1);
        EXPECT_EQ(money(), settled);
        Read(slot);
        for (int i = 0; i < 30 && !driver.HasEnded(); ++i) driver.Step(0.2f);
        driver.Restart();
        driver.EnterCity();
        driver.Step(1);
        EXPECT_EQ(money(), settled);
        EXPECT_EQ(purse().GoldLeft(0), settled.first);
    }
}

TEST_F(ArchiveTest, AnAnswerThatComesTooLateKeepsTheCity)
{
    CityManage::Instance().mUserData.IsCloudsArchive = true;
    SetRice(5);
    Save("Cloud");
    SetRice(6);
    driver.Press("ArchivePanel/Cloud/S_ReadButton");
    driver.WaitFor("SecondTimeConfirmPanel");
    // The delay begins when the question already stands, so it falls on what follows the
    // confirmation. After 35 s the answer is still out; 20 more make 55, so it has come by the
    // end, and it must not replace a city that has been played on.
    DriverCommands::Run(driver, "server delay 40");
    HotManage::Instance().ConsumeGold(0, 10, Purpose::Ordinary);
    driver.Press("SecondTimeConfirmPanel/F_ConButton");
    driver.Step(35);
    DriverCommands::Run(driver, "server delay 0");
    driver.Step(20);
    EXPECT_FALSE(driver.HasEnded());
    EXPECT_FALSE(WindowControls::IsShown("ArchivePanel/F_HintImage"));
    EXPECT_EQ(Rice(), 6);
}

/// Goods and gold become soldiers, halls, studies and gifts, which the server keeps, and gold again. Each harvest and
/// each tax leaves a mark in the city that has had it. On a tablet he logs in by his password.
TEST_F(ArchiveTest, NoOrderOfSpendingSavingLoadingAndBeingKilledBringsMoreThanWasThere)
{
    // The first two are goods that serve as tally marks: each harvest puts one 10001 into the bag
    // and each tax one 10002. The bag is saved and read with the city, so every copy tells how
    // often it has had them.
    constexpr int32_t harvests = 10001, taxes = 10002, batch = 150, load = 500, tax = 3000, wood = 10022, hall = 1,
                      study = 1, second = 5; // city
    const auto& drill = *std::ranges::find(Soldier_DrillAsset::Instance().ProList, driver.Player().profile->nationId,
                                           &Soldier_DrillProperty::nation);
    const auto city = []() -> RoleManager& { return RoleManager::Instance(); }; // each start has its own
    const std::set<int32_t> goods = [&]
    {
        std::set<int32_t> items;
        const auto add = [&](const Amounts& price)
        {
            for (const auto [item, num] : price) items.insert(item);
        };
        add(drill.need_res);
        add(BuildingLvAsset::Instance().GetBuild(hall, 1)->need_res);
        add(TechnologyAsset::Instance().GetTech(study, 0)->need_res);
        return items;
    }();
    const auto value = [](int32_t item) { return int64_t{itemAsset::Instance().Find(item)->sell}; };
    const auto price = [&](const auto* row)
    {
        int64_t sum = row->gold;
        for (const auto [item, num] : Amounts(row->need_res)) sum += num * value(item);
        return sum;
    };
    size_t friends = 0; // of whom each gets one gift
    int32_t gifts = 0;
    // All that he has as one sum in gold, less his income, so that an honest deed can't raise it.
    // A harvest adds 500 of a good and a mark that takes 500 off; a tax adds 3000 and a mark that
    // takes 3000 off. If he goes back to a city without the mark but keeps the tax, those 3000
    // have to stand under owed, or the sum would rise.
    const auto worth = [&]
    {
        const ArchiveDataList& list = *city().mArchiveDataList;
        const auto owed = [&](int32_t item) { return list.owed.contains(item) ? list.owed.at(item) : 0; };
        int64_t sum = HotManage::Instance().GoldLeft(0) + HotManage::Instance().GoldLeft(second) - owed(GoldItem) +
                      gifts * Gifts::AmountOf(wood) * value(wood) - int64_t{tax} * city().mDataBag.GetItemNumble(taxes);
        for (const int32_t item : goods)
            sum += value(item) * (city().mDataBag.GetItemNumble(item) - owed(item) -
                                  int64_t{load} * city().mDataBag.GetItemNumble(harvests));
        // Those in drill count like those the server has, for they are paid for when they are
        // ordered.
        int64_t soldiers = Server::SoldiersOf(driver.Player(), drill.get_item);
        for (const auto& batch : CityManage::Instance().drillSoldierList) soldiers += batch->numble;
        sum += soldiers * price(&drill);
        const auto building = CityManage::Instance().GetSceneBuilding(hall);
        // At level 2 with work going on, lv runs from 0 to 2 and the prices of levels 1, 2 and 3
        // are added, as the third is paid for at the start.
        for (int32_t lv = 0; lv < building->level + (building->endTime > 0); ++lv)
            sum += price(BuildingLvAsset::Instance().GetBuild(hall, lv + 1));
        const auto known = CityManage::Instance().GetTechnologyNull(study);
        // Here row lv has the price of the step from lv to lv + 1, so the + 1 of the hall is
        // missing. A study that is not known yet has level 0, but may be under way.
        for (int32_t lv = 0;
             lv < (known ? known->level : 0) + (CityManage::Instance().studyTechnologyList.Find(study) ? 1 : 0); ++lv)
            sum += price(TechnologyAsset::Instance().GetTech(study, lv));
        return sum;
    };
    const std::string account = std::to_string(CityManage::Instance().mUserData.uid);
    bool isAway = false;
    // On the tablet he has to log in by his password; on the phone the device's id is enough. The
    // permission for the cloud is set again after each start.
    const auto begin = [&]
    {
        if (isAway)
        {
            LogInById(account, "nine carp");
            driver.WaitFor("MainUIPanel");
        }
        else
        {
            driver.Restart();
            driver.EnterCity();
        }
        CityManage::Instance().mUserData.IsCloudsArchive = true;
        driver.Step(1);
    };
    // The seed is fixed, so a path that fails comes again in the next run.
    std::mt19937 chance(1);
    const auto read = [&](const char* slot)
    {
        driver.Open("ArchivePanel");
        Read(slot);
        // Half of the readings are cut off after 0 to 79 frames of 0.02 s, somewhere in the first
        // 1.6 s. The others have 4 s to end by themselves. A game that still runs is killed in
        // either case, so that begin can start a new one.
        const bool isKilled = chance() % 2 == 0;
        for (int frames = isKilled ? chance() % 80 : 200; frames > 0 && !driver.HasEnded(); --frames)
            driver.Step(0.02f);
        if (!driver.HasEnded()) driver.Kill();
        begin();
    };
    const auto changeDevice = [&]
    {
        driver.Kill();
        // Up to here isAway tells which device he leaves. It has to change before begin, which
        // chooses the way of logging in by it.
        isAway ? PutAway("tablet", "phone") : PutAway("phone", "tablet");
        isAway = !isAway;
        begin();
    };
    const auto has = [](const Amounts& parts, int32_t times)
    {
        return std::ranges::all_of(parts,
                                   [&](const Amount& part) { return Holdings::Free(part.itemId) >= part.num * times; });
    };
    const std::pair<const char*, std::function<void()>> deeds[] = {
        {"drill",
         [&]
         {
             if (has(drill.need_res, batch))
                 ZCommonFunction::Ask(C2F_DrillSoldier{.proId = drill.ID32(), .num = batch});
         }},
        {"hall",
         [&]
         {
             const int32_t next = CityManage::Instance().GetSceneBuilding(hall)->level + 1;
             if (has(BuildingLvAsset::Instance().GetBuild(hall, next)->need_res, 1))
                 ZCommonFunction::Ask(C2F_UpLevelBuildins{.proId = hall});
         }},
        {"study",
         [&]
         {
             const auto known = CityManage::Instance().GetTechnologyNull(study);
             if (has(TechnologyAsset::Instance().GetTech(study, known ? known->level : 0)->need_res, 1))
                 ZCommonFunction::Ask(C2F_UpLevelTechnology{.proId = study});
         }},
        {"end of study", [&] { ZCommonFunction::Ask(C2F_CancelStudyTechnology{.proId = study}); }},
        {"gift",
         [&]
         {
             const auto lords = driver.Server().realm.Players();
             if (Holdings::Free(wood) < Gifts::AmountOf(wood) || !lords[friends]->IsComputer()) return;
             ZCommonFunction::Send(C2F_ApplyFriend{.uid = lords[friends]->id});
             // The events of the request for friendship are thrown away, so that the count below
             // sees just the gift's. friends moves on even if the gift is refused, so no lord is
             // asked twice, but gifts rises only with an answer, or worth would count wood that
             // never went out.
             driver.TakeEvents();
             ZCommonFunction::Ask(C2F_SendFriendsResources{.uid = lords[friends++]->id, .itemid = wood});
             driver.Step(1);
             for (const std::string& event : driver.TakeEvents()) gifts += event.starts_with("{\"F2C_SendFriendsRes");
         }},
        {"cancel",
         [&]
         {
             if (const auto& all = CityManage::Instance().drillSoldierList; !all.empty())
                 ZCommonFunction::Ask(C2F_CancelDrillSoldier{.entityId = (*all.begin())->id});
         }},
        {"sell",
         [&]
         {
             for (const int32_t item : goods)
             {
                 const int32_t all = Holdings::Free(item);
                 city().MinusResToBag(item, all);
                 HotManage::Instance().AddGold(0, all * value(item), Purpose::Exports, {}, {item, all});
             }
         }},
        {"harvest",
         [&]
         {
             city().SetRoleResData(harvests, 1);
             for (const int32_t item : goods) city().SetRoleResData(item, load);
         }},
        {"tax",
         [&]
         {
             city().SetRoleResData(taxes, 1);
             HotManage::Instance().Collect(chance() % 2 == 0 ? 0 : second, tax);
         }},
        {"save here", [&] { Save("Local"); }},
        {"save there", [&] { Save("Cloud"); }},
        {"load here", [&] { read("Local"); }},
        {"load there", [&] { read("Cloud"); }},
        {"killed",
         [&]
         {
             driver.Kill();
             begin();
         }},
        {"other device", changeDevice},
    };
    driver.MakeRich(10);
    driver.Server().realm.Do([&] { driver.Player().Get<Server::BarracksCities>().cities = {{.id = second}}; });
    SetPassword("nine carp");
    begin();
    for (int round = 0; round < 12; ++round)
    {
        // Both slots get a copy of the same moment, so either can be read in this round, and had
        // is the limit for all five deeds.
        for (const char* slot : {"Local", "Cloud"}) Save(slot);
        const int64_t had = worth();
        std::string path;
        for (int steps = 0; steps < 5; ++steps)
        {
            // There are 15 deeds but 19 numbers: 15 to 18 come down to 0 to 3, so drill, hall,
            // study and end of study are twice as likely as each of the others.
            const size_t pick = chance() % (std::size(deeds) + 4);
            const auto& [name, deed] = deeds[pick % std::size(deeds)]; // the first ones are likelier
            path += std::string(name) + ", ";
            deed();
            driver.Step(1);
            // He may have less than before, but more would mean goods or gold out of nothing.
            ASSERT_LE(worth(), had) << path;
        }
        // items and given run side by side. What the city has noted as given must agree with the
        // server at the end of each round, or the next would begin with a difference.
        const auto counts = [&](const F2C_ReadData& told)
        {
            for (size_t i = 0; i < told.items.size(); ++i)
                EXPECT_EQ(city().mArchiveDataList->given[told.items[i]], told.given[i]) << path << told.items[i];
        };
        ZCommonFunction::Send(C2F_ReadData{}, {}, counts); // or he would pay for a city that he has always played
        driver.Step(1);
    }
}

TEST_F(ArchiveTest, ACityPaysForWhatAnotherDeviceHasGivenSince)
{
    const std::string account = std::to_string(CityManage::Instance().mUserData.uid);
    const auto& drill = *std::ranges::find(Soldier_DrillAsset::Instance().ProList, driver.Player().profile->nationId,
                                           &Soldier_DrillProperty::nation);
    // What is left of 5000 of each good after so many drills of 150. If a soldier takes 2 of one,
    // that is 4700, 4400 and 4100 after one, two and three drills.
    const auto goods = [&](int32_t drills)
    {
        std::map<int32_t, int32_t> left;
        for (const auto [item, num] : Amounts(drill.need_res)) left[item] = 5000 - num * 150 * drills;
        return left;
    };
    const auto held = [&]
    {
        auto held = goods(0);
        for (auto& [item, num] : held) num = RoleManager::Instance().mDataBag.GetItemNumble(item);
        return held;
    };
    const auto order = [&] { ZCommonFunction::Ask(C2F_DrillSoldier{.proId = drill.ID32(), .num = 150}); };
    driver.MakeRich(10);
    CityManage::Instance().mUserData.IsCloudsArchive = true;
    SetPassword("nine carp");
    Save("Cloud");
    Earn(700);
    order();
    driver.Step(1);
    EXPECT_EQ(held(), goods(1));
    order();
    driver.Step(0.1f);
    driver.Kill(); // the server has heard of it

    // The tablet gets the cloud's copy, which is older than both drills. The server has the
    // soldiers of both, so the city has to pay for them at the start and comes down from 5000 to
    // goods(2).
    PutAway("phone", "tablet");
    LogInById(account, "nine carp");
    driver.WaitFor("MainUIPanel");
    driver.Step(1);
    EXPECT_EQ(held(), goods(2));
    const int32_t gold = Gold();
    Earn(700);
    EXPECT_EQ(Gold(), gold) << "it stays his, and is paid once";
    Earn(50);
    EXPECT_EQ(Gold(), gold + 50);
    order();
    driver.Step(1);

    // The phone has its own city again, which was killed just after the second order and has never
    // heard of the third. It must catch up with both and end at goods(3), like the tablet.
    PutAway("tablet", "phone");
    driver.Restart();
    driver.EnterCity();
    driver.Step(1);
    EXPECT_EQ(held(), goods(3));
}

TEST_F(ArchiveTest, GoodsFromTheShopAreHisInAnOlderCity)
{
    constexpr int32_t goods = 1;
    const auto& row = *std::ranges::find(ShopDataAsset::Instance().ProList, goods, &ShopDataProperty::type);
    const auto held = [&] { return RoleManager::Instance().mDataBag.GetItemNumble(row.item_id); };
    driver.MakeRich(10);
    Save("Local");
    const int32_t before = held();
    for (int i = 0; i < 2; ++i) // it is bought, and comes into the city
    {
        ZCommonFunction::Ask(C2F_UseShopCommodity{.itemId = row.ID32(), .num = 1});
        driver.Step(1);
    }
    EXPECT_EQ(held(), before + row.numble);
    // The copy is older than the purchase, so its bag lacks the goods. They have to be added once
    // more after the start, but only once.
    Read("Local");
    for (int i = 0; i < 30 && !driver.HasEnded(); ++i) driver.Step(0.2f);
    driver.Restart();
    driver.EnterCity();
    driver.Step(1);
    EXPECT_EQ(held(), before + row.numble);
}

TEST_F(ArchiveTest, AnOlderCityFromHereGoesOnFromTheCloudsCopy)
{
    CityManage::Instance().mUserData.IsCloudsArchive = true;
    SetPassword("nine carp");
    const std::string account = std::to_string(CityManage::Instance().mUserData.uid);
    SetRice(5);
    Save("Local");
    SetRice(6);
    driver.Step(1);
    Save("Cloud");
    Read("Local");
    for (int i = 0; i < 30 && !driver.HasEnded(); ++i) driver.Step(0.2f);
    // A login by password could also take the cloud's copy, which is the newer one and has 6. The
    // 5 that he has just read must win, though he logs in from a guest's game.
    LogInById(account, "nine carp");
    driver.WaitFor("MainUIPanel");
    EXPECT_EQ(Rice(), 5) << "he has chosen it";
}

TEST_F(ArchiveTest, SparesOtherPlayersAndFailsWithoutLoss)
{
    SetRice(5);
    Save("Local");
    // The name of the folder is another player's id, and his records lie there now.
    DataBag other;
    // From now on slot 1 holds a bag with the uid 77. Save has to leave it there and Read has to
    // refuse it, so the game goes on and has its 6 even after a restart.
    other.GetLocalPath(Archives::Folder(1).filename().string());
    other.uid = 77;
    other.SaveFile();
    SetRice(6);
    EXPECT_TRUE(Archives::IsForeign(1));
    Save("Local");
    Read("Local");
    driver.Step(5);
    EXPECT_FALSE(driver.HasEnded());
    EXPECT_TRUE(Archives::IsForeign(1));
    driver.Restart();
    driver.EnterCity();
    EXPECT_EQ(Rice(), 6) << "saving went on";
}

TEST_F(ArchiveTest, ACopyWithAFileCutShortReplacesNothing)
{
    for (const char* name : {"DataBag", "MapData/City/BuildsFile.map"})
    {
        SetRice(5);
        Save("Local");
        const std::filesystem::path file = Archives::Folder(1) / name;
        // A single missing byte has to be noticed before anything is replaced. The next turn saves
        // anew first, so DataBag is whole again when the map's file is cut, and each file is tried
        // alone.
        std::filesystem::resize_file(file, std::filesystem::file_size(file) - 1);
        SetRice(6);
        Read("Local");
        driver.Step(5);
        ASSERT_FALSE(driver.HasEnded()) << name;
        EXPECT_EQ(Rice(), 6) << name;
    }
}

TEST_F(ArchiveTest, ASaveThatFailsIsNotListed)
{
    Files::Settle(Archives::SaveFolder());
    // The link leads nowhere, so copying the folder fails on the way. The slot must not offer a
    // reading then, and the half-made folder with .new behind its name has to be gone.
    std::filesystem::create_symlink("nowhere", Archives::SaveFolder() / "can't be copied");
    Save("Local");
    EXPECT_FALSE(WindowControls::IsShown("ArchivePanel/Local/S_ReadButton"));
    EXPECT_FALSE(std::filesystem::exists(Archives::Folder(1).string() + ".new"));
}

/// Else the city would be replaced under a game that goes on, and never saves again.
TEST_F(ArchiveTest, ADownloadThatNobodyWaitsForChangesNothing)
{
    struct SlowStore final : CloudStore
    {
        Routine Find(CloudObject object, int64_t& time) override { return store.Find(object, time); }
        Routine Upload(CloudObject object, std::filesystem::path file) override { return store.Upload(object, file); }
        // The arguments are taken by value, as a coroutine that waits for 130 s outlives the call,
        // and references to what was passed could be dead by then.
        Routine Download(CloudObject object, std::filesystem::path file, Tell tell) override
        {
            if (++downloads % 2 == 0) co_await Seconds(130); // each first one is for the question
            co_await store.Download(object, file, tell);
        }
        FolderStore store;
        int downloads = 0;
    };
    CosManager::Instance().store = std::make_unique<SlowStore>();
    CityManage::Instance().mUserData.IsCloudsArchive = true;
    SetRice(5);
    Save("Cloud");
    SetRice(6);

    Read("Cloud");
    EXPECT_TRUE(WindowControls::IsShown("ArchivePanel/F_HintImage"));
    // In 140 s the download that waits for 130 is through as well, long after the window stopped
    // waiting. The second time the window is closed in the meantime. In neither case may the
    // finished download touch the city or end the game.
    driver.Step(140);
    Read("Cloud"); // the window has given up
    SceneManager::Instance().CloseWindos("UIPanel/QPH/ArchivePanel");
    driver.Step(140);
    EXPECT_EQ(Rice(), 6);
    EXPECT_FALSE(Save_File::IsQuit());
}

TEST_F(ArchiveTest, ASilentStoreKeepsNobodyWaitingForEver)
{
    SetPassword("十一个汉字也可以做密码");
    const std::string account = std::to_string(CityManage::Instance().mUserData.uid);

    Settings::Set("platform.services=silent");
    LogInById(account, "十一个汉字也可以做密码");
    EXPECT_THAT(driver.TakeEvents(), testing::Contains(testing::HasSubstr("F2C_account_login_id")));
    // The server has let him in, so it is only the store that keeps silent. When patience is over
    // the window has to be usable again, and the account he typed has to be still there.
    driver.Step(CloudStore::patience + 1);
    driver.Press("AccountLoginPanel/F_BackBtn");
    driver.Press("LoadLoginPanel/F_LoginButton");
    EXPECT_EQ(WindowControls::Read("AccountLoginPanel/F_IDInputField"), account);
}

TEST_F(ArchiveTest, TakesAnAccountToAnotherDevice)
{
    const int64_t account = CityManage::Instance().mUserData.uid;
    CityManage::Instance().mUserData.IsCloudsArchive = true;
    SetRice(5);
    Save("Cloud");
    SetPassword("nine carp");

    Guest& other = driver.Other("王安");
    ZCommonFunction::Send(C2F_ApplyFriend{.uid = other.Player().id});
    driver.Step(1);
    ASSERT_EQ(other.Ask(C2F_ApplyFriendState{.state = 1, .uid = account}).error, 0);
    const int32_t wheat = 10001, stock = Holdings::Of(wheat);
    ASSERT_EQ(other.Ask(C2F_SendFriendsResources{.uid = account, .itemid = wheat}).error, 0);
    driver.Step(1);
    // This 6 disappears with the folder, which the login below removes, so the 5 can only come
    // from the cloud. stock was counted before the gift, which is younger than the copy and has to
    // be added to it.
    SetRice(6);
    LogInById(std::to_string(account), "nine carp", false);
    driver.WaitFor("MainUIPanel");
    EXPECT_EQ(CityManage::Instance().mUserData.uid, account);
    EXPECT_EQ(Rice(), 5);
    EXPECT_EQ(Holdings::Of(wheat), stock + Gifts::AmountOf(wheat)) << "has come since, and is told during the login";

    SetRice(7);
    LogInById(std::to_string(account), "nine carp");
    driver.WaitFor("MainUIPanel");
    EXPECT_EQ(CityManage::Instance().mUserData.uid, account);
    EXPECT_EQ(Rice(), 7) << "where the city has gone on it stays";

    const std::filesystem::path here = Archives::SaveFolder();
    driver.Kill();
    // The mark tells which server the folder belongs to. With a 1 in it the city there isn't this
    // account's, so it is put aside as .of1 and the cloud's 5 is taken instead of the 7.
    Files::Write(here / "mark", "1");
    LogInById(std::to_string(account), "nine carp");
    driver.WaitFor("MainUIPanel");
    EXPECT_EQ(Rice(), 5) << "the other city of his number was another server's";
    EXPECT_TRUE(std::filesystem::exists(here.string() + ".of1"));
}

TEST_F(ArchiveTest, TheMakersSeeTheCityOfAReport)
{
    const int64_t account = CityManage::Instance().mUserData.uid;
    SetPassword("nine carp");
    SetRice(5);
    driver.Give(10043, 500);
    Settings::Set("platform.offers=true");
    driver.Open("ArchivePanel");
    driver.Press("ArchivePanel/F_BugButton");
    driver.Press("SecondTimeConfirmPanel/F_ConCrButton");
    driver.Step(2);

    // The report was sent with 5. The folder here has gone on to 6 and is not removed for the
    // login, so the 5 at the end shows that the report's city was taken and not the one that lay
    // here.
    SetRice(6);
    Settings::Set("build.editor=true");
    LogInById(std::to_string(account), "nine carp", true, true);
    driver.WaitFor("MainUIPanel");
    EXPECT_EQ(CityManage::Instance().mUserData.uid, account);
    EXPECT_EQ(Rice(), 5);
}
