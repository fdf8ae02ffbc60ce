#pragma once

#include "engine/scene/Handle.h"

/// A service of the windows' module: one object for the whole run, made by the first `T::Instance()` of any thread.
template <class T>
class ZSingleton : public Trackable
{
public:
    static T& Instance()
    {
        static T& instance = *new T; // never destroyed, like the managers
        return instance;
    }
};
