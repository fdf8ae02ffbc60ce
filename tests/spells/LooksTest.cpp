/*
 * Puts units on a running client, changes what they wear, play or are called, and reads the
 * outcome from the scene's sprites, texts, sliders and materials. The tests on the battlefield
 * work on a hero and monsters that a server announces, those in the temple on the player's own
 * character. Changes go through the unit, its card or its record, and the driver then has to step,
 * because animations, fades and pointer checks advance with time. Where a picture must first be
 * fetched, AwaitDownloads comes before the reading, so that a slow disk can't change the outcome.
 */
#include "battle/looks/card/SaDiaoFace.h"
#include "battle/looks/card/UnitCard.h"
#include "battle/looks/UnitAnimation.h"
#include "config/DataManager.h"
#include "config/tables/EffectTables.h"
#include "engine/controls/Canvas.h"
#include "engine/controls/ZCSlider.h"
#include "engine/controls/ZCText.h"
#include "engine/drawing/TextRenderer.h"
#include "framework/PlayerManager.h"
#include "tests/spells/SpellFixture.h"

using testing::HasSubstr;

class CardTest : public OnBattlefield
{
};

TEST_F(CardTest, AnActionPlaysItsPassesAndTellsOfThem)
{
    using enum UnitAnimationEnum;
    // This reference stays in use inside OnEnd, where the animation starts another action from
    // within its own end callback.
    UnitAnimation& animation = *enemy->mUnitAnimation;
    std::string heard;
    const auto mode = std::make_shared<AnimatorMode>();
    mode->OnStart = [&](AnimatorMode*) { heard += '('; };
    // The two events are set with different types, a float and a whole number. In each pass the
    // one set with 1 is heard before the one set with 0.5f, so the two numbers aren't points on
    // one scale.
    mode->AddEvent(0.5f, [&](AnimatorMode*) { heard += 'h'; });
    mode->AddEvent(1, [&](AnimatorMode*) { heard += '1'; });
    mode->OnEnd = [&](AnimatorMode*)
    {
        // The walk that starts here is given no mode, so nothing more is added to the string, and
        // the finished skill must still count as finished although an action is running.
        heard += ')';
        animation.Play(walk, -1, 0.8f);
    };
    // Fetches the frames of both actions beforehand, so that the timing below is that of the
    // animation alone. Just after the first Play the old sprite must still be there, or the unit
    // would vanish while it loads.
    for (const UnitAnimationEnum action : {walk, pattack})
    {
        AwaitDownloads();
        animation.Play(action, 1, 0.1f);
        driver.Step(0.02f);
        EXPECT_TRUE(enemy->AnimationSprite->sprite) << "while its frames are on their way";
        AwaitDownloads();
    }
    // Two passes of 0.6 seconds take 1.2: after 0.9 seconds the skill is still running, after 1.8
    // it has ended.
    animation.Play(pattack, 2, 0.6f, mode);
    caster->mUnitAnimation->Play(enemy->unitType, enemy->haveClothingId, pattack, 1, nullptr, 9, {});
    driver.Step(0.9f);
    EXPECT_FALSE(animation.IsPlaySkillFinish());
    driver.Step(0.9f);
    EXPECT_EQ(heard, "(1h1h)");
    EXPECT_TRUE(animation.IsPlaySkillFinish());

    // Counts the different sprites seen in 1.8 seconds. The first 31 steps are left out because
    // they may still show the action before; the other 59 make 1.18 seconds, enough for a whole
    // pass of 0.8.
    const auto framesWhile = [&](UnitAnimationEnum action)
    {
        std::set<SpritePtr> shown;
        for (int step = 0; step < 90; ++step)
        {
            animation.Play(action, -1, 0.8f); // a repeat doesn't start it again
            driver.Step(0.02f);
            if (step > 30) shown.insert(enemy->AnimationSprite->sprite);
        }
        return shown.size();
    };
    EXPECT_EQ(framesWhile(walk), 8u);
    EXPECT_EQ(framesWhile(idle), 1u) << "outside the city";
}

