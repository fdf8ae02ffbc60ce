#pragma once

#include "engine/TypeName.h"
#include "framework/ZUnitObject.h"

#include <stdexcept>
#include <string>

/// A component of which a scene has one: the last that was made is `T::Instance()` until its object is destroyed.
template <class T>
class ZBaseController : public ZUnitObject
{
public:
    /// Throws when the scene has none.
    static T& Instance()
    {
        if (T* found = FindInstance()) return *found;
        throw std::logic_error("the scene has no " + std::string(TypeName<T>()));
    }
    /// None when the scene has none.
    static T* FindInstance() { return instance; }

    virtual void Init() {}
    virtual void End() {}

    void OnCreate() final
    {
        instance = static_cast<T*>(this);
        Init();
    }
    void OnDestroy() final
    {
        End();
        if (instance == this) instance = nullptr;
    }

private:
    // `used` puts it into the library, also when only windows ask for it. Else each module would have its own.
    [[gnu::used]] inline static T* instance = nullptr;
};
