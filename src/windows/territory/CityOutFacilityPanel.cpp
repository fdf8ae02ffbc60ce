/*
 * Shows one outlying facility on three tabs, drawn from a single reply that is kept in Temp.
 * Request asks for it when the panel opens and again after several server events; OnData replaces
 * Temp and redraws, while a change of tab redraws without asking. Row callbacks get only an index,
 * which is looked up in the list of the current tab, so the rows and Temp have to be refreshed
 * together. The player's orders go to the server or open another panel, and the figures follow
 * once an answer comes.
 */
#include "activities/Adverts.h"
#include "common/DialogManager.h"
#include "common/Requests.h"
#include "common/ServerTime.h"
#include "common/Sprites.h"
#include "common/Texts.h"
#include "config/tables/BuildingTables.h"
#include "engine/controls/ZCImage.h"
#include "engine/controls/ZCText.h"
#include "framework/window/HotfixComponent.h"
#include "framework/window/SceneManager.h"
#include "protocol/C2F_CityDefenseHeroWorkFinish.h"
#include "protocol/C2F_CityOutDefenseHeroData.h"
#include "protocol/F2C_AddCityDefenseHeroWorkNum.h"
#include "records/online/CityManage.h"
#include "ui/blocks/Countdown.h"
#include "ui/blocks/ItemCell.h"
#include "ui/blocks/TabRow.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/lists/List.h"
#include "windows/main/Hud.h"
#include "windows/territory/PostedHeroes.h"

using ZCommonFunction::TranslationString;

/// A facility outside the walls: its guards, and the heroes who repair it or train its troops. Takes the MapFacility,
/// shared.
class CityOutFacilityPanel final : public HotfixComponent
{
    // The order is fixed by its uses: the value is the index of the tab, the row in `pictures`,
    // and plus one the `state` that OfferPlace and the sending panel take.
    enum Tab : int32_t
    {
        Military,
        Construct,
        TrainArmy
    };
    // While the hero works, the row shows the countdown and perhaps the advert button; afterwards
    // only S_Button2.
    struct Hero final : Row
    {
        Control<ItemCell> S_Button{this, "S_Button", &CityOutFacilityPanel::Look};
        Control<ZCText> S_MainNameText{this, "S_MainNameText"};
        Control<ZCText> S_UserMainNameText{this, "S_UserMainNameText"};
        Control<Countdown> S_Time{this, "S_Time", &CityOutFacilityPanel::OnJobDone};
        Control<ZCommonBt> S_Button1{this, "S_Button1", &CityOutFacilityPanel::FinishByAdvert};
        Control<ZCommonBt> S_Button2{this, "S_Button2", &CityOutFacilityPanel::Finish};
    };

    Control<ZCText> F_NameLvText{this, "F_NameLvText"};
    Control<ZCImage> F_Image{this, "F_Image"};
    Control<TabRow> F_MainBtn{this, "F_MainBtn", &CityOutFacilityPanel::LoadPage};
    Control<ZCText> F_StateText{this, "F_StateText"}; // provisions, durability or morale
    Control<ZCText> F_CountText{this, "F_CountText"};
    Control<ZCText> F_DetailText{this, "F_DetailText"};
    Control<ZCText> F_Messages{this, "F_Messages"};
    List<Hero> F_Heroes{this, "F_Heroes", &CityOutFacilityPanel::ShowHero};
    Control<SceneObject> F_NoText{this, "F_NoText"};
    Control<ZCommonBt> F_SendButton{this, "F_SendButton", &CityOutFacilityPanel::SendHero};
    Control<ZCommonBt> F_PlaceButton{this, "F_PlaceButton", &CityOutFacilityPanel::BuyPlace};
    Control<ZCommonBt> F_BuyButton{this, "F_BuyButton", &CityOutFacilityPanel::BuyProvisions};
    Control<ZCommonBt> F_TransportButton{this, "F_TransportButton", &CityOutFacilityPanel::Transport};

