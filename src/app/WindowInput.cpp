/*
 * Translates SDL's events into the game's input of numbered pointers, keys and text. Take handles
 * one event at a time; Step then does once a frame what depends on time or state: it ends a pinch,
 * drags by the arrow keys and switches text input. The mouse is pointer 0, touches use their index
 * in fingers, and the made-up fingers from 100 on zoom and drag the scene. Places are turned from
 * the window's, counted from the top, into the picture's pixels, counted from the bottom.
 */
#include "app/WindowInput.h"

#include "engine/controls/Canvas.h"
#include "engine/files/Settings.h"
#include "engine/input/Input.h"
#include "engine/input/PointerInput.h"
#include "engine/Platform.h"
#include "engine/time/Time.h"
#include "framework/PlayerManager.h"
#include "save/ZConfigManager.h"

#include <algorithm>
#include <SDL2/SDL.h>

namespace
{
// FingerOf gives out indexes from 0, so these stay apart from real touches as long as there are no
// more than a hundred.
constexpr int32_t pinchFingers[] = {100, 101};
constexpr float pinchStart = 300, pinchStep = 40; // pixels between the fingers, and how many more for a step
constexpr double pinchSeconds = 0.2;
// They drag the scene and never tap: for the right and the middle mouse button, and for the arrow keys.
constexpr int32_t buttonFinger = 102, keysFinger = 103;

/// F11, or Alt and Enter.
bool AsksForFullScreen(const SDL_KeyboardEvent& key)
{
    return key.keysym.sym == SDLK_F11 || (key.keysym.sym == SDLK_RETURN && (key.keysym.mod & KMOD_ALT));
}

void SwitchFullScreen()
{
    ZConfigManager& options = ZConfigManager::Instance();
    // Turns round what the platform reports, not what the options hold, and saves the choice
    // before the event goes out.
    options.SetFullScreen(!Platform::Get().isFullScreen);
    options.SaveConfig();
    PlayerManager::Send("FullScreenEvent");
}
} // namespace

// The table comes first, for keys whose numbers differ. F1 to F12 are moved by their distance, so
// F5 becomes Key::F1 + 4, which needs Key to number them in a row. Codes below 128 are taken over
// unchanged, as with 97 for the A key; the rest is Key::None.
Key KeyOf(int32_t code)
{
    constexpr std::pair<SDL_Keycode, Key> keys[] = {
        {SDLK_UP, Key::Up},
        {SDLK_DOWN, Key::Down},
        {SDLK_LEFT, Key::Left},
        {SDLK_RIGHT, Key::Right},
        {SDLK_HOME, Key::Home},
        {SDLK_END, Key::End},
        {SDLK_PAGEUP, Key::PageUp},
        {SDLK_PAGEDOWN, Key::PageDown},
        {SDLK_KP_ENTER, Key::Enter},
        {SDLK_AC_BACK, Key::Escape},
        {SDLK_LSHIFT, Key::LeftShift},
        {SDLK_RSHIFT, Key::RightShift},
        {SDLK_LCTRL, Key::LeftControl},
        {SDLK_RCTRL, Key::RightControl},
        {SDLK_LALT, Key::LeftAlt},
        {SDLK_RALT, Key::RightAlt},
    };
    for (const auto& [theirs, ours] : keys)
        if (theirs == code) return ours;
    if (code >= SDLK_F1 && code <= SDLK_F12)
        return static_cast<Key>(static_cast<int32_t>(Key::F1) + static_cast<int32_t>(code - SDLK_F1));
    return code < 128 ? static_cast<Key>(code) : Key::None;
}

WindowInput::WindowInput()
{
    // Otherwise SDL would report each touch a second time as a mouse event, and it would press
    // twice.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1"); // who plays in two windows would press everything twice
    SDL_StopTextInput();
    Input::clipboard = {[]
                        {
                            // SDL hands over memory that must be freed with SDL_free, so the text
                            // is copied first.
                            char* text = SDL_GetClipboardText();
                            std::string copy = text ? text : "";
                            SDL_free(text);
                            return copy;
                        },
                        [](const std::string& text) { SDL_SetClipboardText(text.c_str()); }};
}

