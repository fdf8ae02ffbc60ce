#pragma once

#include "engine/scene/AnimationStates.h"
#include "engine/scene/SceneObject.h"

#include <functional>
#include <optional>
#include <string>

/// What came with the game or was downloaded since, by resource path such as "UIPanel/QPH/BagPanel".
class Resources
{
public:
    using Reader = std::function<std::optional<std::string>(const std::string& file)>;

    /// Asked before the packaged folder: the bundles. What has been read before stays.
    static void SetBundles(Reader reader) { bundles = std::move(reader); }
    /// A file's bytes; none when it is nowhere. Throws for a name that leaves the folder.
    static std::optional<std::string> Read(const std::string& file);

    /// The template of that path, read once; none when there is no such file or it can't be read, which is logged.
    static const SceneObject* Template(const std::string& path);
    /// The animation states of that path, read once; none when there is no such file. Throws when it can't be read.
    static std::shared_ptr<const AnimationStates> States(std::string_view path);

private:
    static inline Reader bundles;
};
