#pragma once

#include "common/DialogManager.h"
#include "common/Texts.h"
#include "engine/Args.h"
#include "protocol/Message.h"

/// What every window does in a word.
namespace Words
{
/// In the player's language.
inline std::string Say(std::string_view key, const Args& values = {})
{
    return ZCommonFunction::TranslationString(key, values);
}
/// What a figure is, and the figure.
inline std::string Labelled(std::string_view key, const auto& value) { return Say("{0}:{1}", {Say(key), value}); }
inline void Tip(const std::string& key) { DialogManager::ShowTips(key); }

/// That an event has brought.
template <IsMessage Message>
Message MessageIn(const Args& args)
{
    return *args.Get<SharedMessage>(0).Get<Message>();
}
} // namespace Words
