/*
 * Cuts shots down to what is painted and packs them into one picture per clip. WriteSheets takes
 * each run of shots with the same clip, and LayOut places them in rows while it writes their lines
 * to the one list that all clips share. Shots of a clip must therefore be adjacent, as a second
 * run would go to the same picture name.
 */
#include "Sheet.h"

#include <algorithm>
#include <fstream>
#include <span>

void Shot::Trim()
{
    // Starts as an inside-out box, so a picture with nothing in it leaves x0 beyond x1 and becomes
    // a single pixel.
    int x0 = image.Width(), y0 = image.Height(), x1 = 0, y1 = 0;
    for (int y = 0; y < image.Height(); ++y)
        for (int x = 0; x < image.Width(); ++x)
            if (image.At(x, y).a > 0.01f)
            {
                x0 = std::min(x0, x);
                x1 = std::max(x1, x + 1);
                y0 = std::min(y0, y);
                y1 = y + 1;
            }
    image = x0 < x1 ? image.Cut(x0, y0, x1 - x0, y1 - y0) : Image(1, 1);
    left += x0;
    top += y0;
}

namespace
{
/// In rows. Adds their places to the list.
Image LayOut(std::span<const Shot> shots, std::ostream& list)
{
    constexpr int widest = 1024, gap = 2; // so that no frame shows the edge of its neighbour
    std::vector<std::pair<int, int>> places;
    int x = gap, y = gap, width = 0, height = 0;
    for (const Shot& shot : shots)
    {
        const int w = shot.image.Width(), h = shot.image.Height();
        if (x + w + gap > widest)
        {
            x = gap;
            // The height already includes the gap under the tallest frame so far. Frames 100 wide
            // stand 10 to a row, as the eleventh would start at 1022.
            y = height;
        }
        places.emplace_back(x, y);
        list << shot.clip << ' ' << shot.direction << ' ' << x << ' ' << y << ' ' << w << ' ' << h << ' ' << shot.left
             << ' ' << shot.top << '\n';
        x += w + gap;
        width = std::max(width, x);
        height = std::max(height, y + h + gap);
    }
    // Drawn in a second pass, since the size is known only when all have a place.
    Image sheet(width, height);
    for (size_t i = 0; i < shots.size(); ++i) sheet.Draw(shots[i].image, places[i].first, places[i].second);
    return sheet;
}
} // namespace

void WriteSheets(const std::filesystem::path& folder, const std::string& name, const std::vector<Shot>& shots)
{
    std::filesystem::create_directories(folder);
    std::ofstream list(folder / (name + ".txt"));
    for (auto first = shots.begin(), end = first; first != shots.end(); first = end)
    {
        end = std::find_if(first, shots.end(), [&](const Shot& shot) { return shot.clip != first->clip; });
        LayOut({first, end}, list).Save(folder / (name + "-" + first->clip + ".png"));
    }
}
