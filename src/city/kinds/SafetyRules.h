#pragma once

#include "city/buildings/BuildingRules.h"

/// A tower against fire, one against thieves, or a clinic against the plague: it tells those around it who need it.
class GuardRules final : public BuildingRules
{
public:
    using BuildingRules::BuildingRules;

    /// A tower in a beautiful place looks finer.
    void ChengeEnvironmentToBuild() override;
    void ServerRange() override;
    /// The lord gains experience by a tower's service.
    void SetServeExp() const;
};
