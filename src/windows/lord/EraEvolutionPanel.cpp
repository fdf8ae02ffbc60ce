#include "common/CodeNames.h"
#include "common/DialogManager.h"
#include "common/Requests.h"
#include "common/Sprites.h"
#include "common/Texts.h"
#include "config/tables/BuildingTables.h"
#include "config/tables/UnitTables.h"
#include "engine/controls/ZCImage.h"
#include "engine/controls/ZCText.h"
#include "framework/window/HotfixComponent.h"
#include "protocol/C2G_EraEvolutionPanel.h"
#include "records/online/CityManage.h"
#include "ui/blocks/ItemCell.h"
#include "ui/blocks/TabRow.h"
#include "ui/controls/GreyItem.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/lists/List.h"

using ZCommonFunction::TranslationString;

/// The five eras: what each asks for and brings, and the step into the next.
class EraEvolutionPanel final : public HotfixComponent
{
    static constexpr int32_t eras = 5;

    struct Era final : Row
    {
        Control<ItemCell> S_Image{this, "S_Image", &EraEvolutionPanel::Choose};
        Control<ZCText> S_Text{this, "S_Text"};
    };
    struct Condition final : Row
    {
        Control<SceneObject> S_Image{this, "S_Image"}; // it is met
        Control<ZCText> S_Text{this, "S_Text"};
    };
    struct Novelty final : Row
    {
        Control<ItemCell> S_Image{this, "S_Image"};
        Control<ZCText> S_Text{this, "S_Text"};
        Control<ZCText> S_Text1{this, "S_Text1"};
    };
    struct Need
    {
        const char* text;
        int32_t wanted, had;
    };
    struct Unlocked
    {
        std::string icon, name, description;
    };

    Control<ZCImage> F_Image{this, "F_Image"};
    List<Era> F_EraBtnType{this, "F_EraBtnType", &EraEvolutionPanel::ShowEra};
    List<Condition> F_YangJinObj{this, "F_YangJinObj", &EraEvolutionPanel::ShowCondition};
    Control<TabRow> F_InfoBtn{this, "F_InfoBtn", &EraEvolutionPanel::LoadBtns};
    List<Novelty> F_SolderBuildsObj{this, "F_SolderBuildsObj", &EraEvolutionPanel::ShowNovelty};
    Control<ZCommonBt> F_AdvanceButton{this, "F_AdvanceButton", &EraEvolutionPanel::Advance};

    bool AddResEvent() override
    {
        On("G2C_EraEvolutionPanel", &EraEvolutionPanel::OnAdvanced);
        return true;
    }
    bool AddAction() override
    {
        selectBtn = std::min(User().eraId + 1, eras);
        LoadBtns();
        return true;
    }

    static const UserData& User() { return CityManage::Instance().mUserData; }
    static const EraEvolutionDataProperty* RowOf(int32_t era)
    {
        return EraEvolutionDataAsset::Instance().GetPro(User().nationId, era);
    }
    static std::string PictureOf(int32_t era) { return RowOf(era) ? "UI2/Image/" + RowOf(era)->img : ""; }

    void LoadBtns()
    {
        needs.clear();
        unlocked.clear();
        if (const auto* row = RowOf(selectBtn)) LoadInfo(*row);
        ZCommonFunction::SwitchSprite(*F_Image, PictureOf(User().eraId));
        F_EraBtnType->Refurbish(eras);
        F_YangJinObj->Refurbish(static_cast<int32_t>(needs.size()));
        F_SolderBuildsObj->Refurbish(static_cast<int32_t>(unlocked.size()));
        const int32_t further = selectBtn - User().eraId;
        ZCommonFunction::Refuse(F_AdvanceButton.Object(),
                                further < 1   ? "您已经进入这个时代。"
                                : further > 1 ? ZCommonFunction::TranslationString(
                                                    "要先进入{0}。", {ZCommonFunction::GetEraName(User().eraId + 1)})
                                              : "",
                                ZCommonFunction::ChangeDrak);
    }
    void LoadInfo(const EraEvolutionDataProperty& row)
    {
        int32_t heroLevel = 0;
        for (const auto& hero : CityManage::Instance().mHeroInfoList) heroLevel = std::max(heroLevel, hero->lv);
        needs = {{"声望需求：{0}", row.reputation, User().reputation},
                 {"领主等级：{0}", row.player_lv, User().lv},
                 {"英雄等级：{0}", row.hero_lv, heroLevel},
                 {"领地需求：{0}", row.territory, User().territory}};
        std::erase_if(needs, [](const Need& need) { return need.wanted <= 0; });

        if (F_InfoBtn->Index() == 0)
        {
            for (const int32_t id : row.buildins)
                if (const auto* building = BuildingDataAsset::Instance().Find(id))
                    unlocked.push_back({building->icon, building->name, building->decs});
            return;
        }
        for (const int32_t kind : row.soldier)
            if (const auto* soldier = Soldier_DrillAsset::Instance().GetPro(User().nationId, kind))
                unlocked.push_back({soldier->icon, soldier->name, soldier->describe});
    }
    void ShowEra(int32_t index, Era& row)
    {
        row.S_Image->ShowPicture(PictureOf(index + 1))
            .SetGrey(index + 1 > User().eraId)
            .SetChosen(index + 1 == selectBtn);
        row.S_Text->SetKey(ZCommonFunction::GetEraName(index + 1));
    }
    void ShowCondition(int32_t index, Condition& row)
    {
        const auto& [text, wanted, had] = needs[index];
        const bool isMet = had >= wanted || selectBtn <= User().eraId; // everybody is in the first
        row.S_Image.SetActive(isMet);
        row.S_Text->SetText(
            TranslationString(text, {isMet ? std::to_string(wanted) : fmt::format("{}/{}", had, wanted)}));
    }
    void ShowNovelty(int32_t index, Novelty& row)
    {
        row.S_Image->ShowPicture("UI2/Image/" + unlocked[index].icon);
        row.S_Text->SetKey(unlocked[index].name);
        row.S_Text1->SetKey(unlocked[index].description);
    }

    void Choose(int32_t index)
    {
        selectBtn = index + 1;
        LoadBtns();
    }
    void Advance() { ZCommonFunction::Send(C2G_EraEvolutionPanel{}); }
    void OnAdvanced()
    {
        DialogManager::ShowTips("演进成功");
        Choose(User().eraId - 1);
    }

    int32_t selectBtn = 1; // the era that shows
    std::vector<Need> needs;
    std::vector<Unlocked> unlocked;
};
PANEL(EraEvolutionPanel)
