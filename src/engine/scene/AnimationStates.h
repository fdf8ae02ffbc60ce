#pragma once

#include "engine/drawing/Sprite.h"

#include <array>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// The states of an object, such as open and closed, and what changes in each as time goes by:
///
///     Open 0.25                      a state and how long it lasts in seconds; the first one begins by itself
///       . alpha 0:0 0.25:1           an object below (. is the own one), what changes, and its values at moments
///       . scale 0:0.8,0.8 0.25:1,1
///     Idle 2 loop
///       Flag sprite 0:flag/1 1:flag/2
///     Open > Idle                    when Open has ended
///     Idle > Walk speed=1            when the number `speed` is 1
///     * > Hit hit                    from any state, once the trigger `hit` is set
///
/// What changes is position, scale, rotation, colour, alpha, active or sprite.
struct AnimationStates
{
    enum class Property : int32_t
    {
        position,
        scale,
        rotation,
        colour,
        alpha,
        active,
        sprite
    };
    using Value = std::array<float, 4>;

    struct Key
    {
        float time = 0;
        Value value{};
        SpritePtr sprite;
    };
    struct Track
    {
        std::string object; // empty: the own one
        Property property{};
        std::vector<Key> keys;
    };
    struct State
    {
        std::string name;
        float length = 0;
        bool loop = false;
        std::vector<Track> tracks;
    };
    struct Change
    {
        std::string from, to; // from any state without `from`
        std::string name;     // of the trigger or number; none: when `from` has ended
        std::optional<int32_t> number;
    };

    std::vector<State> states;
    std::vector<Change> changes;

    /// Throws with the line's number and what is wrong with it.
    AnimationStates(std::string_view name, std::string_view text);

    /// Finds states by their resource path; none when there are none. The program says how.
    static std::function<std::shared_ptr<const AnimationStates>(std::string_view path)> find;
};

/// Lets templates name states. Throws when they are missing.
void FromText(std::string_view path, std::shared_ptr<const AnimationStates>& states);
