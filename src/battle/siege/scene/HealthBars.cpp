/*
 * Shows the health of the stronghold's flag and of the wall as coloured bars. Each of the two bar
 * components hands its event and health values to Watch when it starts; Watch picks the colour and
 * registers for the event, and Show then rescales the bar and switches between the intact and the
 * fallen look.
 */
#include "battle/siege/BattleManager.h"
#include "battle/siege/SiegeRecord.h"
#include "engine/drawing/SceneRenderer.h"
#include "engine/drawing/Sprite.h"
#include "engine/scene/SceneObject.h"
#include "framework/events/MsgMesh.h"

/// A plain rectangle in the scene, from its object's place to the right and up.
class ColourPatch final : public SceneRenderer
{
public:
    Vector2 size{1, 1};
    Colour colour;

    MEMBERS_AND(SceneRenderer, size, colour)

    Rectangle Bounds() const override
    {
        // Both corners pass through the object's transform, so scaling the object shortens the
        // patch while its lower left corner stays.
        return Rectangle::Around(std::array{Object().ToWorld() * Vector2(), Object().ToWorld() * size});
    }
    void Draw(DrawList& list, const Matrix& worldToScreen) const override
    {
        DrawSprite(list, nullptr, Bounds(), worldToScreen, colour);
    }
};
COMPONENT(ColourPatch)

/// Shows how much is left of the wall or the flag: in green of the player's own, else in red.
class HaemalStrand : public Component
{
public:
    Handle<SceneObject> Red, Green;
    Handle<SceneObject> Standing, Fallen; // how the thing looks; either may be missing

    MEMBERS(Red, Green, Standing, Fallen)

protected:
    void Watch(const std::string& event, const int32_t& health, int32_t MaxHealth)
    {
        Object().SetActive(SiegeRecord::IsRunning());
        Red->SetActive(SiegeRecord::PlayerAttacks());
        Green->SetActive(!SiegeRecord::PlayerAttacks());
        // The health is held by reference, so each event reads its present value; the maximum is
        // copied once. The referenced field must outlive this registration.
        mMsgMesh.RegEvent(event, [this, &health, MaxHealth](const Args&) { Show(health, MaxHealth); });
    }

private:
    void Show(int32_t health, int32_t MaxHealth) const
    {
        SceneObject& SelectTran = Red->IsActiveSelf() ? *Red : *Green;
        // 30 of 120 gives 0.25. Health below 0 or above the maximum is held to an empty or full
        // bar, and a maximum of 0 gives an empty one instead of a division by zero.
        const float share = MaxHealth > 0 ? std::clamp(float(health) / float(MaxHealth), 0.0f, 1.0f) : 0;
        SelectTran.SetScale({share, SelectTran.Scale().y});
        if (Standing) Standing->SetActive(health > 0);
        if (Fallen) Fallen->SetActive(health < 1);
    }

    MsgMesh mMsgMesh{this};
};

struct StrongholdFlagHaemalStrand final : HaemalStrand
{
    void OnStart() override
    {
        const BattleManager& battle = BattleManager::Instance();
        Watch("StrongholdFlagHaemalStrand", battle.StrongholdFlagHealth, battle.StrongholdFlagMaxHealth);
    }
};
COMPONENT(StrongholdFlagHaemalStrand)

struct WallGateHaemalStrand final : HaemalStrand
{
    void OnStart() override
    {
        // Passes the manager's own field, not a local copy, because Watch keeps a reference to it.
        const BattleManager& battle = BattleManager::Instance();
        Watch("WallGateHaemalStrand", battle.cityWallHealth, battle.cityWallMaxHealth);
    }
};
COMPONENT(WallGateHaemalStrand)
