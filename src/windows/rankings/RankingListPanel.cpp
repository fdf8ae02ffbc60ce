/*
 * Shows three rankings by page and keeps the last page of each beyond the life of the panel. Tabs,
 * arrows and a new login lead to TurnTo, which notes the wanted page and calls Ask for the chosen
 * ranking. Ask either draws the kept page or sends a request, whose reply goes through Take into
 * the same store. Rows are drawn from that store by index, so a reply must be stored before it is
 * drawn.
 */
#include "common/CodeNames.h"
#include "common/Colours.h"
#include "common/Requests.h"
#include "common/ServerTexts.h"
#include "common/ServerTime.h"
#include "common/Sprites.h"
#include "config/tables/HeroTables.h"
#include "engine/controls/ZCText.h"
#include "framework/managers/ZManagerTemplate.h"
#include "framework/window/SceneManager.h"
#include "net/NetworkComponent.h"
#include "protocol/C2F_HeroRankingDatas.h"
#include "protocol/C2F_RecruitPlayerHero.h"
#include "protocol/C2F_UnionRankingList.h"
#include "protocol/C2R_RankingList.h"
#include "protocol/HeroRankingData.h"
#include "protocol/RankingData.h"
#include "protocol/UnionData.h"
#include "records/online/CityManage.h"
#include "social/ChatLinks.h"
#include "ui/blocks/Ends.h"
#include "ui/blocks/PanelPage.h"
#include "ui/blocks/TabRow.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/lists/List.h"
#include "windows/rankings/RankRows.h"
#include "windows/shops/Offers.h"

/// The last page of each ranking, which is shown again for five minutes.
struct RankingPages final : ZManagerTemplate<RankingPages>
{
    // One kept page; its number is in `reply.state`, counted from 0.
    template <class Reply>
    struct Page
    {
        Reply reply;
        // Starting at 0, it makes an unread page look long out of date, so the first Ask sends a
        // request.
        int64_t readTime = 0; // the server's seconds
    };
    Page<R2C_RankingList> lords;
    Page<F2C_UnionRankingList> unions;
    Page<F2C_HeroRankingDatas> heroes;
    int64_t reader = 0; // the first two also say how he stands
};

/// The rankings of lords, unions and heroes, page by page.
class RankingListPanel final : public HotfixComponent
{
    Control<TabRow> F_Tabs{this, "F_Tabs", &RankingListPanel::ChooseList};
    ScrollList<RankedPerson> F_ScrollView{this, "F_ScrollView", &RankingListPanel::ShowLord};
    ScrollList<RankedUnion> F_UScrollView{this, "F_UScrollView", &RankingListPanel::ShowUnion};
    ScrollList<RankedPerson> F_HScrollView{this, "F_HScrollView", &RankingListPanel::ShowHero};
    PageOf<RankedPerson> F_Ownitem{this, "F_Ownitem"};
    PageOf<RankedUnion> F_OwnUitem{this, "F_OwnUitem"};
    Control<ZCommonBt> F_SangButton{this, "F_SangButton", &RankingListPanel::TurnBack};
    Control<ZCommonBt> F_XiaButton{this, "F_XiaButton", &RankingListPanel::TurnOn};
    Control<ZCText> F_TypeText{this, "F_TypeText"}, F_RText{this, "F_RText"};
    Control<SceneObject> F_Nothing{this, "F_Nothing"};

    bool AddResEvent() override
    {
        On("G2C_LoginGate", &RankingListPanel::AskAgain); // he may have turned to a list while the line was cut
        return true;
    }
    bool AddAction() override
    {
        const int64_t uid = CityManage::Instance().mUserData.uid;
        // The exchange notes the present player and gives back the former one in one step. If they
        // differ, the pages that carry a player's own standing are emptied, which also sets their
        // time to 0 and so has them asked for again. The page of heroes holds no such entry and
        // may stay.
        if (std::exchange(kept.reader, uid) != uid)
        {
            kept.lords = {};
            kept.unions = {};
        }
        F_TypeText->SetKey("1331");
        F_Tabs->Select(0);
        // Covers the first showing: it draws the kept page if that is still fresh, or else asks
        // for it.
        TurnTo(0);
        return true;
    }

    // Another list begins at its first page, whatever page the last one was on.
    void ChooseList() { TurnTo(0); }
    void TurnBack() { TurnTo(rankingindex - 1); }
    void TurnOn() { TurnTo(rankingindex + 1); }
    void AskAgain() { TurnTo(rankingindex); }

