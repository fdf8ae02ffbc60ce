/*
 * Checks the state machine, the dispatch of commands and the limits of attributes without a
 * running game. The states write each entry, step and exit into a shared diary, so one string
 * shows the order of everything that happened.
 */
#include "battle/units/IUnitCharacter.h"
#include "battle/units/IUStateMachine.h"
#include "battle/units/UnitAttr.h"

#include <gmock/gmock.h>

namespace
{
using Diary = std::string;

struct Told final : IUState<Diary, int>
{
    std::function<void()> onEnter, onExit;

    void Enter() override { Note('+', onEnter); }
    void Execute() override { Note('.', {}); }
    void Exit() override { Note('-', onExit); }
    // Writes before it calls back, so a change of state made in the callback appears after the
    // entry that caused it.
    void Note(char what, const std::function<void()>& then) const
    {
        *Owner += what + std::to_string(Fsm);
        if (then) then();
    }
};
} // namespace

TEST(MachineTest, StatesFollowEachOtherAlsoWhenTheyChangeTheStateThemselves)
{
    Diary diary;
    IUStateMachine<Diary, int> machine(diary);
    for (const int id : {1, 2, 3, 9}) machine.AddState(id, std::make_unique<Told>());
    const auto state = [&](int id) { return static_cast<Told*>(machine.GetState(id)); };
    state(2)->onEnter = [&] { machine.ChangeState(3); };
    state(3)->onExit = [&] { machine.ChangeState(2); };
    // The id is taken, so the first state stays: its callback still fires below.
    machine.AddState(2, std::make_unique<Told>());
    machine.ChangeState(1);
    EXPECT_EQ(diary, "") << "it has no state to leave yet";

    machine.SetCurrState(state(1));
    machine.SetGlobalState(state(9));
    machine.Start();
    machine.ChangeState(7);
    machine.ChangeState(1);
    machine.Step();
    // Start enters the current state and then the global one. The unknown 7 does nothing, the
    // change to 1 leaves and enters it again, and a step runs 1 before 9.
    EXPECT_EQ(std::exchange(diary, ""), "+1+9-1+1.1.9");

    machine.ChangeState(2);
    EXPECT_EQ(machine.GetPrevStateID(), 2);
    machine.ChangeState(1);
    machine.Clear();
    machine.Step();
    // Entering 2 leads on to 3 at once. The change to 2 asked for while leaving 3 has no effect,
    // as the one to 1 is already under way. After Clear a step writes nothing.
    EXPECT_EQ(diary, "-1+2-2+3-3+1-1-9");
    EXPECT_EQ(std::pair(machine.GetCurrStateID(), machine.GetPrevStateID()), std::pair(0, 3));
}

TEST(MachineTest, ACommandReachesTheFirstHandlerOfItsOwnClass)
{
    IUnitCharacter character(1, 2);
    character.Receiver.AddCommand<BLINKCommand>([](BLINKCommand) { return ECommandReply::Y; });
    character.Receiver.AddCommand<BLINKCommand>([](BLINKCommand) { return ECommandReply::N; });
    EXPECT_EQ(character.Command(BLINKCommand{}), ECommandReply::Y);
    EXPECT_EQ(character.Command(ITCommand{}), ECommandReply::N) << "of the same kind";
    EXPECT_EQ(character.Command(TNCommand{}), ECommandReply::N);
}

TEST(AttributesTest, HealthIsNeverAboveItsMaximum)
{
    UnitAttr set;
    set.Update(EAttr::Maxhp, 100);
    set.Update(EAttr::Hp, 150);
    // Health above the maximum raises the maximum with it, while a lower maximum of 80 pulls the
    // health down.
    EXPECT_EQ(set.GetAttr(EAttr::Maxhp), 150);
    set.Update(EAttr::Maxhp, 80);
    EXPECT_EQ(set.GetAttr(EAttr::Hp), 80);
    EXPECT_EQ(set.GetAttr(EAttr::Mp), 0);
}