TEST_F(CardTest, ItShowsNameBarsAndBlows)
{
    // The figures come from the hero that the fixture announces: 900 of 1200 health gives 0.75,
    // and 50 of 100 mana gives 0.5.
    EXPECT_EQ(Part<ZCText>(*caster, "F_TextName").Text(), "Guan(Liu)");
    EXPECT_EQ(Part<ZCText>(*caster, "F_BigTextHp").Text(), "900/1200");
    EXPECT_EQ(Part<ZCSlider>(*caster, "F_HpSlider").Value(), 0.75f);
    EXPECT_EQ(Part<ZCSlider>(*caster, "F_MHpSlider").Value(), 0.5f);
    EXPECT_FALSE(enemy->Obj->Find("F_MHpSlider")->IsActive());

    const ZCText& blow = Part<ZCText>(*caster, "F_FlyText");
    caster->mUnitCard->FlyUITxt(0, 12);
    driver.Step(1);
    EXPECT_EQ(blow.Text(), "<color=#E30500>-12</color>");
    // Taken after a second of flight. The next blow must begin 10 lower, which shows that it
    // starts from the bottom again and doesn't go on from where the last one had got to.
    const float height = blow.Object().Position().y;
    // A blow of 0 is shown as a dodge, not as "-0".
    caster->mUnitCard->FlyUITxt(0, 0);
    EXPECT_THAT(blow.Text(), HasSubstr("闪避"));
    EXPECT_FLOAT_EQ(blow.Object().Position().y, height - 10);
    driver.Step(1.6f);
    EXPECT_EQ(blow.Text(), "");

    BattleManage::Instance().IsShowHp = false;
    // The flag is set first and the event sent after it, so whoever hears the event finds the new
    // value.
    PlayerManager::Send("BattleShowUiEvent");
    driver.Step(0.1f);
    EXPECT_FALSE(enemy->Obj->Find("F_HpSlider")->IsActive());
    Input::Move(0, Canvas::AreaOnScreen(*enemy->Obj->Find("F_SelectButton")).Centre());
    driver.Step(0.2f);
    EXPECT_TRUE(enemy->Obj->Find("F_HpSlider")->IsActive()) << "under the pointer";
    EXPECT_EQ(enemy->AnimationSprite->material, Material::Highlight);
}

TEST_F(CardTest, AUnitIsPickedByItsCardOrByItsPicture)
{
    // Counts the taps that picked exactly this unit. Earlier events are emptied out first, and the
    // tap goes a little above the feet, onto the picture. For a GUID of 2 the event looked for is
    // {"ClickUnitEvent":[2]}.
    const auto picks = [&](const Unit& unit)
    {
        driver.TakeEvents();
        driver.Tap(Camera::Main()->WorldToScreen(unit.Pos() + Vector2{0, 0.3f}));
        driver.Step(0.3f);
        return std::ranges::count(driver.TakeEvents(), fmt::format(R"({{"ClickUnitEvent":[{}]}})", unit.GUID));
    };
    EXPECT_EQ(picks(*enemy), 1);
    // The enemy that was there before the switch no longer answers to the same tap, while one
    // added after it does, so AddEnemy has to follow this line.
    DataManager::Instance().unitCheckMode = 1;
    EXPECT_EQ(picks(*enemy), 0);
    const Unit& boxed = AddEnemy(3, 10);
    EXPECT_EQ(picks(boxed), 1);
    driver.Open("SlgBagPanel");
    driver.Step(0.5f);
    EXPECT_EQ(picks(boxed), 0) << "behind a window";
    // The mode is kept in a singleton and not in the fixture, so the test puts it back itself.
    DataManager::Instance().unitCheckMode = 0;
}

class CharacterLooksTest : public InTemple
{
protected:
    const SpriteRenderer& Layer(UnitLayer layer) const { return *caster->LayerOf(layer).sprite; }
    // Both lookups are dereferenced, so the slot and the part must exist even when hidden: false
    // means inactive, not missing.
    bool Shows(std::string_view slot, std::string_view part) const
    {
        return caster->Obj->Find(slot)->Find(part)->IsActive();
    }
};

TEST_F(CharacterLooksTest, WhatHeWearsIsDrawnBeforeOrBehindHimWithItsEffects)
{
    constexpr int sword = 201, sparks = 6001;
    // Gives the sword's style an effect by changing the loaded table in place, which has to happen
    // before the weapon is put on.
    for (DB_EFFECT_CFGProperty& style : DB_EFFECT_STYLEAsset::Instance().ProList)
        if (style.ID32() == sword) style.S255_CONTENT = {{.animIndex = -1, .effectId = sparks, .playCount = -1}};
    caster->EquipWeapon(16225, sword);
    // The sign of the weapon's z moves it to one side of the body or the other: -0.01 for
    // orientation 1 and 0.04 for orientation 4.
    for (const auto& [orientation, depth] : {std::pair{1, -0.01f}, {4, 0.04f}})
    {
        caster->SetOrientation(orientation);
        AwaitDownloads();
        driver.Step(1);
        EXPECT_TRUE(Layer(UnitLayer::Weapon).sprite && Layer(UnitLayer::Hair).sprite);
        EXPECT_EQ(Layer(UnitLayer::Weapon).Object().Position().z, depth);
    }
    // Putting on the same weapon again must replace its effect: one child is expected, not two.
    caster->EquipWeapon(16225, sword);
    driver.Step(0.3f);
    ASSERT_EQ(caster->F_Effect->ChildCount(), 1u);
    EXPECT_TRUE(caster->F_Effect->GetAll<SpriteRenderer>().at(0)->sprite);

    // The clothing is made additive before the whole figure turns grey, and must keep its material
    // while the hair changes.
    caster->ClearBlack(UnitLayer::Clothing, true);
    caster->ShowGreyColor(true);
    EXPECT_EQ(Layer(UnitLayer::Clothing).material, Material::Additive);
    EXPECT_EQ(Layer(UnitLayer::Hair).material, Material::Grey);

    caster->EquipWeapon(0, 0);
    driver.Step(0.5f);
    EXPECT_FALSE(Layer(UnitLayer::Weapon).sprite);
    EXPECT_EQ(caster->F_Effect->ChildCount(), 0u);
}

