/*
 * Wraps what a player or the system says as a chat item with its counted text; a system message
 * first becomes a chatInfo with only its content set.
 */
#include "social/ChatLines.h"

#include "common/Texts.h"

ChatItem ChatLines::SetChatInfo(const Kestrum::chatInfo& said)
{
    return {said, "", ZCommonFunction::GetTxtCount(said.content)};
}

ChatItem ChatLines::SetChatInfo(const Kestrum::system_message& told)
{
    Kestrum::chatInfo said;
    said.content = told.content;
    return SetChatInfo(said);
}
