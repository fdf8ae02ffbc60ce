/*
 * Lets the player choose how many soldiers of one kind to drill and sends the order. ShowMeans
 * works out the highest number from the player's means and sets the pager; SettingDrill then takes
 * the chosen number and redraws times and costs. It runs again after each DrillSoldier event,
 * because the means have changed. WhyNot supplies both the pager's reason for stopping and the
 * last check before sending.
 */
#include "city/works/Upgrades.h"
#include "common/DialogManager.h"
#include "common/ServerTime.h"
#include "common/Sprites.h"
#include "common/UnitStats.h"
#include "config/tables/UnitTables.h"
#include "engine/controls/ZCImage.h"
#include "engine/controls/ZCText.h"
#include "framework/window/HotfixComponent.h"
#include "protocol/C2F_DrillSoldier.h"
#include "records/Amounts.h"
#include "records/online/CityManage.h"
#include "save/Unanswered.h"
#include "ui/blocks/CostLine.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/controls/ZSwitchPage.h"
#include "ui/hover/HintText.h"
#include "ui/lists/List.h"
#include "windows/territory/Fact.h"

/// How many soldiers of one kind are to be drilled. Takes their row in the table of drills.
class TrainSoldiersPanel final : public HotfixComponent
{
    Control<ZCText> F_Name{this, "F_Name"};
    Control<ZCImage> F_HeadImage{this, "F_HeadImage"};
    Children<Fact> F_InfoObj{this, "F_InfoObj", &TrainSoldiersPanel::ShowAttribute};
    Children<Fact> F_UseObj{this, "F_UseObj", &TrainSoldiersPanel::ShowUse};
    Control<CostLine> F_ResInfoObj{this, "F_ResInfoObj"};
    Control<ZSwitchPage> F_SwitchPage{this, "F_SwitchPage", &TrainSoldiersPanel::SettingDrill};
    Control<ZCommonBt> F_OkButton{this, "F_OkButton", &TrainSoldiersPanel::Drill};

    // Each cost with the tip for its shortage. WhyNot goes through them in this order, so the
    // first that lacks is the one reported.
    static constexpr std::pair<int32_t, const char*> costs[] = {
        {GoldItem, "金币不足"}, {10009, "食物不足"}, {10022, "木材不足"}, {10007, "石料不足"}, {10033, "武器不足"}};

    bool OnInit(const Args& args) override
    {
        mPro = &Soldier_DrillAsset::Instance().GetProperty(args.Get<int32_t>(0));
        // The drill's get_item leads to the row with the soldier's own attributes. Both pointers
        // refer into the tables and are never null after this.
        mMon = &DB_MONSTERDBAsset::Instance().GetProperty(mPro->get_item);
        return true;
    }
    bool AddResEvent() override
    {
        On("DrillSoldier", &TrainSoldiersPanel::ShowMeans);
        return true;
    }
    bool AddAction() override
    {
        F_Name->SetKey(mPro->name);
        ZCommonFunction::SwitchSprite(*F_HeadImage, "UI2/Image/" + mPro->icon);
        F_InfoObj->ReplaceAll();
        ShowMeans();
        return true;
    }
    void ShowMeans()
    {
        // First, since the lines below and ShowUse read it. WhyNot(max + 1) is the reason why one
        // more isn't possible.
        max = Most();
        F_SwitchPage->whyNoMore = WhyNot(max + 1);
        // The chosen number is kept if it still fits: 20 stays 20 with a maximum of 30 and becomes
        // 12 with a maximum of 12.
        F_SwitchPage->SetInfo(1, max, std::min(numble, max));
        // Called directly too, so that costs and the shown maximum are redrawn even when the
        // number itself stays the same.
        SettingDrill(std::min(numble, max));
    }

    // For one soldier. The list of needs comes first; gold missing there is taken from the row's
    // own field, and any other missing item costs 0.
    int32_t GetNeedRes(int32_t id) const
    {
        const auto found = std::ranges::find(mPro->need_res, id, &IdNum::id);
        return found != mPro->need_res.end() ? found->num : id == GoldItem ? mPro->gold : 0;
    }

