/*
 * Turns the rows of a union's flag into picture paths, where a cloth takes precedence over a plain
 * flag.
 */
#include "common/UnionFlag.h"

#include "config/tables/UnionTables.h"

std::array<std::string, 4> UnionFlag::Pictures() const
{
    const Kingdom_FlagAsset& flags = Kingdom_FlagAsset::Instance();
    const auto look = [&](int32_t id) { return id >= 1 ? Picture(flags.GetProperty(id).look) : ""; };
    if (yiangsiId < 1 && flagId >= 1) return {look(flagId)};
    if (yiangsiId < 1) return {"", "", look(weiZhangId), look(qiGangId)};

    const Kingdom_FlagProperty& cloth = flags.GetProperty(yiangsiId);
    // A colour's stype less 10 goes into the search, so 13 asks for 3; without a colour or a
    // match, the cloth's own look stays.
    const Kingdom_FlagProperty* dyed =
        yuangSheGangId >= 1 ? flags.GetColorPro(flags.GetProperty(yuangSheGangId).stype - 10, cloth.stype) : nullptr;
    return {Picture((dyed ? *dyed : cloth).look), Picture(cloth.icon), look(weiZhangId), look(qiGangId)};
}
