/*
 * Plays a battle with the real scene: server messages, finger gestures and passing time go in, and
 * the resulting events, requests, unit records and camera view are compared. Tell hands over a
 * message, driver.Step lets time run so that units act, and TakeEvents or TakeRequests then shows
 * what was sent. Units, the finder's cell marks and the camera hang on shared singletons, so the
 * order of steps within a test matters. Several tests delay the server's answers, which separates
 * what the client does by itself from what an answer makes it do.
 */
#include "tests/field/Battlefield.h"
#include "protocol/W2C_BaseCamp.h"

TEST_F(BattlefieldTest, UnitsComeOnceKeepTheirCellsAndGoWithTheScene)
{
    const Pathfinder& finder = Pathfinder::Instance();
    const Handle<Unit> hero = &Hero(8, 12);
    EXPECT_EQ(hero->Camp, EBattleCamp::E);
    EXPECT_EQ(Monster(2, 30, 12).Camp, EBattleCamp::B);
    EXPECT_TRUE(finder.IsObstacle(8, 12));

    driver.TakeEvents();
    Tell(HeroAt(9, 12));
    EXPECT_THAT(driver.TakeEvents(), Contains(HasSubstr("ReviveUnitEvent")));
    // The second announcement of id 1 moves and revives the unit that is there. It makes no second
    // one, so pointers held elsewhere stay good.
    EXPECT_EQ(&UnitOf(1), hero.Get());
    EXPECT_FALSE(finder.IsObstacle(8, 12)) << "where he was before";

    // A hero announced for a challenge raises its event but gets neither a unit nor a mark on its
    // cell.
    Tell(M2C_Hero{.entityId = 3, .proId = 1, .x = 5, .y = 5, .battleType = static_cast<int32_t>(WarState::Challenge)});
    EXPECT_THAT(driver.TakeEvents(), Contains(R"({"ChallengeHeroEvent":[3]})"));
    EXPECT_FALSE(ZTInput::FindUnit(3) || finder.IsObstacle(5, 5));

    // Only 0.05 seconds pass, so the scene is left while the blow has hardly begun.
    Tell(M2C_PingKangDamage{.attackerId = 1, .targetId = 2, .dmgValue = 1, .resultValue = 299}, 0.05f);
    PlayerManager::MoveToScene(GP_City);
    driver.Step(3);
    // The handle turns false once its unit is gone, where a plain pointer would dangle.
    EXPECT_FALSE(hero || DataManager::IsMapLoadFinish || BattleManage::Instance().mCombatAIState);
    EXPECT_TRUE(Users::Instance().players.empty() && BattleManage::Instance().IsShowHp);
    Tell(HeroAt(8, 12));
    EXPECT_FALSE(ZTInput::FindUnit(1)) << "was announced too late, and has no place in the city";
}

TEST_F(BattlefieldTest, ADirectionThatIsNoneIsNorth)
{
    // Directions run from 0 to 7, so these are the nearest values outside on both sides.
    for (const int32_t direction : {-1, 8})
    {
        // The ids become 9 and 18 and the columns 19 and 28, so the two monsters get neither the
        // same id nor the same cell.
        const int64_t id = 10 + direction;
        const Unit& unit = Monster(id, 20 + direction, 12, direction);
        const auto expectNorth = [&](const auto& message)
        {
            // Starts from 3, so that a 0 afterwards must come from the message and not from the
            // one before.
            unit.mUser->dir = 3;
            Tell(message, 1.2f);
            EXPECT_EQ(std::pair(unit.mUser->dir, unit.orientation), std::pair(0, 0)) << message.Type.name;
        };
        EXPECT_EQ(unit.orientation, 0);
        expectNorth(M2C_AllCut{.entityId = id, .orientation = direction});
        expectNorth(M2C_UseMagicSkill{.entityId = id, .magicId = 1, .dir = direction});
        // This step and the next go to rows 11 and 10, one cell at a time from row 12, so they
        // must be told in this order.
        expectNorth(M2C_OtherMove{.x = 20 + direction, .y = 11, .orientation = direction, .entityId = id});
        expectNorth(M2C_AIMove{.entityId = id, .x = 20 + direction, .y = 10, .orientation = direction});
    }
}

