#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

/// What the general confirmation asks:
///
///     HintData::Ask({.describe = text, .mConfirm = [this] { Buy(); }, .crystal = 20});
struct HintData
{
    std::string hint{};               // title; empty: the usual one
    std::string describe{};           // what is asked, as it shows
    std::function<void()> mConfirm{}; // the player agrees; without it he can't
    int32_t crystal = 0;              // a price for the button to show; nobody spends it here
    int32_t ava = 0;                  // the same in coupons, when there is none in crystal
    bool isnobgbtn = false;           // a tap beside the dialog doesn't close it
    bool ishideclosebtn = false;
    std::function<void(int32_t)> mCloseAction{}; // adds a cancel button, which calls it with 0

    static void Ask(HintData question);
};
