/*
 * Keeps a list of the player's beasts and the choice of one, and leaves the drawing of that one to
 * the derived window. Opening and choosing both end in LoadNameInfo, which settles mHero and
 * heroId, redraws the rows and calls ShowBeast. A derived window calls it again when the records
 * have changed.
 */
#pragma once

#include "common/CodeNames.h"
#include "config/tables/UnitTables.h"
#include "records/online/CityManage.h"
#include "ui/blocks/HeroRow.h"
#include "ui/lists/List.h"

#include <fmt/format.h>

/// A window with the list of the player's beasts. Argument: the id of the one to show first.
class BeastListPanel : public HotfixComponent
{
protected:
    // Called with mHero set and heroId equal to its id.
    virtual void ShowBeast() = 0;

    /// When it has gone, the first takes its place.
    void LoadNameInfo()
    {
        const auto& beasts = CityManage::Instance().mWarBeastList;
        if (beasts.empty()) return CloseMySelf();
        mHero = beasts.Find(heroId) ? beasts.Find(heroId) : beasts[0];
        // Must precede Refurbish, since ShowRow marks the row whose id equals heroId.
        heroId = mHero->id;
        F_Hero->Refurbish(static_cast<int32_t>(beasts.size()));
        ShowBeast();
    }

    int64_t heroId = 0;
    std::shared_ptr<WarBeast> mHero;

private:
    List<HeroRow> F_Hero{this, "F_Hero", &BeastListPanel::ShowRow, &BeastListPanel::Choose};

    bool OnInit(const Args& args) override
    {
        heroId = args.Get<int64_t>(0, 0);
        return true;
    }
    bool AddAction() override
    {
        // On opening, a beast that is not found closes the window; the fallback to the first one
        // serves later reloads.
        CityManage::Instance().GetWarBeastNull(heroId) ? LoadNameInfo() : CloseMySelf();
        return true;
    }
    void ShowRow(int32_t index, HeroRow& row)
    {
        const WarBeast& beast = *CityManage::Instance().mWarBeastList[static_cast<size_t>(index)];
        const int32_t icon = Battle_BeastAsset::Instance().GetProperty(beast.proId).icon;
        const std::string name = ZCommonFunction::GetBeastName(beast.proId, beast.name);
        row.Show(fmt::format("UI2/Item/{}", icon), name, beast.quality, beast.lv).SetChosen(beast.id == heroId);
    }
    void Choose(int32_t index)
    {
        // The list may have shrunk since the rows were drawn; an index past its end leaves the
        // choice alone, and the reload redraws the rows.
        if (const auto& beasts = CityManage::Instance().mWarBeastList; index < std::ssize(beasts))
            heroId = beasts[static_cast<size_t>(index)]->id;
        LoadNameInfo();
    }
};
