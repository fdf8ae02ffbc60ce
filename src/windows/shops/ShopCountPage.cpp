/*
 * Lets the player pick a count for one row of the shop and then buy or use that many. Both ways of
 * opening go through Open, which stores the row, the owned amount and the gift pack flag before it
 * calls SetCount, because the limits and the figure shown depend on them. Typed text and the two
 * step buttons end in SetCount too. Confirm sends a request for a commodity, but spends crystals
 * directly for a gift pack.
 */
#include "windows/shops/ShopCountPage.h"

#include "common/Colours.h"
#include "common/Sprites.h"
#include "config/tables/ItemTables.h"
#include "protocol/C2F_UseShopCommodity.h"
#include "save/HotManage.h"
#include "save/Unanswered.h"
#include "trade/ShopCommodities.h"
#include "ui/blocks/Ends.h"
#include "ui/feedback/EffectManager.h"
#include "windows/main/Hud.h"
#include "windows/NumberIn.h"
#include "windows/shops/Offers.h"

namespace
{
struct GiftPackPaid
{
    int32_t crystals = 0;
    int32_t pack = 0, num = 0; // a row of the shop, and how many

    MEMBERS(crystals, pack, num)
    static bool MayRepeat() { return true; }
    void operator()() const
    {
        EffectManager::Instance().AddUIFlyQueue(CrystalItem, crystals, true);
        Hud::PlayEffect("4/getcard");
        // Looks the row up again by id, as only numbers are kept here; if it isn't found, the
        // effects still play and just the tip is left out. The tip counts units, not packs: 3
        // packs of a row with numble 5 read as 15.
        if (const ShopDataProperty* row = ShopDataAsset::Instance().Find(pack))
            Offers::Tip(Offers::Say(
                "{0} {1}已放在商店里，点它就送进仓库。",
                {Offers::Say(itemAsset::Instance().GetProperty(row->item_id).name), int64_t{num} * row->numble}));
    }
};
} // namespace

std::string ShopCountPage::PictureOf(const ShopDataProperty& row)
{
    // A row of type 1 borrows the picture of its item, unless its sub_type is 2; other rows have
    // an icon of their own.
    return row.type != 1 || row.sub_type == 2 ? "UI2/Item/shop/" + row.icon : Offers::PictureOfGoods(row.item_id);
}

std::string ShopCountPage::PriceText(int64_t crystals)
{
    const std::string price = std::to_string(crystals);
    return Hud::Lord().crystal < crystals ? ZCommonFunction::ToColor(price, "#E0301E") : price;
}

void ShopCountPage::TunedUpTempPlane(const ShopDataProperty& row, int32_t owned) { Open(row, owned, false); }
void ShopCountPage::TunedUpGiftTempPlane(const ShopDataProperty& row) { Open(row, 0, true); }
void ShopCountPage::Hide() { Object().SetActive(false); }

void ShopCountPage::Open(const ShopDataProperty& row, int32_t owned, bool isGiftPack)
{
    using Offers::Say, ZCommonFunction::SwitchSprite;
    // Just the address is kept, so the row has to outlive its time on this page.
    Tunedshop = &row;
    Tunednumblenum = owned;
    isPack = isGiftPack;
    const bool uses = owned > 0;
    Object().SetActive(true);
    SwitchSprite(*F_SoldierButton, PictureOf(row));
    SwitchSprite(*F_ObjImage, uses ? Offers::PictureOfGoods(row.item_id) : "UI2/Item/3/43");
    F_NumText->SetText(isPack ? "" : AmountOf(row));
    F_InputText->SetKey(uses ? "1365" : "1366");
    F_NameText->SetText(Say(row.name) + (uses ? fmt::format("({})", owned) : ""));
    F_NeetText->SetText(Say(uses ? "1299" : "189") + ":");
    F_ConfirmButton->setName(Say(uses ? "1300" : "231"));
    // Starts at everything owned when using, and at 1 when buying.
    SetCount(uses ? owned : 1);
}

// Text that holds no number counts as 1.
void ShopCountPage::OnTyped(const std::string& text) { SetCount(NumberIn(text).value_or(1)); }

void ShopCountPage::SetCount(int64_t count)
{
    if (!Tunedshop) return;
    const int32_t most = isPack               ? ShopCommodities::mostPacksAtOnce
                         : Tunednumblenum > 0 ? std::min(Tunednumblenum, 9999)
                                              : 9999;
    // With 7 owned, 20 becomes 7 and 0 becomes 1. The count comes in as 64 bits, so a step past
    // either end is simply pulled back.
    Tunednumble = static_cast<int32_t>(std::clamp<int64_t>(count, 1, most));
    F_SoldierInputField->SetText(std::to_string(Tunednumble));
    ShowEnds(*F_MinusButton, *F_AddButton, Tunednumble == 1, Tunednumble == most);
    F_CNumText->SetText(Tunednumblenum > 0 ? fmt::format("x{}", int64_t{Tunednumble} * Tunedshop->numble)
                                           : PriceText(Price()));
}

void ShopCountPage::Confirm()
{
    if (!isPack)
    {
        if (ZCommonFunction::Ask(C2F_UseShopCommodity{.itemId = Tunedshop->ID32(), .num = Tunednumble})) Hide();
        return;
    }
    const auto price = static_cast<int32_t>(Price());
    // The page closes only if the crystals could be spent; otherwise the chosen count stays on
    // view.
    if (HotManage::Instance().ConsumeCrystal(price, Purpose::GiftPack,
                                             GiftPackPaid{price, Tunedshop->ID32(), Tunednumble}))
        Hide();
}
