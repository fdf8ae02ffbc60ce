/*
 * Settles gold and crystals with the server and remembers what it refused. A payment is checked
 * against what is left, then goes to Unanswered together with a deed. An empty deed is replaced by
 * Income or CrystalDebt, whose Refused puts the amount into mGoldDue. OfferDues and PayDebts take
 * entries out of that record before they ask again, so that no amount counts twice. Count enters
 * in the archive what the server has agreed to. Where PaysHere holds, gold changes on the spot
 * instead.
 */
#include "save/HotManage.h"

#include "common/DialogManager.h"
#include "config/tables/ClientTables.h"
#include "framework/PlayerManager.h"
#include "framework/ZEngine.h"
#include "net/dispatch/MessageManage.h"
#include "net/NetworkComponent.h"
#include "protocol/C2F_ConsumeCrystal.h"
#include "protocol/C2G_AddGold.h"
#include "protocol/C2G_MinusGold.h"
#include "records/Amounts.h"
#include "records/online/CityManage.h"
#include "records/saves/Settings.h"
#include "save/Holdings.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"
#include "save/Unanswered.h"

#include <algorithm>
#include <limits>

namespace
{
/// Beginners of one store play without a server.
bool PaysHere()
{
    const ZEngine* engine = ZEngine::FindInstance();
    // Level 10 still pays here, level 11 no longer does. Without an engine the answer is no.
    return engine && engine->gamePlatform == GamePlatform::Taptap && CityManage::Instance().mUserData.lv < 11;
}

void ChangeHere(int32_t amount)
{
    int32_t& gold = CityManage::Instance().mUserData.gold;
    // The sum is made in 64 bits and stops at the largest int32_t. There is no lower bound here,
    // so whoever takes gold must have checked the balance first, as ConsumeGold does.
    gold = static_cast<int32_t>(std::min<int64_t>(int64_t{gold} + amount, std::numeric_limits<int32_t>::max()));
    PlayerManager::Send("G2C_ChangeRoleData");
    DataRoleInfo& role = *RoleManager::Instance().mRoleInfo;
    role.gold = gold;
    BataManager::SaveNow(role);
}

bool HasLine()
{
    const auto session = NetworkComponent::Instance().mFirstSession;
    return session && session->IsConnected();
}

// Returns false so that a caller can show the tip and give up in one statement.
bool Refuse(const char* tip)
{
    DialogManager::ShowTips(tip);
    return false;
}

// Without a connection nothing reaches Unanswered, so neither the deed nor its Refused will run;
// the caller has to act on the false.
template <class Request>
bool Ask(Request request, const Deed& then)
{
    return HasLine() && Unanswered::Instance().Ask(std::make_shared<Request>(std::move(request)), then);
}
template <class Request>
bool Pay(Request request, const Deed& then)
{
    return Ask(std::move(request), then) || Refuse(HotManage::closed);
}

/// Earned gold is offered again until the server takes it, and what is owed until it has been paid.
struct Income : GoldDue::Income
{
    static bool MayRepeat() { return true; }
    // Nothing is left to do on success, as what was paid for stands already.
    void operator()() const {}
    void Refused() const { HotManage::Instance().KeepDue(*this); }
};
// Keeps an amount and no purpose, so several debts can be added up and paid as one.
struct CrystalDebt
{
    int32_t crystals = 0;

    MEMBERS(crystals)
    static bool MayRepeat() { return true; }
    void operator()() const {}
    void Refused() const { HotManage::Instance().OweCrystals(crystals); }
};
} // namespace

bool HotManage::IsOpen()
{
    return PaysHere() ||
           (NetworkComponent::Instance().IsOnline && MessageManage::Instance().mServerEnum == ServerType::Gate);
}

bool HotManage::ConsumeGold(int64_t barrid, int32_t neednum, Purpose::Gold state, const Deed& then, Amount goods)
{
    // A negative price would add gold.
    if (neednum < 0) return false;
    if (Unanswered::Instance().Awaits(then)) return Refuse("1901");
    // ChangeHere touches the player's own gold alone, so where PaysHere holds that purse is
    // checked, whatever barracks city was named.
    if (GoldLeft(PaysHere() ? 0 : barrid) < neednum) return Refuse(LackOfGold(barrid));
    if (PaysHere())
    {
        ChangeHere(-neednum);
        then.Do(true);
        return true;
    }
    const C2G_MinusGold payment{
        .gold = neednum, .state = state, .barrid = barrid, .itemId = goods.itemId, .num = goods.num};
    // The sign makes it a debt: a refused payment of 300 is kept as -300.
    return Pay(payment, then.Name().empty() ? Income{{barrid, -neednum, state}} : then);
}

