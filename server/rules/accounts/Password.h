#pragma once

#include "server/frame/Player.h"

/// What the server keeps instead of a password. It takes so long to make or to try one, and nobody is answered
/// meanwhile, that all together get a quarter of the time: see Postponed.
namespace Password
{
std::string Seal(const Server::Player& lord, std::string_view password);
/// A lord tries one in three seconds, or he would guess it.
bool Fits(const Server::Player& lord, std::string_view password, std::string_view sealed);
/// Who asks this counts how often.
bool FitsForStranger(Server::Realm& realm, std::string_view password, std::string_view sealed);
/// 32 letters that nobody can guess.
std::string Random();
/// What is kept of a secret that nobody can guess: whoever reads the file learns nothing by it.
std::string Digest(std::string_view secret);
} // namespace Password
