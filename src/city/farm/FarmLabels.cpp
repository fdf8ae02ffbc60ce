/*
 * Puts the signs and borders on the union's farm and fills in their text. UnionPlots hands a
 * LingUITile its plot; the tile keeps that shared record, so a tap goes by the owner last written
 * there. A UnionBuildinsData is hung on a building of the union's own kind and reads its hall
 * again every two seconds or so. Outline serves both a single plot and the union's land as a
 * whole.
 */
#include "city/farm/FarmLabels.h"

#include "assets/PoolManager.h"
#include "city/farm/UnionBuildings.h"
#include "city/farm/UnionPlots.h"
#include "city/scene/Models.h"
#include "common/map/MapCommonMethod.h"
#include "common/Texts.h"
#include "config/tables/UnionTables.h"
#include "engine/drawing/LineRenderer.h"
#include "engine/drawing/TextRenderer.h"
#include "engine/scene/Collider.h"
#include "engine/time/Time.h"
#include "framework/Debuge.h"
#include "framework/window/SceneManager.h"
#include "records/online/UnionHalls.h"
#include "records/tables/Buildings.h"

COMPONENT(LingUITile)
COMPONENT(UnionBuildinsData)

namespace
{
void LabelHall(SceneObject& object, const buildingProperty& row)
{
    if (row.item_type != UnionLand::unionItemType) return;
    auto& label = *PoolManager::Instance().GetPool("Scene/Model/Parts/UnionHall", &object)->Get<UnionBuildinsData>();
    label.type = row.child_type;
    // Init finds the hall by its type, so the type has to be set first. Without this call the
    // first text would come only after two seconds.
    label.Init();
}
const Outfit kHalls(LabelHall);
} // namespace

SceneObject& Outline(SceneObject& object, int32_t cells)
{
    // For 30 cells the corners lie 15 cell widths to either side and 15 cell heights above and
    // below the middle.
    const Vector2 half = Vector2{MapCommonMethod::width, MapCommonMethod::height} * (static_cast<float>(cells) / 2);
    // LoadUi comes again for the same tile whenever its plot is reported, so a line that is
    // already there is used again.
    auto& line = object.GetOrAdd<LineRenderer>();
    line.loop = true;
    line.colour = {1, 0.91f, 0.6f, 0.8f};
    line.sortingOrder = Models::Yard;
    line.SetPoints({{-half.x, 0}, {0, half.y}, {half.x, 0}, {0, -half.y}});
    return object;
}

void LingUITile::LoadUi(std::shared_ptr<LangData> plot)
{
    using ZCommonFunction::TranslationString;
    mLangData = std::move(plot);
    const bool isFree = mLangData->uid == 0;
    F_TText->SetText(isFree ? TranslationString("地皮") : mLangData->name);
    F_NameText->SetText(isFree ? TranslationString("可购买")
                               : fmt::format("{},{}", mLangData->cell.x, mLangData->cell.y));
    Object().Get<BoxCollider>()->SetEnabled(isFree); // or it would take the taps on a house that stands beneath it
    Outline(Object(), UnionLand::side);
}

void LingUITile::OnSceneEvent(std::string_view name, const Arg&)
{
    if (name == "OnClick") OnClick();
}

void LingUITile::OnClick()
{
    // A tile has no plot until its first LoadUi.
    if (!mLangData) return;
    if (mLangData->uid == 0) SceneManager::Instance().ShowWindos("UIPanel/QPH/BuyLandPanel", WT_NoClose, {mLangData});
    Debuge::LogError(fmt::format("({}, {})", mLangData->cell.x, mLangData->cell.y));
}

void UnionBuildinsData::OnUpdate()
{
    time += Time::DeltaSeconds();
    if (time > 2) Init();
}

void UnionBuildinsData::Init()
{
    // Set back before the lookup, so that a hall that isn't found is tried again after two seconds
    // and not in every frame. Until then the old text stays.
    time = 0;
    const ZModel::UnionBuildData* hall = UnionHall(type);
    const Union_BuildinsProperty* row = hall ? Union_BuildinsAsset::Instance().Getpro(type, hall->buildLv) : nullptr;
    if (!row || !mText) return;
    mText->SetText(fmt::format("Lv{} {}", row->lv, ZCommonFunction::TranslationString(row->name)));
    MuJia->SetActive(hall->isLving == 1);
    AnimImage->SetActive(hall->isLving == 1);
}
