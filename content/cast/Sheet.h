#pragma once

#include "../paint/Image.h"

#include <string>

/// A picture of a figure or an effect.
struct Shot
{
    std::string clip;
    int direction = 0; // 0 is up, and they go on clockwise
    Image image;
    int left = 0, top = 0; // its corner, from the point on the ground where the figure stands

    /// Without the empty rows and columns around it.
    void Trim();
};

/// Writes a picture for each clip, NAME-CLIP.png, as few are shown at a time; and NAME.txt with a line for each shot:
/// clip direction x y width height left top
void WriteSheets(const std::filesystem::path& folder, const std::string& name, const std::vector<Shot>& shots);
