/*
 * Runs the research of the city's skills: one panel shows all skills and the studies under way,
 * another begins the next level of a single skill. Both judge a skill through Skill, which joins
 * the table with the saved record and uses the level reached as an index to what the next level
 * asks for. Starting a study checks everything, then pays, adds a timer and sends an event, on
 * which the first panel reloads. A study ends through Finish once the record says it is due;
 * before that, the same button offers a speed-up for crystals.
 */
#include "audio/ZTAudio.h"
#include "city/economy/CityAffairs.h"
#include "city/works/Expedite.h"
#include "city/works/Upgrades.h"
#include "common/DialogManager.h"
#include "common/Questions.h"
#include "common/ServerTime.h"
#include "common/Sprites.h"
#include "common/Texts.h"
#include "config/tables/UnitTables.h"
#include "engine/controls/ZCImage.h"
#include "engine/controls/ZCText.h"
#include "framework/Debuge.h"
#include "framework/PlayerManager.h"
#include "framework/window/HotfixComponent.h"
#include "framework/window/SceneManager.h"
#include "records/online/CityManage.h"
#include "records/saves/Settings.h"
#include "save/BataManager.h"
#include "save/HotManage.h"
#include "save/Research.h"
#include "save/RoleManager.h"
#include "ui/blocks/CostLine.h"
#include "ui/blocks/Countdown.h"
#include "ui/blocks/ItemCell.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/feedback/EffectManager.h"
#include "ui/lists/List.h"
#include "windows/Words.h"

using ZCommonFunction::GetNetworkTime;
using ZCommonFunction::TranslationString;

namespace
{
ResearchRecord& Research() { return RoleManager::Instance().mDataResearchSkills; }

/// The entry of a skill's list for a level; none beyond its end.
template <class T>
const T* AtLevel(const std::vector<T>& list, int32_t level)
{
    // With three entries, level 2 gets the last one and level 3 gets null, which callers read as
    // no further level or no such condition. The pointer leads into `list`, so the list must
    // outlive it.
    return level >= 0 && level < std::ssize(list) ? &list[level] : nullptr;
}

/// A skill at the level that the player has reached.
struct Skill
{
    /// He may have come further while the table had more levels.
    explicit Skill(int32_t id)
        : row(study_skillAsset::Instance().GetProperty(id)), level(std::min(Research().Get(id).layer, row.layer))
    {
    }

    std::string Progress() const { return fmt::format("{}/{}", level, row.layer); }
    bool LacksLordLevel() const
    {
        // The AtLevel test comes first and keeps the index within the list; a level without an
        // entry asks for nothing.
        return AtLevel(row.lock_lv, level) && CityManage::Instance().mUserData.lv < row.lock_lv[level];
    }
    /// The skill that its next level builds on, if any.
    const skil_need_meet_Data* Basis() const
    {
        // An entry whose id is not in the table counts as no basis.
        const auto* basis = AtLevel(row.need_meet, level);
        return basis && study_skillAsset::Instance().Find(basis->id) ? basis : nullptr;
    }
    // Looks one step down and no further: what the basis itself builds on is not checked.
    bool LacksBasis() const { return Basis() && Skill(Basis()->id).level < Basis()->layer; }
    // Needs a basis, as the pointer is not tested; callers ask Basis or LacksBasis first.
    Args BasisNames() const { return {TranslationString(Skill(Basis()->id).row.name), Basis()->layer}; }

    const study_skillProperty& row;
    const int32_t level;
};

struct StudyPaid
{
    int32_t skill = 0, crystals = 0;
    int64_t end = std::numeric_limits<int64_t>::max(); // of the study

    MEMBERS(skill, crystals, end)
    bool IsOver() const { return end <= GetNetworkTime(); }
    void operator()() const
    {
        Expedite::ShowPaid(crystals);
        Research().UseUpSpeed(skill);
    }
};

struct StudyPlacePaid
{
    int32_t crystals = 0;

