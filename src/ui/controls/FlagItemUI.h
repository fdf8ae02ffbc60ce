#pragma once

#include "engine/controls/ZCImage.h"
#include "ui/controls/FlagSpriteManage.h"

/// A waving flag: a cloth with the emblem of a house.
class FlagItemUI final : public Component
{
public:
    int32_t miangkey = 1; // the cloth
    int32_t rikey = 1;    // the emblem
    Handle<ZCImage> F_MiangImage, F_RiImage;
    MEMBERS(miangkey, rikey, F_MiangImage, F_RiImage)

    /// From 0 to 7.
    void SetDirection(int32_t next);
    void OnUpdate() override;

private:
    void PlayIndex();

    FlagSpriteData mMiangData, mRiData;
    int32_t readMiang = 0, readRi = 0; // whose frames they are
    int32_t direction = 0;
    size_t animindex = 0;
    float time = 2; // seconds since the last frame; enough for the first one
};
