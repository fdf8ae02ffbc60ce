/*
 * Takes the project's files as plain text and looks for names that match nothing. GameLiterals
 * gathers the quoted texts of src through AddLiterals, and the types that windows take through
 * AddTaken. UnknownEvents and UnknownWindows hold them against the message files, EventKey.h, the
 * layouts and the exceptions listed in tests/project. They return a line for each bad name, so a
 * test compares the result with an empty text and a failure prints the lines. Two tests also feed
 * in made-up code to show that mistakes are caught.
 */
#include "engine/files/Files.h"
#include "engine/scene/FieldText.h"
#include "net/dispatch/EventKey.h"
#include "net/Envelope.h"
#include "protocol/Message.h"
#include "tests/Paths.h"

#include <gtest/gtest.h>
#include <map>
#include <set>

// Windows and events are named by texts, which no compiler checks. These tests read the sources instead.

namespace
{
using Names = std::set<std::string, std::less<>>;

// A quoted text and the place where it stands. In Send("A", 3) the A has Send as call and within,
// and argument 0; in Show(x, {"B"}) both are empty for B, because the brace opens a place without
// a name. The text is kept as the source writes it, with its escapes unresolved.
struct Literal
{
    std::string file, text;
    std::string call; // of which it is a whole argument, if any
    int argument = 0;
    bool isBeforeNumber = false; // as an animation is in an animator's RegEvent
    std::string within;          // the innermost call around it; empty in a list
};

// isalnum is undefined for a negative char, which the bytes of Chinese text can be; hence the
// cast.
bool IsWordPart(char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '_'; }

/// The function before a bracket, without what is given to its template.
std::string_view CalledBefore(std::string_view code)
{
    code = code.substr(0, code.find_last_not_of(' ') + 1);
    // RegAction<int> is cut to RegAction. The word is then read backwards, so mesh.RegAction also
    // gives RegAction, as the dot ends it.
    if (code.ends_with('>')) code = code.substr(0, code.rfind('<'));
    size_t start = code.size();
    while (start > 0 && IsWordPart(code[start - 1])) --start;
    return code.substr(start);
}

// Goes over the code once with a stack of the open round and curly brackets; a comma moves the
// innermost to its next argument. The scan starts at 1 because it looks at the character before.
// Something other than a blank must follow the last quoted text, or at() throws std::out_of_range,
// which is why GameLiterals adds a ';'.
void AddLiterals(const std::string& file, std::string_view code, std::vector<Literal>& found)
{
    // The first entry stands for code outside all brackets and is not popped, so calls.back() is
    // valid even after a stray closing bracket.
    std::vector<std::pair<std::string_view, int>> calls{{}}; // the open brackets, and the argument that each is at
    const auto endOf = [&](std::string_view end, size_t from) { return std::min(code.find(end, from), code.size()); };
    for (size_t at = 1; at < code.size(); ++at)
    {
        // Line comments and raw strings are jumped over whole, so brackets and quotes in them
        // count for nothing. A single quote behind a word part, as in 1'000, opens nothing either.
        // Characters such as '"' go through the quoted branch too, so that they don't seem to
        // start a text, and are dropped at its end.
        const char c = code[at];
        if (c == '(' || c == '{')
            calls.emplace_back(c == '(' ? CalledBefore(code.substr(0, at)) : "", 0);
        else if ((c == ')' || c == '}') && calls.size() > 1)
            calls.pop_back();
        else if (c == ',')
            ++calls.back().second;
        else if (c == '/' && code[at - 1] == '/')
            at = endOf("\n", at);
        else if (c == '"' && code[at - 1] == 'R')
            at = endOf(")\"", at) + 1;
        else if (c == '"' || (c == '\'' && !IsWordPart(code[at - 1])))
        {
            const size_t start = at;
            std::string text;
            // Texts side by side are one to the compiler, so "ab" "cd" is gathered as abcd.
            for (size_t next = at; code.at(next) == c; next = code.find_first_not_of(" \n", at + 1))
            {
                // A backslash takes the next character with it, so an escaped quote does not end
                // the text.
                for (at = next + 1; at < code.size() && code[at] != c; ++at) at += code[at] == '\\';
                text += code.substr(next + 1, at - next - 1); // of a long one, the next line belongs to it
            }
            const char before = code[code.find_last_not_of(" \n", start - 1)];
            const char after = code.at(code.find_first_not_of(" \n", at + 1));
            if (c != '"' || before == '+' || after == '+') continue; // a piece of a name
            const bool isWhole = (before == '(' || before == ',') && (after == ')' || after == ',');
            // In "Hit", 3 the comma and the blank follow the closing quote, which puts the digit
            // three places after it.
            const bool isBeforeNumber = after == ',' && std::isdigit(static_cast<unsigned char>(code.at(at + 3)));
            found.push_back({file, text, std::string(isWhole ? calls.back().first : ""), calls.back().second,
                             isBeforeNumber, std::string(calls.back().first)});
        }
    }
}

/// What a window takes by its type is a name, too: `On<F2C_MailList>(…)`, and `On(&MailPanel::Show)` with `void
/// Show(const F2C_MailList& mails)`.
void AddTaken(const std::string& file, const std::string& code, std::vector<Literal>& found)
{
    const auto upTo = [&](char end, size_t start) { return code.substr(start, code.find(end, start) - start); };
    for (size_t at = 0; (at = code.find(" On", at)) != code.npos; at += 3)
    {
        std::string type;
        if (code.compare(at, 5, " On(&") == 0)
        {
            // For On(&MailPanel::Show) this looks for " Show(const " and takes what stands before
            // the '&', here F2C_MailList. Where the file has no such method, type stays empty and
            // nothing is added.
            const std::string head = " " + upTo(')', code.find("::", at) + 2) + "(const ";
            if (const size_t handler = code.find(head); handler != code.npos) type = upTo('&', handler + head.size());
        }
        else if (code.compare(at, 4, " On<") == 0)
            type = upTo('>', at + 4);
        // In a template the T of On<T> names no message; "class T>" in the same file gives it
        // away.
        const bool isParameter = code.find("class " + type + ">") != code.npos;
        // With On as the call and argument 0, UnknownEvents counts it among the names listened to.
        if (!type.empty() && !isParameter) found.push_back({file, type, "On"});
    }
}

/// Calls back with the path and the text of each such file below a folder of the project.
void EachFile(const std::string& folder, const Names& extensions, const auto& take)
{
    // The order of the files is unspecified, so reported lines may come in another order
    // elsewhere. Paths are given from the project's folder on, which checks such as the one for
    // src/windows/ rely on.
    for (const auto& entry : std::filesystem::recursive_directory_iterator(SOURCE_DIR "/" + folder))
        if (extensions.contains(entry.path().extension().string()))
            take(entry.path().lexically_relative(SOURCE_DIR), Files::Read(entry.path()).value());
}

std::string ProjectFile(const std::string& path) { return Files::Read(SOURCE_DIR "/" + path).value(); }

void AddWords(std::string_view text, Names& words)
{
    // Whatever is not a word part separates: UIPanel/QPH/BtnHintPanel gives three words.
    for (size_t start = 0, end = 0; start < text.size(); start = ++end)
    {
        while (end < text.size() && IsWordPart(text[end])) ++end;
        if (end > start) words.emplace(text.substr(start, end - start));
    }
}

Names Listed(const std::string& file)
{
    Names names;
    // SplitText gives views into this text, so it needs a name to outlive the loop.
    const std::string text = ProjectFile("tests/project/" + file);
    for (const std::string_view line : SplitText(text, '\n'))
        if (!line.starts_with('#')) names.emplace(line);
    return names;
}

std::vector<Literal> GameLiterals()
{
    std::vector<Literal> found;
    EachFile("src", {".h", ".cpp"},
             [&](const std::string& file, const std::string& code)
             {
                 AddLiterals(file, code + ";", found);
                 if (file.starts_with("src/windows/")) AddTaken(file, code, found);
             });
    return found;
}

/// The catalogue's and the messages' names.
Names KnownEvents()
{
    // The sets are kept apart so that striking a name from the catalogue does not strike one that
    // events.txt allows.
    Names names = Listed("events.txt"), catalogue;
    EachFile("src/protocol", {".proto"},
             [&](const auto&, const std::string& text)
             {
                 for (const std::string_view line : SplitText(text, '\n'))
                     if (line.starts_with("message ")) AddWords(line, catalogue);
             });
    const std::string header = ProjectFile("src/net/dispatch/EventKey.h");
    // Takes the words from the line that starts with EVENTS( to the end. Without such a line
    // substr is given npos and throws std::out_of_range.
    AddWords(header.substr(header.find("\nEVENTS(")), catalogue);
    std::vector<Literal> odd; // those that don't read as they are called
    AddLiterals("", header, odd);
    for (const Literal& name : odd)
    {
        // An event spelt " Foo" in the header takes Foo out of the catalogue, so that raising it
        // without the blank is reported, unless events.txt has it or somebody listens to it so.
        if (name.text.starts_with(' ')) catalogue.erase(name.text.substr(1));
        names.insert(name.text);
    }
    names.merge(catalogue);
    return names;
}

std::string UnknownEvents(const std::vector<Literal>& literals)
{
    const Names raising{"Send", "SendDelay", "Raises"}, listening{"On", "RegEvent", "RegAction"};
    const Names known = KnownEvents(), oneEnded = Listed("events.txt");
    const auto isRaised = [&](const Literal& each) { return each.argument == 0 && raising.contains(each.call); };
    const auto isHeard = [&](const Literal& each)
    { return each.argument == 0 && !each.isBeforeNumber && listening.contains(each.call); };
    // A text counts as named wherever it stands, not just in a Send, so an event raised by way of
    // a variable or a table is found as well. EventKey.h is left out below, since it would name
    // its whole catalogue.
    Names heard, named; // by who listens, and by anybody else
    for (const MessageType* message : AllMessageTypes()) named.emplace(message->name);
    for (const Literal& each : literals)
        if (!each.file.ends_with("EventKey.h")) (isHeard(each) ? heard : named).insert(each.text);

    std::string unknown;
    // A name listened to needs somebody else who names it, or a line in events.txt; standing in
    // EventKey.h is not enough. A raised one must be known or listened to. With Send("Own"),
    // On("Own", f) and On("Onw", f), only Onw is reported.
    for (const Literal& each : literals)
        if (isHeard(each)
                ? !named.contains(each.text) && !oneEnded.contains(each.text)
                : isRaised(each) && !each.text.empty() && !known.contains(each.text) && !heard.contains(each.text))
            unknown += each.file + ": '" + each.text + "'\n";
    return unknown;
}

// Looks at two kinds of text. A full path must be a layout or be listed as coming; a bare name
// ending in Panel or Plane need only occur as a word in a layout, a path or the known events.
// Other texts are passed over.
std::string UnknownWindows(const std::vector<Literal>& literals)
{
    Names paths = Listed("coming-windows.txt"), words = KnownEvents();
    EachFile("content/templates", {".layout"},
             [&](std::filesystem::path file, const std::string& text)
             {
                 // content/templates/UIPanel/QPH/BtnHintPanel.layout is kept as
                 // UIPanel/QPH/BtnHintPanel, as the code names it.
                 paths.insert(file.replace_extension().lexically_relative("content/templates"));
                 AddWords(text, words);
             });
    for (const std::string& path : paths) AddWords(path, words);

    // Splitting at '[' leaves the closing bracket on the tag: X[nc] falls into X and nc].
    const Names tags{"nc]", "pool]", "back]", "reset]"};
    std::string unknown;
    for (const Literal& each : literals)
    {
        const std::vector<std::string_view> pieces = SplitText(each.text, '[');
        const std::string_view name = pieces.empty() ? "" : pieces[0];
        // With a '/' at the end or a '{' inside, the text is only part of a path or a pattern for
        // one, and cannot be looked up.
        const bool isPath = name.starts_with("UIPanel/") && !name.ends_with('/') && name.find('{') == name.npos;
        // More than five characters, so that the words Panel and Plane alone are not taken for
        // windows.
        const bool isBare = (name.ends_with("Panel") || name.ends_with("Plane")) && name.size() > 5 &&
                            std::ranges::all_of(name, IsWordPart);
        if (!isPath && !isBare) continue;
        const auto isTag = [&](std::string_view tag) { return tags.contains(tag); };
        // One unknown tag is enough: UIPanel/QPH/BtnHintPanel[bakc] is reported although its
        // layout exists.
        if (!(isPath ? paths : words).contains(name) || !std::all_of(pieces.begin() + 1, pieces.end(), isTag))
            unknown += each.file + ": '" + each.text + "'\n";
    }
    return unknown;
}

/// What answers a question, and whether that names something: another's is about something else then.
using Answers = std::map<std::string, bool>;
Answers AllAnswers()
{
    Answers answers;
    const auto isNamed = [](const MessageField& field) { return field.Number() < Envelope::RpcId; };
    // Several questions may share a reply; |= keeps it true once one of them has a field numbered
    // below RpcId. A reply to questions without such fields is entered as well, as false.
    for (const MessageType* question : AllMessageTypes())
        if (question->reply)
            answers[std::string(question->reply->name)] |= std::ranges::any_of(question->fields, isNamed);
    return answers;
}

/// A method's parameters and body, in the class or behind it.
std::string_view MethodOf(std::string_view code, const std::string& panel, const std::string& method)
{
    // Starts at whichever comes first; one that is missing gives npos, the largest value, and
    // loses to the other.
    size_t at = std::min(code.find("class " + panel + " "), code.find(panel + "::" + method + "("));
    while ((at = code.find(method + "(", at + 1)) != code.npos)
    {
        size_t end = code.find_first_of("{;", at);
        // Passes over longer names that end alike, and places where a ';' comes before any '{', as
        // in a declaration or a plain call.
        if (IsWordPart(code[at - 1]) || end == code.npos || code[end] == ';') continue;
        // Counts braces until the opening one is matched, or the code ends. The closing brace is
        // not part of the result.
        for (int open = 1; open > 0 && ++end < code.size();) open += (code[end] == '{') - (code[end] == '}');
        return code.substr(at, end - at);
    }
    return {};
}

/// Each window that hears an answer by its name, whoever has asked, and closes, or shows what is about something else.
void AddMeddlers(std::string_view code, const Answers& answers, Names& found)
{
    const auto wordAt = [&](size_t start)
    {
        size_t end = start;
        while (end < code.size() && IsWordPart(code[end])) ++end;
        return std::string(code.substr(start, end - start));
    };
    for (size_t at = 0; (at = code.find(" On", at)) != code.npos; at += 3)
    {
        const std::string_view call = code.substr(at, code.find(';', at) - at);
        std::string panel, answer;
        bool shows = call.starts_with(" On<"), closes = false;
        if (shows)
        {
            answer = wordAt(at + 4);
            // The window is the nearest class above that starts its line; 7 is the length of the
            // line break, the word and the blank.
            panel = wordAt(code.rfind("\nclass ", at) + 7);
        }
        else if (const size_t handler = call.find('&'); handler != call.npos && call.starts_with(" On("))
        {
            panel = wordAt(at + handler + 1);
            // The 3 stands for '&' and '::'. In On("F2C_Sold", &APanel::Leave) this finds the body
            // of Leave, which is then searched for Close; CloseMySelf counts too.
            const std::string_view method = MethodOf(code, panel, wordAt(at + handler + panel.size() + 3));
            const size_t taken = method.find("(const ");
            // call[4] is the first character in the bracket. With '&' the answer is the type that
            // the handler takes, and the window counts as showing it; with '"' the answer is the
            // text itself, less a blank at its start.
            shows = call[4] == '&';
            closes = method.find("Close") != method.npos;
            if (call[4] == '"') answer = wordAt(at + (call[5] == ' ' ? 6 : 5));
            if (call[4] == '&' && taken != method.npos)
                answer = std::string(method.substr(taken + 7, method.find('&') - taken - 7));
        }
        // Closing counts for whatever is in answers, showing only where a question names
        // something. Events that answer no question are not in the map and are left out.
        const auto known = answers.find(answer);
        if (known != answers.end() && (closes || (shows && known->second))) found.insert(panel + " " + answer);
    }
}
} // namespace

