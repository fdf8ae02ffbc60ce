/*
 * Update steps the scripts given to Run and gathers those that are over; only then does it take
 * them out and clear them.
 */
#include "battle/units/skills/UBTTree.h"

#include "battle/units/skills/USkillTree.h"
#include "battle/units/Unit.h"

std::vector<Unit*> CommonLongDistance::Judge() const { return mTree.Owner->GetAttackTarget(); }

void ZBTTreeManager::Run(UBTTree* tree)
{
    if (tree) mBTTrees.emplace_back(tree);
}

void ZBTTreeManager::Remove(UBTTree* tree)
{
    if (tree) mDeleteList.emplace_back(tree);
}

void ZBTTreeManager::Update()
{
    // A copy is walked because a Step may call Run, which would grow mBTTrees under the loop.
    for (const Handle<UBTTree>& tree : std::vector(mBTTrees))
        if (!tree || tree->Step() != UBTTree::Running) mDeleteList.push_back(tree);
    for (size_t i = 0; i < mDeleteList.size(); ++i) // a Clear may add to it
    {
        // The handle is copied, since an addition during Clear can move the list's storage.
        const Handle<UBTTree> tree = mDeleteList[i];
        if (const auto found = std::ranges::find(mBTTrees, tree); found != mBTTrees.end()) mBTTrees.erase(found);
        if (tree) tree->Clear();
    }
    mDeleteList.clear();
}

void ZBTTreeManager::OnClear()
{
    for (const Handle<UBTTree>& tree : std::exchange(mBTTrees, {}))
        if (tree) tree->Clear();
}
