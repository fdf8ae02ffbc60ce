#pragma once

#include "records/online/CityManage.h"

/// Makes the lines of the main window's chat.
namespace ChatLines
{
ChatItem SetChatInfo(const Kestrum::chatInfo& said);
ChatItem SetChatInfo(const Kestrum::system_message& told);
} // namespace ChatLines
