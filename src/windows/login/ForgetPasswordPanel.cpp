/*
 * Takes a password for the player's account, checks it here and sends it to the server with the id
 * of the device. AddAction fills in the labels and the account's number; Confirm answers an unfit
 * password with a tip, and otherwise closes the window once the server has agreed.
 */
#include "common/device/FilesAndDevice.h"
#include "common/DialogManager.h"
#include "common/Requests.h"
#include "common/Texts.h"
#include "engine/controls/ZCInputField.h"
#include "framework/window/HotfixComponent.h"
#include "protocol/C2F_SettingPassword.h"
#include "records/online/CityManage.h"
#include "ui/controls/ZCommonBt.h"
#include "windows/Words.h"

/// Sets the password with which the account can be used on another device.
class ForgetPasswordPanel final : public HotfixComponent
{
    Control<ZCText> F_TypeText{this, "F_TypeText"};
    Control<ZCText> F_Password{this, "F_Password"};
    Control<ZCText> F_IdText{this, "F_IdText"};
    Control<ZCInputField> F_PInputField{this, "F_PInputField"};
    Control<ZCommonBt> F_YesButton{this, "F_YesButton", &ForgetPasswordPanel::Confirm};
    Control<ZCommonBt> mBack{this, "F_Back", &ForgetPasswordPanel::Close};
    Control<ZCommonBt> mBackBtn{this, "F_BackBtn", &ForgetPasswordPanel::Close};

    bool AddAction() override
    {
        F_TypeText->SetKey("1424");
        F_Password->SetKey("1428");
        F_YesButton->setName(ZCText::translate("240"));
        F_IdText->SetText(std::to_string(CityManage::Instance().mUserData.uid));
        return true;
    }

    void Confirm()
    {
        // The limit itself is allowed: a length of 11 is sent, 12 gets tip 1425. Emptiness needs
        // its own test, since a length of 0 would pass this one.
        constexpr size_t longest = 11;
        const std::string& password = F_PInputField->Text();
        if (password.empty())
            DialogManager::ShowTips("1443");
        else if (ZCommonFunction::GetStringToCharLength(password, false) > longest)
            DialogManager::ShowTips("1425");
        else
            CloseOnceAgreed(ZCommonFunction::Send(
                C2F_SettingPassword{.deviceId = ZCommonFunction::DeviceIdForServers(), .password = password}, {},
                Words::TipOnceAgreed("1426")));
    }
    void Close() { CloseMySelf(); }
};
PANEL(ForgetPasswordPanel)
