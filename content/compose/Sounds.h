#pragma once

#include "Wave.h"

#include <string>

/// Takes a finished sound by name, its loudest sample at `peak`.
using Shelf = std::function<void(const std::string& name, const Wave& sound, float peak)>;

void PlayEffects(const Shelf& keep);

struct Song
{
    std::string name;
    Stereo sound;
};
/// Plays what songs.txt writes down. Each ends where it begins.
std::vector<Song> PlaySongs(const std::filesystem::path& songs);
