#include "common/device/FilesAndDevice.h"
#include "common/DialogManager.h"
#include "common/Requests.h"
#include "engine/controls/ZCInputField.h"
#include "engine/controls/ZCToggle.h"
#include "engine/files/KeyValues.h"
#include "engine/files/Settings.h"
#include "engine/Platform.h"
#include "framework/window/HotfixComponent.h"
#include "protocol/C2F_account_login_id.h"
#include "records/online/CityManage.h"
#include "save/archives/Archives.h"
#include "save/archives/CityMark.h"
#include "save/archives/CosManager.h"
#include "ui/controls/ZCommonBt.h"

#include <charconv>

/// Logs in with an account of another device: its city comes from the cloud, unless a newer one is here, and the login
/// begins anew as that account.
class AccountLoginPanel final : public HotfixComponent
{
    Control<ZCText> F_TypeText{this, "F_TypeText"};
    Control<ZCText> F_Texts{this, "F_Texts"};
    Control<ZCInputField> F_IDInputField{this, "F_IDInputField"};
    Control<ZCText> F_Password{this, "F_Password"};
    Control<ZCInputField> F_PInputField{this, "F_PInputField"};
    Control<ZCToggle> F_BugToggle{this, "F_BugToggle"}; // for the makers: the city comes from the player's last report
    Control<ZCommonBt> F_YesButton{this, "F_YesButton", &AccountLoginPanel::Confirm};
    Control<ZCommonBt> mBack{this, "F_Back", &AccountLoginPanel::Close};
    Control<ZCommonBt> mBackBtn{this, "F_BackBtn", &AccountLoginPanel::Close};

    bool AddResEvent() override
    {
        On("CosReadDataState", &AccountLoginPanel::OnArchive);
        On("ReadCloudEvent", &AccountLoginPanel::OnRestored);
        return true;
    }
    bool AddAction() override
    {
        F_IDInputField->SetText(KeyValues::Get("useraccount"));
        F_TypeText->SetKey("1429");
        F_Password->SetKey("1427");
        F_Texts->SetText("ID:");
        F_YesButton->setName(ZCText::translate("240"));
        F_BugToggle.SetActive(Settings::Flag("build.editor"));
        return true;
    }
    /// Closed before the city has come, he stays who he was.
    void Clear() override
    {
        if (!download.IsRunning()) return;
        download.Stop();
        ZCommonFunction::DeviceId = deviceBefore;
    }

    /// Why it can't be tried, or none.
    const char* Refusal()
    {
        const std::string& account = F_IDInputField->Text();
        if (account.empty()) return "1442";
        if (F_PInputField->Text().empty()) return "1443";
        const char* end = account.data() + account.size();
        const auto [last, error] = std::from_chars(account.data(), end, Id);
        if (error != std::errc() || last != end) return "1439";
        const bool isOwn = Id == CityManage::Instance().mUserData.uid && !F_BugToggle->IsOn();
        return isOwn ? "您已经登录此ID，不需要账号登录，直接进游戏即可" : nullptr;
    }
    void Confirm()
    {
        if (isok) return;
        if (const char* refusal = Refusal())
        {
            DialogManager::ShowTips(refusal);
            return;
        }
        KeyValues::Set("useraccount", F_IDInputField->Text());
        ZCommonFunction::Send(C2F_account_login_id{.uid = Id, .password = F_PInputField->Text()}, this,
                              &AccountLoginPanel::OnLogin);
    }

    void OnLogin(const F2C_account_login_id& reply)
    {
        if (std::exchange(isok, true)) return; // he pressed twice before the server answered
        deviceBefore = std::exchange(ZCommonFunction::DeviceId, reply.device);
        DialogManager::ShowTips("登录成功，请不要关闭界面");
        const CloudObject archive{fmt::format("{}/2", Id), reply.secretId, reply.secretKey};
        const std::string uid = std::to_string(reply.uid);
        CityMark::Open(reply.uid, reply.mark, true); // or another server's might pass for a newer one
        const auto replace = [uid](std::filesystem::path copy) -> Routine
        {
            Archives::Replace(Platform::Get().writableFolder / uid, copy);
            co_return;
        };
        download = F_BugToggle->IsOn() ? CosManager::Instance().DownloadFile(uid, {"bug/" + archive.key}, replace)
                                       : CosManager::Instance().DownloadFile(uid, archive);
    }
    void OnArchive(const Args& args)
    {
        if (args.Get<int32_t>(0) == 0) GiveUp("没有存档");
    }
    /// After a success the login window goes on, as the other account, and closes this one.
    void OnRestored(const Args& failure)
    {
        if (failure.Count()) GiveUp("读档失败，城市没有改变");
    }
    void GiveUp(const char* why)
    {
        isok = false;
        ZCommonFunction::DeviceId = deviceBefore;
        DialogManager::ShowTips(why);
    }
    void Close()
    {
        if (!isok) CloseMySelf();
    }

    int32_t Id = 0;    // the account that was typed
    bool isok = false; // its city is on the way
    RunningRoutine download;
    std::string deviceBefore; // the identity that logs in again when it doesn't come
};
PANEL(AccountLoginPanel)
