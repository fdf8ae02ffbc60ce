#pragma once

#include "server/frame/Player.h"

/// What the server keeps instead of a password. It takes so long to make or to try one, and nobody is answered
/// meanwhile, that all together get a quarter of the time: see Postponed.
namespace Password
{
std::string Seal(Server::Realm& realm, std::string_view password);
/// Whoever asks this of a lord's counts how often.
bool Fits(Server::Realm& realm, std::string_view password, std::string_view sealed);
/// 32 letters that nobody can guess.
std::string Random();
/// What is kept of a secret that nobody can guess: whoever reads the file learns nothing by it.
std::string Digest(std::string_view secret);
} // namespace Password
