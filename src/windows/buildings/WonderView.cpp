#include "city/works/Expedite.h"
#include "city/works/Upgrades.h"
#include "common/Texts.h"
#include "engine/controls/ZCText.h"
#include "windows/buildings/Views.h"

using ZCommonFunction::TranslationChamgeString;

void WonderView::Fill()
{
    const auto wonder = Upgrades::WonderOf(point->id);
    const bool goesOn =
        wonder ? wonder->isFinish && wonder->index < wonder->maxIndex : row->ID32() == Upgrades::greatWall;
    F_BuildBtn.SetActive(goesOn);
    F_BuildBtn->setName(ZCText::translate(wonder ? "84" : "85"));
    AddWorkers(wonder ? wonder->worker : 0, wonder ? Upgrades::WorkersOf(row->ID32(), wonder->index - 1) : 0);

    if (!wonder)
    {
        F_NeedDes->SetKey("25");
        F_Hint->SetKey("20");
    }
    else if (!wonder->isFinish)
    {
        F_NeedDes->SetKey("23");
        F_Hint->SetText(TranslationChamgeString("22", {wonder->index, wonder->maxIndex}));
        wait = Expedite::OfWonder(point->id);
        ShowWork(fmt::format("UI2/Ico/{}/{}", row->type, row->ico), "", ZCText::translate("24"), "41");
    }
    else
    {
        F_NeedDes->SetKey(goesOn ? "19" : "21");
        F_Hint->SetText(goesOn ? TranslationChamgeString("18", {wonder->maxIndex, wonder->index})
                               : ZCText::translate(row->describe));
    }
}

int32_t WonderView::Stage() const
{
    const auto wonder = Upgrades::WonderOf(point->id);
    return wonder ? 2 * wonder->index + wonder->isFinish : 0;
}

void WonderView::Raise() { Upgrades::OfferStage(point); }
