#pragma once

#include "common/Colours.h"
#include "items/Bag.h"
#include "save/Holdings.h"
#include "ui/blocks/ItemCell.h"
#include "ui/blocks/PanelPage.h"
#include "ui/hover/HintText.h"

#include <fmt/format.h>

/// Materials by name, with how many are needed and how many the bag holds. On paper. `:UIPanel/Heroes/Needs`
class NeedList final : public PanelPage
{
public:
    void Show(Amounts next)
    {
        needs = std::move(next);
        F_Need->Refurbish(static_cast<int32_t>(needs.size()));
    }
    /// What the bag lacks, and where it comes from; empty when all is there.
    std::string Lack() const { return HintText::Lack(needs, Holdings::InBag); }

private:
    struct Need final : Row
    {
        Control<ItemCell> S_ItemIcon{this, "S_ItemIcon"};
        Control<ZCText> S_NameText{this, "S_NameText"}, S_Text{this, "S_Text"};
    };
    List<Need> F_Need{this, "F_Need", &NeedList::ShowNeed};

    void ShowNeed(int32_t index, Need& row)
    {
        const auto [itemId, num] = needs[static_cast<size_t>(index)];
        const int32_t held = Holdings::InBag(itemId);
        const std::string count = fmt::format("{}/{}", held, num);
        row.S_ItemIcon->Show(itemId);
        row.S_NameText->SetKey(Bag::RowOf(itemId).S16_NAME);
        row.S_Text->SetText(held < num ? ZCommonFunction::SetStrColor(count, "C60000") : count);
    }

    Amounts needs;
};
