#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

struct HeroInfo;
namespace ZModel
{
struct BishopData;
struct MerchantData;
} // namespace ZModel

/// What one of the player's people does, and on a second line how long it takes.
namespace UnitStatus
{
std::string Of(const HeroInfo& hero);
std::string StateOf(const HeroInfo& hero); // without how long
std::string Of(const ZModel::BishopData& bishop);
std::string Of(const ZModel::MerchantData& merchant);

/// A small icon beside him.
struct Effect
{
    const char* picture;
    std::function<std::string()> hint; // as it is when the pointer comes; empty: none
};
std::vector<Effect> MedicinesOf(int64_t heroOrBeast);
std::vector<Effect> EffectsOn(const ZModel::BishopData& bishop);
std::vector<Effect> EffectsOn(const ZModel::MerchantData& merchant);
} // namespace UnitStatus
