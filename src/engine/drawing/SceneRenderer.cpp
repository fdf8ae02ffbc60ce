/*
 * Keeps a list of the enabled renderers and draws, for each camera without a target texture, those
 * it can see. DrawView picks them by layer and rectangle, sorts them, and draws them clipped to
 * the camera's pixels, with the camera's effects on top. OnEnable and OnDisable must come in
 * pairs, as each renderer remembers its place in the list.
 */
#include "engine/drawing/SceneRenderer.h"

#include "engine/drawing/Camera.h"
#include "engine/drawing/CameraEffects.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>
#include <tuple>

namespace
{
std::vector<SceneRenderer*> renderers; // the enabled ones
} // namespace

void SceneRenderer::OnEnable()
{
    static uint64_t last = 0;
    sequence = ++last;
    place = renderers.size();
    renderers.push_back(this);
}

void SceneRenderer::OnDisable()
{
    // The last one moves into the gap, so nothing else shifts. This mixes up the list, which is
    // why drawing ties are settled by `sequence` and not by place.
    renderers[place] = renderers.back();
    renderers[place]->place = place;
    renderers.pop_back();
}

void SceneRenderer::DrawAll(DrawList& list)
{
    for (const Camera* camera : Camera::InOrder())
        if (!camera->targetTexture) DrawView(list, *camera);
}

void SceneRenderer::DrawView(DrawList& list, const Camera& camera)
{
    using Seen = std::tuple<int32_t, int32_t, float, uint64_t, const SceneRenderer*>;
    // Shared by all calls, so a renderer's Draw must not start another DrawView.
    static std::vector<Seen> seen; // keeps its memory
    seen.clear();
    const Rectangle view = camera.View();
    for (const SceneRenderer* renderer : renderers)
        if (camera.Shows(renderer->Object().layer) && view.Touches(renderer->Bounds()))
            seen.emplace_back(renderer->sortingLayer, renderer->sortingOrder, -renderer->Object().WorldPosition().z,
                              renderer->sequence, renderer);
    // Compared from left to right. With z negated, 5 comes before 1, the far before the near;
    // `sequence` differs for each, so the pointers never decide.
    std::sort(seen.begin(), seen.end());

    const Matrix toScreen = camera.ToScreen();
    list.PushClip(camera.Pixels());
    for (const Seen& each : seen) std::get<const SceneRenderer*>(each)->Draw(list, toScreen);
    if (const auto* effects = camera.Object().Get<CameraEffects>()) effects->Draw(list, camera.Pixels());
    list.PopClip();
}
