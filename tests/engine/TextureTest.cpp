/*
 * Replaces the picture reader with one that counts its calls, and checks that a PNG's size is
 * known from its head while its pixels are read only when they are asked for.
 */
#include "engine/drawing/Texture.h"

#include <gtest/gtest.h>
#include <stdexcept>

TEST(TextureTest, AFileIsReadWhenItsPixelsAreAskedFor)
{
    // It is static so that the reader can count without capturing anything.
    static int reads;
    const auto before = std::exchange(pictureFormat.read,
                                      [](std::string_view file)
                                      {
                                          ++reads;
                                          if (file.ends_with("damaged")) throw std::runtime_error("it is damaged");
                                          return Texture(2, 3, 0xFF0000FF);
                                      });
    const auto png = [](const char* content)
    {
        using namespace std::string_literals;
        // The s keeps the zero bytes, which would otherwise end the text. After the signature and
        // the IHDR head come a width of 2 and a height of 3.
        return "\x89PNG\r\n\x1a\n\0\0\0\rIHDR\0\0\0\2\0\0\0\3"s + content;
    };
    const Texture picture = Texture::OfFile(png("")), damaged = Texture::OfFile(png("damaged"));
    EXPECT_EQ(picture.width, 2);
    EXPECT_EQ(picture.height, 3);
    EXPECT_EQ(reads, 0);
    // The second round finds both results kept, so even the damaged file is not read again.
    for (int i = 0; i < 2; ++i)
    {
        EXPECT_EQ(picture.Pixels(), std::vector<uint32_t>(6, 0xFF0000FF));
        EXPECT_EQ(damaged.Pixels(), std::vector<uint32_t>(6)) << "transparent, and of its size";
    }
    EXPECT_EQ(reads, 2);
    const Texture shown = Texture::OfFile(png(""));
    Texture::ReadAll({&shown, &picture, &shown});
    EXPECT_EQ(reads, 3) << "each once";
    EXPECT_THROW(Texture::OfFile("damaged"), std::runtime_error) << "what is no PNG is read at once";
    // The width stands at bytes 16 to 19, after 8 of signature, 4 of length and 4 of name.
    EXPECT_EQ(PngSize(png("").replace(16, 4, 4, '\0')), std::nullopt) << "none of its pixels could be shown";
    // The reader is shared, so the real one must be back for later tests.
    pictureFormat.read = before;
}
