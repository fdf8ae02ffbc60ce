/*
 * Turns lines of text into calls on a Driver and its helpers, and what they return into an answer.
 * RunAll reads the lines, and Run takes the first word of one, finds its row in the table of
 * commands and hands the remaining words to that row's function. The function takes its words from
 * the left, so the order in which it asks for them is the syntax of the command. The functions
 * keep nothing between two commands; what lasts is in the driver and in the game's own singletons.
 * A command that can't be done throws, and RunAll makes an error answer of it.
 */
#include "app/DriverCommands.h"

#include "app/BattleDriver.h"
#include "app/CityDriver.h"
#include "app/CommandWords.h"
#include "app/Driver.h"
#include "app/SiegeDriver.h"
#include "app/WindowControls.h"
#include "app/WindowInput.h"
#include "assets/frames/AnimatorUtility.h"
#include "engine/drawing/Camera.h"
#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "engine/Platform.h"
#include "engine/scene/Scene.h"
#include "framework/window/SceneManager.h"
#include "framework/window/WindowStack.h"
#include "protocol/Json.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"
#include "save/ZConfigManager.h"
#include "server/frame/Purse.h"
#include "world/Journeys.h"
#include "world/WorldManage.h"

#include <fmt/ranges.h>
#include <istream>
#include <nlohmann/json.hpp>
#include <ostream>
#include <SDL2/SDL.h>
#include <variant>

