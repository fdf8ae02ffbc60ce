/*
 * Shows a long list through a small set of objects, by default giving those that have scrolled out
 * of reach the data of the lines coming in. OnLateUpdate drives it: Begin does the setup that
 * SetCount left pending, Refresh turns the scrolled distance into a line, and Recycle or Extend
 * sends new lines through Place and Fill to UpdateEvent. After that Glide moves the content
 * towards target, or Settle brings the nearest line to rest and reports it. Distances are counted
 * from the content's beginning; centre is an index into items, not a line.
 */
#include "ui/lists/ZCScrollRect.h"

#include "engine/Smooth.h"
#include "engine/time/Time.h"

#include <algorithm>
#include <cmath>

COMPONENT(ZCScrollRect)

namespace
{
constexpr int32_t noLine = -99999;
constexpr float glideSeconds = 0.15f, arrived = 5, restingSpeed = 100; // units, units per second

// Not negative for a positive count, unlike % alone: Modulo(-1, 5) is (-1 + 5) % 5 = 4. A count of
// 0 is not allowed.
int32_t Modulo(int32_t value, int32_t count) { return (value % count + count) % count; }
} // namespace

ZCScrollRect& ZCScrollRect::SetCount(int32_t count, int32_t startGroup)
{
    m_MaxNum = std::max(0, count);
    mStartGroup = startGroup;
    mIsInit = false;
    return *this;
}

void ZCScrollRect::Renew(int32_t count)
{
    const ScrollItem* top = GetSelectGroup();
    if (count != m_MaxNum) SetCount(count, top ? top->m_GroupIndex : 0);
    // After a change of length this does nothing, because SetCount has cleared mIsInit; the coming
    // setup fills the rows.
    ReplaceAll();
}

// ---- Setting up

void ZCScrollRect::Begin()
{
    if (!mIsInit) SetUp();
}

void ZCScrollRect::SetUp()
{
    // Set first, so that a failed Find is logged once and not in every frame, and because
    // SelectGroup below would otherwise only store its line.
    mIsInit = true;
    if (!Find()) return;
    layout.m_GroupNum = m_GroupNum = std::max(1, m_GroupNum);
    layout.m_IsVertical = view->vertical;
    if (mModeType == Circle) view->movement = ScrollMovement::Unrestricted;
    // The items are about to be rebuilt, so the old centre means nothing, and noLine lets
    // CenterEvent report the same line again.
    toldLine = noLine;
    centre = -1;
    MakeObjects();
    ScrollTo(0);
    SelectGroup(mStartGroup, true);
    if (extension) extension->Init(*this);
}

bool ZCScrollRect::Find()
{
    if (view) return true;
    view = Object().Get<ZCScrollView>();
    if (!view || !Source())
    {
        view = nullptr;
        LogFailure(std::runtime_error("ScrollRect未找到"));
        return false;
    }
    // Rows are counted from the content's upper left corner.
    SceneObject& item = *Source();
    // Measured before the anchors change. With both anchors in one point the size delta is the
    // size itself, so a stretched object keeps its size and place.
    const Vector2 size = item.Area().Size();
    const Vector3 place = item.Position();
    RectTransform rect = item.Rect() ? *item.Rect() : RectTransform();
    rect.anchorMin = rect.anchorMax = {0, 1};
    rect.SetSizeDelta(size);
    item.SetRect(rect);
    item.SetPosition(place);
    mComponent = &item;
    objects.Init(item);

    layout.m_GroupDis = Along(view->vertical ? Axis::X : Axis::Y, size);
    // Distances are divided by this, so it must not be 0.
    layout.m_SpaceDis = std::max(1.0f, Along(Direction(), size));
    return true;
}

SceneObject* ZCScrollRect::Source() const
{
    if (mComponent) return mComponent.Get();
    const auto* scroll = Object().Get<ZCScrollView>();
    const SceneObject* content = scroll ? scroll->Content() : nullptr;
    return content && content->ChildCount() ? &content->Child(0) : nullptr;
}

