#pragma once

#include "city/models/BuildingModel.h"

/// The object of a building that people live in.
class SceneHouse final : public BuildingModel
{
public:
    Handle<SceneObject> mountHintObj; // the bubble with which the main screen answers "HouseHintEvent"

    void Init() override;
    void Remove() override;
    void UpdateTilePos(Vector2) override { ChooseLook(); }
    void NoDebuff() override { IsCantTaxes(); }
    void ReleaseMountHint();

private:
    const char* Lack() const override;
    void InitData();
    void ChooseLook();
    void IsCantTaxes();
    void PeopleFlyIcon(int32_t num);
    Routine LoadHint();

    SpritePtr common; // the picture of all houses of its kind, whose name begins those of their looks
    RunningRoutine hint;
};
