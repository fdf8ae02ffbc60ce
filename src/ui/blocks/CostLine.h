#pragma once

#include "engine/scene/Component.h"
#include "records/Amounts.h"
#include "save/Holdings.h"

#include <functional>

/// What something costs; what the player lacks is red, with how much he has. It follows his means by itself.
/// `:CommonControl/CostLine`
///
///     F_Costs->Show(Amounts(row.need_res).And(GoldItem, row.gold));
///     if (F_Costs->Check()) ZCommonFunction::Send(…);
class CostLine final : public Component
{
public:
    using Held = std::function<int32_t(int32_t itemId)>;

    void Show(const Amounts& next, Held means = Holdings::Free);
    /// The first item that there isn't enough of; 0 for none.
    int32_t Lacking() const;
    /// What there isn't enough of, and where it comes from; empty when there is.
    std::string Lack() const;
    /// Whether there is enough of everything; if not, the player is told what lacks.
    bool Check() const;

    void OnCreate() override { Show({}); }
    void OnUpdate() override;

private:
    void ShowAmount(size_t index);

    Amounts costs;
    Held held;
    std::vector<int32_t> shown; // what he had of each
};
