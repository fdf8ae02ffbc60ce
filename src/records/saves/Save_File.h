#pragma once

#include "engine/Geometry.h"
#include "engine/OrderedMap.h"
#include "engine/packs/Members.h"
#include "engine/scene/Handle.h"

#include <cstdint>
#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <vector>

class ZSaveHandle;

/// A record that has a file of its own, named after its class. SavedFiles.cpp lists them all.
///
/// Whoever reads a record first names its folder: the player's, mostly. One that was never read lives in the default
/// folder.
class Save_File : public Trackable
{
public:
    Save_File() = default;
    Save_File(Save_File&&) = default;
    Save_File& operator=(Save_File&&) = default;
    virtual ~Save_File() = default;

    /// Fills the record from its file in `folder`, or in the default one when that is empty. False when there is no
    /// file; the record then keeps its values. A damaged file is set aside, so that no later save destroys it, and
    /// counts as none. So does one that can't be read just now: it stays, and this record is never saved over it. One
    /// of a newer version makes the run read-only.
    bool ReadFile(const std::string& folder = {});

    /// The one door to the disk: packs the record now and writes it in the background, with whatever else its file
    /// held. Throws when it can't be packed.
    void SaveFile();

    /// Whether ReadFile met a file that it couldn't use, be it at an earlier login.
    bool IsStandIn() const { return isDamaged || isUnreadable; }
    /// None of the player's records is saved: this run saves nothing, or other files have taken their place (see
    /// PlayerSlot).
    static bool IsQuit() { return isquit || isReadOnly; }
    /// This run saves nothing at all, for another one has the folder, or a newer version of the game has written it.
    static inline bool isReadOnly = false;

    /// Settled by the first call that needs it.
    const std::filesystem::path& GetLocalPath(const std::string& folder = {}) const;

    /// The bytes of files that were fetched before somebody needed them. Each is used once.
    static inline std::map<std::filesystem::path, std::string> fetched;

    /// The files that couldn't be read since the last call.
    static std::vector<std::filesystem::path> TakeUnreadableFiles();

protected:
    virtual std::string FileName() const;

private:
    friend class PlayerSlot;
    static inline bool isquit = false;

    mutable std::filesystem::path mLocalPath;
    std::shared_ptr<const ZSaveHandle> mFileHandle; // the rest of its file
    bool isDamaged = false, isUnreadable = false;
};

/// A record about the program rather than the game: its file's name begins with an underscore.
class Save_Object : public Save_File
{
protected:
    std::string FileName() const override;
};
