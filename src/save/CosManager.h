#pragma once

/// The archives of a player's city in the cloud.
class CosManager
{
public:
    /// True while an archive takes the place of the player's records: then nothing is saved over it. Whoever sets it
    /// also makes Files::Forget drop what still waits for the player's folder.
    static inline bool isquit = false;
};
