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
#include "net/dispatch/OpcodeTypeComponent.h"
#include "protocol/C2F_BindingAccount.h"
#include "protocol/C2F_GetGiftPackAward.h"
#include "protocol/C2F_MaxDengJi.h"
#include "protocol/C2F_RestoreBindingAccount.h"
#include "protocol/C2G_PlayAgain.h"
#include "protocol/F2C_MaxDengJi.h"
#include "protocol/G2C_PlayAgain.h"
#include "records/online/CityManage.h"
#include "records/saves/Settings.h"
#include "save/RoleManager.h"

namespace
{
void BeginTopLevel(int32_t level)
{
    CityManage::Instance().mUserData.lv = level;
    PlayerManager::Send("G2C_ChangeRoleData");
    Debuge::Log("升级了45");
    Chapters::CheckTask();
    DialogManager::ShowTips("1296");
}

template <class Request>
void SendWithDevice()
{
    if (const std::string device = ZCommonFunction::GetDeviceId(); !device.empty())
        ZCommonFunction::Send(Request{.device = device});
    else
        DialogManager::ShowTips("无法读取本机的设备号");
}

void DeleteCityAndQuit(const G2C_PlayAgain& reply)
{
    const std::string uid = RoleManager::GetSaveUid();
    if (reply.error != 0 || uid.empty()) return; // without an id, the folder would be everybody's
    const std::filesystem::path folder = Files::Under(PathHelper::AppHotfixResPath(), uid);
    PlayerSlot::Quit();
    Files::Forget(folder); // what is being written ends first
    Files::Discard(folder);
    Platform::Get().quitAsked = true;
}
} // namespace

void Welfare::RiseToTop(Owner owner, std::function<void()> done)
{
    const auto onReply = [done = WhileAlive(owner, std::move(done))](const F2C_MaxDengJi& reply) mutable
    {
        PlayerManager::Log("最大升级", reply.Type.opcode);
        if (reply.error != 0) return;
        BeginTopLevel(reply.lv);
        done();
    };
    ZCommonFunction::Send(C2F_MaxDengJi{});
    OpcodeTypeComponent::Instance().ProtocolsLocalOpcodeAndAction<F2C_MaxDengJi>({}, onReply);
}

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
    KeyValues::Set("C2F_GetGiftPackAward", "1");
}

void Welfare::BindAccount() { SendWithDevice<C2F_BindingAccount>(); }
void Welfare::RestoreAccount() { SendWithDevice<C2F_RestoreBindingAccount>(); }

void Welfare::StartAnew()
{
    if (RoleManager::GetSaveUid().empty()) return;
    ZCommonFunction::Send(C2G_PlayAgain{});
    OpcodeTypeComponent::Instance().ProtocolsLocalOpcodeAndAction<G2C_PlayAgain>({}, DeleteCityAndQuit);
}