TEST_F(BattlefieldTest, ABlowShowsAfterTheSwingAndATaggedResultAtItsImpact)
{
    Unit &attacker = Monster(2, 12, 12), &target = Monster(3, 13, 12);
    const auto shown = [&] { return target.GetAttr(EAttr::Hp); };
    Tell(M2C_PingKangDamage{.attackerId = 2, .targetId = 3, .dmgValue = 50, .resultValue = 250});
    // The record has the result at once, 300 - 50 = 250, while the unit shows 300 until the
    // attacker's swing, attack_cd long, is over.
    EXPECT_EQ(std::pair(target.mUser->hp, shown()), (std::pair<int64_t, int64_t>(250, 300)));
    driver.Step(attacker.mUnitData.attack_cd);
    EXPECT_EQ(shown(), 250);
    // Tag 6 is not in skillDamageDataList, so nothing holds this result back.
    Tell(M2C_MagicSkillByDamage{.entityId = 3, .attackEntityId = 2, .dmgValue = 50, .resultValue = 200, .tag = 6});
    EXPECT_EQ(shown(), 200);

    ZTInput& scene = ZTInput::Instance();
    // A listed tag makes results wait for the impact of its skill. The recovery to 230 therefore
    // stays unseen, even after a whole second, until ShowDamage is called with 7.
    scene.skillDamageDataList = {7};
    Tell(M2C_UnitRecoverHp{.entityId = 3, .varHp = 30, .hp = 230, .tag = 7}, 1);
    // The record is put on its final cell first; the unit still stands on column 13 and slides
    // there through 14 once the impact is shown.
    Users::Instance().SetUserPos(*target.mUser, {15, 12});
    scene.AddSkillFlyData(Prot11009{.entityId = 3, .pos = {15, 0, 12}, .tag = 7, .dir = 6});
    EXPECT_EQ(shown(), 200);
    scene.ShowDamage(7, nullptr, &attacker, &target);
    driver.Step(0.15f);
    EXPECT_EQ(shown(), 230);
    EXPECT_EQ(target.Cell(), (Vector2{14, 12})) << "knocked back, and on its way";
    driver.Step(0.5f);
    EXPECT_EQ(target.Cell(), (Vector2{15, 12}));
    // After the impact both the stored result and the listing of the tag are gone, so a later
    // result with tag 7 would not wait for it.
    EXPECT_FALSE(scene.GetSkillDamageData(7) || scene.IsListedTag(7));
}

TEST_F(BattlefieldTest, ABoxSelectsAndADragMovesTheCameraWithinTheMap)
{
    Soldier(2, 9, 13);
    Soldier(3, 7, 10);
    Soldier(4, 10, 13);
    Monster(5, 8, 11);
    const Rectangle view = Camera::Main()->View();
    // This switch decides what a drag means: with true it draws a selection box, with false it
    // moves the camera.
    BattleMapManage::Instance().UpdateCamFollowFactor(true);
    // The box is drawn backwards and covers columns 7 to 9 and rows 9 to 15. Soldier 4 in column
    // 10 lies outside, and 5 lies inside but is a monster.
    fingers.Drag({9, 15}, {7, 9});
    EXPECT_THAT(Selection(), testing::ElementsAre(3, 2));
    // Both ends are in column 12, so the box has no width; it must leave the earlier selection as
    // it is, not empty it.
    fingers.Drag({12, 9}, {12, 14});
    EXPECT_THAT(Selection(), testing::ElementsAre(3, 2)) << "a line is no box";
    EXPECT_EQ(Camera::Main()->View(), view);

    BattleMapManage::Instance().UpdateCamFollowFactor(false);
    // The pull is long enough to reach the map's corner, where the view has to stop with its edges
    // at 0.
    driver.Move({200, 650}, {1000, 50});
    EXPECT_NEAR(Camera::Main()->View().x, 0, 1e-3);
    EXPECT_NEAR(Camera::Main()->View().Max().y, 0, 1e-3);
    // Neither drag may be taken for a tap that sends the selected soldiers off.
    EXPECT_FALSE(UnitOf(2).GetUnitControl()->isForceMove);
}

TEST_F(BattlefieldTest, AStepWhoseAnswerIsLostCountsAsRefused)
{
    Unit& soldier = Soldier(2, 8, 12);
    const UnitControl& control = *soldier.GetUnitControl();
    Combat().Add(&soldier);

    driver.Server().Refuse(C2M_AIMove::Type, 1); // its refusal names nobody
    driver.TakeRequests();
    fingers.TapCell({11, 12});
    driver.Step(0.5f);
    // Exactly one request: after the refusal the soldier gives up his order and does not ask
    // again. Orientation 2 points to greater x.
    EXPECT_THAT(driver.TakeRequests(), Contains(HasSubstr(R"("C2M_AIMove":{"entityId":2,"orientation":2)")).Times(1));
    EXPECT_FALSE(control.IsWaitMoveOrder || control.isForceMove);

    driver.Server().SetDelay(2);
    fingers.TapCell({11, 12});
    // One second of a delay of two has passed, so the soldier must still be waiting.
    driver.Step(1);
    ASSERT_TRUE(control.IsWaitMoveOrder);
    driver.Server().SetDelay(0);
    // With the connection cut the answer can't come any more. The wait has to end by itself, or
    // the soldier would stand there for good.
    driver.Server().Cut();
    driver.Step(10);
    EXPECT_FALSE(control.IsWaitMoveOrder);
    EXPECT_EQ(soldier.Cell(), (Vector2{8, 12}));
}