TEST(NamesTest, EveryEventIsKnown)
{
    EXPECT_EQ(UnknownEvents(GameLiterals()), "")
        << "What is raised is in EventKey.h, is named after a message, or is listened to. What is listened to is a "
           "message, or named by who raises it. Mend its spelling (some begin with a blank), add the other "
           "end, or add it to tests/project/events.txt.";
}

TEST(NamesTest, OnlyRefuseSwitchesAControlOff)
{
    Names silent;
    const auto find = [&silent](const std::string& file, const std::string& text)
    {
        // Whole words are compared, so a longer name that contains one passes, while a mention in
        // a comment counts as a use.
        Names words;
        AddWords(text, words);
        const bool isControl = file.starts_with("src/engine/controls/") || file.starts_with("src/ui/controls/");
        for (const char* word : {"SetInteractable", "SetIsActive", "GT_ForbidButton"})
            if (words.contains(word) && !isControl) silent.insert(file + " " + word);
    };
    EachFile("src", {".h", ".cpp"}, find);
    EXPECT_EQ(silent, Names()) << "ZCommonFunction::Refuse also tells the player why.";
}

TEST(NamesTest, EveryWindowIsKnown)
{
    EXPECT_EQ(UnknownWindows(GameLiterals()), "")
        << "There is no such layout. Mend its spelling, or add it to tests/project/coming-windows.txt.";
}

