#include "framework/ZUniversalFunction.h"

#include "engine/drawing/Camera.h"
#include "framework/window/ZCMainCanvas.h"

#include <stdexcept>

namespace
{
const Camera& SceneCamera()
{
    if (const Camera* camera = Camera::Main()) return *camera;
    throw std::logic_error("the scene has no main camera");
}
} // namespace

int32_t ZUniversalFunction::SetMaskCode(int32_t main, int32_t code, bool isMask)
{
    const int32_t bits = code == 0 ? -1 : code;
    return isMask ? main | bits : main & ~bits;
}

Vector2 ZUniversalFunction::WorldToUIPoint(const Vector3& worldPos)
{
    return CamWorldToUIPoint(SceneCamera(), worldPos);
}

Vector2 ZUniversalFunction::CamWorldToUIPoint(const Camera& camera, const Vector3& worldPos)
{
    return ZCMainCanvas::Instance().GetMianCamera().ViewportToWorld(camera.WorldToViewport(worldPos));
}

Vector2 ZUniversalFunction::UIToWorld(const Vector3& worldPos)
{
    return SceneCamera().ViewportToWorld(ZCMainCanvas::Instance().GetMianCamera().WorldToViewport(worldPos));
}

std::vector<std::string> ZUniversalFunction::GetChunk(std::string key, std::string_view open, std::string_view close)
{
    std::vector<std::string> chunks(1);
    for (;;)
    {
        const size_t from = key.find(open), to = key.find(close);
        if (from == std::string::npos || to == std::string::npos) break;
        const size_t inside = from + open.size();
        if (to < inside) throw std::invalid_argument("a tag ends before it begins in " + key);
        chunks.push_back(key.substr(inside, to - inside));
        key.erase(from, to + close.size() - from);
    }
    chunks.front() = std::move(key);
    return chunks;
}
