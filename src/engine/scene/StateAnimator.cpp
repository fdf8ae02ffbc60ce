/*
 * Plays keyed states on an object and the named objects below it, and moves from state to state by
 * rules. Each update advances the time, writes the tracks' values to their objects, calls the
 * listeners whose moment has passed and then looks for a change of state. Play and CrossFade both
 * end in Begin, which reads the fade they have set beforehand and shows the first values at once.
 * The current state is a pointer into the shared states, so these must stay alive and in place
 * while it plays.
 */
#include "engine/scene/StateAnimator.h"

#include "engine/controls/CanvasGroup.h"
#include "engine/controls/Graphic.h"
#include "engine/controls/ZCImage.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/SceneObject.h"
#include "engine/time/Time.h"

#include <algorithm>
#include <cmath>

COMPONENT(StateAnimator)

namespace
{
using States = AnimationStates;

// A sprite's colour comes before a graphic's here, while SetColour writes to both.
Colour ColourOf(const SceneObject& object)
{
    if (const auto* sprite = object.Get<SpriteRenderer>()) return sprite->colour;
    const auto* graphic = object.Get<Graphic>();
    return graphic ? graphic->GetColour() : Colour();
}

void SetColour(SceneObject& object, const Colour& colour)
{
    if (auto* sprite = object.Get<SpriteRenderer>()) sprite->colour = colour;
    if (auto* graphic = object.Get<Graphic>()) graphic->SetColour(colour);
}

States::Value Read(const SceneObject& object, States::Property property)
{
    const Colour colour = ColourOf(object);
    const auto* group = object.Get<CanvasGroup>();
    const Vector2 place = object.Rect() ? object.Rect()->AnchoredPosition() : object.Position().Flat();
    switch (property)
    {
    case States::Property::position:
        return {place.x, place.y};
    case States::Property::scale:
        return {object.Scale().x, object.Scale().y};
    case States::Property::rotation:
        return {object.Rotation()};
    case States::Property::colour:
        return {colour.r, colour.g, colour.b, colour.a};
    case States::Property::alpha:
        return {group ? group->Alpha() : colour.a};
    // These two switch at a key and are never blended, so there is nothing to read.
    case States::Property::active:
    case States::Property::sprite:
        break;
    }
    return {};
}

void Write(SceneObject& object, States::Property property, const States::Value& value, const SpritePtr& sprite)
{
    switch (property)
    {
    case States::Property::position:
        // A rectangle is animated by its distance from the anchors, matching what Read returns, so
        // it still follows its parent's size. SetRect ignores an unchanged rectangle, so a value
        // that stands still does not mark the tree as moved.
        if (object.Rect())
        {
            RectTransform rect = *object.Rect();
            rect.SetAnchoredPosition({value[0], value[1]});
            object.SetRect(rect);
        }
        else
            object.SetPosition({value[0], value[1], object.Position().z});
        break;
    case States::Property::scale:
        object.SetScale({value[0], value[1]});
        break;
    case States::Property::rotation:
        object.SetRotation(value[0]);
        break;
    case States::Property::colour:
        SetColour(object, {value[0], value[1], value[2], value[3]});
        break;
    case States::Property::alpha:
        // A group takes the alpha when there is one; otherwise it goes into the object's own
        // colour, with red, green and blue left as they are.
        if (auto* group = object.Get<CanvasGroup>())
            group->SetAlpha(value[0]);
        else
            SetColour(object, ColourOf(object).WithAlpha(value[0]));
        break;
    case States::Property::active:
        object.SetActive(value[0] != 0);
        break;
    case States::Property::sprite:
        if (auto* renderer = object.Get<SpriteRenderer>()) renderer->sprite = sprite;
        if (auto* image = object.Get<ZCImage>()) image->SetSprite(sprite);
        break;
    }
}
} // namespace

void StateAnimator::OnEnable()
{
    // Needs at least one state in the list. Numbers and triggers set earlier are kept.
    if (states) Play(states->states.front().name);
}

const States::State* StateAnimator::Find(std::string_view name) const
{
    if (states)
        for (const States::State& each : states->states)
            if (each.name == name) return &each;
    return nullptr;
}

void StateAnimator::Play(std::string_view name, float share)
{
    const States::State* next = Find(name);
    if (!next) throw std::invalid_argument("no animation state " + std::string(name));
    // Set before Begin, which records the old values only for a fade above 0.
    fade = 0;
    Begin(*next, share);
}

void StateAnimator::CrossFade(std::string_view name, float seconds)
{
    const States::State* next = Find(name);
    if (!next) throw std::invalid_argument("no animation state " + std::string(name));
    fade = seconds;
    Begin(*next, 0);
}

