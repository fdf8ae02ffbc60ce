/*
 * Draws a hero's figure, worn pieces, carried medicines and skills, and offers actions on them
 * when he is the player's own. Show takes the hero and sets `hasMenus`, which governs both the
 * hints on empty cells and the response to presses. The skills are paged: Show and the two arrows
 * go through TurnTo, which keeps `firstSkill` valid for the current hero. Show must come before
 * any press or turn, since they all read `hero`.
 */
#pragma once

#include "records/online/CityManage.h"
#include "ui/blocks/Ends.h"
#include "ui/blocks/ItemGrid.h"
#include "ui/blocks/PanelPage.h"
#include "windows/heroes/HeroFigure.h"
#include "windows/heroes/HeroWindows.h"
#include "windows/heroes/Outfitting.h"

/// A hero's figure amid what he wears, carries and knows. `:UIPanel/Heroes/Kit`
class HeroKit final : public PanelPage
{
public:
    // Public because windows with a separate grid for troop equipment pass it to ShowWorn; none of
    // these are among `places`.
    static constexpr std::array troopPlaces{1011, 1012, 1013, 1014};

    /// Another player's hero has no menus.
    void Show(std::shared_ptr<HeroInfo> shown, bool isOwn)
    {
        hero = std::move(shown);
        hasMenus = isOwn;
        ShowFigure(*F_HeroImagej, hero->inEffect);
        // His own hero gets all 14 cells, another's just the first 12, which drops the two places
        // of -1 at the end.
        Outfitting::ShowWorn(*F_HeroEquipItemObj, *hero, std::span(places).first(isOwn ? places.size() : wornCells),
                             isOwn);
        // The beast's cell is index 13, the last of the 14, so it exists just for the player's own
        // hero.
        if (const auto beast = CityManage::Instance().GetWarBeastNull(hero->warBeastId); beast && isOwn)
            Outfitting::ShowBeast(F_HeroEquipItemObj->Cell(beastCell), *beast);
        F_EquipItemContent->SetCount(6);
        for (size_t i = 0; i < std::min<size_t>(6, hero->ConsumableList.size()); ++i)
            F_EquipItemContent->Cell(i).Show(*hero->ConsumableList[i]);
        Explain(*F_EquipItemContent, hero->ConsumableList.size(), 6, "战斗用的药品：在背包的道具里点一瓶，再选装备。");
        // Passes the present start, so a redraw of the same hero stays on the page that was open.
        TurnTo(firstSkill);
    }

private:
    // The order is that of the cells in the grid, and PressWorn turns a cell's index back into a
    // place by it.
    static constexpr std::array places{1002, 1003, 1004, 1005, 1006, 1001, 1007, 1010, 1009, 1008, 1015, 1016, -1, -1};
    static constexpr size_t wornCells = 12, beastCell = 13, skillsOnPage = 5;

    Control<FrameAnimatorModes> F_HeroImagej{this, "F_HeroImagej"};
    Control<ItemGrid> F_HeroEquipItemObj{this, "F_HeroEquipItemObj", &HeroKit::PressWorn};
    Control<ItemGrid> F_EquipItemContent{this, "F_EquipItemContent", &HeroKit::PressCarried};
    Control<ItemGrid> F_SkillItemContent{this, "F_SkillItemContent", &HeroKit::PressSkill};
    Control<ZCommonBt> F_SkillLeftButton{this, "F_SkillLeftButton", &HeroKit::TurnBack};
    Control<ZCommonBt> F_SkillRigthButton{this, "F_SkillRigthButton", &HeroKit::TurnOn};

    void TurnBack() { TurnTo(0); }
    void TurnOn() { TurnTo(skillsOnPage); }
    void TurnTo(size_t first)
    {
        // A start beyond the skills falls back to 0. With 7 skills a start of 5 stands and shows
        // skills 5 and 6; with 5 skills or fewer it becomes 0.
        firstSkill = first < hero->skillIds.size() ? first : 0;
        ShowEnds(*F_SkillLeftButton, *F_SkillRigthButton, firstSkill == 0,
                 firstSkill + skillsOnPage >= hero->skillIds.size());
        F_SkillItemContent->SetCount(skillsOnPage);
        for (size_t i = 0; i < skillsOnPage && firstSkill + i < hero->skillIds.size(); ++i)
            F_SkillItemContent->Cell(i).Show(hero->skillIds[firstSkill + i]);
        // The subtraction is unsigned but can't wrap, as `firstSkill` is 0 or less than the size.
        // With 7 skills from 5 on, 2 cells are used and cells 2 to 4 get the hint.
        Explain(*F_SkillItemContent, hero->skillIds.size() - firstSkill, skillsOnPage,
                "英雄技能：在背包的道具里点一本技能书，再选学习。");
    }
    /// Says how the empty cells are filled.
    void Explain(const ItemGrid& grid, size_t used, size_t cells, const char* how) const
    {
        // When `used` reaches or exceeds `cells` the loop doesn't run, so callers may pass the
        // full count.
        for (size_t i = used; hasMenus && i < cells; ++i) grid.Cell(i).SetTooltip(TextTooltip(how));
    }

    void PressWorn(int32_t index)
    {
        if (!hasMenus) return;
        if (const auto piece = hero->GetPosEquip(places.at(static_cast<size_t>(index))))
            Outfitting::OfferWorn(this, *piece, 0);
        else if (const auto beast = CityManage::Instance().GetWarBeastNull(hero->warBeastId))
            Outfitting::OfferBeast(this, *beast, hero->id, true);
    }
    void PressCarried(int32_t index)
    {
        if (hasMenus && index < std::ssize(hero->ConsumableList))
            Outfitting::OfferCarried(this, *hero->ConsumableList[static_cast<size_t>(index)]);
    }
    void PressSkill(int32_t index)
    {
        // The index counts from the page shown, so the start is added: cell 1 on the page from 5
        // is skill 6.
        if (hasMenus)
            Outfitting::OfferSkill(this, hero->skillIds.at(firstSkill + static_cast<size_t>(index)), hero->id, 0);
    }

    std::shared_ptr<HeroInfo> hero;
    bool hasMenus = false;
    size_t firstSkill = 0;
};
