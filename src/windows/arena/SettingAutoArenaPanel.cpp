/*
 * Lets the player tick at most one hero to be entered automatically, and sends that choice to the
 * server. Opening the panel asks for the current setting; the reply reaches TakeSetting, which
 * stores the hero's id and lists the candidates. Each tick changes the stored id and lists them
 * again, and Confirm sends it. The state given at opening goes into both requests and decides who
 * may be listed.
 */
#include "common/Colours.h"
#include "common/Requests.h"
#include "engine/controls/ZCText.h"
#include "protocol/C2F_SendHeroAutoArenaInfo.h"
#include "protocol/C2F_SettingHeroAutoArena.h"
#include "records/online/CityManage.h"
#include "records/online/States.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/lists/List.h"
#include "windows/shops/Offers.h"

/// Chooses the hero who signs up by himself: for the arena (0) or for battlegrounds (1).
class SettingAutoArenaPanel final : public HotfixComponent
{
    struct Candidate final : Row
    {
        Control<ZCText> S_Text1{this, "S_Text1"}, S_Text2{this, "S_Text2"};
        Control<ZCToggle> S_AutoToggle{this, "S_AutoToggle", &SettingAutoArenaPanel::Tick};
    };
    List<Candidate> F_RoomListObj{this, "F_RoomListObj", &SettingAutoArenaPanel::ShowHero};
    Control<ZCommonBt> F_OkButton{this, "F_OkButton", &SettingAutoArenaPanel::Confirm};

    bool OnInit(const Args& args) override
    {
        // Without an argument the panel is for the arena.
        state = args.Count() ? args.Get<int32_t>(0) : 0;
        return true;
    }

    bool AddAction() override
    {
        ZCommonFunction::Send(C2F_SendHeroAutoArenaInfo{.state = state}, this, &SettingAutoArenaPanel::TakeSetting);
        return true;
    }

    void TakeSetting(const F2C_SendHeroAutoArenaInfo& reply)
    {
        sceletid = reply.heroId;
        LoadRoom();
    }

    // A hero qualifies when he is idle or already busy with the same kind of contest, so the one
    // now set stays in the list while he queues or fights. Any state other than 0 and 1 lists
    // nobody.
    bool MayBeSet(HeroState doing) const
    {
        using enum HeroState;
        if (state == 0) return doing == InCityIdle || doing == ArenaQueueUp || doing == Arena || doing == AutoArena;
        return state == 1 && (doing == InCityIdle || doing == Battlegroundqueue || doing == Battlegroundwaring ||
                              doing == AutoBattle);
    }

    void LoadRoom()
    {
        heroes.clear();
        for (const auto& hero : CityManage::Instance().mHeroInfoList)
            if (MayBeSet(HeroState{hero->state})) heroes.push_back(hero);
        F_RoomListObj->Refurbish(static_cast<int32_t>(heroes.size()));
    }

    void ShowHero(int32_t index, Candidate& row)
    {
        const HeroInfo& hero = *heroes[index];
        row.S_Text1->SetText(ZCommonFunction::HeroQualityColor(hero.name, hero.quality));
        row.S_Text2->SetText(std::to_string(hero.lv));
        // Ids are compared, not rows, so the tick stays with its hero when the list is rebuilt in
        // another order.
        row.S_AutoToggle->SetOn(sceletid == hero.id);
    }

    void Tick(int32_t index, bool isOn)
    {
        // One id holds the choice, so ticking a second hero replaces the first, and unticking
        // leaves 0. The reload then redraws the other rows to match.
        sceletid = isOn ? heroes[index]->id : 0;
        LoadRoom();
    }

    void Confirm()
    {
        // This tests whether an id is known, not whether it is zero. Before the reply there is
        // nothing to send and the panel just closes; a 0 after unticking is still sent, as the
        // choice of nobody.
        if (!sceletid) return CloseMySelf();
        CloseOnceAgreed(ZCommonFunction::Send(C2F_SettingHeroAutoArena{.heroId = *sceletid, .state = state}));
    }

    int32_t state = 0;
    std::optional<int64_t> sceletid; // 0: nobody. None until the server has said who is set
    std::vector<std::shared_ptr<HeroInfo>> heroes;
};
PANEL(SettingAutoArenaPanel)
