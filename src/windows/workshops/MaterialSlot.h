#pragma once

#include "common/Questions.h"
#include "items/Bag.h"
#include "ui/blocks/ItemCell.h"

/// A place for a material of the forge.
struct MaterialSlot
{
    std::vector<int32_t> kinds;
    const char* hint; // what it says while it is empty
    int32_t itemId = 0;

    static MaterialSlot Powder()
    {
        return {{ItemKind::Powder}, "淬火粉末格，放入淬火粉末点击炼化，炼化出淬火符文。具体详情请见帮助说明"};
    }
    static MaterialSlot Rune()
    {
        return {{ItemKind::Rune}, "符文格，放入符文点击合成，合成出更高级符文。具体详情请见帮助说明"};
    }
    static MaterialSlot StrengthStone()
    {
        return {{ItemKind::StrengthStone}, "强化石格，在炼化过程中放入强化石可以增加获得的符文属性更强大。"};
    }
    static MaterialSlot FixingStone()
    {
        return {{ItemKind::FixingStone}, "属性固定石格，在炼化过程中放入属性固定石可以使炼化获得的符文属性固定"};
    }

    /// Shows it in the cell, whose press picks an item from the bag; then its page shows itself anew.
    template <class Page>
    void Show(ItemCell& cell, Page* page, int32_t needNum = 0)
    {
        const auto put = [this, page](int32_t picked, int32_t)
        {
            itemId = picked;
            page->Show();
        };
        const auto pick = [=, this]
        { TempBagNeedData::Ask(page, {.bagDatas = kinds, .shopDatas = kinds, .needNum = needNum, .mAction = put}); };
        cell.Offer(itemId, hint).clicked.Set(page, pick);
    }
};
