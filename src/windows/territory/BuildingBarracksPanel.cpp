#include "audio/ZTAudio.h"
#include "city/territory/Barracks.h"
#include "city/territory/BuildingUpgrade.h"
#include "common/DialogManager.h"
#include "common/Questions.h"
#include "common/ServerTime.h"
#include "common/Texts.h"
#include "config/tables/UnitTables.h"
#include "engine/controls/ZCText.h"
#include "framework/window/SceneManager.h"
#include "protocol/C2F_CancelDrillSoldier.h"
#include "protocol/C2F_CancelStudyTechnology.h"
#include "protocol/C2F_UpLevelTechnology.h"
#include "records/online/CityManage.h"
#include "save/Unanswered.h"
#include "ui/blocks/Countdown.h"
#include "ui/blocks/ItemCell.h"
#include "ui/controls/GreyItem.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/hover/HoveringHintManager.h"
#include "ui/hover/Requirements.h"
#include "ui/lists/List.h"
#include "windows/territory/HallPanel.h"

using ZCommonFunction::TranslationString;

/// A building that drills soldiers or studies technologies: what it offers, and below that what is under way.
class BuildingBarracksPanel final : public HallPanel
{
    struct Offer final : Row
    {
        Control<ItemCell> S_HeadImage{this, "S_HeadImage"};
        Control<ZCText> S_Text1{this, "S_Text1"}; // name
        Control<ZCText> S_Text2{this, "S_Text2"}; // how many, or the level
        Control<ZCText> S_Text3{this, "S_Text3"}; // description
        Control<ZCommonBt> S_ZaoButton{this, "S_ZaoButton", &BuildingBarracksPanel::Begin};
    };
    struct Work final : Row
    {
        Control<ZCText> S_Text2{this, "S_Text2"};
        Control<ZCText> S_Text3{this, "S_Text3"};
        Control<Countdown> S_Text5{this, "S_Text5"};
        Control<ZCommonBt> S_DeletyButton{this, "S_DeletyButton", &BuildingBarracksPanel::Cancel};
        Control<ZCommonBt> S_UpButton{this, "S_UpButton", &BuildingBarracksPanel::SpeedUp};
    };
    /// A drill or a study.
    struct DrillData
    {
        int64_t id, endTime;
        std::string name, amount;
    };

    List<Offer> F_SoldierItem{this, "F_SoldierItem", &BuildingBarracksPanel::ShowOffer};
    List<Work> F_DirllSoldierItem{this, "F_DirllSoldierItem", &BuildingBarracksPanel::ShowWork};
    Control<ZCText> F_NoText{this, "F_NoText"};

    bool OnInit(const Args& args) override
    {
        HallPanel::OnInit(args);
        if (CityManage::Instance().GetSceneBuilding(proId)) return true;
        return GiveUp();
    }
    bool AddResEvent() override
    {
        for (const char* event : {"InformPlayerSoldierDrillFinish", "UpdateUpLevelTechnologyEvent",
                                  "InformFiefTechnologyFinish", "DrillSoldier", "F2C_CancelStudyTechnology"})
            On(event, &BuildingBarracksPanel::LoadInfo);
        return HallPanel::AddResEvent();
    }
    bool AddAction() override
    {
        LoadInfo();
        EachFrame(&BuildingBarracksPanel::DropEndedDrill);
        return HallPanel::AddAction();
    }

    void OnWorksChanged() override
    {
        HallPanel::OnWorksChanged();
        LoadInfo();
    }

    bool Drills() const { return std::ranges::count(std::array{2, 16, 25, 27, 29}, proId) > 0; }
    bool Studies() const { return std::ranges::count(std::array{4, 17, 26, 28}, proId) > 0; }

    void LoadInfo()
    {
        soldiers.clear();
        technologies.clear();
        mDrillDataList.clear();
        if (Drills()) LoadSoldierInfo();
        if (Studies()) LoadTechnologyInfo();
        F_SoldierItem->Refurbish(static_cast<int32_t>(soldiers.size() + technologies.size()));
        F_DirllSoldierItem->Refurbish(static_cast<int32_t>(mDrillDataList.size()));
        F_NoText.SetActive(mDrillDataList.empty());
    }
    void LoadSoldierInfo()
    {
        const CityManage& city = CityManage::Instance();
        for (const Soldier_DrillProperty& row : Soldier_DrillAsset::Instance().ProList)
            if (row.build_id == proId && row.nation == city.mUserData.nationId) soldiers.push_back(&row);
        for (const auto& drill : city.drillSoldierList)
            if (const auto* row = Soldier_DrillAsset::Instance().Find(drill->soldierId); row && row->build_id == proId)
                mDrillDataList.push_back({drill->id, drill->endTime, row->name, std::to_string(drill->numble)});
        if (!mDrillDataList.empty()) ZTAudio::Instance().PlayEffectAudio("Music/RecruitSolider");
    }
    void LoadTechnologyInfo()
    {
        constexpr int32_t highestLevel = 20;
        CityManage& city = CityManage::Instance();
        for (const TechnologyProperty& row : TechnologyAsset::Instance().ProList)
        {
            int32_t& level = city.GetTechnology(row.skill_id)->level;
            level = std::min(level, highestLevel);
            if (row.build_id == proId && row.lv == level && (row.nation == 0 || row.nation == city.mUserData.nationId))
                technologies.push_back(&row);
        }
        for (const auto& study : city.studyTechnologyList)
            if (const auto* row = TechnologyAsset::Instance().GetTech(study->proId, study->level);
                row && row->build_id == proId)
                mDrillDataList.push_back({study->proId, study->endTime, row->name, fmt::format("Lv{}", row->lv + 1)});
    }

