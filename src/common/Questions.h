#pragma once

#include "engine/scene/Handle.h"

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

class ZCommonBt;

// What small windows ask the player. They call back unless who asked is gone by then:
//
//     HintData::Ask(this, {.describe = text, .mConfirm = [this] { Buy(); }, .crystal = 20});

/// Whether to do something.
struct HintData
{
    std::string hint{};               // title; empty: the usual one
    std::string describe{};           // what is asked, as it shows
    std::function<void()> mConfirm{}; // the player agrees; without it he can't
    int32_t crystal = 0;              // a price for the button to show; nobody spends it here
    int32_t ava = 0;                  // the same in coupons, when there is none in crystal
    bool isInShells = false;          // `ava` counts shells instead
    bool isnobgbtn = false;           // a tap beside the dialog doesn't close it
    bool ishideclosebtn = false;
    std::function<void(int32_t)> mCloseAction{}; // adds a cancel button, which calls it with 0
    Owner asker{};                               // set by Ask: once he is gone, nobody wants the answer

    /// While another question is open it waits for its turn.
    static void Ask(Owner owner, HintData question);
};

/// How many; 0 is refused.
struct BarTool
{
    std::string hint{}, dect{}; // title and description
    int32_t maxnum = 0, minnum = 0, curnum = 0;
    std::function<void(int32_t count)> mAction{};

    static void Ask(Owner owner, BarTool question);
};

/// How many of a thing to use.
struct UseItemBarData
{
    int32_t numble = 0; // the most
    std::function<void(int32_t count)> mAction{};
    std::string hint{}; // empty: the window's own

    static void Ask(Owner owner, UseItemBarData question);
};

/// Which of several actions.
struct BarItemBtn
{
    std::function<void(int32_t index, ZCommonBt& button)> mAction{};
    std::function<void(int32_t index, ZCommonBt& button)> mRefurbishAction{}; // a button has got its text
    std::vector<std::string> TextList{};

    /// Takes the place of a menu that is open. ShowFunItemPanel shows a longer list.
    static void Ask(Owner owner, BarItemBtn menu, const std::string& panel = "BtnHintPanel");
};

/// Which item of those kinds, from the bag or the shop.
struct TempBagNeedData
{
    std::vector<int32_t> bagDatas{}, shopDatas{};
    int32_t needNum = 1;
    bool isBar = false; // how many, too
    std::function<void(int32_t itemId, int32_t count)> mAction{};
    std::function<void(int64_t bagId, int32_t count)> mActionble{};

    static void Ask(Owner owner, TempBagNeedData question);
};
