/*
 * Loads animated figures, pictures and sounds through the remote files and checks what arrives,
 * also when files are missing, damaged, late or asked for twice. Walker starts a figure,
 * PicturesOf steps the driver and counts the different sprites it shows, and Serve replaces the
 * source of files by a scripted server that counts requests. The sample tables are loaded before
 * the first figure and once more after each restart. The last test plays nothing: it collects the
 * appearances named in the tables and asks whether each has a file.
 */
#include "app/Driver.h"
#include "app/WindowControls.h"
#include "assets/frames/AnimatorUtility.h"
#include "assets/remote/RemoteFile.h"
#include "assets/remote/SpriteMsg.h"
#include "config/tables/ClientTables.h"
#include "config/tables/EffectTables.h"
#include "config/tables/HeroTables.h"
#include "config/tables/ItemTables.h"
#include "config/tables/UnitTables.h"
#include "config/tables/WorldTables.h"
#include "engine/controls/ZCImage.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/files/Files.h"
#include "engine/scene/Scene.h"
#include "framework/managers/Manager.h"
#include "framework/window/SceneManager.h"
#include "server/files/SampleFiles.h"
#include "tests/LogLines.h"
#include "tests/SampleTables.h"
#include "tests/ScriptedWeb.h"

#include <gmock/gmock.h>

namespace
{
constexpr int hero = 2000, worker = 12001; // the hero's atlases are enciphered
// The first two are also the first numbers in the names of files: the walk to the east is listed
// in 1-2.json and its frames are 1-2-3.png and the like. A complete walk shows eight different
// pictures.
constexpr int walk = 1, east = 2, steps = 8;

class FiguresTest : public testing::Test
{
protected:
    FiguresTest() { LoadSampleTables(); }

    // The default of -1 passes keeps the figure walking while a test watches; 2 ends the clip
    // after its second round. A figure in a window needs GalleryPanel to be open already, because
    // its object becomes the parent. An animator that was released can be handed out again here.
    static FrameAnimatorModes& Walker(int appearance, TypePlayModel where = TypePlayModel::SCENE, int passes = -1)
    {
        SceneObject& parent =
            where == TypePlayModel::UI ? WindowControls::FindWindow("GalleryPanel").Object() : Scene::Active();
        auto& figure = AnimatorUtility::SetEffect("walk", appearance, 0, &parent, where, 1, walk);
        figure.SetAnimator(0, "walk", east, passes, 1);
        return figure;
    }
    /// How many different pictures it shows once it has had time to load.
    size_t PicturesOf(const FrameAnimatorModes& figure)
    {
        driver.Step(5);
        std::set<SpritePtr> shown;
        // Sixty steps of 1/30 second watch for two seconds, long enough for all eight pictures to
        // have their turn.
        for (int frame = 0; frame < 60; ++frame)
        {
            driver.Step(1.0f / 30);
            // A figure in a window draws through an image, one in a scene through a sprite
            // renderer.
            shown.insert(figure.GetImage() ? figure.GetImage()->GetSprite() : figure.GetSpriteRenderer()->sprite);
        }
        // A figure without a picture yields null, which must not count: an empty one gives 0.
        shown.erase(nullptr);
        return shown.size();
    }
    /// From now on the files come from a server that gives this answer, and counts.
    void Serve(std::function<std::string(const std::string& path)> answer)
    {
        web.emplace(
            [this, answer](const ScriptedWeb::Request& request)
            {
                ++requests;
                return answer(request.path);
            });
        // Paths reach the answer with this prefix, which is why the tests look only at the end or
        // a piece of them.
        SceneManager::Instance().ResServerPath = web->Url("/statics");
    }

    Driver driver;
    std::atomic<int> requests = 0;
    std::optional<ScriptedWeb> web;
};

std::string NotFound(const std::string&) { return ScriptedWeb::Reply(404, ""); }
} // namespace

TEST_F(FiguresTest, WalkInWindowsAndScenesAndComeFromTheCacheAfterARestart)
{
    driver.Open("GalleryPanel");
    EXPECT_EQ(PicturesOf(Walker(hero, TypePlayModel::UI)), steps);
    EXPECT_EQ(PicturesOf(Walker(worker)), steps);

    driver.Restart();
    LoadSampleTables();
    // The server has nothing to give, so eight pictures can come only from the files kept before
    // the restart; the count of requests confirms it.
    Serve(NotFound);
    EXPECT_EQ(PicturesOf(Walker(hero)), steps);
    EXPECT_EQ(requests, 0);
}

