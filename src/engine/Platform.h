#pragma once

#include "engine/Geometry.h"

#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <vector>

/// What the game knows of the machine it runs on. The program fills it in before anything else; tests and the driver
/// put in their own.
struct Platform
{
    std::filesystem::path writableFolder = "data"; // saves, downloads, settings
    std::filesystem::path packagedFolder;          // what came with the program; never written
    Vector2Int screen{1280, 720};                  // pixels
    std::vector<Vector2Int> resolutions = {};      // that the display offers; none without a display
    float dpi = 96;                                // pixels per inch
    /// Fills the display in one of them; with none, goes back to the window as it was.
    std::function<void(std::optional<Vector2Int> resolution)> fillDisplay = [](std::optional<Vector2Int>) {};
    bool isFullScreen = false;
    bool isMobile = false;
    int32_t network = 2;     // 0: none, 1: the carrier's, 2: a local one
    float batteryLevel = -1; // from 0 to 1; below 0 without a battery
    bool isCharging = false;
    std::string deviceId = "device", renewedDeviceId; // the second one: see app/DeviceId.h
    std::string deviceModel = "PC";
    std::string systemName = "Linux";
    std::string systemLanguage = "zh"; // or with the country: zh_TW
    bool quitAsked = false;            // the program ends after this frame

    static Platform& Get();
};
