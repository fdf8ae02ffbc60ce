/*
 * Shows the player's war souls, the one that the hero wears and the figures of the chosen one, and
 * offers what can be done with it. Show is the entry: it settles which soul is chosen, then
 * redraws the picture, the list, the caption of the wear button and the figures. A press in the
 * list goes through Choose, which sets the choice and runs Show again, so one place does the
 * redrawing. The page changes no soul itself: its buttons send requests, ask first or open other
 * windows.
 */
#pragma once

#include "common/CodeNames.h"
#include "common/DialogManager.h"
#include "config/tables/HeroTables.h"
#include "protocol/C2F_DiscardWarAdam.h"
#include "protocol/C2F_PolishingWarAdamAtt.h"
#include "protocol/C2F_UseWarAdam.h"
#include "records/online/CityManage.h"
#include "ui/blocks/ItemCell.h"
#include "windows/heroes/FactList.h"
#include <fmt/format.h>

/// The player's war souls, of which a hero wears one.
class HeroSoulPage final : public PanelPage
{
public:
    void Show(int64_t shown)
    {
        heroId = shown;
        const CityManage& city = CityManage::Instance();
        const auto worn = city.GetHeroWar(heroId);
        // The soul is looked up anew by its id, because the records may have changed since the
        // last call. The comparisons below and in ShowSoul are between pointers, so soul has to be
        // the object that the records hold now.
        soul = soul ? city.GetWarAdam(soul->id) : nullptr;
        // Without a choice the worn soul is taken, else the first of the list. With an empty list
        // soul stays null, which CheckSoul and ShowFigures allow for.
        if (!soul) soul = worn ? worn : At(0);

        const adamwarProperty* wornRow = worn ? LookOf(*worn) : nullptr;
        wornRow ? F_WarSelImage->ShowPicture("UI2/Item/" + wornRow->icon) : F_WarSelImage->Clear().TakePresses();
        F_WarItem->Refurbish(static_cast<int32_t>(city.mWarAdamDataList.size()));
        // The caption must agree with the state that Wear sends: 2042 when this hero wears the
        // chosen soul, 2043 when he doesn't or when there is no soul.
        F_Wear->setName(ZCommonFunction::TranslationString(soul && soul == worn ? "2042" : "2043"));
        ShowFigures();
    }

private:
    struct Entry final : Row
    {
        Control<ZCommonBt> S_Button{this, "S_Button", &HeroSoulPage::Choose};
        Control<ZCImage> S_Select{this, "S_Select"}, S_Have{this, "S_Have"};
    };
    List<Entry> F_WarItem{this, "F_WarItem", &HeroSoulPage::ShowSoul};
    Control<ItemCell> F_WarSelImage{this, "F_WarSelImage", &HeroSoulPage::Explain};
    PageOf<FactList> F_WarTypeAtt{this, "F_WarTypeAtt"};
    Control<ZCommonBt> F_Wear{this, "F_Wear", &HeroSoulPage::Wear};
    Control<ZCommonBt> F_Raise{this, "F_Raise", &HeroSoulPage::Raise};
    Control<ZCommonBt> F_Convert{this, "F_Convert", &HeroSoulPage::Convert};
    Control<ZCommonBt> F_Polish{this, "F_Polish", &HeroSoulPage::Polish};
    Control<ZCommonBt> F_Discard{this, "F_Discard", &HeroSoulPage::Discard};

