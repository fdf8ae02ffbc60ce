#pragma once

#include <functional>

class Screen;

/// Plays the game in a window until the player closes it. Throws when there is no display.
void PlayInWindow();

/// What a window needs of SDL. Throws when there is no display.
struct Video
{
    Video();
    ~Video();
    Video(const Video&) = delete;
    Video& operator=(const Video&) = delete;
};

/// Hands the window's input to the game, takes a step of it and shows it, sixty times a second, until it quits.
void ShowInWindow(Screen& screen, const std::function<void()>& step);
