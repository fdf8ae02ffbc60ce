/*
 * Watches three function keys and switches between the city and the map editors, or turns a debug
 * overlay on and off. What a key does depends on the current game progress and on whether a battle
 * exists.
 */
#include "tools/editors/Editors.h"

#include "battle/maps/BattleMapManage.h"
#include "engine/drawing/Camera.h"
#include "engine/files/Settings.h"
#include "engine/input/Input.h"
#include "engine/scene/Scene.h"
#include "framework/PlayerManager.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "tools/editors/Markers.h"
#include "tools/editors/Overlays.h"

namespace
{
// Counts on the function keys having consecutive codes: 9 gives the code eight after F1.
constexpr Key Function(int32_t number) { return Key{static_cast<int32_t>(Key::F1) + number - 1}; }

void EnterOrLeave(GameProgress editor)
{
    // Read once, before any move, so that the second test cannot send the player straight back.
    // Either key leaves either editor.
    const GameProgress now = ZLoadSceneManager::Instance().mCurGameProgress;
    if (now == GP_City) PlayerManager::MoveToScene(editor);
    if (now == GP_FieldEditor || now == GP_GroundEditor) PlayerManager::MoveToScene(GP_City);
}

void SwitchOverlay()
{
    // In a battle a flag on the component is flipped; elsewhere the object itself is the switch,
    // and its presence means on.
    if (BattleMapManage* battle = BattleMapManage::FindInstance())
        battle->Object().GetOrAdd<BattleGridGL>().showOnRender ^= true;
    else if (SceneObject* bounds = Scene::Active().Find("TilieMapAPI"))
        bounds->Destroy();
    else if (ZLoadSceneManager::Instance().mCurGameProgress == GP_City)
        SceneObject::Create("TilieMapAPI").Add<TilieMapAPI>();
}
} // namespace

void Editors::TakeKeys()
{
    if (Input::HeldKeys().empty() || !Settings::Flag("build.editor")) return;
    if (Input::IsDown(Function(8))) SwitchOverlay();
    if (Input::IsDown(Function(9))) EnterOrLeave(GP_FieldEditor);
    if (Input::IsDown(Function(10))) EnterOrLeave(GP_GroundEditor);
}

Vector2 Editors::PointerInScene() { return Camera::Main()->ScreenToWorld(Input::PointerPosition()); }
