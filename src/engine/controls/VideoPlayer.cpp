/*
 * Shows a film by the real clock: each update works out which picture is due, skips those missed
 * and puts it on the screen, until the end or a failure stops it.
 */
#include "engine/controls/VideoPlayer.h"

#include "engine/scene/SceneObject.h"
#include "engine/time/Time.h"

COMPONENT(VideoPlayer)

void VideoPlayer::Play(FilmPtr next)
{
    Stop();
    film = std::move(next);
    since = Time::RealSeconds();
    shown = 0;
    if (film && film->sound && !isSilent)
    {
        auto& source = Object().GetOrAdd<AudioSource>();
        source.SetClip(film->sound);
        source.Play();
    }
    OnUpdate(); // or the screen would be empty for a frame
}

void VideoPlayer::Stop()
{
    if (!std::exchange(film, nullptr)) return;
    if (auto* source = Object().Get<AudioSource>()) source->Stop();
    if (screen) screen->SetTexture(nullptr);
    picture.reset();
}

void VideoPlayer::OnUpdate()
{
    if (!film) return;
    const auto now = static_cast<size_t>((Time::RealSeconds() - since) / film->pictureSeconds);
    if (now >= film->Count())
    {
        // Stopped before the listeners hear of it, so one of them may play the next film.
        Stop();
        return ended();
    }
    // Frames may come faster than pictures; each is fetched once at most.
    if (now < shown) return;
    shown = now + 1;
    try
    {
        Texture next = film->Picture(now);
        if (!picture) picture = std::make_shared<Texture>();
        // The same texture is filled again, so its version must go on counting.
        next.version = picture->version + 1;
        *picture = std::move(next);
        if (screen) screen->SetTexture(picture);
    }
    catch (const std::exception& failure)
    {
        Stop();
        failed(std::string(failure.what()));
    }
}
