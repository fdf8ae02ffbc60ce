#pragma once

#include "engine/TypeName.h"
#include "framework/managers/Manager.h"

/// A manager: one object for the whole run, made by the first `T::Instance()`.
///
///     class BagManager final : public ZManagerTemplate<BagManager>
///     {
///         void OnInit() override;  // once, at start-up
///         void OnClear() override; // at every change of scene
///     };
///
/// For the main thread, like all managers.
template <class T>
class ZManagerTemplate : public ManagerDispose
{
public:
    static T& Instance()
    {
        if (!instance) SetInstance(std::make_unique<T>());
        return *instance;
    }
    /// Another object, for example of a derived class, takes over from the present one.
    static void SetNewInstance(std::unique_ptr<T> next)
    {
        if (instance) instance->Dispose(false);
        SetInstance(std::move(next));
    }

    std::string_view GetName() const override { return TypeName<T>(); }
    void Dispose(bool isReset) override
    {
        ManagerDispose::Dispose(isReset);
        if (isReset) instance = nullptr;
    }

private:
    static void SetInstance(std::unique_ptr<T> next)
    {
        instance = next.get();
        Manager::AddInstance(std::move(next));
    }
    // `used` puts it into the library, also when only windows ask for it. Else each module would have its own.
    [[gnu::used]] inline static T* instance = nullptr;
};
