#pragma once

#include "engine/controls/ZCImage.h"
#include "engine/drawing/Film.h"
#include "engine/Listeners.h"

/// Shows a film in a ZCRawImage, and plays its sound on its own object.
class VideoPlayer final : public Component
{
public:
    Handle<ZCRawImage> screen;
    MEMBERS(screen)
    bool isSilent = false;

    Listeners<> ended{this};                    // the film has come to its end
    Listeners<const std::string&> failed{this}; // it can't be shown any further: why

    /// From the beginning.
    void Play(FilmPtr next);
    void Stop();
    bool IsPlaying() const { return film != nullptr; }

    void OnUpdate() override;
    void OnDisable() override { Stop(); }

private:
    FilmPtr film; // none: nothing plays
    std::shared_ptr<Texture> picture;
    size_t shown = 0; // how many of its pictures have had their turn
    double since = 0; // real seconds when it began: the sound knows no slow motion either
};
