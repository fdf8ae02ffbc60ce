/*
 * Tests effects and sounds from their start to their end: flying effects, those announced by id,
 * local ones, particles, rising numbers and footsteps. A manager starts something, the driver is
 * stepped through its lifetime, and the test checks where it is and whether it has gone. Flying
 * effects and numbers that have finished are switched off and can still be read, so the checks ask
 * what is active. Frames and clips can arrive late, so downloads are awaited where the timing
 * depends on them.
 */
#include "battle/effects/CarryEffectData.h"
#include "battle/effects/EffectManage.h"
#include "battle/effects/EffectMsg.h"
#include "battle/effects/numbers/ZTFlyword.h"
#include "battle/effects/sounds/MusicMsg.h"
#include "common/Sprites.h"
#include "engine/drawing/ParticleSystem.h"
#include "engine/scene/Scene.h"
#include "framework/PlayerManager.h"
#include "framework/window/ZCMainCanvas.h"
#include "tests/spells/SpellFixture.h"
#include "ui/feedback/FlyTextView.h"

class EffectsTest : public InTemple
{
protected:
    // Sets up a flight from the caster towards the enemy, with a bend point 2 units up. targetPos
    // is filled in either way but Target only on request, so a case can have a place to fly to
    // without a unit to touch. The returned pointer keeps the effect readable after it has ended.
    std::shared_ptr<EffectBase> Launch(const EffectAttribute& rules, bool hasTarget) const
    {
        constexpr int bolt = 6002;
        EffectData data;
        data.effectObj = EffectManage::LoadEffect("17", bolt, TypePlayModel::SCENE, -1, 0);
        data.birthPos = caster->Pos();
        data.forward = {1, 0};
        data.targetPos = enemy->Pos();
        data.BezierPos = caster->Pos() + Vector2{1, 2};
        data.effectAtt = rules;
        if (hasTarget) data.Target = enemy->mUser;
        return ZEffect::Instance().AddEffect(data);
    }
    // The entity goes into the table first, since CreateEffectEnitity is given nothing but the id.
    // A second call with the same id replaces the entity there.
    static void Announce(uint32_t id, int32_t style, UnitAnimationEnum action)
    {
        const auto effect = std::make_shared<EffectEntity>();
        effect->entityId = id;
        effect->effectEntityId = style;
        effect->action = static_cast<int32_t>(action);
        effect->Pos({20, 0, 24});
        Users::Instance().effectEntitys[id] = effect;
        EffectMsg::Instance().CreateEffectEnitity(id);
    }
    // Counts animators and not effects: one effect can own several. Inactive ones are left out, so
    // an object resting in the pool does not count.
    static size_t Playing(int style)
    {
        const auto all = Scene::Active().GetAll<FrameAnimatorModes>();
        return std::ranges::count_if(all,
                                     [&](auto* one) { return one->effectId == style && one->Object().IsActive(); });
    }
};

