// Players' saves are read by the order of members alone. Whoever moves, drops or retypes one destroys them all.

#include "common/device/FilesAndDevice.h"
#include "engine/files/Files.h"
#include "engine/packs/ZSaveHandle.h"
#include "records/saves/Player.h"
#include "records/saves/SavedFiles.h"
#include "tests/Paths.h"

#include <cstring>
#include <fmt/format.h>
#include <gtest/gtest.h>
#include <map>
#include <sstream>

namespace
{
using Kind = TypeInfo::Kind;

/// Gives every value something that follows from its path alone, and every list and map two items: a member that is
/// added to an item moves the next one. A truth value can't tell its name at once, so each round gives it another bit.
void Fill(void* value, const TypeInfo& type, const std::string& path, int round)
{
    uint32_t mark = 2166136261;
    for (const unsigned char letter : path) mark = (mark ^ letter) * 16777619;
    const int64_t number = mark >> 10;
    if (type.kind == Kind::Bool)
        *static_cast<bool*>(value) = (number >> round) & 1;
    else if (type.kind == Kind::Float)
        *static_cast<float*>(value) = static_cast<float>(number);
    else if (type.IsPlain())
        std::memcpy(value, &number, type.size);
    else if (type.kind == Kind::Text)
        *static_cast<std::string*>(value) = path;
    else if (type.kind == Kind::Map)
        type.fillMap(
            value, 2, [&, name = path](void* key) mutable { Fill(key, *type.key, name += "#", round); },
            [&](void* entry) { Fill(entry, *type.element, path, round); });
    else if (type.kind == Kind::List)
        for (char *first = type.renew(value, 2), *item = first; item <= first + type.element->size;
             item += type.element->size)
            Fill(item, *type.element, path, round);
    else if (type.kind != Kind::Object)
        Fill(type.renew(value, 1), *type.element, path, round);
    else if (type.members)
        for (const TypeInfo::Member& member : type.members())
            Fill(static_cast<char*>(value) + member.offset, *member.type, path + "." + std::string(member.name), round);
}

/// "NAME LENGTH DIGEST" of the first `length` bytes: members behind them may be added, old files just end earlier.
std::string Pin(const SavedFile& file, size_t length)
{
    const auto record = file.create();
    std::string all;
    for (int round = 0; round < 16; ++round)
    {
        Fill(file.object(*record), *file.type, "", round);
        const std::string pack = BytesSerialize::Pack(file.object(*record), *file.type, BytesSerialize::kNoLimit);
        length = std::min(length, pack.size());
        all += pack.substr(0, length);
    }
    return fmt::format("{} {} {}", file.name, length, ZCommonFunction::GetMD5(all).substr(0, 12));
}
} // namespace

TEST(PinnedBytesTest, ABagIsTheseBytes)
{
    DataBag bag;
    bag.uid = 7;
    bag.Bags = {{10001, 5}};
    ZSaveHandle file;
    file.PushObject(bag);
    const std::string bytes = file.Bytes();
    EXPECT_EQ(fmt::format("{:02x}", fmt::join(std::vector<uint8_t>(bytes.begin(), bytes.end()), "")),
              "0100070000004461746142616714000000"
              "0700000000000000"
              "01000000"
              "1127000005000000");
}

TEST(PinnedBytesTest, RecordsArePackedAsPlayersHaveThem)
{
    std::map<std::string, const SavedFile*> files;
    for (const SavedFile& file : SavedFiles()) files[std::string(file.name)] = &file;

    std::istringstream pinned(Files::Read(SOURCE_DIR "/tests/records/pinned.txt").value());
    for (std::string line; std::getline(pinned, line);)
    {
        std::string name;
        size_t length = 0;
        std::istringstream(line) >> name >> length;
        const auto file = files.extract(name);
        ASSERT_TRUE(file) << name << " is no longer read";
        EXPECT_TRUE(Pin(*file.mapped(), length) == line)
            << name << ": players' files would be read wrong. pinned.txt is right. New members go to the end of the "
            << "record's own MEMBERS, never into a class that one of its lists holds.";
    }
    for (const auto& [name, file] : files) ADD_FAILURE() << "not yet in pinned.txt: " << Pin(*file, SIZE_MAX);
}
