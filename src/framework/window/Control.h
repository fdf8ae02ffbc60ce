#pragma once

#include "engine/TypeName.h"
#include "framework/window/ZCUniversalPanel.h"

#include <functional>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

class ControlBase;

/// Has controls as members: a panel, or a row of a list.
class ControlOwner
{
public:
    ControlOwner() = default;
    ControlOwner(const ControlOwner&) = delete;
    ControlOwner& operator=(const ControlOwner&) = delete;
    virtual ~ControlOwner() = default;

    const std::vector<ControlBase*>& Controls() const { return controls; }

protected:
    void BindControls(ZCUniversalPanel& place) const;
    void HookControls() const;
    void ReleaseControls() const;

private:
    friend class ControlBase;
    std::vector<ControlBase*> controls;
};

/// A member that stands for a control of its window or row.
class ControlBase
{
public:
    ControlBase(const ControlBase&) = delete;
    ControlBase& operator=(const ControlBase&) = delete;
    virtual ~ControlBase() = default;

    const std::string& Name() const { return name; }
    virtual std::string_view Kind() const = 0; ///< the control's class
    virtual void Bind(ZCUniversalPanel& place) = 0;
    virtual void Hook() {}
    /// The window goes on with another panel: takes back what it has added there.
    virtual void Release() {}

    /// What a template lacks for it, a line for each control.
    std::string MissingIn(const SceneObject& place) const;

    /// What a list's rows are to its object.
    enum class RowKind
    {
        None, // it is no list
        Copies,
        Children,
        InView // made by it as they scroll into view
    };
    virtual RowKind Rows() const { return RowKind::None; }
    /// Of a list whose rows have controls: a row, to see them.
    virtual std::unique_ptr<ControlOwner> SampleRow() const { return nullptr; }

protected:
    ControlBase(ControlOwner* owner, std::string name);
    [[noreturn]] void Missing() const;

    virtual bool IsOne(const SceneObject& object) const = 0;
    virtual std::vector<const SceneObject*> RowsOf(const SceneObject&) const { return {}; } ///< those in a template

    std::string name;
};

/// What a member of type T stands for: the object itself, or its component.
template <class T>
T* PartOf(const SceneObject& object)
{
    if constexpr (std::is_same_v<T, SceneObject>)
        return const_cast<SceneObject*>(&object);
    else
        return object.Get<T>();
}

/// What a control tells when the player uses it.
template <class T>
auto& ActionsOf(T& control)
{
    if constexpr (requires { control.nBtEvent; })
        return control.nBtEvent;
    else if constexpr (requires { control.clicked; })
        return control.clicked;
    else if constexpr (requires { control.CallBack; })
        return control.CallBack;
    else if constexpr (requires { control.mAction; })
        return control.mAction;
    else
        return control.changed;
}

/// Hands on what a control reports to a handler that takes `wanted` values: all of them, or none.
template <size_t wanted, class Call, class... Reported>
void Pass(const Call& call, Reported&... reported)
{
    if constexpr (wanted == 0)
        call();
    else
        call(reported...);
}

/// Declares a control of class T, or a plain SceneObject: finds it by its name when the window opens and hooks the
/// owner's handler to it. Using one that the layout lacks throws.
template <class T>
class Control final : public ControlBase
{
public:
    Control(ControlOwner* owner, std::string name) : ControlBase(owner, std::move(name)) {}
    /// The handler takes what the control reports, or nothing.
    template <class Owner, class... Values>
    Control(Owner* owner, std::string name, void (Owner::*handler)(Values...)) : ControlBase(owner, std::move(name))
    {
        hook = [owner, handler](T& control)
        {
            ActionsOf(control).Set(owner,
                                   [owner, handler](auto&&... reported)
                                   {
                                       const auto call = [&](auto&... values) { (owner->*handler)(values...); };
                                       Pass<sizeof...(Values)>(call, reported...);
                                   });
        };
    }
    /// In a row: a handler of the panel, which gets the row's index first.
    template <class RowType, class Panel, class... Values>
        requires(!std::is_same_v<RowType, Panel>)
    Control(RowType* row, std::string name, void (Panel::*handler)(int32_t index, Values...))
        : ControlBase(row, std::move(name))
    {
        hook = [row, handler](T& control)
        {
            ActionsOf(control).Set(row,
                                   [row, handler](auto&&... reported)
                                   {
                                       if (row->IsBeingFilled()) return;
                                       Panel& panel = row->template GetPanel<Panel>();
                                       const auto call = [&](auto&... values)
                                       { (panel.*handler)(row->Index(), values...); };
                                       Pass<sizeof...(Values)>(call, reported...);
                                   });
        };
    }

    T* operator->() const { return &Get(); }
    T& operator*() const { return Get(); }
    T& Get() const
    {
        if (T* found = control.Get()) return *found;
        Missing();
    }
    SceneObject& Object() const
    {
        if constexpr (std::is_same_v<T, SceneObject>)
            return Get();
        else
            return Get().Object();
    }
    void SetActive(bool active) const { Object().SetActive(active); }

    std::string_view Kind() const override { return TypeName<T>(); }
    void Bind(ZCUniversalPanel& place) override
    {
        if constexpr (std::is_same_v<T, SceneObject>)
            control = place.GetFObject(name);
        else
            control = place.GetFObject<T>(name);
    }
    void Hook() override
    {
        if (hook) hook(Get());
    }

protected:
    bool IsOne(const SceneObject& object) const override { return PartOf<T>(object); }

private:
    Handle<T> control;
    std::function<void(T&)> hook;
};
