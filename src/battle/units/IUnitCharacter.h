#pragma once

#include "battle/units/Commands.h"

#include <any>
#include <map>

template <class T>
using UCommandHandler = std::function<ECommandReply(T)>;

/// Knows who carries out which kind of command.
class IUCommandReceiver
{
public:
    /// The first one for a kind stays.
    template <class T>
    void AddCommand(UCommandHandler<T> handler)
    {
        mCommands.try_emplace(T::Command, std::move(handler));
    }

    template <class T>
    ECommandReply Command(T command) const
    {
        const auto found = mCommands.find(T::Command);
        if (found == mCommands.end()) return ECommandReply::N;
        if (const auto* handler = std::any_cast<UCommandHandler<T>>(&found->second))
            return (*handler)(std::move(command));
        return RefuseMismatch(TypeName<T>(), T::Command);
    }

private:
    static ECommandReply RefuseMismatch(std::string_view type, EUCommand kind);

    std::map<EUCommand, std::any> mCommands;
};

/// Somebody who takes commands.
class IUnitCharacter
{
public:
    IUnitCharacter(int32_t id, int64_t guid) : GUID(guid), Id(id) {}

    template <class T>
    ECommandReply Command(T command)
    {
        return Receiver.Command(std::move(command));
    }

    int64_t GUID; // the server's entity
    int32_t Id;   // its row, in the table of its kind
    IUCommandReceiver Receiver;
};
