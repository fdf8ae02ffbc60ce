/*
 * Plays the guide's steps in its window. Init registers the window, connects its buttons and shows
 * the first step; later ones come through Next, which stops the running routines and hands the
 * following id to SetInfo. SetInfo saves the progress, runs the step's action and starts two
 * routines side by side: Playdelay reveals the step after its delay, and PlayFun moves on when its
 * time is up. Taps on the hole go to ClickRayButon, which presses the control below and then goes
 * on. All of them work on mNovice, the current row.
 */
#include "activities/guide/NovicePlane.h"

#include "activities/guide/NoviceManager.h"
#include "common/Texts.h"
#include "config/tables/ActivityTables.h"
#include "engine/controls/Canvas.h"
#include "engine/controls/ZCButton.h"
#include "engine/controls/ZCText.h"
#include "engine/controls/ZCToggle.h"
#include "engine/files/Settings.h"
#include "framework/Debuge.h"
#include "framework/ZUniversalFunction.h"
#include "records/online/CityManage.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"
#include "ui/blocks/TakesEscape.h"
#include "ui/controls/ZCommonBt.h"

COMPONENT(NovicePlane)

namespace
{
enum StepType : int32_t
{
    Unseen = 1,
    Dialog,
    Pointer
};

/// By a step's `pos_type`. With the last one, its place and size are hundredths of the scene's units.
constexpr Vector2 mAnchors[] = {{0.5f, 0.5f}, {0, 1}, {0.5f, 1}, {1, 1}, {0, 0.5f},   {0.5f, 0.5f},
                                {1, 0.5f},    {0, 0}, {0.5f, 0}, {1, 0}, {0.5f, 0.5f}};
// The last index of mAnchors, and the upper limit that SetBtInfo checks against. A new anchor must
// go before it, and this number must grow with it.
constexpr int32_t inScene = 10;

Vector2 PairOf(const auto& cell)
{
    return cell.size() < 2 ? Vector2() : Vector2{static_cast<float>(cell[0]), static_cast<float>(cell[1])};
}

/// A step's `condition`: empty or 0 for any button, 1 for one that does something, and behind a comma its name.
bool MayClick(std::string_view condition, const SceneObject& button)
{
    // "1,Buy" splits into kind "1" and the name "Buy", which must equal the button's own. Without
    // a comma the whole text is the kind and any name will do. A ZCommonBt must also have a
    // listener; a button without that component passes.
    const size_t comma = condition.find(',');
    const std::string_view kind = condition.substr(0, comma);
    if (kind != "1") return kind.empty() || kind == "0";
    const auto* common = button.Get<ZCommonBt>();
    return (comma == condition.npos || condition.substr(comma + 1) == button.Name()) &&
           (!common || common->nBtEvent.HasAny());
}

/// Where a beginner who quits goes on: with the last step that began on the main screen, as nothing else is open then.
void Keep(const noviceProperty* step)
{
    RoleManager& roles = RoleManager::Instance();
    if (CityManage::Instance().mUserData.lv > 1 || roles.mGamePattern != GamePattern::CityPattern) return;
    // No step means that the chain is over. The record is then marked as finished, which makes
    // PlayNovice look for a following chain instead of repeating this one.
    if (step)
        roles.mDataNovice.Init(step->ID32());
    else
        roles.mDataNovice->mNovice.isFinish = true;
    roles.mDataNovice.SaveSoon();
}
} // namespace

// The name must exist in the window's layout, as callers use the result without a check.
SceneObject& NovicePlane::Part(std::string_view name) const { return *Handle<SceneObject>(Object().Find(name)); }

void NovicePlane::Init(const Args& args)
{
    // Comes before SetInfo, because the first step's action may already reach this window through
    // the manager.
    NoviceManager::Instance().mNovicePlane = this;
    for (const char* button : {"F_MaskButton", "F_NextButton"})
        Part(button).Get<ZCommonBt>()->nBtEvent.Set(this, [this](ZCommonBt*) { Next(); });
    Part("F_MaskPit").Get<ZCommonBt>()->nBtEvent.Set(this, [this](ZCommonBt*) { ClickRayButon(); });
    Part("F_NextButton").SetActive(Settings::Flag("build.editor"));
    SetInfo(args.Get<int32_t>(0));
}

