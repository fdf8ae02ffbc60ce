/*
 * Builds a flag in design, which holds either the id of a ready flag or the ids of separate parts,
 * and sends it to be bought. FillList picks the table rows for the chosen tabs, Choose writes the
 * pressed one into design, and Refresh redraws the preview, the price and the missing parts.
 * OfferToBuy asks first and Buy sends the request. The present flag is drawn once for comparison
 * and doesn't flow into design.
 */
#include "config/tables/UnionTables.h"
#include "protocol/C2F_ChangeUinonFlag.h"
#include "ui/blocks/TabRow.h"
#include "windows/union/UnionWindows.h"

namespace UnionWindows
{
/// The leader picks a flag for his union, or puts one together. Takes the five parts of the present one, and until when
/// that may be used.
class KingdomFlagPanel final : public HotfixComponent
{
    struct Choice final : Row
    {
        Control<SceneObject> S_BgImage{this, "S_BgImage"};
        Control<ZCImage> S_SoldierImage{this, "S_SoldierImage"}, S_SoldierImagebg{this, "S_SoldierImagebg"};
        Control<ZCommonBt> S_SoldierButton{this, "S_SoldierButton", &KingdomFlagPanel::Choose};
    };
    List<Choice> mGroup{this, "F_TroopsItem", &KingdomFlagPanel::ShowChoice};
    Control<TabRow> F_MainBtnType{this, "F_MainBtnType", &KingdomFlagPanel::FillList};
    Control<TabRow> F_ItemBtnType{this, "F_ItemBtnType", &KingdomFlagPanel::FillList};
    Control<SceneObject> F_BtnObjImage{this, "F_BtnObjImage"};
    Control<SceneObject> F_FlagRootObje{this, "F_FlagRootObje"}, F_FlagRootObj{this, "F_FlagRootObj"};
    Control<ZCText> F_TimeText{this, "F_TimeText"}, F_NumText{this, "F_NumText"}, F_LackText{this, "F_LackText"};
    Control<ZCommonBt> F_SaveBtn{this, "F_SaveBtn", &KingdomFlagPanel::OfferToBuy};

    // The type whose rows are single parts; for these the second row of tabs filters as well.
    static constexpr int32_t partType = 3;
    // The values match itemtype in the table, and their order is that of the slots array in
    // Choose, so change them together.
    enum Slot : int32_t
    {
        Style = 1,
        Badge,
        Pole,
        Dye
    };

    bool OnInit(const Args& args) override
    {
        // Filled by position, so the arguments must come in the order of UnionFlag's members. A
        // missing one becomes 0.
        present = {args.Get(0, 0), args.Get(1, 0), args.Get(2, 0), args.Get(3, 0), args.Get(4, 0)};
        FlagUseEndTime = args.Get(5, int64_t{0});
        return true;
    }
    bool AddAction() override
    {
        // An end time of 0 hides the text.
        F_TimeText.SetActive(FlagUseEndTime > 0);
        F_TimeText->SetText(ZCommonFunction::StampToTimesFormats(FlagUseEndTime));
        DrawWholeFlag(*F_FlagRootObje, present);
        FillList();
        return true;
    }

    // Gathers the ids for marking and pricing; a part not chosen is 0.
    std::array<int32_t, 5> Chosen() const
    {
        return {design.flagId, design.yiangsiId, design.weiZhangId, design.qiGangId, design.yuangSheGangId};
    }

