/*
 * Answers what the workshops can make and from what. CraftOf picks the level, experience and
 * unlocked recipes of one side from the last message kept in CityManage, and Recipes filters the
 * table by them. Makeable then counts against the bag, while the functions for runes check a
 * choice before it is sent off.
 */
#include "items/Workshops.h"

#include "config/tables/ItemTables.h"
#include "items/Bag.h"
#include "records/online/CityManage.h"
#include "save/Holdings.h"

Workshops::Craft Workshops::CraftOf(Work work)
{
    const W2C_InformForgingCooking& both = CityManage::Instance().mInformForgingCooking;
    // Depends on the order of Work: everything up to Merging belongs to the forging side,
    // everything after it to cooking.
    return work <= Merging ? Craft{both.forgingLv, both.forgingCurrExp, both.forgingList}
                           : Craft{both.cookingLv, both.cookingCurrExp, both.cookingList};
}

int32_t Workshops::ExpToFill(int32_t lv)
{
    // Reads the row of the next level; at the top there is none, so the top row is used again.
    return ForgingExp_DataAsset::Instance().GetProperty(std::min(lv + 1, topLevel)).max_exp;
}

std::vector<const Forging_DataProperty*> Workshops::Recipes(Work work)
{
    const Forging_DataAsset& table = Forging_DataAsset::Instance();
    const Craft craft = CraftOf(work);
    const bool hasLevels = work == Forging || work == Cooking;
    std::vector<const Forging_DataProperty*> recipes;
    // Merging shows locked rows too, other work only open ones. The level limits only forging and
    // cooking.
    for (const Forging_DataProperty& row : table.ProList)
        if (row.type == work && (work == Merging || row.islock == 0) && (!hasLevels || row.lv <= craft.lv))
            recipes.push_back(&row);
    if (!hasLevels) return recipes;
    // Unlocked recipes are added whatever their level, and ids without a row are skipped.
    for (const int32_t id : craft.unlocked)
        if (const Forging_DataProperty* row = table.Find(id)) recipes.push_back(row);
    // Highest level first; being stable, it keeps table rows ahead of unlocked ones of the same
    // level.
    std::ranges::stable_sort(recipes, std::greater(), &Forging_DataProperty::lv);
    return recipes;
}

int32_t Workshops::Makeable(const Forging_DataProperty& recipe)
{
    // The scarcest material decides: 17 in the bag at 5 each allow 3, 8 at 4 each allow 2, so 2
    // can be made. A recipe that needs nothing keeps this starting number, and a need of 0 or less
    // gives 0 instead of a division by zero.
    int32_t count = 100'000'000;
    for (const auto [itemId, need] : recipe.forg_need_res)
        count = std::min(count, need > 0 ? Holdings::InBag(itemId) / need : 0);
    return count;
}

std::vector<int32_t> Workshops::FixingStonesFor(int32_t grade)
{
    if (grade > 5) return {ItemKind::HighFixingStone};
    // Grade 4 takes the plain or the low stone, grade 5 the plain or the high one, and from 6 on
    // only the high one is left.
    return {ItemKind::FixingStone, grade == 5 ? ItemKind::HighFixingStone : ItemKind::LowFixingStone};
}

const char* Workshops::WhyNoMerging(const std::array<int32_t, 3>& runes, int32_t fixingStone)
{
    // 0 marks an empty place and has to be ruled out before the rows are looked up. The stone is
    // optional, so 0 there skips its check.
    if (std::ranges::count(runes, 0) > 0) return "请选择三个同一品极的符文";
    const int32_t grade = Bag::RowOf(runes[0]).use_s_type;
    if (std::ranges::any_of(runes, [grade](int32_t rune) { return Bag::RowOf(rune).use_s_type != grade; }))
        return "请选择三个符文为同一品质的符文";
    if (fixingStone && std::ranges::count(FixingStonesFor(grade), Bag::RowOf(fixingStone).temp_bag_type) == 0)
        return "无法使用该属性固定石，请重新选择属性固定石";
    return nullptr;
}

ItemKind Workshops::RuneKindFor(const DB_ITEMDBProperty& piece)
{
    return piece.N2_WEIGHT == ItemClass::BeastEquip ? ItemKind::BeastRune : ItemKind::Rune;
}
