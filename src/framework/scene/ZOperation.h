#pragma once

#include "engine/Args.h"
#include "engine/Geometry.h"
#include "engine/Log.h"
#include "framework/events/Entrust.h"

#include <functional>
#include <vector>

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

    virtual void Init() {}
    virtual void DoWork(const Args&) { Log::Info("This is work base Command!!!!!!"); }
    /// Under the pointer: where it is in the world, its two buttons, and whether it goes on from the frame before.
    virtual void Execute(const Vector3&, bool /*mouse0*/, bool /*mouse1*/, bool /*continous*/) {}
    virtual bool WorkContinous(const Arg&) { return false; }
    virtual void BeginCreate(Vector2) {} ///< at a point of the world
    virtual void OnUpdate() {}
    virtual void Dispose() {}

    /// The last answer of CanExecute; whoever watches it hears of changes.
    Entrust<bool> m_can_excute{true};

    std::vector<std::function<void(ZOperation&)>> CanExecuteChanged;
    /// Tells all of those that they had better ask again.
    void OnCanExcuteChanged()
    {
        for (const auto& handler : std::vector(CanExecuteChanged)) handler(*this);
    }

private:
    Args m_params;
    std::function<bool()> m_can_excute_condition;
};
