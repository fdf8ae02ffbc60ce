/*
 * Shows the report of a finished battle from the server's message and the event it belongs to.
 * OnInit copies both into `outcome`, and SetData splits the heroes by camp, fills in the general
 * results and then draws each side. Either side can lack heroes: the player's then lists lords,
 * and the other lists groups of monsters. The dropdowns call the same loading methods again for
 * another position, so the contents of `own` and `enemies` decide what a position means.
 */
#include "audio/ZTAudio.h"
#include "battle/entry/Outcome.h"
#include "common/Colours.h"
#include "common/Sprites.h"
#include "common/Texts.h"
#include "engine/controls/ZCDropdown.h"
#include "engine/controls/ZCText.h"
#include "framework/window/SceneManager.h"
#include "ui/blocks/ItemGrid.h"
#include "ui/blocks/TroopSlots.h"
#include "ui/hover/HoveringHintManager.h"
#include "ui/lists/List.h"
#include "windows/battle/Portraits.h"
#include "windows/main/Hud.h"

/// The report of a battle: how it ended, who fought on both sides and with what, and what was won.
class CombatResultInfoPanel final : public HotfixComponent
{
    struct Resource final : Row
    {
        Control<ZCText> S_Val{this, "S_Val"};
    };
    Control<ZCText> F_TitleText{this, "F_TitleText"}, F_ExpText{this, "F_ExpText"};
    Control<SceneObject> F_ObjImage{this, "F_ObjImage"};
    Control<ZCDropdown> F_Dropdown{this, "F_Dropdown", &CombatResultInfoPanel::ChooseOwn};
    Control<ZCDropdown> F_Dropdown1{this, "F_Dropdown1", &CombatResultInfoPanel::ChooseEnemy};
    Control<ZCText> F_OwnNameText{this, "F_OwnNameText"}, F_OwnNameText1{this, "F_OwnNameText1"};
    Control<ZCText> F_FallenText{this, "F_FallenText"}, F_FallenText1{this, "F_FallenText1"};
    Control<ZCImage> F_Head{this, "F_Head"}, F_Head1{this, "F_Head1"}, F_Crest{this, "F_Crest"};
    Control<TroopSlots> F_TroopsContent{this, "F_TroopsContent"}, F_TroopsContent1{this, "F_TroopsContent1"};
    Children<Resource> F_ResInfoObj{this, "F_ResInfoObj", &CombatResultInfoPanel::ShowResource};
    Control<ItemGrid> F_TroopsItem{this, "F_TroopsItem"};

    bool OnInit(const Args& args) override
    {
        // No report while the NovicePlane window is open, nor without a message to show.
        if (SceneManager::Instance().GetActiveWindos("CommonControl/NovicePlane") || args.Count() == 0) return GiveUp();
        // A copy of its own, which matters because ShowEnemySide may add a group to it.
        outcome.details = *args.Get<SharedMessage>(0).Get<S2C_GetSLGEventDataMsg>();
        outcome.event = *CityManage::Instance().GetEventData(outcome.details.id);
        return true;
    }
    bool AddAction() override
    {
        ZTAudio::Instance().PlayEffectAudio("Music/MC01");
        SetData();
        return true;
    }

    // The general texts and items come first, because ShowOwnSide may replace them with those of
    // one lord or hero.
    void SetData()
    {
        const int32_t camp = outcome.CampOf(Hud::Lord().uid);
        // Heroes of the player's camp go to `own`, the rest to `enemies`, each in the order of the
        // message.
        for (const auto& hero : outcome.details.heroDatas) (hero.camp == camp ? own : enemies).push_back(hero);
        F_ExpText->SetText(outcome.Gains());
        // Null means there is no title for this outcome, and the text stays as it is.
        if (const char* title = outcome.Title(camp)) F_TitleText->SetText(ZCommonFunction::TranslationString(title));
        // Without resources there are 0 cells, so ShowResource never reads a missing `resData`.
        F_ResInfoObj->Refurbish(outcome.details.resData ? 5 : 0);
        F_TroopsItem->Show(outcome.ItemsOf(0));
        ShowOwnSide();
        ShowEnemySide();
    }

    static std::vector<std::string> NamesOf(const std::vector<ZModel::SLGHeroData>& heroes)
    {
        std::vector<std::string> names;
        for (const auto& hero : heroes) names.push_back(ZCommonFunction::HeroQualityColor(hero.name, hero.quality));
        return names;
    }

    // If the soldiers recover, that is said instead of a number. Otherwise 12 fallen are reported
    // as 12, and 0 leaves the text blank.
    static void ShowFallen(ZCText& text, int32_t soldiers, bool recover = false)
    {
        if (recover) return text.SetKey("倒下的士兵都会归队。");
        text.SetText(soldiers > 0 ? ZCommonFunction::TranslationString("阵亡士兵:{0}", {soldiers}) : "");
    }

    // ---- The player's side: heroes or, where whole unions fought, lords

