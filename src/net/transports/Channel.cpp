/*
 * Holds what all transports share: the life of a channel and the service's map of channels by
 * number. A new channel enters through Keep, and disposing it takes it out again through Forget.
 * Errors and packets pass from the transport to the callbacks here.
 */
#include "net/transports/Channel.h"

#include "engine/Failures.h"
#include "engine/Guarded.h"
#include "net/ErrorCode.h"

AChannel::AChannel(AService& service, Type type, IPEndPoint remote, int64_t id)
    : Id(id), ChannelType(type), RemoteAddress(remote), service(service)
{
}

void AChannel::Dispose()
{
    if (!MarkDisposed()) return;
    // The service's map may hold the last reference, and Forget drops it; this one keeps the
    // object alive for OnDispose.
    const auto self = shared_from_this();
    service.Forget(*this);
    OnDispose();
}

void AChannel::OnError(int32_t code)
{
    Error = code;
    if (errorCallback) errorCallback(code);
}

void AChannel::OnRead(Packet packet)
{
    try
    {
        if (readCallback) readCallback(packet);
    }
    catch (const std::exception& failure)
    {
        Failures::Report(fmt::format("ip: {} {}", RemoteAddress.ToString(), failure.what()));
    }
}

std::shared_ptr<AChannel> AService::ConnectChannel(const std::string& address)
{
    return ConnectChannel(NetworkHelper::ToIPEndPoint(address));
}

std::shared_ptr<AChannel> AService::GetChannel(int64_t id) const
{
    const auto found = channels.find(id);
    return found == channels.end() ? nullptr : found->second;
}

void AService::Remove(int64_t id)
{
    if (const auto channel = GetChannel(id)) channel->Dispose();
}

void AService::Dispose()
{
    // The loop ends because each channel's Dispose erases it from the map.
    if (!MarkDisposed()) return;
    while (!channels.empty()) channels.begin()->second->Dispose();
    OnDispose();
}

void AService::Keep(std::shared_ptr<AChannel> channel)
{
    // An earlier channel of the same number hears of a disconnection and is disposed before the
    // new one takes its place.
    if (const auto replaced = GetChannel(channel->Id))
    {
        replaced->OnError(ErrorCode::ERR_PeerDisconnect);
        replaced->Dispose();
    }
    channels[channel->Id] = std::move(channel);
}

void AService::OnAccept(std::shared_ptr<AChannel> channel)
{
    Keep(channel);
    if (acceptCallback) Guarded("accepted", [&] { acceptCallback(channel); });
}

void AService::Forget(const AChannel& channel)
{
    const auto found = channels.find(channel.Id);
    // The address is compared too, so a channel that was never kept can't remove another with its
    // number.
    if (found != channels.end() && found->second.get() == &channel) channels.erase(found);
}
