#include "save/HotManage.h"

#include "common/DialogManager.h"
#include "common/Requests.h"
#include "config/tables/ClientTables.h"
#include "framework/PlayerManager.h"
#include "framework/ZEngine.h"
#include "net/dispatch/MessageManage.h"
#include "net/dispatch/MessageRow.h"
#include "protocol/C2F_ConsumeCrystal.h"
#include "protocol/C2G_AddGold.h"
#include "protocol/C2G_MinusGold.h"
#include "protocol/F2C_ConsumeCrystal.h"
#include "protocol/G2C_AddGold.h"
#include "protocol/G2C_MinusGold.h"
#include "records/online/CityManage.h"
#include "records/saves/Settings.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"

#include <algorithm>
#include <limits>

namespace
{
constexpr int64_t crystals = -1; // a purse; the others have the id of their city, 0 for the player's own

template <class Reply>
void OnAnswer(HotManage& purse, const Reply& msg)
{
    purse.Answered(msg.rpcId, msg.error);
}

const MessageTable kPayments = {
    Row<G2C_MinusGold>("消耗金币", "", "", OnAnswer<G2C_MinusGold>).WhateverError(),
    Row<G2C_AddGold>("加入金币", "", "", OnAnswer<G2C_AddGold>).WhateverError(),
    Row<F2C_ConsumeCrystal>("消耗水晶", "", "", OnAnswer<F2C_ConsumeCrystal>).WhateverError(),
};

/// Beginners of one store play without a server.
bool PaysHere()
{
    const ZEngine* engine = ZEngine::FindInstance();
    return engine && engine->gamePlatform == GamePlatform::Taptap && CityManage::Instance().mUserData.lv < 11;
}

void ChangeHere(int32_t amount)
{
    int32_t& gold = CityManage::Instance().mUserData.gold;
    gold = static_cast<int32_t>(std::min<int64_t>(int64_t{gold} + amount, std::numeric_limits<int32_t>::max()));
    PlayerManager::Send("G2C_ChangeRoleData");
    DataRoleInfo& role = *RoleManager::Instance().mRoleInfo;
    role.gold = gold;
    BataManager::SaveNow(role);
}
} // namespace

bool HotManage::IsOpen()
{
    return PaysHere() ||
           (NetworkComponent::Instance().IsOnline && MessageManage::Instance().mServerEnum == ServerType::Gate);
}

void HotManage::ConsumeGold(int64_t barrid, int32_t neednum, int32_t state, Action action)
{
    if (neednum < 0) return;
    if (!CanPay(PaysHere() ? 0 : barrid, neednum))
    {
        DialogManager::ShowTips("142");
        return;
    }
    if (!PaysHere())
    {
        const C2G_MinusGold request{.gold = neednum, .state = state, .barrid = barrid};
        if (!Send(request, barrid, neednum, std::move(action))) DialogManager::ShowTips(closed);
        return;
    }

    ChangeHere(-neednum);
    if (action) action();
}

void HotManage::ConsumeCrystal(int32_t neednum, int32_t state, Action action)
{
    if (neednum < 0) return;
    if (!CanPay(crystals, neednum))
        DialogManager::ShowTips("1161");
    else if (!Send(C2F_ConsumeCrystal{.state = state, .num = neednum}, crystals, neednum, std::move(action)))
        DialogManager::ShowTips(closed);
}

bool HotManage::AddGold(int64_t barrid, int32_t num, int32_t state, Action action, Action refused)
{
    if (PaysHere())
    {
        ChangeHere(std::max(num, 0));
        if (action) action();
        return true;
    }

    const Action keep = [=, this]
    {
        if (num < 1) return;
        mGoldDue->incomes.push_back({barrid, num, state});
        BataManager::SaveNow(*mGoldDue);
    };
    const bool isSent = Send(C2G_AddGold{.gold = num, .state = state, .barrid = barrid}, barrid, 0, std::move(action),
                             refused ? refused : keep);
    if (!isSent && !refused) keep();
    return isSent;
}

void HotManage::OfferDues()
{
    // While nothing is saved they would be offered again at the next login.
    if (Save_File::IsQuit() || mGoldDue->incomes.empty()) return;
    const auto incomes = std::exchange(mGoldDue->incomes, {});
    BataManager::SaveNow(*mGoldDue);
    for (const GoldDue::Income& income : incomes) AddGold(income.barrid, income.num, income.state);
}

template <class Request>
bool HotManage::Send(const Request& request, int64_t purse, int32_t amount, Action action, Action refused)
{
    const auto session = NetworkComponent::Instance().mFirstSession;
    if (!session || session->IsDisposed()) return false;
    const int32_t rpcId = ZCommonFunction::Send(request);
    if (session->IsDisposed()) return false; // it ended over this
    payments.push_back({rpcId, purse, amount, std::move(action), std::move(refused), session});
    return true;
}

int64_t HotManage::CrystalLeft() { return Left(crystals); }

bool HotManage::IsPaying()
{
    ForgetLost();
    return !payments.empty();
}

void HotManage::ForgetLost()
{
    std::erase_if(payments,
                  [](const Payment& payment)
                  {
                      const auto session = payment.session.lock();
                      return !session || session->IsDisposed();
                  });
}

int64_t HotManage::Left(int64_t purse)
{
    ForgetLost();
    const CityManage& city = CityManage::Instance();
    int64_t left = purse == crystals ? city.mUserData.crystal : city.GetGold(purse);
    for (const Payment& payment : payments)
        if (payment.purse == purse) left -= payment.amount;
    return left;
}

void HotManage::Answered(int32_t rpcId, int32_t error)
{
    const auto found = std::ranges::find(payments, rpcId, &Payment::rpcId);
    if (found == payments.end()) return;
    const Action action = std::move(error == 0 ? found->action : found->refused);
    payments.erase(found);
    if (action) action();
}

int32_t HotManage::GetCurrServerId()
{
    ServerDataFile chosen;
    if (chosen.ReadFile()) return chosen.proid;
    const ZEngine* engine = ZEngine::FindInstance();
    const int32_t agency = engine ? engine->playerAgency : 0;
    const auto& servers = ServerDataAsset::Instance().ProList;
    const auto first = std::ranges::find_if(
        servers, [&](const ServerDataProperty& server)
        { return agency == 0 ? server.defaults == 1 : std::ranges::count(server.qqlist, agency) > 0; });
    return first == servers.end() ? 0 : first->ID32();
}
