// Packets per second between two ends on one machine, and the allocations that each of them costs.

#include "engine/Log.h"
#include "net/dispatch/OpcodeTypeComponent.h"
#include "net/NetworkComponent.h"
#include "net/transports/ByteHelper.h"
#include "net/transports/OneThreadSynchronizationContext.h"
#include "net/transports/TService.h"
#include "protocol/C2R_Heartbeat.h"
#include "protocol/Codec.h"
#include "protocol/G2C_OtherMove.h"

#include <atomic>
#include <benchmark/benchmark.h>
#include <cstdlib>
#include <new>

namespace
{
// Atomic, since operator new may be called from any thread.
std::atomic<int64_t> allocations = 0;
}

// Replaces the operator for the whole program, so the libraries' allocations with new count too.
// Direct calls of malloc and new with a special alignment pass it by.
void* operator new(size_t size)
{
    ++allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }

namespace
{
/// The game's session and a server end that counts what comes and sends moves of others.
struct Line
{
    // Returns only when both ends are connected, so that a measurement never includes the
    // connecting.
    Line()
    {
        Log::Enable(false);
        network.Awake(NetworkProtocol::TCP, 2);
        session = network.Create(server.LocalAddress().ToString());
        OpcodeTypeComponent::Instance().ProtocolsOpcodeAndAction(G2C_OtherMove::Type,
                                                                 [this](const SharedMessage&) { ++received; });
        while (!accepted || !network.IsOnline) Frame();
        // The opcode goes before the body. The packet is encoded once here, so Receive doesn't
        // measure the encoding.
        ByteHelper::Append(move, G2C_OtherMove::Type.opcode);
        Encode(G2C_OtherMove{.x = 1200, .y = 800, .orientation = 3, .entityId = 123'456'789, .isMove = true}, move);
    }

    // Drives both ends in turns. Whoever waits for a packet must go on calling this.
    void Frame()
    {
        OneThreadSynchronizationContext::Instance().Update();
        network.Update();
        server.Update();
    }

    // Counts the packets of both directions. It and accepted stand before server, whose callback
    // uses them, so they are made earlier and destroyed later.
    int64_t received = 0;
    std::shared_ptr<AChannel> accepted;
    // Port 0 lets the system choose a free one, which the constructor then asks for with
    // LocalAddress.
    TService server{2, NetworkHelper::ToIPEndPoint("127.0.0.1:0"), [this](std::shared_ptr<AChannel> channel)
                    {
                        accepted = channel;
                        channel->readCallback = [this](Packet) { ++received; };
                        channel->Start();
                    }};
    NetworkComponent& network = NetworkComponent::Instance();
    std::shared_ptr<Session> session;
    std::vector<uint8_t> move;
};

template <class Send>
void Run(benchmark::State& state, Line& line, Send send)
{
    constexpr int batch = 1000;
    const auto pass = [&]
    {
        // Relative to what has come so far: after 5,000 packets a pass waits for 6,000. A packet
        // that never arrived would keep the loop waiting for ever.
        const int64_t awaited = line.received + batch;
        for (int i = 0; i < batch; ++i) send();
        while (line.received < awaited) line.Frame();
    };
    for (int i = 0; i < 10; ++i) pass(); // until the buffers have their size
    // Read after the warm-up, so the growing of buffers isn't charged to the packets. What both
    // ends allocate is in the difference.
    const int64_t before = allocations;
    for (auto _ : state) pass();
    const double packets = static_cast<double>(state.iterations()) * batch;
    state.SetItemsProcessed(static_cast<int64_t>(packets));
    state.counters["allocations/packet"] = static_cast<double>(allocations - before) / packets;
}

void Receive(benchmark::State& state)
{
    // Static, because the library may call this function several times while it looks for a number
    // of iterations. The connection is made once.
    static Line line;
    Run(state, line, [&] { line.accepted->Send(line.move); });
}

void Send(benchmark::State& state)
{
    // The other direction: the session sends, and the server's readCallback counts. Unlike in
    // Receive, whatever Call does to make the packet is measured too.
    static Line line;
    Run(state, line, [&] { line.session->Call(C2R_Heartbeat{}); });
}
} // namespace

BENCHMARK(Receive);
BENCHMARK(Send);
BENCHMARK_MAIN();
