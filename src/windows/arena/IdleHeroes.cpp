/*
 * Keeps a page listing the city's idle heroes with one of them selected, and shows that hero's
 * portrait, troops and figures. Begin empties the page. Load rebuilds the list from CityManage and
 * ends in Choose, as a click on a row does by way of Pick. Choose redraws the rows and hands the
 * hero to SelectHero. The picked id outlives a reload, while tranheroId follows the hero on
 * display.
 */
#include "windows/arena/IdleHeroes.h"
#include "common/Colours.h"
#include "heroes/HeroRules.h"
#include "records/online/CityManage.h"
#include "records/online/States.h"
#include "ui/blocks/HeroRow.h"
#include "windows/battle/Portraits.h"
#include "windows/shops/Offers.h"

void IdleHeroes::Begin(bool inDetail)
{
    isDetailed = inDetail;
    heroes.clear();
    tranindex = 0;
    F_TranHero->Refurbish(0);
    ShowNobody();
    F_NoHero.SetActive(false);
}

void IdleHeroes::Load()
{
    heroes.clear();
    for (const auto& hero : CityManage::Instance().mHeroInfoList)
        if (HeroState{hero->state} == HeroState::InCityIdle) heroes.push_back(hero);
    // Quality decides first and level breaks ties, both descending: quality 3 at level 10 stands
    // before quality 2 at level 50. Full ties keep the order of CityManage, so rows don't jump
    // between reloads.
    std::ranges::stable_sort(heroes, std::greater(),
                             [](const auto& hero) { return std::pair{hero->quality, hero->lv}; });

    if (heroes.empty()) ShowNobody();
    F_NoHero.SetActive(heroes.empty());
    F_NoHero->SetKey(HeroRules::WhyNobodyIsFree());
    if (picked == 0 && !heroes.empty()) picked = heroes.front()->id;
    const auto his = std::ranges::find(heroes, picked, &HeroInfo::id);
    // When the picked hero is not idle, row 0 is shown but picked keeps his id, so a later Load
    // selects him again once he is back.
    Choose(his == heroes.end() ? 0 : static_cast<int32_t>(his - heroes.begin()));
}

void IdleHeroes::ShowRow(int32_t index, HeroRow& row) { row.Show(*heroes[index]).SetChosen(index == tranindex); }

void IdleHeroes::Pick(int32_t index)
{
    picked = heroes[index]->id;
    Choose(index);
}
void IdleHeroes::Choose(int32_t index)
{
    // Set before the list is refreshed, because ShowRow compares each row with it.
    tranindex = index;
    F_TranHero->Refurbish(static_cast<int32_t>(heroes.size()));
    // With an empty list the index is 0 and the size is 0, so nobody is selected and what
    // ShowNobody left stays.
    if (index < std::ssize(heroes)) SelectHero(*heroes[index]);
}

void IdleHeroes::SelectHero(const HeroInfo& hero)
{
    using Offers::Labelled;
    tranheroId = hero.id;
    F_TranHead.SetActive(true);
    Portraits::ShowHero(*F_TranHead, hero.proId);
    F_TroopsContent->Show(hero);
    if (!isDetailed)
    {
        F_HeroHpText->SetText(Labelled("2096", hero.curHp));
        F_HeroMpText->SetText(Labelled("2097", hero.curMp));
        return;
    }
    F_HeroNameText->SetText(ZCommonFunction::HeroQualityColor(hero.name, hero.quality));
    F_HeroLvText->SetText(Labelled("83", hero.lv));
    F_HeroHpText->SetText(Labelled("2096", fmt::format("{}/{}", hero.curHp, hero.totalHp)));
    F_HeroMpText->SetText(Labelled("2097", fmt::format("{}/{}", hero.curMp, hero.totalMp)));
}

void IdleHeroes::ShowNobody()
{
    tranheroId = 0;
    F_TroopsContent->Show(std::vector<ZModel::HeroSoldier>());
    F_TranHead.SetActive(false);
    for (const auto* text : {&F_HeroNameText, &F_HeroLvText, &F_HeroHpText, &F_HeroMpText}) (*text)->SetText("");
}
