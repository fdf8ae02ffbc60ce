#pragma once

#include "protocol/Message.h"

#include <initializer_list>
#include <span>
#include <vector>

/// What happens when a message arrives: its log line; nothing more when it is a refusal (its `error` is not 0); the
/// code; the tip; and the event of its name, which carries it. One with code, a tip or a second event has a row:
///
///     const MessageTable kCityMessages = {
///         Row<F2C_SettingAutoBuild>().Tip("1876"),
///         Row<G2C_UploadingPeople>(OnPeople),
///         Row<F2C_DrillSoldier>().Raises("DrillSoldier"), // beside its own
///     };
///     static void OnPeople(CityManage& city, const G2C_UploadingPeople& msg) { city.mUserData.maxPeople = msg.num; }
///
/// The code takes the manager that it changes and the message, or the message alone. When it returns false, neither tip
/// nor event follow. A window takes the message by its type, also one without a row:
/// `On(&AuxiliarySystemPanel::TakeSelection)`. What shows records needs none of these events: it hears "RecordsTold"
/// once for all the code that has run in a frame.
///
/// What is kept of a message goes into CityManage as it came; a list that each login tells has its line in
/// login/ToldLists.cpp, too. What needs tables, events or a scene stands in the feature, as ItemRules and WorldObjects
/// do.
struct MessageRow
{
    using Code = void (*)();

    const MessageType& type;
    Code code = nullptr;
    bool (*call)(Code code, const void* message) = nullptr;
    const char* tip = "";
    const char* event = ""; // beside its own
    bool takesRefusals = false;
    int32_t logNumber = 0; // by which its log line can be picked out

    constexpr MessageRow Tip(const char* key) const
    {
        MessageRow row = *this;
        row.tip = key;
        return row;
    }
    constexpr MessageRow Raises(const char* name) const
    {
        MessageRow row = *this;
        row.event = name;
        return row;
    }
    /// The same for a message whose `error` is not looked at.
    constexpr MessageRow WhateverError() const
    {
        MessageRow row = *this;
        row.takesRefusals = true;
        return row;
    }
    constexpr MessageRow LoggedAs(int32_t number) const
    {
        MessageRow row = *this;
        row.logNumber = number;
        return row;
    }
};

template <IsMessage T>
MessageRow Row()
{
    return {T::Type};
}

/// Whether the code lets the tip and the event follow.
template <class Run>
bool GoesOn(Run run)
{
    if constexpr (std::is_same_v<decltype(run()), bool>) return run();
    run();
    return true;
}

template <IsMessage T, class Result, class Manager>
MessageRow Row(Result (*code)(Manager&, const T&))
{
    return {T::Type, reinterpret_cast<MessageRow::Code>(code), [](MessageRow::Code code, const void* message)
            {
                const auto run = reinterpret_cast<Result (*)(Manager&, const T&)>(code);
                return GoesOn([&] { return run(Manager::Instance(), *static_cast<const T*>(message)); });
            }};
}

template <IsMessage T, class Result>
MessageRow Row(Result (*code)(const T&))
{
    return {T::Type, reinterpret_cast<MessageRow::Code>(code), [](MessageRow::Code code, const void* message)
            {
                const auto run = reinterpret_cast<Result (*)(const T&)>(code);
                return GoesOn([&] { return run(*static_cast<const T*>(message)); });
            }};
}

/// With the code as a lambda.
template <IsMessage T, class Code>
    requires requires(Code code) { +code; }
MessageRow Row(Code code)
{
    return Row<T>(+code);
}

/// Makes the rows the handlers of their messages. The rows must stay.
void RegisterMessages(std::span<const MessageRow> rows);

/// The messages of a feature, in the file of their code. The table lists itself, and must stay.
class MessageTable
{
public:
    MessageTable(std::initializer_list<MessageRow> rows);
    MessageTable(const MessageTable&) = delete;

    /// All the tables that there are.
    static void RegisterAll();
    /// Once a frame: raises "RecordsTold" when a row's code has run since the last time.
    static void TellOfRecords();

private:
    const std::vector<MessageRow> rows;
};
