#pragma once

#include "framework/window/Row.h"
#include "ui/lists/ZGroupTool.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

/// What groups have in common, whatever their items are.
class ItemGroup
{
public:
    int32_t Count() const { return mMaxNum; }

    /// That many more items, at the end or before the one at `startIndex`; only they are filled.
    void Add(int32_t count = 1, int32_t startIndex = -1);
    /// That many fewer, from the end or from `startIndex` on. They wait for reuse, or go with `immediately`.
    void Remove(int32_t count = 1, int32_t startIndex = -1, bool immediately = false);
    void Clear() { Show(0); }
    /// Destroys all items it has made.
    void DestroyCopies();

    /// Fills items that show again.
    void Replace(int32_t index, int32_t count = 1);
    void ReplaceAll() { Replace(0, mMaxNum); }

    /// Names for indexes; one that was never set reads as -1.
    void SetAlias(int32_t index, const std::string& name) { mAlias[name] = index; }
    int32_t GetIndexByAlias(std::string_view name) const;
    void ReplaceByAlias(std::string_view name) { Replace(GetIndexByAlias(name)); }

protected:
    using Fill = std::function<void(int32_t index, SceneObject& item)>;
    using Tool = std::shared_ptr<ZGroupTool>;

    void Start(SceneObject* source, std::string resName, SceneObject* parent, Fill fill, Tool tool);
    void Show(int32_t count);
    SceneObject* At(int32_t index) const; ///< none beyond the count
    /// All items were there before.
    void CountRows();

    std::vector<Handle<SceneObject>> mBuffs; // the shown items first
    int32_t mMaxNum = 0;
    Fill mCallEvent;

private:
    SceneObject& Make();
    /// Makes or reuses an item and puts it in its place.
    SceneObject& Item(int32_t index);
    void FillItem(int32_t index);
    void HideSurplus();

    Handle<SceneObject> source, parent;
    std::string resName;
    Tool tool;
    bool hasSource = false; // else the items were there before
    std::map<std::string, int32_t, std::less<>> mAlias;
};

/// Shows a list of like items: copies of one hidden object, objects from the pool, or what stands below a parent
/// already. The callback fills each of them. Panels declare a List, which has one.
template <class T>
class ZGroup final : public ItemGroup
{
public:
    using CallEvent = std::function<void(int32_t index, T& item)>;

    /// Copies of an object, which is hidden.
    void Init(SceneObject& item, CallEvent call = {}, int32_t num = 0, Tool layout = {})
    {
        Start(&item, "", nullptr, Wrap(std::move(call)), std::move(layout));
        if (num) Refurbish(num);
    }
    /// Objects from the pool, below `place`.
    void Init(std::string path, SceneObject& place, CallEvent call = {}, int32_t num = 0, Tool layout = {})
    {
        Start(nullptr, std::move(path), &place, Wrap(std::move(call)), std::move(layout));
        if (num) Refurbish(num);
    }
    /// The objects below `place` that are one: its children, or without `isOnlyChild` all.
    void Adopt(const SceneObject& place, CallEvent call = {}, bool isOnlyChild = true)
    {
        Start(nullptr, "", nullptr, Wrap(std::move(call)), {});
        Collect(place, isOnlyChild);
        CountRows();
        ReplaceAll();
    }

    /// Shows and fills exactly so many; from now on with the callback, when one is given.
    void Refurbish(int32_t count, CallEvent call = {})
    {
        if (call) SetAction(std::move(call));
        Show(count);
    }
    void SetAction(CallEvent call) { mCallEvent = Wrap(std::move(call)); }

    /// None for an index that doesn't show.
    T* GetValue(int32_t index) const
    {
        SceneObject* item = At(index);
        return item ? PartOf<T>(*item) : nullptr;
    }
    T* GetValueByAlias(std::string_view name) const { return GetValue(GetIndexByAlias(name)); }
    T* operator[](int32_t index) const { return GetValue(index); }
    T* Last() const { return GetValue(mMaxNum - 1); }
    std::vector<T*> Values() const
    {
        std::vector<T*> values;
        for (int32_t i = 0; i < mMaxNum; ++i) values.push_back(GetValue(i));
        return values;
    }

private:
    static Fill Wrap(CallEvent call)
    {
        if (!call) return nullptr;
        return [call = std::move(call)](int32_t index, SceneObject& item)
        {
            if (T* part = PartOf<T>(item)) return call(index, *part);
            throw std::invalid_argument(fmt::format("{} has no {}", item.Path(), TypeName<T>()));
        };
    }
    void Collect(const SceneObject& place, bool isOnlyChild)
    {
        for (SceneObject* child : place.Children())
        {
            if (PartOf<T>(*child)) mBuffs.emplace_back(child);
            if (!isOnlyChild) Collect(*child, false);
        }
    }
};
