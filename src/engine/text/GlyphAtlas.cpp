/*
 * Draws glyph pictures into shared texture pages and finds them again by their keys. Find looks
 * into recent, then into pictures, and only then has Font draw the glyph and PlaceFor make room
 * for it. recent points into pictures, and a picture with pixels holds the texture of its page, so
 * all three must be cleared of a page that goes.
 */
#include "engine/text/GlyphAtlas.h"

#include "engine/text/Font.h"

#include <algorithm>
#include <list>
#include <unordered_map>

namespace
{
constexpr int pageSize = 1024;
constexpr size_t mostPages = 8; // 32 MB

/// A texture, filled in rows of glyphs of about the same height.
class Page
{
public:
    /// A place of that size, or none.
    bool Take(int width, int height, int& x, int& y)
    {
        // Rounded up to a multiple of 4, so that glyphs 17 to 20 high share rows of 20.
        height = (height + 3) / 4 * 4;
        for (Row& row : rows)
            if (row.height == height && row.used + width <= pageSize)
            {
                x = row.used;
                y = row.top;
                row.used += width;
                return true;
            }
        if (used + height > pageSize || width > pageSize) return false;
        rows.push_back({used, height, width});
        x = 0;
        y = used;
        used += height;
        return true;
    }

    const std::shared_ptr<Texture> texture = std::make_shared<Texture>(pageSize, pageSize, 0x00FFFFFF);

private:
    struct Row
    {
        int top, height, used;
    };
    std::vector<Row> rows;
    int used = 0;
};

struct Hash
{
    size_t operator()(GlyphAtlas::Key key) const { return key.Hash(); }
};

std::list<Page> pages; // the one in use for longest first
std::unordered_map<GlyphAtlas::Key, GlyphAtlas::Picture, Hash> pictures;

/// Found again without a search.
struct Recent
{
    GlyphAtlas::Key key;
    const GlyphAtlas::Picture* picture = nullptr;
};
Recent recent[2048];

/// A place in the newest page. A full atlas loses its oldest page: what is still shown of it is drawn anew.
Page& PlaceFor(int width, int height, int& x, int& y)
{
    if (!pages.empty() && pages.back().Take(width, height, x, y)) return pages.back();
    if (pages.size() == mostPages)
    {
        // Comes before pop_front, as it compares with the front page's texture. Afterwards recent
        // is emptied whole, as its pointers may lead to erased pictures.
        std::erase_if(pictures, [](const auto& known) { return known.second.texture == pages.front().texture; });
        pages.pop_front();
        std::fill(std::begin(recent), std::end(recent), Recent());
    }
    // Succeeds on an empty page, as Find asks for no place wider or higher than a page.
    pages.emplace_back().Take(width, height, x, y);
    return pages.back();
}
} // namespace

const GlyphAtlas::Picture& GlyphAtlas::Find(Key key)
{
    Recent& last = recent[key.Hash() % std::size(recent)];
    if (last.picture && last.key == key) return *last.picture;
    if (const auto known = pictures.find(key); known != pictures.end())
    {
        last = {key, &known->second};
        return known->second;
    }

    const Look look = key.GetLook();
    const Font::Bitmap bitmap =
        (look.bold ? Font::Bold() : Font::Regular())
            .Draw(key.Glyph(), {static_cast<float>(look.quarterPixels) / 4, static_cast<float>(key.Shift()) / 4,
                                static_cast<float>(look.outline) / 4, look.italic});
    Picture picture;
    // An empty pixel on each side keeps neighbours on the page apart.
    const int width = bitmap.width + 2, height = bitmap.height + 2;
    // Blank and oversized glyphs take no place, but are remembered all the same, so the next call
    // needn't draw them again.
    if (bitmap.width > 0 && width <= pageSize && height <= pageSize)
    {
        int x = 0, y = 0;
        picture.texture = PlaceFor(width, height, x, y).texture;
        for (int row = 0; row < bitmap.height; ++row)
        {
            const uint8_t* from = &bitmap.coverage[static_cast<size_t>(row) * bitmap.width];
            uint32_t* to = &picture.texture->Pixels()[static_cast<size_t>(y + 1 + row) * pageSize + x + 1];
            // White everywhere, with the coverage as alpha: 128 becomes 0x80FFFFFF.
            std::transform(from, from + bitmap.width, to, [](uint32_t c) { return c << 24 | 0x00FFFFFF; });
        }
        ++picture.texture->version;
        // The corner moves out by the empty rim; top counts upwards, so it grows.
        picture.left = static_cast<float>(bitmap.left - 1);
        picture.top = static_cast<float>(bitmap.top + 1);
        picture.width = static_cast<float>(width);
        picture.height = static_cast<float>(height);
        constexpr float share = 1.0f / pageSize;
        picture.u0 = static_cast<float>(x) * share;
        picture.u1 = static_cast<float>(x + width) * share;
        picture.v0 = static_cast<float>(y) * share;
        picture.v1 = static_cast<float>(y + height) * share;
    }
    return pictures.emplace(key, std::move(picture)).first->second;
}
