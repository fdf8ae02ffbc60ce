#pragma once

#include "engine/Geometry.h"

#include <deque>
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
    Whims(Driver& driver, uint32_t seed, const std::filesystem::path& tour);
    Whims(const Whims&) = delete;
    ~Whims();

    /// One of the tour's scripts, to some point.
    std::vector<std::string> Beginning();
    std::string Next();
    /// Nonsense from the server, and from another player to it: every message, and what was sent before, spoilt.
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
    std::string Recall(); ///< something that he has seen in the tour
    std::string Write();
    std::string Swipe();
    std::string Wait();
    std::string Trouble();
    std::string Leap();
    std::string Travel(); ///< all that one of the tour's scripts does, in his own city

    Driver& driver;
    std::mt19937 random;
    std::vector<std::vector<std::string>> scripts; // the tour's, by their lines
    std::deque<std::string> planned;
    std::vector<std::string> asked;                // the kinds of requests that were sent
    std::map<uint16_t, std::vector<uint8_t>> sent; // the server's last packet of each kind
    std::map<std::string, int> tapped;
    bool isServerIll = false;
};
