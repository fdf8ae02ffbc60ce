/*
 * Lets a test play through the union windows as a user would, against a server in the same
 * process. The player acts through buttons, text fields or ZCommonFunction::Send, while the other
 * lord's requests go straight to the server with Ask. EnterFarm needs an open UnionPanel, so Found
 * or an accepted application comes first.
 */
#pragma once

#include "common/Requests.h"
#include "framework/window/SceneManager.h"
#include "protocol/C2F_ApplyUnion.h"
#include "protocol/C2F_ApplyUnionMemberState.h"
#include "protocol/C2F_UnionInfo.h"
#include "server/LocalServer.h"
#include "server/rules/unions/Unions.h"
#include "tests/heroes/HeroPlay.h"

/// A rich player, and 王安 on the same server.
class UnionPlay : public HeroPlay
{
protected:
    UnionPlay()
    {
        driver.MakeRich();
        OnServer([this] { Server::Enrich(Other().Player(), 20); });
    }

    Guest& Other() { return other; }
    // Kept and Owned return locals that the work fills by reference, so the work must have run
    // before this returns; the step gives it the time.
    void OnServer(const std::function<void()>& work)
    {
        driver.Server().realm.Do(work);
        driver.Step(0.2f);
    }
    /// The player's, as the server has it now.
    Server::Union Kept()
    {
        Server::Union copy;
        OnServer([&] { copy = Server::UnionOf(driver.Player()); });
        return copy;
    }
    int64_t Owned(int32_t itemId)
    {
        int64_t count = 0;
        OnServer([&] { count = Server::Owned(driver.Player(), itemId); });
        return count;
    }
    static bool IsOpen(const std::string& window)
    {
        return SceneManager::Instance().GetActiveWindos("UIPanel/QPH/" + window);
    }
    bool HasSent(const std::string& request) { return Sent().find(request) != std::string::npos; }

    /// The player's own, with 王安 as a member; its window is open.
    void Found(const std::string& name = "桃园")
    {
        driver.Open("CreateUnionPanel");
        driver.Type("CreateUnionPanel/F_NameInputField", name);
        Press("CreateUnionPanel", {"F_CreateBtn"});
        driver.WaitFor("UnionPanel");
        // The application must be there before the recruiting window opens, as its first row is
        // the one accepted below.
        ASSERT_EQ(Other().Ask(C2F_ApplyUnion{.name = name}).error, 0);
        Press("UnionPanel", {"Button8"});
        Press("RecruitUnionMemberPanel", {"F_UnionListObj[0]/S_Button1", "F_CloseButton"});
        driver.Step(0.5f);
    }
    /// From the union's window.
    void EnterFarm()
    {
        Press("UnionPanel", {"Button9"});
        driver.WaitFor("UnionTerritoryPanel");
        driver.Step(3);
    }
    /// Of the union that the other lord leads.
    void JoinAndEnterFarm()
    {
        ZCommonFunction::Send(C2F_ApplyUnion{.name = "桃园"});
        driver.Step(0.5f);
        ASSERT_EQ(Other().Ask(C2F_ApplyUnionMemberState{.state = 1, .uid = driver.Player().id}).error, 0);
        ZCommonFunction::Send(C2F_UnionInfo{});
        driver.WaitFor("UnionPanel");
        EnterFarm();
    }
    void FoundAndEnterFarm()
    {
        Found();
        // This first press only brings up the confirmation; EnterFarm presses the same button
        // again to go in.
        Press("UnionPanel", {"Button9"});
        Press("SecondTimeConfirmPanel", {"F_AvaCrButton"});
        EnterFarm();
    }

private:
    // Initialised before the constructor's body runs, which already uses Other().
    Guest& other = driver.Other("王安");
};
