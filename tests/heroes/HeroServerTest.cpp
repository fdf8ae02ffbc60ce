/*
 * Puts requests about heroes, beasts and cards straight to the server's rules, without a client's
 * windows. The fixture's constructor gives the player gold and a hired hero, whose id the tests
 * use. A test prepares the player's records directly, sends a request and looks at its error, then
 * reads a copy of the records to see what has changed. Restarts and skipped seconds show what is
 * kept and what runs out. Many checks try the refused request first and the allowed one after it,
 * so a refusal must leave the records usable.
 */
#include "config/tables/ItemTables.h"
#include "engine/Random.h"
#include "protocol/C2F_AllocationSoldiert.h"
#include "protocol/C2F_AwardTreasures.h"
#include "protocol/C2F_BeginWarBeastChallenge.h"
#include "protocol/C2F_CreateUnion.h"
#include "protocol/C2F_DillWarBeast.h"
#include "protocol/C2F_DischargeHeroSoldiert.h"
#include "protocol/C2F_DismissalHero.h"
#include "protocol/C2F_ExchangeTreasures.h"
#include "protocol/C2F_ExploreTreasuerInfo.h"
#include "protocol/C2F_FeifPutInEquip.h"
#include "protocol/C2F_FeifPutInSoldierEquip.h"
#include "protocol/C2F_HayDeliveryAddGold.h"
#include "protocol/C2F_HeroAddAttCount.h"
#include "protocol/C2F_HeroAddWarBeast.h"
#include "protocol/C2F_HeroStudySkill.h"
#include "protocol/C2F_HeroWashAttCount.h"
#include "protocol/C2F_JingJiGloryDoor.h"
#include "protocol/C2F_RecruitHero.h"
#include "protocol/C2F_RepairFuWeng.h"
#include "protocol/C2F_ResetWarBeastChallenge.h"
#include "protocol/C2F_RoleAddExpball.h"
#include "protocol/C2F_SendBuyUserCard.h"
#include "protocol/C2F_SendCellUserCard.h"
#include "protocol/C2F_SendUserCards.h"
#include "protocol/C2F_ShelterReelHero.h"
#include "protocol/C2F_SLGRepairEquip.h"
#include "protocol/C2F_SpeedUpImmediatelyFinish.h"
#include "protocol/C2F_TavernData.h"
#include "protocol/C2F_TroopDeploymentOrderHero.h"
#include "protocol/C2F_UnionAddEio.h"
#include "protocol/C2F_UpLevelBuildins.h"
#include "protocol/C2F_UplvUserCard.h"
#include "protocol/C2F_WarBeastEquipUpLv.h"
#include "protocol/C2F_WarBeastFangSeng.h"
#include "protocol/C2F_WarBeastFeed.h"
#include "protocol/C2F_WuJiangExplore.h"
#include "protocol/C2S_SLGUseBagItem.h"
#include "protocol/F2C_InformHeroData.h"
#include "protocol/F2C_SendCardItemData.h"
#include "server/rules/city/Soldiers.h"
#include "server/rules/heroes/Figures.h"
#include "server/rules/heroes/Heroes.h"
#include "server/rules/items/Inventory.h"
#include "server/rules/unions/Unions.h"
#include "tests/server/ServerFixture.h"

