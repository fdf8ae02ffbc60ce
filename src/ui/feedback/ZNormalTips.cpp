#include "engine/controls/ZCText.h"
#include "engine/time/Time.h"
#include "framework/window/ZBasePlane.h"
#include "framework/window/ZTipsManger.h"
#include "ui/tween/ZTween.h"

#include <deque>
#include <set>

/// The window of short tips: each rises, stays a moment and goes; those that come together follow one another.
class ZNormalTips final : public ZBasePlane
{
public:
    void Init(const Args& args) override
    {
        mMainPlane->GetFObject("F_Item")->SetActive(false);
        mParmas.clear();
        openPool(OT_Normal, args);
        StartRoutine(ShowAll());
    }
    void openPool(OpenType, const Args& args) override
    {
        // Every tip begins with an empty mesh.
        mMsgMesh.RegEvent("MoveSceneClearEvent", [this](const Args&) { CloseMySelf(false); });
        const auto tip = args.Get<TipsParams>(0);
        if (std::exchange(saidIn, Time::FrameCount()) != Time::FrameCount()) said.clear();
        if (said.insert(tip.Context).second) mParmas.push_back(tip);
    }

private:
    Routine ShowAll()
    {
        while (shown > 0 || !mParmas.empty())
        {
            if (!mParmas.empty())
            {
                Show(mParmas.front().Context);
                mParmas.pop_front();
            }
            co_await Seconds(0.3f);
        }
        CloseMySelf(false);
    }

    void Show(const std::string& text)
    {
        SceneObject& item = mMainPlane->GetFObject("F_Item")->Clone();
        item.SetActive(true);
        ++shown;
        SceneObject& back = *item.Find("S_Back");
        auto& label = *item.Find("S_Text")->Get<ZCText>();
        label.SetText(text);
        const float height = label.WantedSize(Axis::Y);
        const Vector2 size{450, height * 1.5f + (height < 30 ? 15 : 0)};
        RectTransform rect = *back.Rect();
        rect.SetSizeDelta(size);
        back.SetRect(rect);
        for (SceneObject* other : item.Parent()->Children()) // those that still rise make room
            if (other != &item && other->IsActiveSelf())
                ZTween::ZOMove(*other->Find("S_Back"), {0, size.y + 6}, true).SetDuration(0.25f);
        latest = &item;
        const float more = height < 30 ? 0 : height / 20 - 1; // seconds, to read several lines
        ZTween::ZOMove(item, {0, 150}, true)
            .SetDuration(1.5f)
            .SetEaseMode(PM_EaseOutQuart)
            .SetOnComplete(this, [this, more, shownItem = Handle<SceneObject>(&item)](int32_t)
                           { StartRoutine(Remove(shownItem, more)); });
    }
    /// A long one stays until it is read, but makes room for the next.
    Routine Remove(Handle<SceneObject> item, float more)
    {
        co_await Seconds(1);
        for (; more > 0 && latest.Get() == item.Get(); more -= Time::DeltaSeconds()) co_await NextFrame();
        if (item) item->Destroy();
        --shown;
    }

    std::deque<TipsParams> mParmas; // still to show
    int32_t shown = 0;
    Handle<SceneObject> latest;
    // In this frame: a drag over the map is refused once, and not for each of its cells.
    std::set<std::string> said;
    int64_t saidIn = -1;
};
COMPONENT(ZNormalTips)
