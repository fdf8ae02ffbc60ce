#pragma once

#include "framework/managers/ZManagerTemplate.h"

class NovicePlane;
struct noviceProperty;

// A new step is a row in novice.csv. Its place follows the layouts, and tests/tasks/ presses it. One that points at a
// control has a `next_time`, or it would hold the player for good when that is covered. A beginner who quits goes on
// with the last step that began on the main screen.

/// What the game does when a step of the guide begins.
using NoviceFun = std::function<void(const noviceProperty& step)>;

/// Leads a beginner through chains of steps, the rows of novice.csv.
class NoviceManager final : public ZManagerTemplate<NoviceManager>
{
public:
    static constexpr const char* window = "CommonControl/NovicePlane";

    NoviceManager();

    /// Gives the step that shows; none, and nothing happens, while another chain runs.
    const noviceProperty* Begin(int32_t id);
    /// Begins at the step that the player's record names.
    void PlayNovice();
    const noviceProperty* Next();
    bool IsGuiding() const;

    Handle<NovicePlane> mNovicePlane;
    std::map<int32_t, NoviceFun> MarkFuns; // by a step's `jump`
};