    // The type is checked before the argument is read. A wrong type or a null facility closes the
    // panel and returns false, because Kind and AddAction use mFacility without a check.
    bool OnInit(const Args& args) override
    {
        if (args.Is<decltype(mFacility)>(0)) mFacility = args.Get<decltype(mFacility)>(0);
        if (!mFacility) CloseMySelf();
        return mFacility != nullptr;
    }
    bool AddResEvent() override
    {
        On("F2C_CityDefenseHeroWorkFinish", &CityOutFacilityPanel::OnFinished);
        On("F2C_CityOutHeroWork", &CityOutFacilityPanel::Request);
        On("F2C_CityDefenseSetting", &CityOutFacilityPanel::Request);
        // No event name is given here: the message is known by the parameter of OnPlaceBought.
        On(&CityOutFacilityPanel::OnPlaceBought);
        On("F2C_BuyArmyProvisions", &CityOutFacilityPanel::OnProvisions);
        return true;
    }
    bool AddAction() override
    {
        F_NameLvText->SetKey(Kind().name);
        F_BuyButton.SetActive(Kind().type == 1);
        // SendHero and Transport hand Temp to other panels, so it has to carry the id even before
        // the first reply.
        Temp.id = mFacility->id;
        Request();
        // Draws what Temp holds for now; OnData draws again with the real figures.
        LoadPage();
        return true;
    }

    const Facility_DataProperty& Kind() const { return Facility_DataAsset::Instance().GetProperty(mFacility->proid); }
    int32_t Page() const { return F_MainBtn->Index(); }
    // A reference into Temp: the next OnData replaces what it refers to, so don't keep it beyond
    // the call.
    const std::vector<ZModel::CityOutDefenseData>& Listed() const
    {
        return Page() == Military ? Temp.datas : Page() == Construct ? Temp.constructDatas : Temp.trainArmyDatas;
    }

    // ---- The server

    void Request()
    {
        ZCommonFunction::Send(C2F_CityOutDefenseHeroData{.id = mFacility->id}, this, &CityOutFacilityPanel::OnData);
    }
    void OnData(const F2C_CityOutDefenseHeroData& reply)
    {
        Temp = reply;
        LoadPage();
    }
    void OnFinished()
    {
        DialogManager::ShowTips("完工成功");
        Request();
    }
    // The reply carries the new number of places, which replaces the old one instead of being
    // added to it. State 2 is building and 3 is training, as in OfferPlace; another state changes
    // nothing here.
    void OnPlaceBought(const F2C_AddCityDefenseHeroWorkNum& bought)
    {
        DialogManager::ShowTips("增加成功");
        if (bought.state == 2) Temp.naiJuiGengWei = bought.num;
        if (bought.state == 3) Temp.xunLiangGengWei = bought.num;
        LoadPage();
    }
    // The message brings no figures to this handler, so the food in Temp is renewed by a fresh
    // request.
    void OnProvisions()
    {
        DialogManager::ShowTips("购买成功");
        Request();
    }

    // ---- The page

