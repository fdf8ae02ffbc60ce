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
    /// counts as none.
    bool ReadFile(const std::string& folder = {});

    /// Packs the record now and writes it in the background.
    void SaveFile();

    /// Settled by the first call that needs it.
    const std::filesystem::path& GetLocalPath(const std::string& folder = {}) const;

    /// The bytes of files that were fetched before somebody needed them. Each is used once.
    static inline std::map<std::filesystem::path, std::string> fetched;

    /// The files that were set aside since the last call.
    static std::vector<std::filesystem::path> TakeDamagedFiles();

protected:
    virtual std::string FileName() const;

private:
    mutable std::filesystem::path mLocalPath;
};

/// A record about the program rather than the game: its file's name begins with an underscore.
class Save_Object : public Save_File
{
protected:
    std::string FileName() const override;
};
