#pragma once

#include "engine/Geometry.h"

#include <filesystem>
#include <map>
#include <random>
#include <string>
#include <vector>

class Driver;
class SceneObject;

/// What the restless player does next, each time one of the driver's commands. The same seed and game give the same.
class Whims
{
public:
    Whims(Driver& driver, uint32_t seed) : driver(driver), random(seed) {}

    /// The way of one of the tour's scripts, so far.
    std::vector<std::string> Beginning(const std::filesystem::path& tour);
    std::string Next();
    /// The server's pushes of nonsense, two of every message.
    std::vector<std::string> Flood();
    /// What closes the front window most likely; empty when none covers the game.
    std::string Leave();

private:
    bool OneIn(uint32_t many) { return random() % many == 0; }
    template <class List>
    auto& Any(List& list)
    {
        return list[random() % std::size(list)];
    }
    Vector2 AnyPixel();
    std::string Tap();
    std::string Write();
    std::string Swipe();
    std::string Wait();
    std::string Trouble();
    std::string Leap();

    Driver& driver;
    std::mt19937 random;
    std::vector<std::string> asked; // the kinds of requests that were sent
    std::map<std::string, int> tapped;
    bool isServerDown = false;
};
