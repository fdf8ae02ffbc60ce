/*
 * Shows a number in an input field and clamps what is typed there before it is kept.
 */
#include "ui/controls/InputData.h"

#include "engine/scene/FieldText.h"

#include <algorithm>

void InputData::SetData(int32_t min, int32_t max, int32_t current)
{
    minNum = min;
    maxNum = max;
    scelcetNum = current;
    Bind();
}

void InputData::Bind()
{
    if (!mInputField) return;
    mInputField->changed.Clear();
    // Set while nobody listens, so the number isn't clamped here.
    mInputField->SetText(std::to_string(scelcetNum));
    mInputField->changed.Set(this, [this](const std::string& text) { Typed(text); });
}

void InputData::Typed(const std::string& text)
{
    const int32_t number = ReadText(text, 0);
    // With 1 to 10, a typed 25 becomes 10.
    scelcetNum = std::min(std::max(number, minNum), maxNum);
    if (scelcetNum != number) mInputField->SetText(std::to_string(scelcetNum));
}