    void ShowOwnSide()
    {
        const auto& users = outcome.details.userDatas;
        std::vector<std::string> names;
        for (const auto& user : users) names.push_back(user.userName);
        // Heroes take precedence in the list, and the lords' names serve only if there are none.
        F_Dropdown->SetOptions(own.empty() ? names : NamesOf(own));
        F_Head.SetActive(!own.empty() || !users.empty()); // nobody may have stood there
        // Looks for the player among the lords; if he is not there, no lord is loaded at this
        // point.
        if (const auto me = std::ranges::find(users, Hud::Lord().uid, &ZModel::UserItemData::uid); me != users.end())
        {
            // Only when the options are lords does his place among them match a position in the
            // dropdown.
            if (own.empty()) F_Dropdown->SetValue(static_cast<int32_t>(me - users.begin()));
            LoadOwnUser(*me);
        }
        // Comes after the lord, so that the hero's portrait, name and items replace the lord's.
        if (!own.empty()) LoadOwnHero(own.front());
    }
    void ChooseOwn(int32_t index)
    {
        // Each list is checked against the position separately, as they may differ in length. The
        // hero again comes second and overwrites what both set.
        if (index < std::ssize(outcome.details.userDatas)) LoadOwnUser(outcome.details.userDatas[index]);
        if (index < std::ssize(own)) LoadOwnHero(own[index]);
    }
    void LoadOwnUser(const ZModel::UserItemData& user)
    {
        std::vector<IdNum> items;
        for (const auto& item : user.items) items.push_back({item.soldierId, item.numble});
        F_ExpText->SetText(ZCommonFunction::TranslationString("获得公会币{0}。", {user.exp}));
        F_ObjImage.SetActive(false);
        // The picture's number is the lord's `lv`: 3 gives "UI2/Com/Character_Sample03".
        ZCommonFunction::SwitchSprite(*F_Head, fmt::format("UI2/Com/Character_Sample0{}", user.lv));
        F_OwnNameText->SetText(user.userName);
        F_TroopsItem->Show(items);
    }
    void LoadOwnHero(const ZModel::SLGHeroData& hero)
    {
        // Only for this kind of event does the text follow the chosen hero; for others it stays as
        // set before.
        if (outcome.Kind() == EventState::NestBoss)
            F_ExpText->SetText(ZCommonFunction::TranslationString("英雄获得经验{0}。", {hero.exp}));
        // Shown only if the hero belongs to the player himself, not to another lord of his camp.
        F_ObjImage.SetActive(hero.uid == Hud::Lord().uid);
        Portraits::ShowHero(*F_Head, hero.proId);
        F_OwnNameText->SetText(hero.userName);
        F_TroopsContent->Show(hero.soldiers);
        ShowFallen(*F_FallenText, hero.fallen, hero.recovers);
        F_TroopsItem->Show(outcome.ItemsOf(hero.heroId));
    }

    // ---- The other side: heroes, or groups of monsters

    void ShowEnemySide()
    {
        // Must be a reference: the group added here has to land in `outcome.details`, where
        // ChooseEnemy reads it. With no groups in the message, position 0 would otherwise not
        // exist. The added group has the event's `proId` and no soldiers.
        auto& groups = outcome.details.monDatas;
        if (groups.empty()) groups.push_back({.proId = outcome.details.proId});
        std::vector<std::string> names;
        for (const auto& group : groups) names.push_back(outcome.NameOfGroup(group.proId, false));
        // Uses the same test as ChooseEnemy, so that a position in the dropdown points into the
        // list its names came from.
        F_Dropdown1->SetOptions(enemies.empty() ? names : NamesOf(enemies));
        ChooseEnemy(0);
    }
    void ChooseEnemy(int32_t index)
    {
        // The portrait is for heroes only; groups of monsters use the crest instead.
        F_Head1.SetActive(!enemies.empty());
        enemies.empty() ? LoadMonHero(outcome.details.monDatas.at(index)) : LoadEmenyHero(enemies.at(index));
    }
    void LoadEmenyHero(const ZModel::SLGHeroData& hero)
    {
        Portraits::ShowHero(*F_Head1, hero.proId);
        F_OwnNameText1->SetText(hero.userName);
        F_TroopsContent1->Show(hero.soldiers, 0, true);
        ShowFallen(*F_FallenText1, hero.fallen, hero.recovers);
    }
    void LoadMonHero(const ZModel::SLGMonsterData& group)
    {
        F_OwnNameText1->SetText(outcome.NameOfGroup(group.proId, true));
        // A group without a picture leaves the crest unchanged.
        if (const std::string picture = outcome.PictureOfGroup(group.proId); !picture.empty())
            ZCommonFunction::SwitchSprite(*F_Crest, picture);
        F_TroopsContent1->Show(group.soldiers, 0, true);
        ShowFallen(*F_FallenText1, group.fallen);
        // Places count from 1, so 0 and anything above TroopSlots::places are skipped, as are
        // stacks with nobody left. The tooltip keeps a copy of the soldier's id, because it is
        // called long after this loop.
        for (const ZModel::HeroSoldier& stack : group.soldiers)
            if (stack.numble > 0 && stack.pos >= 1 && stack.pos <= TroopSlots::places)
                F_TroopsContent1->Cell(stack.pos).SetTooltip(
                    [id = stack.soldierId](bool isOver)
                    { HoveringHintManager::Instance().OnHoveringMonster(isOver, id); });
    }

    void ShowResource(int32_t index, Resource& cell)
    {
        // `resData` may be dereferenced here because cells exist only when it is set. The 5 values
        // must match the 5 cells asked for in SetData, in the order food, wood, stone, metal,
        // gold.
        const ZModel::SlgResData& taken = *outcome.details.resData;
        cell.S_Val->SetText(
            std::to_string(std::array{taken.food, taken.wood, taken.stone, taken.metal, taken.gold}[index]));
    }

    Outcome outcome;
    // Copies of the message's heroes, split by camp. SetData appends to them, so it is meant to
    // run once per window.
    std::vector<ZModel::SLGHeroData> own, enemies;
};
PANEL(CombatResultInfoPanel)