    MEMBERS(crystals)
    void operator()() const
    {
        Expedite::ShowPaid(crystals);
        auto& record = RoleManager::Instance().common_type;
        // The count goes up before the event, because TechnologyPanel reloads on it and reads the
        // number of places anew.
        ++record->skillListcount;
        record.SaveSoon();
        PlayerManager::Send("BeginTechnologySkillEvent");
    }
};
} // namespace

/// The city's skills by groups, and those that are being researched.
class TechnologyPanel final : public HotfixComponent
{
    static constexpr int32_t inALine = 6;

    struct Tile final : Row
    {
        Control<SceneObject> S_Obj{this, "S_Obj"};
        Control<ItemCell> S_Icon{this, "S_Icon", &TechnologyPanel::Open};
        Control<ZCText> S_NameText{this, "S_NameText"};
    };
    struct Study final : Row
    {
        Control<SceneObject> S_Obj{this, "S_Obj"};
        Control<ZCImage> S_Icon{this, "S_Icon"};
        Control<ZCText> S_NameText{this, "S_NameText"};
        Control<ZCText> S_Text{this, "S_Text"};
        Control<Countdown> S_TimeText{this, "S_TimeText", &TechnologyPanel::OnDue};
        Control<ZCommonBt> S_SpeedButton{this, "S_SpeedButton", &TechnologyPanel::SpeedUpOrFinish};
        Control<ZCommonBt> S_AddButton{this, "S_AddButton", &TechnologyPanel::BuyPlace};
    };

    List<Tile> F_SkillItem{this, "F_SkillItem", &TechnologyPanel::ShowSkill};
    List<Study> F_TimeItem{this, "F_TimeItem", &TechnologyPanel::ShowStudy};
    Control<ZCText> F_StudyText{this, "F_StudyText"};
    Control<ZCText> F_NoText{this, "F_NoText"};

    bool AddResEvent() override
    {
        for (const char* event :
             {"BeginTechnologySkillEvent", "SpeedTechnologySkillEvent", "FinishTechnologySkillEvent"})
            On(event, &TechnologyPanel::Load);
        return true;
    }
    bool AddAction() override
    {
        for (const auto& [type, group] : study_skillAsset::Instance().GetItemList())
        {
            // After the group's skills, zeroes fill up its last line: eight skills get four, which
            // makes 12, and a group of six gets none.
            for (const study_skillProperty* row : group) skills.push_back(row->ID32());
            while (skills.size() % inALine != 0) skills.push_back(0);
        }
        Load();
        return true;
    }

    void Load()
    {
        F_SkillItem->Refurbish(static_cast<int32_t>(skills.size()));
        LoadTimer();
    }
    void LoadTimer()
    {
        constexpr int32_t mostPlaces = 5;
        running.clear();
        for (const auto& [id, timer] : Research()->mTimerDict) running.push_back(timer);
        const int32_t places = RoleManager::Instance().common_type->skillListcount;
        const auto count = static_cast<int32_t>(running.size());
        F_StudyText->SetText(Words::Labelled("1513", fmt::format("{}/{}", count, places)));
        F_NoText.SetActive(running.empty());
        // Rows past the studies offer a place for sale, and they appear just when the places are
        // all taken. Two studies in two places give five rows, three of them offers; two in three
        // places give two rows; five in five give five and no offer.
        F_TimeItem->Refurbish(count == places ? std::max(count, mostPlaces) : count);
    }
    void ShowSkill(int32_t index, Tile& tile)
    {
        tile.S_Obj.SetActive(skills[index] != 0);
        // A filler has no skill, so it must stop before the table is asked for id 0.
        if (skills[index] == 0) return;
        const Skill skill(skills[index]);
        // Grey marks a next level that the lord's level or the basis still bars; missing materials
        // do not show here.
        tile.S_Icon->ShowPicture("UI2/Skills/" + skill.row.icon)
            .SetCount(skill.Progress())
            .SetGrey(skill.LacksBasis() || skill.LacksLordLevel());
        tile.S_NameText->SetKey(skill.row.name);
    }
    void ShowStudy(int32_t index, Study& row)
    {
        const bool isTaken = index < std::ssize(running);
        row.S_Obj.SetActive(isTaken);
        row.S_AddButton.SetActive(!isTaken);
        if (!isTaken) return;
        const Skill skill(running[index].skillId);
        ZCommonFunction::SwitchSprite(*row.S_Icon, "UI2/Skills/" + skill.row.icon);
        row.S_NameText->SetKey(skill.row.name);
        row.S_Text->SetText(skill.Progress());
        row.S_TimeText->Until(running[index].endTime);
        // The label changes with the end time, which is why OnDue has the row replaced.
        row.S_SpeedButton->setName(TranslationString(GetNetworkTime() < running[index].endTime ? "1167" : "1218"));
    }
    void OnDue(int32_t index) { F_TimeItem->Replace(index); }

