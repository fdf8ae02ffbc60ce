#pragma once

/// Shows the player that the server takes long to answer.
namespace ZNetWork
{
/// The sign isn't shown.
bool IsResponse();
/// With true, the sign comes in half a second, unless CloseDelay comes first.
void ShowDelay(bool isShow);
void CloseDelay();
void NetDelay();   ///< now
void OnNetDelay(); ///< now, if there is no connection
} // namespace ZNetWork