bool HotManage::ConsumeCrystal(int32_t neednum, Purpose::Crystals state, const Deed& then)
{
    if (neednum < 0) return false;
    if (Unanswered::Instance().Awaits(then)) return Refuse("1901");
    // CrystalLeft has already taken off debts and open payments, so two quick purchases can't
    // spend the same crystals.
    if (CrystalLeft() < neednum) return Refuse("1161");
    return Pay(C2F_ConsumeCrystal{.state = state, .num = neednum}, then.Name().empty() ? CrystalDebt{neednum} : then);
}

bool HotManage::AddGold(int64_t barrid, int32_t num, Purpose::Gold state, const Deed& then, Amount goods)
{
    if (PaysHere())
    {
        ChangeHere(std::max(num, 0));
        then.Do(true);
        return true;
    }
    const Income income{{barrid, num, state}};
    const C2G_AddGold claim{.gold = num, .state = state, .barrid = barrid, .itemId = goods.itemId, .num = goods.num};
    const bool isSent = Ask(claim, then.Name().empty() ? income : then);
    // A claim that was never sent gets no refusal either, so it is kept here. With a deed of its
    // own the caller learns it from the false.
    if (!isSent && then.Name().empty()) income.Refused();
    return isSent;
}

void HotManage::Collect(int64_t barrid, int32_t num)
{
    // If the city yields 500 and 200 of that were paid before, 300 are claimed; if all of it was,
    // nothing is sent.
    const int32_t unpaid = RoleManager::Instance().mArchiveDataList.PayOwed(GoldItem, num);
    if (unpaid > 0) AddGold(barrid, unpaid, Purpose::Ordinary);
}

void HotManage::AddReward(int32_t level, int32_t num)
{
    if (PaysHere()) return ChangeHere(num);
    const C2G_AddGold claim{.gold = num, .state = Purpose::Ordinary, .level = level};
    // Goes to Unanswered directly and not through Ask above, so a missing connection doesn't stop
    // it here.
    Unanswered::Instance().Ask(std::make_shared<C2G_AddGold>(claim), Income{{0, num, Purpose::Ordinary}}, true);
}

void HotManage::KeepDue(const GoldDue::Income& income)
{
    if (income.num == 0) return;
    // The archive counts the amount while it is in the list. Whoever takes the entry out must give
    // the opposite amount, as PayDebts and OfferDues do.
    RoleManager::Instance().mArchiveDataList.Give(GoldItem, income.num);
    mGoldDue->incomes.push_back(income);
    mGoldDue.SaveSoon();
}

void HotManage::OweCrystals(int32_t num)
{
    mGoldDue->crystals += num;
    mGoldDue.SaveSoon();
}

void HotManage::PayDebts()
{
    // A debt leaves the list before it is asked for, so without a connection it would be lost.
    if (Save_File::IsQuit() || !HasLine()) return;
    auto& dues = mGoldDue->incomes;
    const auto payable = [&]
    {
        // GoldLeft has already taken off the debts of that purse, so 0 or more means that it can
        // pay them all. Debts of 300 and 100 are payable from 500; from 350 neither is, as -50 is
        // left.
        return std::ranges::find_if(dues, [this](const GoldDue::Income& due)
                                    { return due.num < 0 && GoldLeft(due.barrid) >= 0; });
    };
    // Searched anew each time, because erase makes the iterator invalid and the payment just sent
    // now counts in GoldLeft in place of the debt.
    for (auto due = payable(); due != dues.end(); due = payable())
    {
        const Income debt{*due};
        dues.erase(due);
        RoleManager::Instance().mArchiveDataList.Give(GoldItem, -debt.num); // until the server has agreed
        mGoldDue.SaveSoon();
        Ask(C2G_MinusGold{.gold = -debt.num, .state = debt.state, .barrid = debt.barrid}, debt);
    }
    if (mGoldDue->crystals < 1 || CrystalLeft() < 0) return;
    // Set to 0 before asking, as a refusal adds the amount again through OweCrystals.
    const CrystalDebt debt{std::exchange(mGoldDue->crystals, 0)};
    mGoldDue.SaveSoon();
    Ask(C2F_ConsumeCrystal{.state = Purpose::Building, .num = debt.crystals}, debt);
}

