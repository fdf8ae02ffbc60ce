#pragma once

#include <cstdint>

/// What an opening does to the other windows, and they to it.
enum UIWIND_TYPE : int32_t
{
    UI_NORMAL = 0, // closes the others, is closed by them
    UI_TEMP = 1,   // closes nothing, is closed by others, stands nearer to the camera
    UI_SOLID = 2,  // closes the others, survives them
    UI_SOLF = 3,   // closes nothing, survives the others
};

/// What happens when a window is asked to open while it is open.
enum class UIRefresh_Type : int32_t
{
    None = 0,      // nothing
    Refresh = 1,   // its openPool runs
    Overlying = 2, // its whole set-up runs again
    Reset = 3,     // it is closed and opened anew
};

/// How one opening treats the windows it closes. The flags combine.
enum WinShowType : int32_t
{
    WT_Normal = 0,
    WT_NoClose = 2, // closes no other window
    WT_Pool = 4,    // hides them for reuse instead of deleting them
    WT_Back = 8,    // brings them back when it closes; alone, it closes only the front one
    WT_Reset = 16,  // opens the front normal window anew when it closes
};
constexpr WinShowType operator|(WinShowType a, WinShowType b)
{
    return static_cast<WinShowType>(static_cast<int32_t>(a) | static_cast<int32_t>(b));
}
constexpr bool IsHaveSameWinType(WinShowType a, WinShowType b)
{
    return (static_cast<int32_t>(a) & static_cast<int32_t>(b)) != 0;
}

/// The planes of the main canvas, from the back to the front.
enum LayerType : int32_t
{
    LT_Low = -1,
    LT_Down_Down = 0,
    LT_Down_Scene = 1,
    LT_Down_0 = 2, // bars over city objects
    LT_Down_1 = 3, // floating texts
    LT_Down_2 = 4,
    LT_Normal = 5, // windows
    LT_Up_0 = 6,
    LT_Up_1 = 7, // tooltips, flying icons
    LT_Up_2 = 8,
    LT_Up_Load = 9, // waiting for the network
    LT_Up_Up = 10,
    LT_Hig = 11, // dragged icons
};
