#pragma once

#include "engine/Geometry.h"

#include <cstdint>
#include <filesystem>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

/// Small things that fit nowhere else. Those for scene objects stand in Objects.h, those for lists and records in
/// Collections.h.
namespace GTTools
{
// ---- Texts
/// One of the names that new players are offered; empty without a list.
std::string GetRandomName();
std::string ToTimer(int32_t value); ///< 5: 05
/// "01:02:05"; hours may have more digits.
std::string SecondsToTimer(int32_t seconds);
/// "price/num", the price marked red when `num` is less, else green.
std::string ShowPrice(int32_t price, int32_t num);
std::string ToPercent(float share, int32_t decimals); ///< 0.125, 1: 12.5 %
std::string ToPoint(float value, int32_t decimals);
std::string SaveVector3(const Vector3& vector); ///< (1.00,2.50,0.00)

// ---- Reading. What is no number reads as 0, and is logged.
int32_t ToInt32(std::string_view text);
float ToFloat(std::string_view text);
bool ToBool(std::string_view text);       ///< "true" in any case
Vector2 ToVector2(std::string_view text); ///< (1,2)
/// (1,2,3), or without `useSeparatorArray` 1,2,3.
Vector3 ToVector3(std::string_view text, bool useSeparatorArray);
/// Digits with at most one point, which isn't the last, and a minus before them; a minus alone passes too.
bool IsNumber(std::string_view text);

// ---- Colours as 0xAARRGGBB
int32_t ToInt32(const Colour& colour);
Colour ToColor4(int32_t value);
inline Colour ToColor3(int32_t value) { return ToColor4(value).WithAlpha(1); }

// ---- Numbers and chance
inline uint8_t LByte8(uint16_t value) { return static_cast<uint8_t>(value); }
inline uint8_t HByte8(uint16_t value) { return static_cast<uint8_t>(value >> 8); }
inline bool GetValueFromBitMark(int64_t value, int32_t index) { return (value >> (index & 31)) & 1; }
inline bool IsZero(float value) { return std::fabs(value) < 0.000001f; }
inline bool IsEqual(float a, float b) { return IsZero(a - b); }
float Average(std::span<const float> items); ///< 0 of none
bool IsTrigger(float ratio);                 ///< draws with a chance from 0 to 1
bool IsTrigger(int32_t percent);
/// Up to `strength` away on each axis.
Vector3 Random(const Vector3& center, float strength);
/// Seconds since 1970 by the device's clock.
int64_t GetUtcTime();

// ---- Places
/// `distance` from `from` in the direction of `to`.
Vector3 GetRayPosition(const Vector3& from, const Vector3& to, float distance);
inline float GetHorizontalDistance(Vector2 a, Vector2 b) { return (a - b).Length(); }
/// Around the centre in x and z; none without a radius.
std::vector<Vector3> GetEvenPositionOnCircle(float radius, int32_t num, const Vector3& center);
Vector3 RandomOnCircle(float radius); ///< in x and z
/// In x and y, from `min`, but at least 1, to `max` + 1 away.
Vector3 RandomOnCircle(const Vector3& center, float min, float max);

// ---- Files of lines. A name that leaves its folder throws.
std::optional<std::string> LoadTextAsset(const std::string& path);
void CreateFile(const std::filesystem::path& folder, std::string_view name, const std::vector<std::string>& lines);
void DeleteFile(const std::filesystem::path& folder, std::string_view name);
std::optional<std::vector<std::string>> LoadFile(const std::filesystem::path& folder, std::string_view name);
std::string GetMd5Hash(std::string_view text);
} // namespace GTTools
