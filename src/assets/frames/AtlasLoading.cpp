// Where the frames of an Animationble come from.

#include "assets/frames/AtlasCipher.h"
#include "assets/remote/RemoteFile.h"
#include "assets/remote/SpriteMsg.h"
#include "engine/files/Files.h"
#include "engine/Guarded.h"
#include "framework/Debuge.h"
#include "framework/Resources.h"

namespace
{
const std::string servedRoot = "imgsave/";
constexpr size_t mostFrames = 1000, mostPixels = 64 << 20; // of a direction

// Bytes of folders that aren't enciphered pass through unchanged, so callers needn't tell the two
// kinds apart.
std::string Deciphered(std::string_view folder, const std::string& bytes)
{
    return AtlasCipher::IsUsedFor(folder) ? AtlasCipher::DecryptData(bytes) : bytes;
}

GameUnitAnimtionImage GetJson(std::string_view folder, const std::string& bytes)
{
    // Everything is checked before the document is handed on, so later code may rely on at least
    // one frame, at most mostFrames, and plain names.
    GameUnitAnimtionImage document = ParseAnimationJson(Deciphered(folder, bytes));
    if (document.datas.empty()) throw std::length_error("the atlas has no frames");
    if (document.datas.size() > mostFrames) throw std::length_error("the atlas has too many frames");
    for (const IconInfo& frame : document.datas) // the name becomes part of a file's
        if (Files::Under({}, frame.name).has_parent_path())
            throw std::invalid_argument("a frame's name has a folder: " + frame.name);
    return document;
}

TexturePtr GetImage(std::string_view folder, const std::string& bytes)
{
    return ReadTexture(Deciphered(folder, bytes));
}

// Pairs the path under which a file is stored here with its address on the server, which has
// servedRoot in front.
RemoteFile Served(const std::string& path) { return {path, servedRoot + path}; }

// "12.png" gives "12". Without ".png", rfind returns npos and the whole name stays.
std::string_view Stem(std::string_view name) { return name.substr(0, name.rfind(".png")); }

std::string Stored(const std::string& path)
{
    auto bytes = Files::Read(RemoteFile::Copy(path));
    if (!bytes) throw std::runtime_error("there is no " + path);
    return *std::move(bytes);
}
} // namespace

std::string Animationble::Path(int orien) const { return fmt::format("Effects/{}/{}-{}", appr, animType, orien); }

// Asks about the document alone; a picture that failed doesn't count.
bool Animationble::HasFailed(int orien) const { return Served(Path(orien) + ".json").HasFailed(); }

// True means that loading was done, started or queued, not that the frames have arrived. False
// comes only when the document isn't stored and the caller allows no download.
bool Animationble::LocalIsExistTexture(int orien, bool downloads)
{
    if (IsPackaged())
    {
        isAtLocal = true;
        // Dying is always read from direction 0, whatever direction was asked for.
        LoadLocalCityEffectSprite(animType == static_cast<int>(UnitAnimationEnum::die) ? 0 : orien);
        return true;
    }
    // Holds the atlas weakly, so that a queued load doesn't keep alive an atlas that nobody uses.
    const auto load = [atlas = weak_from_this(), orien]
    { Routines::Start(SpriteMsg::Instance(), LoadDirection(atlas, orien), "an atlas"); };
    const bool isStored = RemoteFile::IsStored(Path(orien) + ".json");
    if (!isStored && !downloads) return false;
    // A stored document is loaded at once; a download waits its turn in the queue of its folder.
    isAtLocal = isStored;
    if (isStored)
        load();
    else
        SpriteMsg::Instance().QueuesOf(folder).downloads.push_back(load);
    return true;
}

// A missing text or sprite ends the loop and is logged, not thrown; frames shown before it keep
// their pictures.
void Animationble::LoadLocalCityEffectSprite(int orien)
try
{
    const std::string path = fmt::format("MonModel/{}/{}-{}", appr, animType, orien);
    const auto text = Resources::Read("texts/" + path + ".txt");
    if (!text) throw std::runtime_error(path);
    const GameUnitAnimtionImage document = GetJson("", *text);
    const FramesPtr frames = SetImageData(document, orien);
    for (size_t i = 0; frames && i < frames->size(); ++i)
    {
        // For appearance 7, action 1, direction 3 and the frame "12.png" this is
        // "MonModel/7/1-3-12".
        const std::string name = fmt::format("{}-{}", path, Stem(document.datas[i].name));
        SpritePtr sprite = Sprite::find(name);
        if (!sprite) throw std::runtime_error(name);
        Show(*(*frames)[i], document.datas[i], std::move(sprite));
    }
}
catch (const std::exception& failure)
{
    Log::Error(std::string("找不到文件=") + failure.what());
}