void WindowInput::Take(const SDL_Event& event, Vector2Int window, Vector2Int pixels)
{
    const auto height = static_cast<float>(pixels.y);
    // Pixels for each unit of the window, never divided by 0. With a window 720 high and a picture
    // of 1440 the scale is 2, and a mouse at y 100 is at 1440 - 200 = 1240. Touches come as shares
    // from 0 to 1 and need no scale.
    const float scale = height / static_cast<float>(std::max(1, window.y));
    const auto mouse = [&](int x, int y)
    { return Vector2{static_cast<float>(x) * scale, height - static_cast<float>(y) * scale}; };
    const auto touch = [&]
    { return Vector2{event.tfinger.x * static_cast<float>(pixels.x), (1 - event.tfinger.y) * height}; };

    switch (event.type)
    {
    case SDL_MOUSEMOTION:
        Input::Move(0, mouse(event.motion.x, event.motion.y));
        Drag(mouse(event.motion.x, event.motion.y));
        break;
    case SDL_MOUSEBUTTONDOWN:
        if (event.button.button == SDL_BUTTON_LEFT) Input::Press(0, mouse(event.button.x, event.button.y));
        if (event.button.button == SDL_BUTTON_RIGHT) Input::KeyDown(Key::RightMouseButton);
        if (event.button.button == SDL_BUTTON_MIDDLE) Input::KeyDown(Key::MiddleMouseButton);
        EndDrag(); // two fingers would zoom
        // Only marks where a drag could begin, over the bare scene and with no pointer held; Drag
        // presses the finger once the mouse has moved far enough.
        if (const Vector2 place = mouse(event.button.x, event.button.y);
            event.button.button != SDL_BUTTON_LEFT && !Input::PointerHeld() && !Canvas::TopAt(place) &&
            !Settings::Flag("build.editor")) // there these buttons paint
            dragFrom = place;
        break;
    case SDL_MOUSEBUTTONUP:
        if (event.button.button == SDL_BUTTON_LEFT) Input::Release(0);
        if (event.button.button == SDL_BUTTON_RIGHT) Input::KeyUp(Key::RightMouseButton);
        if (event.button.button == SDL_BUTTON_MIDDLE) Input::KeyUp(Key::MiddleMouseButton);
        if (event.button.button != SDL_BUTTON_LEFT) EndDrag();
        break;
    case SDL_MOUSEWHEEL:
        // Over a control the wheel scrolls, over the scene it zooms.
        if (PointerInput::IsOverControl())
            Input::Wheel(event.wheel.preciseY);
        else
            Pinch(event.wheel.preciseY);
        break;
    case SDL_FINGERDOWN:
        Input::Press(FingerOf(event.tfinger.fingerId), touch());
        break;
    case SDL_FINGERMOTION:
        Input::Move(FingerOf(event.tfinger.fingerId), touch());
        break;
    case SDL_FINGERUP:
    {
        const int32_t finger = FingerOf(event.tfinger.fingerId);
        Input::Release(finger);
        // Frees the slot for the next touch; the others keep their index.
        fingers[static_cast<size_t>(finger)] = -1;
        break;
    }
    case SDL_KEYDOWN:
        if (AsksForFullScreen(event.key))
        {
            // A held key repeats, and only its first press may switch. The break applies to the
            // repeats too, so the game doesn't see the key.
            if (!event.key.repeat) SwitchFullScreen();
            break;
        }
        if (const Key key = KeyOf(event.key.keysym.sym); key != Key::None) Input::KeyDown(key);
        break;
    case SDL_KEYUP:
        if (const Key key = KeyOf(event.key.keysym.sym); key != Key::None) Input::KeyUp(key);
        break;
    case SDL_TEXTINPUT:
        Input::Type(event.text.text);
        break;
    case SDL_TEXTEDITING:
        Input::Compose(event.edit.text);
        break;
    case SDL_WINDOWEVENT:
        if (event.window.event != SDL_WINDOWEVENT_FOCUS_LOST) break;
        // What is held now may be let go over another window, and that release wouldn't arrive
        // here, so all of it is forgotten.
        dragFrom.reset();
        keyed.reset();
        isDragging = false;
        Input::Reset();
        break;
    }
}

