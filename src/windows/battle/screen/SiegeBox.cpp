/*
 * Fills the siege box with the current wave and a damage ranking, which is rebuilt from each
 * message. Setting it up starts at wave 1 with the body unfolded.
 */
#include "windows/battle/screen/SiegeBox.h"

#include "common/Questions.h"
#include "common/Requests.h"
#include "protocol/C2F_TranscriptCityDoudueAward.h"
#include "windows/Words.h"

namespace BattleScreen
{
void SiegeBox::LoadCityDamage()
{
    F_Right.SetActive(Battle().State == WarState::EncircleCity);
    UpdateCityData(1);
    Unfold();
}

void SiegeBox::ShowBody(bool isShown)
{
    F_FunBg.SetActive(isShown);
    F_FunLiButton.SetActive(!isShown);
}

void SiegeBox::UpdateCityData(int32_t bocount) { F_BoText->SetText(TranslationString("2056", {bocount})); }

void SiegeBox::UpdateCityDamage(const W2C_TranscriptCityDamage& news)
{
    ranking = news.datas;
    // Equal damage keeps the order of the message: 50, 80, 50 becomes 80, then the first 50, then
    // the second.
    std::ranges::stable_sort(ranking, std::greater(), &ZModel::TranscriptCityDamage::dam);
    UpdateCityData(news.boCount);
    // The ranking must be in place by now, because ShowRank reads it by row index.
    F_RandingItem->Refurbish(static_cast<int32_t>(ranking.size()));
}

void SiegeBox::ShowRank(int32_t index, Rank& row)
{
    row.S_RText->SetText(std::to_string(index + 1));
    row.S_NameText->SetText(ranking[index].name);
    row.S_DamText->SetText(Words::Labelled("2058", ranking[index].dam));
}

void SiegeBox::OfferDoubleAward()
{
    constexpr int32_t price = 20;
    // The request goes out only on confirmation.
    HintData::Ask(this, {.describe = TranslationString("2057", {price}),
                         .mConfirm = [] { ZCommonFunction::Send(C2F_TranscriptCityDoudueAward{}); },
                         .ava = price});
}
} // namespace BattleScreen
