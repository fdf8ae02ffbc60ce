#pragma once

/// The lists that follow each login: heroes, items, friends and the like. What the player has lost while his line was
/// cut isn't in them any more, and so goes here, too.
namespace ToldLists
{
void Begin();
/// All of them have come: the game asks for a heartbeat behind the login, and is answered in that order.
void End();
} // namespace ToldLists
