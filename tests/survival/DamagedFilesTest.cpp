/*
 * Feeds damaged bytes to the readers of saved and downloaded data and accepts two outcomes: a
 * normal return or a std::exception. Readers() pairs one valid sample of each format with the
 * function that reads it. The test first checks that the whole samples read without throwing, then
 * keeps damaging a copy of a random one and reading it until the time is up.
 */
#include "app/FileFormats.h"
#include "assets/frames/AtlasCipher.h"
#include "assets/remote/SpriteData.h"
#include "city/grid/MapFiles.h"
#include "engine/packs/ZSaveHandle.h"
#include "records/saves/Map.h"

#include <chrono>
#include <gtest/gtest.h>
#include <random>

namespace
{
struct Reader
{
    const char* name;
    std::string whole;
    void (*read)(const std::string& bytes); // may throw
};

// Writes what was understood and reads that again, so a strange value that the reader lets through
// also has to pass the writer and a second read.
template <class Layer>
void ReadLayer(const std::string& bytes)
{
    Layer layer;
    MapFiles::Read(bytes, layer);
    Layer again;
    MapFiles::Read(MapFiles::Write(layer), again);
}

void ReadAtlas(const std::string& bytes) { ParseAnimationJson(AtlasCipher::DecryptData(bytes)); }

std::vector<Reader> Readers()
{
    const auto point = std::make_shared<GridPoint>(GridPoint{1, 6001, {1, -2}, 0, {}});
    QuadTreeData block;
    block.mTreeDict[{20, 40}] = {point, point};
    ZSaveHandle land;
    land.PushObject(block);
    const std::string document =
        R"({"time":"1","datas":[{"name":"0.png","offsetx":-3.5,"width":20,"height":7,"x":1}]})";
    return {
        {"builds", MapFiles::Write(BuildDataFile{{{1, point}}}), ReadLayer<BuildDataFile>},
        {"environment", MapFiles::Write(EnvironmentalData{.mEnvironmentalDict = {{{300, 2}, {1, -5, 3}}}}),
         ReadLayer<EnvironmentalData>},
        {"ways", MapFiles::Write(WayData{{{{300, 2}, {{300, 2}, 9, 2001, true}}}}), ReadLayer<WayData>},
        {"crops", MapFiles::Write(CropData{{{4, {{9, 15001, 8, 2, 4}}}}}), ReadLayer<CropData>},
        {"landscape", land.Bytes(),
         [](const std::string& bytes)
         {
             QuadTreeData read;
             ZSaveHandle(bytes).FromObject(read);
         }},
        {"atlas", document, [](const std::string& bytes) { ParseAnimationJson(bytes); }},
        {"cipher", AtlasCipher::EncryptData(document), ReadAtlas},
        {"picture", pictureFormat.write(Texture(5, 7, 0xFF336699)),
         [](const std::string& bytes) { ReadTexture(bytes); }},
    };
}
} // namespace

/// What lies on the disk or comes from the download server, damaged in every way, for a tenth of FUZZ_SECONDS or a
/// moment. The sanitizers watch.
TEST(DamagedFilesTest, AreReadOrRefused)
{
    UseFileFormats();
    const std::vector<Reader> readers = Readers();
    for (const Reader& reader : readers) EXPECT_NO_THROW(reader.read(reader.whole)) << reader.name;

    // The fixed seed gives the same sequence of damages on each run; only how far it gets depends
    // on the clock.
    std::mt19937 random(1);
    const char* const seconds = std::getenv("FUZZ_SECONDS");
    // FUZZ_SECONDS=60 gives 100 * 60 = 6000 ms; without the variable it is 500 ms.
    const auto end = std::chrono::steady_clock::now() + std::chrono::milliseconds(seconds ? 100 * atoi(seconds) : 500);
    while (std::chrono::steady_clock::now() < end)
    {
        const Reader& reader = readers[random() % readers.size()];
        std::string bytes = reader.whole;
        // Up to five damages, and with none the sample is read whole. An empty string ends the
        // loop, since the remainder by its size would divide by zero.
        for (size_t left = random() % 6; left > 0 && !bytes.empty(); --left)
        {
            const size_t at = random() % bytes.size();
            // One in eight cuts the tail off, 7 in 64 repeat up to 19 of the sample's own bytes,
            // and the rest overwrite one byte, a quarter of them with 0 or 255.
            if (random() % 8 == 0)
                bytes.resize(at);
            else if (random() % 8 == 0)
                bytes.insert(at, bytes.substr(random() % bytes.size(), random() % 20));
            else
                bytes[at] = static_cast<char>(random() % 4 == 0 ? random() % 2 * 255 : random());
        }
        try
        {
            reader.read(bytes);
        }
        catch (const std::exception&)
        {
        }
    }
}
