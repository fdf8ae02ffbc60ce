#pragma once

#include "engine/scene/Handle.h"
#include "framework/managers/ZManagerTemplate.h"

#include <vector>

class Unit;
class USkillTree;
struct USCommand;

/// What a skill does when it is used.
class UBTTree : public Trackable
{
public:
    enum Result : int32_t
    {
        Running,
        Finished,
        NothingToDo
    };

    explicit UBTTree(USkillTree& tree) : mTree(tree) {}
    virtual ~UBTTree() = default;

    virtual void Start(const USCommand&) {}
    /// In each frame, for one that was given to ZBTTreeManager.
    virtual Result Step() { return NothingToDo; }
    virtual void Clear() {}

    USkillTree& mTree;
};

/// A script that is over with its start.
class BTCommonTree : public UBTTree
{
public:
    using UBTTree::UBTTree;
    Result Step() override { return Finished; }
};
using CommonSkillTree = BTCommonTree;

/// One for a shot from afar.
class CommonLongDistance final : public BTCommonTree
{
public:
    using BTCommonTree::BTCommonTree;
    /// Whom it would hit.
    std::vector<Unit*> Judge() const;
};

/// Steps the scripts that take more than a frame.
class ZBTTreeManager final : public ZManagerTemplate<ZBTTreeManager>
{
public:
    void Run(UBTTree* tree);
    /// At the end of the next update.
    void Remove(UBTTree* tree);
    void Update();

private:
    void OnClear() override;

    std::vector<Handle<UBTTree>> mBTTrees, mDeleteList;
};
