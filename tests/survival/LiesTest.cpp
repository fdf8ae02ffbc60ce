/*
 * Plays a server that sends nonsense: from each of five starting places, message types are filled
 * with extreme numbers and handed to their handlers. Tell walks the field descriptions of a
 * message and writes the lie into each field according to its C++ type, going down into nested
 * records. The test reaches the place by driver commands, dispatches seven lies per type and lets
 * the game run a little before the next type. It asserts nothing about the outcome itself: a crash
 * or an escaping exception is what fails it.
 */
#include "app/Driver.h"
#include "app/DriverCommands.h"
#include "net/dispatch/OpcodeTypeComponent.h"
#include "net/Envelope.h"
#include "protocol/G2C_LoginGate.h"
#include "records/online/CityManage.h"

#include <gtest/gtest.h>
#include <limits>

namespace
{
/// What a message claims: one value for its ids, and one for all other numbers.
struct Lie
{
    int64_t id, number;
};

// Clamps to the range of the field's type, so that the extremes stay extreme: INT64_MAX becomes
// 2147483647 in an int32_t, where a bare cast would give -1.
template <class Number>
Number Within(int64_t value)
{
    using Limits = std::numeric_limits<Number>;
    return static_cast<Number>(std::clamp<int64_t>(value, Limits::lowest(), Limits::max()));
}

void Tell(const MessageType& type, void* message, Lie lie)
{
    for (const MessageField& field : type.fields)
    {
        // Fields numbered from Envelope::RpcId upward keep what a fresh message holds.
        if (field.Number() >= Envelope::RpcId) continue; // it is no refusal
        VisitField(field, message,
                   [&](auto& value)
                   {
                       using Value = std::decay_t<decltype(value)>;
                       // The order of the branches matters: bool and int64_t are integral too, so
                       // they must be caught before the general branch. A type that no branch
                       // names stays untouched.
                       if constexpr (std::is_same_v<Value, bool>)
                           value = lie.number != 0;
                       else if constexpr (std::is_same_v<Value, float>)
                           value = static_cast<float>(lie.number);
                       else if constexpr (std::is_same_v<Value, int64_t>)
                           value = lie.id;
                       else if constexpr (std::is_integral_v<Value>)
                           value = Within<Value>(lie.number);
                       else if constexpr (std::is_same_v<Value, RecordsOf>)
                       {
                           // A list gets two records with the same id, so handlers meet duplicates
                           // as well.
                           value.resize(field.kind == MessageField::Record ? 1 : 2);
                           for (size_t i = 0; i < value.size(); ++i) Tell(value.Type(), value.Data(i), lie);
                       }
                       else if constexpr (std::is_same_v<Value, std::vector<int32_t>>)
                           value = {Within<int32_t>(lie.number), Within<int32_t>(lie.number)};
                       else if constexpr (std::is_same_v<Value, std::vector<int64_t>>)
                           value = {lie.id, lie.id};
                   });
    }
}

struct Place
{
    const char* name;
    std::vector<const char*> way; // from the city
};
void PrintTo(const Place& place, std::ostream* out) { *out << place.name; }
} // namespace

/// A server may say what it likes: the game goes on, and the player's city with it.
class LiesTest : public testing::TestWithParam<Place>
{
protected:
    Driver driver;
};

INSTANTIATE_TEST_SUITE_P(In, LiesTest,
                         testing::Values(Place{"City", {"rich 10"}}, Place{"World", {"rich 10", "world 5 5"}},
                                         Place{"Village", {"rich 10", "tilemap"}},
                                         Place{"Battle",
                                               {"rich 10", "battle 2 1", "wait CombatInfoPanel", "step 0.6",
                                                "press CombatInfoPanel/F_SafariBtn", "wait MainCobatPanel/F_StateText",
                                                "step 2"}},
                                         Place{"Siege", {"rich 10", "besiege 111 4"}}),
                         [](const auto& info) { return info.param.name; });

TEST_P(LiesTest, NoMessageHarmsTheDevice)
{
    driver.EnterCity();
    for (const char* command : GetParam().way) DriverCommands::Run(driver, command);
    // With an id that the city really has, a lie can get past a lookup and reach the code that
    // uses the numbers. There must be a hero by now.
    const int64_t known = CityManage::Instance().mHeroInfoList[0]->id;
    constexpr int64_t least = INT64_MIN, most = INT64_MAX;
    for (const MessageType* type : AllMessageTypes())
    {
        if (type == &G2C_LoginGate::Type) continue; // with another lord the game ends
        // The way is not walked again after a restart, so the remaining types meet the scene that
        // Restart leaves.
        if (driver.HasEnded()) driver.Restart();
        for (const Lie lie :
             {Lie{0, 0}, {-1, -1}, {least, least}, {most, most}, {known, 0}, {known, least}, {known, most}})
        {
            // Each lie gets a message of its own, so nothing that a handler does to one shows in
            // the next.
            const SharedMessage message(*type);
            Tell(*type, message.Data(), lie);
            OpcodeTypeComponent::Instance().GoAction(message);
        }
        driver.Step(0.02f); // it may lead elsewhere: the next ones speak of a scene that is gone
    }
}
