#include "common/Requests.h"
#include "engine/controls/ZCText.h"
#include "framework/window/HotfixComponent.h"
#include "protocol/C2F_CityDefenseSetting.h"
#include "protocol/C2F_CityOutDefenseHeroData.h"
#include "protocol/C2F_CityOutHeroWork.h"
#include "records/online/CityManage.h"
#include "ui/blocks/HeroRow.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/lists/List.h"
#include "windows/territory/PostedHeroes.h"
#include "world/HeroOrders.h"

/// Picks heroes. Takes 1 for the defence post; or 2 for building or 3 for training, and the facility's
/// F2C_CityOutDefenseHeroData.
class CityDefenseSettingPanel final : public HotfixComponent
{
    struct Hero final : Row
    {
        Control<HeroRow> S_Button{this, "S_Button", &CityDefenseSettingPanel::View};
        Control<ZCommonBt> S_Button1{this, "S_Button1", &CityDefenseSettingPanel::Choose};
    };

    List<Hero> F_UnionListObj{this, "F_UnionListObj", &CityDefenseSettingPanel::ShowHero};
    Control<ZCText> F_NoText{this, "F_NoText"};

    bool OnInit(const Args& args) override
    {
        type = args.Get<int32_t>(0);
        if (type == 2 || type == 3) Temp = args.Get<F2C_CityOutDefenseHeroData>(1);
        return true;
    }
    bool AddResEvent() override
    {
        On("F2C_CityDefenseSetting", &CityDefenseSettingPanel::LoadValue);
        return true;
    }
    bool AddAction() override
    {
        if (type != 1) // it may have been opened before those figures came
            ZCommonFunction::Send(C2F_CityOutDefenseHeroData{.id = Temp.id}, this,
                                  &CityDefenseSettingPanel::TakePosted);
        LoadValue();
        return true;
    }
    void TakePosted(const F2C_CityOutDefenseHeroData& posted)
    {
        Temp = posted;
        LoadValue();
    }

    static bool Takes(const HeroInfo& hero, HeroOrder order) { return ::Takes(HeroState{hero.state}, order); }
    void LoadValue()
    {
        heroes.clear();
        for (const auto& hero : CityManage::Instance().mHeroInfoList)
            if (type == 1 ? Takes(*hero, HeroOrder::Guard) || Takes(*hero, HeroOrder::EndGuard)
                          : std::ranges::count(Temp.datas, hero->id, &ZModel::CityOutDefenseData::heroId) > 0)
                heroes.push_back(hero);
        F_UnionListObj->Refurbish(static_cast<int32_t>(heroes.size()));
        F_NoText.SetActive(heroes.empty());
        F_NoText->SetKey(type == 1 ? "没有可派的英雄。" : "只有驻防的英雄能去。点他菜单里的“设置驻防”。");
    }
    void ShowHero(int32_t index, Hero& row)
    {
        row.S_Button->Show(*heroes[index]);
        row.S_Button1->setName(ZCText::translate(type != 1                                    ? "派遣英雄"
                                                 : Takes(*heroes[index], HeroOrder::EndGuard) ? "解除英雄"
                                                                                              : "驻防英雄"));
    }
    void View(int32_t index) { PostedHeroes::View(heroes[index]->id); }
    void Choose(int32_t index)
    {
        const HeroInfo& hero = *heroes[index];
        if (type == 1)
            return void(ZCommonFunction::Send(
                C2F_CityDefenseSetting{.heroId = hero.id, .state = Takes(hero, HeroOrder::EndGuard)}));
        CloseOnceAgreed(
            ZCommonFunction::Send(C2F_CityOutHeroWork{.id = Temp.id, .state = type - 1, .heroId = hero.id}));
    }

    int32_t type = 1;
    F2C_CityOutDefenseHeroData Temp;
    std::vector<std::shared_ptr<HeroInfo>> heroes;
};
PANEL(CityDefenseSettingPanel)
