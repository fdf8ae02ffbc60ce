#pragma once

#include "engine/scene/SceneObject.h"

#include <vector>

/// On something that is different each time, such as the frame rate: pictures of the game are taken without it.
class ScreenCaptureNo final : public Component
{
public:
    bool isuse = false;
    MEMBERS(isuse)

    /// Hides them for as long as it lives.
    class Pause
    {
    public:
        explicit Pause(SceneObject& root);
        ~Pause();
        Pause(const Pause&) = delete;

    private:
        std::vector<Handle<SceneObject>> hidden;
    };
};
