#pragma once

#include "assets/frames/FrameAnimatorModes.h"
#include "framework/events/MsgMesh.h"

struct DB_FX_EFFECTProperty;

/// What an effect of particles knows of itself.
class CarryEffectData final : public Component
{
public:
    void SetData(TypePlayModel model, const DB_FX_EFFECTProperty* row);
    void SettingPlayModel(PlayAnimModel playEnum) { playAnimEnum = playEnum; }
    /// Both add its row's offset.
    void SetPos(const Vector3& pos);
    void SetLocalPos(const Vector3& pos);
    /// In a panel it stands still until the player's options let it play.
    void InitData();

    void OnStart() override;

    TypePlayModel mPlayModel = TypePlayModel::SCENE;
    int returns = 0; // how often it has gone back to its pool

private:
    Vector3 Offset() const;
    void OnSetting(int32_t setting);

    PlayAnimModel playAnimEnum = PlayAnimModel::Map;
    const DB_FX_EFFECTProperty* data = nullptr;
    MsgMesh mMsgMesh{this};
};
