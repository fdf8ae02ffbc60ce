/*
 * Shows numbers and words over units as rows of images cut from a strip. Play picks the table row
 * for the kind, starts the row's extra effect if it has one, and has SplitTexture cut the strip
 * the first time it is needed. FlyEffect then looks up a cell for each sign, fills a pooled object
 * with them and hands it to FlyingNumber. Cut strips stay in FlyDict until OnClear, which also
 * forgets which rows have been tried.
 */
#include "battle/effects/numbers/ZTFlyword.h"

#include "assets/frames/AnimatorUtility.h"
#include "assets/PoolManager.h"
#include "battle/effects/LentEffect.h"
#include "battle/effects/numbers/FlyingNumber.h"
#include "config/tables/EffectTables.h"
#include "config/tables/SkillTables.h"
#include "engine/controls/Canvas.h"
#include "framework/window/ZCMainCanvas.h"
#include "framework/ZEngineManager.h"
#include "ui/feedback/FlyTextView.h"

#include <filesystem>

namespace
{
const std::string wholeStrip = "10"; // the name of a strip's only cell, and of the one before a number

int RowOf(EFlyDamageType kind)
{
    using enum EFlyDamageType;
    static const std::map<EFlyDamageType, int> rows = {{TYPE_AVATAR_CRIT, 8}, {TYPE_REVERT_HP, 4},
                                                       {TYPE_REVERT_MP, 61},  {TYPE_DODGE, 3},
                                                       {TYPE_MINUS_MP, 62},   {TYPE_MONMINUS_HP, 63}};
    const auto found = rows.find(kind);
    // Kinds without an entry share row 1.
    return found == rows.end() ? 1 : found->second;
}

void PlayAtUnit(int styleId, const Vector3& pos)
{
    const DB_EFFECT_CFGProperty* style = DB_EFFECT_STYLEAsset::Instance().Find(styleId);
    if (!style) return;
    // Converted before the division, so that 5 gives 2.5 and not 2.
    const float speed = static_cast<float>(DB_EFFECT_CFGAsset::Instance().Of(*style).N1_NUM) / 2;
    auto& effect = AnimatorUtility::SetEffect("effect", styleId, speed, nullptr, TypePlayModel::SCENE, 4, 0);
    effect.UseFrameSpeed(0.12f);
    effect.SetSortingOrder(3);
    effect.Object().SetWorldPosition(pos);
    effect.SetAnimator(0, "effect", 0, 1, 1);
    LentEffect(&effect.Object()).ReleaseAtEnd();
}

std::string CellName(const DB_FLY_DAMAGEProperty& row, size_t cell, size_t cells)
{
    if (cells == 1) return wholeStrip;
    if (!row.S255_CONTENT.empty()) return row.S255_CONTENT[cell];
    // Without names from the row, the cells run "-", "+", "0" to "9": cell 2 is "0" and cell 11 is
    // "9". A thirteenth cell, number 12, becomes "10", which is the name of the prefix cell.
    return cell == 0 ? "-" : cell == 1 ? "+" : std::to_string(cell - 2);
}
} // namespace

std::vector<std::string> FlyTextData::UpdateText(std::string_view value) const
{
    // With main "10" and result "-", the value "25" gives "10", "-", "2", "5". An empty value
    // leaves just the prefixes.
    std::vector<std::string> names;
    if (!main.empty()) names.push_back(main);
    if (!result.empty()) names.push_back(result);
    for (const char sign : value) names.emplace_back(1, sign);
    return names;
}

void ZTFlyword::Play(const std::string& value, EFlyDamageType eFlyType, const Vector3& pos)
{
    const DB_FLY_DAMAGEProperty& row = DB_FLY_DAMAGEAsset::Instance().GetProperty(RowOf(eFlyType));
    // Comes before the check of N1_ENABLE, so a row can have its effect without a number.
    if (row.N4_EFFECT_ID > 0) PlayAtUnit(row.N4_EFFECT_ID, pos);
    if (row.N1_ENABLE == 0) return;

    const std::filesystem::path file = row.S32_RES;
    const std::string name = file.stem();
    // The insertion succeeds once per row, so a strip that couldn't be found isn't looked for
    // again at every blow, but only after OnClear.
    if (!FlyDict.contains(name) && IsLoadTextureDict.insert(row.ID32()).second)
        if (const SpritePtr strip = Sprite::find("UI2/Damage/" + (file.parent_path() / name).string()))
            SplitTexture(row.ID32(), name, *strip);
    if (FlyDict.contains(name)) FlyEffect(FlyDict.at(name), value, pos);
}

