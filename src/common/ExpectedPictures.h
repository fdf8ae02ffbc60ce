#pragma once

#include "engine/controls/ZCImage.h"

#include <string>

/// Images that show something else while their own pictures are still being downloaded.
namespace ExpectedPictures
{
/// The image gets the picture once it is there, unless it shows something else by then than now.
void Add(ZCImage& image, const std::string& name);
/// Something else stands in from now on.
void StandIn(ZCImage& image, const SpritePtr& sprite);
/// They are there.
void Show();
} // namespace ExpectedPictures
