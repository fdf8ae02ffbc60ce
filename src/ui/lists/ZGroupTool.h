#pragma once

#include "engine/scene/SceneObject.h"

#include <cstdint>

/// Places the items of a group by their index.
class ZGroupTool
{
public:
    virtual ~ZGroupTool() = default;
    /// The object the items are copied from; none when they come from the pool.
    virtual void Init(const SceneObject* source) = 0;
    virtual void HandTool(int32_t index, SceneObject& item) const = 0;
};

/// Steps of equal size to the right and, after each row, up: a negative mY goes down.
class GLayPosition final : public ZGroupTool
{
public:
    GLayPosition(float x, float y, int32_t perRow = -1) : mX(x), mY(y), mNum(perRow) {}

    Vector3 mStartPos;
    float mX, mY;
    int32_t mNum; // items in a row; below 1: all

    void Init(const SceneObject* source) override;
    void HandTool(int32_t index, SceneObject& item) const override;
};

/// Lines of equally many items, below each other or, when they aren't vertical, beside each other. Items before the
/// first stand on lines before it.
class FGLayPosition final : public ZGroupTool
{
public:
    Vector3 mStartPos;
    bool m_IsVertical = true;
    float m_GroupDis = 0; // between the items of a line
    float m_SpaceDis = 0; // between lines
    int32_t m_GroupNum = 1;

    void Init(const SceneObject* source) override;
    void HandTool(int32_t index, SceneObject& item) const override;
};
