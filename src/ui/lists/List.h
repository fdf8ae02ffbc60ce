#pragma once

#include "framework/window/HotfixComponent.h"
#include "ui/lists/ZCScrollRect.h"
#include "ui/lists/ZGroup.h"

#include <algorithm>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

/// What the panel's lists have in common. T is a Row with controls of its own, or one control: a button, a toggle.
template <class T>
class ListBase : public ControlBase
{
public:
    template <class Panel>
    ListBase(Panel* panel, std::string name, void (Panel::*fill)(int32_t, T&))
        : ControlBase(panel, std::move(name)), panel(panel)
    {
        this->fill = [panel, fill](int32_t index, T& item) { (panel->*fill)(index, item); };
    }
    template <class Panel, class... Values>
    ListBase(Panel* panel, std::string name, void (Panel::*fill)(int32_t, T&), void (Panel::*used)(int32_t, Values...))
        : ControlBase(panel, std::move(name)), panel(panel)
    {
        this->fill = [panel, fill, used](int32_t index, T& item)
        {
            const Row& row = *item.Object().template Get<Row>();
            const auto tell = [panel, used, &row](auto&&... reported)
            {
                const auto call = [&](auto&... values) { (panel->*used)(row.Index(), values...); };
                if (!row.IsBeingFilled()) Pass<sizeof...(Values)>(call, reported...);
            };
            ActionsOf(item).Set(panel, tell);
            (panel->*fill)(index, item);
        };
    }

    std::string_view Kind() const override { return TypeName<T>(); }
    std::unique_ptr<ControlOwner> SampleRow() const override
    {
        if constexpr (isRow)
            return std::make_unique<T>();
        else
            return nullptr;
    }

protected:
    static constexpr bool isRow = std::is_base_of_v<Row, T>;

    /// Layouts only have a row's controls; what it is, its panel says.
    static void MakeRow(SceneObject& object) { object.GetOrAdd<std::conditional_t<isRow, T, Row>>(); }
    static bool CanBeRow(const SceneObject& object) { return isRow || PartOf<T>(object); }

    const Trackable* panel;
    std::function<void(int32_t, T&)> fill;
};

/// A panel's list of copies: the object of that name is hidden and copied. The panel's handler fills each of them. A
/// list of single controls may name a second one, for what the player does with them:
///
///     List<Mail> F_Mails{this, "F_Mails", &MailPanel::ShowMail};
///     List<ZCommonBt> F_Tabs{this, "F_Tabs", &MailPanel::ShowTab, &MailPanel::ChooseTab};
///
///     void ShowMail(int32_t index, Mail& row);
///     void ChooseTab(int32_t index);
///     … F_Mails->Refurbish(mails.size());
template <class T>
class List : public ListBase<T>
{
public:
    using ListBase<T>::ListBase;
    ~List() override { group.DestroyCopies(); }
    void Release() override { group.DestroyCopies(); }

    ZGroup<T>* operator->() { return &group; }
    ZGroup<T>& operator*() { return group; }

    ControlBase::RowKind Rows() const override { return ControlBase::RowKind::Copies; }
    void Bind(ZCUniversalPanel& place) override
    {
        SceneObject* item = place.GetFObject(this->name);
        if (!item) return;
        this->MakeRow(*item);
        group.Init(*item, this->fill);
    }

protected:
    bool IsOne(const SceneObject& object) const override { return this->CanBeRow(object); }
    std::vector<const SceneObject*> RowsOf(const SceneObject& object) const override { return {&object}; }

    ZGroup<T> group;
};

/// The same for rows that the layout has already, as the children of the object of that name: the tabs of a window.
template <class T>
class Children final : public List<T>
{
public:
    using List<T>::List;

    ControlBase::RowKind Rows() const override { return ControlBase::RowKind::Children; }
    void Bind(ZCUniversalPanel& place) override
    {
        SceneObject* parent = place.GetFObject(this->name);
        if (!parent) return;
        for (SceneObject* child : parent->Children()) this->MakeRow(*child);
        this->group.Adopt(*parent);
        this->group.SetAction(this->fill);
    }

protected:
    bool IsOne(const SceneObject& object) const override
    {
        const std::vector<const SceneObject*> rows = RowsOf(object);
        return std::ranges::any_of(rows, [](const SceneObject* row) { return ListBase<T>::CanBeRow(*row); });
    }
    std::vector<const SceneObject*> RowsOf(const SceneObject& object) const override
    {
        const std::vector<SceneObject*> children = object.Children();
        return {children.begin(), children.end()};
    }
};

/// The same for a ZCScrollRect: any number of rows, of which only those in view are made and filled.
///
///     ScrollList<Item> F_Bag{this, "F_Bag", &BagPanel::ShowItem};
///     F_Bag->SetGroup(5).SetCount(items.size());
template <class T>
class ScrollList final : public ListBase<T>
{
public:
    using ListBase<T>::ListBase;

    ZCScrollRect* operator->() const { return &Get(); }
    ZCScrollRect& operator*() const { return Get(); }
    ZCScrollRect& Get() const
    {
        if (ZCScrollRect* found = list.Get()) return *found;
        this->Missing();
    }

    ControlBase::RowKind Rows() const override { return ControlBase::RowKind::InView; }
    void Bind(ZCUniversalPanel& place) override
    {
        list = place.GetFObject<ZCScrollRect>(this->name);
        if (!list) return;
        if (SceneObject* source = list->Source()) this->MakeRow(*source);
        list->UpdateEvent.Set(this->panel,
                              [this](ZCScrollRect::ScrollItem& item)
                              {
                                  if (T* row = item.GetComponent<T>()) this->fill(item.m_Index, *row);
                              });
    }

protected:
    bool IsOne(const SceneObject& object) const override { return object.Get<ZCScrollRect>(); }
    std::vector<const SceneObject*> RowsOf(const SceneObject& object) const override
    {
        if (const SceneObject* source = object.Get<ZCScrollRect>()->Source()) return {source};
        return {};
    }

private:
    Handle<ZCScrollRect> list;
};
