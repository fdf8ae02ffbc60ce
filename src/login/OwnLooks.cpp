/*
 * Changes a portrait or name ahead of the server's answer, keeping the request's number and a
 * function that restores the old value should that number be refused.
 */
#include "login/OwnLooks.h"

#include "common/Requests.h"
#include "framework/PlayerManager.h"
#include "protocol/C2G_ChangeUserData.h"
#include "records/online/CityManage.h"

namespace
{
int32_t lastRequest = 0;
std::function<void()> undoLast;

template <class Value>
int32_t ChangeAtOnce(const C2G_ChangeUserData& request, Value UserData::* member, Value next)
{
    const int32_t number = ZCommonFunction::Send(request);
    // A repeated number must not touch undoLast: the value now in place is the unconfirmed one,
    // and it would be saved as the old one.
    if (number == 0 || std::exchange(lastRequest, number) == number) return number; // it is on its way already
    // The capture puts the new value in and keeps the one it replaces.
    undoLast = [member, before = std::exchange(CityManage::Instance().mUserData.*member, std::move(next))]
    { CityManage::Instance().mUserData.*member = before; };
    PlayerManager::Send("ChangeHeadIconUIEvent");
    return number;
}
} // namespace

void OwnLooks::ChooseHead(int32_t icon) { ChangeAtOnce({.icon = icon}, &UserData::headicon, icon); }
int32_t OwnLooks::ChooseName(const std::string& name)
{
    return ChangeAtOnce({.name = name, .state = 1}, &UserData::userName, name);
}

bool OwnLooks::TakeBack(int32_t rpcId)
{
    if (rpcId == 0 || rpcId != lastRequest) return false;
    lastRequest = 0;
    undoLast();
    return true;
}