Routine Animationble::LoadDirection(std::weak_ptr<Animationble> atlas, int orien)
{
    if (atlas.expired()) co_return;
    // Copied now, because the atlas may be gone after any of the waits below. For the same reason
    // it is locked anew, and briefly, after each.
    const std::string path = atlas.lock()->Path(orien), folder = atlas.lock()->folder;

    GameUnitAnimtionImage document;
    const auto read = [&](const std::string& bytes) { document = GetJson(folder, bytes); };
    RemoteFile file = Served(path + ".json");
    file.isMeasured = true;
    co_await file.Fetch(read);
    if (file.wasDownloaded) Log::Error("txtPath=" + file.address);

    FramesPtr frames;
    if (const AtlasPtr self = atlas.lock(); self && file.isLoaded)
        frames = self->SetImageData(document, orien);
    else if (self)
    {
        Debuge::LogError(file.address + " json下载失败");
        // Tells animators that no frames will come; one with a limited number of passes then gives
        // up its clip.
        self->isdead = true;
    }
    // Pictures that don't come are asked for again as long as somebody has the frames.
    for (std::string missing; !atlas.expired() && frames.use_count() > 1; missing.clear())
    {
        // The sum starts anew in each round and includes pictures that came earlier, so the limit
        // holds for the whole direction.
        for (size_t i = 0, pixels = 0; i < frames->size(); ++i)
        {
            // Tested before each frame: the picture that crosses the limit is still kept, and the
            // next one ends the routine.
            if (pixels >= mostPixels) co_return Log::Error(path + " is too large");
            const IconInfo& info = document.datas[i];
            // A reference, so that the test after the wait sees the sprite that LoadFrame has put
            // into this frame.
            const SpritePtr& sprite = (*frames)[i]->sprite;
            const std::string picture = fmt::format("{}-{}", path, Stem(info.name));
            // If the document was already here, its pictures are expected to be here too, and
            // LoadFrame logs one that isn't.
            if (!sprite) co_await LoadFrame(atlas, picture, info, (*frames)[i], !file.wasDownloaded);
            if (sprite)
                pixels += sprite->texture->Pixels().size();
            else
                missing = picture + ".png";
        }
        if (missing.empty()) co_return;
        // Waits until the failure of the last missing picture no longer stands, then goes through
        // all frames again; those with a sprite are skipped.
        co_await Until([&missing] { return !Served(missing).HasFailed(); });
    }
}

Routine Animationble::LoadFrame(std::weak_ptr<Animationble> atlas, std::string path, IconInfo info, SpriteDataPtr frame,
                                bool isExpected)
{
    std::string folder;
    if (const AtlasPtr self = atlas.lock())
        folder = self->folder;
    else
        co_return;

    TexturePtr texture;
    const auto read = [&](const std::string& bytes) { texture = GetImage(folder, bytes); };
    RemoteFile file = Served(path + ".png");
    file.isMeasured = true;
    co_await file.Fetch(read);
    const std::string copy = RemoteFile::Copy(file.stored);
    if (isExpected && !file.wasStored) Log::Error("找不到=" + copy);
    if (texture && file.wasDownloaded) Log::Error("保存在=" + copy);
    if (!texture) // some were put on the server with capitals
    {
        Debuge::LogError(file.address + "图片下载失败");
        // Only the address changes. The stored name keeps its small ".png", under which the next
        // lookup will ask for it.
        file.address = RemoteFile(servedRoot + path + ".PNG").address;
        co_await file.Download(read);
        if (!texture) co_return Debuge::LogError(file.address + "图片下载失败");
        Log::Error("保存在1=" + copy);
    }
    // If the atlas went away during the download, the picture is dropped. The sprite's name is the
    // appearance and the last part of the path: "Effects/7/1-3-12" gives "7-1-3-12".
    if (const AtlasPtr self = atlas.lock())
        self->Show(
            *frame, info,
            std::make_shared<Sprite>(fmt::format("{}-{}", self->appr, path.substr(path.rfind('/') + 1)), texture));
}

// Here one sheet holds all frames of a direction, unlike LoadDirection, which fetches a picture
// for each.
void Animationble::LoadLocalTextureAtlas(int orien)
{
    const std::string name = fmt::format("{}_{}", key, orien), path = folder + "/" + name;
    const auto load = [&]
    {
        const GameUnitAnimtionImage document = GetJson(folder, Stored(path + ".json"));
        const TexturePtr sheet = GetImage(folder, Stored(path + ".png"));
        const FramesPtr frames = SetImageData(document, orien);
        if (!frames) return;
        // Cutting is left to the queue. The locals are gone by then, so the task owns copies of
        // them, and it does nothing if the atlas has died.
        SpriteMsg::Instance().QueuesOf(folder).sheets.push_back(
            [=, atlas = weak_from_this()]
            {
                if (const AtlasPtr self = atlas.lock()) self->BeginLoadSprite(*frames, document, sheet, name);
            });
    };
    Guarded(path, load);
}

void Animationble::BeginLoadSprite(const Frames& frames, const GameUnitAnimtionImage& document, const TexturePtr& sheet,
                                   const std::string& path) const
{
    // Frames and entries run in parallel: SetImageData made the frames from this same document.
    for (size_t i = 0; i < frames.size(); ++i)
    {
        const IconInfo& info = document.datas[i];
        const auto sprite = std::make_shared<Sprite>(path + "-" + info.name, sheet);
        const Rectangle part{std::trunc(info.x), std::trunc(info.y), static_cast<float>(info.width),
                             static_cast<float>(info.height)};
        // On a sheet 128 wide, a part at x 100 with width 64 meets it in only 28, so it differs
        // and is refused. That frame stays without a picture and the others go on.
        if (sprite->part.Meet(part) != part)
        {
            Log::Error(sprite->name + " lies outside its sheet");
            continue;
        }
        sprite->part = part;
        Show(*frames[i], info, sprite);
    }
}