TEST_F(BattlefieldTest, WhoHasFallenKeepsNobodyFromTheCellThatHeAskedFor)
{
    Unit &fallen = Soldier(2, 8, 12), &next = Soldier(3, 8, 14);
    const auto sendTo = [&](Unit& soldier)
    {
        // The path is set by hand and holds one cell, diagonally next to both soldiers, so both
        // ask for the same one.
        soldier.GetUnitControl()->SetPaths({*Pathfinder::Instance().GetNode({9, 13})});
        driver.Step(0.5f);
        return driver.TakeRequests();
    };
    driver.TakeRequests();
    // No answer comes during the test, so the first soldier's claim to the cell stays open until
    // something else ends it.
    driver.Server().SetDelay(1000);
    EXPECT_THAT(sendTo(fallen), Contains(HasSubstr(R"("C2M_AIMove":{"entityId":2)")));
    EXPECT_THAT(sendTo(next), testing::Not(Contains(HasSubstr("C2M_AIMove")))) << "he would be refused";
    // His death ends the claim, though the server has not answered; the same order that was held
    // back before now goes out.
    fallen.mUser->SetHp(0, 0);
    fallen.SendStateMessage(FSM_DEAD);
    EXPECT_THAT(sendTo(next), Contains(HasSubstr(R"("C2M_AIMove":{"entityId":3)")));
}

TEST_F(BattlefieldTest, OneWithoutAWayDoesNotKeepTheOthersWaiting)
{
    Unit &walledIn = Soldier(2, 8, 12), &other = Soldier(3, 14, 12);
    // The ring from (6, 10) to (10, 14) shuts the first soldier in, so the search for his way to
    // (17, 12) finds none.
    for (const Vector2 cell : MapManage::GetWorldToBorderCellPoints({8, 12}, 2))
        Pathfinder::Instance().SetGridObj(static_cast<int32_t>(cell.x), static_cast<int32_t>(cell.y), 1);
    // The one without a way comes first in the selection, so the other's turn depends on the
    // failed search being passed over.
    Combat().AddSelect(std::vector{&walledIn, &other});
    driver.TakeRequests();
    Combat().Move({17, 12}, true);
    driver.Step(0.5f);
    EXPECT_THAT(driver.TakeRequests(), Contains(HasSubstr(R"("C2M_AIMove":{"entityId":3)")));
}

TEST_F(BattlefieldTest, AllOfALargeArmySetOutAtOnceAndKeepTheirWayWhileItLeadsToTheirTarget)
{
    Monster(1000, 20, 10);
    std::vector<const Unit*> army;
    // Six columns of five rows make 30 soldiers. Their ids x * 20 + y differ because y stays below
    // 20, and all are under the monster's 1000.
    for (int32_t x = 2; x < 14; x += 2)
        for (int32_t y = 6; y < 16; y += 2) army.push_back(&Soldier(x * 20 + y, x, y));
    // Without answers the soldiers don't get along their ways, so the paths can be looked at
    // afterwards.
    driver.Server().SetDelay(1000);
    Combat().SettingHandState(EAIMode::Auto);
    driver.Step(1);
    for (const Unit* soldier : army) EXPECT_FALSE(soldier->GetUnitControl()->GetPaths().empty()) << soldier->GUID;

    UnitControl& control = *army.back()->GetUnitControl();
    const auto end = [&] { return control.GetPaths().back().Cell(); };
    const Node detour = *Pathfinder::Instance().GetNode(3, 3);
    // A path that the soldier would not have chosen serves as a marker: it stays as long as no new
    // search replaces it.
    control.SetPaths({detour});
    driver.Step(1);
    EXPECT_EQ(end(), detour.Cell());
    // Moving the target by a single cell is enough to have the way searched anew.
    Users::Instance().SetUserPos(*UnitOf(1000).mUser, {20, 11});
    driver.Step(1);
    EXPECT_NE(end(), detour.Cell());
}

