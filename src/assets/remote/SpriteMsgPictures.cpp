#include "assets/remote/RemoteFile.h"
#include "assets/remote/SpriteMsg.h"
#include "engine/files/JsonRead.h"
#include "engine/Guarded.h"
#include "engine/Listeners.h"
#include "framework/Resources.h"
#include "framework/window/SceneManager.h"

#include <charconv>
#include <nlohmann/json.hpp>

namespace
{
const std::string itemFolder = "imgsave/Items", titleFolder = "imgsave/Title", wornFolder = "imgsave/player_show";

// The width counts the sign, so a negative number gets one more: with 6 digits 42 becomes 000042
// and -42 becomes -000042. A longer number isn't cut.
std::string WithDigits(int number, size_t digits) { return fmt::format("{:0{}}", number, digits + (number < 0)); }

// The whole name must read as an int. With 6 digits 42 becomes 000042, while 42a, an empty name or
// a number too big for an int come back unchanged.
std::string WithDigits(const std::string& name, size_t digits)
{
    int number = 0;
    const char* const end = name.data() + name.size();
    const auto read = std::from_chars(name.data(), end, number);
    return read.ec == std::errc() && read.ptr == end ? WithDigits(number, digits) : name;
}

std::string Stem(const std::string& path) { return std::filesystem::path(path).stem(); }

/// Leaves `sprite` none when it fails.
Routine FetchSprite(RemoteFile& file, std::string name, SpritePtr& sprite)
{
    // The reader fills `sprite` by reference during the wait, so the variable must outlive the
    // routine; the callers await it at once, with the sprite still in reach.
    return file.Fetch([name, &sprite](const std::string& bytes)
                      { sprite = std::make_shared<Sprite>(name, ReadTexture(bytes)); });
}

void LogMissing(const RemoteFile& file, const std::string& name)
{
    Log::Error(file.wasStored ? name + "图片加载失败" + file.LocalAddress() : file.address + "图片下载失败");
}

/// `load` starts the routine that fetches the one of a number, which gives it to a receiver.
template <class Picture, class Load>
Routine LoadSeries(int start, int end, size_t digits, SpriteMsg::Receiver<std::vector<Picture>> receive, Load load)
{
    std::vector<Picture> series;
    // Counted in 64 bits, so that the loop also ends when `end` is the largest int. With `end`
    // below `start` nothing is loaded and nothing received.
    for (int64_t number = start; number <= end; ++number)
    {
        Picture picture;
        const auto keep = [&picture](const Picture& loaded) { picture = loaded; };
        Routine loading = load(WithDigits(static_cast<int>(number), digits), keep);
        co_await loading;
        // Either `keep` wasn't called or it was given null. The series has a gap, and what was
        // loaded so far is dropped.
        if (!picture) co_return;
        series.push_back(std::move(picture));
    }
    if (!series.empty()) CallIfSet(receive, series);
}

// With a known picture `loading` is let go without being awaited. Otherwise `receive` isn't called
// here, because the loading routine passes the picture on itself; calling it here too would
// deliver twice.
Routine LoadOnce(SpriteDataPtr known, Routine loading, SpriteMsg::Receiver<SpriteDataPtr> receive)
{
    if (known)
        receive(known);
    else
        co_await loading;
}
} // namespace

std::string SpriteMsg::GetItemIconName(const std::string& icon) { return WithDigits(icon, 6); }

void SpriteMsg::LoadItemImageSprite(int name, Owner owner, Receiver<SpriteDataPtr> receive)
{
    LoadItem(itemFolder, WithDigits(name, 6), false, owner, std::move(receive));
}
void SpriteMsg::LoadItemImageSprite(const std::string& name, Owner owner, Receiver<SpriteDataPtr> receive)
{
    LoadItem(itemFolder, WithDigits(name, 6), false, owner, std::move(receive));
}
void SpriteMsg::LoadItemImageSprite(const std::string& path, const std::string& name, Owner owner,
                                    Receiver<SpriteDataPtr> receive)
{
    LoadItem(path, name, false, owner, std::move(receive));
}
void SpriteMsg::LoadTilteImageSprite(int name, Owner owner, Receiver<SpriteDataPtr> receive)
{
    LoadItem(titleFolder, WithDigits(name, 6), false, owner, std::move(receive));
}
void SpriteMsg::LoadTilteImageSprite(const std::string& name, Owner owner, Receiver<SpriteDataPtr> receive)
{
    LoadItem(titleFolder, WithDigits(name, 5), false, owner, std::move(receive)); // one digit less than by number
}
void SpriteMsg::LoadEquipModelImageSprite(int name, Owner owner, Receiver<SpriteDataPtr> receive)
{
    LoadItem(wornFolder, WithDigits(name, 6), true, owner, std::move(receive));
}
void SpriteMsg::LoadEquipModelImageSprite(const std::string& name, Owner owner, Receiver<SpriteDataPtr> receive)
{
    LoadItem(wornFolder, WithDigits(name, 6), true, owner, std::move(receive));
}
void SpriteMsg::LoadIEquipImageSprite(const std::string& path, const std::string& name, Owner owner,
                                      Receiver<SpriteDataPtr> receive)
{
    LoadItem(path, name, true, owner, std::move(receive));
}

