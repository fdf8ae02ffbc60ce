#pragma once

#include "records/online/Heroes.h"
#include "ui/blocks/ItemGrid.h"
#include "ui/blocks/PanelPage.h"

/// A general's card, alone or as the base of a list's row. `:UIPanel/Heroes/Face`
class CardFace : public Row
{
public:
    /// None leaves the place empty.
    void Show(const CardItem* card);

    static std::string Portrait(const CardItem& card);
    static std::string TreasurePicture(int32_t id);

private:
    Control<ZCImage> S_BgImage{this, "S_BgImage"}, S_HeadImage{this, "S_HeadImage"}, S_QImage{this, "S_QImage"};
    Control<ZCText> S_NameText{this, "S_NameText"}, S_LvText{this, "S_LvText"}, S_CampText{this, "S_CampText"};
    Control<ZCText> S_Stars{this, "S_Stars"};
    Control<ItemGrid> S_Equips{this, "S_Equips"};
};

using Cards = std::vector<std::shared_ptr<CardItem>>;

/// Those of the card bag that fit, of that quality or, for 0, any; by their rows.
Cards CardsHeld(int32_t quality, const std::function<bool(const CardItem&)>& fits);

/// Opens SwipeCardBagPanel for picking a card.
struct UseJangCard
{
    std::function<void(int64_t cardId)> action;
};

/// What SelectSwipeCardBagPanel does with the card that is picked.
struct CardJiangData
{
    std::function<void(int64_t cardId)> mAction;
};

/// What AwardTreasuerPanel does with the treasure that is picked.
struct TreasuerData
{
    std::function<void(int32_t treasureId)> mAction;
};
