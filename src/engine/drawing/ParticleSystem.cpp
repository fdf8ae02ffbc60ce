/*
 * Sends out small pictures, moves and ages them on each update, and draws them until their
 * lifetime is over. Enabling a system enters it in a shared list and may start a round; each
 * update first moves and removes the old particles, then sends out what the rate and the rounds
 * call for. Outside windows Draw shows them; those below a Canvas are skipped there and are found
 * through InWindows, to be drawn with DrawParticles.
 */
#include "engine/drawing/ParticleSystem.h"

#include "engine/controls/Canvas.h"
#include "engine/OrderedMap.h"
#include "engine/time/Time.h"

#include <algorithm>
#include <numbers>
#include <random>

COMPONENT(ParticleSystem)

namespace
{
constexpr size_t mostParticles = 1000; // of one system

OrderedMap<const ParticleSystem*, bool> systems; // the enabled ones

/// From -1 to 1. Not by the game's random numbers: what is only seen must not change what happens.
float Chance()
{
    // One source with its default seed serves all systems, so each run of the program gets the
    // same row of numbers.
    static std::minstd_rand source;
    return std::uniform_real_distribution<float>(-1, 1)(source);
}

SpritePtr MakeSoftDot()
{
    constexpr int size = 32;
    const auto texture = std::make_shared<Texture>(size, size);
    for (int i = 0; i < size * size; ++i)
    {
        const Vector2 place{static_cast<float>(i % size) + 0.5f, static_cast<float>(i / size) + 0.5f};
        // 1 at the middle, 0 from the rim outwards; the corners would fall below 0 and are held
        // there.
        const float near = std::max(0.0f, 1 - (place / (size / 2) - Vector2{1, 1}).Length());
        // A smooth step from rim to middle: a `near` of 0.5 gives half of 255 as opacity. The
        // colour bytes stay white, so that the system's colour alone decides the hue.
        texture->Pixels()[i] = static_cast<uint32_t>(255 * near * near * (3 - 2 * near)) << 24 | 0xFFFFFF;
    }
    return std::make_shared<Sprite>("dot", texture);
}
} // namespace

void ParticleSystem::OnEnable()
{
    SceneRenderer::OnEnable();
    systems[this] = true;
    if (playOnAwake) Play();
}

void ParticleSystem::OnDisable()
{
    SceneRenderer::OnDisable();
    systems.erase(this);
    // Stopping matters for the next OnEnable: Play does nothing while `isPlaying` is set.
    Stop();
    Clear();
}

void ParticleSystem::Play()
{
    if (std::exchange(isPlaying, true)) return;
    played = owed = 0;
    Emit(burst);
}

void ParticleSystem::Emit(int32_t count)
{
    const auto varied = [this](float value) { return value * (1 + variety * Chance()); };
    // At the limit the rest of the count is dropped, not sent later.
    for (; count > 0 && particles.size() < mostParticles; --count)
    {
        // A direction of 90 with a spread of 60 gives angles from 60 to 120 degrees.
        const float angle = (direction + spread / 2 * Chance()) * std::numbers::pi_v<float> / 180;
        particles.push_back({.place = {area.x / 2 * Chance(), area.y / 2 * Chance()},
                             .speed = Vector2{std::cos(angle), std::sin(angle)} * varied(startSpeed),
                             .size = varied(startSize),
                             .lifetime = varied(lifetime)});
    }
}

void ParticleSystem::OnUpdate()
{
    const float passed = Time::DeltaSeconds();
    for (Particle& particle : particles)
    {
        particle.speed.y -= gravity * passed;
        particle.place += particle.speed * passed;
        particle.age += passed;
    }
    // This happens before sending, so the dead make room below the limit, and also after Stop, so
    // that the last ones still run out.
    std::erase_if(particles, [](const Particle& particle) { return particle.age >= particle.lifetime; });
    if (!isPlaying) return;

    // Fractions are carried over: at a rate of 10 and 0.25 seconds 2.5 are owed, 2 are sent and
    // 0.5 stays for the next update.
    owed += rate * passed;
    Emit(static_cast<int32_t>(owed));
    owed -= std::floor(owed);
    played += passed;
    if (played < duration) return;
    played = 0;
    // The burst is sent directly, since Play would return at once while the system plays.
    loop ? Emit(burst) : Stop();
}

bool ParticleSystem::IsInWindow() const { return Object().GetInParents<Canvas>(); }

std::vector<const ParticleSystem*> ParticleSystem::InWindows()
{
    std::vector<const ParticleSystem*> found;
    for (const auto& entry : systems)
        if (entry.first->IsInWindow()) found.push_back(entry.first);
    // Stable, so systems of equal order keep the order they have in the list.
    std::ranges::stable_sort(found, {}, &ParticleSystem::sortingOrder);
    return found;
}

Rectangle ParticleSystem::Bounds() const
{
    // As far as any of them can get.
    const float most = 1 + variety, seconds = lifetime * most;
    // The longest flight at the highest speed, the pull of gravity, and the largest size. The
    // defaults give 1.25 * 1.25 + 0 + 0.2 * 1.25, about 1.81 on each side of the box.
    const float reach = std::fabs(startSpeed) * most * seconds + std::fabs(gravity) * seconds * seconds +
                        startSize * most * std::max(1.0f, growth);
    return Object().ToWorld().Around(
        {-area.x / 2 - reach, -area.y / 2 - reach, area.x + 2 * reach, area.y + 2 * reach});
}

void ParticleSystem::Draw(DrawList& list, const Matrix& worldToScreen) const
{
    if (!IsInWindow()) DrawParticles(list, worldToScreen * Object().ToWorld());
}

void ParticleSystem::DrawParticles(DrawList& list, const Matrix& toScreen) const
{
    static const SpritePtr dot = MakeSoftDot();
    const SpritePtr& shown = sprite ? sprite : dot;
    for (const Particle& particle : particles)
    {
        // A particle just sent out has age 0; the test keeps a lifetime of 0 from dividing zero by
        // zero.
        const float lived = particle.age > 0 ? particle.age / particle.lifetime : 0;
        const float size = particle.size * (1 + (growth - 1) * lived);
        const Rectangle square{particle.place.x - size / 2, particle.place.y - size / 2, size, size};
        // Fades slowly at first: halfway through its life a particle still has three quarters of
        // its opacity.
        DrawSprite(list, shown, FitInside(shown->Size(), square), toScreen,
                   colour.WithAlpha(colour.a * (1 - lived * lived)), {}, material);
    }
}
