#pragma once

#include "city/neighbours/Neighbour.h"
#include "save/Record.h"

/// What the player asks of a neighbour goes by an envoy, and is answered after a while; CityClock raises an event when
/// it is due. Calls for aid are answered by GlobalData.
namespace Envoys
{
enum class Errand
{
    Gift,
    Trade,
    Alliance,
    Aid
};
inline constexpr int32_t giftSize = 500;

/// Fewer than ten of them wait for that city's answer.
bool HasRoom(Errand errand, int32_t cityId);
/// When the last of them is back from there; 0 when none is on his way.
int64_t LastReturn(int32_t cityId);
/// What the gifts on their way add to a city's relation with the player.
int32_t ComingGoodwill(const Neighbour& city);
/// Whether the stores hold enough for one; if not, the player is told.
bool HasGift(int32_t itemId);
/// Only a gift has an item, which has left the stores already.
void Send(Errand errand, int32_t cityId, int32_t itemId = 0);

void AnswerGift(const DataGiveCityGift::Gift& gift);
void AnswerTrade(const DataTrade::Trade& request);
void AnswerAlliance(const DataAlliance::Alliance& request);
/// What a city answers, by key: the player is told, and can read it among the reports later.
void Tell(const char* key, const Neighbour& city);
/// The latest fifty.
Record<EnvoyAnswers>& Answers();
/// In a moment he walks from the edge of the map to the palace, if the city is shown.
void ComeBack();
} // namespace Envoys
