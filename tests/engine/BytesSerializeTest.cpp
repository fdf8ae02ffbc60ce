/*
 * Pins down the packed byte format and how reading treats old, short or malformed data. Members
 * follow each other without names or tags, so their order is the format, and data may end only
 * between two members. Most tests compare packed bytes, which also covers members that have no
 * comparison of their own.
 */
#include "engine/packs/BytesSerialize.h"

#include "tests/engine/PackedSample.h"

#include <gtest/gtest.h>

namespace
{
// Moves three characters at a time: two hex digits and the space after them.
std::string Bytes(std::string_view hex)
{
    std::string bytes;
    for (size_t i = 0; i < hex.size(); i += 3)
        bytes += static_cast<char>(std::stoi(std::string(hex.substr(i, 2)), nullptr, 16));
    return bytes;
}

struct Small
{
    int32_t number = 5;
    std::string text = "ab";
    std::vector<int32_t> list{1, 2};
    bool flag = true;
    MEMBERS(number, text, list, flag)
    bool operator==(const Small&) const = default;
};
// In order: 5 in four bytes, lowest first; length 2 and "ab"; count 2 with 1 and 2; one byte for
// the flag. That makes 4 + 6 + 12 + 1 = 23.
const std::string smallPack = Bytes("05 00 00 00 02 00 00 00 61 62 02 00 00 00 01 00 00 00 02 00 00 00 01");
} // namespace

TEST(BytesSerializeTest, WritesMembersByPosition)
{
    EXPECT_EQ(BytesSerialize::Serialize(Small()), smallPack);
    EXPECT_EQ(BytesSerialize::Serialize(Small(), 23), smallPack);
    EXPECT_THROW(BytesSerialize::Serialize(Small(), 22), std::length_error);
    // The leading 6 counts keys and values separately, three of each, and the pairs keep the order
    // in which they were added.
    EXPECT_EQ(BytesSerialize::Serialize(OrderedMap<uint8_t, bool>{{9, true}, {8, false}, {7, true}}),
              Bytes("06 00 00 00 09 01 08 00 07 01"));
}

TEST(BytesSerializeTest, ReadsBackEveryKindOfMember)
{
    const std::string pack = BytesSerialize::Serialize(FullSample());
    const auto read = BytesSerialize::Deserialize<Sample>(pack);
    EXPECT_EQ(BytesSerialize::Serialize(read), pack);

    EXPECT_EQ(read.id, -2);
    EXPECT_EQ(read.seasons, FullSample().seasons);
    EXPECT_EQ(read.parts, FullSample().parts);
    EXPECT_EQ(read.names, FullSample().names);
    EXPECT_EQ(read.shared->x, 7) << "none is packed as a new object";
    EXPECT_EQ(read.unpacked, 0);
    EXPECT_TRUE(read.unpackedToo.empty());
    EXPECT_TRUE(pack.ends_with(Bytes("06 00 00 00 FE FF FF FF FF FF FF FF"))) << "the base's members come last";
}

TEST(BytesSerializeTest, ReplacesWhatTheObjectHeld)
{
    Sample object = FullSample();
    object.children.resize(5);
    object.unpacked = 3;
    const auto kept = object.shared = std::make_shared<Part>(Part{99});
    BytesSerialize::Deserialize(BytesSerialize::Serialize(Sample()), object);
    EXPECT_EQ(BytesSerialize::Serialize(object), BytesSerialize::Serialize(Sample()));
    EXPECT_EQ(object.unpacked, 0);
    // Reading puts another object in the pointer's place, so others who share the old one don't
    // see it change.
    EXPECT_EQ(kept->x, 99);
}

TEST(BytesSerializeTest, DataThatEndEarly)
{
    Small older{.number = 1, .text = "", .list = {}, .flag = false};
    // Ten bytes hold exactly the number and the text, a clean end between members.
    BytesSerialize::Deserialize(smallPack.substr(0, 10), older);
    EXPECT_EQ(older, (Small{.number = 5, .text = "ab", .list = {}, .flag = false}))
        << "later members keep their values";

    EXPECT_EQ(BytesSerialize::Deserialize<Small>(""), (Small{.number = 0, .text = "", .list = {}, .flag = false}));
    // These lengths cut into the number, the text's length, the text, the list's count and its
    // last element.
    for (const size_t length : {3, 6, 9, 12, 21})
        EXPECT_THROW(BytesSerialize::Deserialize<Small>(smallPack.substr(0, length)), std::out_of_range) << length;
}

TEST(BytesSerializeTest, RefusesHostileData)
{
    using Lists = std::vector<std::string>;
    using Map = OrderedMap<uint8_t, uint8_t>;
    EXPECT_THROW(BytesSerialize::Deserialize<std::string>(Bytes("FF FF FF FF 61")), std::out_of_range);
    // Two strings are announced, but after the first, empty one only three bytes remain for the
    // second's length.
    EXPECT_THROW(BytesSerialize::Deserialize<Lists>(Bytes("02 00 00 00 00 00 00 00 00 00 00")), std::out_of_range);
    EXPECT_THROW(BytesSerialize::Deserialize<Map>(Bytes("FF FF FF 7F 01 01")), std::out_of_range);
    // The key 1 comes twice.
    EXPECT_THROW(BytesSerialize::Deserialize<Map>(Bytes("04 00 00 00 01 01 01 02")), std::invalid_argument);
    EXPECT_FALSE(BytesSerialize::Deserialize<bool>(Bytes("02")));
}
