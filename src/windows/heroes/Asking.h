#pragma once

#include "common/Questions.h"
#include "common/Requests.h"
#include "common/Texts.h"
#include "framework/window/SceneManager.h"
#include "heroes/HeroRules.h"
#include "items/Bag.h"
#include "protocol/C2F_RoleAddExpball.h"
#include "ui/hover/HoveringHintManager.h"

// Short forms of what the windows of heroes, beasts and cards do all the time.

inline void OpenOver(const std::string& path, const Args& args = {})
{
    SceneManager::Instance().ShowWindos(path, WT_NoClose, args);
}

/// Sends the request once the player has picked an item of that kind; the server takes the item.
template <class Request>
void AskForItem(Owner owner, ItemKind kind, Request request)
{
    TempBagNeedData::Ask(owner, {.bagDatas = {kind},
                                 .shopDatas = {kind},
                                 .mAction = [=](int32_t, int32_t) { ZCommonFunction::Send(request); }});
}

/// Sends the request once he has agreed. The question by its key.
template <class Request>
void Confirm(Owner owner, const char* question, Request request, const Args& values = {}, int32_t ava = 0)
{
    HintData::Ask(owner, {.describe = ZCommonFunction::TranslationString(question, values),
                          .mConfirm = [=] { ZCommonFunction::Send(request); },
                          .ava = ava});
}

/// The same under a title of its own, also by its key.
template <class Request>
void ConfirmUnder(const char* title, Owner owner, const char* question, Request request, const Args& values = {})
{
    HintData::Ask(owner, {.hint = ZCommonFunction::TranslationString(title),
                          .describe = ZCommonFunction::TranslationString(question, values),
                          .mConfirm = [=] { ZCommonFunction::Send(request); }});
}

/// A tooltip with the text of that key; none for an empty one.
inline std::function<void(bool isOver)> TextTooltip(const std::string& key, const Args& values = {})
{
    return [text = ZCommonFunction::TranslationString(key, values)](bool isOver)
    { HoveringHintManager::Instance().OnHoveringHintTextble(isOver && !text.empty(), text); };
}

inline void TellOnHover(ZCommonBt& button, Owner owner, const std::string& key, const Args& values = {})
{
    button.onHovering.Set(owner, TextTooltip(key, values));
}

/// `kind` as HeroRenamePanel has it.
inline void AskForName(Owner owner, ItemKind itemKind, int32_t kind, int64_t id)
{
    TempBagNeedData::Ask(owner,
                         {.bagDatas = {itemKind},
                          .shopDatas = {itemKind},
                          .mAction = [=](int32_t, int32_t) { OpenOver("UIPanel/QPH/HeroRenamePanel", {kind, id}); }});
}

/// `type` 1 is a hero, 4 a beast.
inline void AskForExperience(Owner owner, int32_t type, int64_t id)
{
    constexpr ItemKind kind = ItemKind::Experience;
    TempBagNeedData::Ask(
        owner,
        {.bagDatas = {kind},
         .shopDatas = {kind},
         .isBar = true,
         .mAction = [=](int32_t itemId, int32_t num)
         { ZCommonFunction::Send(C2F_RoleAddExpball{.itemId = itemId, .type = type, .num = num, .roleId = id}); }});
}

inline std::string Starred(int32_t stars)
{
    std::string text;
    for (int32_t i = 0; i < 5; ++i) text += i < stars ? "★" : "☆";
    return text;
}