TEST_F(BattlefieldTest, WhoseTargetIsSurroundedGoesAsNearAsHeCan)
{
    const Unit& soldier = Soldier(2, 6, 10);
    Monster(1000, 20, 10);
    // The ring covers columns 18 to 22, so coming from the west (17, 10) is the last free cell
    // before it.
    for (const Vector2 cell : MapManage::GetWorldToBorderCellPoints({20, 10}, 2))
        Pathfinder::Instance().SetGridObj(static_cast<int32_t>(cell.x), static_cast<int32_t>(cell.y), 1);
    driver.Server().SetDelay(1000);
    Combat().SettingHandState(EAIMode::Auto);
    driver.Step(1);
    const auto& way = soldier.GetUnitControl()->GetPaths();
    ASSERT_FALSE(way.empty());
    EXPECT_EQ(way.back().Cell(), (Vector2{17, 10}));
}

TEST_F(BattlefieldTest, TheJoystickStepsAtOnceAndTheArmyFollows)
{
    Unit &hero = Hero(10, 12), &follower = Soldier(2, 6, 12);
    ZTInput::Instance().selectHero = &hero;
    BattleMapManage::Instance().SetJoy(true);
    Combat().AddJoySelect(&hero);
    Combat().AddJoySelect(&follower);
    driver.Server().SetDelay(1);
    MapManage::SetGlobalOrientation(4);
    MapManage::SetGlobalIsHand(true);
    // 0.7 seconds are less than the answer's delay of 1, so the hero's step to greater y is made
    // ahead of the server.
    driver.Step(0.7f);
    EXPECT_EQ(hero.Cell(), (Vector2{10, 13})) << "one step, and none more without an answer";
    EXPECT_EQ(follower.Cell().x, 7);
    EXPECT_NEAR(Camera::Main()->View().Centre().y, hero.Pos().y, 1e-3);

    MapManage::SetGlobalIsHand(false);
    // Now 1.2 seconds have passed and the refusal is in, which puts the hero back on the cell
    // where he began.
    driver.Step(0.5f);
    EXPECT_EQ(hero.Cell(), (Vector2{10, 12})) << "the server knows no such battle";
}

TEST_F(BattlefieldTest, ATapAimsTheGroupSkillAlsoAfterARightClick)
{
    // A right click is pressed and let go in frames of their own, to show that the tap after it is
    // still understood.
    Input::KeyDown(Key::RightMouseButton);
    driver.Step(0.1f);
    Input::KeyUp(Key::RightMouseButton);
    driver.Step(0.1f);
    fingers.TapCell({12, 9});
    EXPECT_EQ(ZTInput::Instance().mousePosition, MapManage::CellToWorld(12, 9));

    Input::Press(0, {300, 300});
    driver.Step(0.4f);
    Input::Release(0);
    driver.Step(0.1f);
    EXPECT_EQ(ZTInput::Instance().mousePosition, MapManage::CellToWorld(12, 9)) << "a long press is no tap";
}

TEST_F(BattlefieldTest, AFriendStepsAsideForAHeroWhoIsHemmedIn)
{
    Unit &hero = Hero(10, 12), &inTheWay = Soldier(2, 11, 12);
    // All eight cells around the hero are blocked, that of the soldier among them, so there is no
    // way round.
    for (const Vector2 cell : MapManage::GetWorldToBorderCellPoints({10, 12}, 1))
        Pathfinder::Instance().SetGridObj(static_cast<int32_t>(cell.x), static_cast<int32_t>(cell.y), 1);
    ZTInput::Instance().selectHero = &hero;
    BattleMapManage::Instance().SetJoy(true);
    driver.Server().SetDelay(1);
    MapManage::SetGlobalOrientation(2);
    MapManage::SetGlobalIsHand(true);
    // The answer takes a second, so the soldier has stepped aside already while the hero still
    // stands on his cell.
    driver.Step(0.7f);
    EXPECT_EQ(inTheWay.Cell().x, 12);
    EXPECT_EQ(hero.Cell(), (Vector2{10, 12}));
}

TEST_F(BattlefieldTest, ABaseCampStandsStillAlsoWhenItsLordSendsAllAway)
{
    // The camp has a message of its own, but becomes a unit that can be selected like a soldier.
    Tell(W2C_BaseCamp{.entityId = 5, .uid = Users::UID(), .proId = 20007, .hp = 900, .maxHp = 900, .x = 8, .y = 12});
    // A target nearby gives the automatic mode a reason to set out; the forced move below gives
    // the second one.
    Monster(2, 13, 12);
    Combat().AddSelect(&UnitOf(5));
    Combat().SettingHandState(EAIMode::Auto);
    driver.TakeRequests();
    driver.Step(1.5f);
    Combat().Move({12, 9}, true);
    driver.Step(1.5f);
    EXPECT_THAT(driver.TakeRequests(), testing::Not(Contains(HasSubstr("C2M_AIMove"))));
}