    // Runs at the start and on a change of either tab. Tabs count from 0 and types from 1, so the
    // third tab lists type 3, and there the second part tab narrows it to itemtype 2. A row
    // already in design is marked again.
    void FillList()
    {
        const int32_t type = F_MainBtnType->Index() + 1;
        F_BtnObjImage.SetActive(type == partType);
        offered.clear();
        highlighted = 0;
        for (const Kingdom_FlagProperty& row : Kingdom_FlagAsset::Instance().ProList)
        {
            if (row.type != type || (type == partType && row.itemtype != F_ItemBtnType->Index() + 1)) continue;
            // Points into the table's own list, without copying the row.
            offered.push_back(&row);
            if (std::ranges::count(Chosen(), row.ID32())) highlighted = row.ID32();
        }
        Refresh();
    }
    void Refresh()
    {
        mGroup->Refurbish(static_cast<int32_t>(offered.size()));
        DrawFlag(*F_FlagRootObj, design);
        // The price is summed anew, so a replaced part leaves nothing behind. Ids below 1 are
        // skipped, as they stand for no row.
        memoy = 0;
        for (const int32_t id : Chosen()) memoy += id >= 1 ? Kingdom_FlagAsset::Instance().GetProperty(id).cost : 0;
        F_NumText->SetText(Number(memoy));
        F_LackText->SetText(Lack());
    }
    /// What a design that he has begun still needs; its colour is up to him.
    std::string Lack() const
    {
        const std::pair<int32_t, const char*> needed[] = {
            {design.yiangsiId, "样式"}, {design.weiZhangId, "纹章"}, {design.qiGangId, "旗杆"}};
        std::vector<std::string> lacks;
        for (const auto& [part, name] : needed)
            if (part <= 0) lacks.push_back(Say(name));
        // Begun means that at least one of the three is there. With just a badge the text names
        // style and pole; with none of them, as with a ready flag, it stays empty.
        const bool isBegun = lacks.size() < std::size(needed);
        return isBegun && !lacks.empty() ? Say("还缺：{0}", {ZCommonFunction::Listed(lacks)}) : "";
    }
    void ShowChoice(int32_t index, Choice& cell)
    {
        ShowPicture(*cell.S_SoldierImage, UnionFlag::Picture(offered[index]->look));
        ShowPicture(*cell.S_SoldierImagebg, UnionFlag::Picture(offered[index]->icon));
        cell.S_BgImage.SetActive(offered[index]->ID32() == highlighted);
    }

    void Choose(int32_t index)
    {
        const Kingdom_FlagProperty& row = *offered[index];
        highlighted = row.ID32();
        // A ready flag replaces the whole design and drops its parts; a part clears flagId below.
        // So the two kinds never mix.
        if (row.type != partType)
            design = {.flagId = row.ID32()};
        else if (row.itemtype == Dye && design.yiangsiId == 0)
            Tip("1820");
        else if (row.itemtype >= Style && row.itemtype <= Dye)
        {
            // The range check above keeps the index within the array: Pole is 3, so 3 - 1 = 2
            // leads to qiGangId.
            const std::array slots{&design.yiangsiId, &design.weiZhangId, &design.qiGangId, &design.yuangSheGangId};
            *slots[row.itemtype - Style] = row.ID32();
            design.flagId = 0;
        }
        Refresh();
    }

    void OfferToBuy()
    {
        // A ready flag passes even at a price of 0, because its id is set.
        if (design.flagId <= 0 && memoy <= 0) return Tip("请先选择新的旗帜。");
        HintData::Ask(this, {.describe = Say("2049", {memoy}), .mConfirm = [this] { Buy(); }});
    }
    // The coupons are checked when the player confirms, so what he has at that moment counts.
    // Having exactly the price is enough.
    void Buy()
    {
        if (Me().ava < memoy) return Tip("1295");
        const C2F_ChangeUinonFlag request{.flagId = design.flagId,
                                          .yiangsiId = design.yiangsiId,
                                          .weiZhangId = design.weiZhangId,
                                          .qiGangId = design.qiGangId,
                                          .yuangSheGangId = design.yuangSheGangId};
        CloseOnceAgreed(ZCommonFunction::Send(request, {}, Words::TipOnceAgreed("1819")));
    }

    UnionFlag present, design;
    int64_t FlagUseEndTime = 0;
    int32_t memoy = 0; // the design's price in coupons
    int32_t highlighted = 0;
    std::vector<const Kingdom_FlagProperty*> offered;
};
PANEL(KingdomFlagPanel)
} // namespace UnionWindows
