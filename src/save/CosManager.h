#pragma once

/// The archives of a player's city in the cloud.
class CosManager
{
public:
    /// True while an archive takes the place of the player's records: then nothing is saved over it.
    static inline bool isquit = false;
};
