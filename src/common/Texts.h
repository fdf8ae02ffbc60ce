#pragma once

#include "engine/Args.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

class SceneObject;
class ZCText;

/// What the player reads: texts by key with their values filled in, numbers in short, names of fixed codes.
namespace ZCommonFunction
{
/// The text of that key in the player's language, its placeholders filled. A key without a text shows itself.
std::string TranslationString(std::string_view key, const Args& values = {});
/// The same from the texts that are there before anything is downloaded.
std::string LocalString(std::string_view key, const Args& values = {});
/// The same as the first, with real line breaks for "\n".
std::string TranslationChamgeString(std::string_view key, const Args& values = {});
/// A text with its placeholders filled; as it is when it has one without a value.
std::string MergeString(std::string_view text, const Args& values);
/// With what stands between the items of a list in the player's language.
std::string Listed(const std::vector<std::string>& items);

// ---- Numbers. `format` as in CompositeFormat.
std::string ToFormatShort(int64_t number, std::string_view format = "N1"); ///< 1234567: 1.2M
std::string ToFormatKilo(int64_t number, std::string_view format = "N2");  ///< 1500: 1.50K
std::string ToCommaNumber(int64_t number, bool isHaveMinus = false);       ///< 0 instead of a negative, unless wanted
/// The flag means the contrary here: with it, what isn't above 0 shows as 0.
std::string ToCommaNumber(float number, bool isHaveMinus);
std::string GetByToNumble(int32_t number); ///< grouped below a million, short from there on

// ---- Small changes
std::string ToBlod(std::string_view text);
std::string ToNoticeNum(int32_t number, bool isBold);
std::string ToNoLineSpace(std::string text);    ///< never breaks at a blank
std::string ChangeTextSymbol(std::string text); ///< "&" for ":"
std::string ToAllyName(const std::string& name, const std::string& allyName);
std::string ToPosition(int32_t posId); ///< of a cell, counted from 1 in rows of 1000
std::string IntToChar(int32_t value);  ///< 1: a
std::string Base64Encode(std::string_view text);
std::string Base64Decode(std::string_view text); ///< throws when it isn't Base64

// ---- Names of fixed codes; empty for others
std::string HeroHeroAttName(int32_t type);
std::string HeroEquipTypeName(int32_t type);
std::string SoldierEquipTypeName(int32_t type);
std::string WarBeastEquipTypeName(int32_t type);
std::string GetHeroSpecialityString(int32_t value);
std::string AccountErrorHint(int32_t type); ///< why an account was refused
bool IsAccountError(int32_t type);

// ---- What players write
/// UTF-16 units, or bytes of UTF-8.
size_t GetStringToCharLength(std::string_view text, bool isEncoding);
/// Long enough, and without "^".
bool NameIsCanUse(std::string_view name, int32_t limit, bool isEncoding);
/// How wide it shows: Chinese characters, "/" and "g" count 2, all others 1.
int32_t GetTxtCount(std::string_view text);
/// Breaks a line wherever it has become `length` wide.
std::string GetChatText(std::string_view text, int32_t length);
std::vector<std::string> ChatSplit(std::string_view text); ///< at "#"
std::string StringRemoveEndNumble(std::string text);       ///< without the digits at its end

// ---- Labels
/// Cut with "..." when it is wider than `maxLen` less the size of a letter.
void SetTextTo3Point(ZCText& label, const std::string& text, float maxLen);
/// Cut with "…" where the label has no more room.
void SetTextWithEllipsis(ZCText& label, const std::string& text);
/// Turns it over from left to right, so that it reads the right way in a mirrored parent, from the same edge.
ZCText& MirrorText(ZCText& label);
/// Lets the label, as wide as its text, run from the x `initPos` to the left or right, and puts `beside` at its end.
/// An empty text leaves the one that it has.
void ToTextPos(SceneObject& beside, ZCText& label, float initPos, const std::string& text, bool isLeft);
} // namespace ZCommonFunction
