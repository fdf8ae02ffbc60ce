#pragma once

#include "engine/controls/ZCInputField.h"

/// Keeps what is typed into a field a whole number within a range.
class InputData final : public Trackable
{
public:
    int32_t scelcetNum = 0, maxNum = 0, minNum = 0; // the number, and its range

    explicit InputData(ZCInputField* field) : mInputField(field) { Bind(); }
    InputData(const InputData&) = delete;
    InputData& operator=(const InputData&) = delete;
    ~InputData() { EndLife(); }

    void SetData(int32_t min, int32_t max, int32_t current);

private:
    void Bind();
    void Typed(const std::string& text);
    Handle<ZCInputField> mInputField;
};
