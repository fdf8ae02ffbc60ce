/*
 * Fills two hero cards from the message held in temp and leads on to the duel. AddAction hands
 * each hero that the message carries to its own Contender page, which writes the names, portrait,
 * level and totals. The button calls Join, which leaves the entering to the inherited Enter.
 */
#include "common/Colours.h"
#include "engine/controls/ZCImage.h"
#include "engine/controls/ZCText.h"
#include "protocol/F2C_InformPlayerEnterChallenge.h"
#include "protocol/HeroShowData.h"
#include "ui/blocks/PanelPage.h"
#include "windows/battle/Invitation.h"
#include "windows/battle/Portraits.h"
#include "windows/shops/Offers.h"

/// The two heroes whom the server has paired, and the way into their duel.
class BeginChallengePanel final : public Invitation<F2C_InformPlayerEnterChallenge>
{
    class Contender final : public PanelPage
    {
    public:
        void Show(const ZModel::HeroShowData& hero)
        {
            using Offers::Say;
            F_RoleNameText->SetText(Say("领主:{0}", {hero.userName}));
            Portraits::ShowHero(*F_TranHead, hero.proId);
            F_HeroNameText->SetText(ZCommonFunction::HeroQualityColor(hero.name, hero.quality));
            F_HeroLvText->SetText(fmt::format("{} {}", Say("83"), hero.lv));
            // The total goes in twice, since the pattern uses {0} on both sides of the slash: a
            // totalHp of 500 reads "500/500". The same holds for MP below.
            F_HeroHpText->SetText(Offers::Labelled("2096", fmt::format("{0}/{0}", hero.totalHp)));
            F_HeroMpText->SetText(Offers::Labelled("2097", fmt::format("{0}/{0}", hero.totalMp)));
        }

    private:
        Control<ZCImage> F_TranHead{this, "F_TranHead"};
        Control<ZCText> F_RoleNameText{this, "F_RoleNameText"}, F_HeroNameText{this, "F_HeroNameText"},
            F_HeroLvText{this, "F_HeroLvText"}, F_HeroHpText{this, "F_HeroHpText"}, F_HeroMpText{this, "F_HeroMpText"};
    };
    PageOf<Contender> F_Hero1{this, "F_Hero1"}, F_Hero2{this, "F_Hero2"};
    Control<ZCommonBt> F_OkButton{this, "F_OkButton", &BeginChallengePanel::Join};

    bool AddAction() override
    {
        // Either hero may be absent from the message. His card then keeps what it showed, and the
        // panel still opens.
        if (temp.hero1) F_Hero1->Show(*temp.hero1);
        if (temp.hero2) F_Hero2->Show(*temp.hero2);
        return true;
    }

    void Join() { Enter(); }
};
PANEL(BeginChallengePanel)
