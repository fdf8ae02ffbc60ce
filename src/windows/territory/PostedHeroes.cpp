/*
 * Opens a hero's details, the menu on a posted hero and the offer of one more place. The functions
 * keep no state: each opens a window or question, and the requests are sent from its callback.
 */
#include "windows/territory/PostedHeroes.h"

#include "common/Questions.h"
#include "common/Requests.h"
#include "common/Texts.h"
#include "framework/window/SceneManager.h"
#include "protocol/C2F_AddCityDefenseHeroWorkNum.h"
#include "protocol/C2F_CityDefenseSetting.h"
#include "protocol/C2F_RecruitPlayerHero.h"
#include "records/online/CityManage.h"
#include "ui/controls/ZCommonBt.h"

using ZCommonFunction::TranslationString;

void PostedHeroes::View(int64_t heroId)
{
    SceneManager::Instance().ShowWindos("UIPanel/QPH/HeroAttInfoPanel", WT_NoClose, {heroId});
}

void PostedHeroes::OpenMenu(int64_t uid, int64_t heroId)
{
    const bool isOwn = uid == CityManage::Instance().mUserData.uid;
    // Captures by value, as the choice is made after OpenMenu has returned.
    const auto choose = [=](int32_t index, ZCommonBt&)
    {
        // The first entry opens the details of a hero found in the player's own records; for
        // another a request goes to the server instead.
        if (index == 0 && CityManage::Instance().GetHeroble(heroId))
            View(heroId);
        else if (index == 0)
            ZCommonFunction::Send(C2F_RecruitPlayerHero{.uid = uid, .heroId = heroId});
        else
            ZCommonFunction::Send(C2F_CityDefenseSetting{.heroId = heroId, .state = 1});
    };
    // Only the wording differs between own and allied heroes; the second entry sends the same
    // request for both.
    BarItemBtn::Ask({},
                    {.mAction = choose,
                     .TextList = {TranslationString("查看英雄"), TranslationString(isOwn ? "解除英雄" : "遣返英雄")}});
}

void PostedHeroes::OfferPlace(Owner owner, int32_t state)
{
    // In the order of `state`, which counts from 1: state 2 takes the second question. `at` throws
    // for a state outside 1 to 3.
    constexpr std::array questions{"你确定要花费1000点券增加一个驻防位吗,增加成功后可再驻防一位英雄？",
                                   "你确定要花费1000点券增加一个修筑工位吗,增加成功后可再派遣一位英雄？",
                                   "你确定要花费1000点券增加一个训练工位吗,增加成功后可再派遣一位英雄？"};
    HintData::Ask(owner, {.describe = TranslationString(questions.at(state - 1)),
                          .mConfirm = [=] { ZCommonFunction::Send(C2F_AddCityDefenseHeroWorkNum{.state = state}); },
                          .ava = 1000});
}
