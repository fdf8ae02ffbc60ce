/*
 * Adds smelting, quenching and rune merging to the two recipe tabs that WorkshopPanel fills
 * itself. LoadTypeBtn hands tabs from 2 on to ShowPage, and the rune of a single smelt comes back
 * as F2C_BeginArtifice.
 */
#include "protocol/F2C_BeginArtifice.h"
#include "windows/workshops/RunePages.h"
#include "windows/workshops/SmeltingPage.h"
#include "windows/workshops/WorkshopPanel.h"

/// The forge. Its pages for runes have their help in the layout.
class SLGForgingPanel final : public WorkshopPanel
{
public:
    SLGForgingPanel() : WorkshopPanel(Workshops::Forging, Workshops::Merging) {}

private:
    enum Tab
    {
        // Starts at 2 because WorkshopPanel keeps tabs 0 and 1.
        Smelting = 2,
        Quenching,
        RuneMerging
    };

    PageOf<SmeltingPage> F_OneLiangHa{this, "F_OneLiangHa"};
    PageOf<BatchSmeltingPage> F_YiJiangLiangHaObj{this, "F_YiJiangLiangHaObj"};
    PageOf<QuenchingPage> F_CuiHoObj{this, "F_CuiHoObj"};
    PageOf<RuneMergingPage> F_HoCengObj{this, "F_HoCengObj"};

    bool AddResEvent() override
    {
        On(&SLGForgingPanel::ShowRune);
        return WorkshopPanel::AddResEvent();
    }

    void ShowPage(int32_t tab) override
    {
        if (tab == Quenching) return F_CuiHoObj->Show();
        if (tab == RuneMerging) return F_HoCengObj->Show();
        // Tab 2 fills two pages, the single smelt and the batch.
        F_OneLiangHa->Show();
        F_YiJiangLiangHaObj->Show();
    }
    void ShowRune(const F2C_BeginArtifice& made) { F_OneLiangHa->ShowRune(made.fuwengitemid); }
};
PANEL(SLGForgingPanel)
