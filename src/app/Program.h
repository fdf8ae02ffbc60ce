#pragma once

#include "engine/drawing/DrawList.h"

/// The game as it runs, without a screen: what the window and the driver have in common. There is one at a time.
class Program
{
public:
    /// Starts the game on Platform's folders.
    Program();
    /// Quits the game, which then saves.
    ~Program();
    Program(const Program&) = delete;
    Program& operator=(const Program&) = delete;

    /// Shows the loading screen, from which the player goes through the login into the city.
    void Begin();
    /// Shows only that the game is open already. The program ends with that window.
    void Refuse();
    /// One frame, at the time of Time's clock and with what Input has been told.
    void Step();
    /// What the game looks like now.
    static void Draw(DrawList& list);

    /// The system ends the game: it can't save any more.
    void Kill() { isKilled = true; }

private:
    bool isKilled = false;
};
