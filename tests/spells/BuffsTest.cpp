/*
 * Tests buffs by what can be seen of the unit that has them: its state, its colour and the effects
 * attached to it. Buffs reach the enemy in two ways: as state bits, as the server sets them, which
 * last until the bit is cleared, or as timed buffs from the caster, which run out by themselves
 * and can change health. The tests step the driver after a change and then compare a short text of
 * the enemy's looks.
 */
#include "battle/buffs/BuffScripts.h"
#include "battle/buffs/UnitBuff.h"
#include "tests/spells/SpellFixture.h"

class BuffsTest : public OnBattlefield
{
protected:
    /// As the server does.
    void Set(E_PlayAttTimestamp kind, bool isOn)
    {
        // The bit changes first because RemoveBuff is given no kind: the state has to show already
        // what has ended.
        int64_t& bits = enemy->mUser->tstampState;
        bits = isOn ? bits | 1 << kind : bits & ~(1 << kind);
        if (isOn)
            enemy->AddBuff(kind, false);
        else
            enemy->RemoveBuff();
        driver.Step(0.1f);
    }
    // Leaves tstampState alone, so such a buff ends by its own time and not by a cleared bit.
    void Inflict(E_PlayAttTimestamp kind, float seconds, std::vector<attrs_Data> effects = {}) const
    {
        enemy->AddBuff(kind, buff_data(caster.Get(), kind, seconds, EBuffDestroyType::REMOVE_TIMEEND, 1, 0, effects));
    }
    // Sums up the body in one string with a fixed word order, so it can be compared whole. A tint
    // is told by the channel that is lowered: red below half reads as green. Each child of
    // F_Effect adds a plus sign.
    std::string Looks() const
    {
        const SpriteRenderer& body = *enemy->AnimationSprite;
        std::string looks(EnumName(enemy->FSM()).substr(4));
        if (body.material == Material::Grey) looks += " grey";
        if (body.colour.r < 0.5f) looks += " green";
        if (body.colour.g < 0.5f) looks += " red";
        if (body.colour.a < 1) looks += " faint";
        return looks + std::string(enemy->F_Effect->ChildCount(), '+');
    }
    UnitBuff& Buffs() const { return *enemy->mActorBuff; }
};

TEST_F(BuffsTest, TheBodyShowsTheStrongestOfWhatTheServerHasSet)
{
    // The rows build on each other, as a bit stays set until a later row clears it. Greenpoison
    // stays on under the others, so its green has to come back after Paralysis and again after
    // Erythrotoxin. Setting SPIDERWEB twice must not add a third plus sign. The last row is still
    // faint 0.1 seconds after its bit was cleared.
    const std::tuple<E_PlayAttTimestamp, bool, const char*> steps[] = {
        {ATT_PLAYTIMESTAMP_Greenpoison, true, "IDLE green"},   {ATT_PLAYTIMESTAMP_Paralysis, true, "PARALY grey"},
        {ATT_PLAYTIMESTAMP_Paralysis, false, "IDLE green"},    {ATT_PLAYTIMESTAMP_Erythrotoxin, true, "IDLE red"},
        {ATT_PLAYTIMESTAMP_Petrifaction, true, "PARALY grey"}, {ATT_PLAYTIMESTAMP_Frozenice, true, "PARALY+"},
        {ATT_PLAYTIMESTAMP_Petrifaction, false, "PARALY+"},    {ATT_PLAYTIMESTAMP_SPIDERWEB, true, "PARALY++"},
        {ATT_PLAYTIMESTAMP_SPIDERWEB, true, "PARALY++"},       {ATT_PLAYTIMESTAMP_Frozenice, false, "IDLE red+"},
        {ATT_PLAYTIMESTAMP_SPIDERWEB, false, "IDLE red"},      {ATT_PLAYTIMESTAMP_Erythrotoxin, false, "IDLE green"},
        {ATT_PLAYTIMESTAMP_Greenpoison, false, "IDLE"},        {ATT_PLAYTIMESTAMP_Resurrectioncd, true, "IDLE"},
        {ATT_PLAYTIMESTAMP_ForbidMove, true, "FIXBODY"},       {ATT_PLAYTIMESTAMP_ForbidMove, false, "IDLE"},
        {ATT_PLAYTIMESTAMP_Invisible, true, "STEALTH faint"},  {ATT_PLAYTIMESTAMP_Invisible, false, "IDLE faint"}};
    for (const auto& [kind, isOn, looks] : steps)
    {
        Set(kind, isOn);
        EXPECT_EQ(Looks(), looks) << EnumName(kind) << " " << isOn;
    }
    // The list is empty although the bit of Resurrectioncd is still set: that kind leaves no buff
    // in it.
    EXPECT_TRUE(Buffs().GetAllBuff().empty());
    Set(ATT_PLAYTIMESTAMP_Topspeed, true);
    driver.Step(31);
    EXPECT_TRUE(Buffs().FindBuff(ATT_PLAYTIMESTAMP_Topspeed)) << "only the server ends it";
    EXPECT_EQ(Looks(), "IDLE");
}