TEST_F(FiguresTest, WhatTheCacheLacksOrHasByHalfIsFetchedAgain)
{
    // Only fills the cache; the number doesn't matter here.
    PicturesOf(Walker(hero));
    driver.Restart();
    LoadSampleTables();
    Files::Write(RemoteFile::Copy("Effects/2000/1-2-3.png"), "half");
    // One picture is now damaged and one is gone. That the removal succeeds also shows that the
    // first run had stored it.
    ASSERT_TRUE(std::filesystem::remove(RemoteFile::Copy("Effects/2000/1-2-5.png")));
    EXPECT_EQ(PicturesOf(Walker(hero)), steps);
}

TEST_F(FiguresTest, ABadAtlasLeavesTheFigureEmptyAndIsNotAskedForWithoutEnd)
{
    // In turn: JSON that breaks off, a name that leads out of the folder, an offset far out of
    // range, a list whose picture can't be read, and a list without pictures.
    const std::string documents[] = {R"({"datas":[{"name":"0.pn)", R"({"datas":[{"name":"../../../evil.png"}]})",
                                     R"({"datas":[{"name":"0.png","offsetx":1e30}]})",
                                     R"({"datas":[{"name":"0.png"}]})", R"({"datas":[]})"};
    Serve(
        [&](const std::string& path)
        {
            // The appearance in the path chooses the document: 12003 - 12001 = 2 gives the third.
            // A request for the picture listed in the fourth has the same number in its path, so
            // it gets JSON where an image is due.
            const size_t which = std::stoi(path.substr(path.find("120"))) - worker;
            return which < std::size(documents) ? ScriptedWeb::Reply(200, documents[which]) : NotFound(path);
        });
    // Goes one past the last document on purpose: that appearance is answered with 404.
    for (int which = 0; which <= std::ssize(documents); ++which)
    {
        LogLines log;
        EXPECT_EQ(PicturesOf(Walker(worker + which)), 0u) << which;
        // The text means "download failed"; each kind of damage has to be reported this way.
        EXPECT_THAT(log.Take(), testing::HasSubstr("下载失败")) << which;
    }
    const int asked = requests;
    // All six figures are still in the scene, yet none of them may ask again in these ten seconds.
    driver.Step(10);
    EXPECT_EQ(requests, asked);
}

TEST_F(FiguresTest, WhatFailsWhileTheServerIsAwayComesLater)
{
    const std::string picture = pictureFormat.write(Texture(4, 4));
    const std::string document = SampleFiles()("statics/imgsave/Effects/12001/1-2.json")().value();
    // Atomic because the test turns them on while the server may be answering.
    std::atomic<bool> hasDocuments = false, hasPictures = false;
    Serve(
        [&](const std::string& path)
        {
            if (path.ends_with("1-2.json") && hasDocuments) return ScriptedWeb::Reply(200, document);
            return path.ends_with(".png") && hasPictures ? ScriptedWeb::Reply(200, picture) : NotFound(path);
        });
    CellInfo cell{.FrontName = "00005", .FrontFolderName = "OBJECTS1"};
    // Asks for the picture and returns it once it is there, so the same call serves as request and
    // as check.
    const auto land = [&] { return SpriteMsg::Instance().map.LoadSceneImage(MapObjectEnum::Objects, cell); };
    const FrameAnimatorModes& figure = Walker(worker);
    EXPECT_EQ(PicturesOf(figure), 0u);
    EXPECT_FALSE(land());
    driver.Step(20);

    hasDocuments = true;
    // After a failure a file isn't asked for again at once; a minute is enough for that pause to
    // pass and the list to be fetched.
    driver.Step(60);
    EXPECT_EQ(PicturesOf(figure), 0u) << "they are listed, but don't come";
    hasPictures = true;
    // The map's picture is asked for again every second, as drawing would do, over more than a
    // minute, so that one of the calls falls after the pause. The figure needs no such help and
    // recovers by itself.
    for (int second = 0; second < 61; ++second, driver.Step(1)) land();
    EXPECT_EQ(PicturesOf(figure), steps);
    EXPECT_TRUE(land());
}

