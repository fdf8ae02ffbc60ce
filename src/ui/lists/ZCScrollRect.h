#pragma once

#include "engine/controls/Layout.h"
#include "engine/controls/ZCScrollView.h"
#include "engine/input/PointerEvent.h"
#include "engine/Listeners.h"
#include "framework/ZUnitObject.h"
#include "ui/lists/ZGroup.h"

#include <memory>
#include <vector>

class ZCScrollRect;

/// Does more with a scrolling list in every frame.
class IScrollEx
{
public:
    virtual ~IScrollEx() = default;
    virtual void Init(ZCScrollRect& list) = 0; ///< whenever the list has been set up
    virtual void Update() = 0;
};

/// Scrolls through any number of rows with no more objects than fit into the view: a row that leaves it at one end is
/// filled anew at the other. Stands beside the ZCScrollView, whose content holds the object to copy. Rows follow each
/// other without a gap: what should lie between them belongs to the object.
///
///     list->SetGroup(5).SetCount(bag.size());
class ZCScrollRect final : public ZUnitObject, public DragHandler, public ScrollHandler
{
public:
    enum ScrollType : int32_t
    {
        None,   // the rows stay as they are
        Repeat, // rows are used again
        Asy,    // rows are made as they come into view, and kept
        Circle, // the last row is followed by the first
    };

    /// An object of the list and what it shows.
    struct ScrollItem
    {
        Handle<SceneObject> m_GameObject;
        int32_t m_Index = 0;      // of the data
        int32_t m_GroupIndex = 0; // the line it stands on

        template <class T>
        T* GetComponent() const
        {
            return PartOf<T>(*m_GameObject);
        }
    };

    // ---- Set by the template or the panel
    ScrollType mModeType = Repeat;
    int32_t m_GroupNum = 1;         // items in a line
    int32_t m_CacheLine = 1;        // lines of objects; 1: as many as fit
    int32_t m_MaxNum = 0;           // items
    int32_t mStartGroup = 0;        // the line to begin with
    float m_SpaceOffset = 0;        // room behind the last line
    float m_CenterOffset = 0;       // of the point where lines come to rest, from the middle of the view
    Handle<SceneObject> mComponent; // is copied; none: the content's first child
    MEMBERS(mModeType, m_GroupNum, m_CacheLine, m_SpaceOffset, m_CenterOffset, mComponent)
    bool mIsInit = false; // off: it is set up anew in the next frame

    Listeners<ScrollItem&> UpdateEvent{this}; // fills an item
    Listeners<ScrollItem&> CenterEvent{this}; // with a listener lines come to rest in the middle, which this tells
    Listeners<bool> NoItem{this};             // the end of the items has come into view, or has left it

    ZCScrollRect& SetMode(ScrollType mode) { return Set(mModeType, mode); }
    ZCScrollRect& SetGroup(int32_t perLine) { return Set(m_GroupNum, perLine); }
    ZCScrollRect& SetCache(int32_t lines) { return Set(m_CacheLine, lines); }
    ZCScrollRect& SetOffset(float offset) { return Set(m_SpaceOffset, offset); }
    ZCScrollRect& SetCenterOffset(float offset) { return Set(m_CenterOffset, offset); }
    ZCScrollRect& SetComponent(SceneObject* item) { return Set(mComponent, item); }
    ZCScrollRect& SetScroll(std::shared_ptr<IScrollEx> next) { return Set(extension, std::move(next)); }
    /// Shows so many items from the next frame on.
    ZCScrollRect& SetCount(int32_t count, int32_t startGroup = 0);
    /// The same list has changed, perhaps in length: it stays where it is scrolled to.
    void Renew(int32_t count);

    /// Sets it up now, if that is still to be done.
    void Begin();
    /// Fills the items in view anew.
    void ReplaceAll();
    /// Goes to a line, gliding or at once. A list that grows takes a negative one as its last.
    void SelectGroup(int32_t line, bool immediately);
    /// So many lines on from the one in the middle.
    void MoveToNext(int32_t offset);
    /// The item in the middle or, when lines don't rest there, the first of the upper line.
    ScrollItem* GetSelectGroup();
    std::vector<ScrollItem>& GetAllItem() { return items; }
    /// The object to copy; none before the content is there.
    SceneObject* Source() const;

    void OnLateUpdate() override;
    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent&) override {}
    void OnEndDrag(PointerEvent&) override { mayRest = true; }
    void OnScroll(PointerEvent& event) override;

private:
    template <class T>
    ZCScrollRect& Set(T& member, std::type_identity_t<T> value)
    {
        member = std::move(value);
        return *this;
    }

    void SetUp();
    bool Find();
    void MakeObjects();
    void Refresh();
    void Recycle(float line);
    void Extend(float line);
    void ShowLine(int32_t line);
    void Place(ScrollItem& item, int32_t place, int32_t index, int32_t line);
    void Fill(ScrollItem& item);

    Axis Direction() const { return view->vertical ? Axis::Y : Axis::X; }
    float ViewLength() const;
    int32_t LinesInView() const;
    /// How far the content has been scrolled from its beginning.
    float Scrolled() const;
    void ScrollTo(float distance);
    /// One frame's way to the target; true when it is there.
    bool Glide();
    /// How far to scroll to a line.
    float PlaceOf(int32_t line) const;
    void Settle();
    int32_t NearestToCentre() const;

    Handle<ZCScrollView> view;
    ZGroup<SceneObject> objects;
    std::vector<ScrollItem> items; // one for each object
    FGLayPosition layout;
    std::shared_ptr<IScrollEx> extension;

    int32_t lines = 0, cachedLines = 0; // of the list; that have objects
    int32_t shownLine = 0;              // the first one shown; with Asy the last one made
    bool isEndInView = false;

    bool mayRest = false;                      // lines come to rest once the list is slow
    bool isGliding = false, isResting = false; // on its way to a line; on its way to the nearest one
    float target = 0, speed = 0;
    int32_t centre = -1, toldLine = 0; // the item in the middle; the line that was told last
};
