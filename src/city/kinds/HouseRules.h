#pragma once

#include "city/buildings/BuildingRules.h"

/// A dwelling. It grows band by band of the table of needs, and pays taxes while it lacks nothing that it has had.
class HouseRules final : public RulesOf<DataHaveBuildingInfo::House>
{
public:
    using RulesOf::RulesOf;

    /// Which houses ask for such a building, and from how many people on, as a text; empty for none.
    static std::string WhoWants(const buildingProperty& service);
    /// Whether all houses do without services: a privilege.
    static bool AreNeedsWaived();
    /// Works out who may still move in, and what it lacks.
    void HouseNeed();
    /// Whether it may pay taxes.
    bool IsHaveTaxeBuild() const;
    /// Whether a tax bureau serves it.
    bool IsHaveRevenue() const;
    bool IsWater() const;
    /// 0 unless it is of that child type.
    int32_t GetLevel(int32_t ctype) const;
    /// Its next period of taxes begins.
    void HouseBeginTaxes();
    /// It becomes the house of that row, unless there is none.
    void BeginUpLevel(int32_t buildId);

    void InitBuildings() override { HouseNeed(); }
    void MoveBuildins() override;
    void BeginInformOtherBuild() override;
    void ChengeEnvironmentToBuild() override;
    void BuildTaskEvent() override;
    void IsNeedTower() override;
    void IsNeedWatchtower() override;
    void IsNeedPharmacy() override;
    /// Its people go with it.
    void Clear() override;

private:
    /// Huts, and the plain houses of beginners, go without protection.
    bool IsSpared(bool& isProtected, int32_t lastSafeLevel);
};
