#pragma once

#include "items/Workshops.h"
#include "ui/blocks/ItemCell.h"
#include "ui/blocks/PanelPage.h"
#include "ui/blocks/TabRow.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/lists/List.h"
#include "windows/territory/HallPanel.h"

class ZCSlider;

/// The recipes of one kind of work, the chosen one with its ingredients, and the button that makes it.
class RecipePage final : public PanelPage
{
public:
    void Show(Workshops::Work next);

private:
    struct Recipe final : Row
    {
        Control<ZCommonBt> S_Button{this, "S_Button", &RecipePage::Choose};
        Control<ZCText> S_Text{this, "S_Text"};
        Control<SceneObject> S_bgImage{this, "S_bgImage"};
    };
    struct Ingredient final : Row
    {
        Control<ItemCell> S_Button{this, "S_Button"};
        Control<ZCText> S_Name{this, "S_Name"};
        Control<ZCText> S_Text{this, "S_Text"};
    };

    void ShowCraft();
    void ShowRecipe(int32_t index, Recipe& row);
    void ShowProduct();
    void ShowIngredient(int32_t index, Ingredient& row);
    void Choose(int32_t index);
    void Make();

    /// Forging and cooking take time and bring experience.
    bool IsCraft() const { return work == Workshops::Forging || work == Workshops::Cooking; }

    Control<SceneObject> F_Craft{this, "F_Craft"};
    Control<ZCText> F_BarText{this, "F_BarText"};
    Control<ZCImage> F_DzSlider{this, "F_DzSlider"};
    Control<ZCommonBt> F_BarButton{this, "F_BarButton"};
    List<Recipe> F_ItemBox{this, "F_ItemBox", &RecipePage::ShowRecipe};
    Control<ItemCell> F_ZaoButton{this, "F_ZaoButton"};
    Control<ZCText> F_Text1{this, "F_Text1"};
    Control<ZCText> F_Text2{this, "F_Text2"};
    List<Ingredient> F_ResItem{this, "F_ResItem", &RecipePage::ShowIngredient};
    Control<ZCommonBt> F_DangZaoButton{this, "F_DangZaoButton", &RecipePage::Make};

    Workshops::Work work = Workshops::Forging;
    std::vector<const Forging_DataProperty*> recipes;
    int32_t chosen = 0;
    const Forging_DataProperty* shown = nullptr;
};

/// What the forge and the kitchen share: the tabs, and the first two pages.
class WorkshopPanel : public HallPanel
{
protected:
    WorkshopPanel(Workshops::Work craft, Workshops::Work merging) : craft(craft), merging(merging) {}

    bool AddResEvent() override;
    bool AddAction() override;

    /// Fills the chosen tab's page.
    void LoadTypeBtn();
    /// From 2 on.
    virtual void ShowPage(int32_t tab) = 0;

private:
    Control<TabRow> F_MainBtnType{this, "F_MainBtnType", &WorkshopPanel::LoadTypeBtn};
    PageOf<RecipePage> F_DangZaoObj{this, "F_DangZaoObj"};
    PageOf<RecipePage> F_HuoChengObj{this, "F_HuoChengObj"};

    const Workshops::Work craft, merging;
};