const FlyTextData& ZTFlyword::SplitTexture(int id, const std::string& iconName, const Sprite& strip)
{
    const DB_FLY_DAMAGEProperty& row = DB_FLY_DAMAGEAsset::Instance().GetProperty(id);
    const std::string& prefix = row.S32_PREFIX;
    // A leading digit means two prefixes: "1-" puts the whole-strip cell first and "-" after it,
    // while "+" alone gives just "+". An empty prefix gives the whole-strip cell.
    const bool hasTwoPrefixes = !prefix.empty() && std::isdigit(static_cast<unsigned char>(prefix[0]));
    FlyTextData cut;
    cut.id = id;
    cut.iconName = iconName;
    if (hasTwoPrefixes) cut.main = wholeStrip;
    cut.result = prefix.empty() ? wholeStrip : prefix.substr(hasTwoPrefixes, 1);

    size_t cells = row.S255_CONTENT.size();
    // Names from the row decide the number of cells, then its count. With neither, there is one
    // cell, or two if there are two prefixes.
    if (cells == 0) cells = static_cast<size_t>(row.N1_COUNT >= 1 ? row.N1_COUNT : hasTwoPrefixes ? 2 : 1);
    const float width = static_cast<float>(row.N4_WIDTH) * strip.density;
    for (size_t i = 0; i < cells; ++i)
    {
        const float left = static_cast<float>(i) * width;
        const auto cell = std::make_shared<Sprite>(strip);
        cell->part.x += left;
        // The last cell takes all that is left: a strip of 100 with two cells of 40 is cut into 40
        // and 60. A single cell is therefore the whole strip, whatever the row's width.
        cell->part.width = i + 1 == cells ? strip.part.width - left : width;
        if (left + cell->part.width > strip.part.width || cell->part.width <= 0) break; // the strip is too short
        cut.spriteDict[CellName(row, i, cells)] = cell;
    }
    return FlyDict[iconName] = std::move(cut);
}

void ZTFlyword::FlyEffect(const FlyTextData& flyData, const std::string& value, const Vector3& point)
{
    const DB_FLY_DAMAGEProperty& row = DB_FLY_DAMAGEAsset::Instance().GetProperty(flyData.id);
    // FlyingNumber reads the first station without checking, so a row without stations must stop
    // here.
    if (row.paramList.empty()) return;
    SceneObject* number = PoolManager::Instance().GetPool("UIPanel/UI/FlyDamageHUD", &Parent());
    if (!number) return;

    std::vector<SpritePtr> cells;
    // Signs without a cell are left out, and the others close up.
    for (const std::string& name : flyData.UpdateText(value))
        if (flyData.spriteDict.contains(name)) cells.push_back(flyData.spriteDict.at(name));
    auto& view = *number->Get<FlyTextView>();
    // The text itself is transparent, as the images stand in for it. The position has to be set
    // before Fly, which starts from where the object is.
    view.Set({.text = "-", .colour = {1, 1, 1, 0}, .position = point});
    view.SetImages(cells);
    // An object from the pool may still have these components from an earlier flight, hence
    // GetOrAdd.
    number->GetOrAdd<Canvas>().SetSortingOrder(ZCMainCanvas::Instance().GetParentOrder(LT_Down_1) + row.N4_ORDER);
    number->GetOrAdd<FlyingNumber>().Fly(row);
}

SceneObject& ZTFlyword::Parent()
{
    if (!parentReference)
        parentReference = ZEngineManager::Create("UIPanel/UI/Texts", ZCMainCanvas::Instance().GetLayer(LT_Down_1));
    return *parentReference;
}

void ZTFlyword::OnClear()
{
    if (parentReference) parentReference->Destroy();
    // Cleared together with the set below: if the rows stayed marked as tried, their strips would
    // never be cut again.
    FlyDict.clear();
    IsLoadTextureDict.clear();
}
