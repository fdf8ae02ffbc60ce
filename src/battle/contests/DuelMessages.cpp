/*
 * Keeps the records of two duelling heroes in step with the server's messages. Pairing brings the
 * invitation, and each later message overwrites health, mana or strength with the server's figures
 * instead of working them out. Plain blows are also queued in DuelBlows for the screen to play.
 * The end is told as text only if the duel's screen isn't showing.
 */
#include "battle/contests/DuelBlows.h"
#include "battle/entry/FightScreen.h"
#include "battle/entry/Outcome.h"
#include "battle/scene/Users.h"
#include "common/DialogManager.h"
#include "common/Texts.h"
#include "framework/PlayerManager.h"
#include "net/dispatch/MessageRow.h"
#include "protocol/F2C_InformPlayerAttData.h"
#include "protocol/F2C_InformPlayerBuffAttData.h"
#include "protocol/F2C_InformPlayerChallengeEnd.h"
#include "protocol/F2C_InformPlayerEnterChallenge.h"
#include "protocol/F2C_InformPlayerSkillAttData.h"
#include "protocol/M2C_HeroUseSkill.h"
#include "records/online/CityManage.h"
#include "records/online/States.h"

// A duel, from the sign-up to its end. Its two heroes are records without units: the duel's screen shows them.
namespace
{
void OnPaired(CityManage& city, const F2C_InformPlayerEnterChallenge& msg)
{
    const auto hero = city.GetHero(msg.heroId);
    // Only a battle of the Challenge kind changes the hero's state; the invitation is shown for
    // the others too.
    if (WarState{msg.battleType} == WarState::Challenge) hero->state = static_cast<int32_t>(HeroState::Challenge);
    FightScreen::Invite("UIPanel/QPH/BeginChallengePanel", std::make_shared<F2C_InformPlayerEnterChallenge>(msg));
}

// A template, since blows and skills come as different messages with the same field names.
template <class Exchange>
void OnExchange(Users& users, const Exchange& msg)
{
    // Each side is looked up by itself, so one without a record doesn't keep the other from being
    // updated.
    if (const UserPtr own = users.GetUnitUser(msg.entityId))
    {
        own->SetHp(msg.ownHp, msg.ownMaxHp);
        own->SetMp(msg.ownMp, msg.ownMaxMp);
        own->strength = msg.ownStrength;
    }
    if (const UserPtr other = users.GetUnitUser(msg.otnEntityId))
    {
        other->SetHp(msg.otnHp, msg.otnMaxHp);
        other->SetMp(msg.otnMp, msg.otnMaxMp);
        other->strength = msg.otnStrength;
    }
}

void OnDuelBlow(Users& users, const F2C_InformPlayerAttData& msg)
{
    OnExchange(users, msg);
    // The records hold the result already while the blow still waits its turn.
    DuelBlows::Instance().PlayerChallengeAttAnimDataList.push_back(msg);
}

void OnDuelSkill(Users& users, const M2C_HeroUseSkill& msg)
{
    if (const UserPtr user = users.GetUnitUser(msg.entityId)) user->SetMp(msg.mp, 0);
}

void OnBuffHurts(Users& users, const F2C_InformPlayerBuffAttData& msg)
{
    // Concerns one hero only, and leaves his strength as it is.
    const UserPtr user = users.GetUnitUser(msg.entityId);
    if (!user) return;
    user->SetHp(msg.ownHp, msg.ownMaxHp);
    user->SetMp(msg.ownMp, msg.ownMaxMp);
}

/// A lord who has left his hero to it hears how it went.
void OnDuelEnd(const F2C_InformPlayerChallengeEnd& msg)
{
    using ZCommonFunction::TranslationString;
    const char* result = NameOfOutcome(msg.win);
    // Outcomes without a name are passed over.
    if (!result || FightScreen::Shown() == Fight::Duel) return;
    DialogManager::TellLater(fmt::format("{}: {}, {}", TranslationString("单挑"), TranslationString(result),
                                         TranslationString("单挑值+{0}", {msg.challengeValue})));
}

const MessageTable kDuelMessages = {
    Row<F2C_InformPlayerEnterChallenge>(OnPaired),
    Row<F2C_InformPlayerAttData>(OnDuelBlow),
    Row<M2C_HeroUseSkill>(OnDuelSkill),
    Row<F2C_InformPlayerSkillAttData>(OnExchange<F2C_InformPlayerSkillAttData>),
    Row<F2C_InformPlayerBuffAttData>(OnBuffHurts).Raises("F2C_InformPlayerSkillAttData"),
    Row<F2C_InformPlayerChallengeEnd>(OnDuelEnd),
};
} // namespace
