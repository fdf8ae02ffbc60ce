/*
 * Keeps a row of objects in step with a count, making them from a hidden template or a pooled
 * resource and hiding those left over for later use. mBuffs holds the objects in order, and its
 * first mMaxNum entries are the ones shown. Item makes, places and numbers an object, and FillItem
 * hands it to the callback; Show, Add and Remove are built from these two steps.
 */
#include "ui/lists/ZGroup.h"

#include "framework/ZEngineManager.h"

#include <algorithm>
#include <optional>

void ItemGroup::Start(SceneObject* item, std::string path, SceneObject* place, Fill fill, Tool layout)
{
    source = item;
    resName = std::move(path);
    parent = place;
    mCallEvent = std::move(fill);
    tool = std::move(layout);
    hasSource = item || !resName.empty();
    // Lets go of earlier objects without destroying them; DestroyCopies does that.
    mBuffs.clear();
    mMaxNum = 0;
    if (item) item->SetActive(false);
    if (tool) tool->Init(item);
}

SceneObject& ItemGroup::Make()
{
    if (source) return source->Clone();
    // Such a group can show the objects it was given, but not one more.
    if (!hasSource) throw std::out_of_range(fmt::format("the list has only {} items", mBuffs.size()));
    ZUnitObject* item = resName.empty() ? nullptr : ZEngineManager::PoolObject(resName, parent.Get());
    if (!item) throw std::runtime_error("the list has no item to copy " + resName);
    return item->Object();
}

SceneObject& ItemGroup::Item(int32_t index)
{
    // Adds at most one object, so index must not be negative or greater than the size of mBuffs.
    // Callers therefore count upwards.
    const auto at = static_cast<size_t>(index);
    if (at >= mBuffs.size())
        mBuffs.emplace_back(&Make());
    else if (!mBuffs[at])
        mBuffs[at] = &Make();
    SceneObject& item = *mBuffs[at];
    item.SetActive(true);
    if (tool) tool->HandTool(index, item);
    if (Row* row = item.Get<Row>()) row->SetIndex(index);
    return item;
}

void ItemGroup::CountRows()
{
    // Has to come first, since At finds nothing from mMaxNum on.
    mMaxNum = static_cast<int32_t>(mBuffs.size());
    for (int32_t i = 0; i < mMaxNum; ++i)
        if (Row* row = At(i)->Get<Row>()) row->SetIndex(i);
}

void ItemGroup::FillItem(int32_t index)
{
    SceneObject* item = At(index);
    const Fill fill = mCallEvent; // it may replace itself
    if (!item || !fill) return;
    std::optional<Row::Filling> filling;
    if (Row* row = item->Get<Row>()) filling.emplace(*row);
    fill(index, *item);
}

void ItemGroup::Show(int32_t count)
{
    // Set before the loop, because FillItem reaches its object through At. Going from 8 to 5 hides
    // three objects, and a later 7 uses two of them again.
    mMaxNum = std::max(0, count);
    for (int32_t i = 0; i < mMaxNum; ++i)
    {
        Item(i);
        FillItem(i);
    }
    HideSurplus();
}

void ItemGroup::HideSurplus()
{
    for (size_t i = static_cast<size_t>(mMaxNum); i < mBuffs.size(); ++i)
        if (mBuffs[i]) mBuffs[i]->SetActive(false);
}

void ItemGroup::Replace(int32_t index, int32_t count)
{
    for (int32_t i = index; i < index + count; ++i) FillItem(i);
}

SceneObject* ItemGroup::At(int32_t index) const
{
    const auto at = static_cast<size_t>(index);
    return index >= 0 && index < mMaxNum && at < mBuffs.size() ? mBuffs[at].Get() : nullptr;
}

int32_t ItemGroup::GetIndexByAlias(std::string_view name) const
{
    const auto found = mAlias.find(name);
    return found == mAlias.end() ? -1 : found->second;
}

// ---- More and fewer

void ItemGroup::Add(int32_t count, int32_t startIndex)
{
    // A negative startIndex appends, and one past the end is brought back to it.
    const int32_t before = mMaxNum, first = startIndex < 0 ? before : std::min(startIndex, before);
    if (count < 1) return;
    mMaxNum += count;
    for (int32_t i = before; i < mMaxNum; ++i) Item(i);
    if (first < before)
    {
        const SceneObject& displaced = *At(first);
        // New objects are made at the end and then turned into place: A B C D with two added at 1
        // goes from A B C D E F to A E F B C D.
        std::rotate(mBuffs.begin() + first, mBuffs.begin() + before, mBuffs.begin() + mMaxNum);
        for (int32_t i = first; i < first + count; ++i)
        {
            // Taking an object out from before the displaced one moves that one down by 1: from 0
            // to before 5 means index 4.
            const size_t from = At(i)->SiblingIndex(), to = displaced.SiblingIndex();
            At(i)->SetSiblingIndex(from < to ? to - 1 : to);
        }
        for (int32_t i = first; i < mMaxNum; ++i) Item(i);
    }
    // Displaced rows have only been placed and numbered anew; the callback runs just for the added
    // ones.
    Replace(first, count);
}

void ItemGroup::Remove(int32_t count, int32_t startIndex, bool immediately)
{
    // A negative startIndex takes the last ones.
    const int32_t first = startIndex < 0 ? std::max(0, mMaxNum - count) : startIndex;
    const int32_t end = std::min(mMaxNum, first + count);
    if (first >= end) return;
    const auto from = mBuffs.begin() + first, to = mBuffs.begin() + end;
    if (immediately)
    {
        for (auto item = from; item != to; ++item)
            if (*item) (*item)->Destroy();
        mBuffs.erase(from, to);
    }
    else if (end < mMaxNum)
    {
        // Removed objects go behind the others, hidden spares included, so that HideSurplus
        // catches them and Item can use them again. At the end of the list they already stand
        // there.
        for (auto item = from; item != to; ++item)
            if (*item) (*item)->SetAsLastSibling();
        std::rotate(from, to, mBuffs.end());
    }
    mMaxNum -= end - first;
    // Closes the gap by placing and numbering the rest, without filling them.
    for (int32_t i = first; i < mMaxNum; ++i) Item(i);
    HideSurplus();
}

void ItemGroup::DestroyCopies()
{
    // Without a source the objects are not copies, so they are left alone.
    if (!hasSource) return;
    mMaxNum = 0;
    // mBuffs is emptied before the first Destroy, so a second call finds nothing; List calls this
    // from both Release and its destructor.
    for (const Handle<SceneObject>& item : std::exchange(mBuffs, {}))
        if (item) item->Destroy();
}
