#pragma once

#include "server/Rules.h"

/// Who may play which lord: his own device does by its identity, others by one that his password brings.
namespace Server
{
/// A device where his password has been typed, and what that logs in as since.
struct GuestKey
{
    std::string device, key;

    MEMBERS(device, key)
};
struct Account
{
    std::string device;           // the identity that logs in
    bool isUsed = true;           // the one of the device's accounts that a login opens
    std::string password;         // sealed; empty: can't be used from other devices
    std::string boundTo;          // the device that can bring it back
    bool isPassing = false;       // a newcomer's, who may go again without naming a lord
    std::vector<GuestKey> guests; // the latest last
    std::string openedBy;         // the identity that has logged in last
    int64_t mark = 0;             // by which devices know his city from that of the same number on another server

    MEMBERS(device, isUsed, password, boundTo, isPassing, guests, openedBy, mark)
};

/// Begins an identity that a password has brought. It brings no new player once it is over.
inline const std::string keyMark = "key:";

/// What is kept of an identity. By itself, whoever reads the world's files could log in as its players, also on every
/// other server where the same devices play.
std::string DigestOf(const std::string& identity);
/// By which devices know his city.
int64_t MarkOf(Player& player);
} // namespace Server
