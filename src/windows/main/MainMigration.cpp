/*
 * Runs a cycle for each batch of migrants: a countdown drawn as the button's fill, then a pulse
 * until they are let in, by a press or by the check made every second. InitMovePeople starts the
 * cycle; InitPeopleMoveToCity ends it and asks for the next. Separate routines beside it show the
 * two hints.
 */
#include "city/buildings/Site.h"
#include "city/economy/Migration.h"
#include "common/DialogManager.h"
#include "engine/controls/ZCImage.h"
#include "engine/time/Time.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "framework/window/HotfixComponent.h"
#include "framework/window/ZTipsManger.h"
#include "framework/ZEngine.h"
#include "records/online/CityManage.h"
#include "ui/controls/ZCommonBt.h"
#include "windows/main/Hud.h"

/// The block of the main screen, and of the union's farm, with the button that lets migrants in once its countdown has
/// run out. It pulses for them, but not behind an open window.
class MainMigration final : public HotfixComponent
{
    Control<ZCommonBt> mPeopleBtn{this, "F_PeopleBtn", &MainMigration::LetIn};
    Control<ZCImage> mPeopleMethod{this, "F_PeopleMethod"};
    Control<SceneObject> mDel{this, "F_Del"};
    Control<SceneObject> F_MonthHint{this, "F_MonthHint"};
    Control<SceneObject> F_LossHint{this, "F_LossHint"};
    Control<ZCommonBt> F_LossHintButton{this, "F_LossHintButton", &MainMigration::DismissLossHint};

    static const UserData& Lord() { return CityManage::Instance().mUserData; }

    bool AddResEvent() override
    {
        On("CityPeopleMoveTimerEvent", &MainMigration::InitMovePeople);
        return true;
    }
    bool AddAction() override
    {
        InitMovePeople();
        if (!Site::IsUnionFarm() && Hud::HasOffers()) StartCoroutine(MovePeopleHintText());
        StartCoroutine(UpdateLiuMing());
        if (ZLoadSceneManager::Instance().mCurGameProgress == GP_City) StartCoroutine(UpdatePeopleLoss());
        return true;
    }

    void InitMovePeople()
    {
        // The pulse counts as running too, so an event can neither start a second cycle nor cut
        // short one that is ready.
        if (cycle.IsRunning()) return;
        std::optional<float> wait = Migration::NextWait();
        // The exchange comes last in the condition, so the short first wait is used up only when
        // it is really granted.
        if (wait && Site::IsUnionFarm() && Lord().lv == 1 && std::exchange(ismovepeoplefirst, false)) wait = 1;
        mDel->SetActive(!wait);
        // Without a wait the button stays below level 45, where a press tells what is missing;
        // from 45 on it is hidden.
        mPeopleBtn->Object().SetActive(wait || Lord().lv < 45);
        mPeopleMethod->SetFillAmount(0);
        if (wait) cycle = StartCoroutine(CountDownAndPulse(*wait));
    }
    Routine CountDownAndPulse(float total)
    {
        // Resumes from the shared count: with 45 of 60 seconds waited, the fill starts at 0.25. If
        // the count has already reached the total, the loop is skipped, which also rules out a
        // division by zero.
        for (; waited < total; waited += Time::DeltaSeconds())
        {
            mPeopleMethod->SetFillAmount(1 - waited / total);
            co_await NextFrame();
        }
        mPeopleMethod->SetFillAmount(0);
        isReady = true;
        for (float swings = 0;; swings += Time::DeltaSeconds() / 0.3f)
        {
            // One swing takes 0.3 seconds: the scale is 1 at the start, 1.1 after 0.3 seconds and
            // 1 again after 0.6.
            ScaleButton(ZTipsManger::CanRead() ? 1.1f - 0.1f * std::abs(std::fmod(swings, 2.f) - 1) : 1);
            co_await NextFrame();
        }
    }
    void ScaleButton(float scale) { mPeopleBtn->Object().SetScale({scale, scale}); }

    void LetIn()
    {
        if (!isReady)
            DialogManager::ShowTips(cycle.IsRunning()     ? "下一批移民还在路上。"
                                    : Site::IsUnionFarm() ? "没有空房：点“找空地”，买下地皮建民居。不连道路，就没人住。"
                                                          : "没有空房：多建民居，或点开民居看缺什么。");
        InitPeopleMoveToCity();
    }
    void InitPeopleMoveToCity()
    {
        // Does nothing before the countdown is over, so LetIn and UpdateLiuMing may call it at any
        // time. The cycle must be stopped before InitMovePeople, which would otherwise return at
        // once, and the scale reset, as the pulse may stop in mid-swing.
        if (!std::exchange(isReady, false)) return;
        cycle.Stop();
        waited = 0;
        ScaleButton(1);
        Migration::InitPeopleMoveToCity();
        InitMovePeople();
    }
    /// Whoever has bought off the adverts needn't press.
    Routine UpdateLiuMing()
    {
        while (true)
        {
            co_await Seconds(1);
            if (Lord().NoAd) InitPeopleMoveToCity();
        }
    }
    Routine MovePeopleHintText()
    {
        if (Lord().isMonth) co_return;
        while (Lord().lv < 5) co_await Seconds(5);
        co_await Seconds(30);
        F_MonthHint->SetActive(true);
        co_await Seconds(60);
        F_MonthHint->SetActive(false);
    }

    Routine UpdatePeopleLoss()
    {
        while (true)
        {
            co_await Seconds(10);
            if (Migration::UpdatePeopleLoss()) LoadLossHint();
        }
    }
    void LoadLossHint()
    {
        // Spares players below level 10 on this one platform. A dismissal holds for later blocks
        // as well, since mingxinbool is static.
        const bool isSpared = ZEngine::FindInstance()->gamePlatform == GamePlatform::Taptap && Lord().lv < 10;
        if (!mingxinbool && !isSpared) F_LossHint->SetActive(true);
    }
    void DismissLossHint()
    {
        mingxinbool = true;
        F_LossHint->SetActive(false);
    }

    static inline float waited = 0;         // seconds; they count on in the next city
    static inline bool mingxinbool = false; // the hint of low support was read
    RunningRoutine cycle;                   // counts down, then pulses until the migrants are let in
    bool isReady = false, ismovepeoplefirst = true;
};
PANEL(MainMigration)
