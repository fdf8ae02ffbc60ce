#pragma once

#include "engine/scene/Routine.h"
#include "framework/managers/ZManagerTemplate.h"
#include "framework/scene/LoadMode.h"

#include <deque>
#include <functional>
#include <map>
#include <string>

class LoadPercent;
class ZBaseLoad;

/// Changes scenes. Every change goes through LoadScene and its loading plane, and tells its stages with the event
/// "LOADEVENT" (stage, LoadMode); "LoadEvent" says that it is complete.
class ZLoadSceneManager final : public ZManagerTemplate<ZLoadSceneManager>
{
public:
    /// Asks for a scene. During a switch the request waits for its end. Throws when there is no such scene or view.
    void LoadScene(GameProgress scene, LoadMode mode = {});

    GameProgress mCurGameProgress = GP_NONE, mLastGameProgree = GP_NONE;
    /// The player's main one, or one of his barracks cities.
    bool IsInCity() const { return mCurGameProgress == GP_City || mCurGameProgress == GP_Barracks; }
    bool isEnter = true; // false from the old scene's end until the new one stands
    /// Longer than that: the loading plane hides all, or the login is on it.
    bool IsSwitching() const { return isSwitching; }

    /// Of the engine's scene and its template.
    static std::string GetSceneName(GameProgress scene);
    /// Gives a scene another template.
    void SetScene(GameProgress scene, std::string name) { mSceneProgress[scene] = std::move(name); }

    // ---- At once, without the loading plane, its events and the scene's set-up
    /// Nothing happens for a scene without a name.
    void LoadDirectScene(GameProgress scene);
    /// By the template's name; an empty one does nothing. It doesn't count as another scene.
    static void LoadLevel(const std::string& name);

    // ---- What the folders above this one do in a switch
    /// Once, in the first switch: versions, downloads, bundles and the windows' module. When it throws, the start
    /// halts.
    std::function<Routine(ZBaseLoad&, LoadPercent&)> firstLoad;
    /// Prepares the new scene; its parts report on the record.
    std::function<Routine(const std::string& scene, LoadPercent&)> setUpScene;

private:
    friend class ZCLoadingPlane;
    /// Replaces the scene by another one and its template.
    void ReplaceScene(GameProgress scene);
    static void Fill(const std::string& name);
    void BeginNext();
    void SwitchIsOver();
    Routine SwitchIsBrokenOff();

    std::map<GameProgress, std::string> mSceneProgress; // those that aren't named like their value
    std::deque<LoadMode> waiting;
    std::shared_ptr<const LoadMode> current; // none before the first
    bool isSwitching = false;
};
