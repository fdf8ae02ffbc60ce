/*
 * Acts out a duel with two figures: it picks one figure for each side, walks both to their
 * fighting places, plays blows with the other side's reaction, and shows the victory. LoadHero has
 * to run first, because it sets the two animator pointers that the other sequences dereference.
 * Approach, Attack and Triumph are coroutines paced by clip lengths, fixed pauses and the
 * countdown passed in.
 */
#include "windows/duel/DuelStage.h"
#include "audio/ZTAudio.h"
#include "config/tables/HeroTables.h"
#include "engine/Random.h"
#include "engine/time/Time.h"
#include "framework/Debuge.h"
#include "protocol/F2C_InformPlayerAttData.h"

namespace
{
// Each side has an origin of its own in the layout.
constexpr Vector2 OwnerStartPos{391, 201}, OwnerTargetPos{646, 332};
constexpr Vector2 EnemyStartPos{32, 20}, EnemyTargetPos{-236, -104};

// A side has both a man and a woman in the layout, and one of them stays active. Sex 0 picks the
// man, anything else the woman.
DuelFigure& CastFigure(DuelFigure& man, DuelFigure& woman, const TavernProperty& hero, int32_t direction, Vector2 place)
{
    man.Object().SetActive(hero.sex == 0);
    woman.Object().SetActive(hero.sex != 0);
    DuelFigure& figure = hero.sex == 0 ? man : woman;
    figure.Appear(hero.appr, direction);
    figure.StandAt(place);
    figure.Play(DuelFigure::Idle);
    return figure;
}
} // namespace

void DuelStage::LoadHero(int32_t ownProId, int32_t otherProId)
{
    constexpr int32_t east = 2, west = 6;
    const TavernProperty& own = TavernAsset::Instance().GetProperty(ownProId);
    const TavernProperty& other = TavernAsset::Instance().GetProperty(otherProId);
    isOwnWoman = own.sex != 0;
    isOtherWoman = other.sex != 0;
    OwnerAnimator = &CastFigure(*F_wowujang, *F_wowujangni, own, east, OwnerStartPos);
    EnemyAnimator = &CastFigure(*F_diwujang, *F_diwujangni, other, west, EnemyStartPos);
    F_ShiQiGameObject.SetActive(false);
    HideCritical();
}

Routine DuelStage::GetReady(DuelFigure& figure)
{
    const bool isFierce = Random::Range(0, 3) != 0;
    isFierce ? PlayDuelSound("SE/se_i013", 1.1f) : PlayDuelSound("SE/se_i005");
    figure.Play(isFierce ? DuelFigure::WindUp : DuelFigure::Ready);
    co_await Seconds(figure.Length());
}

Routine DuelStage::Approach(std::function<int64_t()> left)
{
    co_await Until([&left] { return left() <= 5; });
    co_await GetReady(*OwnerAnimator);
    co_await GetReady(*EnemyAnimator);
    co_await Seconds(0.2f);

    // Read only now, since the ready poses have used up part of the countdown. At zero or less the
    // loop is skipped and TakePlaces puts both down at once. Halfway, the owner stands at (518.5,
    // 266.5).
    const auto movetotaltime = static_cast<float>(left());
    Debuge::LogError(fmt::format("需要时间={}", movetotaltime));
    OwnerAnimator->Play(DuelFigure::Walk);
    EnemyAnimator->Play(DuelFigure::Walk);
    PlayDuelSound("SE/se_i000");
    for (float time = 0; time < movetotaltime; time += Time::DeltaSeconds())
    {
        const float share = time / movetotaltime;
        OwnerAnimator->StandAt(OwnerStartPos + (OwnerTargetPos - OwnerStartPos) * share);
        EnemyAnimator->StandAt(EnemyStartPos + (EnemyTargetPos - EnemyStartPos) * share);
        co_await NextFrame();
    }
    // The loop ends before the share reaches 1, so the exact end places are set here.
    TakePlaces();
}

void DuelStage::TakePlaces()
{
    if (auto* audio = ZTAudio::FindInstance()) audio->CancelEffectAudio("se_i000");
    OwnerAnimator->StandAt(OwnerTargetPos);
    EnemyAnimator->StandAt(EnemyTargetPos);
    OwnerAnimator->Play(DuelFigure::Idle);
    EnemyAnimator->Play(DuelFigure::Idle);
}

/// The overlay has a state for who strikes, and for which of the two are women.
Routine DuelStage::WindUp(bool isOwn)
{
    Figure(isOwn).Play(DuelFigure::WindUp);
    PlayDuelSound("SE/se_i013", 1.1f);
    co_await Seconds(Figure(isOwn).Length() * 0.3f);
    PlayDuelSound("SE/se_h024");
    F_CritiGameObject.SetActive(true);
    // Own strikes take the states 1 to 4, the enemy's 5 to 8. An own woman striking a man gives 1
    // + 2 + 0 = criti3; an enemy strike between two women gives 5 + 2 + 1 = criti8.
    F_CiritiAnim->Play(fmt::format("criti{}", (isOwn ? 1 : 5) + 2 * isOwnWoman + isOtherWoman));
    co_await Seconds(F_CiritiAnim->Current()->length);
    HideCritical();
    PlayDuelSound("SE/se_h026");
}

Routine DuelStage::Attack(F2C_InformPlayerAttData blow, bool isOwn, std::function<void()> landed)
{
    if (blow.isCriti) co_await WindUp(isOwn);
    // 500 plays at double speed and 2000 at half; zero or less means normal speed.
    const float speed = blow.animPlaySpeed > 0 ? 1000.0f / static_cast<float>(blow.animPlaySpeed) : 1;
    Figure(isOwn).Play(blow.animIndex, speed);
    PlayDuelSound(blow.animIndex == DuelFigure::Thrust ? "SE/se_i007" : "SE/se_i001", speed);

    // The share of the striker's clip that passes before the other reacts; reactions other than
    // these two start at once.
    const float dar = blow.otnAnimIndex == DuelFigure::Parry ? 0.1f : blow.otnAnimIndex == DuelFigure::Hit ? 0.4f : 0;
    co_await Seconds(Figure(isOwn).Length() * dar);
    Figure(!isOwn).Play(blow.otnAnimIndex, speed);
    landed();
}

Routine DuelStage::Triumph(bool isOwn)
{
    co_await Seconds(1);
    F_ShiQiGameObject.SetActive(true);
    F_ShiQiAnim->Play("shiqi");
    PlayDuelSound("SE/se_h025");
    co_await Seconds(1);
    F_ShiQiGameObject.SetActive(false);
    Figure(isOwn).Play(DuelFigure::Victory);
    co_await Seconds(1.5f);
}