TEST_F(FiguresTest, ANewSceneAsksAgainAtOnce)
{
    Serve(NotFound);
    RemoteFile file("imgsave/a.png");
    // Run by hand until the routine ends; the driver's steps let the answer arrive.
    Routine loading = file.Download([](const std::string&) {});
    while (loading.Step()) driver.Step(0.1f);
    EXPECT_TRUE(file.HasFailed());
    // The same object no longer counts as failed once the managers are cleared, so a new scene
    // doesn't have to wait out the pause.
    Manager::Clear();
    EXPECT_FALSE(file.HasFailed());
}

TEST_F(FiguresTest, APictureThatCouldTakeAllMemoryIsNotRead)
{
    // A width of 4096 is the last one accepted; one pixel more throws before a texture comes back.
    EXPECT_EQ(ReadTexture(pictureFormat.write(Texture(4096, 1)))->width, 4096);
    EXPECT_ANY_THROW(ReadTexture(pictureFormat.write(Texture(4097, 1))));
    // P5 begins a grey PGM image, here of a single pixel, so it is refused for its format and not
    // for its size.
    EXPECT_ANY_THROW(ReadTexture("P5 1 1 255 x")) << "other formats have readers that can't be trusted";
}

TEST_F(FiguresTest, AWornPictureStandsWhereTheTableOfOffsetsSays)
{
    // Every path gets the same picture, so a difference in position can come only from the number
    // of the shape: 2320 is shifted, 4711 is not.
    Serve([](const std::string&) { return ScriptedWeb::Reply(200, pictureFormat.write(Texture(4, 4))); });
    for (const auto& [shape, offset] : {std::pair{2320, Vector2{-22, -6}}, {4711, {0, 0}}})
    {
        SpriteDataPtr worn;
        SpriteMsg::Instance().LoadEquipModelImageSprite(shape, {}, [&](const SpriteDataPtr& come) { worn = come; });
        while (!worn) driver.Step(0.1f);
        EXPECT_EQ(worn->pos, offset) << shape;
    }
}

TEST_F(FiguresTest, ADocumentThatComesTwiceDoublesNoFrames)
{
    const FrameAnimatorModes& figure = Walker(worker);
    const AtlasPtr atlas = figure.GetAnimatorMode()->data;
    // Without a step of the driver in between, two requests for the same document are under way
    // when the frames are first counted.
    atlas->GetAnims(east, atlas->mOffsetModel, false);
    atlas->Release(); // so that it is asked for again before it has come
    atlas->GetAnims(east, atlas->mOffsetModel, false);
    EXPECT_EQ(PicturesOf(figure), steps);
    // Frames added by both answers would make 16 pages. Counting sprites alone might miss that,
    // since doubled frames can show the same picture.
    EXPECT_EQ(atlas->totalNumberPages, steps);
}

TEST_F(FiguresTest, AClipTellsOfItsCourseAndItsAnimatorIsUsedAgain)
{
    // Loads the atlas first, so that the clip below has its frames from the start.
    PicturesOf(Walker(worker));
    FrameAnimatorModes& figure = Walker(worker, TypePlayModel::SCENE, 2);
    std::string told;
    // Held here as well, so the clip outlives the release of its figure in its own last callback.
    const AnimatorModePtr clip = figure.GetAnimatorMode();
    clip->OnStart = [&](auto) { told += "start "; };
    // At half of a pass, not of the whole course: two passes tell it twice.
    clip->AddEvent(0.5f, [&](auto) { told += "half "; });
    clip->OnEnd = [&](auto)
    {
        told += "end";
        figure.Release();
    };
    driver.Step(3);
    EXPECT_EQ(told, "start half half end");
    // The released animator is handed out first; while it is in use, the next figure must get
    // another one.
    EXPECT_EQ(&Walker(worker), &figure);
    EXPECT_NE(&Walker(worker), &figure);
}

TEST_F(FiguresTest, PicturesAndSoundsComeByName)
{
    SpriteDataPtr picture;
    AudioClipPtr sound;
    SpriteMsg::Instance().LoadItemImageSprite(10001, {}, [&](const SpriteDataPtr& got) { picture = got; });
    SpriteMsg::Instance().GetAudioClip("sword", {}, [&](const AudioClipPtr& got) { sound = got; });
    driver.Step(3);
    ASSERT_TRUE(picture && sound);
    // Item 10001 has a picture whose name is written with six digits.
    EXPECT_EQ(picture->sprite->name, "010001");
    // A path that climbs out of the folder of kept files is refused with an exception, before
    // anything is read or written.
    EXPECT_THROW(RemoteFile::Copy("../outside.png"), std::exception);
}