namespace Server
{
namespace
{
class HeroServerTest : public ServerFixture
{
protected:
    HeroServerTest()
    {
        // Work on the player's records goes through Do. The reference to him is taken when the
        // lambda is made, before the work runs.
        Do([&, &player = Join().Player()] { Grant(player, kGold, 100'000); });
        // Asking for the tavern's data comes first, because hiring needs the id of a guest in that
        // answer.
        const auto guests = Join().Ask(C2F_TavernData{}).datas;
        id = Join().Ask(C2F_RecruitHero{.id = guests.at(0).id}).hero.value().id;
    }

    template <class Record>
    Record Kept()
    {
        Record copy;
        // Gives a copy, so a value read before a request stays as it was and can be compared
        // afterwards; to see a change, ask again.
        Do([&, &player = Join().Player()] { copy = player.Get<Record>(); });
        return copy;
    }
    ZModel::HeroData Hero() { return Kept<Heroes>().heroes.at(0); }
    int64_t Item(int32_t itemId)
    {
        const Inventory all = Kept<Inventory>();
        // Requests name a piece by its own id and not by its item number. With several of one item
        // the id is that of the first found.
        return Need(FindIn(all.items, &ZModel::BagItem::itemId, itemId)).id;
    }
    // Drops the rest of the answer; tests that need more than the error ask directly.
    bool Works(const auto& request) { return Join().Ask(request).error == 0; }
    // Writes into the records past the rules for requests, to set up what would take long to reach
    // by playing.
    void Change(const std::function<void(Player&)>& work)
    {
        Do([&, &player = Join().Player()] { work(player); });
    }

    int64_t id = 0;
};
} // namespace

TEST_F(HeroServerTest, AWornSwordCountsIsKeptAndComesBackWhenHeIsDismissed)
{
    const int32_t bare = Hero().attack;
    const int64_t sword = Item(16201);
    ASSERT_TRUE(Works(C2F_FeifPutInEquip{.id = sword, .heroId = id}));
    // The last message counts, since hiring may have told of him before.
    EXPECT_EQ(Join().Take<F2C_InformHeroData>().back().hero->attack, bare + 12);
    Restart();
    EXPECT_EQ(Hero().equipItemList.size(), 1u);
    Do([&, &player = Join().Player()] { HeroOf(player, id).quality = 1; });
    ASSERT_TRUE(Works(C2F_DismissalHero{.heroId = id}));
    // Hero 0 means that nobody wears it: the sword has outlived the one who carried it.
    Do([&, &player = Join().Player()] { EXPECT_EQ(InBag(player, sword).heroId, 0); });
}

TEST_F(HeroServerTest, ASuitAndItsRunesCountWhileTheyLast)
{
    constexpr int32_t sword = 16213, helmet = 16214, armour = 16215, runeOfAttack = 16404, stone = 16046;
    Change([&](Player& player) { Grant(player, {{armour, 1}, {stone, 3}}); });
    EXPECT_FALSE(Works(C2F_FeifPutInEquip{.id = Item(sword), .heroId = id})) << "not at level 1";
    // The suit asks for a level and for abilities, so both are raised before his bare attack is
    // read; otherwise their own gain would count as the suit's.
    Change([&](Player& player) { HeroOf(player, id).lv = 11; });
    Change([&](Player& player) { HeroOf(player, id).addCommand = 20; });
    Change([&](Player& player) { HeroOf(player, id).addStrength = HeroOf(player, id).addCorporeity = 10; });
    const int32_t bare = Hero().attack;
    ASSERT_TRUE(Works(C2F_FeifPutInSoldierEquip{.id = Item(16311), .heroId = id}));
    for (const int32_t piece : {sword, helmet, armour})
        ASSERT_TRUE(Works(C2F_FeifPutInEquip{.id = Item(piece), .heroId = id}));
    const int32_t suited = bare + 36 + 30; // the sword and the suit; his troops' arms are theirs
    EXPECT_EQ(Hero().attack, suited);

    // Sets the rune without a time, on the sword, the helmet and the troops' arms; the armour gets
    // none.
    for (const int64_t piece : {Item(sword), Item(helmet), Item(16311)})
        Change([&](Player& player) { ItemOf(player, piece).fuWengItemId = runeOfAttack; }); // they have run out
    EXPECT_EQ(Hero().attack, suited);
    // Names the armour, which has no rune, yet renews those in the other three pieces: 3 * 20 = 60
    // more attack.
    ASSERT_TRUE(Works(C2F_RepairFuWeng{.equipId = Item(armour), .heroId = id, .state = 1}));
    EXPECT_EQ(Hero().attack, suited + 3 * 20) << "those in his troops' arms, too";
    Change([&](Player& player) { EXPECT_EQ(Owned(player, stone), 1); });
    // Seven days and one second later the runes no longer count, while the suit still does.
    Restart(7 * 86'400 + 1);
    EXPECT_EQ(Hero().attack, suited);
}

TEST_F(HeroServerTest, ASkillIsLearntByWhoHasTheAbilityForIt)
{
    constexpr int32_t earthquake = 16545, strength = 30;
    const auto learns = [&](int32_t own)
    {
        // Sets his own strength before each try: 29 is refused and 30 is enough. One book is
        // granted, so the refused try mustn't use it up.
        Change([&](Player& player) { HeroOf(player, id).baseStrength = own; });
        return Works(C2F_HeroStudySkill{.id = Item(earthquake), .heroId = id});
    };
    Change([&](Player& player) { HeroOf(player, id).lv = 30; });
    Change([&](Player& player) { Grant(player, earthquake, 1); });
    EXPECT_FALSE(learns(strength - 1));
    EXPECT_TRUE(learns(strength));
}

TEST_F(HeroServerTest, ARepairCostsWhatItsQuestionSays)
{
    for (const auto& [itemId, price] : {std::pair{16201, 1000}, {16601, 200}})
    {
        // The gold is read before each repair, so the two prices are checked apart from each
        // other.
        const int64_t piece = Item(itemId), gold = Join().Player().profile->gold;
        Change([&](Player& player) { ItemOf(player, piece).currDura -= 10; });
        ASSERT_TRUE(Works(C2F_SLGRepairEquip{.id = piece}));
        Change([&, cost = price](Player& player) { EXPECT_EQ(Owned(player, kGold), gold - cost); });
    }
}

/// The number in a text; an hour is 3600 seconds.
static int64_t NumberIn(const std::string& text)
{
    // Starts at the first digit that isn't 0 and reads to the end of that number, so "2小时" gives 2
    // and then 7200. A text without such a digit throws, which fails the test.
    const int64_t number = std::stoll(text.substr(text.find_first_of("123456789")));
    return text.find("小时") != std::string::npos ? 3600 * number : number;
}

TEST_F(HeroServerTest, ItemsDoAsMuchAsTheySay)
{
    constexpr int32_t cart = 16008, ball = 16025, speedUp = 16027, badge = 16020, token = 16021, townCentre = 1;
    Change([&](Player& player) { Enrich(player, 45); });
    Change([&](Player& player) { HeroOf(player, id).lv = 40; });
    // Donations need a union to go to, and the speed-up below needs a building under way.
    ASSERT_TRUE(Works(C2F_CreateUnion{.name = "桃园"}));
    const auto building = Join().Ask(C2F_UpLevelBuildins{.proId = townCentre}).building.value();
    const auto donate = [&](int32_t item) { return Join().Ask(C2F_UnionAddEio{.itemid = item, .num = 1}).exp; };
    // The answer holds the union's total, so this first one is what a single badge brings.
    const int32_t given = donate(badge);
    EXPECT_TRUE(Works(C2F_HayDeliveryAddGold{.heroId = id, .num = 1}));
    EXPECT_TRUE(Works(C2F_RoleAddExpball{.itemId = ball, .type = Taught::Hero, .num = 1, .roleId = id}));
    // The entries are worked out from top to bottom, as a braced list promises, and the last two
    // depend on it. The second badge's share is the new total less the first; by then two badges
    // have been given, so the token's share is the total less 2 * given. Moving either line breaks
    // the sums.
    const std::pair<int32_t, int64_t> done[] = {
        {cart, Hero().addFood},
        {ball, Hero().exp},
        {speedUp, building.endTime - Join()
                                         .Ask(C2F_SpeedUpImmediatelyFinish{
                                             .type = 1, .proId = townCentre, .itemId = speedUp, .num = 1})
                                         .endTime},
        {badge, donate(badge) - given},
        {token, donate(token) - 2 * given}};
    for (const auto& [item, amount] : done) EXPECT_EQ(amount, NumberIn(ItemRow(item).S16_DESC)) << item;

    // He is 5000 short of the limit, and two carts must fill him up to it without going beyond.
    Change([&](Player& player) { HeroOf(player, id).addFood = 4'995'000; });
    EXPECT_TRUE(Works(C2F_HayDeliveryAddGold{.heroId = id, .num = 2}));
    EXPECT_EQ(Hero().addFood, 5'000'000) << "the carts that he can take along";
}

TEST_F(HeroServerTest, EachEnhancementOfEachPieceIsFelt)
{
    // One worn sword is turned into each kind of equipment in turn, which spares putting the
    // pieces on by the rules.
    const int64_t worn = Item(16201);
    const auto isInsignia = [](const DB_ITEMDBProperty& row)
    { return row.N1_STDMODE == 1015 || row.N1_STDMODE == 1016; };
    // Collects names instead of stopping, so that one run lists the pieces whose enhancement adds
    // nothing.
    std::string unfelt;
    for (const DB_ITEMDBProperty& row : DB_ITEMDBAsset::Instance().ProList)
    {
        if (!row.IsEquipment() || row.N2_WEIGHT == ItemClass::SoldierEquip || isInsignia(row)) continue;
        Change(
            [&](Player& player)
            {
                ZModel::HeroData& hero = HeroOf(player, id);
                // Level 0 merely gives the figure to start from; the twenty levels after it must
                // each beat the one before.
                float before = 0;
                for (int32_t level = 0; level <= 20; ++level)
                {
                    ZModel::BagItem& piece = ItemOf(player, worn);
                    piece.itemId = row.ID32();
                    piece.lv = level;
                    piece.bagType = kWorn;
                    piece.heroId = id;
                    // The piece was changed directly, so his figures have to be reckoned anew
                    // before they are read.
                    Reckon(player, hero);
                    // A piece may raise just one of the four figures, so their sum is compared.
                    const float now = hero.attack + hero.defense + static_cast<float>(hero.totalHp + hero.totalMp);
                    if (now <= before) unfelt += fmt::format("{} +{}, ", row.S16_NAME, level);
                    before = now;
                }
            });
    }
    EXPECT_EQ(unfelt, "");
}

TEST_F(HeroServerTest, AScrollSheltersHimForAnHourAndAnOutfitChangesHisLook)
{
    constexpr int32_t scroll = 16016, outfit = 16115;
    // Refused while he has no scroll.
    EXPECT_FALSE(Works(C2F_ShelterReelHero{.heroId = id}));
    Change([&](Player& player) { Grant(player, {{scroll, 1}, {outfit, 1}}); });
    // The outfit's look depends on the nation, so one has to be set before it is worn.
    Change([&](Player& player) { player.profile->nationId = 2; });
    ASSERT_TRUE(Works(C2F_ShelterReelHero{.heroId = id}));
    Change([&](Player& player) { EXPECT_TRUE(HasEffect(player, id, Effect::Shelter)); });
    // One second more than the hour that the shelter lasts.
    Restart(3601);
    Change([&](Player& player) { EXPECT_FALSE(HasEffect(player, id, Effect::Shelter)); });

    ASSERT_TRUE(Works(C2S_SLGUseBagItem{.id = Item(outfit), .num = 1, .heroId = id}));
    EXPECT_EQ(Hero().inEffect, 51026);
}

TEST_F(HeroServerTest, ABeastThatHasWonMayBeFoughtAgainThatDay)
{
    // Kept whole, so that after the first fight he can be put back as he was and neither wounds
    // nor his state stand in the way of the second.
    const ZModel::HeroData rested = Hero();
    for (int twice = 0; twice < 2; ++twice)
    {
        EXPECT_TRUE(Works(C2F_BeginWarBeastChallenge{.proId = 111, .heroId = id}));
        // Twenty minutes, for the fight to be over.
        Skip(1200);
        Change([&](Player& player) { HeroOf(player, id) = rested; });
    }
}

TEST_F(HeroServerTest, NoItemIsTakenForNothing)
{
    constexpr int32_t deployment = 16017, renewal = 16053, promotion = 16058, robe = 16115;
    Change(
        [&](Player& player)
        {
            Grant(player, {{deployment, 1}, {renewal, 1}, {promotion, 1}, {robe, 2}});
            player.profile->nationId = 2; // the robe's look goes by it
        });
    const auto wear = [&] { return Works(C2S_SLGUseBagItem{.id = Item(robe), .num = 1, .heroId = id}); };
    EXPECT_FALSE(Works(C2F_TroopDeploymentOrderHero{.heroId = id})) << "he is in the city";
    EXPECT_FALSE(Works(C2F_ResetWarBeastChallenge{})) << "he has fought none today";
    EXPECT_FALSE(Works(C2F_JingJiGloryDoor{.itemId = promotion, .minLevel = 0})) << "he is in that tier";
    EXPECT_TRUE(wear());
    // Counted after the first robe is worn. The second would give him the look that he already
    // has, so it must be refused and stay in the bag.
    int64_t robes = 0;
    Change([&](Player& player) { robes = Owned(player, robe); });
    EXPECT_FALSE(wear());
    Change([&](Player& player) { EXPECT_EQ(Owned(player, robe), robes); });
}

TEST_F(HeroServerTest, NoMorePointsOrSoldiersThanThereAre)
{
    // The whole record is compared at the end, so a refused request mustn't leave even a part of
    // its change.
    const ZModel::HeroData before = Hero();
    // The sum is 1 point, which alone might pass; the negative part has to be refused by itself.
    EXPECT_FALSE(Works(C2F_HeroAddAttCount{.heroId = id, .addStrength = 50, .addCommand = -49}));
    // Added up in 32 bits these two would overflow and could look like a small or negative sum.
    EXPECT_FALSE(Works(C2F_HeroAddAttCount{.heroId = id, .addStrength = INT32_MAX, .addCommand = INT32_MAX}));
    EXPECT_FALSE(Works(C2F_HeroWashAttCount{.heroId = id})) << "none is spent";
    const C2F_AllocationSoldiert army{.heroId = id, .pos = 1, .proId = 20001, .num = 100'000};
    // First the soldiers are missing; once they are there, the same request fails for want of
    // room.
    EXPECT_FALSE(Works(army));
    Change([&](Player& player) { ChangeSoldiers(player, army.proId, army.num); });
    EXPECT_FALSE(Works(army)) << "more than he can lead";
    EXPECT_FALSE(Works(C2F_DischargeHeroSoldiert{.heroId = id, .pos = 1, .num = 1}));
    // Has to stand before the ball, which does change him.
    EXPECT_EQ(Hero(), before);
    ASSERT_TRUE(Works(C2F_RoleAddExpball{.itemId = 16025, .type = 1, .num = 1, .roleId = id}));
    EXPECT_EQ(Hero().lv, 3);
}

TEST_F(HeroServerTest, ASoldierWhoComesBackTakesThePlaceThatHeHasFreed)
{
    constexpr int32_t footman = 20001;
    // Sends some out, brings some back and gives the places that are then taken; a 0 skips that
    // step.
    const auto placesAfter = [&](int32_t sent, int32_t brought)
    {
        if (sent) EXPECT_TRUE(Works(C2F_AllocationSoldiert{.heroId = id, .pos = 1, .proId = footman, .num = sent}));
        if (brought) EXPECT_TRUE(Works(C2F_DischargeHeroSoldiert{.heroId = id, .pos = 1, .num = brought}));
        return Join().Player().profile->soldierPeople;
    };
    Change([](Player& player) { ChangeSoldiers(player, footman, 100); });
    EXPECT_EQ(placesAfter(10, 10), 0) << "they never had one";
    // From here 8 of the soldiers hold a place. When 10 leave, those 8 places become free and the
    // other 2 had none to give up.
    Change([](Player& player) { player.profile->soldierPeople = 8; }); // eight were drilled
    EXPECT_EQ(placesAfter(10, 0), 0);
    EXPECT_EQ(placesAfter(0, 5), 5);
    // Ten have come back, but just the 8 freed places are taken again.
    EXPECT_EQ(placesAfter(0, 5), 8);

    EXPECT_EQ(placesAfter(10, 0), 0);
    // Of the 10 sent out 6 fall. They count against the 8 freed places first, so when the other 4
    // come home 2 places are left for them.
    Change([](Player& player) { FallWithHero(player, footman, 6); });
    EXPECT_EQ(placesAfter(0, 4), 2);
}

TEST_F(HeroServerTest, OutsideTheCityAHeroSendsSoldiersHomeButGetsNone)
{
    constexpr int32_t footman = 20001;
    Change([](Player& player) { ChangeSoldiers(player, footman, 100); });
    ASSERT_TRUE(Works(C2F_AllocationSoldiert{.heroId = id, .pos = 1, .proId = footman, .num = 10}));
    // Set by hand instead of marching him out. The 10 soldiers were given before, since afterwards
    // he may get none.
    Change([&](Player& player) { HeroOf(player, id).state = static_cast<int32_t>(HeroState::OutCityIdle); });
    EXPECT_TRUE(Works(C2F_DischargeHeroSoldiert{.heroId = id, .pos = 1, .num = 4}));
    EXPECT_FALSE(Works(C2F_AllocationSoldiert{.heroId = id, .pos = 1, .proId = footman, .num = 1}));
}

TEST_F(HeroServerTest, ABeastIsFedDrilledOnceADayEquippedAndReleased)
{
    ASSERT_TRUE(Works(C2S_SLGUseBagItem{.id = Item(16501), .num = 1}));
    // A copy from before the feeding and the drill, against which the gain in attack is measured.
    const ZModel::WarBeastData young = Kept<Beasts>().beasts.at(0);
    // With state 1 the field for the hero holds the beast's id.
    EXPECT_FALSE(Works(C2F_FeifPutInEquip{.id = Item(16601), .heroId = young.id, .state = 1})) << "not awake yet";
    // Ten are offered and fewer eaten: a full beast leaves the rest, which the next line needs in
    // the bag.
    EXPECT_TRUE(Works(C2F_WarBeastFeed{.id = Item(16047), .num = 10, .heroId = young.id}));
    EXPECT_FALSE(Works(C2F_WarBeastFeed{.id = Item(16047), .num = 1, .heroId = young.id})) << "full, with some left";
    EXPECT_TRUE(Works(C2F_DillWarBeast{.heroId = young.id}));
    EXPECT_FALSE(Works(C2F_DillWarBeast{.heroId = young.id}));
    // The claw is raised while it lies in the bag and becomes item 16602, so it is looked up under
    // that number next.
    EXPECT_TRUE(Works(C2F_WarBeastEquipUpLv{.id = Item(16601)}));
    EXPECT_TRUE(Works(C2F_FeifPutInEquip{.id = Item(16602), .heroId = young.id, .state = 1}));
    // The drill and the raised claw together make 31.
    EXPECT_EQ(Kept<Beasts>().beasts.at(0).attack, young.attack + 31);
    EXPECT_TRUE(Works(C2F_HeroAddWarBeast{.heroId = id, .id = young.id}));
    // Released while it still belongs to the hero, so his link to it has to be cleared as well.
    EXPECT_TRUE(Works(C2F_WarBeastFangSeng{.heroId = young.id}));
    EXPECT_EQ(Hero().warBeastId, 0);
}

TEST_F(HeroServerTest, ThreeCardsMergeIntoOneThatExplores)
{
    const auto offered = Join().Ask(C2F_SendUserCards{}).cards.at(0);
    // Two alike are one too few, so the first merger is refused; the third card makes it possible.
    for (int i = 0; i < 2; ++i) ASSERT_TRUE(Works(C2F_SendBuyUserCard{.proId = offered.proid}));
    const int64_t card = Join().Take<F2C_SendCardItemData>().at(0).cardItem->id;
    EXPECT_FALSE(Works(C2F_UplvUserCard{.id = card}));
    ASSERT_TRUE(Works(C2F_SendBuyUserCard{.proId = offered.proid}));
    // The answer lists the two cards that were used up; the chosen one stays and gains a quality.
    EXPECT_EQ(Join().Ask(C2F_UplvUserCard{.id = card}).idList.size(), 2u);
    EXPECT_EQ(Join().Take<F2C_SendCardItemData>().back().cardItem->quality, offered.quality + 1);
    ASSERT_TRUE(Works(C2F_WuJiangExplore{.id = card}));
    // A card on its way can't be sold.
    EXPECT_FALSE(Works(C2F_SendCellUserCard{.idList = {card}}));
    // The 1000 seconds pass while the server is down, and the journey must still yield something.
    Restart(1000);
    EXPECT_GT(Join().Ask(C2F_ExploreTreasuerInfo{}).exploreValue, 0);
}

TEST_F(HeroServerTest, ATreasureThatMakesACardMoreLoyalBringsMoreFromExploring)
{
    constexpr int32_t redHare = 1;
    ASSERT_TRUE(Works(C2F_SendBuyUserCard{.proId = Join().Ask(C2F_SendUserCards{}).cards.at(0).proid}));
    const int64_t card = Join().Take<F2C_SendCardItemData>().at(0).cardItem->id;
    // Gives what one journey brings. The seed is set 1 second before the 900 are over, so the roll
    // at the end comes out the same each time and two journeys can be compared.
    const auto finds = [&]
    {
        const int32_t before = Join().Ask(C2F_ExploreTreasuerInfo{}).exploreValue;
        EXPECT_TRUE(Works(C2F_WuJiangExplore{.id = card}));
        Skip(899);
        Random::Seed(1);
        Skip(2);
        return Join().Ask(C2F_ExploreTreasuerInfo{}).exploreValue - before;
    };
    int32_t usual = 0;
    // Four journeys are made and the last one's yield is kept.
    for (int i = 0; i < 4; ++i) usual = finds();
    ASSERT_TRUE(Works(C2F_ExchangeTreasures{.proId = redHare}));
    ASSERT_TRUE(Works(C2F_AwardTreasures{.id = card, .proId = redHare}));
    // A twentieth more, rounded down as whole numbers are: 50 would become 52.
    EXPECT_EQ(finds(), usual * 105 / 100);
}

TEST_F(HeroServerTest, ACardThatExploresIsMergedWhenNoOtherIsLeft)
{
    const auto offered = Join().Ask(C2F_SendUserCards{}).cards.at(0);
    for (int i = 0; i < 4; ++i) ASSERT_TRUE(Works(C2F_SendBuyUserCard{.proId = offered.proid}));
    std::vector<int64_t> cards;
    for (const auto& told : Join().Take<F2C_SendCardItemData>()) cards.push_back(told.cardItem->id);
    ASSERT_TRUE(Works(C2F_WuJiangExplore{.id = cards[0]}));
    // With two others free, the one that explores is spared.
    EXPECT_THAT(Join().Ask(C2F_UplvUserCard{.id = cards[1]}).idList, testing::ElementsAre(cards[2], cards[3]));

    // Two new cards are now of the lower quality beside the explorer. The chosen one needs two
    // others, so the explorer has to go in.
    for (int i = 0; i < 2; ++i) ASSERT_TRUE(Works(C2F_SendBuyUserCard{.proId = offered.proid}));
    const int64_t chosen = Join().Take<F2C_SendCardItemData>().back().cardItem->id;
    EXPECT_THAT(Join().Ask(C2F_UplvUserCard{.id = chosen}).idList, testing::Contains(cards[0]));
    Restart(1000);
    // The same wait brings a card that is still there some value; the journey of one that was
    // merged ends without any.
    EXPECT_EQ(Join().Ask(C2F_ExploreTreasuerInfo{}).exploreValue, 0);
}
} // namespace Server
