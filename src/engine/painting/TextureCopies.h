#pragma once

#include "engine/painting/TextureLook.h"

#include <map>
#include <memory>

/// What a screen keeps of the textures that it shows: a copy for each look, renewed when the texture has changed.
template <class Copy>
class TextureCopies
{
public:
    /// `make` is called with the texture in that look when there is no copy yet, and gives one.
    template <class Make>
    Copy& Find(const TexturePtr& texture, const TextureLook& look, Make make)
    {
        Copies& copies = known[texture.get()];
        if (copies.source.lock() != texture || copies.version != texture->version)
            copies = {texture, texture->version, {}};
        auto found = copies.looks.find(look);
        if (found == copies.looks.end())
            found = copies.looks.emplace(look, make(look == TextureLook() ? *texture : CopyOf(*texture, look))).first;
        return found->second;
    }

    /// Drops those whose texture is gone.
    void Tidy()
    {
        std::erase_if(known, [](const auto& each) { return each.second.source.expired(); });
    }
    void Clear() { known.clear(); }

private:
    struct Copies
    {
        std::weak_ptr<const Texture> source;
        uint32_t version = 0;
        std::map<TextureLook, Copy> looks;
    };
    std::map<const Texture*, Copies> known;
};
