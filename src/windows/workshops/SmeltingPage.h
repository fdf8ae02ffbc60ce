/*
 * Turns powder, with an optional strength stone and fixing stone, into runes, either one at a
 * press or in a batch. The single page sends one request and leaves it to its panel to hand the
 * finished rune to ShowRune. The batch page runs a routine that sends a request, waits for the
 * reply and repeats; each reply overwrites the counts and the number still wanted, and the next
 * request is built from these.
 */
#pragma once

#include "common/DialogManager.h"
#include "common/Requests.h"
#include "engine/Log.h"
#include "engine/scene/FieldText.h"
#include "net/dispatch/OpcodeTypeComponent.h"
#include "protocol/C2F_AutoBeginArtifice.h"
#include "protocol/C2F_BeginArtifice.h"
#include "save/Holdings.h"
#include "save/HotManage.h"
#include "ui/blocks/ItemGrid.h"
#include "ui/blocks/PanelPage.h"
#include "ui/controls/GreyItem.h"
#include "ui/controls/ZSwitchPage.h"
#include "ui/lists/List.h"
#include "windows/bag/Flash.h"
#include "windows/workshops/MaterialSlot.h"

/// Smelts powder into a rune.
class SmeltingPage final : public PanelPage
{
public:
    void Show()
    {
        // The cells must exist before the loop asks for them by index.
        F_Materials->SetCount(slots.size());
        for (size_t i = 0; i < slots.size(); ++i) slots[i].Show(F_Materials->Cell(i), this);
    }
    void ShowRune(int32_t itemId)
    {
        F_LHFWImage->Show(itemId);
        Flash(*F_LhfGetImage);
    }

private:
    Control<ItemGrid> F_Materials{this, "F_Materials"};
    Control<ItemCell> F_LHFWImage{this, "F_LHFWImage"};
    Control<ZCImage> F_LhfGetImage{this, "F_LhfGetImage"};
    Control<ZCommonBt> F_LianHaButton{this, "F_LianHaButton", &SmeltingPage::Smelt};

    void Smelt()
    {
        const auto& [powder, strength, fixing] = slots;
        // Powder is the one thing a smelt can't do without; an empty slot has item 0, and for the
        // two stones that 0 is simply sent along.
        if (powder.itemId == 0) return void(DialogManager::ShowTips("请先放入淬火粉末。"));
        ZCommonFunction::Send(C2F_BeginArtifice{
            .fengmoitemid = powder.itemId, .qianghashiitemid = strength.itemId, .sixingshiitemid = fixing.itemId});
    }

    std::array<MaterialSlot, 3> slots{MaterialSlot::Powder(), MaterialSlot::StrengthStone(),
                                      MaterialSlot::FixingStone()};
};

/// Does so once a second, as long as the server answers that something is left to do.
class BatchSmeltingPage final : public PanelPage
{
public:
    void Show()
    {
        F_Stocks->Refurbish(static_cast<int32_t>(slots.size()));
        F_AttImage->Refurbish(std::size(attributes));
        // An empty reason lifts the refusal, so Show has to run after each change of isloop.
        ZCommonFunction::Refuse(F_LianHaButton4.Object(), isloop ? "正在炼化，可以先停止。" : "");
    }

private:
    // The server gets this number plus the row's index: the third attribute, index 2, is sent as
    // 35, and the eleven of them cover 33 to 43. The order of the names is therefore part of the
    // protocol.
    static constexpr int32_t firstAttribute = 33;
    static constexpr const char* attributes[] = {"英雄力量",   "英雄统率", "英雄体质", "英雄智力",
                                                 "英雄带兵数", "英雄生命", "英雄防御", "刀盾免伤",
                                                 "长枪免伤",   "骑兵免伤", "弓箭免伤"};
    struct Stock final : Row
    {
        Control<ItemCell> S_Button{this, "S_Button"};
        Control<ZSwitchPage> S_Count{this, "S_Count", &BatchSmeltingPage::SetCount};
    };
    List<Stock> F_Stocks{this, "F_Stocks", &BatchSmeltingPage::ShowStock};
    List<ZCToggle> F_AttImage{this, "F_AttImage", &BatchSmeltingPage::ShowAttribute,
                              &BatchSmeltingPage::ChooseAttribute};
    Control<ZCInputField> F_lsInputField{this, "F_lsInputField"};
    Control<ItemCell> F_LastRune{this, "F_LastRune"};
    Control<ZCommonBt> F_LianHaButton4{this, "F_LianHaButton4", &BatchSmeltingPage::Start};
    Control<ZCommonBt> F_LianHaButton5{this, "F_LianHaButton5", &BatchSmeltingPage::PressStop};

