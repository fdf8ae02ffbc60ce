// Mailboxes.

#include "server/rules/social/Mail.h"

#include "protocol/C2F_GetSlgMailItem.h"
#include "protocol/C2F_GMMailSendMsgToUser.h"
#include "protocol/C2F_SendMail.h"
#include "protocol/C2F_SlgMailData.h"
#include "protocol/C2F_SlgMailDatas.h"
#include "protocol/F2C_SLGMailRedPoint.h"
#include "protocol/G2C_SendShowTips.h"
#include "server/rules/items/Inventory.h"
#include "server/rules/operators/Operators.h"
#include "server/rules/unions/Unions.h"

#include <charconv>

namespace Server
{
namespace
{
// Keeps a mailbox for each player, the latest letter first, and answers his requests to leaf
// through it, open a letter, claim its gifts or write one. All letters enter through SendMail, be
// they from a player, an operator or the server's own rules, and leave through DeleteMails or, on
// a new day, DropOldMail. Much hangs on isRead, which ShowMail sets: how many letters a writer may
// still send, how much alike news is kept, when a letter may expire, and the red point.
struct KeptMail : ZModel::SlgMailInfo
{
    bool isRead = false;
    int64_t end = 0; // when it goes once it was read; 0: it stays
    MEMBERS(isRead, end)
};
struct Mailbox
{
    std::vector<KeptMail> mails; // the latest first
    MEMBERS(mails)

