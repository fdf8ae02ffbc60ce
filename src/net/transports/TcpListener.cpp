/*
 * Accepts TCP connections one after another and hands each socket to a callback. The handlers hold
 * the state weakly, so the chain ends once its owners let go of it.
 */
#include "engine/Guarded.h"
#include "net/transports/Asio.h"

using boost::asio::ip::tcp;
using boost::system::error_code;

TcpListener::TcpListener(const IPEndPoint& local, Accepted accepted)
    : state(new State{tcp::acceptor(Sockets(), ToAsio<tcp>(local)), boost::asio::steady_timer(Sockets()),
                      std::move(accepted)})
{
    AcceptNext(state);
}

void TcpListener::AcceptNext(const std::shared_ptr<State>& state)
{
    const std::weak_ptr<State> waiting = state;
    state->socket.async_accept(
        [waiting](error_code error, tcp::socket socket)
        {
            const auto state = waiting.lock();
            if (!state) return;
            if (!error)
            {
                // A failing callback costs just its own connection; the next accept follows
                // anyway.
                Guarded("accepted", [&] { state->accepted(std::move(socket)); });
                return AcceptNext(state);
            }
            // No more files can be opened, for example: that passes.
            Log::Error(fmt::format("accept error {}", error.message()));
            // Without the pause a lasting error would have the accept fail again and again in a
            // tight loop.
            state->pause.expires_after(std::chrono::milliseconds(100));
            state->pause.async_wait(
                [waiting](error_code)
                {
                    if (const auto state = waiting.lock()) AcceptNext(state);
                });
        });
}
