#pragma once

#include "ui/blocks/PanelPage.h"
#include "windows/union/UnionWindows.h"

namespace UnionWindows
{
/// The bar of what can be done in a union. Each office sees its own buttons, and is told of those that it may not use.
class UnionCommands final : public PanelPage
{
public:
    void LoadBtns();
    /// Whether he has pressed for the land, and this is the answer.
    bool HasAskedForLand(int32_t rpcId) const { return rpcId != 0 && rpcId == landRequest; }

private:
    void Upgrade();
    void DesignFlag();
    void EditMotto();
    void EditNotice();
    void PickNation();
    void ShowRights();
    void Dissolve();
    void ShowApplicants();
    void VisitLand();
    void Leave();
    void WriteToAll();
    void HandOver();

    int32_t landRequest = 0;
};
} // namespace UnionWindows
