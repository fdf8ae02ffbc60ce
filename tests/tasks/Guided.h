#pragma once

#include "activities/guide/NoviceManager.h"
#include "activities/guide/NovicePlane.h"
#include "app/Driver.h"
#include "app/WindowControls.h"
#include "config/tables/ActivityTables.h"

#include <gtest/gtest.h>

/// Presses what it points at, until it ends or leaves the player to himself.
inline void FollowGuide(Driver& driver)
{
    for (int steps = 0; driver.Step(0.7f), steps < 20; ++steps)
        if (WindowControls::IsShown("NovicePlane/F_MaskButton"))
            driver.Press("NovicePlane/F_MaskButton");
        else if (WindowControls::IsShown("NovicePlane/F_MaskPit"))
            driver.Press("NovicePlane/F_MaskPit");
        else
            return;
    FAIL() << "the guide is stuck at " << NoviceManager::Instance().mNovicePlane->GetCurNovice()->ID32();
}