    void Open(int32_t index)
    {
        Debuge::Log(fmt::format("点到了{}", skills[index]));
        SceneManager::Instance().ShowWindos("UIPanel/QPH/SkillUpLevelPanel", WT_NoClose, {skills[index]});
    }
    void SpeedUpOrFinish(int32_t index)
    {
        // A copy, because Finish leads to Load, which clears `running` and would leave a reference
        // dangling.
        const DataResearchSkills::TimerList study = running[index];
        Research().IsFinish(study.skillId) ? Finish(study.skillId) : OfferSpeedUp(study.skillId, study.endTime);
    }
    void Finish(int32_t id)
    {
        constexpr int32_t lastCivilSkill = 129; // the later ones count in sieges
        // The record is updated before the city's technology is sent and the lists are reloaded,
        // so both can reflect it. Id 129 sends nothing for the city, 130 does.
        Research().Finish(id);
        if (id > lastCivilSkill) CityAffairs::SendCityTechnology();
        Load();
    }
    void OfferSpeedUp(int32_t id, int64_t endTime)
    {
        // The price stops at 1000: a wait worth 1400 crystals costs 1000, one worth 300 stays at
        // 300.
        const int32_t price = std::min(Expedite::CrystalsUntil(endTime), 1000);
        Debuge::LogError(fmt::format("多少水晶{}水晶", price));
        const auto pay = [paid = StudyPaid{id, price, endTime}]
        {
            // Looked at again when the player confirms: if the study ran out while the question
            // was open, no crystals are taken.
            if (!paid.IsOver()) HotManage::Instance().ConsumeCrystal(paid.crystals, Purpose::StudyWait, paid);
        };
        HintData::Ask(this, {.hint = TranslationString("1254"),
                             .describe = TranslationString("1515", {price}),
                             .mConfirm = pay,
                             .crystal = price});
    }
    void BuyPlace(int32_t)
    {
        constexpr int32_t price = 1000;
        const auto pay = []
        { HotManage::Instance().ConsumeCrystal(price, Purpose::StudyPlace, StudyPlacePaid{price}); };
        HintData::Ask(this, {.describe = TranslationString("1674", {price}), .mConfirm = pay, .crystal = price});
    }

    std::vector<int32_t> skills; // each group begins a line; 0 fills the line before
    std::vector<DataResearchSkills::TimerList> running;
};
PANEL(TechnologyPanel)

/// What a skill's next level asks for, costs and brings. Takes its row.
class SkillUpLevelPanel final : public HotfixComponent
{
    Control<ZCText> F_LvName{this, "F_LvName"};
    Control<ZCText> F_PeopleNum{this, "F_PeopleNum"}; // the lord's level
    Control<ZCText> F_TaxesNum{this, "F_TaxesNum"};   // the skill that it builds on
    Control<ZCText> F_TimeNum{this, "F_TimeNum"};
    Control<ZCText> F_CurrDesText{this, "F_CurrDesText"};
    Control<ZCText> F_NextDisText{this, "F_NextDisText"};
    Control<CostLine> F_NeedItem{this, "F_NeedItem"};
    Control<ZCommonBt> F_LvButton{this, "F_LvButton", &SkillUpLevelPanel::ConfirmUpLevel};

