/*
 * Turns a lord's exploit and reputation into talents, medals and titles, and keeps count of his
 * alms. One `Honours` record for each player stores what he has learned, claimed, bought and
 * chosen; rank, points and the titles open to him are reckoned from his profile each time, so they
 * follow it by themselves. Requests change the record, while a login, a change of the profile or a
 * new choice sends the lists to his client. Battles feed the exploit through `EarnMerit`, and
 * `BadgesOf` and `TalentPercent` hand the results to other rules.
 */
#include "server/rules/city/Honours.h"
#include "items/ItemRanges.h"

#include "battle/entry/Opponents.h"
#include "config/tables/HeroTables.h"
#include "config/tables/ItemTables.h"
#include "protocol/C2F_AddTalentPoint.h"
#include "protocol/C2F_GetTalentInfo.h"
#include "protocol/C2F_GetTalentMedal.h"
#include "protocol/C2F_GetTalentMedalInfo.h"
#include "protocol/C2F_GiveInCharity.h"
#include "protocol/C2F_SettingSLGTitle.h"
#include "protocol/C2F_StudyForgetTalent.h"
#include "protocol/W2C_InformSLGTitleList.h"
#include "protocol/W2C_InformTalentList.h"
#include "server/Rules.h"
#include "server/rules/activities/FiefTasks.h"
#include "server/rules/battle/Referee.h"
#include "server/rules/city/Territory.h"
#include "server/rules/items/Inventory.h"
#include "server/rules/social/Mail.h"
#include "server/rules/world/Map.h"

// What merit and reputation bring the lord: talents, medals and titles. And his charity.

namespace Server
{
namespace
{
struct Honours
{
    // Each id stands in its list at most once, since learning and claiming both refuse one that is
    // already there.
    std::vector<int32_t> talents, medals;
    // Only grows: forgetting a talent frees its point, but brings no coupons back.
    int32_t boughtPoints = 0;
    // Raw choices, 0 for none. `title` may outlast the reputation that it needs, so read them
    // through `TitleOf` and `VipTitleOf`.
    int32_t title = 0, vipTitle = 0;
    bool showsVipTitle = false;
    int32_t almsToday = 0;
    bool hasGivenAbroad = false; // today

