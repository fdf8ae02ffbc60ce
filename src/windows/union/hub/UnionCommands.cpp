/*
 * Sets up the bar of union commands and carries them out. LoadBtns matches the buttons to handlers
 * by the player's office, and has to run again whenever that office or the applicants' mark may
 * have changed. Most handlers open a dialog or ask for consent before sending a request. VisitLand
 * alone keeps the id of its request, by which the window later knows the reply.
 */
#include "windows/union/hub/UnionCommands.h"

#include "config/tables/UnionTables.h"
#include "protocol/C2F_DissolveUnion.h"
#include "protocol/C2F_GetUnionTerritoryData.h"
#include "protocol/C2F_QuatUnion.h"
#include "protocol/C2F_UnionUpLv.h"
#include "protocol/F2C_UnionInfo.h"
#include "ui/blocks/RedDot.h"
#include "windows/shops/Offers.h"

namespace UnionWindows
{
void UnionCommands::LoadBtns()
{
    // isShown hides a button altogether, while isAllowed leaves it visible but answers a press
    // with a refusal. Button5 is hidden for everyone, whatever his office.
    struct Command
    {
        const char* button;
        void (UnionCommands::*run)();
        bool isShown = true, isAllowed = true;
    };
    const bool leads = IsLeader(Union().officer), manages = IsOfficer(Union().officer);
    // clang-format off
    const Command commands[] = {
        {"Button1",  &UnionCommands::Upgrade,        leads},
        {"Button2",  &UnionCommands::DesignFlag,     true,  leads},
        {"Button3",  &UnionCommands::EditMotto,      true,  manages},
        {"Button4",  &UnionCommands::EditNotice,     true,  manages},
        {"Button5",  &UnionCommands::PickNation,     false, leads},
        {"Button6",  &UnionCommands::ShowRights,     true,  leads},
        {"Button7",  &UnionCommands::Dissolve,       true,  leads},
        {"Button8",  &UnionCommands::ShowApplicants, true,  manages},
        {"Button9",  &UnionCommands::VisitLand},
        {"Button11", &UnionCommands::Leave,          !leads},
        {"Button17", &UnionCommands::WriteToAll,     manages},
        {"Button23", &UnionCommands::HandOver,       leads, leads},
    };
    // clang-format on
    for (const Command& command : commands)
    {
        SceneObject& button = *Object().Find(command.button);
        button.SetActive(command.isShown);
        // Set gets a lambda with its own copy of the command, as the table is gone once LoadBtns
        // returns.
        button.Get<ZCommonBt>()->nBtEvent.Set(this,
                                              [this, command](ZCommonBt*)
                                              {
                                                  // The union may have been lost since the buttons
                                                  // were drawn, so this is checked at the press.
                                                  if (!CityManage::Instance().mUnion) return;
                                                  command.isAllowed ? (this->*command.run)() : Tip("1926");
                                              });
    }
    RedDot::Show(*Object().Find("Button8"), Union().isAppleMember == 1);
}

void UnionCommands::Upgrade()
{
    const Union_DataAsset& levels = Union_DataAsset::Instance();
    const F2C_UnionInfo own = Union();
    const Union_DataProperty& level = levels.GetProperty(own.lv);
    if (!IsLeader(own.officer)) return Tip("1933");
    // Levels count from 1 up to the number of rows: with 10 rows, a union at level 10 can't rise
    // further.
    if (own.lv >= std::ssize(levels.ProList)) return Tip("1930");
    // The row of the present level holds what leaving it takes; having exactly that much is
    // enough. The gold is only named in the question.
    if (own.exp < level.exp) return Tip("1931");
    HintData::Ask(this, {.hint = Say("1224"),
                         .describe = Say("1932", {level.gold}),
                         .mConfirm = [] { ZCommonFunction::Send(C2F_UnionUpLv{}); }});
}

void UnionCommands::DesignFlag()
{
    const F2C_UnionInfo own = Union();
    Open("UIPanel/QPH/KingdomFlagPanel",
         {own.flagId, own.yiangsiId, own.weiZhangId, own.qiGangId, own.yuangSheGangId, own.flagUseEndTime});
}

// The last argument picks the notice: 1 here for recruiting, 0 below for the members.
void UnionCommands::EditMotto() { Open("UIPanel/QPH/UnionNoticePanel", {Union().recruitNotice, Union().officer, 1}); }
void UnionCommands::EditNotice() { Open("UIPanel/QPH/UnionNoticePanel", {Union().notice, Union().officer, 0}); }
void UnionCommands::PickNation() { Open("UIPanel/QPH/SettingUnionNationPanel"); }
void UnionCommands::ShowRights() { Open("UIPanel/QPH/UnionlimitsOfAuthorityPanel"); }
void UnionCommands::Dissolve() { AskWhether(this, Say("2110"), C2F_DissolveUnion{}); }
void UnionCommands::ShowApplicants() { Open("UIPanel/QPH/RecruitUnionMemberPanel"); }
// A second press replaces the id, so only the latest request can lead to the land.
void UnionCommands::VisitLand() { landRequest = ZCommonFunction::Send(C2F_GetUnionTerritoryData{}); }
void UnionCommands::Leave() { AskWhether(this, Say("2115"), C2F_QuatUnion{}); }
void UnionCommands::WriteToAll()
{
    // Looks at the office anew, as the bar may have been drawn before it changed.
    IsOfficer(Union().officer) ? Open("UIPanel/QPH/SendMailPanel", {true}) : Tip("1926");
}
void UnionCommands::HandOver() { Open("UIPanel/QPH/ChangeHuiZangPanel"); }
} // namespace UnionWindows