void SpriteMsg::LoadItem(const std::string& path, const std::string& name, bool isWorn, Owner owner,
                         Receiver<SpriteDataPtr> receive)
{
    // The key joins path and name without a separator, as in imgsave/Items000042, and must match
    // the one LoadItemTexture stores under. The receiver gets a pointer of its own, so the picture
    // outlasts a change to the dictionary.
    if (const auto known = ItemImageDict.find(path + name); known != ItemImageDict.end())
        return CallIfSet(receive, SpriteDataPtr(known->second));
    if (receive) receive = WhileAlive(owner, std::move(receive));
    if (!name.empty())
        Routines::Start(this, LoadItemTexture(path, name, isWorn, std::move(receive)), "the picture " + name);
}

Routine SpriteMsg::LoadItemTexture(std::string path, std::string name, bool isWorn, Receiver<SpriteDataPtr> receive)
{
    if (isWorn) LoadEquipOffsetTexture();
    const auto image = std::make_shared<SpriteData>();
    RemoteFile file(path + "/" + name + ".png");
    co_await FetchSprite(file, name, image->sprite);
    // A picture of 64 by 48 that isn't worn gets the position (32, -24), half its size with y
    // downwards. A worn one takes x and y from the offset table, or keeps the default position
    // when it isn't listed.
    if (!file.isLoaded)
    {
        LogMissing(file, name);
        image->sprite = Sprite::find("Texture/UI/ImageFile");
    }
    else if (!isWorn)
        image->pos = {image->sprite->part.width / 2, -image->sprite->part.height / 2};
    else if (EquipOffsetDataDict && EquipOffsetDataDict->contains(name))
        image->pos = {EquipOffsetDataDict->at(name).x, EquipOffsetDataDict->at(name).y};
    // A picture that was just downloaded isn't remembered yet: the next request goes through Fetch
    // again, and it enters the dictionary once it loads without a download.
    if (file.isLoaded && !file.wasDownloaded) ItemImageDict[path + name] = image;
    CallIfSet(receive, image);
}

void SpriteMsg::LoadEquipOffsetTexture()
{
    if (EquipOffsetDataDict) return;
    const auto text = Resources::Read("texts/Txt/equip_offset.txt");
    // Without the file the table stays none, and the next worn picture looks for it again.
    if (!text) return;
    // Filled aside and moved in at the end: the parser throws on malformed text, and the member
    // then stays none instead of half filled. A missing x or y counts as 0.
    std::map<std::string, SpriteOffsetInfo> offsets;
    const auto document = nlohmann::json::parse(*text);
    for (const auto& [name, offset] : document.items())
        offsets[name] = {offset.value("x", 0.0f), offset.value("y", 0.0f)};
    EquipOffsetDataDict = std::move(offsets);
}

Routine SpriteMsg::LoadServerSprite(std::string path, std::string name, Receiver<SpritePtr> receive)
{
    if (Stem(path).empty()) co_return;
    SpritePtr sprite;
    RemoteFile file(path);
    co_await FetchSprite(file, name, sprite);
    if (sprite)
        CallIfSet(receive, sprite);
    else if (file.wasStored)
        Log::Error(path + "图片加载失败");
    else
        Log::Error(fmt::format("{}图片下载失败{}  {}", file.address, path, SceneManager::Instance().ResServerPath));
}

Routine SpriteMsg::LoadUiDataSprite(std::string path, std::string key, Receiver<SpritePtr> receive)
{
    if (Stem(path).empty()) co_return;
    SpritePtr sprite;
    RemoteFile file(path);
    co_await FetchSprite(file, Stem(path), sprite);
    if (!sprite) co_return Log::Error(file.wasStored ? path + "图片加载失败" : file.address + "图片下载失败");
    // Kept under the caller's key, not the path, and before the receiver runs, so the receiver can
    // already look it up. Loading the same key again replaces the sprite.
    UiDataImageDict[key] = sprite;
    CallIfSet(receive, sprite);
}

