/*
 * Turns the path of a missing file into work that makes its bytes: a JSON document or a picture
 * cut from a sheet for effects, a file from the content folder for the rest. Make reads the tables
 * and packs what it finds into a lambda, which later runs on the file server's workshop thread.
 * The loaded sheets and rules belong to those lambdas alone and have no lock, so Make must not
 * touch them. Each lambda holds the Workshop, which therefore lasts as long as its work.
 */
#include "server/files/SampleFiles.h"

#include "assets/Cast.h"
#include "assets/frames/AtlasCipher.h"
#include "config/tables/EffectTables.h"
#include "engine/files/Files.h"

#include <cstdio>
#include <set>

namespace
{
std::optional<std::string> ReadContent(const std::string& file)
{
    // Found beside the running program, whatever the working directory is. The link exists on
    // Linux.
    return Files::Read(std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content" / file);
}

const char* ClipOf(int action)
{
    using enum UnitAnimationEnum;
    static const std::map<UnitAnimationEnum, const char*> clips = {
        {walk, "walk"},       {run, "walk"},        {attack, "attack"},   {pattack, "attack"},  {dig, "work"},
        {jump, "walk"},       {mattack, "cast"},    {grub, "work"},       {attacked, "hit"},    {die, "die"},
        {show, "cast"},       {dpattack, "attack"}, {cpattack, "attack"}, {pattack5, "attack"}, {pattack6, "attack"},
        {pattack7, "attack"}, {pattack8, "attack"}, {pattack9, "attack"}};
    const auto found = clips.find(static_cast<UnitAnimationEnum>(action));
    // An action without an entry, also a number outside the enum, stands idle.
    return found == clips.end() ? "idle" : found->second;
}

std::string DocumentOf(const std::vector<Cast::Frame>& frames, int appearance)
{
    // Offsets count from the corner of a map's cell; those of some effects are their middles'.
    const bool byMiddle = appearance > 50000 && appearance < 52000;
    std::vector<std::string> entries;
    for (const auto& [sheet, part, corner] : frames)
    {
        // With a part of 100 by 60 and its corner at (-50, -30), the middle gives the offset (0,
        // 0), the cell (-24.6, -14).
        const Vector2 offset = corner + (byMiddle ? Vector2{part.width / 2, part.height / 2} : Vector2{25.4f, 16});
        // The name is the frame's place in the list, the same index by which Atlas picks a
        // picture.
        entries.push_back(fmt::format(R"({{"name":"{}.png","offsetx":{},"offsety":{},"width":{},"height":{}}})",
                                      entries.size(), offset.x, offset.y, part.width, part.height));
    }
    return fmt::format(R"({{"datas":[{}]}})", fmt::join(entries, ","));
}

std::string PictureOf(const Cast::Frame& frame)
{
    const auto& [sheet, part, corner] = frame;
    Texture picture(static_cast<int32_t>(part.width), static_cast<int32_t>(part.height));
    // Row by row, because the sheet is wider than the part: in a sheet 1024 wide, row 3 of a part
    // at (10, 20) starts at 23 * 1024 + 10 = 23562.
    for (int32_t y = 0; y < picture.height; ++y)
        std::copy_n(&sheet->Pixels()[(static_cast<size_t>(part.y) + y) * sheet->width + static_cast<size_t>(part.x)],
                    picture.width, &picture.Pixels()[y * picture.width]);
    return pictureFormat.write(picture);
}

/// Only Make is called by the main thread, which has the tables.
class Workshop : public std::enable_shared_from_this<Workshop>
{
public:
    FileServer::Work Make(const std::string& path)
    {
        // Nine digits at most are read for each number, so none overflows an int.
        int number = 0, action = 0, direction = 0, frame = 0;
        const int found =
            std::sscanf(path.c_str(), "statics/imgsave/Effects/%9d/%9d-%9d-%9d", &number, &action, &direction, &frame);
        // The count tells the two apart: "7-2-4.json" ends after three numbers, "7-2-4-12.png" has
        // four. Folder and file name both write to number, and the file name's wins.
        if (found == 3 && path.ends_with(".json")) return Atlas(number, action, direction, std::nullopt);
        if (found == 4 && path.ends_with(".png")) return Atlas(number, action, direction, frame);
        if (std::sscanf(path.c_str(), "statics/imgsave/Items/%9d", &number) == 1 && path.ends_with(".png"))
            return ByRule("pictures", fmt::format("UI2/Item/{}", number), ".png");
        // Seven letters and the closing zero fill the array. The part with the asterisk is skipped
        // and not counted, so 2 means that everything matched.
        if (char layer[8] = {};
            std::sscanf(path.c_str(), "statics/imgsave/Map/%7[A-Za-z]/%*[A-Z0-9]/%9d", layer, &number) == 2)
            return ByRule("pictures", fmt::format("TileMap/{}/{}", layer, number), ".png");
        if (std::sscanf(path.c_str(), "statics/imgsave/Title/%9d", &number) == 1 && path.ends_with(".png"))
            return ByRule("pictures", fmt::format("imgsave/Title/{}", number), ".png");
        if (constexpr std::string_view sounds = "statics/music/sound/";
            path.starts_with(sounds) && path.ends_with(".wav"))
            return ByRule("sounds", "Music/sound/" + std::filesystem::path(path).stem().string(), ".wav");
        // An empty work tells the file server that there is no such file.
        return {};
    }

private:
    /// A frame's picture, or without one the direction's document.
    FileServer::Work Atlas(int appearance, int action, int direction, std::optional<size_t> frame)
    {
        const DB_EFFECT_CFGProperty* style = DB_EFFECT_STYLEAsset::Instance().Find(appearance);
        if (!style) return {};
        const DB_ACTIONProperty& layout = DB_EFFECT_CFGAsset::Instance().Of(*style);
        constexpr int down = 4;
        if (layout.N1_NUM == 1) direction = down; // who can't turn faces the player
        // Takes copies along, so that the tables are not read on the other thread.
        return [self = shared_from_this(), folder = layout.S30_ACT_PATH, clip = ClipOf(action), appearance, direction,
                frame]() -> std::optional<std::string>
        {
            const auto& frames = self->FramesOf(fmt::format("{}/{}", folder, appearance), clip, direction);
            // An empty optional is less than any number, so a request for the document passes this
            // test.
            if (frame >= frames.size()) return std::nullopt;
            const std::string bytes = frame ? PictureOf(frames[*frame]) : DocumentOf(frames, appearance);
            return AtlasCipher::IsUsedFor(folder) ? AtlasCipher::EncryptData(bytes) : bytes;
        };
    }
    FileServer::Work ByRule(std::string kind, std::string resource, const char* extension)
    {
        return [self = shared_from_this(), kind, resource, extension]
        {
            const std::string files = kind + "/" + kind;
            // Read at the first use of a kind and kept. If either file is missing, value() throws,
            // and the request ends as not found.
            if (!self->rules.contains(kind))
                self->rules.try_emplace(kind, ReadContent(files + ".rules").value(),
                                        ReadContent(files + ".list").value());
            return ReadContent(kind + "/" + self->rules.at(kind).Find(resource).name + extension);
        };
    }

    const std::vector<Cast::Frame>& FramesOf(const std::string& appearance, std::string_view clip, int direction)
    {
        constexpr size_t most = 25'000'000; // pixels. All sheets have six times as many, and few are wanted at a time.
        // Checked before the search, never after it, because the frames returned belong to the
        // cast. A sheet may thus take the sum over the limit, say from 24 to 28 million, and all
        // are dropped at the next call.
        if (!cast || pixels > most)
        {
            cast.emplace(ReadContent);
            // These point into the old cast; a new sheet at the same address would otherwise not
            // be counted.
            sheets.clear();
            pixels = 0;
        }
        const std::vector<Cast::Frame>& frames = cast->Find(appearance).Frames(clip, direction);
        const Texture& sheet = *frames.front().sheet;
        // A sheet that several calls share counts once.
        if (sheets.insert(&sheet).second) pixels += sheet.Pixels().size();
        return frames;
    }

    std::optional<Cast> cast;
    std::set<const Texture*> sheets; // that it has read
    size_t pixels = 0;               // of these
    std::map<std::string, ResourceRule> rules;
};
} // namespace

FileServer::Maker SampleFiles()
{
    // All copies of the maker share one Workshop, and so its sheets and rules. It must be held by
    // a shared_ptr for shared_from_this to work.
    return [workshop = std::make_shared<Workshop>()](const std::string& path) { return workshop->Make(path); };
}
