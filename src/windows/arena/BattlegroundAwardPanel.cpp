/*
 * One window for two shops, told apart by whether extremityInfo holds a value: with it, honour
 * buys items from a range of ids; without it, video points buy items from the whole item table.
 * Both fill the same list of goods with what belongs to the chosen tab, and rows and purchases
 * refer to that list by index. A battleground info that arrives sets the value and so brings up
 * the honour shop.
 */
#include "common/Profile.h"
#include "common/Requests.h"
#include "config/tables/ItemTables.h"
#include "engine/controls/ZCText.h"
#include "items/ItemRanges.h"
#include "protocol/C2F_BuyBattlegroundAward.h"
#include "protocol/F2C_BattlegroundInfo.h"
#include "windows/arena/PrizeShop.h"
#include "windows/shops/Offers.h"

/// What the honour of battlegrounds buys (0, and the battleground's info), or what the points for videos buy (1).
class BattlegroundAwardPanel final : public PrizeShop
{
    Control<ZCText> F_NameLvText{this, "F_NameLvText"};

    bool OnInit(const Args& args) override
    {
        isForVideos = args.Get<int32_t>(0) != 0;
        // For honour, emplace() gives the optional its value before Needs is called. For videos it
        // stays empty, which is what LoadMainBtn goes by.
        return isForVideos || Needs(args, 1, extremityInfo.emplace());
    }

    bool AddResEvent() override
    {
        On(&BattlegroundAwardPanel::TakeInfo);
        On("F2C_BuyBattlegroundAward", &BattlegroundAwardPanel::HasBought);
        return true;
    }

    void LoadMainBtn() override
    {
        // Without this the goods of the last tab would stay in front of the new ones. The list has
        // to be full again before Refurbish, as ShowPrize looks its rows up in it.
        goods.clear();
        extremityInfo ? SetInfo() : SetIntegralInfo();
        F_ShopItem->Refurbish(static_cast<int32_t>(goods.size()));
    }

    void SetInfo()
    {
        F_NameLvText->SetKey("荣誉兑换");
        F_MainBtnType->SetNames({"力量", "统帅", "体质", "智力"});
        F_Text1->SetText(Offers::Labelled("荣誉点", extremityInfo->rengYaoNum));
        // Walks the ids one by one from the first of the range until one lies outside.
        // S32_NEEDLEVEL serves as the tab here: where Tab() is 2, the items with 2 are listed.
        for (int32_t id = ItemRanges::forHonour.first; ItemRanges::forHonour.Has(id); ++id)
            if (const auto& item = DB_ITEMDBAsset::Instance().GetProperty(id); item.S32_NEEDLEVEL == Tab())
                goods.push_back(&item);
    }

    void SetIntegralInfo()
    {
        F_NameLvText->SetKey("视频积分兑换");
        F_MainBtnType->SetNames({"道具", "技能", "装备"});
        F_Text1->SetText(Offers::Say("拥有视频积分:{0}", {Profile::AdIntegral}));
        for (const DB_ITEMDBProperty& item : DB_ITEMDBAsset::Instance().ProList)
            if (item.N1_RIZHI == Tab()) goods.push_back(&item);
    }

    void ShowPrize(int32_t index, Prize& row) override
    {
        const DB_ITEMDBProperty& item = *goods[index];
        row.Show(item.ID32(), item.S16_NAME, Offers::Say(item.S16_DESC),
                 Offers::Say(extremityInfo ? "需要勇气点:{0}" : "需要积分:{0}", {item.N4_PRICE}));
    }

    void Buy(int32_t index) override
    {
        AskWhether(this, Offers::Say(extremityInfo ? "确定要兑换此装备吗？" : "确定要兑换此物品吗？"),
                   C2F_BuyBattlegroundAward{.proId = goods[index]->ID32()});
    }

    void TakeInfo(const F2C_BattlegroundInfo& reply)
    {
        extremityInfo = reply;
        LoadMainBtn();
    }

    void HasBought()
    {
        // Dropping the info returns the window to the video shop, and the redraw reads
        // Profile::AdIntegral anew. This way ends without the tip.
        if (isForVideos)
        {
            extremityInfo.reset();
            return LoadMainBtn();
        }
        Offers::Tip("1296");
    }

    bool isForVideos = false;
    std::optional<F2C_BattlegroundInfo> extremityInfo; // with it the honour shop shows, however it was opened
    // Points into the item table and owns nothing.
    std::vector<const DB_ITEMDBProperty*> goods;
};
PANEL(BattlegroundAwardPanel)
