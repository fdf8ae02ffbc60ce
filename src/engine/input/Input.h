#pragma once

#include "engine/Geometry.h"

#include <cstdint>
#include <string>
#include <vector>

/// A key by its number: printable keys have that of their small letter.
enum class Key : int32_t
{
    None = 0,
    Backspace = 8,
    Tab = 9,
    Enter = 13,
    Escape = 27,
    Space = 32,
    Delete = 127,
    Up = 273,
    Down = 274,
    Right = 275,
    Left = 276,
    Home = 278,
    End = 279,
    PageUp = 280,
    PageDown = 281,
    F1 = 282,
    F12 = 293,
    RightShift = 303,
    LeftShift = 304,
    RightControl = 305,
    LeftControl = 306,
    RightAlt = 307,
    LeftAlt = 308,
    RightMouseButton = 324, // where the pointer is; the left one is a finger
    MiddleMouseButton = 325,
};

enum class TouchPhase
{
    Began,
    Moved,
    Stationary,
    Ended,
    Cancelled
};

/// A finger on the screen, or the left mouse button, which is finger 0.
struct Touch
{
    int32_t finger = 0;
    TouchPhase phase = TouchPhase::Began;
    Vector2 position, delta; // screen pixels, y up; delta since the frame before
    int32_t tapCount = 1;    // 2: pressed again at once at the same place

    bool IsOver() const { return phase == TouchPhase::Ended || phase == TouchPhase::Cancelled; }
};

/// Fingers, keys and typed text as they stand in this frame. The program tells what happens when it happens; each
/// frame takes over so much of it that no finger begins, moves and ends in one frame.
namespace Input
{
// ---- For the program, the driver and tests
void Press(int32_t finger, Vector2 position);
void Move(int32_t finger, Vector2 position); ///< finger 0 also moves as a mouse that isn't pressed
void Release(int32_t finger, bool cancelled = false);
void Wheel(float steps); ///< up is positive
void KeyDown(Key key);   ///< again while it repeats
void KeyUp(Key key);
void Type(std::string text);
void Compose(std::string text); ///< text an input method still works at; empty ends it
void NextFrame();
/// Nothing is pressed and nothing waits: the window lost the focus, or a test begins.
void Reset();

// ---- For the game
const std::vector<Touch>& Touches();
const Touch* FindTouch(int32_t finger);
Vector2 PointerPosition(); ///< of the mouse, or where the first finger was last
bool PointerDown();        ///< pressed in this frame
bool PointerHeld();
bool PointerUp(); ///< released in this frame
float WheelSteps();
bool IsHeld(Key key);
bool IsDown(Key key); ///< pressed in this frame
bool IsUp(Key key);   ///< released in this frame
const std::vector<Key>& HeldKeys();

/// What was typed in this frame, in order: a key, or text.
struct Typed
{
    Key key = Key::None;
    std::string text;
    bool shift = false, control = false, alt = false; // held with the key, though perhaps no longer in this frame
};
const std::vector<Typed>& Typing();
const std::string& Composition();

/// Where the caret stands while a control takes text, in screen pixels: the program then shows the input method
/// there. Without width when none does.
extern Rectangle textEntry;
/// How controls copy and paste. The program puts the system's clipboard here.
struct Clipboard
{
    std::string (*read)();
    void (*write)(const std::string& text);
};
extern Clipboard clipboard;
} // namespace Input