TEST_F(FiguresTest, AMapsPictureThatIsMissingIsAskedForOnceAndHoldsUpNoSound)
{
    const std::string wave = SampleFiles()("statics/music/sound/sword.wav")().value();
    const std::string first = pictureFormat.write(Texture(4, 4));
    Serve(
        [&](const std::string& path)
        {
            // Of the three frames of the cell, 00005 to 00007, only the first exists.
            if (path.ends_with("00005.png")) return ScriptedWeb::Reply(200, first);
            return path.ends_with(".wav") ? ScriptedWeb::Reply(200, wave) : NotFound(path);
        });
    CellInfo cell{.FrontAnimationFrame = 3, .FrontName = "00005", .FrontFolderName = "OBJECTS1"};
    CellInfo missing{.FrontName = "00006", .FrontFolderName = "OBJECTS1"}; // the other's second frame
    const auto look = [&]
    {
        for (int second = 0; second < 20; ++second)
        {
            SpriteMsg::Instance().map.LoadSceneImage(MapObjectEnum::Objects, cell);
            // By then 00006 has already failed as the second frame of the other cell, and asking
            // for it under its own name must not cause another request.
            if (second == 10) SpriteMsg::Instance().map.LoadSceneImage(MapObjectEnum::Objects, missing);
            driver.Step(1);
        }
        return requests.load();
    };
    look();
    // The number counts from Serve on, so it covers both rounds: forty seconds of looking add
    // nothing to the first four requests.
    EXPECT_EQ(look(), 4) << "the folder's offsets and three frames";
    // The frames are kept under folder and first name; only the one that came is in the list.
    EXPECT_EQ(SpriteMsg::Instance().map.MapAnimitionSpriteDict["OBJECTS1_00005"].size(), 1u);

    AudioClipPtr sound;
    SpriteMsg::Instance().GetAudioClip("sword", {}, [&](const AudioClipPtr& got) { sound = got; });
    // Waits up to a minute, but stops at the first sign of the sound, which has to come although
    // pictures before it have failed.
    for (int second = 0; second < 60 && !sound; ++second) driver.Step(1);
    EXPECT_TRUE(sound);
}

TEST_F(FiguresTest, EveryAppearanceOfTheTablesHasAnAtlas)
{
    // A set, because many rows share an appearance and each needs to be looked up only once.
    std::set<int> named;
    for (const auto& row : DB_EFFECT_STYLEAsset::Instance().ProList) named.insert(row.ID32());
    for (const auto& row : DB_ITEMDBAsset::Instance().ProList) named.insert(row.N4_SHAPE);
    for (const auto& row : DB_MONSTERDBAsset::Instance().ProList) named.insert(row.APPRData.effectId);
    for (const auto& row : TavernAsset::Instance().ProList) named.insert({row.appr, row.world_appr, row.in_appr});
    for (const auto& row : Battle_BeastAsset::Instance().ProList) named.insert(row.model);
    for (const auto& row : horeAsset::Instance().ProList) named.insert(std::stoi(row.model));
    for (const auto& row : city_mapAsset::Instance().ProList) named.insert({row.model, row.animal_model});
    for (const auto& row : itemAsset::Instance().ProList) named.insert(row.carry_model);
    // The values for display that hold one, and in which of their pieces.
    const std::pair<int, size_t> places[] = {{1003, 0}, {1004, 0}, {1011, 4}, {1012, 5}, {1013, 4}, {1137, 0},
                                             {1142, 1}, {1143, 1}, {2123, 1}, {2140, 1}, {2148, 1}};
    // Pieces count from 0, so {1011, 4} reads the fifth. A value with fewer pieces, or one that
    // doesn't begin with a number, throws and so fails the test.
    for (const auto& [id, piece] : places)
        named.insert(std::stoi(DB_UISETUPAsset::Instance().GetProperty(id).Contents.at(piece)));
    // A row with 0 names no figure to look for.
    named.erase(0);

    const FileServer::Maker make = SampleFiles();
    for (const int appearance : named)
        EXPECT_TRUE(make(fmt::format("statics/imgsave/Effects/{}/0-0.json", appearance))()) << appearance;
}
