/*
 * Sends heroes to monsters and gathering sites straight from a list, and shows the reports that
 * come of it. A shared base picks the rows from the monsters' table by the kind of march and
 * checks the heroes' levels; its two windows add the daily count or the gathering places, which
 * the server tells after they open. The reports' window merges the server's events with the
 * answers of envoys kept in the save, and its ticks are held by id so that they survive a new
 * sorting.
 */
#include "activities/Adverts.h"
#include "city/neighbours/Envoys.h"
#include "common/ServerTexts.h"
#include "config/tables/UnitTables.h"
#include "heroes/HeroRules.h"
#include "protocol/C2F_AddGatherCount.h"
#include "protocol/C2F_GatherCount.h"
#include "protocol/C2F_WildMonsterAdAddCount.h"
#include "protocol/C2F_WildMonsterCount.h"
#include "protocol/C2S_BattlegroundEventDataMsg.h"
#include "protocol/C2S_DelectSLGEvent.h"
#include "protocol/C2S_GetSLGEventDataMsg.h"
#include "ui/blocks/ItemGrid.h"
#include "ui/controls/GreyItem.h"
#include "ui/hover/HintText.h"
#include "ui/hover/HoveringHintManager.h"
#include "windows/world/MapWindows.h"

// What heroes do away from any cell, and the reports of it.

namespace MapWindows
{
/// Lists rows of the monsters' table, each with a button that sends a hero there.
class ErrandList : public HotfixComponent
{
protected:
    struct Errand final : Row
    {
        Control<ZCImage> S_HeadImage{this, "S_HeadImage"};
        Control<ZCText> S_Text1{this, "S_Text1"}, S_Text2{this, "S_Text2"}, S_Text3{this, "S_Text3"};
        Control<SceneObject> S_OwnImage{this, "S_OwnImage"};
        Control<ZCommonBt> S_ZaoButton{this, "S_ZaoButton", &ErrandList::Go};
    };
    Control<ZCText> F_CountText{this, "F_CountText"};
    List<Errand> F_MonsterItem{this, "F_MonsterItem", &ErrandList::ShowErrand};

    explicit ErrandList(MarchType march) : march(march) {}

    // Builds the list anew from the table. The rows are pointers into ProList, not copies, and an
    // index from the list is good for rows until the next call.
    void ListErrands()
    {
        constexpr int wild = 1, site = 4;
        rows.clear();
        for (const MonsterProperty& row : MonsterAsset::Instance().ProList)
            if (march == MarchType::ResGather ? row.type == site : row.type == wild && row.isuse == 1)
                rows.push_back(&row);
        F_MonsterItem->Refurbish(static_cast<int32_t>(rows.size()));
    }

    // GatherPanel fills it from the server's reply; for wild monsters it stays empty, so no row
    // there is marked.
    std::vector<int32_t> underWay; // rows at which a hero is

private:
    void ShowErrand(int32_t index, Errand& item)
    {
        const MonsterProperty& row = *rows[index];
        const bool isSite = march == MarchType::ResGather;
        // Sites have their own picture. Monsters take the icon of the first one in the group, and
        // a row without a group falls back on its own picture, as there is no mon_ids[0] to read.
        const std::string picture = isSite || row.mon_ids.empty()
                                        ? row.image
                                        : DB_MONSTERDBAsset::Instance().GetProperty(row.mon_ids[0].param_0).icon;
        ZCommonFunction::SwitchSprite(*item.S_HeadImage, "UI2/Image/" + picture);
        item.S_Text3->SetText(Words::Labelled("2093", Say(isSite ? "采集" : "2012")));
        item.S_Text1->SetKey(row.name);
        item.S_Text2->SetText("Lv." + Number(row.level));
        const HintText::Lines hint{Say(row.describe), isSite ? "" : HintText::Enemies(row.mon_ids),
                                   HintText::Spoils(row.res_awards, row.exp_award)};
        // The hint is captured by value because it is called long after this method has returned.
        item.S_ZaoButton->onHovering.Set(this, [hint](bool isOver)
                                         { HoveringHintManager::Instance().OnHoveringHintText(isOver, hint); });
        item.S_OwnImage.SetActive(std::ranges::count(underWay, row.ID32()) > 0);
        ZCommonFunction::ChangeGreyR(item.Object(), !HasHeroFor(row), GT_None); // a press tells why
    }

    // Asks about level alone, not whether the hero is free: with heroes of 12 and 20, a row of
    // level 15 passes and one of 21 doesn't.
    static bool HasHeroFor(const MonsterProperty& row)
    {
        return std::ranges::any_of(CityManage::Instance().mHeroInfoList,
                                   [&](const auto& hero) { return hero->lv >= row.level; });
    }

