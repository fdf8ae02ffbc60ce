#pragma once

#include <cstdint>

class ZCImage;

/// The heads of those who fight, by the rows of their tables. Without a row the image stays as it is.
namespace Portraits
{
/// Whether there is such a hero.
bool ShowHero(ZCImage& image, int32_t proId);
void ShowBeast(ZCImage& image, int32_t proId);
void ShowSoldier(ZCImage& image, int32_t proId);
} // namespace Portraits