    // ---- What it offers

    template <class Offered>
    static std::string WhyLocked(const Offered& row)
    {
        return Requirements::ToUnlock(row.need_build, row.need_technology).Refusal();
    }
    template <class Offered>
    static void ShowNameAndLock(const Offered& row, Offer& offer, const char* action)
    {
        const bool isLocked = !WhyLocked(row).empty();
        offer.S_HeadImage->ShowPicture("UI2/Image/" + row.icon).SetGrey(isLocked);
        offer.S_Text1->SetKey(row.name);
        offer.S_ZaoButton->setName(TranslationString(action));
        ZCommonFunction::ChangeGreyR(offer.S_ZaoButton.Object(), isLocked, GT_None); // a press tells why
    }
    void ShowOffer(int32_t index, Offer& offer)
    {
        HoveringHintManager& hints = HoveringHintManager::Instance();
        if (Drills())
        {
            const Soldier_DrillProperty& row = *soldiers[index];
            ShowNameAndLock(row, offer, "开始训练");
            const auto* coming = Barracks::InTraining().GetInfo(row.ID32());
            offer.S_Text2->SetText(std::to_string(CityManage::Instance().GetSoldier(row.get_item).numble) +
                                   (coming ? fmt::format(" (+{})", coming->num) : ""));
            offer.S_Text3->SetKey(row.describe);
            offer.S_HeadImage->SetTooltip([&](bool isOver)
                                          { hints.OnHoveringSoldier(isOver, row.get_item, false, 0, 0); });
            offer.S_ZaoButton->onHovering.Set(this,
                                              [&](bool isOver) { hints.OnHoveringDrillSoldier(isOver, row.ID32()); });
            return;
        }
        const TechnologyProperty& row = *technologies[index];
        ShowNameAndLock(row, offer, "升级");
        if (IsAtTheTop(row)) ZCommonFunction::ChangeGreyR(offer.S_ZaoButton.Object(), true, GT_None);
        offer.S_Text2->SetText(fmt::format("Lv{}", row.lv));
        offer.S_Text3->SetText(ZCommonFunction::TranslationChamgeString(row.describe, {row.get_item}));
        offer.S_ZaoButton->onHovering.Set(this,
                                          [&](bool isOver) { hints.OnHoveringTechnology(isOver, row.ID32(), row.lv); });
        offer.S_ZaoButton->HoverAgain();
    }
    static bool IsAtTheTop(const TechnologyProperty& row)
    {
        return row.lv >= TechnologyAsset::Instance().MaxLvTech(row.skill_id);
    }
    static std::string WhyNotStudy(const TechnologyProperty& row)
    {
        return IsAtTheTop(row) ? "已经是最高级，不需要再升级" : Requirements::Of(row).Refusal();
    }
    void Begin(int32_t index)
    {
        if (const std::string reason = Drills() ? WhyLocked(*soldiers[index]) : WhyNotStudy(*technologies[index]);
            !reason.empty())
            DialogManager::ShowTips(reason);
        else if (Drills())
            SceneManager::Instance().ShowWindos("UIPanel/QPH/TrainSoldiersPanel", WT_NoClose,
                                                {soldiers[index]->ID32()});
        else
            ZCommonFunction::Ask(C2F_UpLevelTechnology{.proId = technologies[index]->skill_id});
    }

    // ---- What is under way

    void ShowWork(int32_t index, Work& work)
    {
        const DrillData& data = mDrillDataList[index];
        work.S_Text2->SetKey(data.name);
        work.S_Text3->SetText(data.amount);
        work.S_Text5->Until(data.endTime);
        work.S_UpButton.SetActive(BuildingUpgrade::CanSpeedUp(WorkHere()));
    }
    void Cancel(int32_t index)
    {
        const auto cancel = [this, id = mDrillDataList[index].id]
        {
            Drills() ? ZCommonFunction::Ask(C2F_CancelDrillSoldier{.entityId = id})
                     : ZCommonFunction::Ask(C2F_CancelStudyTechnology{.proId = static_cast<int32_t>(id)});
        };
        HintData::Ask(this, {.describe = TranslationString("你确定要取消这个任务吗,成功取消后可返回50%资源?"),
                             .mConfirm = cancel});
    }
    BuildingUpgrade::Work WorkHere() const { return Drills() ? BuildingUpgrade::Training : BuildingUpgrade::Research; }
    void SpeedUp(int32_t index)
    {
        BuildingUpgrade::SpeedUp(WorkHere(), mDrillDataList[index].id, mDrillDataList[index].endTime);
    }
    /// A study stays until the server tells its end.
    void DropEndedDrill()
    {
        const auto ended = std::ranges::find_if(mDrillDataList, [](const DrillData& data)
                                                { return data.endTime < ZCommonFunction::GetNetworkTime(); });
        if (!Drills() || ended == mDrillDataList.end()) return;
        CityManage::Instance().RemoveDrillSoldier(ended->id);
        LoadInfo();
    }

    std::vector<const Soldier_DrillProperty*> soldiers;
    std::vector<const TechnologyProperty*> technologies;
    std::vector<DrillData> mDrillDataList;
};
PANEL(BuildingBarracksPanel)
