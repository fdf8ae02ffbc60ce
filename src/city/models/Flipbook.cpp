#include "city/entities/Client.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/time/Time.h"

/// Plays one clip of the cast over and over: a fire, a man at his work.
///
///     Smith Flipbook appearance=worker clip=work facing=DownLeft
class Flipbook final : public Component
{
public:
    std::string appearance, clip = "idle";
    AnimatoinDirEnum facing = AnimatoinDirEnum::Down;
    float rate = 7; // frames a second

    MEMBERS(appearance, clip, facing, rate)

    void OnStart() override
    {
        frames = Client::Instance().Clip(appearance, clip, facing);
        renderer = &Object().GetOrAdd<SpriteRenderer>();
    }
    void OnUpdate() override
    {
        if (frames.empty()) return;
        const Vector3 at = Object().WorldPosition(); // so that neighbours aren't in step
        renderer->sprite =
            frames[static_cast<size_t>(Time::Seconds() * rate + std::abs(7 * at.x + 19 * at.y)) % frames.size()];
    }

private:
    Client::Frames frames;
    Handle<SpriteRenderer> renderer;
};
COMPONENT(Flipbook)
