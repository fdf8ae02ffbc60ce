/*
 * Casts skills with known recipes and follows them through the list of running effects and through
 * what they do to the enemy. On the battlefield the tests look at stages, places and leftovers; in
 * the temple, where no server answers, they look at the health, state and cell that the client
 * itself works out. Rehearse or Learn usually comes before a cast so that its files are loaded and
 * the seconds counted are the skill's own. Time moves only through the driver, so a stage is seen
 * when a step brings it.
 */
#include "assets/frames/AnimatorUtility.h"
#include "battle/buffs/UnitBuff.h"
#include "battle/effects/EffectManage.h"
#include "battle/effects/SkillDamageData.h"
#include "battle/maps/Pathfinder.h"
#include "battle/units/skills/UnitSkill.h"
#include "config/DataManager.h"
#include "config/tables/SkillTables.h"
#include "engine/controls/ZCText.h"
#include "tests/LogLines.h"
#include "tests/spells/SpellFixture.h"

using testing::HasSubstr;

class PresentationTest : public OnBattlefield
{
protected:
    /// What is seen of a cast: "c" for each effect at the caster, "f" for one that flies, "t" for one at the enemy, and
    /// "!" when the results show.
    std::string Watch(int32_t skillId)
    {
        Rehearse({skillId});
        ZTInput& units = ZTInput::Instance();
        // The damage is queued before the cast under a fresh tag, so a record left by an earlier
        // skill can't be taken for this one's. When the record is gone, the results have been
        // shown.
        units.AddSkillFlyData(DamageFlyData{.entityId = 99, .tag = ++tag});
        const Vector2 from = caster->Pos();
        // Effects numbered up to here belong to earlier casts. The number moves on with each new
        // effect, so a stage that lasts many steps is written once.
        int last = ZEffect::Instance().GetInstanceID();
        Cast(skillId, tag);
        std::string seen;
        // Watches for at least 50 steps, one second, since a skill may show nothing at first or at
        // all, and for at most 250, five seconds, in case an effect never ends.
        for (int step = 0; step < 250 && (step < 50 || !Effects().empty()); ++step, driver.Step(0.02f))
        {
            for (const auto& effect : Effects())
            {
                if (effect->GUID <= last) continue;
                last = effect->GUID;
                const bool flies = effect->mData.effectAtt.fly != EFlyType::STAY;
                // Flight is asked first, because a missile also starts near the caster. The
                // distance is measured from where he stood before the cast, as some skills move
                // him.
                seen += flies ? 'f' : (effect->mStartPos - from).Length() < 0.2f ? 'c' : 't';
            }
            // Looked at after the effects of the same step, so a stage that begins together with
            // the results is written before the "!".
            if (!units.GetSkillDamageData(tag) && seen.find('!') == seen.npos) seen += '!';
        }
        return Effects().empty() ? seen : seen + " and something stays";
    }

    int64_t tag = 0;
};

TEST_F(PresentationTest, EachRecipeShowsItsStagesInTheirOrderAndLeavesNothing)
{
    // "cft!" reads as a glow at the caster, a missile, a burst at the enemy and then the results;
    // "cffff!" has four missiles. Without a "!" the damage record was still waiting when the watch
    // ended.
    const std::pair<int32_t, const char*> cases[] = {
        {1, "!"},     {10000, "!"},   {67, "!"},    {2, "cft!"},  {3, "ct!"},   {4, "c!"},    {8, "!"},
        {9, "c"},     {10, "cffff!"}, {11, "c!"},   {14, "ft!"},  {15, "ft!"},  {17, "c"},    {18, "c"},
        {19, "c!"},   {20, "ft!"},    {22, "c!"},   {23, "c"},    {24, "ct!"},  {25, "c!"},   {28, "!"},
        {30, "ct!"},  {32, ""},       {36, "c"},    {38, "ct!"},  {40, "c"},    {43, "cft!"}, {45, "ct!"},
        {49, "ft"},   {53, "cct!"},   {56, "!"},    {65, "ct!"},  {81, "cft!"}, {101, "f!"},  {102, "ft!"},
        {103, "ft!"}, {1001, "cft!"}, {5907, "t!"}, {6037, "ct!"}};
    for (const PlatformEnum platform : {PlatformEnum::MOBILE, PlatformEnum::PC})
    {
        DataManager::Instance().usePlatform = platform;
        // The whole table runs as on a mobile; on a PC four of its skills are repeated and must
        // look the same.
        for (const auto& [skill, seen] : cases)
            if (platform == PlatformEnum::MOBILE || skill == 2 || skill == 15 || skill == 24 || skill == 103)
                EXPECT_EQ(Watch(skill), seen) << "skill " << skill << " on " << EnumName(platform);
    }

    const Vector2 start = caster->Pos();
    // These two come after the table because they move the units: the enemy goes from cell 12 to
    // cell 10, beside the caster at 9, and then the caster himself leaves his place.
    EXPECT_EQ(Watch(59), "ct!");
    EXPECT_EQ(enemy->Cell(), caster->Cell() + (Vector2{1, 0})) << "pulled";
    EXPECT_EQ(Watch(60), "c!");
    EXPECT_NE(caster->Pos(), start) << "blinked";
}

