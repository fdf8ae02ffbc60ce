/*
 * Holds two pages of the forge: one sets a rune into a piece of equipment, the other merges three
 * runes into one. Both keep their materials in MaterialSlots, whose picker writes the chosen item
 * and calls the page's Show, so Show must be able to run at any time and bring all cells in line
 * with the slots. The buttons check the slots, send the request and play a flash when the reply
 * has no error.
 */
#pragma once

#include "common/DialogManager.h"
#include "common/Requests.h"
#include "common/ServerTime.h"
#include "items/Workshops.h"
#include "net/dispatch/OpcodeTypeComponent.h"
#include "protocol/C2F_BeginCuiHuo.h"
#include "protocol/C2F_BeginFuWengHeCheng.h"
#include "records/online/CityManage.h"
#include "ui/blocks/ItemGrid.h"
#include "ui/blocks/PanelPage.h"
#include "ui/blocks/TabRow.h"
#include "ui/controls/ZCommonBt.h"
#include "windows/Asking.h"
#include "windows/bag/BagCells.h"
#include "windows/bag/Flash.h"
#include "windows/Words.h"
#include "windows/workshops/MaterialSlot.h"

/// Sets a rune into a piece of equipment from the bag.
class QuenchingPage final : public PanelPage
{
public:
    void Show()
    {
        // Goes first because it sets equitid to 0 when the piece is gone, and the bag cells are
        // drawn with equitid.
        LoadCuiHo();
        LoadBag(false);
    }

private:
    Control<TabRow> F_BagTypeBtn{this, "F_BagTypeBtn", &QuenchingPage::LoadBagBtn};
    ScrollList<ItemCell> F_BagItem{this, "F_BagItem", &QuenchingPage::ShowItem, &QuenchingPage::Choose};
    Control<ItemCell> F_LHFWImage1{this, "F_LHFWImage1"};
    Control<ItemCell> F_CImageRes{this, "F_CImageRes"};
    Control<ZCImage> F_LhfGetImage1{this, "F_LhfGetImage1"};
    Control<ZCommonBt> F_CuiHoButton{this, "F_CuiHoButton", &QuenchingPage::Quench};

    void LoadBagBtn() { LoadBag(true); }
    void LoadBag(bool restart)
    {
        // The tab's index is compared with GearOf directly, so the tabs must stand in the order of
        // its values.
        const auto fits = [tab = F_BagTypeBtn->Index()](const DB_ITEMDBProperty& row)
        { return Bag::GearOf(row) == tab; };
        cells.Set(*F_BagItem, Bag::Where(fits), 20, restart);
    }
    void ShowItem(int32_t index, ItemCell& cell) { cells.Fill(index, cell, equitid); }
    void Choose(int32_t index)
    {
        // A cell without an item leaves the former choice as it is.
        if (const BagItem* piece = cells.At(index)) equitid = piece->id;
        Show();
    }

    void LoadCuiHo()
    {
        // The piece is looked up by its id each time instead of being kept, so one that is no
        // longer found ends the choice here.
        const auto piece = CityManage::Instance().GetItemble(equitid);
        if (!piece)
        {
            equitid = 0;
            F_LHFWImage1->Clear();
            // Without a piece the fitting kind of rune is unknown, so a press gives a hint instead
            // of opening the picker.
            F_CImageRes->Offer(rune.itemId).clicked.Set(this, [] { DialogManager::ShowTips("未选择装备"); });
            return;
        }
        F_LHFWImage1->Show(*piece);
        // The piece decides the kind of rune. A rune picked for another piece is taken out if its
        // kind differs, so that Quench cannot send a pair that does not match.
        rune.kinds = {Workshops::RuneKindFor(Bag::RowOf(piece->itemId))};
        if (rune.itemId && Bag::RowOf(rune.itemId).temp_bag_type != rune.kinds[0]) rune.itemId = 0;
        rune.Show(*F_CImageRes, this, 1);
    }

