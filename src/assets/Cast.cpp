/*
 * Turns an appearance into drawable frames: the rule gives a figure's name, its text file lists
 * the frames, and the sheets are loaded along the way. A figure is parsed once and then kept. One
 * without frames throws instead of being kept, and the choice of a clip relies on that when it
 * falls back to the first one.
 */
#include "assets/Cast.h"

#include <sstream>

const std::vector<Cast::Frame>& Cast::Figure::Frames(std::string_view clip, int direction) const
{
    // A figure with only idle and work answers "cast" with work, by way of attack. A clip without
    // an entry, such as "walk", goes to idle, or else to the first clip by alphabet.
    static const std::map<std::string_view, std::string_view> nearest = {{"cast", "attack"}, {"attack", "work"}};
    while (!clips.contains(clip) && nearest.contains(clip)) clip = nearest.at(clip);
    if (!clips.contains(clip)) clip = clips.contains("idle") ? "idle" : std::string_view(clips.begin()->first);
    const auto& directions = clips.find(clip)->second;
    return directions.contains(direction) ? directions.at(direction) : directions.begin()->second;
}

// The member for reading is declared before the rule and so is set first, which lets the rule's
// files be read through it.
Cast::Cast(Reader reader)
    : read(std::move(reader)), rule(read("cast/cast.rules").value_or(""), read("cast/cast.list").value_or(""))
{
}

TexturePtr Cast::SheetOf(const std::string& name, const std::string& clip, TexturePtr shared) const
{
    const auto textureOf = [&](const std::string& file) -> TexturePtr
    {
        auto bytes = read("cast/" + file + ".png");
        return bytes ? std::make_shared<Texture>(Texture::OfFile(std::move(*bytes), file)) : nullptr;
    };
    if (auto own = textureOf(name + "-" + clip)) return own;
    if (!shared) shared = textureOf(name);
    return shared ? shared : throw std::runtime_error("the cast lacks pictures of " + name);
}

const Cast::Figure& Cast::Find(std::string_view appearance)
{
    const std::string name = rule.Find(appearance).name;
    if (const auto known = figures.find(name); known != figures.end()) return known->second;

    Figure figure;
    std::istringstream lines(read("cast/" + name + ".txt").value_or(""));
    std::string clip;
    int direction = 0;
    // One frame lives through the whole loop, so the sheet set at the first line of a clip carries
    // over to the lines after it. Reading stops at the end or at the first field that doesn't
    // parse.
    for (Frame frame; lines >> clip >> direction >> frame.part.x >> frame.part.y >> frame.part.width >>
                      frame.part.height >> frame.corner.x >> frame.corner.y;)
    {
        if (!figure.clips.contains(clip)) frame.sheet = SheetOf(name, clip, frame.sheet);
        figure.clips[clip][direction].push_back(frame);
    }
    if (figure.clips.empty()) throw std::runtime_error("the cast has nobody for " + std::string(appearance));
    // References into a std::map stay valid when others are added, so callers may hold on to the
    // figure.
    return figures[name] = std::move(figure);
}