    void TurnTo(int32_t page)
    {
        // Noted before the check of the line, so that a page chosen while offline is asked for by
        // AskAgain after the login.
        rankingindex = page;
        if (!NetworkComponent::Instance().IsOnline) return;
        if (F_Tabs->Index() == 0) Ask<C2R_RankingList>(kept.lords, &RankingListPanel::TakeLords);
        if (F_Tabs->Index() == 1) Ask<C2F_UnionRankingList>(kept.unions, &RankingListPanel::TakeUnions);
        if (F_Tabs->Index() == 2) Ask<C2F_HeroRankingDatas>(kept.heroes, &RankingListPanel::TakeHeroes);
    }

    // `Request` has to be named by the caller; it fixes the type of the reply that `take` accepts.
    template <class Request>
    void Ask(const auto& page, void (RankingListPanel::*take)(const typename Request::Reply&))
    {
        // The kept page serves if it is the wanted one and at most 300 seconds old: read at 1000,
        // it is still shown at 1300 and asked for again at 1301.
        if (ZCommonFunction::GetNetworkTime() - page.readTime > 300 || rankingindex != page.reply.state)
            return void(ZCommonFunction::Send(Request{.state = rankingindex}, this, take));
        Draw(page.reply);
        ShowPage(rankingindex);
    }

    void TakeLords(const R2C_RankingList& reply) { Take(kept.lords, 0, reply); }
    void TakeUnions(const F2C_UnionRankingList& reply) { Take(kept.unions, 1, reply); }
    void TakeHeroes(const F2C_HeroRankingDatas& reply) { Take(kept.heroes, 2, reply); }
    template <class Reply>
    void Take(RankingPages::Page<Reply>& page, int32_t tab, const Reply& reply)
    {
        // Stored first, because ShowLord, ShowUnion and ShowHero read from `kept` and not from the
        // reply passed in.
        page = {reply, ZCommonFunction::GetNetworkTime()};
        Draw(page.reply);
        if (F_Tabs->Index() == tab) ShowPage(page.reply.state); // he may have gone on to another list
    }

    void ShowPage(int32_t page)
    {
        // Pages count from 0 inside and from 1 on the screen, so page 0 reads as 1.
        F_RText->SetText(Offers::Say("1332", {page + 1}));
        // An empty page is taken as the end of the list. That is read off F_Nothing, which
        // ShowRows sets, so Draw has to come before ShowPage.
        ShowEnds(*F_SangButton, *F_XiaButton, page == 0, F_Nothing->IsActiveSelf());
    }

    // Works for the three lists alike, as it needs no more than SetCount and a container of
    // entries.
    void ShowRows(auto& list, const auto& entries)
    {
        list->SetCount(static_cast<int32_t>(entries.size()));
        F_Nothing.SetActive(entries.empty());
    }

    void Draw(const R2C_RankingList& list)
    {
        ShowRows(F_ScrollView, list.rankingDatas);
        // The player's own entry is optional in the reply; without it his row is left as it was.
        if (list.data) Fill(*F_Ownitem, *list.data);
    }

    void Draw(const F2C_UnionRankingList& list)
    {
        ShowRows(F_UScrollView, list.unions);
        // Unlike the lord's row, this one is hidden if the reply has no union of the player's own.
        F_OwnUitem->Object().SetActive(static_cast<bool>(list.own));
        if (list.own) Fill(*F_OwnUitem, *list.own);
    }

    void Draw(const F2C_HeroRankingDatas& list) { ShowRows(F_HScrollView, list.datas); }

    // Serves both the rows of the list and the player's own row below it.
    static void Fill(RankedPerson& row, const ZModel::RankingData& lord)
    {
        using Offers::Say;
        const auto& ranks = Military_Rank_DataAsset::Instance();
        row.ShowLord(lord);
        row.S_GoldText->SetText(Offers::Labelled("562", ZCommonFunction::ToCommaNumber(lord.gold)));
        // Two lookups: `crystal` gives the level of the military rank, and that level gives the
        // row with its name, which is then translated.
        row.S_CrystalText->SetText(Say("军衔：{0}", {Say(ranks.GetProperty(ranks.GetLv(lord.crystal)).name)}));
        row.S_CityText->SetText(Say("国家:{0}", {ZCommonFunction::GetNationName(lord.nation)}));
        row.S_EviText->SetText(Say("文明:{0}", {ZCommonFunction::GetEraName(lord.eraId)}));
        row.S_ReputationText->SetText(Say("声望:{0}", {lord.reputation}));
        // Cleared for a lord without a union, since the row may still show the union of another.
        row.S_UnionText->SetText(lord.union_.empty() ? "" : Say("公会:{0}", {lord.union_}));
        row.S_GuoJiaImage.SetActive(true);
        ZCommonFunction::SwitchSprite(*row.S_GuoJiaImage, fmt::format("UI2/Com/icon_country{}", lord.nation));
    }