const noviceProperty* NovicePlane::Next()
{
    // Otherwise the timer of the step being left could still fire and skip the new one. PlayFun
    // itself calls Next, as its last act.
    Routines::StopAll(this);
    return SetInfo(mNovice ? mNovice->next_id : 0);
}

const noviceProperty* NovicePlane::SetInfo(int32_t id)
{
    const bool isOver = id < 1 || noviceAsset::Instance().ProList.empty();
    mNovice = isOver ? nullptr : &noviceAsset::Instance().GetProperty(id);
    Keep(mNovice);
    if (isOver)
    {
        CloseMySelf(false);
        return nullptr;
    }
    Debuge::Log(fmt::format("新手ID={}", id));
    const noviceProperty& step = *mNovice;
    Part("F_MaskEventPanel").SetActive(step.next_time != -1);
    Part("F_ShowPlane").SetActive(step.type != Unseen);
    // Hidden until Playdelay has waited out the step's delay and turns on what its type needs.
    for (const char* part : {"F_MaskButton", "F_MaskPlane", "F_Big_Said", "F_Arrow"}) Part(part).SetActive(false);

    const auto& actions = NoviceManager::Instance().MarkFuns;
    // Runs before the routines start, so that a wait flag set by the action is in place when
    // Playdelay checks it.
    if (const auto action = actions.find(step.jump); action != actions.end()) action->second(step);
    // The action may have closed the window, and then no routine may start on it.
    if (GetIsClose()) return nullptr;
    if (step.next_time > 0) StartRoutine(PlayFun(step.next_time));
    StartRoutine(Playdelay());
    return &step;
}

// With 3 seconds and a target that can be pressed, it looks again after 3, 6, 9 and so on, and
// moves on once the target is gone or refuses presses. With 0 it waits once and doesn't look.
Routine NovicePlane::PlayFun(float seconds)
{
    do co_await Seconds(seconds);
    while (seconds > 0 && WaitsForTarget());
    Next();
}

Routine NovicePlane::Playdelay()
{
    co_await Seconds(mNovice->delay > 0.001f ? mNovice->delay : 0.5f);
    if (mNovice->type == Pointer)
    {
        for (const char* part : {"F_Arrow", "F_MaskPlane"}) Part(part).SetActive(true);
        Part("F_DesImg").SetActive(!mNovice->dialog.empty());
        Part("F_BtnDesText").Get<ZCText>()->SetText(ZCommonFunction::TranslationChamgeString(mNovice->dialog));
        // Places the hole first, as Target searches beneath it.
        SetBtInfo();
        // A button that never comes: the last press was refused, and what it has answered lies behind this plane.
        for (int32_t tries = 0; mNovice->condition.starts_with("1,") && !Target(); ++tries)
        {
            // Five pauses of half a second: the guide gives up after about 2.5 seconds without a
            // target.
            if (tries == 5) co_return CloseMySelf(false);
            co_await Seconds(0.5f);
        }
    }
    else if (mNovice->type == Dialog)
    {
        for (const char* part : {"F_Big_Said", "F_MaskButton"}) Part(part).SetActive(true);
        Part("F_desc_B").Get<ZCText>()->SetKey(mNovice->dialog);
    }
    co_await NextFrame();
    // A step that isn't held ends here and is carried on by a tap or by its own PlayFun. A held
    // one goes on by itself as soon as the flag is cleared.
    if (!mIsWait) co_return;
    co_await Until([this] { return !mIsWait; });
    co_await PlayFun(0);
}

