/*
 * Sizes and places objects by the layouts on them, one axis at a time. Enabled layouts stand in a
 * shared list; UpdateAll compares what each has seen with the present state, climbs to the top of
 * its unbroken chain of layouts and rebuilds from there downwards. Each object first fits itself
 * to its content, then arranges its children: wishes come up through Wanted, places go down
 * through Place. Widths must be settled before heights are asked for.
 */
#include "engine/controls/Layout.h"

#include "engine/scene/SceneObject.h"

#include <algorithm>
#include <cmath>

COMPONENT(LayoutItem)
COMPONENT(FitToContent)
COMPONENT(StackLayout)
COMPONENT(GridLayout)

namespace
{
std::vector<Layout*> layouts; // the enabled ones
} // namespace

// Borrows the reader for rectangles: x, y, width and height stand for left, bottom, right and top
// here.
void FromText(std::string_view text, Edges& value)
{
    Rectangle four;
    FromText(text, four);
    value = {four.x, four.y, four.width, four.height};
}

// ---- When

void Layout::OnEnable()
{
    // What it saw before it was disabled no longer counts.
    seen = {};
    layouts.push_back(this);
}
void Layout::OnDisable() { std::erase(layouts, this); }

Layout::Seen Layout::Now() const
{
    return {Object().Changes(SceneObject::Change::Tree), Object().Changes(SceneObject::Change::Place),
            Object().Area().Size()};
}

void Layout::UpdateAll()
{
    // All tops are gathered before any is rebuilt, since rebuilding alters the sizes that are
    // compared here.
    std::vector<SceneObject*> changed;
    for (const Layout* layout : layouts)
    {
        if (layout->seen == layout->Now()) continue;
        // A layout's size may change those above it.
        SceneObject* top = &layout->Object();
        while (top->Parent() && top->Parent()->GetEnabled<Layout>()) top = top->Parent();
        // Several changed layouts of one chain share a top, which is rebuilt once.
        if (std::find(changed.begin(), changed.end(), top) == changed.end()) changed.push_back(top);
    }
    if (changed.empty()) return;
    for (SceneObject* top : changed) Rebuild(*top);
    // What the rebuilding itself has changed counts as seen, or the next call would start all over
    // again.
    for (Layout* layout : layouts) layout->seen = layout->Now();
}

void Layout::Rebuild(SceneObject& object)
{
    Rebuild(object, Axis::X);
    Rebuild(object, Axis::Y); // heights depend on widths: a text wraps
}

void Layout::Rebuild(SceneObject& object, Axis axis)
{
    const auto* layout = object.GetEnabled<Layout>();
    // A layout that has seen everything ends the descent here; objects without one are passed
    // through.
    if (!object.IsActive() || (layout && layout->seen == layout->Now())) return;
    // Its own size first.
    if (Layout* fit = object.GetEnabled<FitToContent>()) fit->Arrange(axis);
    if (Layout* group = object.GetEnabled<LayoutGroup>()) group->Arrange(axis);
    for (size_t i = 0; i < object.ChildCount(); ++i) Rebuild(object.Child(i), axis);
}

// ---- How large

float Layout::Wanted(const SceneObject& object, Axis axis)
{
    // Each axis is decided alone: a size of {-1, 40} asks the components for the width, but fixes
    // the height at 40. A size of 0 is a wish too.
    if (const auto* item = object.GetEnabled<LayoutItem>(); item && Along(axis, item->size) >= 0)
        return Along(axis, item->size);
    // The largest wish wins. If it is still -1 afterwards, nobody has asked for anything and the
    // object keeps its present size.
    float wanted = -1;
    for (const auto& component : object.Components())
        if (const auto* asks = component->IsEnabled() ? component->As<WantsRoom>() : nullptr)
            wanted = std::max(wanted, asks->WantedSize(axis));
    return wanted >= 0 ? wanted : Along(axis, object.Area().Size());
}

void FitToContent::Arrange(Axis axis)
{
    if (!(axis == Axis::X ? width : height) || !Object().Rect()) return;
    RectTransform rect = *Object().Rect();
    Vector2 size = rect.SizeDelta();
    // Adds only what is missing, so that it also holds for anchors that stretch: an area 100 high
    // with a delta of -20 that wants 130 gets a delta of 10.
    Along(axis, size) += Wanted(Object(), axis) - Along(axis, Object().Area().Size());
    rect.SetSizeDelta(size);
    Object().SetRect(rect);
}

// ---- Where

std::vector<SceneObject*> LayoutGroup::Items() const
{
    std::vector<SceneObject*> items;
    for (size_t i = 0; i < Object().ChildCount(); ++i)
    {
        SceneObject& child = Object().Child(i);
        // Asks for the child's own switch, so that the wish doesn't change while something further
        // up is hidden.
        if (!child.IsActiveSelf() || !child.Rect()) continue;
        const auto* item = child.GetEnabled<LayoutItem>();
        if (!item || !item->ignored) items.push_back(&child);
    }
    return items;
}

