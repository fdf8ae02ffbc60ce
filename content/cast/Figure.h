#pragma once

#include "../paint/Solid.h"
#include "Sheet.h"

#include <map>

/// A jointed model and how it moves, as cast.txt describes it. In metres: x forward, y to its left, z up.
struct Figure
{
    struct Joint
    {
        std::string parent;
        Vec at;
    };
    struct Shape
    {
        std::string kind, joint, colour;
        std::vector<float> numbers;
        float side = 1; // -1: mirrored to the right
    };
    /// The values that one axis of a joint goes through in a clip.
    struct Track
    {
        std::vector<float> keys;
        float lag = 0; // a share of the pass
    };
    using Axis = std::pair<std::string, char>;

    std::string name;
    float size = 1;
    bool isLayer = false; // of another figure, which throws the shadow
    bool isPortrait = false;
    std::map<std::string, Joint> joints;
    std::vector<Shape> shapes;
    std::map<std::string, Colour> palette;
    std::map<std::string, std::map<Axis, Track>> clips; // "pose" is added to all the others
};

/// The clips that a figure may have.
struct ClipKind
{
    const char* name;
    int frames;
    bool loops;
};
inline constexpr ClipKind kClipKinds[] = {{"idle", 4, true},    {"walk", 8, true},  {"work", 6, true},
                                          {"attack", 6, false}, {"cast", 6, false}, {"hit", 3, false},
                                          {"die", 6, false}};

std::vector<Figure> ReadFigures(const std::filesystem::path& file);
/// All its clips in eight directions, as seen on the map; a portrait is only idle and faces the player.
std::vector<Shot> Film(const Figure& figure);