void HotManage::OfferDues()
{
    PayDebts();
    // While nothing is saved they would be offered again at the next login.
    if (Save_File::IsQuit() || mGoldDue->incomes.empty()) return;
    // The list is emptied first, because KeepDue and a failing AddGold append to it during the
    // loop.
    const auto incomes = std::exchange(mGoldDue->incomes, {});
    mGoldDue.SaveSoon();
    for (const GoldDue::Income& income : incomes)
    {
        // Takes back what KeepDue had counted. KeepDue counts it again below, or Count does when
        // the server agrees.
        RoleManager::Instance().mArchiveDataList.Give(GoldItem, -income.num);
        if (income.num < 0)
            KeepDue(income);
        else
            AddGold(income.barrid, income.num, income.state);
    }
}

void HotManage::Count(const UnansweredRequests::Request& asked, const SharedMessage& reply)
{
    // For goods that he trades, these have changed sides, and the gold is what he has for them.
    const auto give = [](const auto& request, int32_t gold, int32_t sign)
    {
        const auto [item, num] = request.num > 0 ? Amount{request.itemId, request.num} : Amount{GoldItem, gold};
        RoleManager::Instance().mArchiveDataList.Give(item, int64_t{sign} * num);
    };
    if (const auto income = reply.As<G2C_AddGold>())
    {
        const auto request = Unanswered::Read<C2G_AddGold>(asked);
        // Of a claim of 500 with 120 unearned, 380 are counted.
        give(request, request.gold - income->unearned, 1);
    }
    if (reply.As<G2C_MinusGold>())
    {
        const auto request = Unanswered::Read<C2G_MinusGold>(asked);
        give(request, request.gold, -1);
    }
}

int64_t HotManage::Due()
{
    int64_t sum = 0;
    // Debts are negative here: 500 to claim and 800 owed give -300.
    for (const GoldDue::Income& due : mGoldDue->incomes) sum += due.num;
    return sum;
}

int64_t HotManage::CrystalLeft()
{
    int64_t left = int64_t{CityManage::Instance().mUserData.crystal} - mGoldDue->crystals;
    Unanswered::Instance().Each<C2F_ConsumeCrystal>([&](const auto& payment) { left -= payment.num; });
    return left;
}

int64_t HotManage::GoldLeft(int64_t barrid)
{
    // Drills, studies, upgrades and gifts are charged to the player's own purse, id 0. With 1000
    // there, 200 promised, a payment of 300 on its way and a debt of 100, 400 are left. Gold that
    // the server hasn't taken yet adds nothing.
    int64_t left = CityManage::Instance().GetGold(barrid) - (barrid == 0 ? Holdings::Promised(GoldItem) : 0);
    Unanswered::Instance().Each<C2G_MinusGold>([&](const auto& payment)
                                               { left -= payment.barrid == barrid ? payment.gold : 0; });
    for (const GoldDue::Income& due : mGoldDue->incomes)
        if (due.barrid == barrid && due.num < 0) left += due.num;
    return left;
}

const char* HotManage::LackOfGold(int64_t barrid)
{
    const auto isOwed = [barrid](const GoldDue::Income& due) { return due.barrid == barrid && due.num < 0; };
    return std::ranges::any_of(mGoldDue->incomes, isOwed) ? "金币不足，还有欠账要先付清。" : "142";
}

int32_t HotManage::GetCurrServerId()
{
    ServerDataFile chosen;
    if (chosen.ReadFile()) return chosen.proid;
    const ZEngine* engine = ZEngine::FindInstance();
    const int32_t agency = engine ? engine->playerAgency : 0;
    const auto& servers = ServerDataAsset::Instance().ProList;
    // An agency that no server lists gives 0; the default server is taken for agency 0 alone,
    // which also stands for a missing engine.
    const auto first = std::ranges::find_if(
        servers, [&](const ServerDataProperty& server)
        { return agency == 0 ? server.defaults == 1 : std::ranges::count(server.qqlist, agency) > 0; });
    return first == servers.end() ? 0 : first->ID32();
}
