#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

/// The loaded windows: a module that can be replaced while the program runs. Windows opened later come from the newest
/// one, open ones keep running.
class Hotfix
{
public:
    /// What the module hands back, for the entry object to run.
    std::function<void()> Update, LateUpdate, OnApplicationQuit;

    /// Loads a module from a package's bytes. Throws with the reason when it is refused; the loaded one stays.
    void SyncLoadHotfixAssembly(std::string_view package);
    /// Runs the entry of the loaded module.
    void GotoHotfix();

    bool IsLoaded() const { return start != nullptr; }

private:
    void (*start)(Hotfix&) = nullptr;
};

/// Holds the loaded windows for the run.
class Game
{
public:
    static ::Hotfix& Hotfix();
    /// The next use begins with an empty holder.
    static void Close();
};