    bool OnInit(const Args& args) override
    {
        skillId = args.Get<int32_t>(0);
        return true;
    }
    bool AddAction() override
    {
        const Skill skill(skillId);
        const study_skillProperty& row = skill.row;
        // Levels count from 1 and the list from 0, so level 1 reads entry 0. `property` is used
        // when it has entries, `pro_val` otherwise, and a missing value shows as 0.
        const auto effect = [&](int32_t level)
        {
            const int* value = AtLevel(row.property.empty() ? row.pro_val : row.property, level - 1);
            return TranslationString(row.describe, {value ? *value : 0});
        };
        // The level reached is the index of the next level's terms: at level 3 both read entry 3,
        // the fourth. Null means that there is no such entry.
        const int *lordLevel = AtLevel(row.lock_lv, skill.level), *seconds = AtLevel(row.study_time, skill.level);
        F_LvName->SetText(Words::Labelled("1526", TranslationString(row.name)));
        F_PeopleNum->SetText(lordLevel ? std::to_string(*lordLevel) : "Max");
        F_TaxesNum->SetText(skill.Basis() ? TranslationString("1529", skill.BasisNames()) : TranslationString("64"));
        F_TimeNum->SetText(ZCommonFunction::GetTimeString(int64_t{seconds ? *seconds : 0}, 4));
        F_CurrDesText->SetText(skill.level == 0 ? TranslationString("64") : effect(skill.level));
        F_NextDisText->SetText(skill.level >= row.layer ? TranslationString("1175") : effect(skill.level + 1));
        // ConfirmUpLevel later asks this line what is lacking, so it has to be shown the same
        // costs.
        if (const auto* costs = AtLevel(row.resData, skill.level)) F_NeedItem->Show(costs->datas, Upgrades::OwnMeans);
        return true;
    }

    // The checks all come before the first cost is taken, so a refusal leaves the means and the
    // record as they were. The skill is read anew, since the record may have changed after the
    // panel opened.
    void ConfirmUpLevel()
    {
        const auto refuse = [](const char* tip, const Args& values = {}) { DialogManager::ShowTips(tip, values); };
        const Skill skill(skillId);
        const auto* costs = AtLevel(skill.row.resData, skill.level);
        if (!AtLevel(skill.row.lock_lv, skill.level) || !AtLevel(skill.row.study_time, skill.level))
            return refuse("1175");
        // The entry may be read without a test: the check above has returned if it is missing.
        if (skill.LacksLordLevel()) return refuse("1516", {*AtLevel(skill.row.lock_lv, skill.level)});
        if (skill.LacksBasis()) return refuse("1517", skill.BasisNames());
        if (!costs) return refuse("1518");
        if (const std::string lack = F_NeedItem->Lack(); !lack.empty())
            return void(DialogManager::ShowTips(TranslationString("1518") + " " + lack));
        if (std::ssize(Research()->mTimerDict) >= RoleManager::Instance().common_type->skillListcount)
            return refuse("1519");
        if (Research()->mTimerDict.contains(skillId)) return refuse("1520");
        if (!HotManage::IsOpen()) return refuse(HotManage::closed);

        for (const auto [id, num] : costs->datas)
        {
            RoleManager::Instance().MinusRoleResData(id, num);
            EffectManager::Instance().AddUIFlyQueue(id, num, true);
        }
        // The timer has to be in the record before the event, which makes TechnologyPanel load its
        // studies from there.
        Research().AddTimer(skillId);
        PlayerManager::Send("BeginTechnologySkillEvent");
        ZTAudio::Instance().PlayEffectAudio("4/itemupgrade");
        CloseMySelf();
    }

    int32_t skillId = 0;
};
PANEL(SkillUpLevelPanel)
