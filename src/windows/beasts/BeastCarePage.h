/*
 * Shows a beast's figures, skills and points, and sends the player's requests to feed, restore,
 * reset or release it. Show keeps a shared pointer to the beast, which the button handlers read
 * later, so it must run before any of them. Most requests first pass through a dialog that asks
 * for an item or a yes, while drilling and raising a grade open windows of their own. No method
 * here writes to the beast; new figures appear when Show is called again.
 */
#pragma once

#include "common/DialogManager.h"
#include "protocol/C2F_HeroWashAttCount.h"
#include "protocol/C2F_ResetHeroAttCount.h"
#include "protocol/C2F_WarBeastFangSeng.h"
#include "protocol/C2F_WarBeastFeed.h"
#include "protocol/C2F_WarBeastPlay.h"
#include "protocol/C2F_WarBeastSkillCell.h"
#include "protocol/C2S_SLGAddHeroHpMp.h"
#include "windows/heroes/FactList.h"
#include "windows/heroes/Outfitting.h"
#include "windows/heroes/PointsPage.h"

#include <fmt/format.h>

/// The care of a beast, its figures, skills and attribute points.
class BeastCarePage final : public PanelPage
{
public:
    void Show(const std::shared_ptr<WarBeast>& shown)
    {
        beast = shown;
        TellOnHover(*F_Feed, this, "给您的战兽一些美味的食物，使它的资质成长更优秀，资质越高影响战兽技能的效果越大。");
        TellOnHover(*F_Play, this, "给您的战兽一些玩具玩要，以培养它对您的忠诚以及增加它的成长率。");
        TellOnHover(*F_Release, this, "放生后将失去战兽,金色品质战兽无法放生。");
        // Builds a handler that owns copies of the id, the type and the missing amount, since it
        // runs after these locals are gone. Type 1 goes with health, 2 with energy.
        const auto restore = [id = beast->id](int32_t type, int32_t lost)
        { return [=] { Restore(lost, {.type = type, .heroId = id, .state = 1}); }; };
        // What is missing sets both the price shown and the amount passed to Restore: 70 of 100
        // health leaves 30.
        const int32_t wounds = beast->totalHp - beast->curHp, fatigue = beast->totalMp - beast->curMp;
        F_BaseAttInfoObj->Show(
            {{"生命", fmt::format("{}/{}", beast->curHp, beast->totalHp), PriceToRestore(wounds), restore(1, wounds)},
             {"攻击", fmt::format("{:.2f}", beast->attack)},
             {"精力", fmt::format("{}/{}", beast->curMp, beast->totalMp), PriceToRestore(fatigue), restore(2, fatigue)},
             {"防御", fmt::format("{:.2f}", beast->defense)}});
        ShowSkills();
        F_WirteAttInfoObj->Show(*beast);
    }

private:
    Control<ZCommonBt> F_Feed{this, "F_Feed", &BeastCarePage::Feed};
    Control<ZCommonBt> F_Play{this, "F_Play", &BeastCarePage::Play};
    Control<ZCommonBt> F_Release{this, "F_Release", &BeastCarePage::LetGo};
    Control<ZCommonBt> F_Drill{this, "F_Drill", &BeastCarePage::Drill};
    Control<ZCommonBt> F_Grade{this, "F_Grade", &BeastCarePage::RaiseGrade};
    PageOf<FactList> F_BaseAttInfoObj{this, "F_BaseAttInfoObj"};
    Control<ItemGrid> F_SkillItem{this, "F_SkillItem", &BeastCarePage::PressSkill};
    Control<ZCommonBt> F_AddButton{this, "F_AddButton", &BeastCarePage::AddSkillCell};
    PageOf<PointsPage> F_WirteAttInfoObj{this, "F_WirteAttInfoObj"};
    Control<ZCommonBt> F_Wash{this, "F_Wash", &BeastCarePage::WashPoints};
    Control<ZCommonBt> F_Reset{this, "F_Reset", &BeastCarePage::WashMarrow};

    static constexpr const char* howToLearn = "战兽技能：在“背包”一页点一本技能书，再选学习。";

    void ShowSkills()
    {
        constexpr int32_t cells = 8;
        F_SkillItem->SetCount(cells);
        for (int32_t i = 0; i < cells; ++i)
        {
            ItemCell& cell = F_SkillItem->Cell(static_cast<size_t>(i));
            // Learnt skills are tested first, so one beyond skillNum still shows. With 2 skills
            // and a skillNum of 4, cells 0 and 1 show skills, 2 and 3 explain how to learn, and 4
            // to 7 show the closed picture.
            if (i < std::ssize(beast->skillIds))
                cell.Show(beast->skillIds[static_cast<size_t>(i)]);
            else if (i >= beast->skillNum)
                cell.ShowPicture("UI2/Folder/487_PetNoOpen");
            else
                cell.SetTooltip(TextTooltip(howToLearn));
        }
    }
    void PressSkill(int32_t index)
    {
        // Follows the same three ranges as ShowSkills; change both together, or a press will not
        // match what its cell shows.
        if (index < std::ssize(beast->skillIds))
            Outfitting::OfferSkill(this, beast->skillIds[static_cast<size_t>(index)], beast->id, 1);
        else if (index >= beast->skillNum)
            AddSkillCell();
        else
            DialogManager::ShowTips(howToLearn);
    }
    void AddSkillCell() { AskForItem(this, ItemKind::SkillCell, C2F_WarBeastSkillCell{.heroId = beast->id}); }

    template <class Request>
    void Give(ItemKind kind)
    {
        // The id is copied now, because beast may point to another one by the time the player has
        // chosen. Request must have the fields id, num and heroId.
        TempBagNeedData::Ask(this, {.bagDatas = {kind},
                                    .shopDatas = {kind},
                                    .isBar = true,
                                    .mActionble = [heroId = beast->id](int64_t id, int32_t num)
                                    { ZCommonFunction::Send(Request{.id = id, .num = num, .heroId = heroId}); }});
    }
    void Feed() { Give<C2F_WarBeastFeed>(ItemKind::Feeding); }
    void Play() { Give<C2F_WarBeastPlay>(ItemKind::Playing); }
    void LetGo()
    {
        // Quality 5 and above stops here with a tip; 4 and below still has to be confirmed, as the
        // question warns that the beast cannot be got back.
        if (beast->quality >= 5) return void(DialogManager::ShowTips("该品质无法放生"));
        AskWhether(this, Words::Say("确定要放生此战兽吗，放生后将无法找回？"),
                   C2F_WarBeastFangSeng{.heroId = beast->id}, {.hint = Words::Say("放生")});
    }
    void Drill() { OpenOver("UIPanel/QPH/WarBeastDrillPanel", {beast->id}); }
    void RaiseGrade() { OpenOver("UIPanel/QPH/WarBeastEquipAddLvPanel"); }
    void WashPoints() { AskForItem(this, ItemKind::PointWash, C2F_HeroWashAttCount{.heroId = beast->id, .state = 1}); }
    void WashMarrow()
    {
        AskForItem(this, ItemKind::MarrowWash, C2F_ResetHeroAttCount{.heroId = beast->id, .state = 1});
    }

    // Null until the first Show.
    std::shared_ptr<WarBeast> beast;
};