    void ShowStock(int32_t index, Stock& row)
    {
        MaterialSlot& slot = slots[static_cast<size_t>(index)];
        int32_t& count = counts[static_cast<size_t>(index)];
        const int32_t held = Holdings::InBag(slot.itemId);
        slot.Show(*row.S_Button, this);
        if (slot.itemId) row.S_Button->SetCount(std::to_string(held));
        // Lowers the stored count to what the bag still holds, and not just the one on display:
        // with 10 chosen and 7 held, 7 is kept and sent with the next request.
        row.S_Count->SetInfo(0, held, count = std::min(count, held));
    }
    void SetCount(int32_t index, int32_t count) { counts[static_cast<size_t>(index)] = count; }

    void ShowAttribute(int32_t index, ZCToggle& toggle)
    {
        toggle.Object().Find("Label")->Get<ZCText>()->SetKey(attributes[index]);
        toggle.SetOn(fengmotoggle == firstAttribute + index);
    }
    void ChooseAttribute(int32_t index, bool isOn)
    {
        // Being switched off is ignored, so the former choice stays until another toggle is
        // switched on.
        if (isOn) fengmotoggle = firstAttribute + index;
    }

    void Start()
    {
        // A second routine would share the counts, the number wanted and the request's number with
        // the first.
        if (isloop) return;
        if (slots[0].itemId == 0) return void(DialogManager::ShowTips("请先放入淬火粉末。"));
        xiliangneednum = ReadText(F_lsInputField->Text(), 0);
        if (xiliangneednum > 0)
            batch = StartRoutine(XingLiangIE());
        else
            DialogManager::ShowTips(F_lsInputField->Text().empty() ? "需要炼化的数量不能为空"
                                                                   : "需要炼化的数量需要大于0");
    }
    void PressStop() { isloop ? Stop() : void(DialogManager::ShowTips("现在没有在炼化。")); }
    void Stop()
    {
        batch.Stop();
        // Has to be cleared before Show, which reads it to decide about the start button. The
        // request already sent isn't called back; its reply still matches the number in request
        // until a new batch sends its own.
        isloop = false;
        Show();
    }

    // Runs until nothing is wanted any more or a request stays unanswered. An error or a press of
    // the stop button ends it from outside through Stop.
    Routine XingLiangIE()
    {
        isloop = true;
        Show();
        const auto take = [this](const F2C_AutoBeginArtifice& reply)
        {
            if (reply.rpcId != request) return; // of a batch that was stopped
            reply.error ? Stop() : TakeReply(reply);
        };
        // What a cut line has done to the last one nobody knows, so the player begins the rest himself.
        for (isAnswered = true; isAnswered && xiliangneednum > 0;)
        {
            isAnswered = false;
            request = ZCommonFunction::Send(C2F_AutoBeginArtifice{.fengmoitemid = slots[0].itemId,
                                                                  .qianghashiitemid = slots[1].itemId,
                                                                  .sixingshiitemid = slots[2].itemId,
                                                                  .fengmoitemidNum = counts[0],
                                                                  .qianghashiitemidNum = counts[1],
                                                                  .sixingshiitemidNum = counts[2],
                                                                  .needNum = xiliangneednum,
                                                                  .fengmotoggleType = fengmotoggle},
                                            this, take);
            co_await Seconds(1);
            // At least a second has passed by now. The second condition ends the wait when the
            // connection is gone; isAnswered is then still false and the loop ends, with the rest
            // of xiliangneednum kept.
            co_await Until([this] { return isAnswered || !HotManage::IsOpen(); });
        }
        // Reached when the loop ends by itself; Stop does the same for a batch that is broken off.
        isloop = false;
        Show();
    }
    void TakeReply(const F2C_AutoBeginArtifice& reply)
    {
        isAnswered = true;
        counts = {reply.fengmoitemidNum, reply.qianghashiitemidNum, reply.sixingshiitemidNum};
        // What is left, not what was made: if 5 were wanted and the reply says 4, the next request
        // asks for 4, and a 0 ends the loop.
        xiliangneednum = reply.needNum;
        Log::Info("需要=" + std::to_string(xiliangneednum));
        F_lsInputField->SetText(std::to_string(xiliangneednum));
        F_LastRune->Show(reply.fuwengitemid);
        Show();
    }

    // The order is fixed: counts uses the same indices, and the requests read powder, strength
    // stone and fixing stone as 0, 1 and 2.
    std::array<MaterialSlot, 3> slots{MaterialSlot::Powder(), MaterialSlot::StrengthStone(),
                                      MaterialSlot::FixingStone()};
    std::array<int32_t, 3> counts{}; // of each that may be used up
    int32_t xiliangneednum = 0;      // smelts that are still wanted
    int32_t request = 0;             // the last one's number
    int32_t fengmotoggle = firstAttribute;
    bool isloop = false, isAnswered = true;
    RunningRoutine batch;
};
