#pragma once

#include "Image.h"

#include <map>
#include <mutex>
#include <string>

/// Where a picture may be stretched: the width of its four edges, in pixels. All 0: it is scaled as a whole.
struct Border
{
    int left = 0, top = 0, right = 0, bottom = 0;
};

/// The pictures made so far, by name ("ui/close"). Names are what the picture rule refers to.
class Gallery
{
public:
    explicit Gallery(std::filesystem::path folder) : folder(std::move(folder)) {}

    /// `density` is the number of pixels for one unit of a layout or, in a scene, for 1/100 of a world unit. More than
    /// 1.5 would be lost on a screen of 1080 lines and flicker on one of 720, so finer pictures are made smaller.
    /// May be called from several threads.
    void Add(const std::string& name, Image image, float density = 1, Border border = {});
    const Image& operator[](const std::string& name) const { return made.at(name).image; }

    /// Writes "name density left top right bottom" for each picture.
    void WriteList() const;

private:
    struct Picture
    {
        Image image;
        float density;
        Border border;
    };
    std::filesystem::path folder;
    std::mutex adding;
    std::map<std::string, Picture> made;
};
