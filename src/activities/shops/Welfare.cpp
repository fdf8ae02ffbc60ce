/*
 * Sends the requests of the welfare windows and acts on two of the replies: one raises the
 * player's level, the other deletes his files and quits. The switch for free building is a saved
 * setting and needs no server.
 */
#include "activities/shops/Welfare.h"

#include "activities/tasks/Chapters.h"
#include "common/device/FilesAndDevice.h"
#include "common/device/PathHelper.h"
#include "common/DialogManager.h"
#include "common/Requests.h"
#include "engine/files/Files.h"
#include "engine/files/KeyValues.h"
#include "engine/Platform.h"
#include "framework/Debuge.h"
#include "framework/PlayerManager.h"
#include "net/dispatch/MessageRow.h"
#include "protocol/C2F_BindingAccount.h"
#include "protocol/C2F_GetGiftPackAward.h"
#include "protocol/C2F_MaxDengJi.h"
#include "protocol/C2F_RestoreBindingAccount.h"
#include "protocol/C2G_PlayAgain.h"
#include "records/online/CityManage.h"
#include "records/saves/Settings.h"
#include "save/RoleManager.h"
#include "save/Unanswered.h"

namespace
{
void BeginTopLevel(CityManage& city, const F2C_MaxDengJi& reply)
{
    // Goes first, since FollowLevel reads the level from here.
    city.mUserData.lv = reply.lv;
    PlayerManager::Send("G2C_ChangeRoleData");
    Debuge::Log("升级了45");
    Chapters::FollowLevel();
    DialogManager::ShowTips("1296");
}

template <class Request>
void SendWithDevice()
{
    if (const std::string device = ZCommonFunction::DeviceIdForServers(); !device.empty())
        ZCommonFunction::Send(Request{.device = device});
    else
        DialogManager::ShowTips("无法读取本机的设备号");
}

void DeleteCityAndQuit(const G2C_PlayAgain&)
{
    const std::string uid = RoleManager::GetSaveUid();
    if (uid.empty()) return; // the folder would be everybody's
    const std::filesystem::path folder = Files::Under(PathHelper::AppHotfixResPath(), uid);
    // The folder is settled before the player quits, so it doesn't depend on what GetSaveUid gives
    // afterwards.
    PlayerSlot::Quit();
    Files::Forget(folder); // what is being written ends first
    Files::Discard(folder);
    Platform::Get().quitAsked = true;
}

const MessageTable kMessages = {
    Row<F2C_MaxDengJi>(BeginTopLevel),
    Row<G2C_PlayAgain>(DeleteCityAndQuit),
};
} // namespace

void Welfare::RiseToTop() { ZCommonFunction::Ask(C2F_MaxDengJi{}); }

// The saved state is reversed: 0 is on and 1 is off, so a record at 0 builds freely.
bool Welfare::BuildsFreely() { return RoleManager::Instance().mSettingLibertybuild->state == 0; }

void Welfare::SetBuildsFreely(bool isOn)
{
    SettingLibertybuild& setting = *RoleManager::Instance().mSettingLibertybuild;
    setting.state = isOn ? 0 : 1;
    BataManager::SaveNow(setting);
}

void Welfare::RedeemGiftCode(const std::string& code)
{
    ZCommonFunction::Send(C2F_GetGiftPackAward{.key = code});
    // Set as soon as the request is sent, whatever the server answers, so a wrong code counts as a
    // try too.
    KeyValues::Set("C2F_GetGiftPackAward", "1");
}

void Welfare::BindAccount() { SendWithDevice<C2F_BindingAccount>(); }
void Welfare::RestoreAccount() { SendWithDevice<C2F_RestoreBindingAccount>(); }

void Welfare::StartAnew()
{
    // DeleteCityAndQuit would do nothing without a uid, so the server isn't asked either.
    if (RoleManager::GetSaveUid().empty()) return;
    ZCommonFunction::Ask(C2G_PlayAgain{});
}
