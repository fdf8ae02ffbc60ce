#pragma once

#include "common/Questions.h"
#include "common/Requests.h"
#include "common/Texts.h"
#include "framework/window/SceneManager.h"
#include "items/Bag.h"
#include "protocol/C2S_SLGUseBagItem.h"
#include "records/online/CityManage.h"
#include "records/online/States.h"

// What a window asks the player before it goes on, with a request or whatever else. Nothing follows if the window has
// closed by then. For other questions see common/Questions.h.
//
//     AskWhether(this, Say("2035"), C2F_DelFriend{.uid = uid});
//     AskForItem(this, ItemKind::Scouting, [this] { Scout(); });

/// The question as it shows. `look` may add a title or a price to it.
inline void AskWhether(Owner owner, std::string question, std::function<void()> then, HintData look = {})
{
    look.describe = std::move(question);
    look.mConfirm = std::move(then);
    HintData::Ask(std::move(owner), std::move(look));
}
template <IsMessage Request>
void AskWhether(Owner owner, std::string question, Request request, HintData look = {})
{
    const auto send = [request] { ZCommonFunction::Send(request); };
    AskWhether(std::move(owner), std::move(question), send, std::move(look));
}

/// Before a hero sets out: at once, unless something speaks against it.
inline void AskToSendHim(Owner owner, const std::string& warning, std::function<void()> then)
{
    if (warning.empty()) return then();
    AskWhether(std::move(owner), warning + "\n" + ZCommonFunction::TranslationString("仍要派他去吗？"),
               std::move(then));
}
inline constexpr const char* leadsNobody = "此英雄没有带兵，遇敌难以取胜。";
/// What speaks against a fight that leaves wounds, and in which older ones count; nothing while half his health is
/// left.
inline std::string WarningOfWounds(const HeroInfo& hero)
{
    if (2 * int64_t{hero.curHp} >= hero.totalHp) return "";
    return ZCommonFunction::TranslationString(
        "此英雄受了伤，生命只剩{0}/{1}，难以取胜。恢复生命：在主界面点部下，点英雄，再点查看英雄、恢复。",
        {hero.curHp, hero.totalHp});
}
/// Before he fights.
inline void AskToFight(Owner owner, int64_t heroId, std::function<void()> then, bool countsWounds = false)
{
    using ZCommonFunction::TranslationString;
    const auto hero = CityManage::Instance().GetHeroble(heroId);
    if (!hero) return then();
    if (hero->IsHaveSoldier())
        return AskToSendHim(std::move(owner), countsWounds ? WarningOfWounds(*hero) : "", std::move(then));
    AskToSendHim(std::move(owner),
                 TranslationString(leadsNobody) + "\n" +
                     TranslationString("给英雄配兵：在主界面点部下，点英雄，再点带兵。"),
                 std::move(then));
}

/// From the bag or the shop. The server takes it with the request.
inline void AskForItem(Owner owner, ItemKind kind, std::function<void()> then)
{
    const auto go = [then](int32_t, int32_t) { then(); };
    TempBagNeedData::Ask(std::move(owner), {.bagDatas = {kind}, .shopDatas = {kind}, .mAction = go});
}
template <IsMessage Request>
void AskForItem(Owner owner, ItemKind kind, Request request)
{
    AskForItem(std::move(owner), kind, [request] { ZCommonFunction::Send(request); });
}
/// And how many.
inline void AskForItems(Owner owner, ItemKind kind, std::function<void(int32_t itemId, int32_t count)> then)
{
    TempBagNeedData::Ask(std::move(owner),
                         {.bagDatas = {kind}, .shopDatas = {kind}, .isBar = true, .mAction = std::move(then)});
}
/// For one that is used at once.
inline void AskToUse(Owner owner, ItemKind kind)
{
    const auto use = [](int64_t id, int32_t) { ZCommonFunction::Send(C2S_SLGUseBagItem{.id = id, .num = 1}); };
    TempBagNeedData::Ask(std::move(owner), {.bagDatas = {kind}, .shopDatas = {kind}, .mActionble = use});
}
/// For a card, and then for the name. `id` is that of the one who gets it.
inline void AskForName(Owner owner, ItemKind card, Renamed::Kind whose, int64_t id)
{
    const auto ask = [=]
    { SceneManager::Instance().ShowWindos("UIPanel/QPH/HeroRenamePanel", WT_NoClose, {int32_t{whose}, id}); };
    AskForItem(std::move(owner), card, ask);
}