    MEMBERS(talents, medals, boughtPoints, title, vipTitle, showsVipTitle, almsToday, hasGivenAbroad)
};

int32_t RankOf(Player& player) { return Military_Rank_DataAsset::Instance().GetLv(player.profile->exploit); }
// All the points that he has ever had. Those spent on talents are still in it, so callers compare
// it with the number of talents.
int32_t PointsOf(Player& player)
{
    return Military_Rank_DataAsset::Instance().GetCount(player.profile->exploit) + player.Get<Honours>().boughtPoints;
}

/// A title takes ten times its worth in reputation.
std::vector<int32_t> TitlesFor(int32_t reputation)
{
    std::vector<int32_t> titles;
    // A title with a worth of 30 opens at exactly 300 reputation.
    for (const TitleDataProperty& row : TitleDataAsset::Instance().ProList)
        if (10 * row.worth <= reputation) titles.push_back(row.ID32());
    return titles;
}

/// The chosen one, while his reputation is enough for it.
int32_t TitleOf(const Player& player)
{
    const int32_t chosen = player.Get<Honours>().title;
    // The stored choice isn't cleared when reputation falls, so the title comes back by itself
    // once there is enough again.
    return std::ranges::count(TitlesFor(player.profile->reputation), chosen) > 0 ? chosen : 0;
}
/// Without a choice the first, which his window shows as chosen.
int32_t VipTitleOf(const Player& player)
{
    // At VIP 3 without a choice this is max(0, min(3, 1)) = 1, and at VIP 0 it stays 0.
    return std::max(player.Get<Honours>().vipTitle, std::min(player.profile->vip, 1));
}

// The event itself isn't read, so other methods pass `{}` to send the list again. The same goes
// for `TellTitles`.
void TellTalents(Player& player, const LoggedIn&)
{
    player.Tell(W2C_InformTalentList{.exploits = player.profile->exploit, .dataList = player.Get<Honours>().talents});
}

void TellTitles(Player& player, const LoggedIn&)
{
    player.Tell(W2C_InformSLGTitleList{.ownTitleId = TitleOf(player),
                                       .vipTitleId = VipTitleOf(player),
                                       .isVip = player.Get<Honours>().showsVipTitle,
                                       .dataList = TitlesFor(player.profile->reputation)});
}

void FollowStanding(Player& player, const Changed<Profile>& change)
{
    const Profile &before = change.before, &now = *player.profile;
    if (before.exploit != now.exploit) TellTalents(player, {});
    // Compares the lists and not just the figures. If titles open at 100 and 200, going from 120
    // to 150 sends nothing, but going from 190 to 200 does.
    if (before.reputation != now.reputation && TitlesFor(before.reputation) != TitlesFor(now.reputation))
        TellTitles(player, {});
}

/// In a war with another lord: for each hero and troop that has fallen to his army.
void EarnMerit(Realm& realm, const BattleEnded& end)
{
    constexpr int32_t meritForOne = 50;
    const std::vector<Army>& armies = end.battle.armies;
    // The battle's type is the same for all armies, so one that leaves no wounds ends the loop
    // before its first step.
    for (size_t index = 0; index < armies.size() && LeavesWounds(end.battle.type); ++index)
    {
        // Only an army with a hero in another camp makes it a war between lords. Without one,
        // kills bring no merit.
        const auto opposes = [&](const Army& other) { return other.hero != 0 && other.camp != armies[index].camp; };
        // Tallies are read by the army's index, so both lists must keep the same order. Three
        // kills bring 150.
        if (Player* lord = realm.Find(armies[index].lord); lord && std::ranges::any_of(armies, opposes))
            Grant(*lord, kExploit, meritForOne * end.tallies[index].kills);
    }
}

void ShowPoints(Player& player, const C2F_GetTalentInfo&, F2C_GetTalentInfo& reply)
{
    reply.maxPoint = PointsOf(player);
    // Kept at 0 or above, should the exploit ever give fewer points than he has talents.
    reply.currPoint = std::max(0, reply.maxPoint - static_cast<int32_t>(player.Get<Honours>().talents.size()));
}

void BuyPoint(Player& player, const C2F_AddTalentPoint&, F2C_AddTalentPoint&)
{
    // Each talent takes one point, so points beyond the number of rows would have no use. Buying
    // ends when the two are equal.
    Require(PointsOf(player) < std::ssize(Talent_DataAsset::Instance().ProList), "天赋点已够学会所有天赋");
    Charge(player, kCoupon, 2000);
    ++player.Get<Honours>().boughtPoints;
}

void LearnOrForget(Player& player, const C2F_StudyForgetTalent& request, F2C_StudyForgetTalent& reply)
{
    auto& talents = player.Get<Honours>().talents;
    // In this state `proId` names a fief task and not a talent, so it has to leave before the
    // talent's row is looked up.
    if (request.state == 2) return CompleteFiefTask(player, request.proId);
    Require(request.state == 0 || request.state == 1);
    const Talent_DataProperty& talent = RowOf<Talent_DataAsset>(request.proId);
    // Takes null for "not known", so a talent with no neighbour needs no case of its own.
    const auto knows = [&](const Talent_DataProperty* one) { return one && std::ranges::count(talents, one->ID32()); };
    if (request.state == 1)
    {
        // Talents hang together in chains that grow at the end and shrink from the end. Of three
        // known in a row the third has to go before the second, so no gap can arise.
        const auto* next = Talent_DataAsset::Instance().Beside(talent, 1);
        if (knows(next)) Refuse(Filled("要先遗忘{0}。", {Translated(next->name)}));
        Require(std::erase(talents, request.proId) > 0, "还未学会此天赋");
        ChargeAnyOfKind(player, ItemKind::Forgetting);
    }
    else
    {
        const auto* before = Talent_DataAsset::Instance().Beside(talent);
        Require(!knows(&talent), "已经学会此天赋");
        Require(RankOf(player) >= talent.official, "功勋等级不足");
        if (before && !knows(before)) Refuse(Filled("要先学会{0}。", {Translated(before->name)}));
        // Strictly fewer, as this one takes a point too: with 5 points the fifth talent passes and
        // the sixth doesn't.
        Require(std::ssize(talents) < PointsOf(player), "剩余天赋值不足");
        talents.push_back(request.proId);
    }
    TellTalents(player, {});
    Raise(player, Learned{});
    reply.state = request.state;
}

void ShowMedals(Player& player, const C2F_GetTalentMedalInfo&, F2C_GetTalentMedalInfo& reply)
{
    reply.proIds = player.Get<Honours>().medals;
}

void ClaimMedal(Player& player, const C2F_GetTalentMedal& request, F2C_GetTalentMedal&)
{
    auto& medals = player.Get<Honours>().medals;
    // The id comes from the client and is granted as an item below, so without the range he could
    // ask for any other item.
    Require(ItemRanges::medals.Has(request.proId));
    Require(!std::ranges::count(medals, request.proId), "已领取");
    // For a medal the item's level is the military rank that it takes.
    Require(RankOf(player) >= RowOf<DB_ITEMDBAsset>(request.proId).item_lv, "功勋等级不足");
    medals.push_back(request.proId);
    Grant(player, request.proId, 1);
}

void ChooseTitles(Player& player, const C2F_SettingSLGTitle& request, F2C_SettingSLGTitle&)
{
    Require(request.ownProId == 0 || std::ranges::count(TitlesFor(player.profile->reputation), request.ownProId));
    // He may choose any VIP title up to his level. 0 passes as well, and `VipTitleOf` then shows
    // the first.
    Require(request.vipProId >= 0 && request.vipProId <= player.profile->vip);
    Honours& own = player.Get<Honours>();
    own.title = request.ownProId;
    own.vipTitle = request.vipProId;
    own.showsVipTitle = request.isVip;
    TellTitles(player, {});
    // The badges stand beside his name on the map, so his home has to be drawn anew.
    Redraw(player.realm, HomeOf(player));
}

/// Ten times a day in his own city, and once in another lord's.
void GiveAlms(Player& player, const C2F_GiveInCharity& request, F2C_GiveInCharity&)
{
    Honours& honours = player.Get<Honours>();
    Player& lord = request.uid == 0 ? player : Need(player.realm.Find(request.uid));
    // At home the count rises first: the tenth time gives 10 and passes, the eleventh doesn't.
    // Abroad `exchange` sets the flag and gives its old value, so only the first time passes.
    const bool mayGive = &lord == &player ? ++honours.almsToday <= 10 : !std::exchange(honours.hasGivenAbroad, true);
    Require(mayGive, "今天的次数已用完。");
    // The support goes to the lord of the city, though the giver pays.
    Require(++lord.profile->humanHeart <= 100, "民心已满。");
    Charge(player, kGold, 10'000);
    if (&lord != &player) Inform(lord, "施舍", Filled("{0}在你的城里施舍，民心提升了。", {player.profile->userName}));
}

void ForgetAlms(Player& player, const NewDay&)
{
    player.Get<Honours>().almsToday = 0;
    player.Get<Honours>().hasGivenAbroad = false;
}

const Rules kRules = {TellTalents,   TellTitles, FollowStanding, EarnMerit,    ShowPoints, BuyPoint,
                      LearnOrForget, ShowMedals, ClaimMedal,     ChooseTitles, GiveAlms,   ForgetAlms};
} // namespace

Badges BadgesOf(const Player& lord)
{
    return {.vip = lord.Get<Honours>().showsVipTitle ? VipTitleOf(lord) : 0, .title = TitleOf(lord)};
}

float TalentPercent(Player& player, EAttr attribute)
{
    using enum Attributes::EAttr;
    // The order counts: a row of type 2 reads `pages[1]` and raises Command.
    constexpr std::array pages{Strength, Command, Intelligence, Corporeity}; // what each page of them raises
    float percent = 0;
    // An id whose row isn't in the table, or whose type has no page, adds nothing instead of
    // refusing.
    for (const int32_t id : player.Get<Honours>().talents)
        if (const auto* row = Talent_DataAsset::Instance().Find(id);
            row && row->type >= 1 && row->type <= std::ssize(pages) && pages[row->type - 1] == attribute)
            percent += static_cast<float>(row->val);
    return percent;
}
} // namespace Server