TEST_F(BuffsTest, TheClientsOwnLastTheirTimeAndTakeEffectAtIntervals)
{
    Inflict(ATT_PLAYTIMESTAMP_Paralysis, 2);
    driver.Step(1.5f);
    // The second buff restarts the time and does not add to it. The enemy is still held 1.8
    // seconds later and free at 2.2, which is 3.7 after the first; a sum would have held him until
    // 4.
    Inflict(ATT_PLAYTIMESTAMP_Paralysis, 2);
    driver.Step(1.8f);
    EXPECT_EQ(Looks(), "PARALY grey");
    driver.Step(0.4f);
    EXPECT_EQ(Looks(), "IDLE");
    EXPECT_EQ(enemy->mUser->tstampState, 0);

    // Equal bounds take chance out of the damage: three hits of 20 within the 3.5 seconds make 60.
    Inflict(ATT_PLAYTIMESTAMP_Greenpoison, 3.5f, {{.valueType = 3, .minValue = 20, .maxValue = 20}});
    driver.Step(5);
    EXPECT_EQ(enemy->GetAttr(EAttr::Hp), health - 60);
    Inflict(ATT_PLAYTIMESTAMP_RestoringHp, 2.5f, {{.value = 12, .attr = EAttr::Hp}});
    driver.Step(4);
    EXPECT_EQ(enemy->GetAttr(EAttr::Hp), health - 56);

    const attrs_Data deadly{.valueType = 3, .minValue = health, .maxValue = health};
    // Either effect alone is enough to kill, so he dies while the buff still has one left to
    // apply. The web has to go with him, or the text would end in a plus sign.
    Inflict(ATT_PLAYTIMESTAMP_Greenpoison, 9, {deadly, deadly});
    Inflict(ATT_PLAYTIMESTAMP_SPIDERWEB, 9);
    driver.Step(1.5f);
    EXPECT_EQ(Looks(), "DEAD") << "killed within his buffs' own update";
    EXPECT_FALSE(Buffs().AddBuff(ATT_PLAYTIMESTAMP_Topspeed, buff_data(ATT_PLAYTIMESTAMP_Topspeed)));
}

TEST_F(BuffsTest, AShieldOpensRestsAndFlinches)
{
    Set(ATT_PLAYTIMESTAMP_BUBBLEDEFENCE, true);
    caster = enemy;
    Rehearse({32});
    Cast(32);
    Cast(32);
    driver.Step(1);
    // Two casts on top of the bubble already set must still leave a single effect object. The test
    // stops here otherwise, since child 0 is read next.
    ASSERT_EQ(Looks(), "IDLE+");
    const FrameAnimatorModes* bubble = enemy->F_Effect->Child(0).Get<FrameAnimatorModes>();
    auto& script = dynamic_cast<MagicShieldBuff&>(*Buffs().FindBuff(ATT_PLAYTIMESTAMP_BUBBLEDEFENCE)->currBuffBranch);
    // The same call gives two clips: the first hit plays "start" and the next one, made once
    // "course" is running, plays "hit".
    for (const char* clip : {"start", "hit"})
    {
        script.Hit();
        EXPECT_TRUE(bubble->IsPlay(clip));
        driver.Step(1.5f);
        EXPECT_TRUE(bubble->IsPlay("course"));
    }
    Set(ATT_PLAYTIMESTAMP_Invisible, true);
    EXPECT_LT(bubble->GetSpriteRenderer()->colour.a, 1);
    Set(ATT_PLAYTIMESTAMP_BUBBLEDEFENCE, false);
    // The bubble can still be read because it is switched off and not destroyed. The enemy is
    // still invisible at this point, so the alpha of 1 has to be put back when the shield ends.
    EXPECT_FALSE(bubble->Object().IsActive());
    EXPECT_EQ(bubble->GetSpriteRenderer()->colour.a, 1) << "for its next user";
}