    void Go(int32_t index)
    {
        const MonsterProperty& row = *rows[index];
        // Comes first because HasHeroFor is false without heroes, too, and would then blame the
        // level.
        if (CityManage::Instance().mHeroInfoList.empty()) return void(Tip(HeroRules::WhyNobodyIsFree()));
        if (!HasHeroFor(row)) return void(DialogManager::ShowTips("需要{0}级的英雄。", {row.level}));
        March(march, row.ID32());
    }

    const MarchType march;
    std::vector<const MonsterProperty*> rows;
};

class WildMonsterPanel final : public ErrandList
{
public:
    WildMonsterPanel() : ErrandList(MarchType::WorldAttMon) {}

private:
    Control<ZCommonBt> F_DuiHangJiangKaButton{this, "F_DuiHangJiangKaButton", &WildMonsterPanel::EarnOneMore};

    bool AddResEvent() override
    {
        On(&WildMonsterPanel::ShowCount);
        On("F2C_WildMonsterAdAddCount", &WildMonsterPanel::Earned);
        return true;
    }

    bool AddAction() override
    {
        ListErrands();
        ZCommonFunction::Send(C2F_WildMonsterCount{});
        return true;
    }

    void ShowCount(const F2C_WildMonsterCount& reply) { F_CountText->SetText(Number(reply.count) + "/20"); }

    void EarnOneMore()
    {
        // A player who may skip the advert sends the request at once; for the others it is handed
        // to Adverts along with this window.
        const auto earn = [this](int32_t isSkipped)
        {
            const auto send = [] { ZCommonFunction::Send(C2F_WildMonsterAdAddCount{}); };
            isSkipped ? send() : Adverts::Instance().SetAdAction(this, send);
        };
        SeeNoAdData::Ask(this, {.mAction = earn});
    }

    // Leaves the number alone; the text changes when an F2C_WildMonsterCount arrives.
    void Earned() { Tip("增加次数成功"); }
};
PANEL(WildMonsterPanel)

class GatherPanel final : public ErrandList
{
public:
    GatherPanel() : ErrandList(MarchType::ResGather) {}

private:
    Control<ZCommonBt> F_AddButton{this, "F_AddButton", &GatherPanel::BuyPlace};

    bool AddResEvent() override
    {
        On(&GatherPanel::ShowCount);
        On("F2C_AddGatherCount", &GatherPanel::Bought);
        return true;
    }

    bool AddAction() override
    {
        // Shows the sites at once, still without marks; ShowCount lists them again when the reply
        // has told where heroes are.
        ListErrands();
        ZCommonFunction::Send(C2F_GatherCount{});
        return true;
    }

    void ShowCount(const F2C_GatherCount& told)
    {
        // A place is on sale once all are taken and there are fewer than 30: 5 of 5 shows the
        // button, 4 of 5 and 30 of 30 hide it.
        F_AddButton.SetActive(told.count >= told.maxCount && told.maxCount < 30);
        F_CountText->SetText(Number(told.count) + "/" + Number(told.maxCount));
        // Has to be set before the list is filled, as each row looks itself up in it.
        underWay = told.proids;
        ListErrands();
    }

    void BuyPlace()
    {
        constexpr int32_t price = 500;
        // The purchase is sent from the confirmation, not from the press on the button.
        HintData::Ask(this, {.describe = Say("你确定要花费 {0}点券增加一个英雄采集数吗?", {price}),
                             .mConfirm = [] { ZCommonFunction::Send(C2F_AddGatherCount{}); },
                             .ava = price});
    }

    void Bought() { Tip("增加英雄采集数上限成功"); }
};
PANEL(GatherPanel)

/// What a hero has gathered. Takes the report's details.
class GatherGetItemPanel final : public HotfixComponent
{
    Control<ItemGrid> F_ItemObj{this, "F_ItemObj"};

    bool OnInit(const Args& args) override
    {
        items = MessageIn<S2C_GetSLGEventDataMsg>(args).itemDatas;
        return true;
    }

    bool AddAction() override
    {
        F_ItemObj->Show(items);
        return true;
    }

    Amounts items;
};
PANEL(GatherGetItemPanel)

/// The reports and the answers of neighbours, the latest first.
class SlgEventInfoPanel final : public HotfixComponent
{
    struct Report final : Row
    {
        Control<ZCToggle> S_Toggle{this, "S_Toggle", &SlgEventInfoPanel::Tick};
        Control<ZCText> S_Text2{this, "S_Text2"}, S_Text3{this, "S_Text3"}, S_Text4{this, "S_Text4"};
        Control<ZCommonBt> S_Button{this, "S_Button", &SlgEventInfoPanel::AskDetails};
    };
    List<Report> F_EventListObj{this, "F_EventListObj", &SlgEventInfoPanel::ShowReport};
    Control<SceneObject> F_NoText{this, "F_NoText"};
    Control<ZCommonBt> F_AllBtn{this, "F_AllBtn", &SlgEventInfoPanel::TickAll};
    Control<ZCommonBt> F_DeleteBtn{this, "F_DeleteBtn", &SlgEventInfoPanel::Delete};

