/*
 * Sends envoys and settles their errands. Send writes an entry with its start and duration into
 * the waiting list of that errand and saves it. Later an Answer function gets the entry, lets the
 * Neighbour or a roll decide, changes the city and calls Tell, which also keeps the answer for
 * reading; the entry itself is left in its list. HasRoom, LastReturn and ComingGoodwill only read
 * those lists. The walking figures are for show, and no outcome depends on them.
 */
#include "city/neighbours/Envoys.h"

#include "city/people/PeopleManager.h"
#include "city/people/Routes.h"
#include "common/DialogManager.h"
#include "common/ServerTime.h"
#include "common/Texts.h"
#include "config/tables/ItemTables.h"
#include "config/tables/WorldTables.h"
#include "engine/Random.h"
#include "framework/PlayerManager.h"
#include "save/Holdings.h"
#include "save/HotManage.h"
#include "save/OwnedBuildings.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"
#include "ui/hover/HintText.h"

namespace Envoys
{
namespace
{
constexpr AnimatoinEnum envoy = AnimatoinEnum::WORKER12040;

void WalkOut()
{
    if (const auto palace = RoleManager::Instance().mHaveHouserInfo.mPalace())
        Routes::PeopleFindPathBuildMoveToPoint(palace->id, Routes::merchantPoints(1), envoy, Routes::MoveType::Once);
}

// A coroutine: it looks up the palace after the wait, so one that vanished meanwhile only means
// that nobody walks.
Routine WalkIn()
{
    co_await Seconds(static_cast<float>(Random::Range(2, 4)));
    if (const auto palace = RoleManager::Instance().mHaveHouserInfo.mPalace())
        Routes::PeopleFindPathMoveToBuild(Routes::merchantPoints(1), palace->id, envoy, Routes::MoveType::Once);
}

// timeId holds the item's id, in spite of its name. Gold is paid out through HotManage, other
// goods go straight into the stores.
void GiveBack(const DataGiveCityGift::Gift& gift)
{
    constexpr int32_t gold = 10035;
    if (gift.timeId == gold) return void(HotManage::Instance().AddGold(0, gift.numble, Purpose::Ordinary));
    RoleManager::Instance().SetRoleResData(gift.timeId, gift.numble);
}
} // namespace

bool HasRoom(Errand errand, int32_t cityId)
{
    // Counts the entries for this city alone, so ten on their way to one don't hinder another.
    // Each errand has its own list and so its own ten.
    const auto hasRoom = [cityId](const auto& waiting)
    { return std::ranges::count_if(waiting, [cityId](const auto& one) { return one.cityId == cityId; }) < 10; };
    RoleManager& roles = RoleManager::Instance();
    if (errand == Errand::Gift) return hasRoom(roles.mDataGiveCityGift->giveGifts);
    if (errand == Errand::Trade) return hasRoom(roles.mDataTrade->Trades);
    return hasRoom(errand == Errand::Alliance ? roles.mDataAlliance->Alliances : roles.mDataAid->Aids);
}

int64_t LastReturn(int32_t cityId)
{
    int64_t last = 0;
    // endTime is a duration, in spite of its name: started at 1000 with 450, he is back at 1450.
    // Errands of all four kinds count.
    const auto look = [&](const auto& waiting)
    {
        for (const auto& one : waiting)
            if (one.cityId == cityId) last = std::max(last, one.startTime + one.endTime);
    };
    RoleManager& roles = RoleManager::Instance();
    look(roles.mDataGiveCityGift->giveGifts);
    look(roles.mDataTrade->Trades);
    look(roles.mDataAlliance->Alliances);
    look(roles.mDataAid->Aids);
    return last;
}

int32_t ComingGoodwill(const Neighbour& city)
{
    int32_t goodwill = 0;
    // Goods the city doesn't need are left out, since AnswerGift mostly refuses them. Two wanted
    // gifts of 500 bring 5 + 5 = 10; the relation's cap of 100 isn't applied here.
    for (const DataGiveCityGift::Gift& gift : RoleManager::Instance().mDataGiveCityGift->giveGifts)
        if (gift.cityId == city.data.cityId && std::ranges::count(city.row.need_goods, gift.timeId) > 0)
            goodwill += Neighbour::GoodwillFor(gift.numble);
    return goodwill;
}

bool HasGift(int32_t itemId)
{
    const auto held = Holdings::Free(itemId);
    // Exactly 500 is enough; with fewer, the tip shows both what he has and what it takes.
    if (held >= giftSize) return true;
    const std::string name = ZCommonFunction::TranslationString(itemAsset::Instance().GetProperty(itemId).name);
    DialogManager::ShowTips(
        HintText::Shortage(ZCommonFunction::TranslationString("{0}不足：{1}/{2}。", {name, held, giftSize}), itemId));
    return false;
}

void Send(Errand errand, int32_t cityId, int32_t itemId)
{
    RoleManager& roles = RoleManager::Instance();
    // The entry keeps the server's time and how long the errand takes, picked at random below:
    // trade 420 or more, alliance and aid no more than 60, in keeping with the tip that promises
    // an answer within a minute.
    const int64_t now = ZCommonFunction::GetNetworkTime();
    switch (errand)
    {
    case Errand::Gift:
        roles.mDataGiveCityGift->giveGifts.push_back({cityId, itemId, giftSize, now, Random::Range(400, 601)});
        roles.mDataGiveCityGift.AddSaves();
        break;
    case Errand::Trade:
        roles.mDataTrade->Trades.push_back({cityId, now, Random::Range(420, 601)});
        roles.mDataTrade.AddSaves();
        break;
    case Errand::Alliance:
        roles.mDataAlliance->Alliances.push_back({cityId, now, Random::Range(30, 60)});
        roles.mDataAlliance.AddSaves();
        break;
    case Errand::Aid:
        roles.mDataAid->Aids.push_back({cityId, now, Random::Range(30, 60)});
        roles.mDataAid.AddSaves();
        break;
    }
    DialogManager::ShowTips(errand == Errand::Trade  ? "161"
                            : errand == Errand::Gift ? "143"
                                                     : "使者已经出发，一分钟内有回音。");
    WalkOut();
}

void AnswerGift(const DataGiveCityGift::Gift& gift)
{
    const auto city = Neighbour::Find(gift.cityId);
    // Without the city nobody can accept, so the goods go back and no envoy walks in.
    if (!city) return GiveBack(gift);
    ComeBack();
    // The roll is made only for goods the city doesn't need, and above 93 it takes them all the
    // same. Goods it needs always get through.
    if (std::ranges::count(city->row.need_goods, gift.timeId) == 0 && Random::Range(0, 100) <= 93)
    {
        GiveBack(gift);
        return Tell("264", *city);
    }
    // 500 goods add 5 to the relation, and the city is saved on the way.
    city->AddResRelationValue(gift.numble);
    Tell("263", *city);
    PlayerManager::Send("GiveGiftToCityTask", {gift.cityId, gift.timeId, gift.numble});
}

void AnswerTrade(const DataTrade::Trade& request)
{
    const auto city = Neighbour::Find(request.cityId);
    if (!city) return;
    ComeBack();
    // Asked just once, as the answer may rest on a roll. A refusal changes nothing in the city, so
    // there is nothing to save.
    if (!city->IsMeetTrade()) return Tell("266", *city);
    city->data.isTrade = 1;
    city->AddSaves();
    PlayerManager::Send("TradePartnerTask", {request.cityId});
    PlayerManager::Send("TradePartnerCountTask");
    PlayerManager::Send("OtherCityRelation", {request.cityId});
    Tell("265", *city);
}

void AnswerAlliance(const DataAlliance::Alliance& request)
{
    const auto city = Neighbour::Find(request.cityId);
    if (!city) return;
    ComeBack();
    if (!city->IsMeetAlliance()) return Tell("268", *city);
    // An alliance brings trade with it, so he needn't send for that separately.
    city->data.relation = Neighbour::Ally;
    city->data.isTrade = 1;
    city->AddSaves();
    PlayerManager::Send("AndCityAlignTask", {request.cityId});
    PlayerManager::Send("TradePartnerTask", {request.cityId});
    PlayerManager::Send("OtherCityRelation", {request.cityId});
    Tell("267", *city);
    Debuge::Log("已经是盟友");
}

void Tell(const char* key, const Neighbour& city)
{
    constexpr size_t kept = 50;
    DialogManager::TellLater(key, {city.Name()});
    std::vector<EnvoyAnswers::Answer>& answers = Answers()->answers;
    // Ids count down from -1: after -7 comes -8. They follow the newest entry, so dropping the
    // oldest doesn't make one repeat among those kept.
    answers.push_back(
        {answers.empty() ? -1 : answers.back().id - 1, ZCommonFunction::GetNetworkTime(), city.data.cityId, key});
    // Each call adds one, so taking one off the front is enough to stay at 50.
    if (answers.size() > kept) answers.erase(answers.begin());
    Answers().AddSaves();
}

Record<EnvoyAnswers>& Answers()
{
    // Made on first use and shared by all callers, so an answer added by Tell is seen through
    // every reference.
    static Record<EnvoyAnswers> answers;
    return answers;
}

void ComeBack()
{
    if (PeopleManager* people = PeopleManager::FindInstance()) Routines::Start(people, WalkIn(), "the envoy");
}
} // namespace Envoys
