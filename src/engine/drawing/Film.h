#pragma once

#include "engine/drawing/Texture.h"
#include "engine/scene/AudioSource.h"

#include <string>
#include <string_view>
#include <vector>

/// Pictures that follow one another, and perhaps a sound: an AVI file with JPEG pictures and 16-bit samples, as this
/// makes one:
///
///     ffmpeg -i film.mp4 -c:v mjpeg -c:a pcm_s16le film.avi
///
/// As films/NAME.avi among the resources, the window ViewScreenPlane shows it.
class Film
{
public:
    /// Throws when the file is damaged or none of this kind.
    explicit Film(std::string file);
    Film(const Film&) = delete;

    size_t Count() const { return pictures.size(); }
    /// Read anew each time; throws when it is damaged.
    Texture Picture(size_t index) const { return pictureFormat.read(pictures.at(index)); }
    float Length() const { return static_cast<float>(pictures.size()) * pictureSeconds; } ///< in seconds

    float pictureSeconds = 0; // how long each shows
    AudioClipPtr sound;       // none: it is silent

private:
    void Read(std::string_view chunks);
    void Take(std::string_view kind, std::string_view content);

    const std::string file;
    std::vector<std::string_view> pictures; // within the file
    AudioClip clip;
    std::vector<int16_t> samples;
};
using FilmPtr = std::shared_ptr<const Film>;
