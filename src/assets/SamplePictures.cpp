#include "assets/SamplePictures.h"

#include "engine/Files.h"
#include "engine/Log.h"

SamplePictures::SamplePictures(std::filesystem::path where)
    : folder(std::move(where)),
      rule(Files::Read(folder / "pictures.rules").value_or(""), Files::Read(folder / "pictures.list").value_or(""))
{
}

SpritePtr SamplePictures::Find(std::string_view path)
{
    const auto known = sprites.find(path);
    if (known != sprites.end()) return known->second;

    SpritePtr& sprite = sprites[std::string(path)];
    const ResourceFile file = rule.Find(path);
    if (file.name.empty()) return sprite;
    TexturePtr& texture = textures[file.name];
    if (!texture) try
        {
            const auto bytes = Files::Read(folder / (file.name + ".png"));
            if (!bytes) throw std::runtime_error("there is no such file");
            texture = std::make_shared<Texture>(pictureFormat.read(*bytes));
        }
        catch (const std::exception& failure)
        {
            Log::Error(fmt::format("picture {}: {}", file.name, failure.what()));
            return sprite;
        }
    auto made = std::make_shared<Sprite>(std::string(path), texture);
    made->density = file.density;
    std::copy(file.border.begin(), file.border.end(), made->border.begin());
    made->tint = file.tint;
    return sprite = std::move(made);
}