void ZCScrollRect::MakeObjects()
{
    // Rounds up: 11 items with 5 in a line give 10 / 5 + 1 = 3.
    lines = (m_MaxNum - 1) / m_GroupNum + 1;
    cachedLines = LinesInView();
    // Lies so far from real lines that the next Recycle or Extend fills its whole range.
    shownLine = noLine;
    const int32_t wanted = cachedLines * m_GroupNum;
    // A Circle needs the full set even for fewer items, as one item may then stand in several
    // places.
    objects.Refurbish(m_MaxNum == 0 ? 0 : mModeType == Circle ? wanted : std::min(wanted, m_MaxNum));
    items.clear();
    for (SceneObject* object : objects.Values()) items.push_back({object});

    SceneObject& content = *view->Content();
    RectTransform rect = content.Rect() ? *content.Rect() : RectTransform();
    Vector2 size = rect.SizeDelta();
    // The size delta is relative to the anchors, so the missing length is added: 3 lines of 100
    // with an offset of 20 change a content of 500 by -180.
    Along(Direction(), size) +=
        m_SpaceOffset + layout.m_SpaceDis * static_cast<float>(lines) - Along(Direction(), content.Area().Size());
    rect.SetSizeDelta(size);
    content.SetRect(rect);
}

// ---- Where it is

float ZCScrollRect::ViewLength() const { return Along(Direction(), view->Content()->Parent()->Area().Size()); }

int32_t ZCScrollRect::LinesInView() const
{
    // A fixed number also stays the same when the window grows. Otherwise a view of 500 with lines
    // of 100 gets int(5.5) + 2 = 7.
    if (m_CacheLine > 1) return m_CacheLine;
    // The first line with an object lies up to one and a half before the edge.
    return std::max(4, static_cast<int32_t>(ViewLength() / layout.m_SpaceDis + 0.5f) + 2);
}

float ZCScrollRect::Scrolled() const
{
    const SceneObject& content = *view->Content();
    const Rectangle inner = content.Area(), outer = content.Parent()->Area();
    const Vector3 place = content.Position();
    // Grows from 0 as the content moves up or to the left: the vertical form compares upper edges,
    // the horizontal one left edges.
    return view->vertical ? place.y + inner.Max().y - outer.Max().y : outer.x - place.x - inner.x;
}

void ZCScrollRect::ScrollTo(float distance)
{
    SceneObject& content = *view->Content();
    const float step = distance - Scrolled();
    content.SetPosition(content.Position() + (view->vertical ? Vector3(0, step) : Vector3(-step, 0)));
}

float ZCScrollRect::PlaceOf(int32_t line) const
{
    const float place = layout.m_SpaceDis * static_cast<float>(line) + (view->vertical ? 1 : -1) * m_CenterOffset;
    return CenterEvent.HasAny() ? place + (layout.m_SpaceDis - ViewLength()) / 2 : place;
}

// ---- Rows

void ZCScrollRect::OnLateUpdate()
{
    Begin();
    if (!view || !view->Content()) return;
    if (LinesInView() > cachedLines) MakeObjects(); // the window has grown
    Refresh();
    if (isGliding)
        isGliding = !Glide();
    else if (CenterEvent.HasAny())
        Settle();
    if (extension) extension->Update();
}

void ZCScrollRect::Refresh()
{
    const float line = Scrolled() / layout.m_SpaceDis;
    if (mModeType == Asy)
        Extend(line);
    else if (mModeType != None)
        Recycle(line);
}

