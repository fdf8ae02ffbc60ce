#include "common/Requests.h"
#include "protocol/C2F_CreateRole.h"
#include "records/saves/Player.h"
#include "save/archives/Archives.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"
#include "save/Unanswered.h"
#include "server/rules/accounts/Dealings.h"
#include "tests/login/LoginFixture.h"

/// Two servers that both know him as their first lord.
class VisitTest : public LoginFixture
{
protected:
    /// He comes from wherever he was, and has settled with the server.
    void PlayOn(LocalServer& next)
    {
        connection.ForgetServer();
        CityManage::Instance().RemoveAll();
        host = &next;
        Connect();
        EXPECT_EQ(user.uid, 10001);
        if (user.userName.empty())
        {
            ZCommonFunction::Send(C2F_CreateRole{.userName = "王安", .nationId = 2});
            Until("F2C_CreateRole");
            Claim(1000);
            return PlayOn(next);
        }
        Unanswered::Instance().OnCity();
        Until("F2C_ReadData");
    }
    /// As if the city had given so much for soldiers and gifts.
    void Claim(int64_t num)
    {
        host->realm.Do([&] { Server::CountGiven(*host->realm.Find(user.uid), rice, num); });
    }
    int32_t Rice() { return bag.GetItemNumble(rice); }

    static constexpr int32_t rice = 10009;
    BagRecord& bag = RoleManager::Instance().mDataBag;
    LocalServer other{NetworkHelper::ToIPEndPoint("127.0.0.1:0")};
};

TEST_F(VisitTest, WhatHappensToACityOnAnotherServerStaysThere)
{
    PlayOn(server);
    bag.SetItemNumble(rice, 100);
    Archives::Store(1);

    PlayOn(other);
    EXPECT_EQ(Rice(), 100) << "he brings a copy";
    Claim(1000);
    PlayOn(other);
    EXPECT_EQ(Rice(), 0);
    bag.SetItemNumble(rice, 1007); // he owes the rest
    Archives::Store(1);

    for (int i = 0; i < 2; ++i)
    {
        PlayOn(server);
        EXPECT_EQ(Rice(), 100);
        EXPECT_EQ(Archives::ListIn(Archives::Folder(1)).account, RoleManager::Instance().mArchiveDataList->account);
        PlayOn(other);
        EXPECT_EQ(Rice(), 107);
    }
}
