/*
 * Shows a chosen portrait ahead of the server's answer; Choose keeps the request's number and the
 * replaced icon, and TakeBack restores that icon when the number matches.
 */
#include "login/HeadIcon.h"

#include "common/Requests.h"
#include "framework/PlayerManager.h"
#include "protocol/C2G_ChangeUserData.h"
#include "records/online/CityManage.h"

namespace
{
int32_t headRequest = 0, headBefore = 0;
}

void HeadIcon::Choose(int32_t icon)
{
    headRequest = ZCommonFunction::Send(C2G_ChangeUserData{.icon = icon});
    // Without a request no refusal could ever restore the icon.
    if (headRequest == 0) return;
    headBefore = std::exchange(CityManage::Instance().mUserData.headicon, icon);
    PlayerManager::Send("ChangeHeadIconUIEvent");
}

bool HeadIcon::TakeBack(int32_t rpcId)
{
    if (rpcId == 0 || rpcId != headRequest) return false;
    headRequest = 0;
    CityManage::Instance().mUserData.headicon = headBefore;
    return true;
}
