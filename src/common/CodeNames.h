#pragma once

#include <cstdint>
#include <string>

class ZCImage;

/// What players read for the codes that the server sends; empty for codes that mean nothing, unless it says otherwise.
namespace ZCommonFunction
{
std::string GetHeroStateText(int32_t state);    ///< what a hero does
std::string GetUnionJobName(int32_t officer);   ///< that of plain members for others
std::string GetNationName(int32_t nation);      ///< 1 to 4
std::string GetNationCampName(int32_t nation);  ///< in its colour; "--" for others
std::string GetEraName(int32_t era);            ///< 1 to 5
std::string GetLangName(int32_t icon);          ///< of the land that a cell of the world map shows
std::string GetSoldierTypeName(int32_t type);   ///< "野怪" for others
std::string GetTreasuerTypeName(int32_t kind);  ///< "坐骑" for others
std::string GetDispositionName(int32_t nature); ///< of a general; "莽撞" for others
std::string GetBeastTypeName(int32_t nature);
std::string GetBeastName(int32_t proId, const std::string& name); ///< that of its kind, until it is given one
std::string GetSoldierAttName(int32_t scope);                     ///< which soldiers a gift is for

/// The value of a kind of attribute, as that kind is written: 12, 12% or, of ten thousand, 0.12%.
std::string GetAttValueDest(int32_t type, int32_t val);

/// Frames a picture by quality, 1 to 6; others leave it as it is.
void SetQualityBg(int32_t quality, ZCImage& image);
} // namespace ZCommonFunction
