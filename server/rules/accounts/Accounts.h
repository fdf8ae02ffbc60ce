#pragma once

#include "server/Rules.h"

/// Who may play which lord: his own device does by its identity, others by one that his password brings.
namespace Server
{
struct Account
{
    std::string device;            // the identity that logs in
    bool isUsed = true;            // the one of the device's accounts that a login opens
    std::string password;          // sealed; empty: can't be used from other devices
    std::string boundTo;           // the device that can bring it back
    bool isPassing = false;        // a newcomer's, who may go again without naming a lord
    std::vector<std::string> keys; // what other devices log in as, since they have known the password
    std::string openedBy;          // the identity that has logged in last
    int64_t atHome = 0;            // when he was last opened by his own identity, or elsewhere than where he is bound
    int64_t sealedAt = 0;          // when the password was set at home
    std::vector<std::string> knownAt; // the devices where it has been typed since
    int64_t mark = 0;                 // by which devices know his city from that of the same number on another server

    MEMBERS(device, isUsed, password, boundTo, isPassing, keys, openedBy, atHome, sealedAt, knownAt, mark)
};

/// A device that was silent for longer may be gone.
inline constexpr int64_t longestJourney = 30 * kDay;
/// Begins an identity that a password has brought. It brings no new player once it is over.
inline const std::string keyMark = "key:";

/// What is kept of an identity. By itself, whoever reads the world's files could log in as its players, also on every
/// other server where the same devices play.
std::string DigestOf(const std::string& identity);
/// A password opens one lord, and only his own device the others: he may have lent him to somebody.
bool IsAtHome(const Player& player);
/// By which devices know his city.
int64_t MarkOf(Player& player);
} // namespace Server
