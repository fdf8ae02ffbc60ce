#include "assets/Cast.h"

#include <sstream>

const std::vector<Cast::Frame>& Cast::Sheet::Frames(std::string_view clip, int direction) const
{
    static const std::map<std::string_view, std::string_view> nearest = {{"cast", "attack"}, {"attack", "work"}};
    while (!clips.contains(clip) && nearest.contains(clip)) clip = nearest.at(clip);
    if (!clips.contains(clip)) clip = clips.contains("idle") ? "idle" : std::string_view(clips.begin()->first);
    const auto& directions = clips.find(clip)->second;
    return directions.contains(direction) ? directions.at(direction) : directions.begin()->second;
}

Cast::Cast(Reader reader)
    : read(std::move(reader)), rule(read("cast/cast.rules").value_or(""), read("cast/cast.list").value_or(""))
{
}

const Cast::Sheet& Cast::Find(std::string_view appearance)
{
    const std::string name = rule.Find(appearance).name;
    if (const auto known = sheets.find(name); known != sheets.end()) return known->second;

    Sheet sheet;
    std::istringstream lines(read("cast/" + name + ".txt").value_or(""));
    std::string clip;
    int direction = 0;
    for (Frame frame; lines >> clip >> direction >> frame.part.x >> frame.part.y >> frame.part.width >>
                      frame.part.height >> frame.corner.x >> frame.corner.y;)
        sheet.clips[clip][direction].push_back(frame);
    if (sheet.clips.empty()) throw std::runtime_error("the cast has nobody for " + std::string(appearance));
    sheet.texture = std::make_shared<Texture>(Texture::OfFile(read("cast/" + name + ".png").value(), name));
    return sheets[name] = std::move(sheet);
}
