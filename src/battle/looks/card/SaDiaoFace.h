#pragma once

#include "engine/controls/ZCImage.h"
#include "engine/input/Input.h"

/// A face that a player can make.
struct SDFaceData final : Component
{
    Key Kc = Key::None;   // that chooses it
    float animCd = 0.16f; // seconds for a frame
    std::vector<SpritePtr> sprites;

    MEMBERS(Kc, animCd, sprites)
};

/// The bubble beside a player's bars. Its faces stand below it in its template.
class SaDiaoFace final : public Component
{
public:
    /// For eight seconds. A key without a face shows the last one again.
    void SetFace(Key key);

    void OnCreate() override;
    void OnUpdate() override;

private:
    Handle<ZCImage> F_NNFace;
    Handle<SDFaceData> SDF;
    float t = 0, Timer = 0; // seconds since its last frame, and since it was set
    size_t index = 0;       // the next frame
};
