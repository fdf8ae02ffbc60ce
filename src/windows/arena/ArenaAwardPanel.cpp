/*
 * Lists the whole prize table of the arena and trades points for a row of it. The arena info comes
 * with the opening argument and is replaced whenever a new one arrives, which redraws the list and
 * the points. A press on a row leads to a question, and the request goes out once the player
 * agrees.
 */
#include "common/Requests.h"
#include "config/tables/ActivityTables.h"
#include "config/tables/ItemTables.h"
#include "protocol/C2F_BuyArenaItem.h"
#include "protocol/F2C_UsserArenaInfo.h"
#include "windows/arena/PrizeShop.h"
#include "windows/shops/Offers.h"

/// What arena points buy.
class ArenaAwardPanel final : public PrizeShop
{
    bool OnInit(const Args& args) override { return Needs(args, 0, extremityInfo); }

    bool AddResEvent() override
    {
        On(&ArenaAwardPanel::TakeInfo);
        On("F2C_BuyArenaItem", &ArenaAwardPanel::HasBought);
        return true;
    }

    static const auto& Prizes() { return arenaawardAsset::Instance().ProList; }

    void LoadMainBtn() override
    {
        F_ShopItem->Refurbish(static_cast<int32_t>(Prizes().size()));
        F_Text1->SetText(Offers::Labelled("竞技点数", extremityInfo.yongQi));
    }

    void ShowPrize(int32_t index, Prize& row) override
    {
        const arenaawardProperty& prize = Prizes()[index];
        row.Show(prize.itemid, prize.name, Offers::Say(DB_ITEMDBAsset::Instance().GetProperty(prize.itemid).S16_DESC),
                 Offers::Labelled("竞技点", prize.needintegral));
    }

    void Buy(int32_t index) override
    {
        // The request names the row of the prize table by its ID32, not the item by its itemid.
        AskWhether(this, Offers::Say("1792"), C2F_BuyArenaItem{.proId = Prizes()[index].ID32()});
    }

    void TakeInfo(const F2C_UsserArenaInfo& reply)
    {
        extremityInfo = reply;
        LoadMainBtn();
    }

    // Says only that it worked. The points on show change with the next F2C_UsserArenaInfo,
    // through TakeInfo.
    void HasBought() { Offers::Tip("1296"); }

    F2C_UsserArenaInfo extremityInfo;
};
PANEL(ArenaAwardPanel)