TEST_F(EffectsTest, EachWayOfFlyingGoesWhereItShouldAndEndsByItsRule)
{
    using enum EFlyType;
    struct Case
    {
        const char* name;
        EffectAttribute rules;
        bool hasTarget;
        float east, highest; // where it is after two seconds, and how far it has risen
        bool hasEnded;
    };
    const auto stops = EFlyObjDeadType::UntilColliderTar;
    // A fly_speed of 1 covers 1.5 units a second: "time" gets 1.5 in its one second and "no rule"
    // gets 3 in two, past its fly_dis of 1. The enemy is about 1.8 to the east, where the flights
    // that reach him stop. "no touch" could cover 6 units but waits at 1.8 without ending. The
    // curve of "bow" is pulled towards a point 2 up and so peaks at about half of that.
    const Case cases[] = {
        {"time", {.fly = LINE, .fly_speed = 1, .last_time = 1}, false, 1.5f, 0, true},
        {"distance", {.fly = NoTargetLINE, .fly_speed = 1, .fly_dis = 0.9f}, false, 0.9f, 0, true},
        {"destination", {.fly = LINE, .fly_speed = 50, .targetPos = enemy->Pos()}, false, 1.8f, 0, true},
        {"no rule", {.fly = LINE, .fly_speed = 1, .fly_dis = 1, .dead = EFlyObjDeadType::None}, false, 3, 0, false},
        {"touch", {.fly = PURSUE, .fly_speed = 2, .dead = stops, .affect = EAffect::Enem}, true, 1.8f, 0, true},
        {"no touch", {.fly = LINE, .fly_speed = 2, .dead = stops}, true, 1.8f, 0, false},
        {"throw", {.fly = THROW, .fly_speed = 1}, true, 1.8f, 0.36f, true},
        {"bow", {.fly = BEZIER, .fly_speed = 4}, false, 1.8f, 0.98f, false},
    };
    for (const Case& one : cases)
    {
        const auto effect = Launch(one.rules, one.hasTarget);
        const Handle<SceneObject> object = effect->Obj();
        // A hundred steps of 0.02 make up the two seconds, small enough not to miss the peak. At a
        // speed of 50 a step is still 1.5 units, so "destination" has to be held at 1.8 when its
        // second step would reach 3.
        float highest = 0;
        for (int step = 0; step < 100; ++step, driver.Step(0.02f))
            highest = std::max(highest, effect->Position().y - caster->Pos().y);
        EXPECT_NEAR(effect->Position().x - caster->Pos().x, one.east, 0.11f) << one.name;
        EXPECT_NEAR(highest, one.highest, 0.1f) << one.name;
        EXPECT_EQ(Effects().empty(), one.hasEnded) << one.name;
        EXPECT_NE(object->IsActive(), one.hasEnded) << one.name;
        EXPECT_EQ(object->Position().Flat(), effect->Position()) << one.name << ": it doesn't move in the pool";
        // Takes out the flights that have not ended. Left in, they would keep the list filled and
        // the next case would seem never to end.
        effect->Clear();
    }
}

TEST_F(EffectsTest, TheServersEffectsComeAndGo)
{
    constexpr int ring = 2659, spark = 6003;
    Announce(5, ring, UnitAnimationEnum::idle);
    // One ring is made of several animators, 4 to 8 here, so their number is remembered and
    // compared below.
    const size_t flames = Playing(ring);
    EXPECT_THAT(flames, testing::AllOf(testing::Gt(3u), testing::Le(8u)));
    Announce(5, ring, UnitAnimationEnum::idle);
    EXPECT_EQ(Playing(ring), flames) << "a second ring under one id";
    EffectMsg::Instance().RemoveSkillEffectData(5);
    EXPECT_EQ(Playing(ring), 0u);

    // The three styles share id 7, each replacing the one before. Their depth must be the one
    // worked out for the spot they lie on, with an offset of -0.01.
    for (const int flat : {24406, 24408, 24411})
    {
        Announce(7, flat, UnitAnimationEnum::idle);
        const Handle<SceneObject> mark = Users::Instance().GetEffect(7)->effectObj;
        const float ground = ZCommonFunction::GetPositionLayerSize(mark->Position().Flat(), -0.01f, 0);
        EXPECT_NEAR(mark->Position().z, ground, 0.001f) << flat;
    }
    // A style that yields no object still leaves its entity in the table, so GetEffect can be
    // followed here.
    Announce(6, 987654, UnitAnimationEnum::idle);
    EXPECT_FALSE(Users::Instance().GetEffect(6)->effectObj);
    Rehearse({102}); // which shows the spark
    // The first spark, with 1 and no time, is gone after 2 seconds. The second, with -1 and a time
    // of 3, is still there then and gone at 3.2.
    EffectMsg::Instance().PlayEffectLocal(spark, 1, 0.5f, 0);
    EffectMsg::Instance().PlayEffectLocal(spark, -1, 0.5f, 3);
    driver.Step(2);
    EXPECT_EQ(Playing(spark), 1u);
    driver.Step(1.2f);
    EXPECT_EQ(Playing(spark), 0u);

    EXPECT_FALSE(EffectManage::LoadEffect("18", 1, TypePlayModel::SCENE, -1, 0));
    SceneObject& embers = *Handle(EffectManage::LoadEffect("19", 1, TypePlayModel::UI, -1, 0));
    embers.Get<CarryEffectData>()->SettingPlayModel(PlayAnimModel::Panel);
    // 26 stops the particles and 27 starts them. In this order the second pass shows that a
    // stopped system plays again.
    for (const int32_t setting : {26, 27})
    {
        driver.Step(0.1f);
        PlayerManager::Send("EffectSystemSettingEvent", {setting});
        driver.Step(0.1f);
        EXPECT_EQ(embers.Get<ParticleSystem>()->IsPlaying(), setting == 27);
    }
}

