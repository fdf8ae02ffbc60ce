/*
 * Sells the prizes of the extreme challenge, one tab of the prize table at a time. The player's
 * scores, courage and fearlessness come with the opening argument and are replaced by later
 * answers. Before a purchase is asked about, the panel compares them with what the prize demands,
 * and sends nothing if one falls short.
 */
#include "common/Requests.h"
#include "config/tables/ActivityTables.h"
#include "engine/controls/ZCText.h"
#include "protocol/C2F_BuyExtremity.h"
#include "protocol/F2C_ExtremityInfo.h"
#include "windows/arena/PrizeShop.h"
#include "windows/shops/Offers.h"

/// What courage and fearlessness buy, once the best score at a difficulty is high enough.
class ExtremityAwardPanel final : public PrizeShop
{
    Control<ZCText> F_Text2{this, "F_Text2"};

    bool OnInit(const Args& args) override { return Needs(args, 0, extremityInfo); }

    bool AddResEvent() override
    {
        On(&ExtremityAwardPanel::TakeInfo);
        On("F2C_BuyExtremity", &ExtremityAwardPanel::HasBought);
        return true;
    }

    void LoadMainBtn() override
    {
        prizes = extremitychallengeawardAsset::Instance().GetList(Tab());
        F_ShopItem->Refurbish(static_cast<int32_t>(prizes.size()));
        F_Text1->SetText(Offers::Labelled("2030", extremityInfo.yongQi));
        F_Text2->SetText(Offers::Labelled("2031", extremityInfo.wuWei));
    }

    void ShowPrize(int32_t index, Prize& row) override
    {
        using Offers::Say;
        constexpr std::array strlist = {"2032", "2033", "2034"};
        const extremitychallengeawardProperty& prize = *prizes[index];
        // A prize's type counts from 1, the array from 0: type 2 shows "2033". A type outside 1 to
        // 3 makes at() throw.
        row.Show(prize.itemid, prize.name, Say("{0}：{1}", {Say(strlist.at(prize.type - 1)), prize.needintegral}),
                 Offers::Labelled("2030", prize.courage) + "\n" + Offers::Labelled("2031", prize.medal));
    }

    void Buy(int32_t index) override
    {
        const extremitychallengeawardProperty& prize = *prizes[index];
        const F2C_ExtremityInfo& own = extremityInfo;
        // The best score at the prize's own difficulty: type 3 reads extremity3.
        const int32_t best = std::array{own.extremity1, own.extremity2, own.extremity3}.at(prize.type - 1);
        // Score first, then courage, then fearlessness, and the first that is too low gives the
        // tip. Having exactly enough will do: with 100 needed, 99 is refused and 100 passes.
        if (best < prize.needintegral)
            return Offers::Tip(Offers::Say("未达到初级难度的最高得分,当前你的最高得分{0}", {best, prize.needintegral}));
        if (own.yongQi < prize.courage) return Offers::Tip("1790");
        if (own.wuWei < prize.medal) return Offers::Tip("1791");
        AskWhether(this, Offers::Say("1792"), C2F_BuyExtremity{.proId = prize.ID32()});
    }

    void TakeInfo(const F2C_ExtremityInfo& reply)
    {
        extremityInfo = reply;
        LoadMainBtn();
    }

    void HasBought() { Offers::Tip("1296"); }

    F2C_ExtremityInfo extremityInfo;
    // The rows of the current tab. ShowPrize and Buy take their index from here, so it is replaced
    // before the list is refurbished.
    extremitychallengeawardAsset::Rows prizes;
};
PANEL(ExtremityAwardPanel)
