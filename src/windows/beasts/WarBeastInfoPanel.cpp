/*
 * Ties a beast's header, care page and bag page to the beast list of its base class. Events that
 * bring changed data lead to LoadNameInfo, while those that report the outcome of one action raise
 * a tip. ShowBeast hands the current beast to the three pages.
 */
#include "common/DialogManager.h"
#include "windows/beasts/BeastBagPage.h"
#include "windows/beasts/BeastCarePage.h"
#include "windows/beasts/BeastHeader.h"
#include "windows/beasts/BeastListPanel.h"

/// Where the player looks after his war beasts.
class WarBeastInfoPanel final : public BeastListPanel
{
    PageOf<BeastHeader> F_Header{this, "F_Header"};
    PageOf<BeastCarePage> F_AttInfoObj{this, "F_AttInfoObj"};
    PageOf<BeastBagPage> F_BagObj{this, "F_BagObj"};

    bool AddResEvent() override
    {
        for (const char* event :
             {"F2C_InformWarBeastData", "F2C_PlayerWarBeastUpdateData", " W2C_InformHeroCalculateEquipDamage",
              " M2C_InformFiefBagItemData", " G2C_DeleteFeifBag"})
            On(event, &WarBeastInfoPanel::LoadNameInfo);
        // But for TellReleased, the handlers from here on only show a tip and read nothing anew.
        On("F2C_HeroForgetSkill", &WarBeastInfoPanel::TellForgotten);
        On("F2C_WarBeastSkillCell", &WarBeastInfoPanel::TellCellAdded);
        On("F2C_WarBeastUpStar", &WarBeastInfoPanel::TellStarRaised);
        On("F2C_WarBeastPlay", &WarBeastInfoPanel::TellPlayed);
        On("F2C_WarBeastFeed", &WarBeastInfoPanel::TellFed);
        On(" F2C_HeroStudySkill", &WarBeastInfoPanel::TellLearnt);
        On("F2C_RepairFuWeng", &WarBeastInfoPanel::TellRepaired);
        On("F2C_WarBeastFangSeng", &WarBeastInfoPanel::TellReleased);
        return true;
    }
    void TellForgotten() { DialogManager::ShowTips("遗忘成功"); }
    void TellCellAdded() { DialogManager::ShowTips("加格成功"); }
    void TellStarRaised() { DialogManager::ShowTips("升星成功"); }
    void TellPlayed() { DialogManager::ShowTips("进行玩耍成功"); }
    void TellFed() { DialogManager::ShowTips("喂食成功"); }
    void TellLearnt() { DialogManager::ShowTips("学习成功"); }
    void TellRepaired() { DialogManager::ShowTips("修复成功"); }
    // This one also calls LoadNameInfo, since the release takes away a beast that the panel may
    // still be showing.
    void TellReleased()
    {
        DialogManager::ShowTips("放生成功");
        LoadNameInfo();
    }

    void ShowBeast() override
    {
        F_Header->Show(mHero);
        F_AttInfoObj->Show(mHero);
        // The bag page is given heroId where the other two get mHero, so both have to speak of the
        // same beast by now.
        F_BagObj->Show(heroId);
    }
};
PANEL(WarBeastInfoPanel)
