#include "server/frame/Lasting.h"

#include "engine/Guarded.h"
#include "protocol/Json.h"
#include "server/frame/Agenda.h"
#include "server/frame/Refusal.h"
#include "server/frame/Rule.h"

#include <nlohmann/json.hpp>

namespace Server
{
namespace
{
/// The last question of each kind, for as long as his game runs: the server may be started anew meanwhile.
struct LastingQuestions
{
    std::map<std::string, std::string> fields; // by the request's name, as JSON

    MEMBERS(fields)
};

struct Known
{
    const Rule* rule = nullptr;
    SharedMessage question;
    Packets told;         // empty: he is to be told whatever it is
    Realm::Reads records; // that the answer was made of
    bool isDue = false;   // it has changed, and its asker had heard enough for the moment
    int64_t since = 0;    // milliseconds
    int32_t times = 0;    // that he was told since then

    /// Others could change it without end, and fill the asker's line.
    bool MayBeTold()
    {
        constexpr int32_t mostInASecond = 10;
        if (std::abs(NowMilliseconds() - since) >= 1000)
        {
            since = NowMilliseconds();
            times = 0;
        }
        return ++times <= mostInASecond;
    }
};
using Questions = std::map<const MessageType*, Known>;

Questions& QuestionsOf(Player& player) { return player.realm.Scratch<std::map<int64_t, Questions>>()[player.id]; }

SharedMessage AnswerTo(Player& player, Known& known)
{
    const SharedMessage reply(*known.question.Type().reply);
    known.records.clear();
    player.realm.NoteReads(known.records, [&] { known.rule->answer(&player, known.question.Data(), reply.Data()); });
    return reply;
}

void TellAnew(Player& player, Known& known)
{
    try
    {
        const SharedMessage reply = AnswerTo(player, known);
        Packets now = ToPackets(reply);
        if (now == known.told) return;
        known.isDue = !known.MayBeTold();
        if (known.isDue) return player.realm.KeepBeating();
        player.Tell(reply);
        known.told = std::move(now);
    }
    catch (const Refusal&) // it was about the union that he has left
    {
    }
}

/// What was told last may have been lost with the line. A game that has just begun asks by itself.
void GoOn(Player& player, const LoggedIn& login)
{
    Questions& questions = QuestionsOf(player);
    questions.clear();
    if (!login.isSameGame) player.Get<LastingQuestions>().fields.clear();
    const auto& asked = std::as_const(player).Get<LastingQuestions>().fields;
    for (const Rule& rule : AllRules())
        if (const auto found = rule.isLasting ? asked.find(std::string(rule.request->name)) : asked.end();
            found != asked.end())
            questions[rule.request] = {&rule, FromJson(*rule.request, nlohmann::json::parse(found->second))};
}

/// His windows show the day, too.
void TellAtMidnight(Player& player, const NewDay&)
{
    for (auto& [type, known] : QuestionsOf(player)) known.told.clear();
}

const Rules kRules = {GoOn, TellAtMidnight};
} // namespace

SharedMessage AnswerLasting(Player& player, const Rule& rule, const SharedMessage& question)
{
    Known known{&rule, question};
    const SharedMessage reply = AnswerTo(player, known);
    known.told = ToPackets(reply);
    QuestionsOf(player)[rule.request] = std::move(known);

    nlohmann::json fields = ToJson(question);
    fields.erase("rpcId");
    const std::string text = fields.dump(), name(rule.request->name);
    const auto& asked = std::as_const(player).Get<LastingQuestions>().fields;
    if (const auto found = asked.find(name); found == asked.end() || found->second != text)
        player.Get<LastingQuestions>().fields[name] = text;
    return reply;
}

void TellLasting(Realm& realm)
{
    realm.ReplyFirst(); // whose code may still change the same record
    for (auto& [id, questions] : realm.Scratch<std::map<int64_t, Questions>>())
        if (Player* player = realm.Find(id); player && player->IsOnline())
            for (auto& [type, known] : questions)
                if (std::exchange(known.isDue, false) || known.told.empty() || realm.HasChanged(known.records))
                    Guarded(type->name, [&] { TellAnew(*player, known); });
}
} // namespace Server
