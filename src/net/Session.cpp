/*
 * Carries requests and replies over one channel. Call numbers a request, holds back an exact
 * repeat and remembers the packet in asked; Send packs a message and gives it to the channel. Run
 * decodes what arrives, clears the matching entry and passes the message to onReceive, the tips,
 * the log and the handlers. Whichever way the session ends, Dispose does its work once and
 * releases the requests still open.
 */
#include "net/Session.h"

#include "engine/Failures.h"
#include "engine/input/PointerInput.h"
#include "framework/Debuge.h"
#include "framework/PlayerManager.h"
#include "net/dispatch/MessageLog.h"
#include "net/dispatch/OpcodeTypeComponent.h"
#include "net/Envelope.h"
#include "net/ErrorCode.h"
#include "net/NetworkComponent.h"
#include "net/transports/ByteHelper.h"
#include "protocol/C2R_Heartbeat.h"
#include "protocol/Codec.h"

#include <fmt/format.h>

int32_t Session::NextRpcId()
{
    // Unsigned, so that running over is well defined: after 2,147,483,647 the numbers turn
    // negative.
    static uint32_t last = 0;
    return static_cast<int32_t>(++last);
}

void Session::Start()
{
    // The session owns the channel, so callbacks that held the session strongly would keep both
    // alive. The lock keeps it alive while Run or OnError disposes of it. A shared_ptr must own
    // the session already, so this can't move into the constructor.
    const std::weak_ptr<Session> session = weak_from_this();
    channel->readCallback = [session](Packet packet)
    {
        if (const auto alive = session.lock()) alive->Run(packet);
    };
    channel->errorCallback = [session](int32_t code)
    {
        if (const auto alive = session.lock()) alive->OnError(code);
    };
    channel->Start();
}

int32_t Session::Call(MessageRef request, int32_t& number)
{
    const auto last = asked.find(&request.type);
    if (last != asked.end() && IsConnected())
    {
        // Takes the old number first, so that the packets differ only where the contents do. If
        // request 7 is open and the same is asked again, 7 comes back and nothing is sent; with
        // other contents it leaves under a new number, say 8, and replaces the entry.
        number = last->second.number;
        if (Pack(request) == last->second.packet)
        {
            TellOfRepeat();
            return number;
        }
    }
    number = NextRpcId();
    if (!Send(request)) return 0;
    // A type without a reply would have no answer to clear its entry, and heartbeats may be alike
    // but must still go out. At this point sending holds the packet that Send has just put
    // together.
    if (request.type.reply && &request.type != &C2R_Heartbeat::Type) asked[&request.type] = {number, sending};
    return number;
}

void Session::TellOfRepeat()
{
    if (PointerInput::isClicking) NetworkComponent::Instance().ShowTips("1901");
}

bool Session::Send(MessageRef message)
{
    if (!IsConnected())
    {
        PlayerManager::Send("NetworkError", {ErrorCode::ERR_SessionDisposed});
        Debuge::LogError("session已经被Dispose了");
        return false;
    }
    MessageLog::Sent("发送协议", message);
    if (onSend) onSend(message);
    channel->Send(Pack(message));
    return true;
}

// The buffer is reused, so the result holds good until the next Pack. The opcode takes the first
// two bytes, which Run skips with subspan(2).
const std::vector<uint8_t>& Session::Pack(MessageRef message)
{
    sending.clear();
    ByteHelper::Append(sending, message.type.opcode);
    Encode(message, sending);
    return sending;
}

void Session::Run(Packet packet)
{
    // Those from here on belong to the other transports and to the hot-fix layer.
    constexpr uint16_t firstForeignOpcode = 10'001;
    const auto opcode = ByteHelper::Read<uint16_t>(packet, 0);
    if (opcode >= firstForeignOpcode) return;

    SharedMessage message;
    try
    {
        message = OpcodeTypeComponent::Instance().Read(opcode, packet.subspan(2));
    }
    catch (const std::exception& failure)
    {
        Failures::Report(fmt::format("opcode: {} {} {}, ip: {}", opcode, NetworkComponent::Instance().Count(),
                                     failure.what(), channel->RemoteAddress.ToString()));
        return Fail(ErrorCode::ERR_PacketParserError);
    }

    const int32_t* number = Envelope::Find<int32_t>(message, Envelope::RpcId);
    // Cleared before the handlers run, so that one of them can send the same request again. A late
    // answer to 7 leaves the entry alone once 8 has replaced it.
    if (number && *number != 0)
        std::erase_if(asked, [number](const auto& last) { return last.second.number == *number; });
    if (onReceive && !onReceive(message)) return;
    NetworkComponent::Instance().ShowTipOf(message);
    MessageLog::Received("收到协议", message, packet.size());
    OpcodeTypeComponent::Instance().GoAction(message);
    const int32_t* error = Envelope::Find<int32_t>(message, Envelope::Error);
    // Comes after the handlers, and just for an answer whose Error is 0; a refusal raises no such
    // event here.
    if (number && *number != 0 && error && *error == 0) PlayerManager::Send("RequestOver", {*number});
}

void Session::OnError(int32_t code)
{
    if (code == ErrorCode::ConnectionReset)
        Debuge::LogError(fmt::format("服务器断开连接{}", code));
    else if (code == ErrorCode::ConnectionRefused)
        Debuge::LogError(fmt::format("IP:{} 连接失败 IP或端口不对或服务器没启动  失败码={}",
                                     channel->RemoteAddress.ToString(), code));
    else
        Debuge::LogError(fmt::format("报错了服务器断开连接{}", code));
    PlayerManager::Send("NetworkError", {code});
    Dispose();
}

void Session::Fail(int32_t code)
{
    // Unlike OnError this raises no "NetworkError", though Dispose still raises "RequestOver" for
    // open requests.
    channel->Error = code;
    Dispose();
}

void Session::Dispose()
{
    // Read first, because MarkDisposed sets it to 0 and Remove needs it below.
    const int64_t id = InstanceId();
    // Marking comes before the events: a handler that uses Call on this session now gets 0, so
    // asked doesn't change during the loop.
    if (!MarkDisposed()) return;
    // Remove drops the map's reference, which may be the last one, and the channel is still needed
    // after it.
    const auto self = shared_from_this();
    // Whether they were done, only the next login tells.
    for (const auto& [type, last] : asked) PlayerManager::Send("RequestOver", {last.number});
    OpcodeTypeComponent::Instance().ForgetAnswers();
    NetworkComponent::Instance().Remove(id);
    channel->Dispose();
}
