/*
 * Shows a hero's condition, abilities and attribute points, with a button beside most facts that
 * acts on it. Show rebuilds the rows and binds the hero's id into their actions, while dismissal,
 * the change of looks and the nirvana stone read the current hero when pressed. Actions that cost
 * something go through a question or an item window before their request is sent. One time stamp,
 * shared by all pages of this kind, silences the question about the nirvana stone for a minute.
 */
#pragma once

#include "common/Colours.h"
#include "common/DialogManager.h"
#include "common/ServerTime.h"
#include "config/tables/HeroTables.h"
#include "engine/EnumName.h"
#include "engine/Log.h"
#include "protocol/C2F_DismissalHero.h"
#include "protocol/C2F_HeroWashAttCount.h"
#include "protocol/C2F_ResetHeroAttCount.h"
#include "protocol/C2S_SLGAddHeroHpMp.h"
#include "records/online/States.h"
#include "save/Holdings.h"
#include "windows/heroes/FactList.h"
#include "windows/heroes/PointsPage.h"
#include "windows/world/screen/UnitStatus.h"
#include <fmt/format.h>

/// Who a hero is, what can be done with him, and his attribute points.
class HeroFactsPage final : public PanelPage
{
public:
    void Show(const std::shared_ptr<HeroInfo>& shown)
    {
        using std::to_string;
        hero = shown;
        // Copied so that the row actions below keep the id they were made for, even if the page
        // shows another hero later.
        const int64_t id = hero->id;
        // Builds the action for a row: type 1 restores life and type 2 energy. The inner function
        // copies its values, as it runs long after this call has ended.
        const auto restore = [id](int32_t type, int32_t lost)
        { return [=] { Restore(lost, {.type = type, .heroId = id}); }; };
        // What is missing sets both the price on the button and the amount restored: 70 of 100
        // life gives 30 for each.
        const int32_t wounds = hero->totalHp - hero->curHp, fatigue = hero->totalMp - hero->curMp;
        F_TypeAtt->Show(
            {{"名字", ZCommonFunction::HeroQualityColor(hero->name, hero->quality), "改名",
              [=, this] { AskForName(this, ItemKind::HeroName, Renamed::Hero, id); }},
             {"1959", UnitStatus::StateOf(*hero), "解雇", [this] { Dismiss(); }},
             {"83", to_string(hero->lv), "洗点",
              [=, this] { AskForItem(this, ItemKind::PointWash, C2F_HeroWashAttCount{.heroId = id}); }},
             {"经验", fmt::format("{}/{}", hero->exp, HeroLvDataAsset::Instance().GetProperty(hero->lv).exp), "增加",
              [=, this] { AskForExperience(this, Taught::Hero, id); }},
             {"生命", fmt::format("{}/{}", hero->curHp, hero->totalHp), PriceToRestore(wounds), restore(1, wounds)},
             {"精力", fmt::format("{}/{}", hero->curMp, hero->totalMp), PriceToRestore(fatigue), restore(2, fatigue)},
             {"评分", to_string(hero->score), "洗髓",
              [=, this] { AskForItem(this, ItemKind::MarrowWash, C2F_ResetHeroAttCount{.heroId = id}); }}});
        F_BaseAttInfoObj->Show({{"攻击", to_string(hero->attack)},
                                {"带兵数", to_string(hero->troopsNumble)},
                                {"防御", to_string(hero->defense)},
                                {"内政能力", to_string(hero->internalAffairs)}});
        F_WirteAttInfoObj->Show(*hero);
    }

private:
    PageOf<FactList> F_TypeAtt{this, "F_TypeAtt"}, F_BaseAttInfoObj{this, "F_BaseAttInfoObj"};
    PageOf<PointsPage> F_WirteAttInfoObj{this, "F_WirteAttInfoObj"};
    Control<ZCommonBt> F_Look{this, "F_Look", &HeroFactsPage::ChangeLook};
    Control<ZCommonBt> F_Nirvana{this, "F_Nirvana", &HeroFactsPage::UseNirvanaStone};

    // Gives the text key of the first reason against dismissal, or nullptr if there is none.
    // Quality is tested first, then his state, his soldiers and last his ConsumableList, so a hero
    // with several obstacles reports them one at a time.
    const char* WhyHeStays() const
    {
        if (hero->quality >= 4) return "1799";
        if (HeroState{hero->state} != HeroState::InCityIdle)
        {
            Log::Info(fmt::format("State={}", EnumName(HeroState{hero->state})));
            return "1800";
        }
        if (hero->IsHaveSoldier()) return "1801";
        return hero->ConsumableList.empty() ? nullptr : "1802";
    }
    void Dismiss()
    {
        if (const char* refusal = WhyHeStays())
            DialogManager::ShowTips(refusal);
        else
            AskWhether(this, Words::Say("1803", {hero->name}), C2F_DismissalHero{.heroId = hero->id},
                       {.hint = Words::Say("1224")});
    }
    void ChangeLook()
    {
        OpenOver("UIPanel/QPH/HeroChangeAppearancePanel",
                 {hero->id, TavernAsset::Instance().GetProperty(hero->proId).sex});
    }
    void UseNirvanaStone()
    {
        constexpr int32_t stone = 16067, kind = ItemKind::MarrowWash;
        // The same request as the wash in the score row. It is copied into the question below, so
        // the answer applies to the hero shown when the button was pressed.
        const C2F_ResetHeroAttCount request{.heroId = hero->id};
        // Without a stone the window for the ordinary wash item opens instead, with an action that
        // does nothing, and a tip is shown; no request is sent from here.
        if (Holdings::InBag(stone) < 1)
        {
            TempBagNeedData::Ask(
                this, {.bagDatas = {kind}, .shopDatas = {kind}, .needNum = 0, .mAction = [](int32_t, int32_t) {}});
            DialogManager::ShowTips("1804");
        }
        else if (ZCommonFunction::GetNetworkTime() < xisuiTime)
            ZCommonFunction::Send(request);
        else
            HintData::Ask(this, {.hint = ZCommonFunction::TranslationString("1224"),
                                 .describe = ZCommonFunction::TranslationString(
                                     "消耗1枚涅槃石洗髓，确定吗？。使用后1分钟内洗髓不再弹出提示框。"),
                                 .mConfirm = [=]
                                 {
                                     // Set on confirmation, not when the question opens, so
                                     // declining leaves it unchanged. Confirmed at 1000, it
                                     // becomes 1060: a press at 1059 goes straight through, and
                                     // one at 1060 asks again.
                                     xisuiTime = ZCommonFunction::GetNetworkTime() + 60;
                                     ZCommonFunction::Send(request);
                                 }});
    }

    std::shared_ptr<HeroInfo> hero;
    // Static, so it holds across heroes and reopened windows until the program ends. Starting at 0
    // makes the first use ask.
    inline static int64_t xisuiTime = 0; // until then he isn't asked again
};
