/*
 * Two windows in which a member gives union ore from his bag to a running upgrade, one for
 * buildings and one for technologies. The base class draws the progress and the bag and asks how
 * many to give; its subclasses decide where progress is read and which request is sent. A reply is
 * stored in the record first, then OnAccepted redraws and raises an event for the building's
 * window. SetInfo closes the window once the record shows nothing left to give.
 */
#include "city/farm/UnionLand.h"
#include "config/tables/UnionTables.h"
#include "framework/PlayerManager.h"
#include "framework/window/SceneManager.h"
#include "items/ItemRanges.h"
#include "protocol/C2F_UnionDonateRes.h"
#include "protocol/C2F_UnionTechnologyDonateRes.h"
#include "protocol/F2C_UnionTechnologys.h"
#include "protocol/UnionTechnologyData.h"
#include "records/online/UnionHalls.h"
#include "records/tables/BuildingKinds.h"
#include "ui/blocks/ItemCell.h"
#include "windows/union/UnionWindows.h"

namespace UnionWindows
{
/// Members give ore from their bags until an upgrade has what it needs.
class DonationPanel : public HotfixComponent
{
protected:
    struct Progress
    {
        int32_t given = 0, needed = 0;
    };
    /// None once nothing rises there any more, whoever gave the rest.
    virtual std::optional<Progress> GetProgress() const = 0;
    // Sends the gift. The reply's handler has to store the new total and then call OnAccepted.
    virtual void Give(int32_t itemId, int32_t num) = 0;

    bool AddAction() override
    {
        SetInfo();
        return true;
    }
    void SetInfo()
    {
        const std::optional<Progress> progress = GetProgress();
        // An upgrade that is over gives none, and a full one, such as 500 of 500, counts as over
        // too. Both end here before anything is drawn.
        if (!progress || progress->given >= progress->needed)
        {
            // UnionHallPanel answers this event by asking the server for the buildings again.
            PlayerManager::Send("F2C_CUpLevelUnionBuildins");
            SceneManager::Instance().CloseWindos("UIPanel/QPH/BarToolPanel"); // where he may still choose how many
            return CloseMySelf();
        }
        F_NeedText->SetText(OutOf(progress->given, progress->needed));
        F_BarImage->SetFillAmount(Share(progress->given, progress->needed));
        // Filled anew from the bag before the lists are redrawn, because ShowStack reads it by
        // index.
        stacks.clear();
        for (const auto& item : CityManage::Instance().feifBagItemList)
            if (ItemRanges::unionOres.Has(item->itemId)) stacks.push_back({item->itemId, item->num});
        F_TroopsItem->Refurbish(cells);
        F_BagTroopsItem->Refurbish(cells);
    }
    /// The record has the new progress.
    void OnAccepted()
    {
        Tip("捐献成功");
        SetInfo();
        // The building's window redraws on this event, and so shows the progress just stored.
        PlayerManager::Send("F2C_UnionDonateResEvent");
    }

private:
    Control<ZCText> F_NeedText{this, "F_NeedText"};
    Control<ZCImage> F_BarImage{this, "F_BarImage"};
    List<ItemCell> F_TroopsItem{this, "F_TroopsItem", &DonationPanel::ShowWanted};
    List<ItemCell> F_BagTroopsItem{this, "F_BagTroopsItem", &DonationPanel::ShowStack, &DonationPanel::AskHowMany};

    // The size of both lists. With three stacks in the bag, cells 0 to 2 are filled and 3 to 6 are
    // cleared.
    static constexpr int32_t cells = 7;

    void ShowWanted(int32_t index, ItemCell& cell)
    {
        // Cell 0 stands for the first ore id of the range, cell 1 for the next. Cells past the end
        // of the range show id 0.
        const int32_t ore = ItemRanges::unionOres.first + index;
        cell.Show(ItemRanges::unionOres.Has(ore) ? ore : 0);
    }
    void ShowStack(int32_t index, ItemCell& cell)
    {
        index < std::ssize(stacks) ? cell.Show(stacks[index].first, stacks[index].second) : cell.Clear();
    }