int32_t StateAnimator::Number(std::string_view name) const
{
    const auto found = numbers.find(name);
    return found == numbers.end() ? 0 : found->second;
}

void StateAnimator::Listen(std::string name, float share, std::function<void()> call)
{
    listeners.push_back({std::move(name), share, std::move(call)});
}

void StateAnimator::Begin(const States::State& next, float share)
{
    state = &next;
    time = share * next.length;
    faded.clear();
    // Reads what the new state's tracks are about to overwrite. A missing object still gets an
    // entry, because Show finds these values by the track's index.
    if (fade > 0)
        for (const States::Track& track : next.tracks)
        {
            const SceneObject* object = track.object.empty() ? &Object() : Object().Find(track.object);
            faded.push_back(object ? Read(*object, track.property) : States::Value());
        }
    Show();
}

void StateAnimator::OnUpdate()
{
    if (!state) return;
    if (!IsOver())
    {
        const float before = time;
        time += Time::DeltaSeconds() * speed;
        // Stopping exactly at the length lets IsOver hold and a listener at share 1 be called in
        // the same update.
        if (!state->loop) time = std::min(time, state->length);
        Show();
        Tell(before, time);
    }
    // Also reached when the state is over, as a finished state may still wait for a number or a
    // trigger.
    ChangeState();
}

void StateAnimator::Show()
{
    // The time of a loop keeps growing and only the place in the keys wraps: at 5 seconds in a
    // state of 2, now is 1.
    const float now = state->loop && state->length > 0 ? std::fmod(time, state->length) : time;
    for (size_t i = 0; i < state->tracks.size(); ++i)
    {
        const States::Track& track = state->tracks[i];
        SceneObject* object = track.object.empty() ? &Object() : Object().Find(track.object);
        if (!object) continue;
        // The keys must be in order of time, and there must be at least one. Before the first key
        // its own value holds, after the last one that of the last.
        const auto after = std::find_if(track.keys.begin(), track.keys.end(),
                                        [now](const States::Key& key) { return key.time > now; });
        const States::Key& from = after == track.keys.begin() ? *after : after[-1];
        States::Value value = from.value;
        const auto approach = [&value](const States::Value& to, float share)
        {
            for (size_t k = 0; k < value.size(); ++k) value[k] += (to[k] - value[k]) * share;
        };
        // Relies on the order of the enum: all that can be blended stands before active.
        const bool isGradual = track.property < States::Property::active;
        // Keys of 10 at 0 seconds and 20 at 1 second give 12.5 at 0.25.
        if (isGradual && after != track.keys.end() && after->time > from.time && now > from.time)
            approach(after->value, (now - from.time) / (after->time - from.time));
        // The old value's share falls from 1 to 0: with a fade of 0.5 seconds, at 0.125 it is
        // still 0.75, so going from 0 to 20 shows 5.
        if (isGradual && time < fade && i < faded.size()) approach(faded[i], 1 - time / fade);
        Write(*object, track.property, value, from.sprite);
    }
}

void StateAnimator::Tell(float from, float to)
{
    const States::State* told = state;
    std::vector<std::function<void()>> due; // a call may add listeners or begin another state
    for (const Listener& listener : listeners)
    {
        if (!listener.state.empty() && listener.state != told->name) continue;
        const float moment = listener.share * told->length;
        // For a loop this counts the passes over the moment. With a length of 2 and a share of
        // 0.5, going from 2.9 to 3.1 raises the count from 0 to 1. A step over several passes
        // still calls once.
        const auto passes = [&](float at)
        { return told->loop ? std::floor((at - moment) / told->length) : at >= moment; };
        if (passes(to) > passes(from)) due.push_back(listener.call);
    }
    for (const auto& call : due) call();
}

void StateAnimator::ChangeState()
{
    // The first rule that fits wins, and at most one is followed per update. A rule without a name
    // waits for the end of the state, which a loop never reaches.
    for (const States::Change& change : states->changes)
    {
        if (!change.from.empty() && change.from != state->name) continue;
        if (change.name.empty() && !IsOver()) continue;
        // A number stays set, so without the check of the target the state would begin anew at
        // every update.
        if (change.number && (Number(change.name) != *change.number || change.to == state->name)) continue;
        if (!change.name.empty() && !change.number)
        {
            const auto trigger = std::find(triggers.begin(), triggers.end(), change.name);
            if (trigger == triggers.end()) continue;
            // A trigger is used up by the change it causes. One set twice remains once, and one
            // that no rule takes yet goes on waiting.
            triggers.erase(trigger);
        }
        return Play(change.to);
    }
}
