#pragma once

#include <vector>

class SceneObject;

/// Says of a control whether nobody listens to its presses. It then stays as it is under the pointer: what only looks
/// like a control, as a portrait may, promises nothing. Each component that hands presses on has a test:
///
///     const Unheard unheardPortraits([](const SceneObject& control) { … });
struct Unheard
{
    using Test = bool (*)(const SceneObject& control);
    explicit Unheard(Test test) { tests.push_back(test); }

    static bool Is(const SceneObject& control)
    {
        for (const Test test : tests)
            if (test(control)) return true;
        return false;
    }

private:
    inline static std::vector<Test> tests;
};