    static float CoinsForOne()
    {
        // A union without an altar counts as having one of level 0. Dividing as a float keeps the
        // tenths: 105 percent would give 10.5 coins.
        const ZModel::UnionBuildData* hall = UnionHall(UnionHallKind::Altar);
        return static_cast<float>(UnionLand::PercentWithAltar(hall ? hall->buildLv : 0)) / 10;
    }
    void AskHowMany(int32_t index)
    {
        const std::optional<Progress> progress = GetProgress();
        if (!progress) return;
        // Copies, because a redraw may refill the stacks while the dialog is open, and the same
        // index could then mean another ore.
        const auto [itemId, owned] = stacks.at(index);
        // The limit is the smaller of what he has and what is still missing: with 50 in the bag
        // and 80 of 100 given, it is 20.
        BarTool::Ask(this, {.hint = Say("捐献"),
                            .dect = Say("捐献一个矿石可获得{0}公会币", {CoinsForOne()}),
                            .maxnum = std::min(owned, progress->needed - progress->given),
                            .mAction = [this, itemId = itemId](int32_t count) { Give(itemId, count); }});
    }

    std::vector<std::pair<int32_t, int32_t>> stacks; // of ore in the bag: which, how many
};

/// For a building. Takes its type.
class UnionBuildinsAddResPanel final : public DonationPanel
{
    bool OnInit(const Args& args) override
    {
        type = args.Get<int32_t>(0);
        // Without a record of this building there is nothing to give to.
        if (!UnionHall(type)) CloseMySelf();
        return UnionHall(type);
    }
    bool AddResEvent() override
    {
        // New data may bring other members' gifts or the end of the upgrade.
        On("F2C_GetUnionTerritoryData", &UnionBuildinsAddResPanel::SetInfo);
        return true;
    }

    std::optional<Progress> GetProgress() const override
    {
        // The amount needed stands in the row of the level that the upgrade leads to: a building
        // at level 3 reads row 4. A missing record, no running upgrade or no such row gives none,
        // and the window closes.
        const ZModel::UnionBuildData* hall = UnionHall(type);
        const auto* next =
            hall && hall->isLving == 1 ? Union_BuildinsAsset::Instance().Getpro(type, hall->buildLv + 1) : nullptr;
        return next ? std::optional(Progress{hall->gold, next->exp}) : std::nullopt;
    }
    void Give(int32_t itemId, int32_t num) override
    {
        ZCommonFunction::Send(C2F_UnionDonateRes{.itemId = itemId, .num = num, .type = type}, this,
                              &UnionBuildinsAddResPanel::OnDonated);
    }
    // The number in the reply replaces the progress; it isn't added to it.
    void OnDonated(const F2C_UnionDonateRes& reply)
    {
        // Meanwhile the server may have told that it has risen.
        if (ZModel::UnionBuildData* hall = UnionHall(type); hall && hall->isLving == 1) hall->gold = reply.num;
        // Comes after the record is written, since SetInfo reads the progress from there.
        OnAccepted();
    }

    int32_t type = 0;
};
PANEL(UnionBuildinsAddResPanel)

/// For a technology. Takes its shared UnionTechnologyData.
class UnionTechnologyAddResPanel final : public DonationPanel
{
    bool OnInit(const Args& args) override
    {
        mBuilding = args.Get(0, mBuilding);
        if (!mBuilding) CloseMySelf();
        return mBuilding != nullptr;
    }
    bool AddResEvent() override
    {
        On(&UnionTechnologyAddResPanel::Follow);
        return true;
    }

    std::optional<Progress> GetProgress() const override
    {
        // The record's state and stype pick the technology in the table, and the row one level up
        // has the amount needed.
        const auto* next =
            uniontechnologyAsset::Instance().GetLvPro(mBuilding->state, mBuilding->stype, mBuilding->lv + 1);
        return next && mBuilding->isLving == 1 ? std::optional(Progress{mBuilding->exp, next->exp}) : std::nullopt;
    }
    void Give(int32_t itemId, int32_t num) override
    {
        ZCommonFunction::Send(
            C2F_UnionTechnologyDonateRes{
                .type = mBuilding->state, .num = num, .sType = mBuilding->stype, .itemId = itemId},
            this, &UnionTechnologyAddResPanel::OnDonated);
    }
    // The window of technologies makes new records from each reply, so the one held here is no
    // longer in its list. Copying the values into it keeps this window's progress up to date.
    void Follow(const F2C_UnionTechnologys& reply)
    {
        for (const auto& one : reply.datas)
            if (one.state == mBuilding->state && one.stype == mBuilding->stype) *mBuilding = one;
        SetInfo();
    }
    void OnDonated(const F2C_UnionTechnologyDonateRes& reply)
    {
        // A late reply leaves the progress alone once the technology has stopped rising.
        if (mBuilding->isLving == 1) mBuilding->exp = reply.num;
        OnAccepted();
    }

    // Never null once OnInit has succeeded, so the other methods use it without a test.
    std::shared_ptr<ZModel::UnionTechnologyData> mBuilding;
};
PANEL(UnionTechnologyAddResPanel)
} // namespace UnionWindows
