#pragma once

#include "engine/files/JsonHelper.h"
#include "engine/TypeName.h"

/// Shows the player that the server takes long to answer, and the log what goes over the text protocol.
namespace ZNetWork
{
/// The sign isn't shown.
bool IsResponse();
/// With true, the sign comes in half a second, unless CloseDelay comes first.
void ShowDelay(bool isShow);
void CloseDelay();
void NetDelay();   ///< now
void OnNetDelay(); ///< now, if there is no connection

void LogSent(std::string_view record, std::string_view json);
void LogReceived(std::string_view record, int32_t opcode, std::string_view json);
template <class Record>
void ShowLog(const Record& request)
{
    LogSent(TypeName<Record>(), JsonHelper::ToJson(request));
}
template <class Record>
void ShowLog(int32_t opcode, const Record& response)
{
    LogReceived(TypeName<Record>(), opcode, JsonHelper::ToJson(response));
}
} // namespace ZNetWork