    void LoadPage()
    {
        // A row for each tab in the order of Tab, a column for each type from 1 to 4. Construct
        // with type 3 takes 693, hence "UI2/Folder8/693-1". The clamp gives type 0 the first
        // column and type 7 the last, so the table isn't read outside its row.
        constexpr int32_t pictures[][4] = {
            {703, 695, 393, 709}, {670, 694, 693, 396}, {48, 685, 402, 686}}; // by page and type
        ZCommonFunction::SwitchSprite(
            *F_Image, fmt::format("UI2/Folder8/{}-1", pictures[Page()][std::clamp(Kind().type, 1, 4) - 1]));
        if (Page() == Military)
        {
            // Counts the heroes of all three lists, though the rows below show only the guards.
            const size_t onDuty = Temp.datas.size() + Temp.constructDatas.size() + Temp.trainArmyDatas.size();
            F_StateText->SetText(TranslationString("军粮:{0}", {Temp.food}));
            F_CountText->SetText(TranslationString("在任人数:{0}", {static_cast<int32_t>(onDuty)}));
            F_DetailText->SetText(TranslationString("兵数:{0}", {Temp.soldierNum}));
            ShowMessages(Temp.milStr);
        }
        else if (Page() == Construct)
            ShowJobs(TranslationString("耐久:{0}/{1}", {Temp.naiJiu, Kind().naijiu}), Temp.naiJuiGengWei,
                     Temp.adNaiJuiGengWei, Temp.naiStr);
        else
            ShowJobs(TranslationString("士气:{0}/100", {Temp.shiQi}), Temp.xunLiangGengWei, Temp.adXunLiangGengWei,
                     Temp.xunStr);
        // Hidden among the guards, so SendHero and BuyPlace pass on 2 or 3 from here.
        F_SendButton.SetActive(Page() != Military);
        F_PlaceButton.SetActive(Page() != Military);
        F_Heroes->Refurbish(static_cast<int32_t>(Listed().size()));
        F_NoText.SetActive(Listed().empty());
    }
    // Common to the two working tabs. Listed() is already the list of the current tab, so 3 heroes
    // with 5 places read 3/5. Without offers the detail is set to an empty text, which wipes what
    // another tab left there.
    void ShowJobs(const std::string& state, int32_t places, int32_t adverts, const std::vector<std::string>& messages)
    {
        F_StateText->SetText(state);
        F_CountText->SetText(TranslationString("工位:{0}/{1}", {static_cast<int32_t>(Listed().size()), places}));
        F_DetailText->SetText(Hud::HasOffers() ? TranslationString("今天免费视频剩余次数:{0}/5", {adverts}) : "");
        ShowMessages(messages);
    }
    // Each line is translated by itself and ends in a line break. No lines give an empty text, so
    // the messages of the former tab don't stay.
    void ShowMessages(const std::vector<std::string>& lines)
    {
        std::string text;
        for (const std::string& line : lines) text += TranslationString(line) + "\n";
        F_Messages->SetText(text);
    }
    void ShowHero(int32_t index, Hero& row)
    {
        const ZModel::CityOutDefenseData& who = Listed()[index];
        // A job is over at the very second of endTime. Guards have no job, so they get neither
        // countdown nor buttons.
        const bool hasJob = Page() != Military, isAtWork = hasJob && ZCommonFunction::GetNetworkTime() < who.endTime;
        PostedHeroes::Show(who, *row.S_Button, *row.S_MainNameText, *row.S_UserMainNameText);
        // Must follow PostedHeroes::Show, which writes the lord's name into the same text. On the
        // working tabs this replaces it by nothing or by the word for finished.
        if (hasJob) row.S_UserMainNameText->SetText(isAtWork ? "" : TranslationString("已完成"));
        isAtWork ? row.S_Time->Until(who.endTime) : row.S_Time->Clear();
        row.S_Button1.SetActive(isAtWork && Hud::HasOffers());
        row.S_Button2.SetActive(hasJob && !isAtWork);
    }
    // Redraws the one row whose countdown ran out; ShowHero then finds endTime reached and offers
    // S_Button2 in place of the advert.
    void OnJobDone(int32_t index) { F_Heroes->Replace(index); }

    // ---- The player

    void Look(int32_t index)
    {
        const ZModel::CityOutDefenseData& who = Listed()[index];
        Page() == Military ? PostedHeroes::OpenMenu(who.uid, who.heroId) : PostedHeroes::View(who.heroId);
    }
    void Finish(int32_t index)
    {
        ZCommonFunction::Send(C2F_CityDefenseHeroWorkFinish{.heroId = Listed()[index].heroId});
    }
    void FinishByAdvert(int32_t index)
    {
        // The message is made before the advert starts and is copied into the callback: Temp may
        // be replaced meanwhile, and the index could then mean another hero.
        const C2F_CityDefenseHeroWorkFinish finish{.heroId = Listed()[index].heroId, .ad = 1};
        Adverts::Instance().SetAdAction(this, [finish] { ZCommonFunction::Send(finish); });
    }
    void SendHero()
    {
        SceneManager::Instance().ShowWindos("UIPanel/QPH/CityDefenseSettingPanel", WT_NoClose, {Page() + 1, Temp});
    }
    void BuyPlace() { PostedHeroes::OfferPlace(this, Page() + 1); }
    void BuyProvisions()
    {
        // What still fits in: a store of 500 that holds 420 leaves 80, which is passed on to the
        // buying panel. A full or overfull store gives 0 or less and only a tip.
        const int32_t room = Kind().food - Temp.food;
        if (room < 1) return void(DialogManager::ShowTips("粮仓装不下了。"));
        SceneManager::Instance().ShowWindos("UIPanel/QPH/BuyArmyProvisionsPanel", WT_NoClose, {mFacility->id, room});
    }
    void Transport() { SceneManager::Instance().ShowWindos("UIPanel/QPH/TransportSettingPanel", WT_NoClose, {Temp}); }

    std::shared_ptr<MapFacility> mFacility;
    // The last reply, corrected in place by OnPlaceBought.
    F2C_CityOutDefenseHeroData Temp;
};
PANEL(CityOutFacilityPanel)