void LayoutGroup::Place(SceneObject& child, Axis axis, float distance, float size)
{
    RectTransform rect = *child.Rect();
    const Vector2 area = child.Area().Size();
    // Anchors go to the upper left corner with the present size kept, because the other axis may
    // not be arranged until later.
    if (!(rect.anchorMin == Vector2{0, 1}) || !(rect.anchorMax == Vector2{0, 1}))
    {
        rect.anchorMin = rect.anchorMax = {0, 1};
        rect.offsetMin = {0, -area.y};
        rect.offsetMax = {area.x, 0};
    }
    // Upwards is positive: a distance of 10 and a size of 30 give offsets from -40 to -10.
    const float low = axis == Axis::X ? distance : -distance - size;
    Along(axis, rect.offsetMin) = low;
    Along(axis, rect.offsetMax) = low + size;
    child.SetRect(rect);
}

float LayoutGroup::Inner(Axis axis) const { return Along(axis, Object().Area().Size()) - padding.Sum(axis); }

// align.y counts from below but the distance from above: of 40 left over, 1 puts none before the
// items and 0 puts all.
float LayoutGroup::Before(Axis axis, float left) const
{
    return axis == Axis::X ? padding.left + left * align.x : padding.top + left * (1 - align.y);
}

float StackLayout::SizeOf(const SceneObject& child, Axis axis) const
{
    return Fits(axis) ? Wanted(child, axis) : Along(axis, child.Area().Size());
}

float StackLayout::WantedSize(Axis axis) const
{
    float sum = 0, largest = 0;
    const std::vector<SceneObject*> items = Items();
    for (const SceneObject* item : items)
    {
        const float size = SizeOf(*item, axis);
        sum += size;
        largest = std::max(largest, size);
    }
    // Without items the unsigned count minus one would wrap round to a huge number.
    const float gaps = items.empty() ? 0 : Along(axis, spacing) * static_cast<float>(items.size() - 1);
    return padding.Sum(axis) + (IsMain(axis) ? sum + gaps : largest);
}

void StackLayout::Arrange(Axis axis)
{
    const std::vector<SceneObject*> items = Items();
    const float inner = Inner(axis);
    if (!IsMain(axis))
    {
        for (SceneObject* item : items)
        {
            const float size = Expands(axis) ? inner : SizeOf(*item, axis);
            // An item larger than the room gives a negative rest; with an align of 0.5 it sticks
            // out equally at both ends.
            Place(*item, axis, Before(axis, inner - size), size);
        }
        return;
    }

    struct Room
    {
        float size, weight;
    };
    std::vector<Room> rooms;
    // Starts with one spacing too many, as the loop takes one off for the last item as well. Two
    // items of 100 in 300 with a spacing of 10 leave 310 - 110 - 110 = 90; with weights of 1 and 2
    // they become 130 and 160.
    float left = inner + Along(axis, spacing), weights = 0;
    for (const SceneObject* item : items)
    {
        const auto* own = item->GetEnabled<LayoutItem>();
        const float share = own ? Along(axis, own->share) : 0;
        rooms.push_back({SizeOf(*item, axis), share > 0 || !Expands(axis) ? share : 1});
        left -= rooms.back().size + Along(axis, spacing);
        weights += rooms.back().weight;
    }
    // Too little room shrinks nothing: the items keep their sizes and run over the end.
    left = std::max(0.0f, left);
    // Weighted items use up all that is left, so there is something to align only without weights.
    float at = Before(axis, weights > 0 ? 0 : left);
    for (size_t i = 0; i < items.size(); ++i)
    {
        const float size = rooms[i].size + (weights > 0 ? left * rooms[i].weight / weights : 0);
        Place(*items[i], axis, at, size);
        at += size + Along(axis, spacing);
    }
}

int GridLayout::Columns() const
{
    if (columns > 0) return columns;
    // Each cell brings a spacing, so the width gets one more: 320 with cells of 100 and a spacing
    // of 10 gives 330 / 110 = 3. The tiny surplus keeps an exact fit from being rounded down.
    return std::max(1, static_cast<int>((Inner(Axis::X) + spacing.x + 0.001f) / (cell.x + spacing.x)));
}

float GridLayout::WantedSize(Axis axis) const
{
    const int count = static_cast<int>(Items().size());
    // A wished width can't depend on how many columns fit into the present one, so without a fixed
    // number all cells stand in one row.
    const int across = axis == Axis::Y || columns > 0 ? Columns() : std::max(1, count);
    // Rows are rounded up: 7 items in 3 columns need (7 + 2) / 3 = 3.
    const int cells = axis == Axis::X ? std::min(count, across) : (count + across - 1) / across;
    return padding.Sum(axis) + std::max(0.0f, static_cast<float>(cells) * (Along(axis, cell) + Along(axis, spacing)) -
                                                  Along(axis, spacing));
}

void GridLayout::Arrange(Axis axis)
{
    const std::vector<SceneObject*> items = Items();
    const int across = Columns(), count = static_cast<int>(items.size());
    const int cells = axis == Axis::X ? std::min(count, across) : (count + across - 1) / across;
    const float step = Along(axis, cell) + Along(axis, spacing);
    const float start = Before(axis, Inner(axis) - (static_cast<float>(cells) * step - Along(axis, spacing)));
    // Fills row by row: with 3 columns, i = 4 lands in column 1 of row 1, both counted from 0.
    for (int i = 0; i < count; ++i)
        Place(*items[i], axis, start + step * static_cast<float>(axis == Axis::X ? i % across : i / across),
              Along(axis, cell));
}