TEST(NamesTest, EachTextThatTheCodeSaysIsTranslated)
{
    const Names saying{"Say",     "Tip",     "ShowTips", "TipOnceAgreed", "TranslationString",
                       "SetKey",  "Text",    "Tell",     "Labelled",      "Refuse",
                       "Refusal", "Require", "Need",     "Filled",        "Inform"};
    Names keys;
    const std::string table = ProjectFile("content/tables/lang.csv");
    // The first column is the key. For "a,b",x the closing quote is found at 4, so the three
    // characters from 1 on are taken: a,b with its comma.
    for (const std::string_view row : SplitText(table, '\n'))
        keys.emplace(row.starts_with('"') ? row.substr(1, row.find("\",") - 1) : row.substr(0, row.find(',')));

    std::vector<Literal> literals = GameLiterals();
    EachFile("server", {".h", ".cpp"},
             [&](const std::string& file, const std::string& code) { AddLiterals(file, code + ";", literals); });
    // What stands in a window's list, or is given back, is said elsewhere.
    const Names logging{"LogError", "Info", "Log", "format", "Grant", "Ask", "DebugTimeTag"};
    // In a window's file a text counts as said unless the call right around it is in logging;
    // elsewhere only if that call is in saying.
    const auto isSaid = [&](const Literal& each)
    { return each.file.starts_with("src/windows/") ? !logging.contains(each.within) : saying.contains(each.within); };
    // These bytes begin the characters U+4000 to U+9FFF in UTF-8. Both sides are char, so the
    // comparison holds whether char is signed or not.
    const auto isChinese = [](char byte) { return byte >= '\xE4' && byte <= '\xE9'; };
    std::string missing;
    for (const Literal& each : literals)
    {
        std::string key = each.text;
        // Two backslashes in the source are one in the text, and the table is searched for the
        // latter.
        for (size_t at = 0; (at = key.find("\\\\", at)) != key.npos; ++at) key.erase(at, 1);
        if (isSaid(each) && std::ranges::any_of(key, isChinese) && !keys.contains(key) && key.find("\\u") == key.npos)
            missing += each.file + ": " + key + "\n";
    }
    EXPECT_EQ(missing, "") << "Add it to content/tables/lang.csv, in Chinese and English.";
}

