#include "common/DialogManager.h"
#include "common/Requests.h"
#include "common/Texts.h"
#include "engine/controls/ZCText.h"
#include "framework/PlayerManager.h"
#include "framework/window/SceneManager.h"
#include "protocol/C2F_CityDefenseHeroData.h"
#include "protocol/F2C_AddCityDefenseHeroWorkNum.h"
#include "records/online/CityManage.h"
#include "ui/blocks/ItemCell.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/lists/List.h"
#include "windows/territory/HallPanel.h"
#include "windows/territory/PostedHeroes.h"

/// The defence post and the heroes who guard the city. Without an argument it is building 3.
class CityDefensePostPanel final : public HallPanel
{
    struct Guard final : Row
    {
        Control<ItemCell> S_Button{this, "S_Button", &CityDefensePostPanel::OpenMenu};
        Control<ZCText> S_MainNameText{this, "S_MainNameText"};
        Control<ZCText> S_UserMainNameText{this, "S_UserMainNameText"};
    };

    List<Guard> F_ZiJiaoListObj{this, "F_ZiJiaoListObj", &CityDefensePostPanel::ShowGuard};
    Control<SceneObject> F_NoText{this, "F_NoText"};
    Control<ZCText> F_ShiQiNumText{this, "F_ShiQiNumText"};
    Control<ZCommonBt> F_ShiQiGengWeiButton{this, "F_ShiQiGengWeiButton", &CityDefensePostPanel::BuyPlace};
    Control<ZCommonBt> F_ZiFangButton{this, "F_ZiFangButton", &CityDefensePostPanel::ChooseGuards};
    Control<ZCommonBt> F_OutButton{this, "F_OutButton", &CityDefensePostPanel::GoOutside};

    bool OnInit(const Args& args) override
    {
        proId = args.Is<int32_t>(0) ? args.Get<int32_t>(0) : 3;
        if (proId == 0) CloseMySelf();
        return proId != 0;
    }
    bool AddResEvent() override
    {
        On(&CityDefensePostPanel::OnGuards);
        On(&CityDefensePostPanel::OnPlaceBought);
        return HallPanel::AddResEvent();
    }
    bool AddAction() override
    {
        ZCommonFunction::Send(C2F_CityDefenseHeroData{});
        LoadData();
        return HallPanel::AddAction();
    }

    void OnGuards(const F2C_CityDefenseHeroData& reply)
    {
        Temp = reply;
        LoadData();
    }
    void OnPlaceBought(const F2C_AddCityDefenseHeroWorkNum& bought)
    {
        DialogManager::ShowTips("增加成功");
        Temp.maxNum = bought.num;
        LoadData();
    }
    void LoadData()
    {
        const auto own =
            std::ranges::count(Temp.datas, CityManage::Instance().mUserData.uid, &ZModel::CityDefenseData::uid);
        F_ShiQiNumText->SetText(
            ZCommonFunction::TranslationString("驻防数:{0}/{1}", {static_cast<int32_t>(own), Temp.maxNum}));
        F_ZiJiaoListObj->Refurbish(static_cast<int32_t>(Temp.datas.size()));
        F_NoText.SetActive(Temp.datas.empty());
    }
    void ShowGuard(int32_t index, Guard& row)
    {
        PostedHeroes::Show(Temp.datas[index], *row.S_Button, *row.S_MainNameText, *row.S_UserMainNameText);
    }

    void OpenMenu(int32_t index) { PostedHeroes::OpenMenu(Temp.datas[index].uid, Temp.datas[index].heroId); }
    void BuyPlace() { PostedHeroes::OfferPlace(this, 1); }
    void ChooseGuards() { SceneManager::Instance().ShowWindos("UIPanel/QPH/CityDefenseSettingPanel", WT_NoClose, {1}); }
    void GoOutside()
    {
        CloseMySelf(); // he may be there already
        PlayerManager::MoveToScene(GP_Suburb);
    }

    F2C_CityDefenseHeroData Temp;
};
PANEL(CityDefensePostPanel)
