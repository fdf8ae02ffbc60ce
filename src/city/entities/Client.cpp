/*
 * Cuts sprites from the cast and arranges them as one sheet for each kind, together with the text
 * that describes it. Clip cuts and keeps a single clip; FigureOf strings a kind's clips together
 * and writes a matching line for every frame. Sheet and AnimationData hand out the two halves of
 * that result, so a frame number read from the text fits the sheet.
 */
#include "city/entities/Client.h"

#include "engine/Failures.h"
#include "framework/Resources.h"

const Client::Frames& Client::Clip(const std::string& appearance, const std::string& clip, AnimatoinDirEnum facing)
{
    constexpr float density = 2; // the cast is as tall as a house
    // The entry exists before the cutting starts, so a clip that fails is reported once and not
    // tried again.
    const auto [entry, isNew] = clips.try_emplace({appearance, clip, facing});
    if (!isNew) return entry->second;
    try
    {
        if (!cast) cast.emplace(Resources::Read);
        const Cast::Figure& figure = cast->Find(appearance);
        // The cast counts its facings the other way round and from 0: facing 1 becomes 0, 2
        // becomes 7 and 8 becomes 1.
        for (const auto& [sheet, part, corner] : figure.Frames(clip, (9 - static_cast<int32_t>(facing)) % 8))
        {
            const auto sprite = std::make_shared<Sprite>(appearance, sheet);
            sprite->part = part;
            sprite->density = density;
            // Turns the corner's offset into fractions of the part: a corner of (-16, -40) on a
            // part of 32 by 48 gives 0.5 and 8/48.
            sprite->pivot = {-corner.x / part.width, (corner.y + part.height) / part.height};
            entry->second.push_back(sprite);
        }
    }
    catch (const std::exception& failure)
    {
        Failures::Report(fmt::format("figure {}: {}", appearance, failure.what()));
    }
    return entry->second;
}

const Client::Figure& Client::FigureOf(AnimatoinEnum kind)
{
    const auto [entry, isNew] = PeopleDict.try_emplace(kind);
    Figure& figure = entry->second;
    if (!isNew) return figure;
    const std::string name(NameOf(kind));
    // Without an idle clip the kind counts as absent from the cast: its frames stay empty and
    // AnimationData returns none.
    if (Clip(name, "idle", AnimatoinDirEnum::Up).empty()) return figure;

    const bool isAnimal = name.starts_with("ANIMAL"), isSoldier = !isAnimal && !name.starts_with("WORKER");
    const std::pair<const char*, const char*> actions[] = {
        {"idle", "idle"},     {"walk", "walk"},   {"die", "die"},    {"skill1", "attack"},
        {"skill2", "attack"}, {"skill3", "cast"}, {"work1", "work"}, {"work2", isAnimal ? "idle" : "walk"},
        {"work3", "cast"}};
    // Soldiers stand before their camp and over the ring that marks them.
    figure.text =
        fmt::format("layer:{}\nidle:0.5\nwork1:0.3\nwork2:{}\nend\n", isSoldier ? -0.65 : 0.05, isAnimal ? 0.5 : 0.2);
    for (const auto& [action, clip] : actions)
        for (int32_t facing = 1; facing <= 8; ++facing)
            for (const SpritePtr& frame : Clip(name, clip, AnimatoinDirEnum{facing}))
            {
                // Frame and line are added together, and facings run inside each action. This
                // keeps every range unbroken, as ParseAnimations needs.
                figure.frames.push_back(frame);
                figure.text += fmt::format("{}_{}\n", action, facing);
            }
    return figure;
}

std::optional<std::string> Client::AnimationData(AnimatoinEnum kind)
{
    const Figure& figure = FigureOf(kind);
    return figure.frames.empty() ? std::nullopt : std::optional(figure.text);
}
