/*
 * Takes an AVI file apart into pictures and a sound. The constructor checks the file's head, then
 * Read walks through the chunks and Take sorts each by its kind. Pictures stay views into the file
 * and are decoded only when Picture asks for one, while samples are gathered in one array and
 * handed to the shared clip after the walk.
 */
#include "engine/drawing/Film.h"

#include <cstring>
#include <stdexcept>

namespace
{
/// A little-endian number at a place of a chunk.
template <class T>
T NumberAt(std::string_view chunk, size_t at)
{
    if (at + sizeof(T) > chunk.size()) throw std::runtime_error("the film is cut short");
    T number;
    // Copied, as the place need not be aligned for the number. The bytes keep their order, so the
    // machine must be little-endian too.
    std::memcpy(&number, chunk.data() + at, sizeof number);
    return number;
}
} // namespace

Film::Film(std::string bytes) : file(std::move(bytes))
{
    // A view of the member, not of the argument: the pictures point into it for as long as the
    // film lives.
    const std::string_view all = file;
    if (!all.starts_with("RIFF") || all.substr(0, 12).substr(8) != "AVI ") throw std::runtime_error("it is no film");
    Read(all.substr(12));
    if (pictures.empty() || pictureSeconds <= 0) throw std::runtime_error("the film has no pictures");
    if (samples.empty()) return;
    clip.samples = std::make_shared<const std::vector<int16_t>>(std::move(samples));
    sound = std::make_shared<const AudioClip>(std::move(clip));
}

void Film::Read(std::string_view chunks)
{
    constexpr size_t head = 8, headOfList = 12;
    while (chunks.size() >= head)
    {
        const auto size = NumberAt<uint32_t>(chunks, 4);
        // The loop's condition keeps the subtraction from going below zero.
        if (size > chunks.size() - head) throw std::runtime_error("the film is cut short");
        const std::string_view kind = chunks.substr(0, 4);
        if (kind == "LIST" && size >= 4) // its chunks follow like any others, however deep they lie
        {
            // Steps over the list's head alone: kind, size and type, 4 bytes each. The size of at
            // least 4 ensures that all 12 are there.
            chunks.remove_prefix(headOfList);
            continue;
        }
        Take(kind, chunks.substr(head, size));
        // Chunks are filled up to an even length: one with 5 bytes takes 8 + 5 + 1 = 14. The last
        // may lack its filling, hence the minimum.
        chunks.remove_prefix(std::min(chunks.size(), head + size + size % 2));
    }
}

void Film::Take(std::string_view kind, std::string_view content)
{
    constexpr uint16_t plainSamples = 1;
    // Given in microseconds: 40000 makes 0.04 seconds.
    if (kind == "avih")
        pictureSeconds = static_cast<float>(NumberAt<uint32_t>(content, 0)) / 1e6f;
    else if (kind == "strf" && content.size() < 40) // of a sound; that of pictures is longer
    {
        if (NumberAt<uint16_t>(content, 0) != plainSamples || NumberAt<uint16_t>(content, 14) != 16)
            throw std::runtime_error("the film's sound has no plain samples");
        clip.channels = NumberAt<uint16_t>(content, 2);
        clip.rate = NumberAt<int32_t>(content, 4);
        if (clip.channels < 1 || clip.channels > 2 || clip.rate < 1)
            throw std::runtime_error("the film's sound is odd");
    }
    else if (kind.ends_with("dc") || kind.ends_with("db"))
    {
        // Repeating it keeps the pictures in time; before the first there is nothing to repeat.
        if (!content.empty() || !pictures.empty()) // an empty one stands for the last
            pictures.push_back(content.empty() ? pictures.back() : content);
    }
    else if (kind.ends_with("wb"))
    {
        const size_t before = samples.size();
        samples.resize(before + content.size() / sizeof(int16_t));
        std::memcpy(samples.data() + before, content.data(), content.size() / sizeof(int16_t) * sizeof(int16_t));
    }
}
