/*
 * Turns an item's index into a place relative to where the source object stood, or to the zero
 * vector without one; Init takes that start and HandTool adds the steps to it.
 */
#include "ui/lists/ZGroupTool.h"

#include <algorithm>

void GLayPosition::Init(const SceneObject* source) { mStartPos = source ? source->Position() : Vector3(); }

void GLayPosition::HandTool(int32_t index, SceneObject& item) const
{
    const int32_t column = mNum < 1 ? index : index % mNum, row = mNum < 1 ? 0 : index / mNum;
    item.SetPosition(mStartPos + Vector3(mX * static_cast<float>(column), mY * static_cast<float>(row)));
}

void FGLayPosition::Init(const SceneObject* source) { mStartPos = source ? source->Position() : Vector3(); }

void FGLayPosition::HandTool(int32_t index, SceneObject& item) const
{
    // The remainder is shifted to stay at or above 0 for negative indexes: with 3 per line, -1
    // gets place 2 on line -1.
    const int32_t perLine = std::max(1, m_GroupNum), place = (index % perLine + perLine) % perLine;
    const float main = m_SpaceDis * static_cast<float>((index - place) / perLine);
    const float cross = m_GroupDis * static_cast<float>(place);
    item.SetPosition(mStartPos + (m_IsVertical ? Vector3(cross, -main) : Vector3(main, -cross)));
}
