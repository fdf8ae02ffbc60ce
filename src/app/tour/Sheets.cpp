/*
 * Gathers the PNG pictures of a folder into sheets of up to six, two beside each other, and writes
 * these into the same folder. The text it returns has a line for each sheet, with the pictures on
 * it in their order.
 */
#include "app/tour/Tour.h"
#include "engine/drawing/Texture.h"
#include "engine/files/Files.h"

#include <algorithm>
#include <fmt/format.h>

namespace
{
constexpr int32_t columns = 2, rows = 3, cellWidth = 900, gap = 6;

/// Each pixel is the mean of four of the picture's.
void DrawSmaller(const Texture& picture, Texture& sheet, Vector2Int corner, Vector2Int size)
{
    const uint32_t* const from = picture.Pixels().data();
    uint32_t* const to = sheet.Pixels().data();
    for (int32_t y = 0; y < size.y; ++y)
        for (int32_t x = 0; x < size.x; ++x)
        {
            uint32_t mean = 0;
            for (int32_t i = 0; i < 4; ++i)
            {
                // From a width of 1800 to one of 900, x = 5 reads the columns 10 and 11.
                const int32_t column = (2 * x + i % 2) * picture.width / (2 * size.x);
                const int32_t row = (2 * y + i / 2) * picture.height / (2 * size.y);
                // Each channel is quartered before it is added, so four of them reach 4 * 63 = 252
                // at most and never spill into the next channel. The mask drops alpha, which is
                // set to full afterwards.
                mean += from[row * picture.width + column] >> 2 & 0x3F3F3F;
            }
            to[(corner.y + y) * sheet.width + corner.x + x] = mean | 0xFF000000;
        }
}
} // namespace

std::string Tour::MakeSheets(const std::filesystem::path& pictures)
{
    std::vector<std::filesystem::path> files(std::filesystem::directory_iterator(pictures), {});
    std::erase_if(files, [](const std::filesystem::path& file) { return file.extension() != ".png"; });
    // A directory is listed in no certain order.
    std::ranges::sort(files);
    std::string contents;
    constexpr size_t perSheet = columns * rows;
    for (size_t first = 0; first < files.size(); first += perSheet)
    {
        const std::filesystem::path file = pictures / fmt::format("sheet-{:02}.png", first / perSheet + 1);
        contents += file.string() + ":";
        const auto count = static_cast<int32_t>(std::min(perSheet, files.size() - first));
        Texture sheet;
        for (int32_t i = 0; i < count; ++i)
        {
            const Texture picture = pictureFormat.read(Files::Read(files[first + i]).value());
            // The width is fixed and the height follows: 1800×1000 becomes 900×500.
            const Vector2Int size{cellWidth, cellWidth * picture.height / picture.width};
            // The first picture decides the sheet's size. The rows are rounded up: five pictures
            // need (5 + 1) / 2 = 3.
            if (i == 0)
                sheet = {columns * (size.x + gap), (count + columns - 1) / columns * (size.y + gap), 0xFF202020};
            const Vector2Int corner{i % columns * (size.x + gap), i / columns * (size.y + gap)};
            // One that would reach below the sheet is squeezed to end at its edge, and one that
            // would begin below it isn't drawn, or pixels would be written outside.
            DrawSmaller(picture, sheet, corner, {size.x, std::min(size.y, std::max(0, sheet.height - corner.y))});
            contents += " " + files[first + i].stem().string();
        }
        Files::Write(file, pictureFormat.write(sheet));
        contents += "\n";
    }
    return contents;
}