namespace
{
using nlohmann::ordered_json;

void Open(Driver& driver, CommandWords& words)
{
    // Taken in a statement of its own, since C++ leaves open which argument of a call is evaluated
    // first, and both take words from the same line. The commands below with several words keep to
    // this as well.
    const std::string path = words.Next();
    driver.Open(path, words.RestAsArgs());
}

void Enter(Driver& driver, CommandWords&) { driver.EnterCity(); }
void EnterGuided(Driver& driver, CommandWords&) { driver.EnterCity(true); }

void Wait(Driver& driver, CommandWords& words) { driver.WaitFor(words.Next()); }

void Show(Driver& driver, CommandWords& words)
{
    driver.WaitFor(words.Next());
    driver.Step(0.5f); // until it has moved into place and has the server's answers
}

// Looks at the value as it is now and lets no frame pass, so a control that shows later needs a
// wait before it. Part of the value is enough: "5" is found in "15", and an empty text in every
// value.
void Expect(Driver&, CommandWords& words)
{
    const std::string value = WindowControls::Read(words.Next());
    if (value.find(words.Rest()) == value.npos) throw std::runtime_error("it reads " + value);
}

void Close(Driver& driver, CommandWords& words)
{
    // The temporary string holds its own copy of the name until the call is over, whatever becomes
    // of the window meanwhile.
    SceneManager::Instance().CloseWindos(std::string(WindowControls::FindWindow(words.Next()).HandleID));
    driver.Step(0.1f);
}

std::string Windows(Driver&, CommandWords&)
{
    auto names = ordered_json::array();
    for (const ZBasePlane* window : WindowStack::All()) names.push_back(window->HandleID);
    return names.dump();
}

std::string Controls(Driver&, CommandWords& words)
{
    auto controls = ordered_json::object();
    // An ordered_json keeps the order in which the list gives the names. If a name comes twice,
    // the later value replaces the earlier one.
    for (const auto& [name, value] : WindowControls::List(WindowControls::FindWindow(words.Next())))
        controls[name] = value;
    // An indent of -1 keeps the answer on one line. By default dump throws on text that isn't
    // valid UTF-8; with this handler such bytes become replacement characters, and the other
    // controls can still be read.
    return controls.dump(-1, ' ', false, ordered_json::error_handler_t::replace);
}

void Press(Driver& driver, CommandWords& words) { driver.Press(words.Next()); }

void TouchControl(Driver& driver, CommandWords& words) { driver.Touch(words.Next()); }
void Release(Driver& driver, CommandWords&) { driver.Release(); }

// An answer has one line, so a line break in the value is written as a backslash and an n. All
// other characters pass unchanged, backslashes too.
std::string Read(Driver&, CommandWords& words)
{
    std::string line;
    for (const char letter : WindowControls::Read(words.Next()))
        line += letter == '\n' ? "\\n" : std::string(1, letter);
    return line;
}

void Hold(Driver& driver, CommandWords& words)
{
    const std::string control = words.Next();
    driver.Hold(control, words.Next<float>());
}

/// Positions count as in a picture: from the upper left corner.
void Drag(Driver& driver, CommandWords& words)
{
    // The second word is taken as text because only the end of the line tells what it is: the
    // target if nothing follows, else the X of a distance.
    const std::string control = words.Next(), to = words.Next();
    if (words.IsEmpty())
        driver.DragTo(control, to);
    else
    {
        Vector2 distance;
        FromText(to, distance.x);
        // The driver counts y upwards and the command downwards, hence the sign: "30 40" becomes
        // the distance (30, -40), to the right and down.
        distance.y = -words.Next<float>();
        driver.Drag(control, distance);
    }
}

void Type(Driver& driver, CommandWords& words)
{
    const std::string field = words.Next();
    driver.Type(field, words.Rest());
}

void Tap(Driver& driver, CommandWords& words) { driver.Tap(words.NextPixel()); }

void Swipe(Driver& driver, CommandWords& words)
{
    const Vector2 from = words.NextPixel();
    driver.Move(from, words.NextPixel());
}

void TapBoth(Driver& driver, CommandWords& words)
{
    const Vector2 first = words.NextPixel();
    driver.Tap(first, words.NextPixel());
}

void Write(Driver& driver, CommandWords& words)
{
    // The tap must come first: it puts the cursor into the field, and the driver's Write goes to
    // the field that has the cursor.
    driver.Tap(words.NextPixel());
    driver.Write(words.Rest());
}

// The CityDriver here and in the commands below is made for one call and then dropped, so nothing
// is carried over from one command to the next.
void Look(Driver& driver, CommandWords& words) { CityDriver(driver).Look(words.NextCell()); }
void TapCell(Driver& driver, CommandWords& words) { CityDriver(driver).Tap(words.NextCell()); }
void Zoom(Driver& driver, CommandWords& words) { CityDriver(driver).Zoom(words.Next<float>()); }
std::string TellCell(Driver&, CommandWords& words) { return CityDriver::Tell(words.NextCell()); }

std::string Place(Driver&, CommandWords& words)
{
    const auto row = words.Next<int32_t>();
    return std::to_string(CityDriver::Place(row, words.NextCell()));
}

/// Goes to the world map if need be, and waits until it shows.
void LookAtWorld(Driver& driver, CommandWords& words)
{
    const Vector2 place = WorldManage::GetMapTileToWorld(words.NextCell());
    // Within braces C++ evaluates from left to right, so RIGHT is read before UP. The offset is in
    // world units and is added after the cell has been converted. As "world" and "tapworld" share
    // this function, both take it.
    const Vector2 aside = words.IsEmpty() ? Vector2{} : Vector2{words.Next<float>(), words.Next<float>()};
    Journeys::LoadWorldScenen(place.x + aside.x, place.y + aside.y);
    // Waits for at most 100 steps of 0.2 seconds, 20 seconds of game time. FindInstance is asked
    // first, so that Instance is used only once there is a world map. Running out of time isn't an
    // error here; the wait for the panel follows in either case.
    for (int i = 0; i < 100 && !(WorldManage::FindInstance() && WorldManage::Instance().isreadmapfile); ++i)
        driver.Step(0.2f);
    driver.WaitFor("MainUIPanel");
    driver.Step(1.5f);
}

void TapWorld(Driver& driver, CommandWords& words)
{
    // This takes all the words and brings the wanted point to the middle of the screen, so the tap
    // below needs no coordinates from the line: on a screen of 1280 by 720 it goes to (640, 360).
    LookAtWorld(driver, words);
    const Vector2Int screen = Platform::Get().screen;
    driver.Tap(Vector2{static_cast<float>(screen.x), static_cast<float>(screen.y)} / 2);
}

void TapPoint(Driver& driver, CommandWords& words)
{
    const Vector2 point{words.Next<float>(), words.Next<float>()};
    // The point is in world units, and only the scene's main camera can tell which pixel shows it.
    if (!Camera::Main()) throw std::logic_error("this scene has no camera");
    driver.Tap(Camera::Main()->WorldToScreen(point));
}

void Besiege(Driver& driver, CommandWords& words)
{
    const auto city = words.Next<int32_t>();
    SiegeDriver::Attack(driver, city, words.Next<int32_t>());
}
void Defend(Driver& driver, CommandWords& words) { SiegeDriver::Defend(driver, words.Next<int32_t>()); }

// Only the exact word "temple" gives true; without a word, or with another one, it is the village.
void TileMap(Driver& driver, CommandWords& words) { BattleDriver(driver).SetUpTileMap(words.Rest() == "temple"); }

void TapField(Driver& driver, CommandWords& words) { BattleDriver(driver).TapCell(words.NextCell()); }
void TapUnit(Driver& driver, CommandWords& words) { BattleDriver(driver).TapUnit(words.Next<int64_t>()); }
std::string TellUnits(Driver&, CommandWords&) { return BattleDriver::TellUnits(); }

void DragField(Driver& driver, CommandWords& words)
{
    const Vector2Int from = words.NextCell();
    BattleDriver(driver).Drag(from, words.NextCell());
}

void HoldCell(Driver& driver, CommandWords& words)
{
    const Vector2Int cell = words.NextCell();
    CityDriver(driver).Hold(cell, words.Next<float>());
}

void DragCell(Driver& driver, CommandWords& words)
{
    const Vector2Int from = words.NextCell();
    CityDriver(driver).Drag(from, words.NextCell());
}

void PressKey(Driver& driver, CommandWords& words)
{
    // The whole rest is the name, since SDL has names with a space, such as "Left Shift".
    const std::string name = words.Rest();
    const Key key = KeyOf(SDL_GetKeyFromName(name.c_str()));
    // SDL answers a name that it doesn't know with SDLK_UNKNOWN instead of failing. What KeyOf
    // turns into Key::None is refused here, so that a misspelt name doesn't pass for a key press.
    if (key == Key::None) throw std::invalid_argument("there is no key " + name);
    driver.Press(key);
}

void SetLanguage(Driver&, CommandWords& words)
{
    // The word is stored as given, while the game's own setting knows two cases here: "zh" gives
    // Chinese and every other word English.
    const std::string& code = Platform::Get().systemLanguage = words.Next(); // if the game hasn't begun yet
    ZConfigManager::Instance().SetLanguage(code == "zh" ? LanguageType::SimplifiedChinese : LanguageType::English);
}

void Step(Driver& driver, CommandWords& words) { driver.Step(words.Next<float>()); }

std::string Requests(Driver& driver, CommandWords&)
{
    // Each entry is JSON already, so commas and brackets are enough to make one array of them;
    // with none it is "[]". Taking them empties the driver's list.
    return fmt::format("[{}]", fmt::join(driver.TakeRequests(), ","));
}
std::string Events(Driver& driver, CommandWords&) { return fmt::format("[{}]", fmt::join(driver.TakeEvents(), ",")); }

void Push(Driver& driver, CommandWords& words) { driver.Server().Push(words.RestAsMessage()); }

void SetServer(Driver& driver, CommandWords& words)
{
    LocalServer& server = driver.Server();
    const std::string what = words.Next();
    if (what == "delay")
        server.SetDelay(words.Next<float>());
    else if (what == "refuse")
    {
        const MessageType& type = words.NextMessageType();
        // The number and the text may be left out: "refuse C2F_RenameName" refuses with error 1
        // and no text. A text needs the number before it, as the words are taken in this order.
        const int32_t error = words.IsEmpty() ? 1 : words.Next<int32_t>();
        server.Refuse(type, error, words.Rest());
    }
    else if (what == "cut")
        server.Cut();
    else if (what == "down")
        server.Stop();
    else if (what == "up")
        server.Start();
    else if (what == "well")
        server.Recover();
    else
        throw std::invalid_argument("a server can delay, refuse, cut, down, up or well");
}

void Skip(Driver& driver, CommandWords& words) { driver.SkipHours(words.Next<float>()); }

void Sleep(Driver& driver, CommandWords& words) { driver.Sleep(words.Next<float>()); }

// Has three forms: without words the driver's default level, with a number that level, and with a
// name after it another lord. He gets only the server's share, since the goods, people and level
// that MakeRich sets on the device belong to the player of this game.
void Rich(Driver& driver, CommandWords& words)
{
    if (words.IsEmpty()) return driver.MakeRich();
    const auto level = words.Next<int32_t>();
    if (words.IsEmpty()) return driver.MakeRich(level);
    ::Server::Realm& realm = driver.Server().realm;
    ::Server::Player* lord = realm.FindByName(words.Rest());
    if (!lord) throw std::invalid_argument("there is no such lord");
    realm.Do([&] { ::Server::Enrich(*lord, level); });
    // Gives the game time to take in what the server sends after the change.
    driver.Step(0.2f);
}

void Arm(Driver& driver, CommandWords&) { driver.ArmHero(); }

void Battle(Driver& driver, CommandWords& words)
{
    const auto kind = words.Next<int32_t>();
    // Without a row 0 is passed. Driver::OpenBattle then either finds troops for it, or sets up a
    // lord as opponent if the kind is one between lords, or throws.
    driver.OpenBattle(kind, words.IsEmpty() ? 0 : words.Next<int32_t>());
}

void Relation(Driver&, CommandWords& words)
{
    auto& cities = RoleManager::Instance().mCitys;
    const auto city = cities->Citys.find(words.Next<int64_t>());
    if (city == cities->Citys.end()) throw std::invalid_argument("there is no such city");
    // Changes the record on the device, without asking the server. AddSaves comes after it, so
    // that the new value is what gets saved.
    city->second->relationValue = words.Next<int32_t>();
    cities.AddSaves();
}

void Rank(Driver& driver, CommandWords& words)
{
    const auto rank = words.Next<int32_t>();
    driver.Server().realm.Do([&] { driver.Player().profile->eGM = rank; });
}

void Figure(Driver& driver, CommandWords& words)
{
    // The variables of one declaration are initialized from left to right, so this reads NUMBER,
    // ACTION and DIRECTION in that order; the next line does the same with X and Y.
    const auto appearance = words.Next<int32_t>(), action = words.Next<int32_t>(), direction = words.Next<int32_t>();
    const auto x = words.Next<float>(), y = words.Next<float>();
    // The window, if one is named, decides two things below: the parent of the figure and whether
    // it plays as part of the UI or of the scene.
    SceneObject* window = words.IsEmpty() ? nullptr : &WindowControls::FindWindow(words.Next()).Object();
    auto& figure = AnimatorUtility::SetEffect("shown", appearance, 0, window ? window : &Scene::Active(),
                                              window ? TypePlayModel::UI : TypePlayModel::SCENE, 1, action);
    figure.Object().SetPosition({x, y, 0});
    figure.SetSortingOrder(30'000);
    figure.SetAnimator(0, "shown", direction, -1, 1);
    driver.Step(0.1f);
}

void Give(Driver& driver, CommandWords& words)
{
    const auto item = words.Next<int32_t>(), count = words.Next<int32_t>();
    driver.Give(item, count);
}

std::string Other(Driver& driver, CommandWords& words)
{
    Guest& other = driver.Other(words.Next());
    // With a name alone the player is only fetched, or made by the first call, and his id is the
    // answer.
    if (words.IsEmpty()) return std::to_string(other.Player().id);
    const SharedMessage reply = other.Ask(words.RestAsMessage());
    // The reply is here already; these frames are for what the request has set off for the player
    // of this game.
    driver.Step(0.2f);
    return ToJson(reply).dump();
}

std::string Second(Driver& driver, CommandWords& words)
{
    const std::string answer = driver.InSecondGame(words.Rest());
    // The second game tells of a failure in its answer, as RunAll does, and not by an exception.
    // It becomes one again here without its prefix, or the answer would read "error: error: …"
    // with the prefix added twice; this way a failure over there also counts in RunAll's result.
    if (constexpr std::string_view error = "error: "; answer.starts_with(error))
        throw std::runtime_error(answer.substr(error.size()));
    return answer;
}

void Shot(Driver& driver, CommandWords& words) { Files::Write(words.Rest(), pictureFormat.write(driver.Picture())); }

void Size(Driver& driver, CommandWords& words)
{
    const auto width = words.Next<int32_t>(), height = words.Next<int32_t>();
    driver.Resize({width, height});
}

void Restart(Driver& driver, CommandWords&) { driver.Restart(); }
void Kill(Driver& driver, CommandWords&) { driver.Kill(); }
// Declared ahead because the table holds its address, while its body goes through the table.
std::string Help(Driver&, CommandWords&);

// A row of the table. The words and their explanation are for the help only: no line is checked
// against them, so they must be changed along with the function.
struct Command
{
    using Act = void (*)(Driver&, CommandWords&);
    using Tell = std::string (*)(Driver&, CommandWords&);

    std::string_view name, words, what;
    // The type of the function picks the alternative: one that returns nothing fits only Act, one
    // that returns a string only Tell. A lambda without captures converts in the same way, as the
    // row of "set" shows.
    std::variant<Act, Tell> run; // an act is answered with "ok"

    std::string Run(Driver& driver, CommandWords& said) const
    {
        if (const Tell* tell = std::get_if<Tell>(&run)) return (*tell)(driver, said);
        std::get<Act>(run)(driver, said);
        return "ok";
    }
};

// The help lists the rows in this order. A name may have several rows, to explain several forms of
// a command.
const Command commands[] = {
    {"enter", "", "goes through the login into the city", Enter},
    {"newcomer", "", "the same, and the first chapter's card and the guide stay", EnterGuided},
    {"open", "PATH [ARGUMENT]…", "opens a window; 5 is an int32, 5L an int64, 1.5 a float, NAME {…} a message", Open},
    {"close", "WINDOW", "whatever its buttons say", Close},
    {"windows", "", "the open windows, the front one last", Windows},
    {"controls", "WINDOW", "what it shows, by name", Controls},
    {"read", "WINDOW/CONTROL", "its value", Read},
    {"press", "WINDOW/CONTROL", "as in BagPanel/F_List[2]/S_Button, rows counted from 0", Press},
    {"hold", "WINDOW/CONTROL SECONDS", "a long press", Hold},
    {"touch", "WINDOW/CONTROL", "the finger stays on it", TouchControl},
    {"release", "", "lifts it", Release},
    {"drag", "WINDOW/CONTROL X Y", "by so many pixels; or WINDOW/CONTROL: onto that one", Drag},
    {"type", "WINDOW/CONTROL TEXT", "instead of what the field holds", Type},
    {"tap", "X Y", "at a pixel, counted from the upper left corner", Tap},
    {"both", "X Y X Y", "two fingers at once", TapBoth},
    {"swipe", "X Y X Y", "a finger from one pixel to another", Swipe},
    {"write", "X Y TEXT", "taps there and types, instead of what the field holds", Write},
    {"look", "I J", "at that cell of the city: I runs to the upper right, J to the upper left", Look},
    {"zoom", "SIZE", "of the city's view, from 3 (near) to 8", Zoom},
    {"cell", "I J", "what stands on it", TellCell},
    {"place", "ROW I J", "puts a building there, untested and unpaid", Place},
    {"tapcell", "I J", "taps it", TapCell},
    {"holdcell", "I J SECONDS", "a long press on it", HoldCell},
    {"dragcell", "I J I J", "a finger from one to another", DragCell},
    {"world", "X Y", "shows that cell of the world map", LookAtWorld},
    {"tapworld", "X Y [RIGHT UP]", "and taps it, or so many world units beside its centre", TapWorld},
    {"besiege", "CITY INFANTRY", "attacks that neighbour with a new army", Besiege},
    {"defend", "CITY", "is attacked by him", Defend},
    {"tilemap", "[temple]", "the village, with the character 9001, the NPC 9002, the monster 9003", TileMap},
    {"units", "", "those of a battle, a raid or a tile map", TellUnits},
    {"tapunit", "ID", "taps one of them", TapUnit},
    {"tapfield", "X Y", "taps that cell of a battlefield or tile map", TapField},
    {"dragfield", "X Y X Y", "a finger from one of its cells to another", DragField},
    {"tappoint", "X Y", "taps that point of the scene, in world units", TapPoint},
    {"key", "NAME", "such as Escape, Return, Left, A", PressKey},
    {"language", "zh | en", "for the game from now on; windows that are open may keep theirs", SetLanguage},
    {"set", "KEY=VALUE", "changes a setting", [](Driver&, CommandWords& words) { Settings::Set(words.Rest()); }},
    {"step", "SECONDS", "lets the game run", Step},
    {"wait", "WINDOW/CONTROL", "lets it run until that shows", Wait},
    {"show", "WINDOW[/CONTROL]", "the same, and the tour reads its texts and takes a picture", Show},
    {"expect", "WINDOW/CONTROL TEXT", "fails unless its value holds the text", Expect},
    {"requests", "", "sent since last asked", Requests},
    {"events", "", "raised since last asked", Events},
    {"push", "MESSAGE {FIELD: VALUE}", "from the server to the player", Push},
    {"server", "delay SECONDS", "answers later from now on", SetServer},
    {"server", "refuse MESSAGE [ERROR [TEXT]]", "answers this request with an error, 0 for none any more", SetServer},
    {"server", "cut | down | up", "breaks the lines, or is gone until it is up again", SetServer},
    {"server", "well", "is up, answers at once and refuses nothing any more", SetServer},
    {"skip", "HOURS", "the calendar jumps; the server does what is due", Skip},
    {"sleep", "HOURS", "the machine sleeps with the game open: only its clocks go on", Sleep},
    {"rich", "[LEVEL]", "level 45 or that one, money, goods, idle people and more", Rich},
    {"rich", "LEVEL LORD", "what of it the server gives, to another lord", Rich},
    {"arm", "", "the first hero has skills and medicines", Arm},
    {"battle", "KIND [ROW]", "he is invited to one: 1 arena, 2 a wild monster, 16 battleground", Battle},
    {"relation", "CITY VALUE", "what a neighbour thinks of the player, 0 to 100", Relation},
    {"rank", "RANK", "from his next login on; 4 is an operator", Rank},
    {"figure", "NUMBER ACTION DIRECTION X Y [WINDOW]", "plays an appearance there, in the scene or a window", Figure},
    {"give", "ITEM COUNT", "money, goods, items or soldiers out of the city's people, by the id of their row", Give},
    {"other", "NAME [MESSAGE {FIELD: VALUE}]", "another player logs in: his id; or asks: the reply", Other},
    {"second", "COMMAND", "in a second game, of another lord on the same server", Second},
    {"shot", "FILE.png", "what the game looks like", Shot},
    {"size", "WIDTH HEIGHT", "of the screen", Size},
    {"restart", "", "quits and starts again on the same folder", Restart},
    {"kill", "", "ends the game without saving", Kill},
    {"help", "", "these commands", Help},
};

/// The only answer of several lines: it is for people.
std::string Help(Driver&, CommandWords&)
{
    std::string lines;
    // Name and words are padded to 40 columns; a longer row, such as the 43 characters of
    // "figure", pushes its explanation to the right. The line break goes before each row but the
    // first, since RunAll ends the answer itself.
    for (const Command& command : commands)
        lines += fmt::format("{}{:<40} {}", lines.empty() ? "" : "\n",
                             fmt::format("{} {}", command.name, command.words), command.what);
    return lines;
}
} // namespace

std::string DriverCommands::Run(Driver& driver, std::string_view line)
{
    CommandWords words(line);
    const std::string name = words.Next();
    // The first row with the name runs, so rows that share a name, such as those of "server" and
    // "rich", must have the same function. The name must match in full, capitals included.
    for (const Command& command : commands)
        if (command.name == name) return command.Run(driver, words);
    throw std::invalid_argument("there is no command " + name + "; help lists them");
}

// Goes on after a failure, so later commands run in whatever state the failed one has left.
bool DriverCommands::RunAll(Driver& driver, std::istream& lines, std::ostream& answers)
{
    bool allDone = true;
    for (std::string line; std::getline(lines, line);)
    {
        const size_t start = line.find_first_not_of(" \t\r");
        // Empty lines and those that begin with # get no answer, so answers are to be matched with
        // commands and not with lines. The \r above makes an empty line of a Windows file count as
        // empty.
        if (start == line.npos || line[start] == '#') continue;
        try
        {
            // Run has finished before anything is written, so a command that throws leaves no half
            // answer. The endl also flushes: a program that waits at the other end of a pipe gets
            // each answer before the next line is read.
            answers << Run(driver, line) << std::endl;
        }
        catch (const std::exception& failure)
        {
            answers << "error: " << failure.what() << std::endl;
            allDone = false;
        }
    }
    return allDone;
}
