/*
 * Keeps one hero chosen by his id and draws the whole window from the hero list in CityManage.
 * Opening, choosing a row, changing the tab and nearly all the listened events end in Refresh,
 * which settles who is shown and passes him to the list, the kit, the attribute line and the
 * pages. No hero is held between calls, just `heroId`, so a list that the server has changed is
 * looked up afresh each time.
 */
#include "common/DialogManager.h"
#include "common/Texts.h"
#include "records/online/CityManage.h"
#include "ui/blocks/HeroRow.h"
#include "ui/blocks/PanelPage.h"
#include "ui/blocks/TabRow.h"
#include "windows/heroes/HeroKit.h"
#include "windows/heroes/hub/HeroBagPage.h"
#include "windows/heroes/hub/HeroCardsPage.h"
#include "windows/heroes/hub/HeroFactsPage.h"
#include "windows/heroes/hub/HeroSoulPage.h"
#include "windows/heroes/hub/HeroTroopsPage.h"

/// Where the player looks after his heroes. Argument: the id of the one to show first.
class HeroAttInfoPanel final : public HotfixComponent
{
    List<HeroRow> F_Hero{this, "F_Hero", &HeroAttInfoPanel::ShowHero, &HeroAttInfoPanel::Choose};
    PageOf<HeroKit> F_Kit{this, "F_Kit"};
    Control<ZCText> F_AttGameObject{this, "F_AttGameObject"};
    // Changing the tab runs the full Refresh, and that is what fills a page which was skipped
    // while another tab was open.
    Control<TabRow> F_InfoBtn{this, "F_InfoBtn", &HeroAttInfoPanel::Refresh};
    PageOf<HeroFactsPage> F_AttInfoObj{this, "F_AttInfoObj"};
    PageOf<HeroBagPage> F_BagObj{this, "F_BagObj"};
    PageOf<HeroTroopsPage> F_TroopsObj{this, "F_TroopsObj"};
    PageOf<HeroSoulPage> F_WarAdamObj{this, "F_WarAdamObj"};
    PageOf<HeroCardsPage> F_JiangCardObj{this, "F_JiangCardObj"};

    bool OnInit(const Args& args) override
    {
        heroId = args.Get<int64_t>(0, 0);
        return true;
    }
    bool AddResEvent() override
    {
        for (const char* event : {"F2C_PlayerHeroDatas",
                                  " UpdateRoleItemEvent",
                                  " F2C_HeroAddAttCount",
                                  " F2C_Rename",
                                  "F2C_RenameName",
                                  " S2C_SLGAbandonBagItem",
                                  " UpdatePlayerHeroSoldier",
                                  " F2C_DismissalHero",
                                  " F2C_FeifPutInEquip",
                                  " G2C_DeleteFeifBag",
                                  " G2C_FiefChangeBag",
                                  " F2C_FeifConsumableEquip",
                                  " M2C_InformFiefBagItemData",
                                  " F2C_HeroStudySkill",
                                  " S2C_SLGAddHeroHpMp",
                                  " F2C_HeroEatMedicine",
                                  " W2C_InformHeroCalculateEquipDamage",
                                  "ChangeHeadIconUIEvent",
                                  "F2C_WarAdamConversion",
                                  "F2C_DiscardWarAdam",
                                  "C2F_BuyHeroChangeAppearance",
                                  "F2C_C2F_LockHeroJiangCard",
                                  "F2C_HeroAddWarBeast"})
            On(event, &HeroAttInfoPanel::Refresh);
        // These two have handlers of their own because they also tell the player something; the
        // events above just redraw.
        On("F2C_RepairFuWeng", &HeroAttInfoPanel::TellRepaired);
        On("F2C_BRoleAddExpball", &HeroAttInfoPanel::TellExperience);
        return true;
    }
    bool AddAction() override
    {
        Refresh();
        return true;
    }

    void TellRepaired()
    {
        Refresh();
        DialogManager::ShowTips("修复成功");
    }
    void TellExperience() { DialogManager::ShowTips("1866"); }

    /// When he has gone, the first takes his place.
    void Refresh()
    {
        const auto& heroes = CityManage::Instance().mHeroInfoList;
        // Must come before the lookup, since heroes[0] needs at least one hero.
        if (heroes.empty()) return CloseMySelf();
        // An id that is not in the list, such as the default 0, falls back to the first hero. With
        // heroes 7 and 9 and `heroId` 9, the loss of 9 makes Find fail, so hero 7 is taken.
        const auto hero = heroes.Find(heroId) ? heroes.Find(heroId) : heroes[0];
        // Written back before the list is redrawn, for ShowHero marks the row whose id equals
        // `heroId`; after a fallback no row would be marked otherwise.
        heroId = hero->id;
        F_Hero->Refurbish(static_cast<int32_t>(heroes.size()));
        F_Kit->Show(hero, true);
        F_AttGameObject->SetText(ZCommonFunction::TranslationString(
            "暴击 +{0}  暴击效果 +{1}  闪避 +{2}  反伤 +{3}  爆抗 +{4}",
            {hero->criti, hero->critiValue, hero->dodge, hero->rebound, hero->deCriti}));
        // Pages 1 to 4 are filled just while their tab is open. Index 0 has no branch, as its page
        // is shown in any case.
        const int32_t page = F_InfoBtn->Index();
        F_AttInfoObj->Show(hero); // on every page, for it forgets the points that were chosen for another hero
        if (page == 1) F_BagObj->Show(hero);
        if (page == 2) F_TroopsObj->Show(hero);
        if (page == 3) F_WarAdamObj->Show(heroId);
        if (page == 4) F_JiangCardObj->Show(hero);
    }
    void ShowHero(int32_t index, HeroRow& row)
    {
        const HeroInfo& hero = *CityManage::Instance().mHeroInfoList[static_cast<size_t>(index)];
        row.Show(hero).SetChosen(hero.id == heroId);
    }
    void Choose(int32_t index)
    {
        // An index past the end of the present list leaves the choice as it was; the Refresh below
        // still brings the rows up to date.
        if (const auto& heroes = CityManage::Instance().mHeroInfoList; index < std::ssize(heroes))
            heroId = heroes[static_cast<size_t>(index)]->id;
        Refresh();
    }

    int64_t heroId = 0;
};
PANEL(HeroAttInfoPanel)
