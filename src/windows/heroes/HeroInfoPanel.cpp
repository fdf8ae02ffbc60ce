/*
 * Draws another player's hero for viewing, without menus. OnInit copies the message and turns it
 * into a HeroInfo, and AddAction fills the facts, kit, troops, equipment, soul and cards from the
 * two. The message supplies the plain figures and the soul, while the shared blocks and the card
 * list work on the HeroInfo. OnInit must therefore run first.
 */
#include "common/Colours.h"
#include "config/tables/HeroTables.h"
#include "protocol/F2C_RecruitPlayerHero.h"
#include "ui/blocks/TroopSlots.h"
#include "windows/cards/CardFace.h"
#include "windows/heroes/FactList.h"
#include "windows/heroes/HeroKit.h"
#include <fmt/format.h>

/// Another player's hero, to look at. Argument: the F2C_RecruitPlayerHero.
class HeroInfoPanel final : public HotfixComponent
{
    PageOf<HeroKit> F_Kit{this, "F_Kit"};
    PageOf<FactList> F_TypeAtt{this, "F_TypeAtt"};
    Control<TroopSlots> F_TroopsContent{this, "F_TroopsContent"};
    Control<ItemGrid> F_EquipContent{this, "F_EquipContent"};
    Control<ItemCell> F_ZhangSoldierImage{this, "F_ZhangSoldierImage"};
    Control<ZCText> F_WarText{this, "F_WarText"}, F_WarDestText{this, "F_WarDestText"};
    struct Card final : CardFace
    {
        // The press arrives at the panel with the row's index, which OpenCard uses to find the
        // card in the same list that ShowCard drew from.
        Control<ZCommonBt> S_Button{this, "S_Button", &HeroInfoPanel::OpenCard};
    };
    List<Card> F_JiangItem{this, "F_JiangItem", &HeroInfoPanel::ShowCard};

    bool OnInit(const Args& args) override
    {
        told = args.Get<F2C_RecruitPlayerHero>(0);
        // Filled before it is handed to CityManage, so whoever reads OtherHeroInfo from there
        // finds a complete hero.
        hero->Take({.id = told.heroId,
                    .proId = told.proId,
                    .name = told.name,
                    .totalHp = told.totalHp,
                    .totalMp = told.totalMp,
                    .quality = told.quality,
                    .curHp = told.currHp,
                    .curMp = told.currMp,
                    .lv = told.lv,
                    .soldierList = told.soldierList,
                    .inEffect = told.inEffect,
                    .equipItemList = told.equipItemList,
                    .consItemList = told.consItemList,
                    .skillIds = told.skillIds,
                    .score = told.score,
                    .cardList = told.cardList});
        // Shares ownership, so the record can outlive this window for as long as CityManage keeps
        // it.
        CityManage::Instance().OtherHeroInfo = hero;
        return true;
    }
    bool AddAction() override
    {
        F_TypeAtt->Show({{"名字", ZCommonFunction::HeroQualityColor(told.name, told.quality)},
                         {"城主", told.userName.empty() ? fmt::format("ID:{}", told.uid) : told.userName},
                         {"83", std::to_string(told.lv)},
                         {"生命", fmt::format("{}/{}", told.currHp, told.totalHp)},
                         {"精力", fmt::format("{}/{}", told.currMp, told.totalMp)},
                         {"评分", std::to_string(told.score)}});
        F_Kit->Show(hero, false);
        F_TroopsContent->Show(*hero, true);
        Outfitting::ShowWorn(*F_EquipContent, *hero, HeroKit::troopPlaces, false);
        // The soul is optional in the message; without one its three controls are left untouched.
        if (told.warData) ShowSoul(*told.warData);
        F_JiangItem->Refurbish(static_cast<int32_t>(hero->CardList.size()));
        return true;
    }
    void ShowSoul(const ZModel::PlayerWarAdamData& soul)
    {
        const adamwarProperty* row = adamwarAsset::Instance().GetItem(soul.nation, soul.arms, soul.lv);
        // A nation, arms and level that the table doesn't know also leave the controls as they
        // are.
        if (!row) return;
        F_ZhangSoldierImage->ShowPicture("UI2/Item/" + row->icon).SetTooltip(TextTooltip(row->describe));
        F_WarDestText->SetKey("2046");
        F_WarText->SetText(fmt::format("{} Lv.{}", ZCText::translate(row->name), soul.lv));
    }
    void ShowCard(int32_t index, Card& card) { card.Show(hero->CardList[static_cast<size_t>(index)].get()); }
    void OpenCard(int32_t index)
    {
        OpenOver("UIPanel/QPH/CardHeroInfoPanel", {hero->CardList[static_cast<size_t>(index)]});
    }

    F2C_RecruitPlayerHero told;
    // The pointer is const, so the panel keeps one record for life, and what CityManage was given
    // stays the one drawn here.
    const std::shared_ptr<HeroInfo> hero = std::make_shared<HeroInfo>();
};
PANEL(HeroInfoPanel)