TEST_F(CharacterLooksTest, TitlesAndFacesStandOverHim)
{
    User& user = *caster->mUser;
    // A title needs both an id and a record. The small one has both and is shown; the VIP one has
    // only its record and the down one only its id, so they stay hidden.
    user.titleId = user.titleIds = user.smTitleId = user.downTitleId = 1;
    user.mPlayerTitle = user.mPlayerTitles = {.shape = 6004, .anicount = 2};
    user.mSmlayerTitle = user.mVidlayerTitle = {.titleName = "Duke", .color = 1};
    caster->mUnitCard->SetTilte();
    AwaitDownloads();
    caster->mUnitCard->UseFace(Key::F1);
    driver.Step(1);
    EXPECT_EQ(caster->Obj->Find("F_SmTitleImageObj")->GetAll<TextRenderer>().at(0)->Text(),
              "<color=#FFD84A>Duke</color>");
    EXPECT_FALSE(Shows("F_VipTitleImageObj", "S_LooksText")) << "without its id";
    EXPECT_FALSE(Shows("F_DownTitleImageObj", "S_LooksText")) << "without its record";
    const auto heightOf = [&](const char* slot) { return caster->Obj->Find(slot)->Position().y; };
    EXPECT_NEAR(heightOf("F_TitleImageObjs") - heightOf("F_TitleImageObj"), 0.9f, 0.2f) << "the first one's height";

    EXPECT_TRUE(Shows("F_HpMpObj", "F_NNFace"));
    // The face is still there after one second and gone after 8.5.
    driver.Step(7.5f);
    EXPECT_FALSE(Shows("F_HpMpObj", "F_NNFace"));
}

TEST_F(CharacterLooksTest, AMonstersBarIsFullUntilHeIsHurt)
{
    const ZCSlider& bar = Part<ZCSlider>(*enemy, "F_HpSlider");
    // Health was 9000. The maximum becomes 36000 and health rises to 18000, yet the bar stays
    // full, because nothing has been lost. The fall to 9000 shows 0.25, and from then on a rise
    // counts too: 27000 shows 0.75.
    enemy->UpdateAttr(EAttr::Maxhp, 4 * health);
    enemy->UpdateAttr(EAttr::Hp, 2 * health);
    EXPECT_EQ(bar.Value(), 1);
    enemy->UpdateAttr(EAttr::Hp, health);
    EXPECT_EQ(bar.Value(), 0.25f);
    enemy->UpdateAttr(EAttr::Hp, 3 * health);
    EXPECT_EQ(bar.Value(), 0.75f);
}

TEST_F(CharacterLooksTest, NamesFollowTheKindOfUnit)
{
    // SetInfo is called before the text is read because the tests write straight into the unit's
    // record, which doesn't redraw the card.
    const auto nameOf = [](const Unit& unit)
    {
        unit.mUnitCard->SetInfo();
        return Part<ZCText>(unit, "F_TextName").Text();
    };
    const Unit& villager = UnitOf(BattleDriver::villager);
    villager.mUser->name = "3.5";
    villager.mUser->u16Showhp = 0;
    EXPECT_EQ(nameOf(villager), "");
    EXPECT_FALSE(villager.Obj->Find("F_HpSlider")->IsActive());

    enemy->ActorType = EActorType::PET;
    enemy->actorName = "Fang";
    enemy->mUser->masterName = "Liu";
    for (const auto& [level, name] : {std::pair{0, "Fang(Liu)"}, {9, "<color=#4A7CFF>Fang(Liu)</color>"}})
    {
        enemy->mUser->lv = level;
        EXPECT_EQ(nameOf(*enemy), name);
    }
    // A level turns the text into health, maximum and level, here 75, 9000 and 12.
    enemy->UpdateAttr(EAttr::Lv, 12);
    enemy->UpdateAttr(EAttr::Hp, 75);
    EXPECT_EQ(Part<ZCText>(*enemy, "F_BigTextHp").Text(), "75/9000/12");

    // Of another nation, but in the player's union.
    enemy->ActorType = EActorType::PLAYER;
    enemy->mUser->nation = caster->mUser->nation + 1;
    enemy->mUser->UniionName = caster->mUser->UniionName = "Peach";
    for (const int32_t mode : {1, 2})
    {
        enemy->mUser->attackModel = mode;
        nameOf(*enemy);
        // The green part of the colour tells the two apart: above one half when the other's attack
        // mode is 1, not when it is 2.
        EXPECT_EQ(Part<ZCText>(*enemy, "F_TextName").GetColour().g > 0.5f, mode == 1);
    }
    enemy->ActorType = EActorType::MONSTER;
}