    static void Fill(RankedUnion& row, const ZModel::UnionData& data)
    {
        row.ShowUnion(data);
        row.S_Text2->SetText(fmt::format("{}/{}", data.tolatPeople, data.maxpeople));
        row.S_Text4->SetText(Offers::Labelled("2084", data.contribution));
        row.S_Text5->SetText(fmt::format("LV.{}", data.lv));
        // The union writes this notice itself, so it is passed through ServerText and then
        // stripped of its tags before it is shown.
        row.S_Text6->SetText(ChatLinks::WithoutTags(ZCommonFunction::ServerText(data.recruitNotice)));
        // A `localNation` of 0 means that no flag was chosen; the image is hidden and no sprite is
        // looked up for it.
        row.S_NationImage.SetActive(data.localNation != 0);
        if (data.localNation != 0)
            ZCommonFunction::SwitchSprite(*row.S_NationImage,
                                          fmt::format("UI2/Com/icon_language_flag{}", data.localNation));
    }

    void ShowLord(int32_t index, RankedPerson& row)
    {
        const ZModel::RankingData& lord = kept.lords.reply.rankingDatas[index];
        Fill(row, lord);
        // The player can't approach himself. The handler has to be cleared, not just left unset,
        // because the row may have shown another lord before.
        if (lord.uid == CityManage::Instance().mUserData.uid)
            row.S_HeadBtn->nBtEvent.Clear();
        else
            row.S_HeadBtn->nBtEvent.Set(this, [lord](ZCommonBt*) { Approach(lord); });
    }

    void ShowUnion(int32_t index, RankedUnion& row) { Fill(row, kept.unions.reply.unions[index]); }

    void ShowHero(int32_t index, RankedPerson& row)
    {
        const ZModel::HeroRankingData& hero = kept.heroes.reply.datas[index];
        // The reply brings what is particular to this hero, while his portrait and nation come
        // from the table by `proId`.
        const auto& tavern = TavernAsset::Instance().GetProperty(hero.proId);
        row.ShowRank(hero.ranking);
        row.S_NameText->SetText(ZCommonFunction::HeroQualityColor(hero.name, hero.quality));
        row.S_LvText->SetText(fmt::format("Lv:{}", hero.level));
        row.S_GoldText->SetText(Offers::Labelled("2072", hero.score));
        // An owner without a name is shown by his uid.
        row.S_UnionText->SetText(
            Offers::Labelled("2073", hero.userName.empty() ? std::to_string(hero.uid) : hero.userName));
        ZCommonFunction::SwitchSprite(*row.S_HeadImage, "UI2/Hero/" + tavern.image);
        ZCommonFunction::SwitchSprite(*row.S_GuoJiaImage, fmt::format("UI2/Com/NationBg{}", tavern.nation));
        row.S_HeadBtn->nBtEvent.Set(this, [hero](ZCommonBt*) { Inspect(hero); });
    }

    static void Approach(const ZModel::RankingData& lord)
    {
        SceneManager::Instance().ShowWindos("UIPanel/QPH/PlayerBtnPanel", WT_NoClose,
                                            {lord.uid, lord.lv, lord.x, lord.y});
    }

    static void Inspect(const ZModel::HeroRankingData& hero)
    {
        // A hero of the player's own is known here and can be shown at once; for another's, the
        // server is asked by owner and hero together, and no handler for its answer is given here.
        if (CityManage::Instance().GetHeroble(hero.heroId))
            SceneManager::Instance().ShowWindos("UIPanel/QPH/HeroAttInfoPanel", WT_NoClose, {hero.heroId});
        else
            ZCommonFunction::Send(C2F_RecruitPlayerHero{.uid = hero.uid, .heroId = hero.heroId});
    }

    // A reference to the shared store, not a copy: what Take writes is still there when the panel
    // is opened again.
    RankingPages& kept = RankingPages::Instance();
    // It can differ from the page on the screen while a reply is awaited.
    int32_t rankingindex = 0; // the page that is wanted
};
PANEL(RankingListPanel)
