#pragma once

#include "common/CodeNames.h"
#include "common/Sprites.h"
#include "config/tables/HeroTables.h"
#include "records/online/Heroes.h"
#include "ui/blocks/ItemGrid.h"
#include "windows/heroes/Asking.h"

/// A general's card, alone or as the base of a list's row. `:UIPanel/Heroes/Face`
class CardFace : public Row
{
public:
    /// None leaves the place empty.
    void Show(const CardItem* card)
    {
        S_BgImage.SetActive(card != nullptr);
        if (!card) return;
        const auto& row = Swipe_CardAsset::Instance().GetProperty(card->proid);
        ZCommonFunction::SetQualityBg(card->quality, *S_BgImage);
        ZCommonFunction::SwitchSprite(*S_HeadImage, "UI2/Hero/" + row.head);
        S_NameText->SetKey(row.name);
        S_Stars->SetText(Starred(card->lv));
        S_Equips->SetCount(std::min<size_t>(5, card->equips.size()));
        for (size_t i = 0; i < std::min<size_t>(5, card->equips.size()); ++i)
            S_Equips->Cell(i).ShowPicture(TreasurePicture(card->equips[i]));
    }
    static std::string TreasurePicture(int32_t id)
    {
        return "UI2/Gem/" + Treasure_DataAsset::Instance().GetProperty(id).head;
    }

private:
    Control<ZCImage> S_BgImage{this, "S_BgImage"}, S_HeadImage{this, "S_HeadImage"};
    Control<ZCText> S_NameText{this, "S_NameText"}, S_Stars{this, "S_Stars"};
    Control<ItemGrid> S_Equips{this, "S_Equips"};
};

/// Opens a card window for picking one.
struct UseJangCard
{
    std::function<void(int64_t cardId)> action;
};
