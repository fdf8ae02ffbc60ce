#pragma once

#include "common/Studies.h"
#include "protocol/TempleData.h"

/// The player's temples.
namespace Temples
{
/// Takes what the server says of one. The home city's also tells how large the territory is.
void SetTemple(const ZModel::TempleData& data);

/// What a consecration costs in gold, and a temple's yield and reach without its bishop.
struct Worship
{
    int32_t price = 2000, yield = 10, range = 3;
};
Worship WorshipOf(const Studies::LevelOf& levelOf = Studies::OwnLevel);

/// Why he can't destroy another lord's temple that stands elsewhere.
inline constexpr const char* kOthersLand = "只有土地的主人能摧毁别人的庙宇：几位城主相争时，土地归文明值最高的。";

/// How far a temple's land reaches, in cells: `most` is what its bishop and his lord's studies allow.
int32_t ReachOf(const ZModel::TempleData& temple, int32_t most);
} // namespace Temples
