#include "audio/ZTAudio.h"
#include "net/dispatch/MessageRow.h"
#include "protocol/G2C_ChatData.h"
#include "records/online/CityManage.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"

namespace
{
void OnChatLine(CityManage& city, const G2C_ChatData& line)
{
    const bool isPrivate = line.targetUid != 0 && line.targetUid != city.mUserData.uid;
    if (ZTAudio* audio = ZTAudio::FindInstance(); audio && isPrivate) audio->PlaySound("4/chat", 1);
    RoleManager::Instance().chatPlayerData.SetChat(line);
}

// clang-format off
const MessageTable kChatMessages = {
    //                log text tip event           code
    Row<G2C_ChatData>("聊天",  "", "G2C_ChatData", OnChatLine),
};
// clang-format on
} // namespace
