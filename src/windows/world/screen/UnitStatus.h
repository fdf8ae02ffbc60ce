#pragma once

#include <string>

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
std::string Of(const ZModel::BishopData& bishop);
std::string Of(const ZModel::MerchantData& merchant);
} // namespace UnitStatus
