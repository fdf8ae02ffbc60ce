#pragma once

#include "framework/window/Row.h"

/// A part of a large window with a class of its own. It declares the controls and lists below its object, and has their
/// handlers, as a panel does. It lives as long as the window, shown or not, and so do its routines.
///
///     class SmeltingPage final : public PanelPage
///     {
///     public:
///         void Show();
///     private:
///         Control<ZCommonBt> F_Start{this, "F_Start", &SmeltingPage::Start};
///     };
///
///     PageOf<SmeltingPage> F_Smelting{this, "F_Smelting"}; // in the panel
///     F_Smelting->Show();
class PanelPage : public Row
{
};

/// Makes the object of that name a page of class T.
template <class T>
class PageOf final : public ControlBase
{
public:
    PageOf(ControlOwner* panel, std::string name) : ControlBase(panel, std::move(name)) {}

    T& operator*() const { return *operator->(); }
    T* operator->() const
    {
        if (!page) Missing();
        return page.Get();
    }

    std::string_view Kind() const override { return "SceneObject"; }
    std::unique_ptr<ControlOwner> SampleRow() const override { return std::make_unique<T>(); }
    void Bind(ZCUniversalPanel& place) override
    {
        if (SceneObject* object = place.GetFObject(name)) page = &object->GetOrAdd<T>();
    }

protected:
    bool IsOne(const SceneObject&) const override { return true; }
    std::vector<const SceneObject*> RowsOf(const SceneObject& object) const override { return {&object}; }

private:
    Handle<T> page;
};
