#include "save/Unanswered.h"

#include "common/Requests.h"
#include "engine/Background.h"
#include "engine/files/Files.h"
#include "engine/Platform.h"
#include "net/dispatch/MessageManage.h"
#include "net/Envelope.h"
#include "net/ErrorCode.h"
#include "net/NetworkComponent.h"
#include "protocol/C2F_ConsumeCrystal.h"
#include "protocol/C2F_ReadData.h"
#include "protocol/R2C_Login.h"
#include "save/HotManage.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"

#include <random>
#include <ranges>

namespace
{
constexpr size_t mostOnTheirWay = 64; // the server remembers no more

/// Below 0 and, as it begins anywhere, new.
int32_t NewNumber()
{
    static uint32_t last = std::random_device{}();
    return static_cast<int32_t>(++last | 0x80000000);
}

std::string Body(const SharedMessage& request, int32_t number)
{
    *Envelope::Find<int32_t>(request, Envelope::RpcId) = number;
    std::vector<uint8_t> body;
    Encode(request, body);
    return {body.begin(), body.end()};
}
} // namespace

Unanswered::Unanswered()
{
    Session::onReceive = [](const SharedMessage& message) { return Instance().Settle(message); };
}

int32_t Unanswered::Ask(SharedMessage request, const Deed& then, bool waits)
{
    const auto session = NetworkComponent::Instance().mFirstSession;
    const bool hasLine = session && session->IsConnected();
    if (!hasLine && !waits)
    {
        if (session) session->Send(request); // which tells the player
        return 0;
    }
    const int32_t number = MessageManage::AnswersAgain() ? NewNumber() : Session::NextRpcId();
    Waiting().push_back({number, std::string(request.Type().name), Body(request, number), then.Name(), then.Details()});
    record.AddSaves();
    asked.push_back(number);
    if (!sending.IsRunning()) sending = Routines::Start(this, SaveAndSend(), "what leaves once it is saved");
    return number;
}

int32_t Unanswered::FindRepeated(const SharedMessage& request)
{
    const auto backwards = std::views::reverse(Waiting());
    const auto last = std::ranges::find(backwards, request.Type().name, &UnansweredRequests::Request::type);
    if (last == backwards.end() || last->body != Body(request, last->number)) return 0;
    Session::TellOfRepeat();
    return last->number;
}

/// The game may be killed as soon as the server has heard of them. So they are on the disk by then, with all that the
/// device did for them in the same frame.
Routine Unanswered::SaveAndSend()
{
    while (!asked.empty())
    {
        co_await NextFrame();
        if (Save_File::IsQuit()) co_return asked.clear(); // other records have come, which don't know of it
        const size_t count = asked.size();                // others may follow while these are written
        BataManager::Instance().SaveDataImmediate();
        while (true)
        {
            Background writing(
                [folder = Platform::Get().writableFolder / PlayerSlot::GetSaveUid()]
                {
                    Files::Settle(folder);
                    return !Files::Holds(folder);
                });
            if (co_await writing) break;
            co_await RealSeconds(5); // the disk refuses it, which the player is told
        }
        const std::vector<int32_t> saved(asked.begin(), asked.begin() + count);
        asked.erase(asked.begin(), asked.begin() + count);
        const auto waiting = Waiting();
        for (size_t i = 0; i < std::min(waiting.size(), mostOnTheirWay); ++i)
            if (std::ranges::count(saved, waiting[i].number) > 0) Send(waiting[i]);
    }
}

bool Unanswered::Settle(const SharedMessage& reply)
{
    const int32_t* number = Envelope::Find<int32_t>(reply, Envelope::RpcId);
    if (!number || *number == 0) return true;
    auto& waiting = Waiting();
    const auto found = std::ranges::find(waiting, *number, &UnansweredRequests::Request::number);
    if (found == waiting.end()) return *number > 0 || reply.As<R2C_Login>();
    const int32_t error = *Envelope::Find<int32_t>(reply, Envelope::Error);
    // It came before the login that is on its way, and will be sent again then.
    if (*number < 0 && error == ErrorCode::ERR_ConnectGateKeyError) return false;
    if (error == 0) HotManage::Instance().Count(*found, reply);
    const Deed then(std::move(found->deed), std::move(found->details));
    waiting.erase(found);
    record.AddSaves();
    if (waiting.size() >= mostOnTheirWay) Send(waiting[mostOnTheirWay - 1]);
    then.Do(error == 0);
    return true;
}

bool Unanswered::Awaits(const Deed& deed)
{
    const std::string subject = deed.Subject();
    const auto isSame = [&](const UnansweredRequests::Request& request)
    { return request.deed == deed.Name() && Deed(request.deed, request.details).Subject() == subject; };
    return !subject.empty() && std::ranges::any_of(Waiting(), isSame);
}

void Unanswered::OnLogin()
{
    server = HotManage::GetCurrServerId();
    isDue = MessageManage::AnswersAgain();
    if (!isDue) Waiting().clear();
    SendAgain();
}

void Unanswered::OnCity()
{
    isInCity = true;
    SendAgain();
}

void Unanswered::SendAgain()
{
    if (!isInCity || !std::exchange(isDue, false)) return;
    const auto waiting = Waiting();
    for (size_t i = 0; i < std::min(waiting.size(), mostOnTheirWay); ++i) Send(waiting[i]);
    // Answered behind them, it tells just what the city has heard of by then.
    const auto settle = [](const F2C_ReadData& dealings) { RoleManager::Instance().mArchiveDataList.Settle(dealings); };
    ZCommonFunction::Send(C2F_ReadData{}, {}, settle);
}

void Unanswered::Send(const UnansweredRequests::Request& request)
{
    if (std::ranges::count(asked, request.number) > 0) return;
    const auto session = NetworkComponent::Instance().mFirstSession;
    const MessageType* type = FindMessageType(request.type);
    if (!type || !session || session->IsDisposed()) return;
    const SharedMessage message(*type);
    Decode({reinterpret_cast<const uint8_t*>(request.body.data()), request.body.size()}, *type, message.Data());
    // The server may have taken them already, which this number doesn't change.
    if (message.As<C2F_ConsumeCrystal>() && Deed(request.deed, request.details).IsOver())
        static_cast<C2F_ConsumeCrystal*>(message.Data())->num = 0;
    session->Send(message);
}