    bool HasNews() const { return !std::ranges::all_of(mails, &KeptMail::isRead); }
    /// For a letter of another player: twenty of his may wait until they are read.
    bool HasRoomFor(int64_t writer) const
    {
        const auto waits = [writer](const KeptMail& mail) { return mail.uid == writer && !mail.isRead; };
        // Counted before the new letter is added: with 19 waiting one more fits, with 20 it
        // doesn't.
        return std::ranges::count_if(mails, waits) < 20;
    }
};

KeptMail& MailOf(Player& player, int64_t id) { return Need(FindIn(player.Get<Mailbox>().mails, &KeptMail::id, id)); }

void ShowPage(Player& player, const C2F_SlgMailDatas& request, F2C_SlgMailDatas& reply)
{
    constexpr int64_t perPage = 7;
    const auto& mails = player.Get<Mailbox>().mails;
    Require(request.index >= 1);
    reply.index = request.index;
    // Rounds up: 15 letters make (15 + 6) / 7 = 3 pages, none make 0. A page past the last is
    // answered with no entries, as the loop below then doesn't run.
    reply.total = static_cast<int32_t>((std::ssize(mails) + perPage - 1) / perPage);
    for (int64_t i = (request.index - 1) * perPage; i < std::min(request.index * perPage, std::ssize(mails)); ++i)
    {
        const KeptMail& mail = mails[static_cast<size_t>(i)];
        reply.datas.push_back({.id = mail.id,
                               .faJiangRen = mail.faJiangRen,
                               .zhiTi = mail.zhiTi,
                               .jiShouTime = mail.jiShouTime,
                               .uid = mail.uid,
                               .isRead = mail.isRead,
                               .isItem = !mail.items.empty()});
    }
}

void ShowMail(Player& player, const C2F_SlgMailData& request, F2C_SlgMailData& reply)
{
    // Besides changing the red point, this gives the writer one of his twenty places back and lets
    // DropOldMail take the letter.
    MailOf(player, request.id).isRead = true;
    reply.data = ZModel::SlgMailInfo(MailOf(player, request.id));
}

void ClaimGifts(Player& player, const C2F_GetSlgMailItem& request, F2C_GetSlgMailItem&)
{
    // Takes the gifts out of the kept letter, so a second claim finds none and is refused.
    // DeleteMails accepts the letter from then on.
    const auto gifts = std::exchange(MailOf(player, request.id).items, {});
    Require(!gifts.empty(), "奖励已经领取过了");
    for (const ZModel::SlgItemData& gift : gifts) Grant(player, gift.itemId, gift.num);
}

/// By his name or, as long ones don't fit, his number. That finds nobody else, whatever he calls himself.
Player& Addressee(Player& player, const std::string& to)
{
    int64_t number = 0;
    // The whole text must be digits: "12a" stops at the a and is taken for a name. A number that
    // no player has is tried as a name, too.
    const bool isNumber = std::from_chars(to.data(), to.data() + to.size(), number).ptr == to.data() + to.size();
    Player* numbered = isNumber ? player.realm.Find(number) : nullptr;
    return numbered ? *numbered : Named(player, to);
}

void Write(Player& player, const C2F_SendMail& request, F2C_SendMail&)
{
    // The sizes are in bytes, not in characters.
    Require(!request.theme.empty() && request.theme.size() <= 32 && request.content.size() <= 200);
    RequireVoice(player);
    Letter letter{.title = request.theme, .content = request.content, .from = &player, .days = 30};
    std::ranges::replace(letter.title, '\n', ' '); // that of a present has further lines, as it is filled
    if (!request.isUnion)
    {
        Player& to = request.uid != 0 ? Subject(player, request.uid) : Addressee(player, request.playerName);
        RequireReader(to);
        return SendMail(to, letter);
    }
    Require(!player.profile->unionName.empty(), "1795");
    RequireOfficer(player);
    // SendMail refuses a reader who has no room, so such members are passed over here, or one of
    // them would keep the letter from the others.
    for (Player* member : player.realm.Players())
        if (member != &player && std::as_const(*member).profile->unionName == player.profile->unionName &&
            member->Get<Mailbox>().HasRoomFor(player.id))
            SendMail(*member, letter);
}

void WriteAsOperator(Player& asking, const C2F_GMMailSendMsgToUser& request, F2C_GMMailSendMsgToUser&)
{
    // Everything is checked before the first letter goes out, so a bad gift can't leave some
    // players with mail and others without.
    Require(request.ziTi.size() <= 200 && request.neiReng.size() <= 2000 && request.users.size() <= 50 &&
            request.day >= 0);
    // Without a sender the letter counts as the system's, and the limit of twenty doesn't apply to
    // it.
    Letter letter{.title = Verbatim(request.ziTi), .content = Verbatim(request.neiReng), .days = request.day};
    for (const ZModel::GMItemUser& gift : request.users)
    {
        Require(gift.num >= 1 && gift.num <= (ItemRow(gift.proId).IsEquipment() ? 99 : INT32_MAX));
        Require(IsKeptHere(gift.proId), "城中的货物在玩家的设备上，不能邮寄。");
        letter.gifts.push_back({gift.proId, gift.num});
    }
    // The single player is looked up only when the letter isn't for all, so uid doesn't matter
    // otherwise.
    for (Player* player : request.isALL ? asking.realm.Players() : std::vector{&Subject(asking, request.uid)})
        RaiseApart(*player, letter);
}
void Deliver(Player& player, const Letter& letter) { SendMail(player, letter); }

void TellOfNews(Player& player, const LoggedIn&)
{
    // The field is true while something is unread, whatever its name says.
    player.Tell(F2C_SLGMailRedPoint{.isAllRead = player.Get<Mailbox>().HasNews()});
}

void TellOfChange(Player& player, const Changed<Mailbox>& change)
{
    // Only the step between some unread mail and none is told; a second unread letter changes
    // nothing for the red point.
    if (change.before.HasNews() != player.Get<Mailbox>().HasNews()) TellOfNews(player, {});
}

/// What he hasn't read waits for him.
void DropOldMail(Player& player, const NewDay&)
{
    // The end counts from the sending, not the reading: a letter of 7 days that is first read on
    // the tenth goes with the next new day.
    std::erase_if(player.Get<Mailbox>().mails,
                  [](const KeptMail& mail) { return mail.isRead && mail.end != 0 && mail.end <= Now(); });
}

const Rules kMailRules = {Lasting(ShowPage), ShowMail,     ClaimGifts,  Write,  ForOperators<WriteAsOperator>,
                          TellOfNews,        TellOfChange, DropOldMail, Deliver};
} // namespace

std::string Filled(std::string key, std::initializer_list<Filling> values)
{
    // Each value takes a line of its own after the key, in the order of {0}, {1}. Hence a line
    // break within a key or a value would shift those that follow.
    for (const Filling& value : values) (key += '\n') += value.text;
    return key;
}

void RequireReader(const Player& lord) { Require(!lord.IsComputer(), "这位城主不收礼物，也不看信。"); }

void SendMail(Player& to, const Letter& letter)
{
    // Dropped silently, so that rules needn't ask whom they write to. Where a player should hear
    // of it, RequireReader comes first.
    if (to.IsComputer()) return;
    Require(!letter.from || to.Get<Mailbox>().HasRoomFor(letter.from->id), "对方还没有读你之前的信。");
    KeptMail mail;
    mail.id = to.realm.NewId();
    mail.uid = letter.from ? letter.from->id : 0;
    mail.faJiangRen = letter.from ? letter.from->profile->userName : "系统";
    mail.zhiTi = letter.title;
    mail.content = letter.content;
    mail.jiShouTime = Now();
    mail.end = letter.days > 0 ? Now() + letter.days * kDay : 0;
    for (const IdNum& gift : letter.gifts) mail.items.push_back({.itemId = gift.id, .num = gift.num});
    auto& mails = to.Get<Mailbox>().mails;
    // At the front, as ShowPage counts its pages from the latest.
    mails.insert(mails.begin(), std::move(mail));
}

void TellAbsent(Player& player, const std::string& title, const std::string& news)
{
    if (player.IsOnline()) return;
    // Others could bury a player in news: a union's leader gives and takes offices as often as he likes.
    constexpr ptrdiff_t mostAlike = 20;
    const auto sentence = [](std::string_view text) { return text.substr(0, text.find('\n')); }; // without its fillings
    // Only the first line is compared, so the same key filled with other names or numbers is still
    // alike. Letters of players, with a uid, never count.
    const auto isAlike = [&](const KeptMail& mail)
    { return mail.uid == 0 && !mail.isRead && mail.zhiTi == title && sentence(mail.content) == sentence(news); };
    if (std::ranges::count_if(player.Get<Mailbox>().mails, isAlike) >= mostAlike) return;
    SendMail(player, {.title = title, .content = news, .days = 7});
}

void Inform(Player& lord, const std::string& title, const std::string& news)
{
    lord.Tell(G2C_SendShowTips{.content = news});
    TellAbsent(lord, title, news);
}

void DeleteMails(Player& player, const std::vector<int64_t>& ids)
{
    const auto isMeant = [&](const KeptMail& mail) { return std::ranges::count(ids, mail.id) > 0; };
    // All are checked before any is erased, so one letter with gifts keeps the whole selection.
    // Ids that aren't in the mailbox are passed over.
    for (const KeptMail& mail : player.Get<Mailbox>().mails)
        Require(!isMeant(mail) || mail.items.empty(), "请先领取附件");
    std::erase_if(player.Get<Mailbox>().mails, isMeant);
}
} // namespace Server
