#pragma once

#include "engine/Args.h"
#include "framework/events/Entrust.h"

#include <functional>

/// Something that the player does to the scene, such as painting a road: it runs only while its condition holds.
class ZOperation
{
public:
    explicit ZOperation(Args parameters = {}, std::function<bool()> condition = {})
        : m_params(std::move(parameters)), m_can_excute_condition(std::move(condition))
    {
    }
    virtual ~ZOperation() = default;

    bool CanExecute()
    {
        m_can_excute.SetValue(!m_can_excute_condition || m_can_excute_condition());
        return m_can_excute.Value();
    }
    void Execute()
    {
        if (CanExecute()) DoWork(m_params);
    }

    virtual void DoWork(const Args& parameters) = 0;
    virtual void OnUpdate() {}
    virtual void Dispose() {}

    /// The last answer of CanExecute; whoever watches it hears of changes.
    Entrust<bool> m_can_excute{true};

private:
    Args m_params;
    std::function<bool()> m_can_excute_condition;
};
