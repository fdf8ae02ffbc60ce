#pragma once

#include "framework/events/MsgMesh.h"
#include "framework/managers/ZBaseController.h"
#include "records/saves/Army.h"
#include "save/Record.h"

/// The armies of the neighbours, in whatever scene the player is: those who hate him set out, those whom he has asked
/// come to help, and one that arrives waits for his answer or joins the siege of his city.
class GlobalData final : public ZBaseController<GlobalData>
{
public:
    /// Makes it, once, to stay.
    static void Begin();
    /// Asks for the player's answer, if an army waits for it.
    static void GetCiytInvade();

    /// Whose army waits; 0: nobody's.
    void SetInvader(int32_t cityId);

    void Init() override;
    void OnUpdate() override;

private:
    void CheckCityInvade();
    void ArmyArrives(int64_t cityId);

    Record<CityInvade> cityInvade;
    MsgMesh mMsgMesh{this};
    float invadetime = 0; // seconds since the last check
    float tttt = 10;      // and between two
};
