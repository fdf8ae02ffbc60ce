#include "server/frame/Answered.h"

#include "common/Texts.h"
#include "server/frame/Refusal.h"

namespace Server
{
namespace
{
struct Answered
{
    struct Reply
    {
        int32_t number = 0;
        std::string packet;  // in Base64
        std::string askedBy; // which device

        MEMBERS(number, packet, askedBy)
    };
    std::vector<Reply> last; // the oldest first

    MEMBERS(last)
};
constexpr ptrdiff_t mostKept = 64; // as many as a device has on their way
constexpr size_t mostDevices = 8;
constexpr size_t longestReply = 4'096; // bytes; 64 long ones would fill the disk
} // namespace

Packets AnswerOnce(Player& player, const std::string& device, int32_t number, const std::function<Packets()>& answer)
{
    const auto& known = player.Get<Answered>().last;
    if (const auto found = std::ranges::find(known, number, &Answered::Reply::number); found != known.end())
    {
        const std::string packet = ZCommonFunction::Base64Decode(found->packet);
        return {{packet.begin(), packet.end()}};
    }
    const Packets reply = answer();
    Require(reply.size() == 1 && reply[0].size() <= longestReply, "服务器出错了");
    auto& last = player.Get<Answered>().last;
    last.push_back({number,
                    ZCommonFunction::Base64Encode({reinterpret_cast<const char*>(reply[0].data()), reply[0].size()}),
                    device});
    // What another device hasn't heard stays.
    if (std::ranges::count(last, device, &Answered::Reply::askedBy) > mostKept)
        last.erase(std::ranges::find(last, device, &Answered::Reply::askedBy));
    if (last.size() > mostKept * mostDevices) last.erase(last.begin());
    return reply;
}
} // namespace Server
