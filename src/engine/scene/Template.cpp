/*
 * Builds a prototype tree from indented text, one object a line: its name, perhaps another
 * template to start from, then settings and components. Words splits a line, and the constructor
 * finds the parent by indentation, makes or reuses the object and applies its settings. Members of
 * components are only noted on the way and set after the last line, when every object they may
 * name exists. Any failure in a line is thrown again with the template's name and the line's
 * number in front.
 */
#include "engine/scene/Template.h"

#include <fmt/format.h>
#include <map>

namespace
{
struct Line
{
    int number = 0;
    size_t indent = 0;
    std::vector<std::string> words;
};

/// Words stand between blanks; quotes keep blanks together, and \n in them is a new line.
std::vector<std::string> Words(std::string_view line)
{
    std::vector<std::string> words;
    bool inWord = false, quoted = false;
    for (size_t i = 0; i < line.size(); ++i)
    {
        const char c = line[i];
        if (!quoted && (c == ' ' || c == '\t'))
        {
            inWord = false;
            continue;
        }
        // Starts a comment only at the beginning of a word; inside one it is an ordinary
        // character.
        if (!inWord && c == '#') break;
        // Done before the quote is looked at, so a pair of quotes with nothing in it still makes
        // an empty word.
        if (!inWord) words.emplace_back();
        inWord = true;
        if (c == '"')
            quoted = !quoted;
        else if (quoted && c == '\\' && i + 1 < line.size())
            words.back() += line[++i] == 'n' ? '\n' : line[i];
        else
            words.back() += c;
    }
    if (quoted) throw std::invalid_argument("a quote is not closed");
    return words;
}

struct Preset
{
    Vector2 min, max;
};

// Equal anchors pin the rectangle to a point of the parent; where they differ, it stretches along
// that axis.
const std::map<std::string_view, Preset> presets = {
    {"centre", {{0.5f, 0.5f}, {0.5f, 0.5f}}}, {"top", {{0.5f, 1}, {0.5f, 1}}},
    {"bottom", {{0.5f, 0}, {0.5f, 0}}},       {"left", {{0, 0.5f}, {0, 0.5f}}},
    {"right", {{1, 0.5f}, {1, 0.5f}}},        {"top-left", {{0, 1}, {0, 1}}},
    {"top-right", {{1, 1}, {1, 1}}},          {"bottom-left", {{0, 0}, {0, 0}}},
    {"bottom-right", {{1, 0}, {1, 0}}},       {"fill", {{0, 0}, {1, 1}}},
    {"fill-top", {{0, 1}, {1, 1}}},           {"fill-bottom", {{0, 0}, {1, 0}}},
    {"fill-left", {{0, 0}, {0, 1}}},          {"fill-right", {{1, 0}, {1, 1}}},
    {"fill-across", {{0, 0.5f}, {1, 0.5f}}},  {"fill-upright", {{0.5f, 0}, {0.5f, 1}}},
};

using Settings = std::map<std::string, std::string, std::less<>>;

template <class T>
bool Take(const Settings& settings, std::string_view name, T& value)
{
    // A missing setting leaves the value as it was, so callers put their default in it first.
    const auto found = settings.find(name);
    if (found == settings.end()) return false;
    FromText(found->second, value);
    return true;
}

void PlaceRect(SceneObject& object, const Settings& settings, bool inRect)
{
    const bool asked = settings.contains("anchor") || settings.contains("pos") || settings.contains("size") ||
                       settings.contains("margin") || settings.contains("pivot");
    // Without any of these settings, an existing rectangle is left alone, and a new one is made
    // only inside a parent that has one. That one fills the parent.
    if (!asked && (object.Rect() || !inRect)) return;

    RectTransform rect = object.Rect() ? *object.Rect() : RectTransform();
    std::string anchor = asked ? "" : "fill";
    if (settings.contains("margin") && !object.Rect()) anchor = "fill";
    Take(settings, "anchor", anchor);
    if (!anchor.empty())
    {
        const auto preset = presets.find(anchor);
        if (preset == presets.end()) throw std::invalid_argument("no anchor " + anchor);
        // The size outlives the change of anchors, except along a stretched axis, where a
        // difference of 0 means just as large as the parent. The pivot goes to the middle of the
        // anchors, for top-left to the corner itself, and is laid on them.
        const Vector2 size = rect.SizeDelta();
        rect.anchorMin = preset->second.min;
        rect.anchorMax = preset->second.max;
        rect.pivot = (rect.anchorMin + rect.anchorMax) / 2;
        const bool wide = rect.anchorMin.x != rect.anchorMax.x, high = rect.anchorMin.y != rect.anchorMax.y;
        rect.SetSizeDelta({wide ? 0 : size.x, high ? 0 : size.y});
        rect.SetAnchoredPosition({});
    }
    Vector2 pair;
    if (Take(settings, "pivot", pair))
    {
        // The position is kept and the rectangle moves instead: 100 wide from -50 to 50, a pivot
        // of 0 puts it from 0 to 100.
        const Vector2 position = rect.AnchoredPosition();
        rect.pivot = pair;
        rect.SetAnchoredPosition(position);
    }
    // Comes after the pivot, which it resizes about. Along a stretched axis it is the difference
    // from the parent, so -20 is 20 smaller.
    if (Take(settings, "size", pair)) rect.SetSizeDelta(pair);
    if (Take(settings, "pos", pair)) rect.SetAnchoredPosition(pair);
    std::vector<float> margin;
    if (Take(settings, "margin", margin))
    {
        if (margin.size() != 4) throw std::invalid_argument("margin= takes left,bottom,right,top");
        // Margins count only along stretched axes. Right and top turn negative because offsets run
        // from the parent's corner: 10 on both sides of a parent 200 wide leaves 180.
        if (rect.anchorMin.x != rect.anchorMax.x)
        {
            rect.offsetMin.x = margin[0];
            rect.offsetMax.x = -margin[2];
        }
        if (rect.anchorMin.y != rect.anchorMax.y)
        {
            rect.offsetMin.y = margin[1];
            rect.offsetMax.y = -margin[3];
        }
    }
    object.SetRect(rect);
}

void ApplySettings(SceneObject& object, const Settings& settings, bool inRect)
{
    static const std::string known[] = {"anchor", "pos",   "size",     "margin", "pivot",
                                        "place",  "scale", "rotation", "active", "layer"};
    // Checked before anything is applied, so a misspelt name is refused and not silently dropped.
    for (const auto& [name, value] : settings)
        if (std::find(std::begin(known), std::end(known), name) == std::end(known))
            throw std::invalid_argument("an object has no " + name);
    PlaceRect(object, settings, inRect);
    Vector3 place;
    // Follows the rectangle and so overrides its x and y by shifting the offsets; it also sets the
    // depth, which a rectangle has no say in.
    if (Take(settings, "place", place)) object.SetPosition(place);
    Vector2 scale;
    if (Take(settings, "scale", scale)) object.SetScale(scale);
    float rotation = 0;
    if (Take(settings, "rotation", rotation)) object.SetRotation(rotation);
    bool active = true;
    if (Take(settings, "active", active)) object.SetActive(active);
    Take(settings, "layer", object.layer);
}

/// A member's text waits until the whole tree is there, because it may name an object further down.
struct Assignment
{
    int line;
    // Stays valid while the tree grows, as objects hold their components by pointer.
    Component* component;
    std::string member, text;
};
} // namespace