    void Quench()
    {
        const auto piece = CityManage::Instance().GetItemble(equitid);
        if (!piece || rune.itemId == 0) return Words::Tip(piece ? "未选择符文" : "未选择装备");
        const auto shine = [this](const F2C_BeginCuiHuo& reply)
        {
            // After an error no rune is on its way, so the next press need not ask on that
            // account.
            if (reply.error) return void(quenched = 0);
            Flash(*F_LhfGetImage1);
            Show();
        };
        // The request is built now and copied, so a choice changed while the question is open does
        // not alter what is sent.
        const auto quench = [=, this, request = C2F_BeginCuiHuo{.equipId = equitid, .itemId = rune.itemId}]
        { ZCommonFunction::Send(request, this, shine); };
        const bool hasRune = piece->fuWengItemId && piece->fuWengEndTime > ZCommonFunction::GetNetworkTime();
        // Stands left of the "or" so that the piece is noted in any case. The first press for a
        // piece 7 without a rune sends at once and notes 7; a second press finds 7 and asks, even
        // if the record shows no rune yet. Pressing for piece 9 notes 9 instead.
        if (std::exchange(quenched, equitid) == equitid || hasRune)
            AskWhether(this, Words::Say("这件装备的符文还有效，新的符文会替换它。确定吗？"), quench);
        else
            quench();
    }

    BagCells cells;
    int64_t equitid = 0;
    int64_t quenched = 0; // the last one: its rune may still be on its way
    MaterialSlot rune{{}, ""};
};

/// Merges three runes of one grade into a better one.
class RuneMergingPage final : public PanelPage
{
public:
    void Show()
    {
        F_Runes->SetCount(runes.size());
        for (size_t i = 0; i < runes.size(); ++i) runes[i].Show(F_Runes->Cell(i), this);
        strength.Show(*F_HImageRes4, this);
        F_ShixingButto.SetActive(runes[0].itemId != 0);
        // The first rune alone decides which fixing stones may be picked; without it their place
        // is hidden.
        if (runes[0].itemId) fixing.kinds = Workshops::FixingStonesFor(Bag::RowOf(runes[0].itemId).use_s_type);
        fixing.Show(*F_HImageRes5, this);
    }

private:
    Control<ItemGrid> F_Runes{this, "F_Runes"};
    Control<ItemCell> F_HImageRes4{this, "F_HImageRes4"};
    Control<ItemCell> F_HImageRes5{this, "F_HImageRes5"};
    Control<SceneObject> F_ShixingButto{this, "F_ShixingButto"};
    Control<ItemCell> F_HLHFWImage{this, "F_HLHFWImage"};
    Control<ZCImage> F_HLhfGetImage{this, "F_HLhfGetImage"};
    Control<ZCommonBt> F_HLianHaButton{this, "F_HLianHaButton", &RuneMergingPage::Merge};

    void Merge()
    {
        const auto& [first, second, third] = runes;
        // Gives null when the merging is allowed, otherwise the text that tells why not.
        if (const char* reason = Workshops::WhyNoMerging({first.itemId, second.itemId, third.itemId}, fixing.itemId))
        {
            DialogManager::ShowTips(reason);
            return;
        }
        const auto shine = [this](const F2C_BeginFuWengHeCheng& reply)
        {
            if (reply.error) return;
            F_HLHFWImage->Show(reply.fuwengitemid);
            Flash(*F_HLhfGetImage);
        };
        // Designated initialisers must follow the order of declaration, hence the two stones
        // between the first and the second rune. An empty strength slot is sent as 0.
        ZCommonFunction::Send(C2F_BeginFuWengHeCheng{.fengmoitemid1 = first.itemId,
                                                     .qianghashiitemid = strength.itemId,
                                                     .sixingshiitemid = fixing.itemId,
                                                     .fengmoitemid2 = second.itemId,
                                                     .fengmoitemid3 = third.itemId},
                              this, shine);
    }

    // The click handlers keep pointers to these slots, so they must not move. An array member
    // holds them in place, which a growing vector would not.
    std::array<MaterialSlot, 3> runes{MaterialSlot::Rune(), MaterialSlot::Rune(), MaterialSlot::Rune()};
    MaterialSlot strength = MaterialSlot::StrengthStone(), fixing = MaterialSlot::FixingStone();
};
