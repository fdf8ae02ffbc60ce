#pragma once

#include "assets/Cast.h"
#include "city/entities/AnimatoinEnum.h"
#include "engine/drawing/Sprite.h"
#include "framework/managers/ZManagerTemplate.h"

/// The frames of the city's figures and effects, cut from the sheets of the cast when they are first asked for.
class Client final : public ZManagerTemplate<Client>
{
public:
    using Frames = std::vector<SpritePtr>;

    /// All of a kind, in the order of its AnimationData. Empty when the cast has none.
    const Frames& Sheet(AnimatoinEnum kind) { return FigureOf(kind).frames; }
    /// The text that AnimationManager reads.
    std::optional<std::string> AnimationData(AnimatoinEnum kind);

    /// One clip of anybody in the cast; empty when there is none.
    const Frames& Clip(const std::string& appearance, const std::string& clip, AnimatoinDirEnum facing);

private:
    struct Figure
    {
        Frames frames;
        std::string text;
    };
    const Figure& FigureOf(AnimatoinEnum kind);

    std::optional<Cast> cast;
    std::map<AnimatoinEnum, Figure> PeopleDict;
    std::map<std::tuple<std::string, std::string, AnimatoinDirEnum>, Frames> clips;
};