TEST_F(EffectsTest, ThoseWhoseFramesCannotBeHadGoBack)
{
    constexpr int meteors = 6116;
    // Lets earlier downloads finish first, so that the empty path affects just those requested
    // from here on.
    AwaitDownloads();
    SceneManager::Instance().ResServerPath.clear();
    Cast(4); // its effect has no time to live: it ends with its last frame
    EffectMsg::Instance().PlayEffectLocal(meteors, 1, 0.5f, 0);
    // Both are there while their frames are awaited. Without this check the zeros below could also
    // mean that neither had ever started.
    ASSERT_EQ(Effects().size() + Playing(meteors), 2u);
    AwaitDownloads();
    driver.Step(0.2f);
    EXPECT_TRUE(Effects().empty());
    EXPECT_EQ(Playing(meteors), 0u);
}

TEST_F(EffectsTest, ANumberRisesFadesAndGoesBack)
{
    ZTFlyword::Instance().Play("125", EFlyDamageType::TYPE_REVERT_HP, enemy->Pos());
    const FlyTextView& view = *ZCMainCanvas::Instance().Object().GetAll<FlyTextView>().at(0);
    const auto cells = view.F_FlyImage->Parent()->Children();
    // Three digits and the sign make 4. Only active cells are counted, as the row can hold unused
    // ones.
    EXPECT_EQ(std::ranges::count_if(cells, &SceneObject::IsActive), 4) << "with its sign";
    const float start = view.Object().Position().y;
    // In the first second the number rises about 50 and loses more than half its opacity; by 1.3
    // seconds it is switched off.
    driver.Step(1);
    EXPECT_NEAR(view.Object().Position().y - start, 50, 2);
    EXPECT_LT(view.canvasGroup->Alpha(), 0.5f);
    driver.Step(0.3f);
    EXPECT_FALSE(view.IsActive());

    ZTFlyword::Instance().Play("9", EFlyDamageType::TYPE_AVATAR_CRIT, enemy->Pos());
    EXPECT_EQ(Playing(6003), 1u) << "its row's effect, also when its strip is first loaded";
}

TEST_F(EffectsTest, StepsSoundWhileTheCharacterWalksAndCountedSoundsEnd)
{
    MusicMsg& sounds = MusicMsg::Instance();
    // He runs and stands again before the clip has loaded, so its arrival must not start the
    // steps. The source may not exist yet, hence the null check below.
    sounds.MainPlayerStatusSound(FSM_RUN);
    sounds.MainPlayerStatusSound(FSM_IDLE);
    AwaitDownloads();
    const AudioSource* late = caster->Obj->Get<AudioSource>();
    EXPECT_FALSE(late && late->IsPlaying()) << "he stands again when the sound has come";
    // The clip is loaded by now, so the steps must sound at once, without another wait.
    sounds.MainPlayerStatusSound(FSM_RUN);
    const AudioSource& steps = *Handle(caster->Obj->Get<AudioSource>());
    EXPECT_TRUE(steps.IsPlaying() && steps.Loops());
    sounds.MainPlayerStatusSound(FSM_IDLE);
    EXPECT_FALSE(steps.IsPlaying());

    // Gives the first playing source under "EffectSource", or null when all are silent. Footsteps
    // play on the caster's own object and are not found here.
    const auto heard = []
    {
        const auto sources = ZTAudio::Instance().Object().Find("EffectSource")->GetAll<AudioSource>();
        const auto found = std::ranges::find_if(sources, &AudioSource::IsPlaying);
        return found == sources.end() ? nullptr : *found;
    };
    // This play fetches the clip, so that the counted one below is not delayed by a download. It
    // is then stopped, or it could be taken for the sound of the missing row.
    sounds.PlaySoundControlId("WalkStoneL", 1);
    AwaitDownloads();
    ZTAudio::Instance().StopAudio();
    sounds.PlaySound(4711);
    driver.Step(0.3f);
    EXPECT_FALSE(heard()) << "no other row stands in for a missing one";
    // Three plays are still heard after 1.6 seconds and are over by 2.4, so the count ends the
    // sound without a call to stop it.
    sounds.PlaySoundControlId("WalkStoneL", 3);
    driver.Step(1.6f);
    EXPECT_TRUE(heard());
    driver.Step(0.8f);
    EXPECT_FALSE(heard());
}
