#pragma once

#include "engine/Listeners.h"
#include "engine/scene/Component.h"

#include <string>

class ZCImage;
class ZCText;

/// The time left until a moment of the server's clock. `:CommonControl/Countdown` is a text, `CountdownBar` a bar too.
///
///     F_Time :CommonControl/Countdown Countdown format=剩余时间：{0}
///
///     Control<Countdown> F_Time{this, "F_Time", &BarracksPanel::Refresh}; // is called when the time is over
///     F_Time->Until(drill.endTime, drill.createTime);
class Countdown final : public Component
{
public:
    std::string format = "{0}"; // key of the text
    int32_t parts = 4;          // 2: without hours

    /// In seconds; the bar needs the beginning. A moment that has passed shows no time left, and isn't reported.
    void Until(int64_t end, int64_t begin = 0);
    /// Shows nothing.
    void Clear();
    bool IsRunning() const { return left > 0; }

    Listeners<> CallBack{this}; // the time is over

    MEMBERS(format, parts, label, bar)

    void OnUpdate() override;

private:
    void ShowLeft();

    Handle<ZCText> label;
    Handle<ZCImage> bar;
    int64_t endTime = 0, total = 0, left = 0;
};
