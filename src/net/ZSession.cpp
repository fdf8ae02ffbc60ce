/*
 * Sends messages through the main session or over UDP, and handles those that arrive. Run has Read
 * turn the bytes into a typed message, then shows its tip, logs it and passes it to CallProAction.
 * A message that can't be read is reported, fails the main session, raises "NetworkError" and goes
 * no further.
 */
#include "net/ZSession.h"

#include "engine/Failures.h"
#include "framework/PlayerManager.h"
#include "net/dispatch/MessageLog.h"
#include "net/Envelope.h"
#include "net/ErrorCode.h"
#include "net/NetworkComponent.h"
#include "net/transports/UDPClient.h"
#include "protocol/Codec.h"
#include "protocol/R2C_Register.h"
#include "protocol/R2C_ResetPassword.h"

#include <fmt/format.h>

namespace
{
constexpr uint16_t lastGameOpcode = 10'000;

SharedMessage Read(uint16_t opcode, std::span<const uint8_t> body)
{
    // 10000 itself is refused without a lookup, 10001 is looked up; both a refused and an unknown
    // opcode throw below.
    const MessageType* type = opcode > lastGameOpcode ? FindMessageType(opcode) : nullptr;
    if (!type) throw MalformedMessage("no such message");
    SharedMessage message(*type);
    Decode(body, *type, message.Data());
    return message;
}
} // namespace

void ZSession::Send(MessageRef message)
{
    const auto session = NetworkComponent::Instance().mFirstSession;
    if (session && message.type.opcode > lastGameOpcode) session->Send(message);
}

void ZSession::SendUdp(MessageRef message) { UDPManage::Instance().Send(message); }

void ZSession::Run(uint16_t opcode, std::span<const uint8_t> body)
{
    SharedMessage message;
    try
    {
        // Only the reading stands in the try, so an exception from the later steps isn't taken for
        // an unreadable message.
        message = Read(opcode, body);
    }
    catch (const std::exception& failure)
    {
        Failures::Report(fmt::format("opcode: {} {}", opcode, failure.what()));
        if (const auto session = NetworkComponent::Instance().mFirstSession)
            session->Fail(ErrorCode::ERR_PacketParserError);
        return PlayerManager::Send("NetworkError", {ErrorCode::ERR_SessionDisposed});
    }
    NetworkComponent::Instance().ShowTipOf(message);
    MessageLog::Received("收到协议", message, body.size() + sizeof(opcode));
    HotfixMessageManage::Instance().CallProAction(message);
}

void HotfixMessageManage::CallProAction(const SharedMessage& message)
{
    const bool isAccount = message && (message.As<R2C_Register>() || message.As<R2C_ResetPassword>());
    // isAccount comes first, so the Error field is read only from the two types tested above. An
    // Error of 0 or less raises the event, 1 doesn't.
    if (isAccount && *Envelope::Find<int32_t>(message, Envelope::Error) < 1)
        PlayerManager::Send("R2C_Register", {message});
}