TEST_F(PresentationTest, CastsLandWhereTheyWereAimedAndEndWithTheScene)
{
    Rehearse({2, 3, 10, 19, 103});
    Cast(3);
    Cast(19); // which is aimed in another way
    driver.Step(0.8f);
    // Skill 19 has no stage at the enemy, so the effect found there belongs to skill 3: the second
    // cast hasn't changed the aim of the first.
    EXPECT_EQ(Effects().back()->mStartPos, enemy->Pos());
    driver.Step(2);

    // The command names a cell and no target, and the cell isn't the enemy's. The launch mode is
    // changed in a copy of the skill's data.
    USCommand atCell{.skillId = 103, .centerPosX = 11, .centerPosY = 10, .lv = 1, .animDir = 2};
    SkillData stone = ZTInput::GetOtherSkillData(103, 1);
    stone.launch_mode = LaunchMode::Unaimed;
    EffectManage::PlaySkill(atCell, stone, caster.Get());
    // Holding the pointers keeps the stages alive after the list has dropped them, so their last
    // positions can be read. The set also counts a stage once, however many steps it lasts.
    std::set<std::shared_ptr<EffectBase>> stages;
    for (int step = 0; step < 100; ++step, driver.Step(0.02f)) stages.insert(Effects().begin(), Effects().end());
    EXPECT_EQ(stages.size(), 2u);
    for (const auto& stage : stages) EXPECT_LT((stage->Position() - MapManage::CellToWorld(11, 10)).Length(), 0.2f);

    Cast(10);
    // He moves while the first stage still glows, before the missiles exist.
    caster->SetPos(caster->Pos() + Vector2{0, 1});
    while (Effects().back()->mData.effectAtt.fly == EFlyType::STAY) driver.Step(0.02f);
    EXPECT_EQ(Effects().back()->mStartPos, caster->CenterPos()) << "a volley leaves from where he is by then";
    driver.Step(2);

    Cast(2);
    while (Effects().front()->mData.effectAtt.fly == EFlyType::STAY) driver.Step(0.02f);
    // Clearing happens in mid-flight, when the end of the missile would otherwise bring on the
    // burst.
    ZEffect::Instance().Clear();
    EXPECT_TRUE(Effects().empty()) << "the missile doesn't burst";
}

TEST_F(PresentationTest, ACastSurvivesThoseWhomItConcerns)
{
    Rehearse({2, 3});
    LogLines log;
    Cast(2);
    while (Effects().front()->mData.effectAtt.fly == EFlyType::STAY) driver.Step(0.02f);
    // The target goes while the missile is in the air. The sounds of both the cast and the blast
    // must still be logged.
    ZTInput::Instance().DestoryUnit(*enemy);
    driver.Step(2);
    EXPECT_TRUE(Effects().empty()) << "the missile comes down where he stood";
    EXPECT_THAT(log.Take(), testing::AllOf(HasSubstr("skill_cast.wav"), HasSubstr("skill_blast.wav")));

    enemy = &AddEnemy(3, 12);
    Cast(3);
    const Handle<SceneObject> glow = Effects().front()->Obj();
    // The style is read while the effect still owns the object. Once the caster is gone, asking
    // for the same style must hand out this very object again; otherwise the check below would
    // prove nothing about sharing.
    const int style = glow->Get<FrameAnimatorModes>()->effectId;
    ZTInput::Instance().DestoryUnit(*caster);
    ASSERT_EQ(EffectManage::LoadEffect("17", style, TypePlayModel::SCENE, -1, 0), glow.Get());
    driver.Step(1);
    EXPECT_TRUE(Effects().empty());
    EXPECT_TRUE(glow->IsActive()) << "its next user keeps what went back to the pool with the caster";

    // The enemy has to be alive here, since Cast reads his cell and GUID; only the caster is
    // missing.
    for (const DB_MAGICDBProperty& skill : DB_MAGICDBAsset::Instance().ProList) Cast(skill.ID32());
    driver.Step(4);
    EXPECT_TRUE(Effects().empty()) << "without a caster";
}

