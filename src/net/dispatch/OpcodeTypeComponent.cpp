/*
 * Turns an opcode and its bytes into a message object and hands that object to whoever waits for
 * it. Read takes an object from GetInstance, decodes into it and strips the tags. GoAction then
 * serves the callbacks that await this answer's number, next the local callback of the type, and
 * last the registered handler or, without one, the event of the type's name.
 */
#include "net/dispatch/OpcodeTypeComponent.h"

#include "engine/Guarded.h"
#include "framework/Debuge.h"
#include "framework/PlayerManager.h"
#include "net/dispatch/PlainTexts.h"
#include "net/Envelope.h"
#include "protocol/Codec.h"
#include "protocol/Dump.h"

#include <algorithm>
#include <fmt/format.h>

SharedMessage OpcodeTypeComponent::GetInstance(uint16_t opcode)
{
    const MessageType* type = FindMessageType(opcode);
    if (!type)
    {
        Debuge::LogError(fmt::format("找不到opcode={}", opcode));
        return {};
    }
    // Events hold their message until the next frame, so several are on their way at a time.
    constexpr size_t mostKept = 32;
    std::vector<SharedMessage>& kept = typeMessages[opcode];
    // An object is free when only this list holds it. The copy that is returned makes it shared,
    // so it is not decoded into again until all its holders have let go.
    const auto free = std::ranges::find_if_not(kept, &SharedMessage::IsShared);
    if (free != kept.end()) return *free;
    const SharedMessage message(*type);
    // With 32 objects all in use, the next one is still handed out but not kept, so a burst does
    // not enlarge the list for good.
    if (kept.size() < mostKept) kept.push_back(message);
    return message;
}

SharedMessage OpcodeTypeComponent::Read(uint16_t opcode, std::span<const uint8_t> body)
{
    SharedMessage message = GetInstance(opcode);
    if (!message) throw MalformedMessage("no such message");
    Decode(body, message.Type(), message.Data());
    MakePlain(message.Type(), message.Data());
    return message;
}

void OpcodeTypeComponent::ProtocolsOpcodeAndAction(const MessageType& type, Handler handler)
{
    if (!mEventDict.try_emplace(type.opcode, std::move(handler)).second)
        Debuge::LogError(fmt::format("{}已经注册过了方法", type.name));
}

void OpcodeTypeComponent::ProtocolsLocalOpcodeAndAction(const MessageType& type, Owner owner, Handler callback)
{
    mLocalEventDict[type.opcode] = {std::move(owner), std::make_shared<const Handler>(std::move(callback))};
}

void OpcodeTypeComponent::AwaitAnswer(int32_t number, Owner owner, Handler callback)
{
    std::vector<LocalCallback>& waiting = answers[number];
    // An owner has one callback for each number: asking again replaces the earlier one, while
    // other owners that wait for the same number stay.
    std::erase_if(waiting, [&](const LocalCallback& each) { return each.owner.Address() == owner.Address(); });
    waiting.push_back({std::move(owner), std::make_shared<const Handler>(std::move(callback))});
}

void OpcodeTypeComponent::ForgetAnswers()
{
    std::erase_if(answers, [](const auto& each) { return each.first > 0; });
}

void OpcodeTypeComponent::GoAction(const SharedMessage& message)
{
    const MessageType& type = message.Type();
    // Extracting takes the entry out of the map before a callback runs. So each is called once,
    // and a callback that awaits the same number again starts a new entry without disturbing this
    // loop.
    if (const int32_t* number = Envelope::Find<int32_t>(message, Envelope::RpcId))
        if (const auto answer = answers.extract(*number))
            for (const LocalCallback& each : answer.mapped())
                if (!each.owner.IsGone()) Guarded(type.name, [&] { (*each.call)(message); });
    if (const auto local = mLocalEventDict.find(type.opcode); local != mLocalEventDict.end())
    {
        if (local->second.owner.IsGone())
            mLocalEventDict.erase(local);
        else
            Guarded(type.name, [&, call = local->second.call] { (*call)(message); });
    }
    if (const auto handler = mEventDict.find(type.opcode); handler != mEventDict.end())
        Guarded(type.name, [&, call = handler->second] { call(message); });
    else
    {
        if (const std::string_view line = LogLineOf(type); !line.empty())
            PlayerManager::Log(line);
        else if (Log::Enabled())
            Debuge::Log(fmt::format("<color=red>没有找到协议头={}  协议类型为={}</color>", type.opcode, type.name));
        // Without a handler the event is raised here, and a refusal raises none. A registered
        // handler has to raise it itself.
        if (!Envelope::IsRefusal(message)) PlayerManager::Send(std::string(type.name), {message});
    }
}

void OpcodeTypeComponent::OnDispose()
{
    mLocalEventDict.clear();
    answers.clear();
    typeMessages.clear();
    mEventDict.clear();
}
