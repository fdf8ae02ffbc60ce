/*
 * Lists the player's heroes at one nest and sends a chosen one home. AddAction sends the `request`
 * built from the opener's arguments, TakeHeroes keeps the reply in `Temp`, and both buttons find
 * their hero there by the row's index.
 */
#include "common/Requests.h"
#include "protocol/C2F_MestBossBackHeros.h"
#include "protocol/C2F_MomentBackCity.h"
#include "protocol/C2F_RecallHero.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/lists/List.h"
#include "windows/nests/NestHero.h"
#include "windows/shops/Offers.h"

/// Calls the player's heroes home from a nest: on foot, or at once for an item.
class NestBossHeroBackPanel final : public HotfixComponent
{
    struct Waiting final : NestHero
    {
        Control<ZCommonBt> S_Button1{this, "S_Button1", &NestBossHeroBackPanel::Recall};
        Control<ZCommonBt> S_Button2{this, "S_Button2", &NestBossHeroBackPanel::BringAtOnce};
    };
    List<Waiting> F_RoomListObj{this, "F_RoomListObj", &NestBossHeroBackPanel::ShowHero};
    Control<SceneObject> F_NoText{this, "F_NoText"};

    bool OnInit(const Args& args) override
    {
        request = {.x = args.Get<int32_t>(0), .y = args.Get<int32_t>(1)};
        return true;
    }

    bool AddAction() override
    {
        ZCommonFunction::Send(request, this, &NestBossHeroBackPanel::TakeHeroes);
        return true;
    }

    void TakeHeroes(const F2C_MestBossBackHeros& reply)
    {
        Temp = reply;
        // The notice takes the place of an empty list; the list is still refurbished, with a count
        // of 0, so that old rows go.
        F_NoText.SetActive(Temp.items.empty());
        F_RoomListObj->Refurbish(static_cast<int32_t>(Temp.items.size()));
    }

    void ShowHero(int32_t index, Waiting& row) { row.Show(Temp.items[index]); }

    void Recall(int32_t index)
    {
        // The panel closes when the server has agreed to the recall, not at the click.
        CloseOnceAgreed(ZCommonFunction::Send(C2F_RecallHero{.heroId = Temp.items[index].heroId}));
    }

    void BringAtOnce(int32_t index)
    {
        // Nothing is sent from here: the finished message is handed to AskForItem along with the
        // kind of item it costs.
        AskForItem(this, ItemKind::Homecoming, C2F_MomentBackCity{.heroId = Temp.items[index].heroId});
    }

    C2F_MestBossBackHeros request;
    F2C_MestBossBackHeros Temp;
};
PANEL(NestBossHeroBackPanel)
