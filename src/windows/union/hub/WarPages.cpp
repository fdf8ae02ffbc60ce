/*
 * Fills four pages of the union window: miracles, post houses, the siege and the nation's wars.
 * Each page first puts its data into a vector and then calls Refurbish with the vector's size, and
 * the row methods read that same vector by index. A vector that changes therefore needs a new
 * Refurbish. The siege page also keeps a chosen hero, whose id goes out with the request to enter,
 * while the wars page keeps the server's whole list and filters a copy of it.
 */
#include "common/CodeNames.h"
#include "config/tables/WorldTables.h"
#include "heroes/HeroRules.h"
#include "protocol/C2F_EnterTranscriptCity.h"
#include "protocol/C2F_NationMiracleWarList.h"
#include "protocol/C2F_OpenTranscriptCity.h"
#include "protocol/C2F_PostHouse.h"
#include "protocol/C2F_UnionHaveMiracle.h"
#include "protocol/NationMiracleInfo.h"
#include "windows/shops/Offers.h"
#include "windows/union/hub/HubPages.h"

namespace UnionWindows
{
namespace
{
const City_TradeProperty& SiteRow(int32_t proId) { return City_TradeAsset::Instance().GetProperty(proId); }
// The comparison is strict, so the siege is already over at the end time itself, and an end time
// of 0 reads as no siege.
bool IsSiegeOn() { return ZCommonFunction::GetNetworkTime() < Union().weiChengEndTime; }
} // namespace

// ---- Miracles

void MiraclesPage::SendMiraciePro() { ZCommonFunction::Send(C2F_UnionHaveMiracle{}); }

// Takes the reply by value, so that it can be moved into the page once the labels have been
// written from it.
void MiraclesPage::LoadMiracieItem(F2C_UnionHaveMiracle told)
{
    F_TotalText->SetText(Words::Labelled("2124", told.totalMir));
    F_FangTotalText->SetText(Words::Labelled("2125", told.fangTotalMir));
    F_XiangZhangText->SetText(Words::Labelled("2126", told.warCityId > 0 ? Say(SiteRow(told.warCityId).name) : ""));
    untilWar->Until(told.time);
    // A countdown that didn't start writes no time of its own to rely on, so the text is set to
    // zero here.
    if (!untilWar->IsRunning()) F_XiangZhangTimeText->SetText("00:00:00");
    // The labels above read `told`, so the move comes after them. It comes before Refurbish
    // because ShowMiracle looks up the city ids in the member.
    unionHaveMiracle = std::move(told);
    F_NoMiracle.SetActive(unionHaveMiracle.cityIds.empty());
    F_MiracieItem->Refurbish(static_cast<int32_t>(unionHaveMiracle.cityIds.size()));
}

void MiraclesPage::ShowMiracle(int32_t index, Miracle& row)
{
    row.S_Text1->SetKey(SiteRow(unionHaveMiracle.cityIds[index]).name);
}

// ---- Post houses

void PostHousesPage::PostHouse()
{
    // `posts` holds pointers into the table's own rows, not copies, so it is valid only as long as
    // ProList keeps its rows in place.
    posts.clear();
    for (const City_TradeProperty& site : City_TradeAsset::Instance().ProList)
        if (site.nation == Me().nationId && site.type == kPostHouse) posts.push_back(&site);
    for (const City_TradeProperty* post : posts) ZCommonFunction::Send(C2F_PostHouse{.proId = post->ID32()});
    // Draws the list at once with the openers known so far; SetOpener redraws it whenever a name
    // is set.
    LoadPostHouse();
}

void PostHousesPage::SetOpener(int32_t proId, const std::string& name)
{
    PostHouseDict[proId] = name;
    LoadPostHouse();
}

void PostHousesPage::LoadPostHouse() { F_PostHouse->Refurbish(static_cast<int32_t>(posts.size())); }

void PostHousesPage::ShowPost(int32_t index, Post& row)
{
    const std::string& opener = PostHouseDict[posts[index]->ID32()];
    row.S_Text1->SetKey(posts[index]->name);
    // The opener's name is the only sign that a post house is open: an empty one shows it as
    // closed.
    row.S_Text2->SetKey(opener.empty() ? "驿站关闭" : "开启中");
    row.S_Text3->SetText(opener);
}

void PostHousesPage::GoTo(int32_t index)
{
    const City_TradeProperty& post = *posts[index];
    SceneManager::Instance().CloseWindos("UIPanel/QPH/UnionPanel");
    MapWindows::GoToCell(post.x, post.y);
}

// ---- The siege

void SiegePage::LoadTranscript()
{
    heroes.clear();
    for (const auto& hero : CityManage::Instance().mHeroInfoList)
        if (HeroState{hero->state} == HeroState::InCityIdle) heroes.push_back(hero);
    // Best quality first, then highest level: quality 5 at level 10 stands before quality 4 at
    // level 60. Equal heroes keep the order of the city's list.
    std::ranges::stable_sort(heroes, std::greater(),
                             [](const auto& hero) { return std::pair(hero->quality, hero->lv); });
    // The choice is kept as a position and not as a hero, so after a reload it falls on whoever
    // now stands there.
    ChooseHero(tranindex);

    F_OpenTranBtn->setName(Say(IsSiegeOn() ? "2101" : "2142"));
    IsSiegeOn() ? S_TEndTimeText->Until(Union().weiChengEndTime) : S_TEndTimeText->Clear();
}

void SiegePage::ShowHero(int32_t index, HeroRow& row) { row.Show(*heroes[index]).SetChosen(index == tranindex); }

void SiegePage::ChooseHero(int32_t index)
{
    // ShowHero compares its row with tranindex, so this is set before the rows are redrawn.
    tranindex = index;
    F_TranHero->Refurbish(static_cast<int32_t>(heroes.size()));
    // A position past the end, as with an empty list, selects no hero and blanks the details.
    SelectHero(index < std::ssize(heroes) ? heroes[index].get() : nullptr);
}

void SiegePage::SelectHero(const HeroInfo* hero)
{
    MapWindows::ShowPortrait(*F_TranHead, hero ? hero->proId : 0);
    F_HeroNameText->SetText(hero ? ZCommonFunction::HeroQualityColor(hero->name, hero->quality) : "");
    F_HeroLvText->SetText(hero ? Words::Labelled("83", hero->lv) : "");
    F_HeroHpText->SetText(hero ? Words::Labelled("2096", OutOf(hero->curHp, hero->totalHp)) : "");
    F_HeroMpText->SetText(hero ? Words::Labelled("2097", OutOf(hero->curMp, hero->totalMp)) : "");
    // The lines above accept null and clear their texts; those below read the hero and need one.
    if (!hero) return;
    tranheroId = hero->id;
    F_TroopsContent->Show(*hero);
}

// The order of the branches matters: a running siege needs an idle hero, and opening one is
// offered only when none runs, and only to an officer. The price stands in the question alone; the
// request doesn't carry it.
void SiegePage::OpenOrEnter()
{
    if (IsSiegeOn() && heroes.empty())
        Tip(HeroRules::WhyNobodyIsFree());
    else if (IsSiegeOn())
        ZCommonFunction::Send(C2F_EnterTranscriptCity{.heroId = tranheroId});
    else if (IsOfficer(Union().officer))
        AskWhether(this, Say("开启匪兵围城需要花费500点券，确定开启吗?"), C2F_OpenTranscriptCity{});
    else
        Tip("1926");
}

void SiegePage::OnSiegeOver()
{
    // The clock is asked again, so an end time that still lies ahead is not wiped.
    if (auto& own = CityManage::Instance().mUnion; own && !IsSiegeOn()) own->weiChengEndTime = 0;
    LoadTranscript();
}

// ---- The nation's wars

void MiracleWarsPage::LoadMiracleWar()
{
    // Without a list this only asks for one; Take stores the answer and calls this again to draw
    // it. Later calls use the stored list and send nothing.
    if (!MiracleTemp) return void(ZCommonFunction::Send(C2F_NationMiracleWarList{}));
    // The filter works on a copy, so the wars of the other types are still there when another
    // button is chosen.
    shown = MiracleTemp->infos;
    // The button's index is compared directly with the war's type, so the buttons must stand in
    // the order of the type numbers.
    std::erase_if(shown, [mirtype = F_MirButtons->Index()](const auto& war) { return war.type != mirtype; });
    F_NoWar.SetActive(shown.empty());
    F_UnionListObj->Refurbish(static_cast<int32_t>(shown.size()));
}

void MiracleWarsPage::Take(F2C_NationMiracleWarList told)
{
    MiracleTemp = std::move(told);
    LoadMiracleWar();
}

void MiracleWarsPage::ShowWar(int32_t index, War& row)
{
    const ZModel::NationMiracleInfo& war = shown[index];
    row.S_Text1->SetKey(SiteRow(war.proId).name);
    row.S_Text2->SetText(war.nation == 0 ? Say("中立") : war.unionName);
    row.S_Text3->SetText(ZCommonFunction::GetNationName(war.nation));
    row.S_Text4->SetText(war.byUnionName);
    row.S_Text5->SetText(ZCommonFunction::GetNationName(war.byNation));
}

void MiracleWarsPage::GoTo(int32_t index)
{
    const City_TradeProperty& site = SiteRow(shown[index].proId);
    MapWindows::GoToCell(site.x, site.y);
}
} // namespace UnionWindows
