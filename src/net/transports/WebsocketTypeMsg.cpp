/*
 * Finds the handler by the head and gives it the text; an unknown head is only logged.
 */
#include "net/transports/WebsocketTypeMsg.h"

#include "framework/Debuge.h"

void WebsocketTypeMsg::ReadPro(const std::string& head, std::string_view txt) const
{
    const auto found = mNetEvents.find(head);
    if (found == mNetEvents.end()) return Debuge::Log("协议头不存在=" + head);
    found->second(txt);
}
