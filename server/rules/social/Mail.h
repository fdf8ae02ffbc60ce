#pragma once

#include "server/Rules.h"

namespace Server
{
/// Somebody's own words, or a number, where a key of lang.csv could stand. They begin with a blank, as no key does, or
/// a lord who calls himself 1834 or 公会 would be called by that key's text.
inline std::string Verbatim(const std::string& words) { return ' ' + words; }

/// What stands for one of a text's {0}, {1}…: a further key, a name or a number.
struct Filling
{
    Filling(const char* key) : text(key) {}
    Filling(const std::string& name) : text(Verbatim(name)) {}
    Filling(std::integral auto number) : text(Verbatim(std::to_string(number))) {}
    std::string text;
};
/// For what a table's row calls something.
inline Filling Translated(const std::string& key) { return key.c_str(); }
/// A key of lang.csv, with what stands in it.
std::string Filled(std::string key, std::initializer_list<Filling> values);

/// From the server itself its texts are keys of lang.csv, which may be filled, and only then has it gifts.
struct Letter
{
    std::string title, content;
    std::vector<IdNum> gifts;
    const Player* from = nullptr;
    int32_t days = 0; // after which it goes once it was read; 0: it stays
};
void SendMail(Player& to, const Letter& letter);
/// Refuses letters and presents to the computer's lords, with whom they would be lost.
void RequireReader(const Player& lord);
/// For news that a player has from a message of its own while he is there.
void TellAbsent(Player& player, const std::string& title, const std::string& news);
/// Tells a lord what another has done to him, or what concerns him though he didn't ask: at once, or by a letter when
/// he is away. Both texts are keys of lang.csv, which may be filled.
void Inform(Player& lord, const std::string& title, const std::string& news);
/// Refuses when one of them still has gifts.
void DeleteMails(Player& player, const std::vector<int64_t>& ids);
} // namespace Server