    // Workers are counted as idle people, not as an item in store. CostLine gets this function
    // too, so it compares with the same figures.
    static int32_t Means(int32_t id)
    {
        return id == WorkerItem ? CityManage::Instance().mUserData.idlePeople() : Upgrades::OwnMeans(id);
    }
    /// How many can be trained. If there isn't enough for one, the window shows what lacks.
    int32_t Most() const
    {
        // With 90 idle people and 2 to a soldier this starts at 45; 1000 gold at 30 each then
        // lowers it to 33. The floor of 1 prevents a division by zero for soldiers who need
        // nobody.
        int32_t most = Means(WorkerItem) / std::max(1, mMon->people);
        for (const auto& [id, tip] : costs)
            if (const int32_t price = GetNeedRes(id); price > 0) most = std::min(most, Means(id) / price);
        return std::max(most, 1);
    }

    void ShowAttribute(int32_t index, Fact& fact)
    {
        const UnitStats::Strength own = UnitStats::OwnStrength(*mMon);
        const auto plain = [this](int32_t id) { return std::to_string(UnitStats::GetAtt(*mMon, id)); };
        // In the order of the rows in the layout; a row beyond the eighth makes `at` throw.
        const std::array values{own.life,   plain(32),
                                own.attack, own.defence,
                                plain(27),  fmt::format("{}", mMon->N1_ATT_RANGE),
                                plain(22),  std::to_string(mMon->people)};
        fact.S_Val->SetText(values.at(index));
    }
    void ShowUse(int32_t index, Fact& fact)
    {
        // Time for one, how many the player has, chosen and highest number, time for all. The
        // product is taken in 64 bits: 3600 seconds for 1,000,000 soldiers is 3.6 billion, too
        // much for 32.
        const std::array values{ZCommonFunction::GetTimeString(int64_t{mPro->upgrade_time}, 3),
                                std::to_string(CityManage::Instance().GetSoldier(mPro->get_item).numble),
                                fmt::format("{}/{}", numble, max),
                                ZCommonFunction::GetTimeString(int64_t{mPro->upgrade_time} * numble, 3)};
        fact.S_Val->SetText(values.at(index));
    }
    void SettingDrill(int32_t val)
    {
        // Set before the rows are replaced, as ShowUse reads it.
        numble = val;
        F_UseObj->ReplaceAll();
        Amounts price;
        for (const auto& [id, tip] : costs) price.And(id, GetNeedRes(id) * numble);
        F_ResInfoObj->Show(price.And(WorkerItem, mMon->people * numble), Means);
    }

    // An empty answer means that `count` can be drilled. Materials are checked before people, so a
    // lack of both is told as a lack of material.
    std::string WhyNot(int32_t count) const
    {
        const auto lack = [](const char* tip, int32_t id) { return HintText::Shortage(ZCText::translate(tip), id); };
        if (count < 1) return "训练的士兵必须大于0。";
        for (const auto& [id, tip] : costs)
            if (Means(id) < int64_t{GetNeedRes(id)} * count) return lack(tip, id);
        return Means(WorkerItem) < count * mMon->people ? lack("空闲人口不足。", WorkerItem) : "";
    }
    void Drill()
    {
        // Needed even though the pager has a maximum: Most returns at least 1 when there isn't
        // enough for one.
        if (const std::string reason = WhyNot(numble); !reason.empty()) return void(DialogManager::ShowTips(reason));
        CloseOnceSent(ZCommonFunction::Ask(C2F_DrillSoldier{.proId = mPro->ID32(), .num = numble}));
    }

    const Soldier_DrillProperty* mPro = nullptr;
    const DB_MONSTERDBProperty* mMon = nullptr;
    int32_t numble = 1, max = 0;
};
PANEL(TrainSoldiersPanel)
