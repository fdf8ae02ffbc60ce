/*
 * Shows the face chosen by a key, a single picture at once or several in a loop, and hides the
 * object after eight seconds.
 */
#include "battle/looks/card/SaDiaoFace.h"

#include "common/Objects.h"
#include "engine/time/Time.h"

COMPONENT(SDFaceData)
COMPONENT(SaDiaoFace)

void SaDiaoFace::OnCreate() { F_NNFace = GTTools::FindChild<ZCImage>(Object(), "F_NNFace"); }

void SaDiaoFace::SetFace(Key key)
{
    const std::vector<SDFaceData*> faces = Object().GetAll<SDFaceData>();
    if (const auto found = std::ranges::find(faces, key, &SDFaceData::Kc); found != faces.end()) SDF = *found;
    if (!SDF) return;
    // Starting at 1 lets the first frame show on the next update for any animCd below one second.
    t = 1;
    index = 0;
    Timer = 0;
    if (SDF->sprites.size() == 1) F_NNFace->SetSprite(SDF->sprites[0]);
}

void SaDiaoFace::OnUpdate()
{
    if (!SDF) return;
    if ((Timer += Time::DeltaSeconds()) > 8) return Object().SetActive(false);
    if (SDF->sprites.size() < 2 || (t += Time::DeltaSeconds()) <= SDF->animCd) return;
    t = 0;
    F_NNFace->SetSprite(SDF->sprites[index++ % SDF->sprites.size()]);
}
