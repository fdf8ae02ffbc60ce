#pragma once

#include "common/Questions.h"
#include "common/Requests.h"
#include "framework/window/SceneManager.h"
#include "items/Bag.h"
#include "protocol/C2S_SLGUseBagItem.h"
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
