/*
 * Reads the text that describes a kind's sheet and keeps the result in one table shared by the
 * whole program. GetAnimatoinType fills an entry at the first request, from a resource or else
 * from Client, and Load does the parsing. Frames are numbered by counting lines, so the text must
 * list them in the order of the sheet. The GetState methods then lead from action to facing to a
 * range of frames, with null wherever something is missing.
 */
#include "city/entities/AnimationManager.h"

#include "city/entities/Client.h"
#include "engine/Failures.h"
#include "framework/Resources.h"

#include <sstream>

namespace
{
// An empty optional means that the kind was tried and has nothing usable, so it isn't read again.
// Pointers into the table hold until Clear or another Load of that kind.
std::map<AnimatoinEnum, std::optional<AnimatoinType>> UnitAnimTypeDic;

/// NONE for a line that begins with no action's name.
AnimatoinStatueEnum ActionOf(std::string_view line)
{
    constexpr std::string_view names[] = {"die",    "idle",  "walk",  "skill1", "skill2",
                                          "skill3", "work1", "work2", "work3"};
    // The place in the list plus one is the enum's value, so both must keep the same order:
    // "walk_1" matches the third name and gives 3.
    for (int32_t i = 0; i < std::ssize(names); ++i)
        if (line.starts_with(names[i])) return AnimatoinStatueEnum{i + 1};
    return AnimatoinStatueEnum::NONE;
}

// Goes through the text once, first the head with its times, then one line per frame. Numbers that
// can't be read throw, and Load catches that.
AnimatoinType ParseAnimations(AnimatoinEnum kind, std::string_view text)
{
    using enum AnimatoinStatueEnum;
    AnimatoinType type;
    type.animatoinEnum = kind;
    std::map<AnimatoinStatueEnum, float> frameTimes;
    std::istringstream lines{std::string(text)};
    bool isHead = true;
    for (std::string line; std::getline(lines, line);)
    {
        const AnimatoinStatueEnum action = ActionOf(line);
        const size_t colon = line.find(':'), bar = line.find('_');
        if (isHead && line.starts_with("end")) continue;
        // In "walk:0.1" the colon comes before the missing bar, so it belongs to the head;
        // "walk_1" has no colon and ends it. Once ended, the head can't begin again, and a blank
        // line ends it too.
        isHead &= line.starts_with("layer:") || (action != NONE && colon < bar);
        if (isHead) (action == NONE ? type.layer : frameTimes[action]) = std::stof(line.substr(colon + 1));
        if (isHead || action == NONE) continue;

        if (bar == line.npos) throw std::invalid_argument("no facing in " + line);
        const AnimatoinDirEnum facing{std::stoi(line.substr(bar + 1, 1))};
        AnimationbleState& state = type.AnimatoinStatueDict[action];
        if (frameTimes.contains(action)) state.timeFrameMax = frameTimes[action];
        state.isLoop = action == IDLE || action == WALK || action == WORK1 || action == WORK2;
        const int32_t frame = type.TotalCount++;
        // The first line of a facing makes an empty range that the increment opens to one frame;
        // each further line adds one. Three lines "walk_1" at frames 4, 5 and 6 give 4 to 6. The
        // lines of one action and facing must therefore stand together, as a gap isn't noticed.
        ++state.AnimatoinDirTypeDict.try_emplace(facing, frame, frame - 1).first->second.endFrame;
    }
    return type;
}

template <class Map>
const typename Map::mapped_type* ValueIn(const Map& map, typename Map::key_type key)
{
    const auto found = map.find(key);
    return found == map.end() ? nullptr : &found->second;
}
} // namespace

std::string_view NameOf(AnimatoinEnum kind)
{
    switch (kind)
    {
#define KIND(NAME, VALUE)                                                                                              \
    case AnimatoinEnum::NAME:                                                                                          \
        return #NAME;
        FIGURE_KINDS(KIND)
#undef KIND
    }
    return {};
}

AnimatoinEnum InOwnColours(AnimatoinEnum kind)
{
    using enum AnimatoinEnum;
    constexpr std::pair<AnimatoinEnum, AnimatoinEnum> doubles[] = {
        {SOLDIER20007, INFANTRY}, {SOLDIER20008, ARCHER}, {SOLDIER20009, CAVALRYMAN}, {SOLDIER20010, CATAPULT}};
    // A kind that isn't in the list comes back unchanged.
    const auto* found = std::ranges::find(doubles, kind, [](const auto& pair) { return pair.first; });
    return found != std::end(doubles) ? found->second : kind;
}

const AnimationbleState::AnimatoinDirType* AnimationbleState::GetState(AnimatoinDirEnum facing) const
{
    return ValueIn(AnimatoinDirTypeDict, facing);
}

const AnimationbleState* AnimatoinType::GetState(AnimatoinStatueEnum action) const
{
    return ValueIn(AnimatoinStatueDict, action);
}

const AnimatoinType* AnimationManager::GetAnimatoinType(AnimatoinEnum kind)
{
    // The entry is made before anything is read, so a kind without a text is also looked for only
    // once. Load writes into this same entry, and a map's iterators survive that.
    const auto [entry, isNew] = UnitAnimTypeDic.try_emplace(kind);
    if (isNew && kind != AnimatoinEnum::NONE && !NameOf(kind).empty())
    {
        auto text = Resources::Read(fmt::format("AnimationData/{}.txt", NameOf(kind)));
        if (!text) text = Client::Instance().AnimationData(kind);
        if (text) Load(kind, *text);
    }
    return entry->second ? &*entry->second : nullptr;
}

void AnimationManager::Load(AnimatoinEnum kind, std::string_view text)
{
    try
    {
        UnitAnimTypeDic[kind] = ParseAnimations(kind, text);
    }
    catch (const std::exception& failure)
    {
        // A bad text also wipes what an earlier Load had stored for the kind, and the failure is
        // reported instead of passed on.
        UnitAnimTypeDic[kind] = std::nullopt;
        Failures::Report(fmt::format("AnimationData/{}: {}", NameOf(kind), failure.what()));
    }
}

void AnimationManager::Clear() { UnitAnimTypeDic.clear(); }
