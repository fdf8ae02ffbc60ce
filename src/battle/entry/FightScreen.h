#pragma once

#include "engine/scene/Handle.h"
#include "protocol/C2G_RequestEnterBattleground.h"
#include "protocol/Message.h"

#include <cstdint>
#include <functional>
#include <string>

// Into a fight and out of it. A new kind of battle begins on the server: docs/server.md.

/// Each kind has a window of its own, which covers the scene.
enum class Fight : int32_t
{
    None,
    Battle, // over a battlefield
    Duel,   // the same, but its stage hides the field
    Siege
};

/// Who has the screen: one fight at most. No window of a fight is opened or closed past this.
namespace FightScreen
{
Fight Shown();
/// Takes the place of the one that is shown. None closes that.
void Show(Fight fight);

/// Asks for a place in a battle or duel. False without a line.
bool Enter(C2G_RequestEnterBattleground request);
void EntryAnswered(bool isGranted);
/// Asks the server to let the player out of his battle or duel; without a line, as soon as there is one. The answer
/// leads home. He is told there why, if it wasn't his wish. Who is just being let into another fight goes there.
void Leave(const std::string& why = "");

/// Now, or as soon as the scene that loads is seen: he may be at the login still.
void OnceSeen(std::function<void()> act);
/// Opens that window with the message. It closes when the hero no longer awaits him. While it is open for another
/// fight this one waits, or the player would enter what he hasn't read; and while he builds, too.
void Invite(const char* window, SharedMessage invitation);
/// Whether that hero of his is still in the fight to which he was invited.
bool IsAwaited(int64_t heroId, int32_t battleType);
/// Goes elsewhere. Who does so in a siege gives it up, so he is asked first; or he stays, if that needs anything.
void GoFrom(Owner owner, std::function<void()> go, std::function<void()> stay = {});
/// The answer to what he went for is there. Only a siege that has begun since then is asked about.
void GoOn(std::function<void()> go);
} // namespace FightScreen