void NovicePlane::SetBtInfo()
{
    // Misses count per pointing step, so those of an earlier one don't add up with these.
    misses = 0;
    const noviceProperty& step = *mNovice;
    if (step.pos_type < 0 || step.pos_type > inScene) return;
    const Vector2 place = PairOf(step.uibutton_pos);
    Vector2 size = PairOf(step.uibutton_size);
    if (step.pos_type == inScene)
    {
        // A size of 250 is 2.5 scene units. The difference of two converted points leaves a pure
        // length without the camera's offset, and the division takes out the window's own scale.
        const Vector2 span = ZUniversalFunction::WorldToUIPoint(size / 100) - ZUniversalFunction::WorldToUIPoint({});
        size = Vector2{std::abs(span.x), std::abs(span.y)} / Object().ToWorld().xx;
    }
    // Nearly square sizes become square by the larger side: 100 by 94 turns into 100 by 100, while
    // 100 by 80 stays.
    if (std::abs(size.x - size.y) <= 10) size.x = size.y = std::max(size.x, size.y);

    for (SceneObject* part : {&Part("F_MaskPit"), &Part("F_Arrow")})
    {
        RectTransform rect{.anchorMin = mAnchors[step.pos_type], .anchorMax = mAnchors[step.pos_type]};
        rect.SetSizeDelta(size);
        rect.SetAnchoredPosition(place);
        part->SetRect(rect);
        // In the scene the anchored place set above is replaced by the converted point; z is kept,
        // so the part stays at its depth.
        if (step.pos_type == inScene)
            part->SetWorldPosition({ZUniversalFunction::WorldToUIPoint(place / 100), part->WorldPosition().z});
    }
    if (!step.btn_hint_pos.empty()) Part("F_DesImg").SetPosition(PairOf(step.btn_hint_pos));
    Part("F_Back_Ani").SetRotation(static_cast<float>(step.arrow_rot));
    const SceneObject* target = Target();
    // The hole takes Escape just when the control below does. This is set anew for a pointing
    // step, after the hole has moved.
    Part("F_MaskPit").Get<TakesEscape>()->SetEnabled(target && target->Get<TakesEscape>());
}

// Only the hole's centre is examined, so a tap near its edge still means the control under the
// middle. The guide's own parts are passed over, and so are buttons directly under the reward
// window; a toggle counts wherever it is.
SceneObject* NovicePlane::Target() const
{
    for (SceneObject* hit : Canvas::FindAt(Canvas::AreaOnScreen(Part("F_MaskPit")).Centre()))
        if (!hit->IsBelow(Object()) &&
            (hit->Get<ZCToggle>() || (hit->Get<ZCButton>() && hit->Parent()->Name() != "UI/RewardGetPlane")))
            return hit;
    return nullptr;
}

bool NovicePlane::WaitsForTarget() const
{
    // The last step doesn't wait, as no other builds on it.
    if (mNovice->type != Pointer || mNovice->next_id < 1) return false;
    const SceneObject* target = Target();
    return target && (target->Get<ZCToggle>() || MayClick(mNovice->condition, *target));
}

void NovicePlane::ClickRayButon()
{
    Debuge::Log("进入射线");
    const Handle<NovicePlane> self = this; // what is clicked may close any window
    const auto goOn = [self]
    {
        if (self && !self->GetIsClose()) self->Next();
    };
    SceneObject* target = Target();
    if (auto* toggle = target ? target->Get<ZCToggle>() : nullptr)
    {
        // A toggle that is already on has its listeners called directly, so that the tap counts
        // there as well.
        toggle->IsOn() ? toggle->changed(true) : toggle->SetOn(true);
        return goOn();
    }
    if (target)
    {
        // A refused button keeps the step as it is, and the tap isn't counted as a miss.
        if (!MayClick(mNovice->condition, *target)) return;
        target->Get<ZCButton>()->clicked();
        return goOn();
    }
    // Nothing lies under the hole. A step with a time is skipped at once; one without would hold
    // the player, so the third such tap closes the guide.
    if (mNovice->next_time > 0.001f)
        Next();
    else if (++misses == 3)
        CloseMySelf(false);
}