void ZCScrollRect::Recycle(float line)
{
    // The cast cuts towards zero, so the second form takes off one more to round down there too:
    // 3.2 gives 2, and -0.6 gives -2.
    auto first = static_cast<int32_t>(line > 0.5f ? line - 0.5f : line - 1.5f);
    if (mModeType != Circle) first = std::clamp(first, 0, lines);
    // Only lines that were not shown before are filled. With 7 cached lines, going from 2 to 4
    // fills 9 and 10, and going back fills 2 and 3. A jump of 7 or more fills the whole range.
    const int32_t before = std::exchange(shownLine, first), step = first - before;
    int32_t from = first, end = first + cachedLines;
    if (step < 0 && step > -cachedLines)
        end = before;
    else if (step >= 0 && step < cachedLines)
        from = before + cachedLines;
    for (; from < end; ++from) ShowLine(from);
}

void ZCScrollRect::ShowLine(int32_t line)
{
    const auto count = static_cast<int32_t>(items.size());
    if (count == 0) return;
    for (int32_t place = line * m_GroupNum; place < (line + 1) * m_GroupNum; ++place)
    {
        // place is the position along the content and, in a Circle, may be negative or run past
        // the data; index is the item shown there. The object follows from place: with 10 objects,
        // place 12 takes over object 2.
        const int32_t index = mModeType == Circle ? Modulo(place, m_MaxNum) : place;
        if (index < m_MaxNum) Place(items[static_cast<size_t>(Modulo(place, count))], place, index, line);
        if (isEndInView != (index >= m_MaxNum)) NoItem(isEndInView = !isEndInView);
    }
}

void ZCScrollRect::Extend(float line)
{
    const int32_t end = cachedLines + static_cast<int32_t>(line - 0.5f);
    if (shownLine >= end) return;
    // Starts with the last line made, which is filled again. Once shownLine has reached lines, the
    // loop below finds nothing to do.
    const int32_t first = std::max(0, shownLine);
    shownLine = std::min(end, lines);
    const int32_t last = std::min((shownLine + 1) * m_GroupNum, m_MaxNum);
    for (int32_t index = first * m_GroupNum; index < last; ++index)
    {
        if (index >= static_cast<int32_t>(items.size()))
        {
            objects.Add();
            // May move the items in memory, so pointers from GetSelectGroup must not be kept
            // across frames.
            items.push_back({objects.Last()});
        }
        Place(items[static_cast<size_t>(index)], index, index, index / m_GroupNum);
    }
}

void ZCScrollRect::Place(ScrollItem& item, int32_t place, int32_t index, int32_t line)
{
    item.m_Index = index;
    // In a Circle this goes on counting past the data, so MoveToNext can keep its direction.
    item.m_GroupIndex = line;
    layout.Init(mComponent.Get());
    layout.HandTool(place, *item.m_GameObject);
    Fill(item);
}

void ZCScrollRect::Fill(ScrollItem& item)
{
    // Has to live until UpdateEvent returns: lists with a second handler don't pass on what a
    // control reports while its row is being filled.
    std::optional<Row::Filling> filling;
    if (Row* row = item.GetComponent<Row>())
    {
        row->SetIndex(item.m_Index);
        filling.emplace(*row);
    }
    UpdateEvent(item);
}

void ZCScrollRect::ReplaceAll()
{
    // Before the first lines are shown, the items have no index of their own yet.
    if (mIsInit && shownLine != noLine)
        for (ScrollItem& item : items) Fill(item);
}

// ---- Going to a line

void ZCScrollRect::SelectGroup(int32_t line, bool immediately)
{
    // SetUp comes back with the stored line and goes there at once, whatever was asked for here.
    if (!mIsInit || !view)
    {
        mStartGroup = line;
        return;
    }
    if (mModeType == None || mModeType == Asy)
        line = std::clamp(line < 0 ? lines - 1 : line, 0, std::max(0, lines - 1));
    target = PlaceOf(line);
    if (view->movement != ScrollMovement::Unrestricted)
    {
        // Beyond its ends the view would pull back.
        const float longest = Along(Direction(), view->Content()->Area().Size()) - ViewLength();
        target = std::clamp(target, 0.0f, std::max(0.0f, longest));
    }
    // Lets Settle run after the jump or glide, which is how CenterEvent learns of the new line.
    mayRest = true;
    isResting = false;
    isGliding = !immediately;
    if (isGliding) return;
    // Left-over speed would carry the content away from the target.
    view->SetVelocity({});
    ScrollTo(target);
    Refresh();
}