TEST(NamesTest, EachSystemOfEntitiesHasItsPlaceInTheirOrder)
{
    Names placed{"PathMoveCompleteSystem", "UnitMoveToTargetSystem", "UnitMoveOrderSystem"}; // not in play
    // A system has its place if its name stands anywhere in one of these two files.
    for (const char* order : {"src/city/entities/EntityWorld.cpp", "src/battle/siege/systems/SiegeSystems.cpp"})
        AddWords(ProjectFile(order), placed);
    EachFile("src", {".h"},
             [&](const std::string& file, const std::string& code)
             {
                 for (size_t at = 0; (at = code.find("System(const Step&", at + 1)) != code.npos;)
                 {
                     // From void MoveSystem(const Step& step) this cuts off everything from the
                     // '(' on, and CalledBefore leaves MoveSystem.
                     const std::string_view name = CalledBefore(std::string_view(code).substr(0, code.find('(', at)));
                     EXPECT_TRUE(placed.contains(name)) << name << " of " << file << " is never called.";
                 }
             });
}

TEST(NamesTest, MisspeltNamesAreFound)
{
    std::vector<Literal> literals;
    // The sample holds traps besides the mistakes: brackets within a text, a Send in a comment, a
    // quote as a character, 1'000, and a name put together with +. The raw text is broken twice to
    // insert the header's own spelling of F2C_RecruitHero.
    AddLiterals("a",
                std::string(R"code(
        Row<F2C_UnionUpLv> ("(log, text").Raises("F2C_UnionUpLevel"); // Send("InAComment")
        Send("F2C_UnionUpLv", {'"', 1'000}); Send("Own"); On("Own", f); On("Onw", f);
        On("F2C_RecruitHero", f); On("F2C_RenamName", f); Send("Role_" + id); mesh.RegAction<int>(")code") +
                    EventKey::F2C_RecruitHero + R"code(", f); Send(")code" + EventKey::F2C_RecruitHero + R"code(");
        Show("UIPanel/QPH/BtnHintPanel[nc]"); Show("UIPanel/QPH/BtnHintPanel[bakc]"); Show("UIPanel/UI/BtnHintPanel");
        Show("BtnHintPanel"); Show("BtnHnitPanel"); Show("UIPanel/QPH/" + name);)code",
                literals);
    // F2C_UnionUpLv and Own are both sent in the sample above, so of these three only F2C_OpenBox
    // is left without anybody who names it.
    AddTaken("b", " On(&A::Up); void Up(const F2C_UnionUpLv&) On(&A::Open); void Open(const F2C_OpenBox&) On<Own>(f)",
             literals);
    EXPECT_EQ(UnknownEvents(literals), "a: 'F2C_UnionUpLevel'\na: 'Onw'\na: 'F2C_RenamName'\n"
                                       "b: 'F2C_OpenBox'\n");
    EXPECT_EQ(UnknownWindows(literals),
              "a: 'UIPanel/QPH/BtnHintPanel[bakc]'\na: 'UIPanel/UI/BtnHintPanel'\na: 'BtnHnitPanel'\n");
}

TEST(NamesTest, AWindowActsOnTheAnswersToItsOwnQuestions)
{
    Names found, known = Listed("anybodys-answers.txt");
    // Listed does not filter out empty lines, and found has no empty name. The sets must be equal,
    // so an entry that no longer applies fails the test as well.
    known.erase("");
    // The answers are worked out once, when the lambda is made, and not again for each file.
    EachFile("src/windows", {".h", ".cpp"}, [answers = AllAnswers(), &found](const auto&, const std::string& code)
             { AddMeddlers(code, answers, found); });
    EXPECT_EQ(found, known)
        << "Show an answer by Send(question, this, &Panel::Show), and close by CloseOnceAgreed(Send(request)). Where "
           "it "
           "concerns the window whoever has asked, add both to tests/project/anybodys-answers.txt.";

    Names meddlers;
    // The sample has to begin with a line break, because AddMeddlers finds a class only behind
    // one.
    AddMeddlers(R"code(
class APanel final : public HotfixComponent
{
    On(&APanel::Show); On("F2C_Sold", &APanel::Leave); On("F2C_Sold", &APanel::Refresh); On(&APanel::Follow);
    On<F2C_Sold>([](const auto&) {});
    void Show(const F2C_Temple& temple) { name = temple.name; }
    void Follow(const F2C_All&) {}
    void Refresh() { Draw(); }
    void Leave()
    {
        if (true) { CloseMySelf(); }
    }
};
class BPanel final : public HotfixComponent
{
    On("F2C_Bought", &BPanel::Refresh);
    void Refresh() { Close(); }
};)code",
                {{"F2C_Temple", true}, {"F2C_Sold", true}, {"F2C_Bought", false}, {"F2C_All", false}}, meddlers);
    // Leave closes by CloseMySelf, and BPanel closes too, so it is found although F2C_Bought is
    // false. Follow only takes an answer marked false, and APanel's Refresh neither takes one nor
    // closes.
    EXPECT_EQ(meddlers, (Names{"APanel F2C_Sold", "APanel F2C_Temple", "BPanel F2C_Bought"}));
}
