#pragma once

#include "engine/TypeName.h"
#include "framework/window/ZCUniversalPanel.h"

#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>

class HotfixComponent;

/// A panel's member that stands for a control of its window.
class ControlBase
{
public:
    ControlBase(const ControlBase&) = delete;
    ControlBase& operator=(const ControlBase&) = delete;
    virtual ~ControlBase() = default;

    const std::string& Name() const { return name; }
    virtual std::string_view Kind() const = 0; ///< the control's class

    /// Whether a window's template has it.
    virtual bool IsIn(const SceneObject& window) const = 0;
    virtual void Bind(ZCUniversalPanel& window) = 0;
    virtual void Hook() = 0;

protected:
    ControlBase(HotfixComponent* panel, std::string name);
    [[noreturn]] void Missing() const;

    HotfixComponent* panel;
    std::string name;
};

/// Declares a control of class T: finds it by its name when the window opens and hooks the panel's handler to it. Using
/// one that the window's layout lacks throws.
template <class T>
class Control final : public ControlBase
{
public:
    Control(HotfixComponent* panel, std::string name) : ControlBase(panel, std::move(name)) {}
    /// The handler takes what the control reports, or nothing.
    template <class Panel, class... Values>
    Control(Panel* panel, std::string name, void (Panel::*handler)(Values...)) : ControlBase(panel, std::move(name))
    {
        hook = [panel, handler](T& control)
        {
            Actions(control).Set(panel,
                                 [panel, handler](const auto&... reported)
                                 {
                                     if constexpr (sizeof...(Values) == 0)
                                         (panel->*handler)();
                                     else
                                         (panel->*handler)(reported...);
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
    SceneObject& Object() const { return Get().Object(); }
    void SetActive(bool active) const { Object().SetActive(active); }

    std::string_view Kind() const override { return TypeName<T>(); }
    bool IsIn(const SceneObject& window) const override
    {
        const SceneObject* object = window.Find(name);
        return object && object->Get<T>();
    }
    void Bind(ZCUniversalPanel& window) override { control = window.GetFObject<T>(name); }
    void Hook() override
    {
        if (hook) hook(Get());
    }

private:
    static auto& Actions(T& control)
    {
        if constexpr (requires { control.nBtEvent; })
            return control.nBtEvent;
        else if constexpr (requires { control.clicked; })
            return control.clicked;
        else
            return control.changed;
    }

    Handle<T> control;
    std::function<void(T&)> hook;
};
