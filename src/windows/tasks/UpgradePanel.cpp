#include "activities/tasks/Chapters.h"
#include "common/Sprites.h"
#include "common/Texts.h"
#include "config/tables/ActivityTables.h"
#include "config/tables/ItemTables.h"
#include "framework/window/HotfixComponent.h"
#include "ui/tween/ZTween.h"
#include "windows/main/Hud.h"

/// Celebrates the level that it is opened with, and lists its reward.
class UpgradePanel final : public HotfixComponent
{
    struct Reward final : Row
    {
        Control<ZCImage> S_Award{this, "S_Award"};
        Control<ZCText> S_Name{this, "S_Name"}, S_Num{this, "S_Num"};
    };
    Control<ZCText> F_Level{this, "F_Level"}, F_GeneralNum{this, "F_GeneralNum"}, F_HighNum{this, "F_HighNum"};
    Control<SceneObject> F_Image{this, "F_Image"}, F_Promotion{this, "F_Promotion"};
    Control<ZCommonBt> F_NextButton{this, "F_NextButton", &UpgradePanel::OpenChapter};
    List<Reward> F_Item{this, "F_Item", &UpgradePanel::ShowReward};

    bool OnInit(const Args& args) override
    {
        upLeve = up_levelAsset::Instance().Find(args.Get<int32_t>(0, 0));
        if (!upLeve) return GiveUp();
        rewards = Chapters::RewardsOf(*upLeve);
        Hud::PlayEffect("4/UPLV");
        return true;
    }
    bool AddAction() override
    {
        ZTween::ZORotate(*F_Image, 360, true).SetDuration(5).SetMode(TM_Loop);
        F_Level->SetText(std::to_string(upLeve->level));
        F_Promotion.SetActive(upLeve->general_house_add > 0 || upLeve->high_house_add > 0);
        ShowRise(upLeve->general_house_add, *F_GeneralNum);
        ShowRise(upLeve->high_house_add, *F_HighNum);
        F_Item->Refurbish(std::ssize(rewards));
        return true;
    }

    static void ShowRise(int32_t houses, ZCText& label)
    {
        label.Object().Parent()->SetActive(houses > 0);
        label.SetText(fmt::format("+{}", houses));
    }
    void ShowReward(int32_t index, Reward& row)
    {
        const itemProperty& item = itemAsset::Instance().GetProperty(rewards[index].itemId);
        ZCommonFunction::SwitchSprite(*row.S_Award, fmt::format("UI2/Item/{}/{}", item.type, item.icon));
        row.S_Name->SetKey(item.name);
        row.S_Num->SetText(std::to_string(rewards[index].num));
    }
    void OpenChapter() { Hud::Open("ChapterPanel", WT_Normal, {upLeve->level}); }

    const up_levelProperty* upLeve = nullptr;
    Amounts rewards;
};
PANEL(UpgradePanel)
