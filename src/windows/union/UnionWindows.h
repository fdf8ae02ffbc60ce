#pragma once

#include "common/UnionFlag.h"
#include "windows/NumberIn.h"
#include "windows/world/MapWindows.h"

// Something new of a union is a page of its window (hub/HubPages.h) or a button there (hub/UnionCommands.h), with a
// rule in server/rules/unions/.

/// What the windows of unions share.
namespace UnionWindows
{
using MapWindows::Me, MapWindows::MessageIn, MapWindows::Number, MapWindows::Open, MapWindows::Say, MapWindows::Tip;

/// The player's; an empty one while he has none, so that a window shows its empty state.
inline F2C_UnionInfo Union() { return CityManage::Instance().mUnion.value_or(F2C_UnionInfo{}); }

inline bool IsLeader(int32_t officer) { return UnionOfficer{officer} == UnionOfficer::GrandMaster; }
/// The leader or a deputy.
inline bool IsOfficer(int32_t officer)
{
    return IsLeader(officer) || UnionOfficer{officer} == UnionOfficer::SecondGrandMaster;
}

/// On a `:UIPanel/Unions/Flag`, with whatever parts it has.
void DrawFlag(SceneObject& root, const UnionFlag& flag);
/// Hides one that lacks a part.
void DrawWholeFlag(SceneObject& root, const UnionFlag& flag);
/// An empty path hides the image.
void ShowPicture(ZCImage& image, const std::string& path);
/// One of a numbered series; 0 hides the image.
void ShowNumbered(ZCImage& image, const char* series, int32_t number);

/// A dialog that only tells.
void Explain(Owner owner, std::string title, std::string text);
/// Lets the player pick tokens and their number, and gives them to the union for ore.
void DonateOre(Owner owner);

inline float Share(int32_t part, int32_t whole)
{
    return whole > 0 ? static_cast<float>(part) / static_cast<float>(whole) : 0;
}
inline std::string OutOf(int32_t part, int32_t whole) { return Number(part) + "/" + Number(whole); }
} // namespace UnionWindows
