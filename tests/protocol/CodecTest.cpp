/*
 * Checks the message codec against bytes written out as hex, with JSON as the readable form of a
 * message. FromJson builds a message of the named type, Encode and Decode turn it into bytes and
 * back, and ToJson gives what is compared. Further tests read fields in unusual forms and orders,
 * refuse damaged bytes, and make sure that a dump keeps certain values out of the log line.
 */
#include "protocol/Codec.h"

#include "protocol/Dump.h"
#include "protocol/Json.h"

#include <fmt/ranges.h>
#include <gtest/gtest.h>
#include <nlohmann/json.hpp>
#include <sstream>

using nlohmann::json;

namespace
{
// Reads numbers in base 16 parted by blanks; an empty text gives no bytes, which is what a message
// without set fields encodes to.
std::vector<uint8_t> Bytes(const std::string& hex)
{
    std::istringstream words(hex);
    std::vector<uint8_t> bytes;
    for (std::string word; words >> word;) bytes.push_back(static_cast<uint8_t>(std::stoi(word, nullptr, 16)));
    return bytes;
}

std::string Hex(const std::vector<uint8_t>& bytes) { return fmt::format("{:02X}", fmt::join(bytes, " ")); }

// The fields are JSON, the bytes hex. WritesAndReads needs the two to match both ways,
// ReadsWhatOthersMayWrite only from bytes to fields.
struct Sample
{
    const char* type;
    const char* fields;
    const char* bytes;
};
} // namespace

TEST(CodecTest, WritesAndReads)
{
    // A field starts with its number times 8 plus its wire type: D0 05 is 0x50 + 5 * 128 = 720,
    // field 90 as a varint. 300 is AC 02, or 0x2C + 2 * 128. A negative number is widened to 64
    // bits and takes ten bytes. An empty record is still written, as 12 00, so that the reader can
    // tell it from a missing one.
    const Sample samples[] = {
        {"C2R_Heartbeat", R"({})", ""},
        {"C2R_Heartbeat", R"({"rpcId": 5})", "D0 05 05"},
        {"Vet2", R"({"x": 1, "y": 300})", "08 01 10 AC 02"},
        {"Vet2", R"({"x": -1})", "08 FF FF FF FF FF FF FF FF FF 01"},
        {"G2C_OtherUser", R"({"position": {}})", "12 00"},
        {"EquitAttsData", R"({"baseatts": [{"type": 1, "num": 2}, {}]})", "4A 04 08 01 10 02 4A 00"},
        {"C2M_UseSkill", R"({"magicId": 5, "targetX": 10, "targetY": 20, "entityId": 7, "rpcId": 3})",
         "08 05 10 0A 18 14 28 07 D0 05 03"},
        {"F2C_GatherCount", R"({"proids": [1, 2, 300]})", "22 04 01 02 AC 02"},
        {"WorldHeros", R"({"x": 1.5, "name": "\u738b"})", "0D 00 00 C0 3F 32 03 E7 8E 8B"},
    };
    for (const Sample& sample : samples)
    {
        const MessageType& type = *FindMessageType(sample.type);
        const SharedMessage message = FromJson(type, json::parse(sample.fields));
        std::vector<uint8_t> bytes;
        Encode(message, bytes);
        EXPECT_EQ(Hex(bytes), sample.bytes) << sample.type;

        const SharedMessage read(type);
        Decode(bytes, type, read.Data());
        EXPECT_EQ(ToJson(read), json::parse(sample.fields));
    }
}

TEST(CodecTest, ReadsWhatOthersMayWrite)
{
    // In the first sample 20 brings one number and 22 a packed run of two, and all four end in one
    // list in the order read. The union that comes twice ends with only what its second copy
    // holds, whereas baseatts adds up even with the id in between.
    const Sample samples[] = {
        {"F2C_GatherCount", R"({"proids": [1, 2, 3, 4]})", "20 01 22 02 02 03 20 04"}, // packed and not, mixed
        {"F2C_GatherCount", R"({})", "22 00"},
        {"Vet2", R"({"x": 7})", "10 01 08 01 08 07 10 00"}, // in any order, the last value counts
        {"Vet2", R"({"y": 1})", "0A 02 08 01 10 01"},       // another kind of field under a known number
        {"Vet2", R"({"y": 1})", "18 96 01 21 01 02 03 04 05 06 07 08 2A 01 00 35 01 02 03 04 10 01"}, // unknown ones
        {"F2C_SearchUnion", R"({"union": {"unionMasterName": "b"}})", "0A 05 0A 03 61 61 61 0A 03 12 01 62"},
        {"EquitAttsData", R"({"baseatts": [{"type": 1}, {"num": 2}], "id": 5})", "4A 02 08 01 08 05 4A 02 10 02"},
    };
    for (const Sample& sample : samples)
    {
        // What the object held before must not show.
        SharedMessage message = FromJson(*FindMessageType(sample.type), json::parse(sample.fields));
        // In the second round the object is already full, so a list that was not emptied first
        // would come out twice as long.
        for (int reading = 0; reading < 2; ++reading)
        {
            Decode(Bytes(sample.bytes), message.Type(), message.Data());
            EXPECT_EQ(ToJson(message), json::parse(sample.fields)) << sample.type << " " << sample.bytes;
        }
    }
}

TEST(CodecTest, RefusesDamagedBytes)
{
    // The fifth gives a length of 2^64 - 1; added to a position without a check, it would wrap
    // around and seem to fit.
    const char* const damaged[] = {
        "08",                                  // cut before the value
        "08 80",                               // within it
        "08 FF FF FF FF FF FF FF FF FF FF 01", // a number too long
        "12 05 08 01",                         // a record longer than what is there
        "12 FF FF FF FF FF FF FF FF FF 01",
        "12 03 08 01 10", // cut within the record
        "00 01",          // no such field number
        "0B",             // no such wire type
    };
    for (const char* const bytes : damaged)
    {
        // Filled beforehand, so that the empty object expected below shows that a refused read
        // clears the message and leaves neither old nor half-read values.
        const SharedMessage message =
            FromJson(*FindMessageType("G2C_OtherUser"), {{"uid", 7}, {"position", {{"x", 1}}}});
        EXPECT_THROW(Decode(Bytes(bytes), message.Type(), message.Data()), MalformedMessage) << bytes;
        EXPECT_EQ(ToJson(message), json::object()) << bytes;
    }
}

TEST(DumpTest, LeavesOutWhatNobodyMayRead)
{
    for (const auto& [type, fields] : {
             std::pair("C2R_Login", R"({"password": "hidden", "device": "hidden", "localDevice": "hidden"})"),
             std::pair("C2F_GetGiftPackAward", R"({"key": "hidden"})"),
         })
    {
        const std::string line = DumpAsString(FromJson(*FindMessageType(type), json::parse(fields)));
        // The type's name must still be there, or a dump that wrote nothing would pass.
        EXPECT_NE(line.find(type), line.npos) << line;
        EXPECT_EQ(line.find("hidden"), line.npos) << line;
    }
}
