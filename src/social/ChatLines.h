#pragma once

#include "records/online/CityManage.h"

/// Makes the lines of the main window's chat.
namespace ChatLines
{
ChatItem SetChatInfo(const Kestrum::chatInfo& said);
ChatItem SetChatInfo(const Kestrum::system_message& told);
} // namespace ChatLines

/// The colours of the chat's texts.
namespace ChatManager
{
/// By their number from 1; those from 3 to 16 aren't chosen yet, and are empty.
constexpr std::string_view chatTextColor(int32_t number)
{
    return number == 1 ? "#FFFFFF" : number == 2 ? "#3AFF00" : "";
}
} // namespace ChatManager
