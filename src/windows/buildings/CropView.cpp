/*
 * Fills the view of a field with its crop's facts, its growth and a harvest button that is refused
 * while the crop still grows. The field's own record gives its state and fertility, while the
 * growing time comes from data kept for the crop's kind. Stage reports the crop index to the base
 * class, which fills the view anew when it changes.
 */
#include "city/buildings/Site.h"
#include "city/construction/Construction.h"
#include "city/Crops.h"
#include "city/grid/BuildGridManager.h"
#include "city/grid/GridDataHandler.h"
#include "city/works/Collecting.h"
#include "city/works/Expedite.h"
#include "common/ServerTime.h"
#include "common/Texts.h"
#include "config/tables/ItemTables.h"
#include "records/saves/CityLife.h"
#include "ui/controls/GreyItem.h"
#include "windows/buildings/Views.h"

using ZCommonFunction::TranslationString;

void CropView::Fill()
{
    const auto* field = BuildGridManager::Instance().mQuadTree->mDataCrop.GetCropItem(row->child_type, point->id);
    const DataCropGrowUp* growth = Crops::Instance().OfKind(row->child_type);
    // The yield needs two entries, the item and its amount, as both are read below. If these, the
    // record or the growth data are wanting, only the beauty and a description appear.
    const bool grows = field && growth && row->yield_res.size() >= 2;
    F_HarvestBtn.SetActive(grows);
    AddBeauty();
    if (!grows) return F_NeedDes->SetText(Construction::AboutOf(*row));

    AddFact("31", TranslationString(itemAsset::Instance().GetProperty(row->yield_res[0]).name));
    AddFact("32", ZCommonFunction::GetTimeString(int64_t{Site::IsUnionFarm() ? growth->tatols : growth->tatol}, 4));
    const int32_t spells = Site::IsUnionFarm() ? growth->weathers : growth->weather;
    // Each spell counts for 10 percent, so 3 reads 30%. Below 1 the line is left out.
    if (spells >= 1) AddFact("1210", fmt::format("{}%", spells * 10));
    F_Hint->SetText(TranslationString("47", {field->GetFertile()}));

    wait = Expedite::OfCrop(*row);
    const bool isGrowing = wait.SecondsLeft() > 0;
    // A field state other than 0 outranks growth in this text and also sets the amount below to 0.
    F_NeedDes->SetText(field->state != 0 ? TranslationString("49")
                       : isGrowing       ? TranslationString("43")
                                         : Construction::AboutOf(*row));
    ShowWork(PictureOf(row->yield_res[0]), std::to_string(field->state != 0 ? 0 : row->yield_res[1]),
             isGrowing ? TranslationString("48", {std::max(0, Stage())}) : TranslationString("40"), "41");
    // The reason is empty once growth is over. A negative crop index is shown as 0.
    ZCommonFunction::Refuse(F_HarvestBtn.Object(), isGrowing ? TranslationString("48", {std::max(0, Stage())}) : "",
                            ZCommonFunction::ChangeDrak);
}

int32_t CropView::Stage() const { return Crops::Instance().GetCropIndex(row->ID32()); }

void CropView::Harvest()
{
    Collecting::HarvestField(*point);
    // Fills the view at once, without waiting for Tick to notice a changed stage or wait.
    SetValue();
}
