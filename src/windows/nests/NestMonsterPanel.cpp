/*
 * Lists the nests from the monster table and opens the hall of the one chosen. The list is built
 * once in AddAction from local data, so it shows before the server has answered. The marks come
 * separately as a message to TakeMarks, which keeps the ids and redraws the same rows.
 */
#include "activities/Adverts.h"
#include "common/Requests.h"
#include "common/Sprites.h"
#include "config/tables/UnitTables.h"
#include "engine/controls/ZCImage.h"
#include "engine/controls/ZCText.h"
#include "framework/window/SceneManager.h"
#include "protocol/C2F_WildMonsterAdAddCount.h"
#include "protocol/C2F_WildMonsterCount.h"
#include "protocol/F2C_MestBossHero.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/hover/HintText.h"
#include "ui/hover/HoveringHintManager.h"
#include "ui/lists/List.h"
#include "windows/shops/Offers.h"

/// The nests of the world, marked where the player has a hero.
class NestMonsterPanel final : public HotfixComponent
{
    struct Nest final : Row
    {
        Control<ZCImage> S_HeadImage{this, "S_HeadImage"}, S_OwnImage{this, "S_OwnImage"};
        Control<ZCText> S_Text1{this, "S_Text1"}, S_Text2{this, "S_Text2"}, S_Text3{this, "S_Text3"};
        Control<ZCommonBt> S_ZaoButton{this, "S_ZaoButton", &NestMonsterPanel::Open};
    };
    List<Nest> F_MonsterItem{this, "F_MonsterItem", &NestMonsterPanel::ShowNest};
    Control<ZCommonBt> F_DuiHangJiangKaButton{this, "F_DuiHangJiangKaButton", &NestMonsterPanel::WatchVideo};

    bool AddResEvent() override
    {
        // When a hero's target changes the marks may be out of date, so the server is asked again.
        On("F2C_HeroMoveTargetPos", &NestMonsterPanel::AskCount);
        // The message is told by the type of TakeMarks' parameter.
        On(&NestMonsterPanel::TakeMarks);
        return true;
    }

    bool AddAction() override
    {
        constexpr int32_t nest = 3;
        // Pointers into the table are kept, not copies, so its rows must stay where they are while
        // the panel lives.
        for (const MonsterProperty& row : MonsterAsset::Instance().ProList)
            if (row.type == nest) nests.push_back(&row);
        F_MonsterItem->Refurbish(static_cast<int32_t>(nests.size()));
        AskCount();
        return true;
    }

    // No handler is given with this request; the marks are taken by the subscription in
    // AddResEvent.
    void AskCount() { ZCommonFunction::Send(C2F_WildMonsterCount{}); }

    void TakeMarks(const F2C_MestBossHero& reply)
    {
        MestHeroList = reply.proids;
        F_MonsterItem->Refurbish(static_cast<int32_t>(nests.size()));
    }

    void ShowNest(int32_t index, Nest& row)
    {
        using Offers::Say;
        const MonsterProperty& nest = *nests[index];
        ZCommonFunction::SwitchSprite(*row.S_HeadImage, "UI2/Image/" + nest.image);
        row.S_Text1->SetText(Say(nest.name));
        row.S_Text2->SetText(fmt::format("Lv.{}", nest.level));
        row.S_Text3->SetText(Say("{0}：{1}", {Say("2093"), Say("2092")}));
        // Until the first message has come `MestHeroList` is empty, and no nest is marked.
        row.S_OwnImage.SetActive(std::ranges::count(MestHeroList, nest.ID32()) > 0);
        const HintText::Lines hint{HintText::Enemies(nest.mon_ids), HintText::Spoils(nest.res_awards, nest.exp_award)};
        // The hint is captured by value, since the local ends with this call but the pointer may
        // come over the button much later. Set again at each drawing, it follows the nest that the
        // row now shows.
        row.S_ZaoButton->onHovering.Set(this, [hint](bool isOver)
                                        { HoveringHintManager::Instance().OnHoveringHintText(isOver, hint); });
    }

    void Open(int32_t index)
    {
        SceneManager::Instance().ShowWindos("UIPanel/QPH/NestBossPanel", WT_NoClose, {nests[index]->ID32()});
    }

    void WatchVideo()
    {
        // The request goes out from the callback, not at the click itself.
        Adverts::Instance().SetAdAction(this, [] { ZCommonFunction::Send(C2F_WildMonsterAdAddCount{}); });
    }

    std::vector<const MonsterProperty*> nests;
    std::vector<int32_t> MestHeroList;
};
PANEL(NestMonsterPanel)