void WindowInput::Step(Vector2Int window, Vector2Int pixels)
{
    // A wheel has no event for its end, so the pinch ends when no turn has come for pinchSeconds.
    // A pinch of 0 means there is none.
    if (pinch > 0 && Time::RealSeconds() >= pinchEnd)
    {
        for (const int32_t finger : pinchFingers) Input::Release(finger);
        pinch = 0;
    }

    DragByKeys(pixels);

    const Rectangle& caret = Input::textEntry;
    // A text entry with a width means that a field is being typed into. SDL is only told when this
    // changes.
    const bool wanted = caret.width > 0;
    if (wanted != takesText) wanted ? SDL_StartTextInput() : SDL_StopTextInput();
    takesText = wanted;
    if (!wanted) return;
    // The way back from pixels to the window's units. The top edge is the height less the caret's
    // y and height: with 1440, 100 and 40 at a scale of 0.5 it is 650. Input methods open their
    // suggestions there.
    const float scale = static_cast<float>(window.y) / static_cast<float>(std::max(1, pixels.y));
    const SDL_Rect place{static_cast<int>(caret.x * scale),
                         static_cast<int>((static_cast<float>(pixels.y) - caret.y - caret.height) * scale),
                         static_cast<int>(caret.width * scale), static_cast<int>(caret.height * scale)};
    SDL_SetTextInputRect(&place);
}

void WindowInput::Drag(Vector2 to)
{
    constexpr float slip = 10; // pixels that are no drag yet
    if (!dragFrom || (!isDragging && (to - *dragFrom).Length() < slip)) return;
    // Pressed where the button went down, not where the mouse is now, so the first pixels of the
    // way aren't lost.
    if (!std::exchange(isDragging, true)) Input::Press(buttonFinger, *dragFrom);
    Input::Move(buttonFinger, to);
}

void WindowInput::EndDrag()
{
    // Cancelled, so that letting go doesn't count as a tap. Without a drag under way only the mark
    // is cleared.
    if (std::exchange(isDragging, false)) Input::Release(buttonFinger, /*cancelled=*/true);
    dragFrom.reset();
}

void WindowInput::DragByKeys(Vector2Int pixels)
{
    // In heights of the picture: at 1080 pixels the finger moves 972 a second, sideways too.
    constexpr float screensPerSecond = 0.9f;
    const auto held = [](Key key) { return Input::IsHeld(key) ? 1.0f : 0.0f; };
    // The finger goes against the key, as if it pulled the scene: Left moves it to the right.
    // Opposite keys cancel out, which ends the drag as letting go does.
    const Vector2 way{held(Key::Left) - held(Key::Right), held(Key::Down) - held(Key::Up)};
    if (way == Vector2() || Input::textEntry.width > 0)
    {
        if (keyed) Input::Release(keysFinger, /*cancelled=*/true);
        return keyed.reset();
    }
    const Vector2 size{static_cast<float>(pixels.x), static_cast<float>(pixels.y)};
    if (!keyed)
    {
        // A figure may stand in the middle. What covers all of these places is a window.
        for (const float share : {0.5f, 0.4f, 0.6f, 0.3f, 0.7f})
            if (const Vector2 place{size.x * share, size.y / 2}; !keyed && !Canvas::TopAt(place)) keyed = place;
        // No place is free of the canvas, so nothing is pressed; the next frame tries again.
        if (!keyed) return;
        Input::Press(keysFinger, *keyed);
    }
    *keyed += way * (size.y * screensPerSecond * Time::UnscaledDeltaSeconds());
    Input::Move(keysFinger, *keyed);
}

void WindowInput::Pinch(float steps)
{
    if (pinch == 0)
    {
        // Both fingers go down at the starting distance before they move, so that the first step
        // already changes the distance.
        pinch = pinchStart;
        pinchCentre = Input::PointerPosition();
        for (const int32_t finger : pinchFingers) Input::Press(finger, PinchPlace(finger));
    }
    // Two steps forward make 300 into 380. At least 1 remains, because 0 would mean no pinch and
    // less would let the fingers cross.
    pinch = std::max(1.0f, pinch + steps * pinchStep);
    for (const int32_t finger : pinchFingers) Input::Move(finger, PinchPlace(finger));
    pinchEnd = Time::RealSeconds() + pinchSeconds;
}

Vector2 WindowInput::PinchPlace(int32_t finger) const
{
    return pinchCentre + Vector2{finger == pinchFingers[0] ? -pinch / 2 : pinch / 2, 0};
}

// Looks for the device's own slot, then for a free one marked -1, and only then adds one. Slots
// are never removed, so an index holds for as long as the finger is down.
int32_t WindowInput::FingerOf(int64_t device)
{
    auto found = std::find(fingers.begin(), fingers.end(), device);
    if (found == fingers.end()) found = std::find(fingers.begin(), fingers.end(), -1);
    if (found == fingers.end()) found = fingers.insert(found, -1);
    *found = device;
    return static_cast<int32_t>(found - fingers.begin());
}