class TempleSkillsTest : public InTemple
{
protected:
    // Health lost over the given time: 0 for a miss or a dodge, negative if the skill healed.
    int64_t Lost(int32_t skillId, float seconds = 2.5f)
    {
        const int64_t before = enemy->GetAttr(EAttr::Hp);
        Cast(skillId);
        driver.Step(seconds);
        return before - enemy->GetAttr(EAttr::Hp);
    }
    // The skill goes into both the user's record and the unit's own list, and its files are
    // awaited so that the next cast is timed fairly.
    void Learn(int32_t skillId, int32_t level)
    {
        caster->mUser->SetSkillValue({.skillId = skillId, .level = level});
        caster->mActorSkill->AddSkill(ZTInput::NewSkillData(skillId, -1, level));
        AwaitDownloads();
    }
};

TEST_F(TempleSkillsTest, TheClientStrikesHoldsAndPushes)
{
    Learn(38, 2);
    Learn(36, 3);
    Learn(40, 4);
    EXPECT_EQ(Lost(38), 30);
    EXPECT_EQ(Lost(36), 120);

    // The hold is looked at 4.2 and 5.2 seconds after the cast began, one moment on either side of
    // its end.
    EXPECT_EQ(Lost(40, 4.2f), 0);
    EXPECT_EQ(enemy->FSM(), FSM_PARALY);
    driver.Step(1);
    EXPECT_EQ(enemy->FSM(), FSM_IDLE) << "four seconds after the cast's end";

    // These deal the skill's base damage, which is none: the enemy dodges.
    const ZCText& blow = Part<ZCText>(*enemy, "F_FlyText");
    // Skill 52 marks the limit of a reach: it strikes at five cells and not at six.
    for (const auto& [skill, away, isStruck] : {std::tuple{52, 6, false},
                                                {52, 5, true},
                                                {11, 6, true},
                                                {25, 3, true},
                                                {39, 1, true},
                                                {43, 3, true},
                                                {53, 1, true}})
    {
        PutEnemy(static_cast<float>(away));
        Rehearse({skill});
        Lost(skill, 1.5f);
        EXPECT_EQ(!blow.Text().empty(), isStruck) << skill << " at " << away;
        EXPECT_TRUE(enemy->mActorBuff->GetAllBuff().empty()) << skill << " holds only whom it hurts";
        // Lets the flying text fade, or the next row would find this one's and count it as a
        // strike.
        driver.Step(2);
    }

    // From three cells away the enemy stays where he is; from two he is pushed to four.
    for (const auto& [from, to] : {std::pair{3.0f, 3.0f}, {2.0f, 4.0f}})
    {
        PutEnemy(from);
        Lost(9);
        EXPECT_EQ(enemy->Cell().x - caster->Cell().x, to);
    }
}

TEST_F(TempleSkillsTest, AWallOfFireBurnsItsCellsOnceAndNeverHeals)
{
    const auto burns = [&]
    { return HasAny(Pathfinder::Instance().GetNode(enemy->Cell())->nodeType, NodeType::FireWall); };
    Rehearse({23});
    Lost(23, 1.5f);
    EXPECT_TRUE(Effects().empty() && !burns()) << "not for who hasn't learnt it";

    Learn(23, 5);
    EXPECT_GT(Lost(23), 0);
    EXPECT_TRUE(burns());
    // With this much defence the burn must come to exactly 0, as a negative damage would add
    // health.
    enemy->UpdateAttr(EAttr::Mac, 500);
    enemy->UpdateAttr(EAttr::Maxmac, 500);
    EXPECT_EQ(Lost(23, 8), 0);
    // The second cast came 2.5 seconds after the first and has added no flames. At 10.5 seconds
    // the first five still burn, and at 12 they are gone, so it hasn't prolonged them either.
    EXPECT_EQ(Effects().size(), 5u);
    driver.Step(1.5f);
    EXPECT_TRUE(Effects().empty() && !burns()) << "after eleven seconds";
}
