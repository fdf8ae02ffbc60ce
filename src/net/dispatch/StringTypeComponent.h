#pragma once

#include "framework/managers/ZSingleton.h"
#include "protocol/Message.h"

#include <functional>
#include <map>
#include <string>

/// Finds replies and their handlers by the name of their type, for a peer that sends no opcodes.
class StringTypeComponent final : public ZSingleton<StringTypeComponent>
{
public:
    using Handler = std::function<void(MessageRef)>;

    /// The first registration of a type counts; a later one is only logged.
    template <IsMessage T>
    void ProtocolsOpcodeAndAction(std::function<void(const T&)> callBack)
    {
        Register(T::Type,
                 [callBack = std::move(callBack)](MessageRef reply) { callBack(*static_cast<const T*>(reply.data)); });
    }

    /// None when the type was never registered.
    const MessageType* GetType(const std::string& name) const;
    /// A new message of the type; none after `Init` until the type is registered again.
    SharedMessage GetInstance(const std::string& name) const;
    void GoAction(const std::string& name, MessageRef response) const;

    /// Forgets the handlers. The names keep their types.
    void Init();

private:
    void Register(const MessageType& type, Handler handler);

    std::map<std::string, const MessageType*, std::less<>> opcodeTypes;
    std::map<std::string, Handler, std::less<>> mEventDict;
};
