#pragma once

#include "engine/drawing/SceneRenderer.h"
#include "engine/drawing/Sprite.h"

#include <vector>

/// Sparks, smoke, rain: small pictures that it sends out, and that fly and fade in its object's own space. Lengths are
/// world units or, in a window, those of its layout; there it is drawn among the canvases, by its sorting order.
///
///     Sparks ParticleSystem rate=30 lifetime=0.8 startSpeed=2 spread=60 gravity=3 colour=#ffcc55 material=Additive
class ParticleSystem final : public SceneRenderer
{
public:
    // ---- Sending out
    bool playOnAwake = true; // it plays whenever it is shown
    float duration = 1;      // seconds of a round
    bool loop = true;
    float rate = 10;   // in a second
    int32_t burst = 0; // at the start of a round
    Vector2 area;      // the size of the box around the object in which they appear

    // ---- Each of them. Lifetime, size and speed differ by up to `variety`, as a share.
    float lifetime = 1; // seconds
    float startSize = 0.2f;
    float growth = 1; // times as large at its end
    float startSpeed = 1;
    float variety = 0.25f;
    float direction = 90, spread = 360; // degrees against the clock from the right; the whole width of the fan
    float gravity = 0;
    SpritePtr sprite; // none: a soft dot
    Colour colour;    // it fades towards its end
    Material material = Material::Default;

    MEMBERS_AND(SceneRenderer, playOnAwake, duration, loop, rate, burst, area, lifetime, startSize, growth, startSpeed,
                variety, direction, spread, gravity, sprite, colour, material)

    /// Begins a round, unless it plays.
    void Play();
    /// Sends out no more; those on their way live on.
    void Stop() { isPlaying = false; }
    void Clear() { particles.clear(); }
    bool IsPlaying() const { return isPlaying; }
    size_t Count() const { return particles.size(); }

    /// The enabled ones that stand in windows, by their sorting order; the canvases draw them.
    static std::vector<const ParticleSystem*> InWindows();
    void DrawParticles(DrawList& list, const Matrix& toScreen) const;

    Rectangle Bounds() const override;
    void Draw(DrawList& list, const Matrix& worldToScreen) const override;
    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate() override;

private:
    struct Particle
    {
        Vector2 place, speed;
        float size, lifetime, age = 0;
    };
    bool IsInWindow() const;
    void Emit(int32_t count);

    std::vector<Particle> particles;
    bool isPlaying = false;
    float played = 0; // seconds of this round
    float owed = 0;   // the part of a particle that is due
};