void ZCScrollRect::MoveToNext(int32_t offset)
{
    // centre is -1 until Settle has chosen an item, so without a CenterEvent listener this does
    // nothing.
    if (centre >= 0) SelectGroup(items[static_cast<size_t>(centre)].m_GroupIndex + offset, false);
}

ZCScrollRect::ScrollItem* ZCScrollRect::GetSelectGroup()
{
    if (!view) return nullptr;
    if (CenterEvent.HasAny()) return centre >= 0 ? &items[static_cast<size_t>(centre)] : nullptr;
    const auto line = static_cast<int32_t>((Scrolled() - PlaceOf(0)) / layout.m_SpaceDis);
    const auto found =
        std::find_if(items.begin(), items.end(), [line](const ScrollItem& item) { return item.m_GroupIndex == line; });
    return found == items.end() ? nullptr : &*found;
}

bool ZCScrollRect::Glide()
{
    // Unscaled time keeps the glide going while the game is paused. speed carries over from frame
    // to frame.
    ScrollTo(SmoothDamp(Scrolled(), target, speed, glideSeconds, Time::UnscaledDeltaSeconds()));
    if (std::fabs(target - Scrolled()) >= arrived) return false;
    ScrollTo(target);
    speed = 0;
    return true;
}

// ---- Coming to rest

void ZCScrollRect::Settle()
{
    // Works over several frames: once the list is slow, the first call picks the line and stops
    // the view, and later calls glide there. On arrival mayRest goes off until the next drag,
    // scroll or SelectGroup.
    if (!mayRest || items.empty() || std::fabs(Along(Direction(), view->Velocity())) >= restingSpeed) return;
    if (!isResting)
    {
        view->SetVelocity({});
        centre = NearestToCentre();
        target = PlaceOf(items[static_cast<size_t>(centre)].m_GroupIndex);
        isResting = true;
    }
    else if (Glide())
    {
        mayRest = isResting = false;
        view->SetVelocity({});
        ScrollItem& item = items[static_cast<size_t>(centre)];
        if (std::exchange(toldLine, item.m_GroupIndex) != item.m_GroupIndex) CenterEvent(item);
    }
}

int32_t ZCScrollRect::NearestToCentre() const
{
    const int32_t current = centre >= 0 ? items[static_cast<size_t>(centre)].m_GroupIndex : noLine;
    const float scrolled = Scrolled();
    // With lines of 100, a drag of 30 away from the current line scores 30 + 50 = 80 for it and 70
    // for the next, which wins.
    const auto distance = [&](const ScrollItem& item)
    {
        // A short drag is meant to go on to the next line.
        const float extra = item.m_GroupIndex == current ? layout.m_SpaceDis / 2 : 0;
        return std::fabs(PlaceOf(item.m_GroupIndex) - scrolled) + extra;
    };
    const auto nearest = std::min_element(items.begin(), items.end(), [&](const ScrollItem& a, const ScrollItem& b)
                                          { return distance(a) < distance(b); });
    return static_cast<int32_t>(nearest - items.begin());
}

// Nothing may pull at the content while it is held; OnEndDrag allows resting again.
void ZCScrollRect::OnBeginDrag(PointerEvent&) { mayRest = isResting = isGliding = false; }

void ZCScrollRect::OnScroll(PointerEvent&)
{
    // A wheel has no end event, so resting is allowed at once and Settle waits for the speed to
    // drop.
    isResting = isGliding = false;
    mayRest = true;
}
