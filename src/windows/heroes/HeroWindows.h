#pragma once

#include "common/Texts.h"
#include "framework/window/SceneManager.h"
#include "heroes/HeroRules.h"
#include "protocol/C2F_RoleAddExpball.h"
#include "protocol/C2S_SLGAddHeroHpMp.h"
#include "records/online/States.h"
#include "ui/hover/HoveringHintManager.h"
#include "windows/Asking.h"
#include "windows/Words.h"

// Short forms of what the windows of heroes, beasts and cards do all the time.

inline void OpenOver(const std::string& path, const Args& args = {})
{
    SceneManager::Instance().ShowWindos(path, WT_NoClose, args);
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

inline void AskForExperience(Owner owner, Taught::Kind who, int64_t id)
{
    const bool isOfWar = who == Taught::Hero || who == Taught::WarBeast;
    const auto give = [=](int32_t itemId, int32_t num)
    { ZCommonFunction::Send(C2F_RoleAddExpball{.itemId = itemId, .type = who, .num = num, .roleId = id}); };
    AskForItems(owner, isOfWar ? ItemKind::Experience : ItemKind::Scripture, give);
}

/// A gold piece for each point that he has lost, which the button says before it is pressed.
inline std::string PriceToRestore(int32_t lost) { return Words::Say(lost < 1 ? "恢复" : "恢复：{0}金币", {lost}); }
inline void Restore(int32_t lost, C2S_SLGAddHeroHpMp request)
{
    if (lost < 1) return void(DialogManager::ShowTips("不需要恢复。"));
    ZCommonFunction::Send(request);
}

inline std::string Starred(int32_t stars)
{
    std::string text;
    for (int32_t i = 0; i < 5; ++i) text += i < stars ? "★" : "☆";
    return text;
}