Routine SpriteMsg::LoadServerTexture(std::string path, Receiver<TexturePtr> receive)
{
    if (Stem(path).empty()) co_return;
    SpritePtr sprite;
    RemoteFile file(path);
    co_await FetchSprite(file, path, sprite);
    if (!sprite) co_return Log::Error((file.wasStored ? path : file.address) + "图片下载失败");
    // The sprite was needed just to read the picture; the receiver gets its texture.
    CallIfSet(receive, sprite->texture);
}

Routine SpriteMsg::LoadSingleTexture(std::string path, std::string name, Receiver<SpriteDataPtr> receive)
{
    // Null is received for an empty name as for a missing picture, so the caller hears of both.
    if (name.empty()) co_return CallIfSet(receive, nullptr);
    RemoteFile file(path + "/" + name + ".png"), document(path + "/" + name + ".json");

    SpriteOffsetInfo offset;
    const auto read = [&offset](const std::string& text) { offset = FromJson<SpriteOffsetInfo>(text); };
    // A stored picture without its document has none on the server either.
    if (!RemoteFile::IsStored(file.stored) || RemoteFile::IsStored(document.stored)) co_await document.Fetch(read);

    // The picture has to come after its document. Once a copy of it is on the device, the test
    // above would take a document that isn't stored for one that doesn't exist.
    SpritePtr sprite;
    co_await FetchSprite(file, name, sprite);
    if (!sprite)
    {
        CallIfSet(receive, nullptr);
        co_return LogMissing(file, name);
    }
    // A hundred pixels make one world unit. A picture of 64 by 48 with the offset (10, 4) lands at
    // ((32 + 10) / 100, (-24 - 4) / 100), which is (0.42, -0.28). The offset itself is passed on
    // in pixels.
    const Vector2 half = sprite->part.Size() / 2, pos = Vector2{half.x + offset.x, -half.y - offset.y} / 100;
    CallIfSet(receive, std::make_shared<SpriteData>(SpriteData{pos, sprite, {offset.x, offset.y}}));
}

Routine SpriteMsg::LoadSingleTexture(std::string path, int start, int end, Receiver<Frames> receive,
                                     std::string namePrefix, std::string retainZore)
{
    // The number arrives padded: the prefix a, the number 7 and a `retainZore` of 0000 ask for
    // a0007.
    return LoadSeries<SpriteDataPtr>(start, end, retainZore.size(), std::move(receive),
                                     [=](const std::string& number, const auto& keep)
                                     { return LoadSingleTexture(path, namePrefix + number, keep); });
}

Routine SpriteMsg::LoadPrguseTexture(std::string path, int start, int end, Receiver<Frames> receive,
                                     std::string namePrefix, std::string retainZore)
{
    const auto load = [=, this](const std::string& number, const auto& keep)
    {
        // The key has the padded number but neither path nor prefix, as in Prguse0007. These
        // pictures share ItemImageDict with those of LoadItem.
        const std::string key = "Prguse" + number;
        const auto remember = [=, this](const SpriteDataPtr& image)
        {
            // Remembered one by one, so a series that breaks off at a gap still leaves its earlier
            // pictures for the next try. Null isn't stored, or it would be found as a key without
            // a picture.
            if (image) ItemImageDict[key] = image;
            keep(image);
        };
        const auto known = ItemImageDict.find(key);
        return LoadOnce(known == ItemImageDict.end() ? nullptr : known->second,
                        LoadSingleTexture(path, namePrefix + number, remember), keep);
    };
    return LoadSeries<SpriteDataPtr>(start, end, retainZore.size(), std::move(receive), load);
}

Routine SpriteMsg::LoadSingleSprites(std::string path, int start, int end, Receiver<std::vector<SpritePtr>> receive,
                                     std::string namePrefix, std::string retainZore, std::string extension)
{
    const auto load = [=](const std::string& number, const auto& keep)
    {
        // The extension belongs to the sprite's name as well as to the file's, as in a0007.png.
        const std::string name = namePrefix + number + extension;
        return LoadServerSprite(path + "/" + name, name, keep);
    };
    return LoadSeries<SpritePtr>(start, end, retainZore.size(), std::move(receive), load);
}
