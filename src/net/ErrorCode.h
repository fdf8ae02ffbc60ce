#pragma once

#include <cstdint>
#include <stdexcept>
#include <string>

/// Numbers that the client and the servers give to failures.
namespace ErrorCode
{
inline constexpr int32_t ERR_Success = 0;
inline constexpr int32_t ERR_MyErrorCode = 100000;
inline constexpr int32_t ERR_ActorNoMailBoxComponent = 100003;
inline constexpr int32_t ERR_ActorRemove = 100004;
inline constexpr int32_t ERR_PacketParserError = 100005;
inline constexpr int32_t ERR_ConnectGateKeyError = 100105;
inline constexpr int32_t ERR_RpcFail = 102001;
inline constexpr int32_t ERR_ReloadFail = 102003;
inline constexpr int32_t ERR_ActorLocationNotFound = 102004;
inline constexpr int32_t ERR_KcpCantConnect = 102005;
inline constexpr int32_t ERR_KcpChannelTimeout = 102006;
inline constexpr int32_t ERR_KcpRemoteDisconnect = 102007;
inline constexpr int32_t ERR_PeerDisconnect = 102008;
inline constexpr int32_t ERR_SocketCantSend = 102009;
inline constexpr int32_t ERR_SocketError = 102010;
inline constexpr int32_t ERR_KcpWaitSendSizeTooLarge = 102011;
inline constexpr int32_t ERR_SessionDisposed = 102225;
inline constexpr int32_t ERR_WebsocketPeerReset = 103001;
inline constexpr int32_t ERR_WebsocketMessageTooBig = 103002;
inline constexpr int32_t ERR_WebsocketError = 103003;
inline constexpr int32_t ERR_WebsocketConnectError = 103004;
inline constexpr int32_t ERR_WebsocketSendError = 103005;
inline constexpr int32_t ERR_WebsocketRecvError = 103006;
inline constexpr int32_t ERR_Exception = 200000;
inline constexpr int32_t ERR_NotFoundActor = 200002;
inline constexpr int32_t ERR_AccountOrPasswordError = 200102;

// A socket's own failures, as texts and handlers expect them.
inline constexpr int32_t NetworkReset = 10052;
inline constexpr int32_t ConnectionReset = 10054;
inline constexpr int32_t ConnectionRefused = 10061;

/// Up to ERR_Exception a call itself has failed; above, the server has refused what was asked.
constexpr bool IsRpcNeedThrowException(int32_t error) { return error != ERR_Success && error <= ERR_Exception; }

/// The number of a failure that the system reported as errno.
int32_t OfSocket(int systemError);
} // namespace ErrorCode

/// A call that has failed.
struct RpcException : std::runtime_error
{
    RpcException(int32_t error, const std::string& message)
        : std::runtime_error("Error: " + std::to_string(error) + " Message: " + message), Error(error)
    {
    }
    int32_t Error;
};