    // The figures go by the soul's own nation, unlike the name and picture from LookOf.
    static const adamwarProperty* RowOf(const ZModel::WarAdamData& one)
    {
        return adamwarAsset::Instance().GetItem(one.nation, one.arms, one.lv);
    }
    /// Its name and picture are those of the player's nation, whoever made it.
    static const adamwarProperty* LookOf(const ZModel::WarAdamData& one)
    {
        return adamwarAsset::Instance().GetItem(CityManage::Instance().mUserData.nationId, one.arms, one.lv);
    }
    // Gives null past the end, so At(0) is null for an empty list. The index must not be negative.
    static std::shared_ptr<ZModel::WarAdamData> At(int32_t index)
    {
        const auto& souls = CityManage::Instance().mWarAdamDataList;
        return index < std::ssize(souls) ? souls[static_cast<size_t>(index)] : nullptr;
    }
    // The list was given the number of souls in Show, so At finds one for each index drawn here.
    void ShowSoul(int32_t index, Entry& entry)
    {
        const auto one = At(index);
        const adamwarProperty* row = LookOf(*one);
        entry.S_Button->setName(row ? fmt::format("{} Lv.{}", ZCText::translate(row->name), one->lv) : "");
        // Marks a soul that some hero wears, not necessarily this one; heroId 0 stands for nobody.
        entry.S_Have.SetActive(one->heroId != 0);
        entry.S_Select.SetActive(one == soul);
    }
    void ShowFigures()
    {
        using std::to_string;
        std::vector<FactList::Fact> facts;
        // These nine names and the nine values below match by position, and the indexes 1 and 2
        // further down mean energy and kind of soldier. A new row has to go into both lists at the
        // same place. Without a soul the names stay, with empty values.
        for (const char* name : {"83", "能量", "兵种", "攻击", "防御", "生命", "攻击速度", "移动速度", "攻击距离"})
            facts.push_back({name, ""});
        if (const adamwarProperty* row = soul ? RowOf(*soul) : nullptr)
        {
            const std::array values{to_string(soul->lv),
                                    fmt::format("{}/100", soul->energy),
                                    ZCText::translate(ZCommonFunction::GetSoldierTypeName(soul->arms)),
                                    to_string(row->att),
                                    to_string(row->def),
                                    to_string(row->hp),
                                    to_string(row->attspd) + "%",
                                    to_string(row->movespd),
                                    fmt::format("{}", row->attdist)};
            for (size_t i = 0; i < values.size(); ++i) facts[i].value = values[i];
            facts[1].deed = "充能";
            // soul is read when the button is pressed, not when the row is built. The 1 opens the
            // window for charging; Raise opens the same window with 0.
            facts[1].action = [this] { OpenOver("UIPanel/QPH/WarAdamUpLvPanel", {soul->id, 1}); };
        }
        facts[1].hint = "每打一场有伤亡的仗用去1点。用完以后战魂不起作用，充能就能恢复。";
        facts[2].hint = "战魂只加强英雄所带的这一兵种。";
        F_WarTypeAtt->Show(std::move(facts));
    }

    void Choose(int32_t index)
    {
        // Set before Show, which keeps a choice that the records still know.
        soul = At(index);
        Show(heroId);
    }
    void Explain()
    {
        if (CheckSoul()) DialogManager::ShowTips("选一个战魂，再点佩戴。");
    }
    /// If there is none, the player is told.
    bool CheckSoul() const
    {
        if (!soul) DialogManager::ShowTips("请先兑换战魂。");
        return soul != nullptr;
    }
    // Puts on or takes off with one request. For hero 7, a soul with heroId 3 or 0 gives state
    // true, and one with heroId 7 gives false.
    void Wear()
    {
        if (CheckSoul())
            ZCommonFunction::Send(C2F_UseWarAdam{.heroId = heroId, .id = soul->id, .state = soul->heroId != heroId});
    }
    void Raise()
    {
        if (!CheckSoul()) return;
        // Level 9 still opens the window; 10 gets the tip.
        if (soul->lv >= 10)
            DialogManager::ShowTips("已达最高级");
        else
            OpenOver("UIPanel/QPH/WarAdamUpLvPanel", {soul->id, 0});
    }
    void Convert() { OpenOver("UIPanel/QPH/WarAdamConversionPanel"); }
    void Polish()
    {
        // The id goes into the request now, so a later choice doesn't alter which soul is
        // polished. Discard does the same.
        if (CheckSoul()) AskForItem(this, ItemKind::Polishing, C2F_PolishingWarAdamAtt{.id = soul->id});
    }
    void Discard()
    {
        if (CheckSoul()) AskWhether(this, Words::Say("2044"), C2F_DiscardWarAdam{.id = soul->id});
    }

    int64_t heroId = 0;
    std::shared_ptr<ZModel::WarAdamData> soul; // the chosen one
};
