#pragma once

#include "engine/scene/Component.h"
#include "framework/events/MsgMesh.h"
#include "framework/managers/ZManagerTemplate.h"

/// Ten times a second, in every scene from the first city on: taxes come due, crops grow, marches arrive, batches and
/// cycles of work end, the weather changes. All go by the server's time, so what is overdue is caught up at once.
/// Each has its step in CityClock.cpp.
class CityClock final : public ZManagerTemplate<CityClock>
{
public:
    /// One pass.
    static void CityThread();

private:
    void OnInit() override;
    void OnDispose() override;

    MsgMesh events{this};
};

/// The same for what goes on only while its scene is shown. It stands on an object of that scene.
class ThreadManager final : public Component
{
public:
    /// In the city: disasters, the answers of neighbours, wonders.
    static void ThreadUpdate();
    /// On the union's farm: wonders.
    static void ThreadWonderUpdate();

private:
    void CityThread();

    int64_t lateTime = 0; // the second in which disasters were last counted down
};
