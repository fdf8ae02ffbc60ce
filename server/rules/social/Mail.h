#pragma once

#include "server/Rules.h"

namespace Server
{
/// From the server itself its texts are keys of lang.csv, and only then has it gifts.
struct Letter
{
    std::string title, content;
    std::vector<IdNum> gifts;
    const Player* from = nullptr;
    int32_t days = 0; // after which it is gone; 0: it stays
};
void SendMail(Player& to, const Letter& letter);
/// For news that he has from a message of its own when he is there.
void TellAbsent(Player& player, const std::string& title, const std::string& news);
/// Says what another has done to him, or what concerns him though he didn't ask: at once, or by a letter when he is away.
/// Both texts are keys of lang.csv.
void Inform(Player& lord, const std::string& title, const std::string& news);
/// Refuses when one of them still has gifts.
void DeleteMails(Player& player, const std::vector<int64_t>& ids);
} // namespace Server
