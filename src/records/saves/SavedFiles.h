#pragma once

#include "engine/scene/TypeInfo.h"
#include "records/saves/Save_File.h"

#include <span>
#include <typeinfo>

// A new record derives from Save_File and has members only. It stands in records/saves/, has its place in
// SavedFiles.cpp, and the line that PinnedBytesTest prints in pinned.txt. New members go at the end of the record's own
// MEMBERS; an older game that meets them says so and ends. A class in one of its lists gets none: all behind it would
// be read wrong. What the record does belongs to its feature, which hands it out by a Record (save/Record.h).

/// A class that is saved in a file of its own.
struct SavedFile
{
    std::string_view name;   // of the class, of its section and, but for Save_Object's underscore, of its file
    std::string_view folder; // empty: the player's
    const std::type_info* cls;
    const TypeInfo* type;
    void* (*object)(Save_File& record); // what `type` describes
    std::unique_ptr<Save_File> (*create)();
};

std::span<const SavedFile> SavedFiles();
/// Throws when the record's class is not listed.
const SavedFile& SavedFileOf(const Save_File& record);

/// From now on the player hears at his login when that record of his is gone.
void NoteWritten(const std::filesystem::path& record);
/// Reads all records of a player once, so that he hears at his login what is wrong: the run becomes read-only when a
/// newer version of the game has written one of them; else each damaged one is set aside, and so is one that is gone.
void LookThrough(const std::string& player);
/// Throws unless the folder holds records of a player, and each of them and of his maps can be read. Any thread may
/// ask.
void CheckPlayerFolder(const std::filesystem::path& folder);
/// Its part for the folder of the maps, whose files the city knows.
inline void (*checkMapFolder)(const std::filesystem::path& folder) = nullptr;
