/*
 * Makes sprites for resource paths: the rules choose the file, its texture is read once, and the
 * finished sprite is kept under its path. Paths that lead to the same file share the texture but
 * can differ in tint.
 */
#include "assets/SamplePictures.h"

#include "engine/Log.h"
#include "framework/Resources.h"
#include "framework/ZEngine.h"

SamplePictures::SamplePictures()
    : rule(Resources::Read("pictures/pictures.rules").value_or(""),
           Resources::Read("pictures/pictures.list").value_or(""))
{
}

SpritePtr SamplePictures::Find(std::string_view path)
{
    const auto known = sprites.find(path);
    if (known != sprites.end()) return known->second;
    const ResourceFile file = rule.Find(path);
    if (file.name.empty()) return nullptr;
    TexturePtr& texture = textures[file.name];
    if (!texture) try
        {
            auto bytes = Resources::Read("pictures/" + file.name + ".png");
            // Pictures may be missing while the second archive is on its way, so this isn't
            // logged. The texture's entry stays empty and no sprite is kept, so the next call
            // tries again.
            if (!bytes && ZEngine::IsBackDown) return nullptr;
            if (!bytes) throw std::runtime_error("there is no such file"); // yet: the bundles may still come
            texture = std::make_shared<Texture>(Texture::OfFile(*std::move(bytes), file.name));
        }
        catch (const std::exception& failure)
        {
            Log::Error(fmt::format("picture {}: {}", file.name, failure.what()));
            return nullptr;
        }
    auto made = std::make_shared<Sprite>(std::string(path), texture);
    made->density = file.density;
    std::copy(file.border.begin(), file.border.end(), made->border.begin());
    made->tint = file.tint;
    return sprites[std::string(path)] = std::move(made);
}
