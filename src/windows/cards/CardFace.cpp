#include "windows/cards/CardFace.h"

#include "common/CodeNames.h"
#include "common/Sprites.h"
#include "config/tables/HeroTables.h"
#include "records/online/CityManage.h"
#include "windows/heroes/HeroWindows.h"

void CardFace::Show(const CardItem* card)
{
    using namespace ZCommonFunction;
    static constexpr const char* bands[] = {"1_48_3", "0", "27", "9", "18"}; // from quality 2 on

    S_BgImage.SetActive(card != nullptr);
    if (!card) return;
    const auto& row = Swipe_CardAsset::Instance().GetProperty(card->proid);
    SetQualityBg(card->quality, *S_BgImage);
    const bool hasBand = card->quality >= 2 && card->quality <= 6;
    S_QImage.SetActive(hasBand);
    if (hasBand) SwitchSprite(*S_QImage, std::string("UI2/Folder4/Common_atlas0_") + bands[card->quality - 2]);
    SwitchSprite(*S_HeadImage, Portrait(*card));
    S_NameText->SetKey(row.name);
    S_LvText->SetText(std::to_string(card->quality));
    S_CampText->SetText(GetNationCampName(row.type));
    S_Stars->SetText(Starred(card->lv));

    const size_t treasures = std::min<size_t>(5, card->equips.size());
    S_Equips->SetCount(treasures);
    for (size_t i = 0; i < treasures; ++i) S_Equips->Cell(i).ShowPicture(TreasurePicture(card->equips[i]));
}

std::string CardFace::Portrait(const CardItem& card)
{
    return "UI2/SanHead/" + Swipe_CardAsset::Instance().GetProperty(card.proid).head;
}

std::string CardFace::TreasurePicture(int32_t id)
{
    return "UI2/Gem/" + Treasure_DataAsset::Instance().GetProperty(id).head;
}

Cards CardsHeld(int32_t quality, const std::function<bool(const CardItem&)>& fits)
{
    Cards cards;
    for (const auto& card : CityManage::Instance().CardItemList)
        if ((quality == 0 || card->quality == quality) && fits(*card)) cards.push_back(card);
    std::ranges::stable_sort(cards, {}, [](const auto& card) { return card->proid; });
    return cards;
}
