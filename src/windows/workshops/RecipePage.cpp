/*
 * Lists the recipes of one kind of work, shows the chosen one with its ingredients and starts the
 * making. Show loads the recipes and ends in Choose, which redraws the list and the product. Make
 * asks for a number; crafts then go through the progress window below, which sends the request,
 * while other work sends it at once.
 */
#include "common/Colours.h"
#include "common/DialogManager.h"
#include "common/Questions.h"
#include "common/Requests.h"
#include "common/Texts.h"
#include "framework/window/SceneManager.h"
#include "items/Bag.h"
#include "protocol/C2F_CreateForgingCooking.h"
#include "save/Holdings.h"
#include "ui/hover/HintText.h"
#include "ui/hover/HoveringHintManager.h"
#include "windows/bag/WorkBar.h"
#include "windows/workshops/WorkshopPanel.h"

using ZCommonFunction::HeroQualityColor, ZCommonFunction::TranslationString;

void RecipePage::Show(Workshops::Work next)
{
    work = next;
    // A new level puts its recipes on top: the choice goes with its recipe.
    recipes = Workshops::Recipes(work);
    // Finds the recipe shown before in the new list. If it stood at 2 and two recipes came in
    // above it, chosen becomes 4. If it is gone, chosen keeps its old number and takes whatever
    // stands there now.
    if (const auto kept = std::ranges::find(recipes, shown); kept != recipes.end())
        chosen = static_cast<int32_t>(kept - recipes.begin());
    F_DangZaoButton->setName(TranslationString(!IsCraft() ? "合成" : work == Workshops::Forging ? "锻造" : "烹饪"));
    F_Craft.SetActive(IsCraft());
    if (IsCraft()) ShowCraft();
    Choose(chosen);
}

void RecipePage::ShowCraft()
{
    const Workshops::Craft craft = Workshops::CraftOf(work);
    const int32_t full = Workshops::ExpToFill(craft.lv);
    F_BarText->SetText(fmt::format("{}/{}", craft.lv, Workshops::topLevel));
    // A full value of 0 would mean dividing by zero, so the bar is then empty. With 30 of 120 it
    // is filled to 0.25.
    F_DzSlider->SetFillAmount(full > 0 ? static_cast<float>(craft.exp) / static_cast<float>(full) : 0);
    // The text is made now and kept in the handler, so hovering shows the experience as of the
    // last ShowCraft.
    F_BarButton->onHovering.Set(this, [text = fmt::format("{}/{}", craft.exp, full)](bool isOver)
                                { HoveringHintManager::Instance().OnHoveringHintTextble(isOver, text); });
}

void RecipePage::Choose(int32_t index)
{
    chosen = index;
    // Comes after setting chosen, since the rows compare their index with it to mark the choice,
    // and before the range check, so that an empty list is refreshed too.
    F_ItemBox->Refurbish(static_cast<int32_t>(recipes.size()));
    if (chosen >= std::ssize(recipes)) return;
    shown = recipes[static_cast<size_t>(chosen)];
    ShowProduct();
}

void RecipePage::ShowRecipe(int32_t index, Recipe& row)
{
    const Forging_DataProperty& recipe = *recipes[static_cast<size_t>(index)];
    const std::string name = fmt::format("{}({})", TranslationString(recipe.name), Workshops::Makeable(recipe));
    const char* line = work == Workshops::Forging ? "配方:{0}" : "食谱:{0}";
    row.S_Text->SetText(
        IsCraft() ? HeroQualityColor(TranslationString(line, {name}), Bag::RowOf(recipe.item_id).N2_SOURCE) : name);
    row.S_bgImage.SetActive(index == chosen);
}

void RecipePage::ShowProduct()
{
    const DB_ITEMDBProperty& product = Bag::RowOf(shown->item_id);
    const std::string name = HeroQualityColor(TranslationString(product.S16_NAME), product.N2_SOURCE);
    const char* line = work == Workshops::Forging ? "{0} 需要铁匠铺锻造等级{1}" : "{0} 需要磨坊所烹饪等级{1}";
    const bool comesWithLevel = IsCraft() && shown->islock == 0; // the others with a page that he has learnt
    F_Text1->SetText(comesWithLevel ? TranslationString(line, {name, shown->lv}) : name);
    const std::string effect = work == Workshops::Cooking ? "\n" + TranslationString(product.att_desc) : "";
    F_Text2->SetText(TranslationString(product.S16_DESC) + effect);
    F_ZaoButton->Show(shown->item_id, work == Workshops::Cooking ? Holdings::InBag(shown->item_id) : 0);
    // Fills up to four places: two ingredients give four rows, two of them blank, and six give
    // six.
    F_ResItem->Refurbish(std::max(4, static_cast<int32_t>(shown->forg_need_res.size())));
}

void RecipePage::ShowIngredient(int32_t index, Ingredient& row)
{
    // Rows past the last ingredient take a default Params. The checks on itemId below leave name
    // and number blank when it is 0.
    const auto [itemId, need] =
        index < std::ssize(shown->forg_need_res) ? shown->forg_need_res[static_cast<size_t>(index)] : Params();
    const int32_t held = Holdings::InBag(itemId);
    row.S_Button->Show(itemId);
    row.S_Name->SetKey(itemId ? Bag::RowOf(itemId).S16_NAME : "");
    // The need comes first: with 5 needed and 3 held it reads "5/3", and the last argument is true
    // because too few are held.
    ZCommonFunction::SetValue(*row.S_Text, itemId ? fmt::format("{}/{}", need, held) : "", held < need);
}

void RecipePage::Make()
{
    const int32_t most = shown ? Workshops::Makeable(*shown) : 0;
    if (most < 1)
    {
        // Names the missing ingredients. The text stays empty without a chosen recipe, or when no
        // ingredient is short, and the general message is shown then.
        const std::string lack = shown ? HintText::Lack(shown->forg_need_res, Holdings::InBag) : "";
        DialogManager::ShowTips(lack.empty() ? "30" : lack);
        return;
    }
    // Copies id and type, so the answer applies to the recipe that was asked about even if another
    // is chosen in the meantime.
    const auto make = [takesTime = IsCraft(), id = shown->ID32(), type = shown->type](int32_t num)
    {
        // ForgingBarPanel reads these arguments by position: id, type, number. Keep the order the
        // same on both sides.
        if (takesTime)
            SceneManager::Instance().ShowWindos("UIPanel/QPH/ForgingBarPanel", WT_NoClose, {id, type, num});
        else
            ZCommonFunction::Send(C2F_CreateForgingCooking{.proId = id, .type = type, .num = num});
    };
    UseItemBarData::Ask(this, {most, make, TranslationString("要制作多少？")});
}

/// The smith or the cook at work. Takes the recipe, its type, and how many to make.
class ForgingBarPanel final : public WorkBar
{
public:
    ForgingBarPanel() : WorkBar(1.2f, 1.3f) {}

private:
    bool OnInit(const Args& args) override
    {
        request = {.proId = args.Get<int32_t>(0), .type = args.Get<int32_t>(1), .num = args.Get<int32_t>(2)};
        // A number below 1 leaves nothing to make, so the window closes itself and reports the
        // failed start.
        if (request.num < 1) CloseMySelf();
        return request.num >= 1;
    }
    int32_t Send() override { return ZCommonFunction::Send(request); }

    C2F_CreateForgingCooking request;
};
PANEL(ForgingBarPanel)
