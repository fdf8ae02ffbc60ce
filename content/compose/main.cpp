/*
 * Saves effects and then songs as WAV files, and finally lists their names, sorted and without
 * extension, in sounds.list.
 */
#include "Sounds.h"

#include <fstream>
#include <iostream>
#include <set>

/// Makes the sample city's sounds and music: compose SOURCES FOLDER
int main(int count, char** arguments)
try
{
    if (count != 3) throw std::runtime_error("usage: compose SOURCES FOLDER");
    const std::filesystem::path folder = arguments[2];
    std::set<std::string> names;
    PlayEffects(
        [&](const std::string& name, const Wave& sound, float peak)
        {
            Save(folder / (name + ".wav"), sound, peak);
            names.insert(name);
        });
    for (const Song& song : PlaySongs(std::filesystem::path(arguments[1]) / "songs.txt"))
    {
        // Effects bring their own peak; songs all share this one.
        Save(folder / "music" / (song.name + ".wav"), song.sound, 0.7f);
        names.insert("music/" + song.name);
    }
    // Opened last, so a failure while composing or saving leaves an earlier list as it was.
    std::ofstream list(folder / "sounds.list");
    for (const std::string& name : names) list << name << '\n';
}
catch (const std::exception& failure)
{
    std::cerr << "compose: " << failure.what() << '\n';
    return 1;
}