Template::Template(std::string_view name, std::string_view text, const Source& others)
{
    std::vector<Assignment> assignments;
    std::vector<std::pair<size_t, SceneObject*>> open; // indentation and object of the lines above
    int number = 0;
    // Failures of an inner template pass through here once more for the outer one, so the message
    // names both lines, the outer one first.
    const auto refuse = [&](int line, const std::exception& failure)
    { throw std::invalid_argument(fmt::format("{}:{}: {}", name, line, failure.what())); };

    for (const std::string_view line : SplitText(text, '\n'))
    {
        ++number;
        try
        {
            std::vector<std::string> words = Words(line);
            if (words.empty()) continue;
            // Closes every line indented as far or further, which leaves the parent on top. After
            // indents 0, 2 and 4, a line at 2 closes the last two and goes under the first. A tab
            // counts as one blank.
            const size_t indent = line.find_first_not_of(" \t");
            while (!open.empty() && open.back().first >= indent) open.pop_back();
            SceneObject* parent = open.empty() ? nullptr : open.back().second;
            if (!parent && prototype) throw std::invalid_argument("a template has one outermost object");

            SceneObject* object = nullptr;
            // A line that names an existing child works on that child, which is how a template
            // alters objects that came with an inner one.
            if (parent)
                for (SceneObject* child : parent->Children())
                    if (child->Name() == words[0]) object = child;
            size_t next = 1;
            if (!object)
            {
                std::unique_ptr<SceneObject> made;
                if (words.size() > 1 && words[1][0] == ':')
                {
                    const std::string path = words[next++].substr(1);
                    // The inner template is complete here, its members set within its own tree.
                    // Only its prototype is kept, under the name given in this line.
                    made = std::move(Template(path, others(path), others).prototype);
                    made->SetName(words[0]);
                }
                else
                    made.reset(new SceneObject(words[0]));
                object = made.get();
                // Attach would take a missing parent to mean the active scene, so the outermost
                // object is held by the template itself.
                if (parent)
                    SceneObject::Attach(std::move(made), parent);
                else
                    prototype = std::move(made);
            }
            open.emplace_back(indent, object);

            Settings settings;
            Component* component = nullptr;
            for (; next < words.size(); ++next)
            {
                const std::string& word = words[next];
                // Only the first equals sign divides, so the text after it may hold more of them.
                const size_t equals = word.find('=');
                if (equals == word.npos)
                {
                    // From here on, settings in the line belong to this component; those before
                    // the first component belong to the object. A type that the object already has
                    // is used again and not added twice.
                    const ComponentType& type = ComponentType::Named(word);
                    component = nullptr;
                    for (const auto& present : object->Components())
                        if (&present->Type() == &type) component = present.get();
                    if (!component) component = &object->Add(type);
                }
                else if (component)
                    assignments.push_back({number, component, word.substr(0, equals), word.substr(equals + 1)});
                else
                    settings[word.substr(0, equals)] = word.substr(equals + 1);
            }
            ApplySettings(*object, settings, parent && parent->Rect());
        }
        catch (const std::exception& failure)
        {
            refuse(number, failure);
        }
    }
    if (!prototype) throw std::invalid_argument(fmt::format("{}: the template is empty", name));

    for (const Assignment& set : assignments) try
        {
            // The prototype goes along as the tree in which a text may name objects. False means
            // that the component has no such member.
            if (!set.component->Type().set(*set.component, set.member, set.text, *prototype))
                throw std::invalid_argument(fmt::format("{} has no {}", set.component->Type().name, set.member));
        }
        catch (const std::exception& failure)
        {
            refuse(set.line, failure);
        }
}