    bool AddResEvent() override
    {
        On("RecordsTold", &SlgEventInfoPanel::Refresh);
        return true;
    }

    bool AddAction() override
    {
        Refresh();
        return true;
    }

    // Gathers both sources into one list, sorts it and forgets ticks whose report is gone. The
    // server's reports are shared with CityManage, while envoys' answers are wrapped in new
    // objects on each call, which is why ticks go by id and not by pointer.
    void Refresh()
    {
        auto& kept = CityManage::Instance().eventDataList;
        reports.assign(kept.begin(), kept.end());
        // An answer whose city can't be found any more is left out, since its text needs the
        // city's name.
        for (const EnvoyAnswers::Answer& answer : Envoys::Answers()->answers)
            if (const auto city = Neighbour::Find(answer.cityId))
                reports.push_back(std::make_shared<ZModel::SLGEventData>(
                    ZModel::SLGEventData{.id = answer.id,
                                         .time = answer.time,
                                         .report = Say(answer.text, {city->Name()}),
                                         .title = "使者"}));
        // Latest first. Being stable, it keeps reports of the same time in the order above, the
        // server's before the envoys'.
        std::ranges::stable_sort(reports, std::greater(), &ZModel::SLGEventData::time);
        // Must wait until the answers are in the list, or their ticks would be lost at each
        // refresh.
        std::erase_if(selectList,
                      [&](int64_t id) { return !std::ranges::count(reports, id, &ZModel::SLGEventData::id); });
        F_NoText.SetActive(reports.empty());
        F_EventListObj->Refurbish(static_cast<int32_t>(reports.size()));
    }

    void ShowReport(int32_t index, Report& row)
    {
        const ZModel::SLGEventData& report = *reports[index];
        row.S_Toggle->SetOn(std::ranges::count(selectList, report.id) > 0);
        row.S_Text2->SetText(ZCommonFunction::ServerText(report.title));
        row.S_Text3->SetKey(report.report);
        row.S_Text4->SetText(ZCommonFunction::StampToTimesFormats(report.time));
        row.S_Button.SetActive(report.id > 0); // an envoy's answer is all that he has to tell
    }

    void Tick(int32_t index, bool isOn)
    {
        // Erasing first keeps an id from being entered twice if the same row is switched on again.
        std::erase(selectList, reports[index]->id);
        if (isOn) selectList.push_back(reports[index]->id);
    }

    void TickAll()
    {
        selectList.clear();
        Refresh(); // those that have come meanwhile take their places
        if (reports.empty()) return Tip("没有内容");
        for (const auto& report : reports) selectList.push_back(report->id);
        // The first Refresh brought the list up to date for the ids; this one draws the ticks.
        Refresh();
    }

    void AskDetails(int32_t index)
    {
        // Events of this state have a request of their own for their details; all others share
        // one.
        if (EventState{reports[index]->eState} == EventState::Battlegroundwaring)
            ZCommonFunction::Send(C2S_BattlegroundEventDataMsg{.id = reports[index]->id});
        else
            ZCommonFunction::Send(C2S_GetSLGEventDataMsg{.id = reports[index]->id});
    }

    // Deletes answers from the save here and leaves reports to the server. With the ids 7 of a
    // report and -3 of an answer ticked, -3 is erased and saved, Refresh drops its tick because it
    // is no longer listed, and just 7 is sent.
    void Delete()
    {
        if (selectList.empty()) return Tip("1917");
        const auto isTicked = [this](const EnvoyAnswers::Answer& answer)
        { return std::ranges::count(selectList, answer.id) > 0; };
        // Needs the ticks as they were, so it comes before Refresh. The save is written when
        // something was really removed.
        if (std::erase_if(Envoys::Answers()->answers, isTicked) > 0) Envoys::Answers().AddSaves();
        Refresh();
        // Empty now if answers were all that was ticked; the server then has nothing to do.
        if (selectList.empty()) return Tip("1891");
        ZCommonFunction::Send(C2S_DelectSLGEvent{.ids = selectList});
    }

    std::vector<std::shared_ptr<ZModel::SLGEventData>> reports;
    std::vector<int64_t> selectList;
};
PANEL(SlgEventInfoPanel)
} // namespace MapWindows
