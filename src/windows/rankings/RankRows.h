/*
 * Holds the rows that the ranking panels share: a common part for the place, and on it one row for
 * persons and one for unions. The Show methods fill what the rankings have in common, and the
 * panel then fills the remaining texts itself.
 */
#pragma once

#include "common/CodeNames.h"
#include "common/Sprites.h"
#include "common/UnionFlag.h"
#include "engine/controls/ZCImage.h"
#include "engine/controls/ZCText.h"
#include "ui/controls/ZCommonBt.h"
#include "windows/union/UnionWindows.h"

/// A row of a ranking: the first three places have a medal, the others their number.
struct RankRow : Row
{
    void ShowRank(int32_t rank)
    {
        // Place 3 gets a medal and no number, place 4 the number 4 and no medal. Both controls are
        // set either way, so a row that is drawn again for another place keeps nothing of the old
        // one.
        const bool hasMedal = rank <= 3;
        S_RankImage.SetActive(hasMedal);
        S_RankingValText->SetText(hasMedal ? "" : std::to_string(rank));
        // A place below 1 also counts as a medal; it is raised to 1 so that the sprite's name
        // stays within 1 to 3.
        if (hasMedal)
            ZCommonFunction::SwitchSprite(*S_RankImage,
                                          fmt::format("UI2/Folder17/Icon_GroupIcon_{}", std::max(rank, 1)));
    }

    Control<ZCImage> S_RankImage{this, "S_RankImage"};
    Control<ZCText> S_RankingValText{this, "S_RankingValText"};
};

/// That of a lord or a hero. `:Contests/RankedPerson`
struct RankedPerson : RankRow
{
    // Takes whatever type has `index`, `name`, `lv` and `headIcon`, so that different protocol
    // records can share it. Heroes have other fields, and their panel calls ShowRank directly.
    void ShowLord(const auto& lord)
    {
        ShowRank(lord.index);
        S_NameText->SetText(lord.name);
        S_LvText->SetText(fmt::format("Lv:{}", lord.lv));
        ZCommonFunction::SwitchSprite(*S_HeadImage, fmt::format("UI2/NewHead1/{}_1", lord.headIcon));
        S_HeadBtn->setSpriteName(fmt::format("UI2/Com/BasicFrame_Circle_{}", lord.headIcon));
    }

    Control<ZCommonBt> S_HeadBtn{this, "S_HeadBtn"};
    Control<ZCImage> S_HeadImage{this, "S_HeadImage"}, S_GuoJiaImage{this, "S_GuoJiaImage"};
    // ShowLord sets the first two of these; the others keep their former text unless the panel
    // writes them.
    Control<ZCText> S_NameText{this, "S_NameText"}, S_LvText{this, "S_LvText"}, S_GoldText{this, "S_GoldText"},
        S_CrystalText{this, "S_CrystalText"}, S_CityText{this, "S_CityText"}, S_EviText{this, "S_EviText"},
        S_ReputationText{this, "S_ReputationText"}, S_UnionText{this, "S_UnionText"};
};

/// That of a union. `:Contests/RankedUnion`
struct RankedUnion : RankRow
{
    // The record must also suit UnionFlag::Of, which takes the flag from it. The second text and
    // those from the fourth on are left to the panel.
    void ShowUnion(const auto& data)
    {
        ShowRank(data.index);
        S_Text1->SetText(data.name);
        S_Text3->SetText(ZCommonFunction::GetNationName(data.nation));
        UnionWindows::DrawWholeFlag(*S_FlagRootObje, UnionFlag::Of(data));
    }

    Control<SceneObject> S_FlagRootObje{this, "S_FlagRootObje"};
    Control<ZCImage> S_NationImage{this, "S_NationImage"};
    Control<ZCText> S_Text1{this, "S_Text1"}, S_Text2{this, "S_Text2"}, S_Text3{this, "S_Text3"},
        S_Text4{this, "S_Text4"}, S_Text5{this, "S_Text5"}, S_Text6{this, "S_Text6"}, S_Text7{this, "S_Text7"};
};
