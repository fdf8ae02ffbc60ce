/*
 * Shows a list of costs as copies of one child, each with an item cell and an amount, and keeps
 * the amounts up to date. Show() merges the costs and stores the function that tells what the
 * player holds; OnUpdate(), Lacking(), Lack() and Check() all ask that same function. The object
 * needs at least one child to copy.
 */
#include "ui/blocks/CostLine.h"

#include "common/Colours.h"
#include "common/DialogManager.h"
#include "common/Texts.h"
#include "config/tables/ItemTables.h"
#include "engine/controls/ZCText.h"
#include "ui/blocks/Copies.h"
#include "ui/blocks/ItemCell.h"
#include "ui/hover/HintText.h"

COMPONENT(CostLine)

using ZCommonFunction::GetByToNumble;

void CostLine::Show(const Amounts& next, Held means)
{
    costs.clear();
    for (const Amount& cost : next) // what is listed twice is needed twice
        if (const auto same = std::ranges::find(costs, cost.itemId, &Amount::itemId); same != costs.end())
            same->num += cost.num;
        else
            costs.push_back(cost);
    held = std::move(means);
    // Must come before ShowAmount(), which writes to its place in `shown` and calls `held`.
    shown.resize(costs.size());
    ShowCopies(Object(), costs.size());
    for (size_t i = 0; i < costs.size(); ++i)
    {
        Object().Child(i).Find("Cell")->Get<ItemCell>()->Show(costs[i].itemId);
        ShowAmount(i);
    }
}

void CostLine::ShowAmount(size_t index)
{
    // What is displayed is noted in `shown` for OnUpdate() to compare. With 200 of 500 the text is
    // a red 200, then /500; with enough it is 500 alone.
    const int32_t need = costs[index].num, have = shown[index] = held(costs[index].itemId);
    const std::string lack = have < need ? ZCommonFunction::ToColor(GetByToNumble(have), "#E0301E") + "/" : "";
    Object().Child(index).Find("Amount")->Get<ZCText>()->SetText(lack + GetByToNumble(need));
}

void CostLine::OnUpdate()
{
    // Asked on each update, but a text is only rebuilt when its number has changed.
    for (size_t i = 0; i < costs.size(); ++i)
        if (held(costs[i].itemId) != shown[i]) ShowAmount(i);
}

int32_t CostLine::Lacking() const
{
    const auto found = std::ranges::find_if(costs, [this](const Amount& cost) { return held(cost.itemId) < cost.num; });
    return found == costs.end() ? 0 : found->itemId;
}

std::string CostLine::Lack() const { return HintText::Lack(costs, held); }

bool CostLine::Check() const
{
    const std::string lack = Lack();
    if (!lack.empty()) DialogManager::ShowTips(lack);
    return lack.empty();
}
