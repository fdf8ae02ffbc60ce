/*
 * Fills a list row with a portrait, name and level, and passes presses of its button on to
 * `clicked`. Show() also resets the note and the mark, so SetNote() and SetChosen() must follow
 * it.
 */
#include "ui/blocks/HeroRow.h"

#include "common/CodeNames.h"
#include "common/Colours.h"
#include "common/Sprites.h"
#include "config/tables/HeroTables.h"
#include "engine/controls/Unheard.h"
#include "ui/controls/ZCommonBt.h"

COMPONENT(HeroRow)

namespace
{
// Tells rows whose `clicked` has no listener. The button can't tell that itself, since OnCreate()
// gives it a handler in any case.
const Unheard unheardRows(
    [](const SceneObject& control)
    {
        const auto* row = control.Get<HeroRow>();
        return row && !row->clicked.HasAny();
    });
} // namespace

void HeroRow::OnCreate()
{
    Object().Get<ZCommonBt>()->nBtEvent.Add(this, [this](ZCommonBt*) { clicked(); });
}

std::string HeroRow::PortraitOf(int32_t proId)
{
    return "UI2/Hero/" + TavernAsset::Instance().GetProperty(proId).image;
}

HeroRow& HeroRow::Show(const std::string& picture, const std::string& who, int32_t quality, int32_t lv)
{
    ZCommonFunction::SwitchSprite(*portrait, picture);
    // Frames exist for 1 to 6 here, so 0 takes the first and 9 the last; the name's colour gets
    // the quality unchanged.
    ZCommonFunction::SetQualityBg(std::clamp(quality, 1, 6), *frame);
    name->SetText(ZCommonFunction::HeroQualityColor(who, quality));
    level->SetText(lv > 0 ? ZCText::translate("83") + " " + std::to_string(lv) : ""); // the map doesn't tell it
    return SetNote("").SetChosen(false);
}

HeroRow& HeroRow::SetNote(std::string text)
{
    note->SetText(std::move(text));
    return *this;
}
HeroRow& HeroRow::SetChosen(bool isChosen)
{
    chosen->SetActive(isChosen);
    return *this;
}
