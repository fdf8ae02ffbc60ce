#pragma once

#include "engine/controls/ZCImage.h"
#include "engine/controls/ZCText.h"
#include "ui/blocks/HeroRow.h"
#include "ui/blocks/PanelPage.h"
#include "ui/blocks/TroopSlots.h"
#include "ui/lists/List.h"

struct HeroInfo;

// A contest between heroes has its windows in arena, duel, nests or rankings. They share this page, PrizeShop.h for
// what its points buy, rankings/RankRows.h, and the layouts of content/templates/Contests/. Its replies stand in
// battle/contests/, its rules in server/rules/contests/, where Queues.h finds opponents.

/// The heroes who are idle in the city, best first, of whom the player chooses one. `:Contests/IdleHeroes`
class IdleHeroes final : public PanelPage
{
public:
    /// Empty, with nobody chosen. In detail, the chosen one's name and level show, and the most of his HP and MP.
    void Begin(bool inDetail = false);
    /// Lists them as they are now. While the one whom the player has chosen is away, the first takes his place.
    void Load();
    /// 0 for none.
    int64_t Chosen() const { return tranheroId; }

private:
    void ShowRow(int32_t index, HeroRow& row);
    void Pick(int32_t index);
    void Choose(int32_t index);
    void SelectHero(const HeroInfo& hero);
    void ShowNobody();

    List<HeroRow> F_TranHero{this, "F_TranHero", &IdleHeroes::ShowRow, &IdleHeroes::Pick};
    Control<ZCImage> F_TranHead{this, "F_TranHead"};
    Control<ZCText> F_HeroNameText{this, "F_HeroNameText"}, F_HeroLvText{this, "F_HeroLvText"},
        F_HeroHpText{this, "F_HeroHpText"}, F_HeroMpText{this, "F_HeroMpText"}, F_NoHero{this, "F_NoHero"};
    Control<TroopSlots> F_TroopsContent{this, "F_TroopsContent"};

    bool isDetailed = false;
    std::vector<std::shared_ptr<HeroInfo>> heroes;
    int64_t picked = 0, tranheroId = 0; // by the player; and who is chosen now
    int32_t tranindex = 0;
};
